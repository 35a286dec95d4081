/*
 * Reads and writes lists of texts or numbers in the local preferences. Number lists are converted
 * and pass through the text methods, so the format is decided only there. Adding and removing read
 * the whole list, change that copy and write it back.
 */
using System.Globalization;
using K.Utils;

namespace RuneClash.Accounts;

// Stores each list as one text, joined by "_".
public static partial class GameConfigForGantry
{
    /// <summary>
    /// Without the length check, splitting an empty text would give one empty item instead of no
    /// items.
    /// </summary>
    public static List<string> GetStringList(string key) => Prefs.GetString(key, "") is { Length: > 0 } text ? [.. text.Split('_')] : [];

    /// <summary>
    /// Items must not contain "_": "a_b" would come back as two items.
    /// </summary>
    public static void SetStringList(string key, IEnumerable<string> list) => Prefs.SetString(key, string.Join('_', list));

    public static void AddStringList(string key, string value) => SetStringList(key, Changed(GetStringList(key), value, isIn: true));

    public static void RemoveStringList(string key, string value) => SetStringList(key, Changed(GetStringList(key), value, isIn: false));

    public static List<int> GetIntList(string key) => GetStringList(key).ConvertAll(static piece => piece.ToInt());

    /// <summary>
    /// The invariant culture keeps the minus sign independent of the computer's language settings.
    /// </summary>
    public static void SetIntList(string key, IEnumerable<int> list) =>
        SetStringList(key, list.Select(static value => value.ToString(CultureInfo.InvariantCulture)));

    public static void AddIntList(string key, int value) => SetIntList(key, Changed(GetIntList(key), value, isIn: true));

    public static void RemoveIntList(string key, int value) => SetIntList(key, Changed(GetIntList(key), value, isIn: false));

    public static List<long> GetLongList(string key) => GetStringList(key).ConvertAll(static piece => piece.ToLong());

    public static void SetLongList(string key, IEnumerable<long> list) =>
        SetStringList(key, list.Select(static value => value.ToString(CultureInfo.InvariantCulture)));

    public static void AddLongList(string key, long value) => SetLongList(key, Changed(GetLongList(key), value, isIn: true));

    public static void RemoveLongList(string key, long value) => SetLongList(key, Changed(GetLongList(key), value, isIn: false));

    /// <summary>
    /// Changes the passed list itself. Adding 7 to 7, 12 changes nothing, and removing drops only
    /// the first match.
    /// </summary>
    private static List<T> Changed<T>(List<T> list, T value, bool isIn)
        where T : IEquatable<T>
    {
        if (!isIn)
            list.Remove(value);
        else if (!list.Contains(value))
            list.Add(value);
        return list;
    }
}
