/*
 * Reads and writes typed settings in Store, under the caller's key followed by WorkingDir. Bools
 * pass through the int methods and longs through the string methods, while the other types go to
 * Store directly. The AndReset methods read with the matching getter and then let Replace write
 * the new value.
 */
using System.Globalization;
using System.IO;

namespace K.Utils;

/// <summary>
/// Settings of this instance of the game. Each key ends with the working directory, which is the data folder. If this folder is moved, the
/// settings are not found any more.
/// </summary>
public static class Prefs
{
    private static string? dir;

    /// <summary>
    /// Computed once, so the keys stay the same if the current directory changes while the game
    /// runs. For example, C:\Games\Rune gives C:-Games-Rune.
    /// </summary>
    public static string WorkingDir => dir ??= Directory.GetCurrentDirectory().Replace('\\', '-');

    public static bool HasKey(string key) => Store.Has(key + WorkingDir);

    public static void DeleteKey(string key) => Store.Delete(key + WorkingDir);

    public static void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    public static void SetInt(string key, int value) => Store.Set(key + WorkingDir, value);

    public static void SetString(string key, string value) => Store.Set(key + WorkingDir, value);

    public static void SetFloat(string key, float value) => Store.Set(key + WorkingDir, value);

    public static void SetLong(string key, long value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// The default travels as 1 or 0. A stored number other than 1 reads as false.
    /// </summary>
    public static bool GetBool(string key, bool defaultValue) => GetInt(key, defaultValue ? 1 : 0) == 1;

    public static int GetInt(string key, int defaultValue) => Store.Get(key + WorkingDir, defaultValue);

    public static string GetString(string key, string defaultValue) => Store.Get(key + WorkingDir, defaultValue);

    public static float GetFloat(string key, float defaultValue) => Store.Get(key + WorkingDir, defaultValue);

    /// <summary>
    /// A missing key, a text that is not a whole number and a number outside the range of long lead
    /// to the default. A leading minus is accepted, as SetLong writes one for negative values.
    /// </summary>
    public static long GetLong(string key, long defaultValue) =>
        long.TryParse(GetString(key, ""), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long value)
            ? value
            : defaultValue;

    public static bool GetBoolAndReset(string key, bool defaultValue, bool reset) =>
        Replace(key, GetBool(key, defaultValue), SetBool, reset);

    public static int GetIntAndReset(string key, int defaultValue, int reset) => Replace(key, GetInt(key, defaultValue), SetInt, reset);

    public static string GetStringAndReset(string key, string defaultValue, string reset) =>
        Replace(key, GetString(key, defaultValue), SetString, reset);

    public static float GetFloatAndReset(string key, float defaultValue, float reset) =>
        Replace(key, GetFloat(key, defaultValue), SetFloat, reset);

    public static long GetLongAndReset(string key, long defaultValue, long reset) =>
        Replace(key, GetLong(key, defaultValue), SetLong, reset);

    /// <summary>
    /// The former value is an argument, so it is read before set overwrites it. With 3 stored,
    /// GetIntAndReset(key, 0, 5) returns 3 and leaves 5. With nothing stored, it returns 0 and
    /// still leaves 5.
    /// </summary>
    private static T Replace<T>(string key, T former, Action<string, T> set, T value)
    {
        set(key, value);
        return former;
    }
}
