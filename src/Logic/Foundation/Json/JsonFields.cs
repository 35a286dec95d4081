using System;
using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace K.Logic;

/// <summary>
/// Converts records to JSON and back. Public fields are stored under their exact names, those of the base class first, and enums as
/// numbers. Fields with [NonSerialized] are left out, and so are fields whose type can't be stored, such as dictionaries. When reading,
/// unknown keys, null and values of the wrong type are ignored. Fields without a key keep the value that the constructor has set, so a list
/// that must not be null has to be created there.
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

    /// <summary>A buffer that this thread uses again for the next record, so that it seldom has to grow.</summary>
    [ThreadStatic]
    private static ArrayBufferWriter<byte>? spare;

    /// <summary>Fields that are null are left out. Returns "" for null, and for a type that can't be stored.</summary>
    public static string ToJson(object? record)
    {
        if (record == null || JsonShape.Of(record.GetType()) is not { } shape)
            return "";
        // Remove the buffer while it is in use, because it still contains a part of the record if writing fails.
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

    /// <summary>Returns null for an empty text and for a text that can't be read as this type. Syntax errors are logged.</summary>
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
            // The text contains half of a surrogate pair.
            return Read(type, JsonSurrogates.ReplaceHalves(json));
        }
    }

    /// <summary>
    /// Stores a type as another one, for example a curve of the engine as one of the logic. Call this before the first record with such a
    /// field is read or written.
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
            // Nothing may follow the value. If something does, `Read` throws an exception here.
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
