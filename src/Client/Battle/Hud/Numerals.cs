using System.Globalization;

namespace RuneClash.Battle;

/// <summary>Small whole numbers as text, made once: the interface writes them in each frame.</summary>
internal static class Numerals
{
    private static readonly string[] Known = new string[101];

    public static string Of(int number)
    {
        if (number < 0 || number >= Known.Length)
            return number.ToString(CultureInfo.InvariantCulture);
        return Known[number] ??= number.ToString(CultureInfo.InvariantCulture);
    }
}
