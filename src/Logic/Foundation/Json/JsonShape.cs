using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Text.Json;

namespace K.Logic;

/// <summary>Reads and writes the values of one type. There is one object for each type.</summary>
internal abstract class JsonShape
{
    private static readonly ConcurrentDictionary<Type, JsonShape?> Known = new();

    /// <summary>Returns null for types that can't be stored, for example delegates, interfaces, dictionaries and <c>object</c>.</summary>
    public static JsonShape? Of(Type type) => Known.GetOrAdd(type, Make);

    public static void Set(Type type, JsonShape shape) => Known[type] = shape;

    /// <summary>
    /// Reads the value that begins at the reader's current token, and moves the reader to the value's last token. Returns false if the
    /// value doesn't fit the type. <paramref name="existing"/> is the present value of the field, which records and lists fill instead of
    /// creating a new object.
    /// </summary>
    public abstract bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value);

    public abstract void Write(Utf8JsonWriter writer, object value);

    protected static bool Skip(ref Utf8JsonReader reader, out object? value)
    {
        reader.Skip();
        value = null;
        return false;
    }

    private static JsonShape? Make(Type type)
    {
        if (type == typeof(string))
            return new JsonText();
        if (type == typeof(bool))
            return new JsonFlag();
        if (type == typeof(float) || type == typeof(double))
            return new JsonFraction(type == typeof(float));
        if (type.IsEnum || type.IsPrimitive)
            return new JsonInteger(type);
        if (type.IsArray)
            return type.GetArrayRank() == 1 ? new JsonList(type, type.GetElementType()!) : null;
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return new JsonList(type, type.GetGenericArguments()[0]);
        bool isRecord =
            !type.IsAbstract
            && !type.IsPointer
            && type != typeof(object)
            && !typeof(Delegate).IsAssignableFrom(type)
            && !typeof(System.Collections.IEnumerable).IsAssignableFrom(type);
        return isRecord ? new JsonRecord(type) : null;
    }
}
