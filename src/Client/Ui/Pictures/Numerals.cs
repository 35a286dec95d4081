using System.Globalization;

namespace RuneClash.Ui;

internal static class Numerals
{
    private static readonly string[] Known = new string[101];

    /// <summary>The texts of small numbers are created only once, because the interface needs them in each frame.</summary>
    public static string Of(int number)
    {
        if (number < 0 || number >= Known.Length)
            return number.ToString(CultureInfo.InvariantCulture);
        return Known[number] ??= number.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Formats a short time, such as 2:05.</summary>
    public static string Minutes(int seconds) => $"{seconds / 60}:{seconds % 60:00}";
}
