using System.Runtime.InteropServices;
using Gantry.Device;
using Gantry.Drawing;

namespace Gantry;

/// <summary>A body of rigid parts, or a flat picture.</summary>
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

    /// <summary>What the graphics chip holds of one level of detail: one list of triangles after the other.</summary>
    internal sealed record Body(int Handle, int Count, int ShellCount);

    internal enum Detail
    {
        Crowd,
        Light,
        Full,
        Fine,
    }

    /// <summary>Where below the mesh's object its parts are.</summary>
    internal string[] PartPaths { get; }
    internal int EnemyPart => data.EnemyPart;
    internal FlatPicture? Flat => data.Flat;
    internal Texture? Surface { get; }

    /// <summary>Rigid parts that move by themselves.</summary>
    public int PartCount => PartPaths.Length;

    /// <summary>Of the usual level of detail.</summary>
    public int TriangleCount => (data.Full?.Indexes.Length ?? 0) / 3;

    /// <summary>What each part takes up, in its own space.</summary>
    internal Extent[] Extents => extents ??= Extent.OfParts(data);

    /// <summary>A picture of that size standing upright, its middle at the object's place.</summary>
    public static Mesh NewQuad(string name, float width, float height) =>
        new(name, new ModelMesh(), [], null) { QuadSize = new Vec2(width, height) };

    /// <summary>A floor in one colour, on which figures cast shadows; show it as <see cref="MeshView.Still"/>.</summary>
    public static Mesh NewFloor(string name, float side, Color color)
    {
        Texture surface = Texture.NewPage(name, 1, 1);
        surface.Write(0, 0, 1, 1, BitConverter.GetBytes(SolidCorner.Pack(color.R, color.G, color.B, 1)));
        return new Mesh(
            name,
            new ModelMesh { Flat = new FlatPicture(name, new Vec2(-side / 2), new Vec2(side / 2), 0, 0.05f) },
            [],
            surface
        );
    }

    /// <summary>0, 0 = no such picture.</summary>
    internal Vec2 QuadSize { get; private init; }

    internal bool IsQuad => QuadSize != default;

    /// <summary>The four points of the texture that the quad shows, 0, 0 being its lower left: bottom left, top right, bottom right, top left.</summary>
    public Vec2[] QuadSpots { get; private init; } = [new(0, 0), new(1, 1), new(1, 0), new(0, 1)];

    /// <summary>The same with texture points of its own.</summary>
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

    /// <summary>For what the processor works out itself.</summary>
    internal CornerRows? RowsOf(Detail detail, ReadOnlySpan<(Vec3, Vec3)> sides) =>
        rows[(int)detail] ??= LevelOf(detail) is { } level ? new CornerRows(level, sides) : null;

    internal override void Released()
    {
        if (home != null)
            Free(home, bodies);
        Array.Clear(bodies);
    }

    /// <summary>Assets that nobody uses are simply forgotten; the chip must hear of it.</summary>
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
