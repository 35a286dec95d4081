using System.Collections.Generic;

namespace K.Logic;

/// <summary>A possible target with the values by which target orders sort. They are calculated once and not for each comparison.</summary>
internal readonly struct TargetCandidate(Unit unit, Vector3 sortCenter)
{
    public readonly Unit Unit = unit;
    public readonly int Hp = unit.Status.Hp;
    public readonly float SqrDistance = (unit.Position - sortCenter).sqrMagnitude;

    public bool IsHurt => Hp < Unit.Status.MaxHp;

    public static int CompareDistance(in TargetCandidate a, in TargetCandidate b)
    {
        if (a.SqrDistance < b.SqrDistance)
            return -1;
        return a.SqrDistance > b.SqrDistance ? 1 : 0;
    }

    /// <summary>
    /// Compares two possible targets: the unit that taunts the searching unit comes first. Returns 0 if the target order has to decide.
    /// </summary>
    public static int CompareTaunt(Unit? taunting, in TargetCandidate a, in TargetCandidate b)
    {
        if (taunting == null || a.Unit == b.Unit)
            return 0;
        if (a.Unit == taunting)
            return -1;
        return b.Unit == taunting ? 1 : 0;
    }
}

/// <summary>Target order: nearest first, but the taunting unit before all others.</summary>
internal readonly struct NearestFirst(Unit? taunting) : IComparer<TargetCandidate>
{
    public int Compare(TargetCandidate a, TargetCandidate b)
    {
        int byTaunt = TargetCandidate.CompareTaunt(taunting, a, b);
        return byTaunt != 0 ? byTaunt : TargetCandidate.CompareDistance(a, b);
    }
}

/// <summary>Target order: farthest first, but the taunting unit before all others.</summary>
internal readonly struct FarthestFirst(Unit? taunting) : IComparer<TargetCandidate>
{
    public int Compare(TargetCandidate a, TargetCandidate b)
    {
        int byTaunt = TargetCandidate.CompareTaunt(taunting, a, b);
        return byTaunt != 0 ? byTaunt : TargetCandidate.CompareDistance(b, a);
    }
}

/// <summary>Target order: most hit points first, then nearest first, but the taunting unit before all others.</summary>
internal readonly struct MostHpFirst(Unit? taunting) : IComparer<TargetCandidate>
{
    public int Compare(TargetCandidate a, TargetCandidate b)
    {
        int byTaunt = TargetCandidate.CompareTaunt(taunting, a, b);
        if (byTaunt != 0)
            return byTaunt;
        return a.Hp != b.Hp ? b.Hp.CompareTo(a.Hp) : TargetCandidate.CompareDistance(a, b);
    }
}

/// <summary>
/// Target order: fewest hit points first, then nearest first, but the taunting unit before all others. A skill that heals prefers units
/// that it can heal. Otherwise it would be wasted on small units that are well.
/// </summary>
internal readonly struct LeastHpFirst(Unit? taunting, bool heals) : IComparer<TargetCandidate>
{
    public int Compare(TargetCandidate a, TargetCandidate b)
    {
        int byTaunt = TargetCandidate.CompareTaunt(taunting, a, b);
        if (byTaunt != 0)
            return byTaunt;
        if (heals && a.IsHurt != b.IsHurt)
            return a.IsHurt ? -1 : 1;
        return a.Hp != b.Hp ? a.Hp.CompareTo(b.Hp) : TargetCandidate.CompareDistance(a, b);
    }
}
