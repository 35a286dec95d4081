namespace K.Logic;

public enum enumProjectileHitType
{
    /// <summary>Hits its target when it arrives there.</summary>
    DestroyHitTarget = 0,

    /// <summary>Ends with its first hit. This can be any unit on its way, or several at once.</summary>
    DestroyHitAny = 1,

    /// <summary>Flies on after a hit, and can hit the same unit again.</summary>
    Penetration = 2,

    /// <summary>Flies on after a hit, but hits each unit only once.</summary>
    PenetrationOnce = 3,
}

public enum enumProjectileType
{
    None = 0,
    FollowTarget = 1,
    FolllowPath = 2,
    Stay = 4,
    FollowTargetParabola = 5,
    ToMeLinear = 7,
    ToMeParabola = 8,
    Dir = 9,
    ToMapPosLinear = 10,
    ToMapPosParabola = 11,
    TargetAngleLinear = 12,
    TargetAngleParabola = 13,
    MeAngleLinear = 14,
    MeAngleParabola = 15,
    TargetHitDirectly = 16,
    Max = 17,
}

/// <summary>Where a chain projectile searches for its next target.</summary>
public enum enumChainProjectileRangeType
{
    /// <summary>Around the position from which the first projectile was shot.</summary>
    Self = 0,

    /// <summary>Around the unit that was hit last.</summary>
    Target = 1,
}
