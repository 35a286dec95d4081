using System;
using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace K.Logic;

/// <summary>
/// Records as JSON by their public fields: exact names, the base class's first, enumerations as numbers. Reading is forgiving:
/// unknown keys and values of the wrong kind are passed over, missing keys keep what the constructor set. So a record that
/// wants an empty list rather than none makes it in its constructor. [NonSerialized] keeps a field out.
/// </summary>
public static class JsonFields
{
    private const int LargestSpare = 256 * 1024;

    private static readonly JsonWriterOptions Compact = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        SkipValidation = true,
    };
    private static readonly JsonReaderOptions Lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <summary>Of each thread: growing a new one for every record costs more than writing it.</summary>
    [ThreadStatic]
    private static ArrayBufferWriter<byte>? spare;

    /// <summary>Fields that hold nothing are left out. Nothing at all gives the empty text.</summary>
    public static string ToJson(object? record)
    {
        if (record == null || JsonShape.Of(record.GetType()) is not { } shape)
            return "";
        // taken while it is in use: a record may write another one
        ArrayBufferWriter<byte> buffer = spare ?? new();
        spare = null;
        using (Utf8JsonWriter writer = new(buffer, Compact))
            shape.Write(writer, record);
        string text = Encoding.UTF8.GetString(buffer.WrittenSpan);
        buffer.ResetWrittenCount();
        if (buffer.Capacity <= LargestSpare)
            spare = buffer;
        return text;
    }

    /// <summary>None for the empty text and for text that is no JSON of this kind; the log says where it broke.</summary>
    public static T? FromJson<T>(string? json) => FromJson(typeof(T), json) is T record ? record : default;

    public static object? FromJson(Type type, string? json)
    {
        if (string.IsNullOrEmpty(json))
            return null;
        try
        {
            return Read(type, json);
        }
        catch (InvalidOperationException)
        {
            return Read(type, JsonSurrogates.ReplaceHalves(json));
        }
    }

    /// <summary>
    /// Lets a type that has no fitting fields of its own travel as another one, as an engine's vector does as {x, y, z}.
    /// Call it before the first record with such a field is read or written.
    /// </summary>
    public static void StoreAs<T, TStored>(Func<T, TStored> store, Func<TStored, T> restore)
        where T : notnull
        where TStored : notnull => JsonShape.Set(typeof(T), new JsonStandIn<T, TStored>(store, restore));

    private static object? Read(Type type, string json)
    {
        byte[] bytes = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(json.Length));
        try
        {
            int length = Encoding.UTF8.GetBytes(json.AsSpan().TrimStart('\uFEFF'), bytes);
            Utf8JsonReader reader = new(bytes.AsSpan(0, length), Lenient);
            reader.Read();
            if (JsonShape.Of(type) is not { } shape || !shape.TryRead(ref reader, null, out object? value))
                return null;
            // What follows the record must not be half a document.
            while (reader.Read()) { }
            return value;
        }
        catch (JsonException e)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] {0} cannot be read: {1}", type.Name, e.Message);
            return null;
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(bytes);
        }
    }
}
