namespace Gantry.Device;

public enum Blend : byte
{
    None,
    Premultiplied,
}

public enum Cull : byte
{
    Back,
    Front,
    None,
}

public enum DepthUse : byte
{
    None,
    Test,
    TestAndWrite,

    /// <summary>Whatever was there, be it nearer or farther.</summary>
    Overwrite,
}

/// <summary>How corners lie in memory.</summary>
public enum CornerLayout : byte
{
    /// <summary>Only x and y: pictures over the whole target.</summary>
    Screen,

    /// <summary><see cref="QuadCorner"/>.</summary>
    Quad,

    /// <summary><see cref="Drawing.SolidCorner"/>.</summary>
    Solid,

    /// <summary>A place and two colours.</summary>
    Painted,
}

public enum TargetKind : byte
{
    Color,
    ColorAndDepth,
    Depth,
    Grey,
}

/// <summary>An off-screen picture. Its textures stand upside down; 0 = has none.</summary>
public readonly record struct TargetHandle(int Id, int Width, int Height, int Color, int Depth);

/// <summary>
/// All calls to the graphics chip, thin and without knowledge of the world. Its twin <see cref="BlindDevice"/> does nothing and serves tests.
/// Handles are plain numbers, 0 = none.
/// </summary>
public interface IGraphicsDevice : IDisposable
{
    /// <summary>Drawn by the processor: triangles are dear.</summary>
    bool IsSoftware { get; }

    /// <summary>Seconds that the last frame took which was drawn while the game played on; 0 = each call is made at once.</summary>
    double Aside => 0;

    /// <param name="rgba">May bring its <see cref="Drawing.SmallerCopies"/> along.</param>
    /// <param name="smallerCopies">Also makes smaller copies, for pictures that are shown smaller than they are.</param>
    int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies);
    void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba);
    void FreeTexture(int texture);

    TargetHandle MakeTarget(int width, int height, TargetKind kind);
    void FreeTarget(in TargetHandle target);

    /// <summary>The colour picture of a target, rows from the top.</summary>
    byte[] ReadTarget(in TargetHandle target);

    /// <summary>0 when it does not compile; the reason names the stage and line.</summary>
    int MakeProgram(string vertex, string fragment, out string reason);

    /// <summary>−1 = the program has no such value.</summary>
    int PlaceOf(int program, string value);
    void FreeProgram(int program);

    /// <param name="room">Bytes to make room for when the corners come later.</param>
    int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0);
    void WriteMesh(int mesh, ReadOnlySpan<byte> corners);

    /// <summary>With other triangles, no more than it was made with.</summary>
    void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes);
    void FreeMesh(int mesh);

    /// <summary>All that follows is drawn there; the default handle with a size means the window.</summary>
    void UseTarget(in TargetHandle target);
    void Clear(Color color);
    void ClearDepth();
    void Use(Blend blend, Cull cull, DepthUse depth);

    void UseProgram(int program);
    void Set(int place, float value);
    void Set(int place, Vec2 value);
    void Set(int place, Vec3 value);
    void Set(int place, Vec4 value);
    void Set(int place, in Mat4 value);
    void Set(int place, ReadOnlySpan<Vec4> values);

    /// <summary>Puts a texture into a slot and tells the program's sampler.</summary>
    void Set(int place, int slot, int texture);

    void Draw(int mesh, int firstIndex, int count);

    /// <summary>What was called so far may be drawn while more is called. A graphics chip does so by itself; the processor else waits for the end of a target.</summary>
    void Hurry();

    /// <summary>Brings the finished picture to the screen.</summary>
    void Show();
}
