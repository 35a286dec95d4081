using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>One value of a frame. <c>Owner</c> is the id of the entity or user that has it, or 0 for other parts of the match.</summary>
public readonly record struct MatchValue(MatchField Field, long Owner, long Bits)
{
    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Field.Name} of {Owner} = {Field.Describe(Bits)}");
}

/// <summary>
/// Reads all members of a match that are marked with <see cref="SameEverywhereAttribute"/>, and calculates a hash of them. If two clients
/// get different hashes for the same frame, their battles have diverged.
/// </summary>
public static class MatchState
{
    // Offset basis and prime of the 64-bit FNV-1a hash.
    internal const ulong HashStart = 14695981039346656037;
    internal const ulong HashFactor = 1099511628211;

    /// <summary>Replaces the content of the list. Use the same list again to avoid new allocations.</summary>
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
