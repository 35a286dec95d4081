/*
 * Builds and fills objects by reflection, so that requests can be made without code for each type.
 * Make creates an empty object and hands it to Fill, which asks Invent for a value for each field;
 * Invent calls itself for elements of lists and Fill for nested records. All choices come from the
 * one random generator, so the order of the calls decides the values, too.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace RuneClash.HomeServer.Scripted;

/// <summary>Fills records with random values, many of which no command expects. The same seed gives the same values.</summary>
/// <param name="known">Valid ids, so that requests get past the first checks.</param>
internal sealed class Inventor(System.Random chance, long[] known)
{
    /// <summary>How deep records and lists can lie within a record.</summary>
    private const int Deepest = 3;

    private static readonly long[] Odd =
    [
        0,
        1,
        2,
        3,
        4,
        6,
        10,
        77,
        1000,
        65536,
        -1,
        -2,
        int.MaxValue,
        int.MinValue,
        uint.MaxValue,
        long.MaxValue,
        long.MinValue,
    ];

    private static readonly string[] Words =
    [
        "",
        " ",
        "Wren",
        "wren",
        "'; DROP TABLE player; --",
        "../../settings",
        "{\"a\":[1]}",
        "\0\u0001\u202E",
        "a&b=c#d@e",
        "\U0001F9D9",
        "NaN",
        "100001",
        new('x', 3000),
    ];

    /// <summary>
    /// The array must not be empty.
    /// </summary>
    public T Pick<T>(T[] from) => from[chance.Next(from.Length)];

    /// <summary>
    /// Runs no constructor, so fields that Fill skips keep their default values, even if they have
    /// initializers.
    /// </summary>
    public object Make(Type type) => Fill(RuntimeHelpers.GetUninitializedObject(type), 0);

    /// <summary>
    /// Leaves out readonly fields and those whose names start with an underscore. A struct is
    /// changed in its box, so callers must use the returned object.
    /// </summary>
    public object Fill(object record, int depth = 0)
    {
        foreach (
            FieldInfo field in record
                .GetType()
                .GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Where(field => !field.IsInitOnly && !field.Name.StartsWith('_'))
        )
            field.SetValue(record, Invent(field.FieldType, depth));
        return record;
    }

    private object? Invent(Type type, int depth)
    {
        if (type == typeof(string))
            return Pick(Words);
        if (type == typeof(bool))
            return chance.Next(2) == 0;
        // Half of the numbers are odd ones and half are known ids.
        long number = chance.Next(2) == 0 ? Pick(Odd) : Pick(known);
        if (type.IsEnum)
            return Enum.ToObject(type, (int)number);
        // The tiny divisor gives huge values, even infinity: long.MaxValue / 1e-20 is beyond the
        // range of float.
        if (type == typeof(float))
            return (float)number / Pick<float>([1, 3, 1e-20f]);
        // Large numbers keep their low 32 bits as an int, so uint.MaxValue becomes -1. Other
        // primitive types get their default.
        if (type.IsPrimitive)
            return Type.GetTypeCode(type) switch
            {
                TypeCode.Int32 => unchecked((int)number),
                TypeCode.Int64 => number,
                TypeCode.Double => (double)number,
                _ => Activator.CreateInstance(type),
            };
        // Ends the recursion for types that contain themselves. Texts and numbers are handled
        // above, so they are still filled at the deepest level.
        if (depth == Deepest || type.IsAbstract)
            return null;
        if (type.IsArray)
        {
            Array list = Array.CreateInstance(type.GetElementType()!, chance.Next(12));
            for (int i = 0; i < list.Length; i++)
                list.SetValue(Invent(type.GetElementType()!, depth + 1), i);
            return list;
        }
        if (type.IsGenericType && Activator.CreateInstance(type) is IList made)
        {
            for (int i = chance.Next(12); i > 0; i--)
                made.Add(Invent(type.GetGenericArguments()[0], depth + 1));
            return made;
        }
        // Without a public parameterless constructor the result is null, which leaves a field of a
        // struct type at its default.
        return type.GetConstructor([]) == null ? null : Fill(Activator.CreateInstance(type)!, depth + 1);
    }
}
