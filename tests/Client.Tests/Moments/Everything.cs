using System.Collections;
using System.Globalization;
using System.Reflection;

namespace RuneClash.Tests.Moments;

/// <summary>
/// Reads the player's data in `UserData` and in the singletons of its namespace, and the current mission of his team. It does so by
/// reflection, so that new fields are included.
/// </summary>
internal static class Everything
{
    /// <summary>Only integers above this can be times, in seconds since 1970.</summary>
    private const long FirstMoment = 1_000_000_000;

    /// <summary>
    /// Times that differ from now by less than so many seconds are written as "now". So they are equal when the data is read again later.
    /// </summary>
    private const long Recent = 300;

    /// <summary>
    /// The values by the paths of their fields. Timers, events, components, null, empty texts, false and integers that are 0 are left out.
    /// </summary>
    public static SortedDictionary<string, string> Known()
    {
        SortedDictionary<string, string> found = new(StringComparer.Ordinal);
        HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
        Read("player", MainSystem.userData, found, seen);
        foreach (
            Type type in typeof(UserData)
                .Assembly.GetTypes()
                .Where(static type => type.Namespace == typeof(UserData).Namespace && FreshGame.SingleOf(type) != null)
        )
            Read(type.Name, type.BaseType!.GetProperty("Instance", BindingFlags.Static | BindingFlags.Public)!.GetValue(null), found, seen);
        Read("mission", TeamHelper.CurTeamMission, found, seen);
        return found;
    }

    private static void Read(string path, object? value, SortedDictionary<string, string> found, HashSet<object> seen)
    {
        switch (value)
        {
            case null or Delegate or KTimer or KRealTimer or PlayerNews or Gantry.Component:
                return;
            case string or Enum or bool or float or double:
                Put(path, string.Create(CultureInfo.InvariantCulture, $"{value}"), found);
                return;
            case int or long:
                long number = Convert.ToInt64(value, CultureInfo.InvariantCulture);
                bool isNow = number > FirstMoment && Math.Abs(number - KServerTime.GetTime()) < Recent;
                if (number != 0)
                    Put(path, isNow ? "now" : number.ToString(CultureInfo.InvariantCulture), found);
                return;
        }
        if (value.GetType().IsPrimitive || (!value.GetType().IsValueType && !seen.Add(value)))
            return;
        if (value is IDictionary table)
        {
            foreach (DictionaryEntry entry in table)
                Read($"{path}[{entry.Key}]", entry.Value, found, seen);
            return;
        }
        if (value is IEnumerable list)
        {
            int index = 0;
            foreach (object? entry in list)
                Read($"{path}[{index++}]", entry, found, seen);
            return;
        }
        for (Type? type = value.GetType(); type != null && type != typeof(object); type = type.BaseType)
        {
            foreach (
                FieldInfo field in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
                Read(
                    $"{path}.{field.Name.TrimStart('<').Replace(">k__BackingField", "", StringComparison.Ordinal)}",
                    field.GetValue(value),
                    found,
                    seen
                );
        }
    }

    private static void Put(string path, string value, SortedDictionary<string, string> found)
    {
        if (value.Length > 0 && value != "False")
            found[path] = value;
    }
}
