using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using Gantry;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Compares a record in a document with the class that the game reads it into. The game ignores unknown members, and uses default values
/// for missing ones.
/// </summary>
internal static class MemberCheck
{
    public static Dictionary<string, FieldInfo> MembersOf(Type type) =>
        type.GetFields(BindingFlags.Public | BindingFlags.Instance).ToDictionary(member => member.Name);

    /// <summary>The class of the records in a list or an array.</summary>
    public static Type RecordOf(Type list) => list.IsArray ? list.GetElementType()! : list.GetGenericArguments()[0];

    /// <returns>The end of a message that says what is wrong, or null if no fault was found.</returns>
    public static string? FaultOf(DocNode value, Type type)
    {
        if (type == typeof(string))
            return value.IsText ? null : "must be a text in quotes";
        if (type == typeof(bool))
            return value.Type is JsonTokenType.True or JsonTokenType.False ? null : "must be true or false";
        if (type.IsPrimitive || type.IsEnum)
            return value.IsNumber ? CellRule.FaultOf(value.Text, type) : "must be a number without quotes";
        return typeof(IEnumerable).IsAssignableFrom(type) && !value.IsList ? "must be a list, such as [1]" : null;
    }

    /// <summary>Reports members that the class doesn't have, and values of the wrong type.</summary>
    /// <param name="list">
    /// The name of the list or member that contains the record, or a description such as "a curve". Used in reports.
    /// </param>
    /// <param name="place">Where the record is in the file, such as "node 5". Used in reports. May be empty.</param>
    public static void Run(
        ContentCheck check,
        string file,
        string list,
        string place,
        DocNode record,
        Dictionary<string, FieldInfo> members
    )
    {
        foreach ((string name, DocNode value) in record.Members)
        {
            if (!members.TryGetValue(name, out FieldInfo? member))
                check.Add(file, value.Line, place, name, $"{list} has no such member" + Nearest.Hint(name, members.Keys));
            else if (FaultOf(value, member.FieldType) is { } fault)
                check.Add(file, value.Line, $"{place}, {name}", value.ToString(), fault);
            else
                foreach (DocNode own in value.IsList ? value.Items : [value])
                    if (own.IsObject)
                        Run(check, file, name, place, own, MembersOf(value.IsList ? RecordOf(member.FieldType) : member.FieldType));
        }
    }

    public static int Int(DocNode? value) => int.TryParse(value?.Text, CultureInfo.InvariantCulture, out int number) ? number : 0;
}
