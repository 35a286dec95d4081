namespace Gantry.Drawing;

/// <summary>All values that determine how an effect looks at one moment.</summary>
/// <param name="Until">Bits that would begin after this time are left out.</param>
/// <param name="HasGround">Bits stay above height 0 of the world.</param>
/// <param name="Chest">Height above <paramref name="Foot"/> at which shots and most effects begin.</param>
/// <param name="Target">End of a shot or a beam; null = the effect has none.</param>
/// <param name="Arc">How high a shot flies above the straight line to its target.</param>
internal readonly record struct EffectPlay(
    Effect Effect,
    float Time,
    float Until,
    Vec3 Foot,
    float Chest,
    Vec3? Target,
    float Size,
    float Arc,
    int Seed,
    Color Tint,
    bool HasGround
);
