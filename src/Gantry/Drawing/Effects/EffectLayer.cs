namespace Gantry.Drawing;

/// <summary>Where the bits of an effect begin. A bit is one small sprite.</summary>
public enum EffectShape : byte
{
    Point,
    Ring,
    Disc,
    Ball,
}

/// <summary>How the bits of a layer move and look.</summary>
[Flags]
public enum EffectTrait : ushort
{
    None = 0,

    /// <summary>The bits start at the foot of a unit instead of its chest.</summary>
    Ground = 1,

    /// <summary>The bits lie flat on the ground, below all figures.</summary>
    Lies = 2,

    /// <summary>The bits are evenly spread and don't fade during their life.</summary>
    Steady = 4,

    /// <summary>The bits reach their full size almost at once and fade only at the end.</summary>
    Pops = 8,

    /// <summary>The bits fly along with a shot.</summary>
    Head = 16,

    /// <summary>The bits form a trail on the path of a shot.</summary>
    Along = 32,

    /// <summary>
    /// Together with <see cref="Along"/>, for beams: the bits lie on the straight line between both ends instead of the curved path. They
    /// begin at the times in <see cref="EffectLayer.Emit"/>, not when the shot passes them.
    /// </summary>
    Still = 64,
}

/// <summary>
/// A part of an <see cref="Effect"/>: bits with the same sprite. Lengths are in nodes (squares of the board), times in seconds and angles
/// in degrees. <see cref="Life"/>, <see cref="Speed"/> (outwards) and <see cref="Up"/> (speed upwards) are ranges from which each bit gets
/// its own value. <see cref="Emit"/> is the range of times at which the bits begin. <see cref="Size"/> is the size at the start and at the
/// end.
/// </summary>
public record struct EffectLayer
{
    /// <summary>Number of the sprite in the sheet, see <see cref="Effect.SheetCells"/>.</summary>
    public int Cell;
    public int Count;
    public Vec2 Emit;
    public Vec2 Life;
    public Vec2 Speed;
    public Vec2 Up;
    public Vec2 Size;
    public float Radius;

    /// <summary>Height at which the bits start, above the chest or the foot of the unit.</summary>
    public float Lift;

    /// <summary>Acceleration downwards.</summary>
    public float Pull;

    /// <summary>How strongly the bits are slowed down; 0 = not at all.</summary>
    public float Drag;

    /// <summary>Rotation of each bit around itself, per second.</summary>
    public float Spin;

    /// <summary>Rotation of the bits around the middle of the effect, per second.</summary>
    public float Orbit;

    /// <summary>How far the bits swing to both sides.</summary>
    public float Sway;

    /// <summary>How strongly the tops of the bits lean towards the middle of the effect; 0 = not at all.</summary>
    public float Lean;

    /// <summary>How much nearer to the camera the bits start.</summary>
    public float Near;
    public float Alpha;

    /// <summary>0 = the bits cover what lies behind them, 1 = they only add light to it.</summary>
    public float Glow;

    /// <summary>
    /// The part of the sprite that is not transparent: left, bottom, right and top, where −1 and 1 are the edges of the sprite. All 0 =
    /// unknown, and the whole sprite is drawn.
    /// </summary>
    public Vec4 Filled;

    /// <summary>
    /// Inner and outer radius when the sprite is a ring with a large hole, where 1 is the edge of the sprite. 0 = no such ring.
    /// </summary>
    public Vec2 Ring;

    /// <summary>Width of a band that is drawn between both ends of the effect instead of bits; 0 = bits are drawn.</summary>
    public float Strip;

    /// <summary>Way that each bit moves during its life, in addition to its speed.</summary>
    public Vec3 Shift;
    public EffectShape From;
    public EffectTrait Traits;

    public readonly bool Is(EffectTrait trait) => (Traits & trait) != 0;
}
