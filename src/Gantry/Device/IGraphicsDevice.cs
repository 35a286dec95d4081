namespace Gantry.Device;

/// <summary>How drawn pixels are combined with those that are already there. None = the drawn pixels replace the others.</summary>
public enum Blend : byte
{
    None,
    Premultiplied,
}

/// <summary>Which side of the triangles is left out.</summary>
public enum Cull : byte
{
    Back,
    Front,
    None,
}

/// <summary>
/// Whether pixels that lie behind earlier ones are left out (test), and whether the depth of the drawn pixels is stored (write).
/// </summary>
public enum DepthUse : byte
{
    None,
    Test,
    TestAndWrite,

    /// <summary>Draws over everything and writes the depth, whatever was there before.</summary>
    Overwrite,
}

/// <summary>What is stored for each corner of a mesh.</summary>
public enum CornerLayout : byte
{
    /// <summary>Only x and y. The edges of the target are at −1 and 1.</summary>
    Screen,

    /// <summary><see cref="QuadCorner"/>.</summary>
    Quad,

    /// <summary><see cref="Drawing.SolidCorner"/>.</summary>
    Solid,

    /// <summary>A position and two colours.</summary>
    Painted,
}

/// <summary>What a target stores for each pixel.</summary>
public enum TargetKind : byte
{
    Color,
    ColorAndDepth,
    Depth,
    Grey,
}

/// <summary>
/// A picture that is drawn into, with the handles of its textures; 0 = it has no such texture. An <paramref name="Id"/> of 0 means the
/// window, or no picture if the size is 0, too. The first row of each texture is the bottom one.
/// </summary>
public readonly record struct TargetHandle(int Id, int Width, int Height, int Color, int Depth);

/// <summary>
/// The functions of a graphics chip. They know nothing about the game. Handles are plain numbers; 0 = none. <see cref="BlindDevice"/>
/// implements them without drawing.
/// </summary>
public interface IGraphicsDevice : IDisposable
{
    /// <summary>True if there is no graphics chip and the processor draws. Then each triangle and each pixel costs time.</summary>
    bool IsSoftware { get; }

    /// <summary>Seconds that a background thread took to draw its last frame. 0 = frames are drawn by the calling thread.</summary>
    double Aside => 0;

    /// <param name="rgba">The pixels. Their mipmaps may follow, as <see cref="Drawing.SmallerCopies"/> creates them.</param>
    /// <param name="smallerCopies">
    /// Whether the texture gets mipmaps. They are created here if they are not in <paramref name="rgba"/>.
    /// </param>
    int MakeTexture(int width, int height, ReadOnlySpan<byte> rgba, bool smallerCopies);
    void WriteTexture(int texture, int x, int y, int width, int height, ReadOnlySpan<byte> rgba);
    void FreeTexture(int texture);

    TargetHandle MakeTarget(int width, int height, TargetKind kind);
    void FreeTarget(in TargetHandle target);

    /// <summary>The colours of a target. Unlike in its textures, the top row comes first.</summary>
    byte[] ReadTarget(in TargetHandle target);

    /// <summary>
    /// Returns 0 when the shaders can't be compiled or linked. <paramref name="reason"/> then contains the message of the driver.
    /// </summary>
    int MakeProgram(string vertex, string fragment, out string reason);

    /// <summary>Location of a uniform; −1 = the program has none of that name.</summary>
    int PlaceOf(int program, string value);
    void FreeProgram(int program);

    /// <param name="room">Bytes to reserve for corners that are written later.</param>
    int MakeMesh(CornerLayout layout, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes, int room = 0);
    void WriteMesh(int mesh, ReadOnlySpan<byte> corners);

    /// <summary>Also writes the triangles. There may be no more of them than when the mesh was created.</summary>
    void WriteMesh(int mesh, ReadOnlySpan<byte> corners, ReadOnlySpan<ushort> indexes);
    void FreeMesh(int mesh);

    /// <summary>
    /// The following calls draw into this target, until the next call of this method or of <see cref="MakeTarget"/>. A handle with a size
    /// and <see cref="TargetHandle.Id"/> 0 means the window.
    /// </summary>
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

    /// <summary>Puts a texture into a slot and assigns the slot to a uniform of the program.</summary>
    void Set(int place, int slot, int texture);

    void Draw(int mesh, int firstIndex, int count);

    /// <summary>
    /// Begins to draw what was submitted so far, while more is submitted. A graphics chip does that by itself. The software driver would
    /// wait, for example until another target is used.
    /// </summary>
    void Hurry();

    /// <summary>Brings the finished picture to the screen.</summary>
    void Show();
}
