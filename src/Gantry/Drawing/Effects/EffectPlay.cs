namespace Gantry.Drawing;

/// <summary>One effect at one moment.</summary>
internal readonly record struct EffectPlay(Effect Effect, float Time, Vec3 Foot, float Chest, Vec3? Target, float Size, float Arc, int Seed, Color Tint);
