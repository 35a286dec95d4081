namespace Gantry.Drawing;

/// <summary>The state of an effect at one moment, for <see cref="EffectBits"/>.</summary>
/// <param name="Until">From this time on the effect produces no new bits (small sprites).</param>
/// <param name="HasGround">Bits stay above height 0 of the world.</param>
/// <param name="Chest">
/// Height above <paramref name="Foot"/> at which shots and layers without <see cref="EffectTrait.Ground"/> begin.
/// </param>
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
