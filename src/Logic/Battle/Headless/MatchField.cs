using System;
using System.Collections.Concurrent;
using System.Globalization;

namespace K.Logic;

/// <summary>A member that must hold the same everywhere, by the name that a reader finds it under: Class.member.</summary>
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

    /// <summary>One object for each name, so that values can be compared at once.</summary>
    public static MatchField Of(string name, Type type) => Known.GetOrAdd(name, static (name, type) => new MatchField(name, type), type);

    /// <summary>What the bits of a value mean.</summary>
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
