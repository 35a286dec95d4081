using System.Globalization;

namespace K.Utils;

public static class DigitExtension
{
    /// <summary>The number that the digits of a text form; all else is dropped, the minus sign too, as stored lists expect.</summary>
    public static int ToInt(this string value) =>
        int.TryParse(DigitsOf(value), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <inheritdoc cref="ToInt"/>
    public static long ToLong(this string value) =>
        long.TryParse(DigitsOf(value), NumberStyles.None, CultureInfo.InvariantCulture, out long number) ? number : 0;

    /// <summary>The same on every machine, unlike that of the language.</summary>
    public static ulong HashString(this string text) => text.Aggregate(23ul, static (hash, letter) => unchecked(hash * 31 + letter));

    private static string DigitsOf(string value) => string.Concat(value.Where(char.IsAsciiDigit));
}
