namespace Gantry;

/// <summary>
/// A corner of a quad. In a <see cref="QuadSheet"/> it lies in world space. Its colour is premultiplied by alpha, with red in the lowest
/// byte.
/// </summary>
public record struct QuadCorner(Vec3 Position, Vec2 Uv, uint Color);

/// <summary>
/// Neighbouring quads with the same material, textures and clipping, so that they can be drawn together. <paramref name="ClipRange"/> says
/// which area is visible, and <paramref name="ClipArgs"/> how soft its edges are. The shader `quad.frag` has the formula. (0, 0, 0, 0) and
/// (1000, 1000) = not clipped.
/// </summary>
public record struct QuadRun(
    int FirstQuad,
    int Count,
    Material Material,
    Texture? Texture,
    Texture? AlphaTexture,
    Vec4 ClipRange,
    Vec2 ClipArgs,
    int RenderQueue
);

/// <summary>
/// A list of quads to draw. In each frame the interface toolkit fills the sheet of each interface camera, sorted by render queue. Effects,
/// lines and flat pictures (<see cref="MeshView"/>) have render queues, too, so they can be drawn between these quads.
/// </summary>
public sealed class QuadSheet
{
    public QuadCorner[] Corners { get; private set; } = new QuadCorner[4096];

    /// <summary>
    /// Number of corners in use. Each quad has four. Those of a rectangle are: bottom left, top left, top right, bottom right.
    /// </summary>
    public int CornerCount { get; set; }
    public List<QuadRun> Runs { get; } = [];

    public void Clear()
    {
        CornerCount = 0;
        Runs.Clear();
    }

    /// <summary>Adds that many corners and returns them for writing.</summary>
    public Span<QuadCorner> Take(int corners)
    {
        int start = CornerCount;
        CornerCount += corners;
        if (CornerCount > Corners.Length)
        {
            QuadCorner[] larger = new QuadCorner[Math.Max(CornerCount, Corners.Length * 2)];
            Array.Copy(Corners, larger, start);
            Corners = larger;
        }
        return Corners.AsSpan(start, corners);
    }
}
