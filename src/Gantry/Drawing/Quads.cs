namespace Gantry;

/// <summary>A corner in world space; colour with alpha multiplied in, red in the lowest byte.</summary>
public record struct QuadCorner(Vec3 Position, Vec2 Uv, uint Color);

/// <summary>Neighbouring quads that are drawn by one call. Clip values as the interface shader reads them; not clipped: (0, 0, 0, 0) and (1000, 1000).</summary>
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

/// <summary>Quads that a camera draws together with the renderers it sees, sorted by render queue. The interface toolkit fills it anew each frame.</summary>
public sealed class QuadSheet
{
    public QuadCorner[] Corners { get; private set; } = new QuadCorner[4096];

    /// <summary>Four for each quad: bottom left, top left, top right, bottom right.</summary>
    public int CornerCount { get; set; }
    public List<QuadRun> Runs { get; } = [];

    public void Clear()
    {
        CornerCount = 0;
        Runs.Clear();
    }

    /// <summary>The next corners to write, counted in.</summary>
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
