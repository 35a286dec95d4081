/*
 * Reads and writes JSON arrays by passing each entry to the shape of the element type. Entries are
 * collected in a list first, and for an array type they are copied to an array of the right length
 * at the end.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Text.Json;

namespace K.Logic;

/// <summary>
/// Lists and arrays. An entry that can't be read becomes the default value of its type, so that the following entries keep their index.
/// </summary>
internal sealed class JsonList(Type type, Type elementType) : JsonShape
{
    private readonly Type listType = type.IsArray ? typeof(List<>).MakeGenericType(elementType) : type;
    /// <summary>
    /// A boxed zero value for structs and numbers. For example, [1,"x",3] read as integers becomes
    /// 1, 0, 3.
    /// </summary>
    private readonly object? missing = elementType.IsValueType ? Activator.CreateInstance(elementType) : null;
    private JsonShape? element;

    public override bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value)
    {
        // Looked up at first use and then kept, so a shape that is set for the element type later
        // has no effect here.
        element ??= Of(elementType);
        if (reader.TokenType != JsonTokenType.StartArray || element == null)
            return Skip(ref reader, out value);
        IList list = !type.IsArray && existing is IList made ? made : (IList)Activator.CreateInstance(listType)!;
        // A list that the constructor has filled would otherwise keep its entries in front of
        // those from the text.
        list.Clear();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            list.Add(element.TryRead(ref reader, null, out object? entry) ? entry : missing);
        value = list;
        if (type.IsArray)
        {
            Array array = Array.CreateInstance(elementType, list.Count);
            list.CopyTo(array, 0);
            value = array;
        }
        return true;
    }

    public override void Write(Utf8JsonWriter writer, object value)
    {
        element ??= Of(elementType);
        writer.WriteStartArray();
        foreach (object? entry in (IEnumerable)value)
        {
            // Null entries are written, unlike null fields of a record, because leaving one out
            // would shift the entries behind it.
            if (entry == null || element == null)
                writer.WriteNullValue();
            else
                element.Write(writer, entry);
        }
        writer.WriteEndArray();
    }
}
