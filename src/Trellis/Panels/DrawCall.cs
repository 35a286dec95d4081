using Gantry;

namespace Trellis;

/// <summary>Widgets that are drawn together.</summary>
public sealed class DrawCall
{
    public int renderQueue { get; internal set; }

    public Material material { get; internal set; } = null!;
}
