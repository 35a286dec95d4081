/*
 * Stands in for a real graphics device by handing out numbers for the things it is asked to make
 * and ignoring most other calls. Textures, targets, programs and meshes take their numbers from
 * one shared counter. Clearing the depth, drawing and showing a frame raise public totals; nothing
 * resets them, so they cover the whole life of the object.
 */
namespace Gantry.Device;

/// <summary>
/// A graphics device that draws nothing, for tests and benchmarks. It counts some of the calls, so that tests know what would have been
/// drawn.
/// </summary>
public sealed class BlindDevice : IGraphicsDevice
{
    /// <summary>
    /// The last number given out. It is raised before use, so numbers begin at 1 and different
    /// kinds of object don't share one.
    /// </summary>
    private int last;

    public bool IsSoftware { get; init; }
    public int Draws { get; private set; }
    public int Triangles { get; private set; }
    public int Frames { get; private set; }
    public int DepthClears { get; private set; }

    public int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies) => ++last;

    public void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba) { }

    public void FreeTexture(int texture) { }

    /// <summary>
    /// Takes three numbers from left to right: after 4, the handle gets 5, then the size, then 6
    /// and 7.
    /// </summary>
    public TargetHandle MakeTarget(int width, int height, TargetKind kind) => new(++last, width, height, ++last, ++last);

    public void FreeTarget(in TargetHandle target) { }

    /// <summary>
    /// Four zero bytes for each pixel, so a target of 2 × 3 gives 24 bytes.
    /// </summary>
    public byte[] ReadTarget(in TargetHandle target) => new byte[target.Width * target.Height * 4];

    public int MakeProgram(string vertex, string fragment, out string reason)
    {
        reason = "";
        return ++last;
    }

    public int PlaceOf(int program, string value) => 0;

    public void FreeProgram(int program) { }

    public int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0) => ++last;

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners) { }

    public void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes) { }

    public void FreeMesh(int mesh) { }

    public void UseTarget(in TargetHandle target) { }

    public void Clear(Color color) { }

    public void ClearDepth() => DepthClears++;

    public void Use(Blend blend, Cull cull, DepthUse depth) { }

    public void UseProgram(int program) { }

    public void Set(int place, float value) { }

    public void Set(int place, Vec2 value) { }

    public void Set(int place, Vec3 value) { }

    public void Set(int place, Vec4 value) { }

    public void Set(int place, in Mat4 value) { }

    public void Set(int place, ReadOnlySpan<Vec4> values) { }

    public void Set(int place, int slot, int texture) { }

    public void Draw(int mesh, int firstIndex, int count)
    {
        Draws++;
        // Counts whole triangles only: 7 indexes add 2.
        Triangles += count / 3;
    }

    public void Hurry() { }

    public void Show() => Frames++;

    public void Dispose() { }
}
