using System.Globalization;

namespace RuneClash.ContentTool.Checks;

/// <summary>What a single written value may be, by the kind of member that takes it.</summary>
internal static class CellRule
{
    /// <summary>More names than this would hide the message.</summary>
    private const int MostNames = 12;

    private const int AllColors = 31;

    /// <returns>What would be right; none when the value is.</returns>
    public static string? FaultOf(string value, Type type)
    {
        if (type == typeof(string))
            return null;
        if (value.Length == 0)
            return "is empty: a number must stand here, 0 for none";
        if (type == typeof(float))
            return float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out float fraction) && float.IsFinite(fraction)
                ? null
                : "must be a number, such as 1.5";
        if (!int.TryParse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number))
            return "must be a whole number";
        return type.IsEnum && !IsKnown(type, number) ? "means nothing here" + Known(type, number) : null;
    }

    /// <summary>0 stands for "not used" in most columns, whether it has a name or not. Colours add up.</summary>
    private static bool IsKnown(Type type, int number) =>
        number == 0 || Enum.IsDefined(type, number) || (type == typeof(enumCardColor) && number is > 0 and <= AllColors);

    private static string Known(Type type, int number)
    {
        int[] values = Enum.GetValuesAsUnderlyingType(type).Cast<int>().ToArray();
        return values.Length <= MostNames
            ? "; there are " + string.Join(", ", values.Select(value => $"{value} {Enum.GetName(type, value)}"))
            : Names.Nearest(number, values);
    }
}
