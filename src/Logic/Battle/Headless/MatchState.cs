using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>One value of a frame: of which user or entity, and its bits.</summary>
public readonly record struct MatchValue(MatchField Field, long Owner, long Bits)
{
    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Field.Name} of {Owner} = {Field.Describe(Bits)}");
}

/// <summary>
/// Reads what must be the same in every run of a battle as plain numbers, and sums it up in one. What that is, the members say
/// themselves: <see cref="SameEverywhereAttribute"/>.
/// </summary>
public static class MatchState
{
    internal const ulong HashStart = 14695981039346656037;
    internal const ulong HashFactor = 1099511628211;

    /// <summary>Fills the list anew. A list that is used again and again soon stops growing.</summary>
    public static void Read(GameMain match, List<MatchValue> values)
    {
        values.Clear();
        StateReader.Read(match, 0, values);
    }

    public static ulong Hash(List<MatchValue> values)
    {
        ulong hash = HashStart;
        for (int i = 0; i < values.Count; i++)
        {
            MatchValue value = values[i];
            hash = (hash ^ value.Field.NameHash) * HashFactor;
            hash = (hash ^ (ulong)value.Owner) * HashFactor;
            hash = (hash ^ (ulong)value.Bits) * HashFactor;
        }
        return hash;
    }
}
