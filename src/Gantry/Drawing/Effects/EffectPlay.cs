namespace Gantry.Drawing;

/// <summary>One effect at one moment.</summary>
/// <param name="Until">Bits that would begin later stay away.</param>
/// <param name="HasGround">No bit sinks below the height 0 of the world.</param>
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
