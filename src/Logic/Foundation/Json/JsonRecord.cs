/*
 * Reads and writes objects with public fields by reflection. The fields and their shapes are
 * looked up once, at the first read or write, and then kept. Reading matches each key to a
 * `Field`, which reads the value and sets it in the record. Writing goes through the same array,
 * so its order is the order of the keys.
 */
using System;
using System.Collections.Generic;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using K.Utils;

namespace K.Logic;

internal sealed class JsonRecord : JsonShape
{
    /// <summary>
    /// Counts arrays as well as objects, since both raise the writer's depth.
    /// </summary>
    private const int DeepestNesting = 64;

    private readonly Type type;
    private Field[]? fields;

    private readonly Func<object> make;

    public JsonRecord(Type type)
    {
        this.type = type;
        // Without a maker the object is created without running a constructor, so its fields start
        // as zero or null.
        make = Reflection.FindMaker(type) ?? (() => RuntimeHelpers.GetUninitializedObject(type));
    }

    public override bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value)
    {
        if (reader.TokenType != JsonTokenType.StartObject)
            return Skip(ref reader, out value);
        // This can't happen in the constructor. `FindFields` asks `Of` for the field types, and a
        // type with a field of its own type would then create shapes without end.
        fields ??= FindFields(type);
        value = existing ?? make();
        int next = 0;
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            int index = Find(ref reader, next);
            // Moves from the key to its value.
            reader.Read();
            if (index < 0 || reader.TokenType == JsonTokenType.Null)
            {
                // Passes over a whole object or array, so that the loop continues at the next key.
                // Null leaves the field as it is.
                reader.Skip();
                continue;
            }
            next = index + 1;
            fields[index].Read(ref reader, value);
        }
        return true;
    }

    public override void Write(Utf8JsonWriter writer, object value)
    {
        if (writer.CurrentDepth > DeepestNesting)
            throw new InvalidOperationException(
                $"{type.Name} refers to itself. Mark the field that leads back to it with [NonSerialized]."
            );
        fields ??= FindFields(type);
        writer.WriteStartObject();
        foreach (Field field in fields)
            field.Write(writer, value);
        writer.WriteEndObject();
    }

    private static Field[] FindFields(Type type)
    {
        List<Field> found = [];
        Stack<Type> baseTypesFirst = new();
        // The stack reverses the walk from the derived class up to its base classes.
        for (Type? t = type; t is not null && t != typeof(object); t = t.BaseType)
            baseTypesFirst.Push(t);
        foreach (Type declaring in baseTypesFirst)
        {
            // `DeclaredOnly` is needed because each base class has its own turn. Inherited fields
            // would otherwise be found twice.
            foreach (FieldInfo field in declaring.GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            {
                if (!field.IsDefined(typeof(NonSerializedAttribute)) && Of(field.FieldType) is { } shape)
                    found.Add(new Field(field, shape));
            }
        }
        return [.. found];
    }

    /// <summary>
    /// Finds the field of the current key, or returns -1. Most files have the keys in the order of the fields, so the search starts behind
    /// the last field that was found.
    /// </summary>
    private int Find(ref Utf8JsonReader reader, int next)
    {
        for (int i = 0; i < fields!.Length; i++)
        {
            // Wraps around at the end. With three fields and `next` 2, the order is 2, 0, 1.
            int index = (next + i) % fields.Length;
            if (reader.ValueTextEquals(fields[index].Name))
                return index;
        }
        return -1;
    }

    private sealed class Field(FieldInfo info, JsonShape shape)
    {
        public readonly byte[] Name = Encoding.UTF8.GetBytes(info.Name);

        /// <summary>
        /// Also true for lists, arrays and structs. For the other types the present value is of no
        /// use, so it isn't fetched.
        /// </summary>
        private readonly bool holdsRecord = !info.FieldType.IsPrimitive && !info.FieldType.IsEnum && info.FieldType != typeof(string);

        public void Read(ref Utf8JsonReader reader, object record)
        {
            object? existing = holdsRecord ? info.GetValue(record) : null;
            // If reading fails, the field keeps its value. An object that was filled in place is
            // already in the field, but a struct was filled in a boxed copy and has to be stored
            // again.
            if (shape.TryRead(ref reader, existing, out object? value) && (value != existing || info.FieldType.IsValueType))
                info.SetValue(record, value);
        }

        public void Write(Utf8JsonWriter writer, object record)
        {
            if (info.GetValue(record) is { } value)
            {
                writer.WritePropertyName(Name);
                shape.Write(writer, value);
            }
        }
    }
}
