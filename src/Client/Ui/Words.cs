/*
 * Looks up texts by key and formats texts and numbers with the invariant culture, whatever the
 * language of the system.
 */
using System.Globalization;
using Trellis;

namespace RuneClash.Ui;

internal static class Words
{
    /// <summary>
    /// Without a lookup, or if it returns null, the key itself is the result.
    /// </summary>
    public static string Get(string key) => UILocalizeEx.Texts?.Invoke(key) ?? key;

    public static string GetFormat(string key, params object[] args) => string.Format(CultureInfo.InvariantCulture, Get(key), args);

    public static string GetNumber(string format, double number) => number.ToString(format, CultureInfo.InvariantCulture);
}
