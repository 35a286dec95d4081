using System.Globalization;

namespace K.Utils;

public static class DigitExtension
{
    /// <summary>
    /// Reads only the digits 0 to 9 of a text. Everything else is dropped, even a minus sign. Returns 0 if there are no digits or the
    /// number is too large.
    /// </summary>
    public static int ToInt(this string value) =>
        int.TryParse(DigitsOf(value), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <inheritdoc cref="ToInt"/>
    public static long ToLong(this string value) =>
        long.TryParse(DigitsOf(value), NumberStyles.None, CultureInfo.InvariantCulture, out long number) ? number : 0;

    /// <summary>The result is always the same for a text, unlike that of <see cref="string.GetHashCode()"/>.</summary>
    public static ulong HashString(this string text) => text.Aggregate(23ul, static (hash, letter) => unchecked(hash * 31 + letter));

    private static string DigitsOf(string value) => string.Concat(value.Where(char.IsAsciiDigit));
}
