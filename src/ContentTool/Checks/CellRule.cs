using System.Globalization;

namespace RuneClash.ContentTool.Checks;

/// <summary>Checks a single value of a table or document against the type of the member that it is read into.</summary>
internal static class CellRule
{
    /// <summary>If an enum has more values than this, a message names only the nearest one.</summary>
    private const int MostNames = 12;

    private const int AllColors = 31;

    /// <returns>The end of a message that says what is wrong, or null if the value is valid.</returns>
    public static string? FaultOf(string value, Type type)
    {
        if (type == typeof(string))
            return null;
        if (value.Length == 0)
            return "is empty; write a number, or 0 for none";
        if (type == typeof(float))
            return float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out float fraction) && float.IsFinite(fraction)
                ? null
                : "must be a number, such as 1.5";
        if (!int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number))
            return "must be a whole number";
        return type.IsEnum && !IsKnown(type, number) ? "is no known value" + KnownValues(type, number) : null;
    }

    /// <summary>
    /// In most columns 0 means "not used", even if the enum has no name for it. Card colours are flags and can be combined.
    /// </summary>
    private static bool IsKnown(Type type, int number) =>
        number == 0 || Enum.IsDefined(type, number) || (type == typeof(enumCardColor) && number is > 0 and <= AllColors);

    private static string KnownValues(Type type, int number)
    {
        int[] values = Enum.GetValuesAsUnderlyingType(type).Cast<int>().ToArray();
        return values.Length <= MostNames
            ? "; there are " + string.Join(", ", values.Select(value => $"{value} {Enum.GetName(type, value)}"))
            : Names.Nearest(number, values);
    }
}
