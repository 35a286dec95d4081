using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace K.Logic;

/// <summary>
/// Reads and writes JSON without a record type. When it is read, objects become ordered dictionaries, arrays become lists, and numbers
/// become long or double.
/// </summary>
public static class JsonTree
{
    private static readonly JsonDocumentOptions Lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>Returns null if the text is no JSON object.</summary>
    public static OrderedDictionary<string, object?>? ParseObject(string? json) => Parse(json) as OrderedDictionary<string, object?>;

    /// <summary>Returns null if the text is no JSON.</summary>
    public static object? Parse(string? json)
    {
        if (string.IsNullOrEmpty(json))
            return null;
        try
        {
            try
            {
                return Read(json);
            }
            catch (Exception e) when (e is InvalidOperationException or ArgumentException)
            {
                // The text contains half of a surrogate pair, for example because it was cut in the middle of an emoji.
                return Read(JsonSurrogates.ReplaceHalves(json));
            }
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// Writes a dictionary as an object, any other collection as an array, and an enum value as its number. <paramref name="spaced"/> adds
    /// a space after each ',' and ':'.
    /// </summary>
    public static string Write(object? value, bool spaced = false)
    {
        StringBuilder text = new();
        Write(text, value, spaced);
        return text.ToString();
    }

    /// <summary>
    /// Converts a value to text: strings are returned unchanged, null becomes "", bools become "True" or "False", and objects and lists
    /// become JSON.
    /// </summary>
    public static string ToText(object? value) =>
        value switch
        {
            null => "",
            string text => text,
            IDictionary or IEnumerable => Write(value),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
        };

    private static object? Read(string json)
    {
        using JsonDocument document = JsonDocument.Parse(json.AsMemory().TrimStart('\uFEFF'), Lenient);
        return ToValue(document.RootElement);
    }

    private static object? ToValue(JsonElement element)
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Object:
                OrderedDictionary<string, object?> members = new(StringComparer.Ordinal);
                foreach (JsonProperty member in element.EnumerateObject())
                    members[member.Name] = ToValue(member.Value);
                return members;
            case JsonValueKind.Array:
                List<object?> list = new(element.GetArrayLength());
                foreach (JsonElement entry in element.EnumerateArray())
                    list.Add(ToValue(entry));
                return list;
            case JsonValueKind.String:
                return element.GetString();
            case JsonValueKind.Number:
                // without the cast, both results would become double, and long ids would lose digits
                return element.TryGetInt64(out long whole) ? (object)whole : element.GetDouble();
            case JsonValueKind.True:
                return true;
            case JsonValueKind.False:
                return false;
            default:
                return null;
        }
    }

    private static void Write(StringBuilder text, object? value, bool spaced)
    {
        switch (value)
        {
            case null:
                text.Append("null");
                break;
            case string words:
                text.Append('"').Append(JavaScriptEncoder.UnsafeRelaxedJsonEscaping.Encode(words)).Append('"');
                break;
            case bool flag:
                text.Append(flag ? "true" : "false");
                break;
            case IDictionary members:
                text.Append('{');
                foreach (object key in members.Keys)
                {
                    Separate(text, '{', spaced);
                    Write(text, ToText(key), spaced);
                    text.Append(spaced ? ": " : ":");
                    Write(text, members[key], spaced);
                }
                text.Append('}');
                break;
            case IEnumerable list:
                text.Append('[');
                foreach (object? entry in list)
                {
                    Separate(text, '[', spaced);
                    Write(text, entry, spaced);
                }
                text.Append(']');
                break;
            case Enum:
                text.Append(Convert.ToInt64(value, CultureInfo.InvariantCulture).ToString(CultureInfo.InvariantCulture));
                break;
            default:
                text.Append(Convert.ToString(value, CultureInfo.InvariantCulture));
                break;
        }
    }

    private static void Separate(StringBuilder text, char open, bool spaced)
    {
        if (text[^1] != open)
            text.Append(spaced ? ", " : ",");
    }
}
