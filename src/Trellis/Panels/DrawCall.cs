using Gantry;

namespace Trellis;

/// <summary>A run of neighbouring widgets that are drawn by one call.</summary>
public sealed class DrawCall
{
    public int renderQueue { get; internal set; }

    public Material material { get; internal set; } = null!;
}
