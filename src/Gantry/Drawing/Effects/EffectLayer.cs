namespace Gantry.Drawing;

/// <summary>Where the bits of a layer begin.</summary>
public enum EffectShape : byte
{
    Point,
    Ring,
    Disc,
    Ball,
}

[Flags]
public enum EffectTrait : ushort
{
    None = 0,

    /// <summary>Starts at the foot instead of the chest.</summary>
    Ground = 1,

    /// <summary>Lies flat, below all figures.</summary>
    Lies = 2,

    /// <summary>Evenly spread and never fading.</summary>
    Steady = 4,

    /// <summary>Springs up at once and fades only at the very end.</summary>
    Pops = 8,

    /// <summary>Rides on a shot.</summary>
    Head = 16,

    /// <summary>Stays behind on the path of a shot.</summary>
    Along = 32,

    /// <summary>On the straight line between both ends instead of the path.</summary>
    Still = 64,
}

/// <summary>Many bits of one kind. Lengths in nodes, times in seconds, angles in degrees; a pair is a range that each bit draws from, or first and last.</summary>
public record struct EffectLayer
{
    public int Cell;
    public int Count;
    public Vec2 Emit;
    public Vec2 Life;
    public Vec2 Speed;
    public Vec2 Up;
    public Vec2 Size;
    public float Radius;
    public float Lift;
    public float Pull;
    public float Drag;
    public float Spin;
    public float Orbit;
    public float Sway;
    public float Lean;
    public float Near;
    public float Alpha;

    /// <summary>Share of light that is added instead of covering what lies behind.</summary>
    public float Glow;

    /// <summary>What of the sprite isn't empty, from its middle to all sides: left, below, right, above. Its own edges are at −1 and 1; 0 = not known.</summary>
    public Vec4 Filled;

    /// <summary>Inner and outer radius of a ring that has nothing within; 0 = no such sprite.</summary>
    public Vec2 Ring;

    /// <summary>Width of a band between both ends; 0 = bits.</summary>
    public float Strip;
    public Vec3 Shift;
    public EffectShape From;
    public EffectTrait Traits;

    public readonly bool Is(EffectTrait trait) => (Traits & trait) != 0;
}
