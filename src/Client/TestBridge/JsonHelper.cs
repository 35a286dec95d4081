using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quillet.Helpers;

/// <summary>
/// Writes JSON answers for test programs. <see cref="Json"/> writes the result of a <see cref="QuilletSDK.QuilletMessageReceiver"/>. It
/// puts a space after each comma and colon, because test programs expect exactly this text. <see cref="Write"/> writes the other JSON
/// answers.
/// </summary>
public static class JsonHelper
{
    private static readonly JsonSerializerOptions Platform = new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        // without this, a number that is NaN or infinite would raise an exception
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    /// <summary>Writes the public fields and properties.</summary>
    public static string Write(object value) => JsonSerializer.Serialize(value, Platform);

    public static string Json(object? value) =>
        value switch
        {
            null => "null",
            bool flag => flag ? "true" : "false",
            string text => Quote(text),
            _ when value.GetType().IsPrimitive => Convert.ToString(value, CultureInfo.InvariantCulture)!,
            Array array => JsonArray(array),
            // Results contain no other lists and dictionaries. Any other class, also one that is derived from these, is written by
            // `JsonClass`.
            List<object?> list when list.GetType() == typeof(List<object?>) => JsonArray(list),
            Dictionary<string, object?> map when map.GetType() == typeof(Dictionary<string, object?>) => JsonDict(map),
            Dictionary<string, List<object?>> map when map.GetType() == typeof(Dictionary<string, List<object?>>) => JsonDict(map),
            Dictionary<string, string?> map when map.GetType() == typeof(Dictionary<string, string?>) => JsonDict(map),
            ValueType => Convert.ToString(value, CultureInfo.InvariantCulture)!,
            _ => JsonClass(value),
        };

    public static string JsonArray(IEnumerable array) => $"[{string.Join(", ", array.Cast<object?>().Select(Json))}]";

    public static string JsonDict(Dictionary<string, object?> map) => Braced(map.Select(static pair => (pair.Key, Json(pair.Value))));

    public static string JsonDict(Dictionary<string, List<object?>> map) => Braced(map.Select(static pair => (pair.Key, Json(pair.Value))));

    public static string JsonDict(Dictionary<string, string?> map) =>
        Braced(map.Select(static pair => (pair.Key, Quote(pair.Value ?? ""))));

    public static string JsonClass(object thing) => Braced(GetProps(thing).Select(static pair => (pair.Key, Json(pair.Value))));

    /// <summary>First the public properties that can be read and written, then the public fields.</summary>
    public static IEnumerable<KeyValuePair<string, object?>> GetProps(object thing)
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public;
        return thing
            .GetType()
            .GetProperties(Own)
            .Where(static property => property is { CanRead: true, CanWrite: true })
            .Select(property => KeyValuePair.Create(property.Name, property.GetValue(thing)))
            .Concat(thing.GetType().GetFields(Own).Select(field => KeyValuePair.Create(field.Name, field.GetValue(thing))));
    }

    private static string Braced(IEnumerable<(string Key, string Json)> members) =>
        $"{{{string.Join(", ", members.Select(static member => $"{Quote(member.Key)}: {member.Json}"))}}}";

    private static string Quote(string text) => $"\"{JavaScriptEncoder.UnsafeRelaxedJsonEscaping.Encode(text)}\"";
}
