using System.Globalization;

namespace VelmoraS.Internal;

/// <summary>
/// Reads values from a JSON object by their keys. Numbers and flags can also be texts. A missing value gives null, 0 or false.
/// </summary>
public static class DicExtension
{
    public static string? GetString(this IDictionary<string, object?> data, string key)
    {
        if (data.TryGetValue(key, out object? value))
            return value == null ? null : JsonTree.ToText(value);
        Gantry.Log.Info("key not found : " + key);
        return null;
    }

    /// <exception cref="UnreadableException">The value is no whole number, or too large.</exception>
    public static int GetInt(this IDictionary<string, object?> data, string key) =>
        Parse(
            data,
            key,
            static text =>
                int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number) ? number : (int?)null
        );

    /// <exception cref="UnreadableException">The value is no whole number, or too large.</exception>
    public static long GetLong(this IDictionary<string, object?> data, string key) =>
        Parse(
            data,
            key,
            static text =>
                long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long number) ? number : (long?)null
        );

    /// <exception cref="UnreadableException">The value is neither true nor false.</exception>
    public static bool GetBool(this IDictionary<string, object?> data, string key) =>
        Parse(data, key, static text => bool.TryParse(text, out bool flag) ? flag : (bool?)null);

    internal static IDictionary<string, object?> AsObject(object? value, string key) =>
        value as IDictionary<string, object?> ?? throw UnreadableException.At(key);

    private static T Parse<T>(IDictionary<string, object?> data, string key, Func<string, T?> parse)
        where T : struct => data.GetString(key) is { } text ? parse(text) ?? throw UnreadableException.At(key) : default;
}

/// <summary>An answer does not have the expected form. The message does not repeat the answer, because that may contain secrets.</summary>
public sealed class UnreadableException(string message) : Exception(message)
{
    public static UnreadableException At(string key) => new($"The value \"{key}\" in an answer is missing or has a wrong type.");
}
