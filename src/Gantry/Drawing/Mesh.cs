using System.Runtime.InteropServices;
using Gantry.Device;
using Gantry.Drawing;

namespace Gantry;

/// <summary>The shape that a <see cref="MeshView"/> shows: a body of rigid parts, a picture on the ground, or a single quad.</summary>
public sealed class Mesh : Asset
{
    private readonly ModelMesh data;
    private readonly Body?[] bodies = new Body?[4];
    private readonly CornerRows?[] rows = new CornerRows?[4];
    private Extent[]? extents;
    private IGraphicsDevice? home;

    internal Mesh(string name, ModelMesh data, string[] partPaths, Texture? surface)
    {
        Name = name;
        this.data = data;
        PartPaths = partPaths;
        Surface = surface;
    }

    /// <summary>
    /// One level of detail on the graphics chip. Its index buffer holds <paramref name="Count"/> indexes of the body, then <paramref
    /// name="ShellCount"/> of the shell, from which shadows and outlines are drawn.
    /// </summary>
    internal sealed record Body(int Handle, int Count, int ShellCount);

    /// <summary>Levels of detail, from the fewest triangles to the most. Full is the usual one.</summary>
    internal enum Detail
    {
        Crowd,
        Light,
        Full,
        Fine,
    }

    /// <summary>Paths of the objects that move the parts, relative to the object that shows the mesh.</summary>
    internal string[] PartPaths { get; }
    internal int EnemyPart => data.EnemyPart;
    internal FlatPicture? Flat => data.Flat;
    internal Texture? Surface { get; }

    public int PartCount => PartPaths.Length;

    /// <summary>Number of triangles of the body at the usual level of detail.</summary>
    public int TriangleCount => (data.Full?.Indexes.Length ?? 0) / 3;

    /// <summary>The bounding box of each part, in the space of that part.</summary>
    internal Extent[] Extents => extents ??= Extent.OfParts(data);

    /// <summary>A quad of that size around the position of its object.</summary>
    public static Mesh NewQuad(string name, float width, float height) =>
        new(name, new ModelMesh(), [], null) { QuadSize = new Vec2(width, height) };

    /// <summary>
    /// A square floor in one colour that receives the shadows of figures. Only <see cref="SceneryPainter"/> can draw it, so set
    /// <see cref="MeshView.Still"/> on the object that shows it.
    /// </summary>
    public static Mesh NewFloor(string name, float side, Color color)
    {
        Texture surface = Texture.NewPage(name, 1, 1);
        surface.Write(0, 0, 1, 1, BitConverter.GetBytes(SolidCorner.Pack(color.R, color.G, color.B, 1)));
        return new Mesh(
            name,
            new ModelMesh { Flat = new FlatPicture(name, new Vec2(-side / 2), new Vec2(side / 2), Height: 0, Shine: 0.05f) },
            [],
            surface
        );
    }

    /// <summary>Width and height of the quad; 0, 0 = the mesh is something else.</summary>
    internal Vec2 QuadSize { get; private init; }

    internal bool IsQuad => QuadSize != default;

    /// <summary>
    /// Texture coordinates of the quad, where 0, 0 is the lower left corner of the texture. Their order is: bottom left, top right, bottom
    /// right, top left.
    /// </summary>
    public Vec2[] QuadSpots { get; private init; } = [new(0, 0), new(1, 1), new(1, 0), new(0, 1)];

    /// <summary>A copy with its own <see cref="QuadSpots"/>, so that changing them doesn't change this mesh.</summary>
    internal Mesh CopyOf() => new(Name, data, PartPaths, Surface) { QuadSize = QuadSize, QuadSpots = [.. QuadSpots] };

    internal Body? On(IGraphicsDevice device, Detail detail)
    {
        if (home != device)
        {
            home = device;
            Array.Clear(bodies);
        }
        return bodies[(int)detail] ??= Upload(device, detail);
    }

    /// <summary>
    /// The corners for <see cref="Throng"/>, which calculates small figures on the processor. null when the mesh has none.
    /// </summary>
    internal CornerRows? RowsOf(Detail detail, ReadOnlySpan<(Vec3, Vec3)> sides) =>
        rows[(int)detail] ??= LevelOf(detail) is { } level ? new CornerRows(level, sides) : null;

    internal override void Released()
    {
        if (home != null)
            Free(home, bodies);
        Array.Clear(bodies);
    }

    /// <summary>
    /// Frees the memory on the graphics chip when the garbage collector removes an unused mesh. This has to happen on the main thread.
    /// </summary>
    ~Mesh()
    {
        if (home is not { } device || Array.TrueForAll(bodies, b => b == null))
            return;
        Body?[] left = bodies;
        Engine.Post(() => Free(device, left));
    }

    private static void Free(IGraphicsDevice device, Body?[] bodies)
    {
        foreach (Body? body in bodies)
            if (body != null)
                device.FreeMesh(body.Handle);
    }

    private MeshLevel? LevelOf(Detail detail) =>
        detail switch
        {
            Detail.Crowd => data.Crowd,
            Detail.Light => data.Light,
            Detail.Fine => data.Fine,
            _ => null,
        } ?? data.Full;

    private Body? Upload(IGraphicsDevice device, Detail detail)
    {
        if (data.Flat is { } flat)
        {
            QuadCorner Corner(float x, float z, float u, float v) => new(new Vec3(x, flat.Height, z), new Vec2(u, v), uint.MaxValue);
            ReadOnlySpan<QuadCorner> corners =
            [
                Corner(flat.From.X, flat.From.Y, 0, 0),
                Corner(flat.From.X, flat.To.Y, 0, 1),
                Corner(flat.To.X, flat.To.Y, 1, 1),
                Corner(flat.To.X, flat.From.Y, 1, 0),
            ];
            return new Body(device.MakeMesh(CornerLayout.Quad, MemoryMarshal.AsBytes(corners), [0, 1, 2, 0, 2, 3]), 6, 0);
        }
        if (LevelOf(detail) is not { } level)
            return null;
        ushort[] indexes = [.. level.Indexes, .. level.Shell];
        return new Body(
            device.MakeMesh(CornerLayout.Solid, MemoryMarshal.AsBytes<SolidCorner>(level.Corners), indexes),
            level.Indexes.Length,
            level.Shell.Length
        );
    }
}
