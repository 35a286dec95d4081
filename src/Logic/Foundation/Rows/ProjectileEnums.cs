namespace K.Logic;

public enum enumProjectileHitType
{
    /// <summary>Hits its target on arrival.</summary>
    DestroyHitTarget = 0,

    /// <summary>Ends at the first it meets.</summary>
    DestroyHitAny = 1,

    /// <summary>Flies on and hits again and again.</summary>
    Penetration = 2,

    /// <summary>Flies on and hits everybody once.</summary>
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

/// <summary>Where a chain looks for its next target.</summary>
public enum enumChainProjectileRangeType
{
    /// <summary>Around the place of the first shot.</summary>
    Self = 0,

    /// <summary>Around the unit just hit.</summary>
    Target = 1,
}
