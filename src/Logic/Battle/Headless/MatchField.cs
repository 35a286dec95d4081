using System;
using System.Collections.Concurrent;
using System.Globalization;

namespace K.Logic;

/// <summary>A field or property that must have the same value on all machines. Its name is <c>Class.member</c>.</summary>
public sealed class MatchField
{
    private static readonly ConcurrentDictionary<string, MatchField> Known = new(StringComparer.Ordinal);

    private readonly Type type;

    private MatchField(string name, Type type)
    {
        Name = name;
        this.type = type;
        NameHash = MatchState.HashStart;
        foreach (char letter in name)
            NameHash = (NameHash ^ letter) * MatchState.HashFactor;
    }

    public string Name { get; }

    internal ulong NameHash { get; }

    /// <summary>Returns the same object for the same name, so that fields can be compared by reference.</summary>
    public static MatchField Of(string name, Type type) => Known.GetOrAdd(name, static (name, type) => new MatchField(name, type), type);

    /// <summary>The text for a value of this field, which is given as its bits.</summary>
    public string Describe(long bits)
    {
        if (type == typeof(float))
            return BitConverter.Int32BitsToSingle((int)bits).ToString("R", CultureInfo.InvariantCulture);
        if (type == typeof(double))
            return BitConverter.Int64BitsToDouble(bits).ToString("R", CultureInfo.InvariantCulture);
        if (type == typeof(bool))
            return bits == 0 ? "false" : "true";
        return type.IsEnum ? Enum.ToObject(type, bits).ToString()! : bits.ToString(CultureInfo.InvariantCulture);
    }
}
