using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Gantry.Drawing;

namespace RuneClash.ContentTool.Figurines.Maps;

/// <summary>
/// Makes the model of a map: the ground, the table, and the objects that don't move. The objects on the field are joined into one mesh. The
/// rim and the things round the field are another mesh, because `BoardOfViewer` turns them towards the player.
/// </summary>
internal sealed class MapBaker(FigureShelf shelf)
{
    private static readonly (Vec3 Main, Vec3 Light)[] SideColours =
    [
        (Palette.Hex("1c9fc4"), Palette.Hex("d9f4f2")),
        (Palette.Hex("d8452f"), Palette.Hex("ffd9a8")),
    ];
    private static readonly (Vec3 Main, Vec3 Light) Wood = (new Vec3(0.55f, 0.42f, 0.28f), new Vec3(0.9f, 0.8f, 0.6f));

    public ModelData Bake(MapText map, string id) =>
        new()
        {
            // name, index of the parent, position, rotation
            Objects =
            [
                new(id, -1, Vec3.Zero, Quat.Identity),
                new("field", 0, Vec3.Zero, Quat.Identity),
                new("board", 0, Vec3.Zero, Quat.Identity),
                new("ground", 1, Vec3.Zero, Quat.Identity),
                new("table", 2, Vec3.Zero, Quat.Identity),
            ],
            // `Object` and `owner` are indexes in the list above
            Meshes =
            [
                Join(map.Props, owner: 1),
                Join(map.Board, owner: 2),
                new ModelMesh
                {
                    Object = 3,
                    Still = true,
                    Flat = new FlatPicture(
                        $"maps/{id}-ground",
                        new Vec2(-GroundPainter.HalfX, -GroundPainter.HalfZ),
                        new Vec2(GroundPainter.HalfX, GroundPainter.HalfZ),
                        Height: 0,
                        Shine: 0.02f
                    ),
                },
                new ModelMesh
                {
                    Object = 4,
                    Still = true,
                    Flat = new FlatPicture("maps/table", new Vec2(-60, -60), new Vec2(50, 60), Height: -1.2f, Shine: 0.42f),
                },
            ],
        };

    /// <summary>The places where the ground is painted darker, because something stands there.</summary>
    public IEnumerable<(Vec3 At, float Radius)> Spots(MapText map)
    {
        foreach (Stand prop in map.Props.Where(p => p.At.Y == 0))
            yield return (prop.At, MathF.Min(1.6f, FootRadius(shelf[prop.Recipe]) * prop.Size * 0.92f));
        foreach ((Vec3 At, float Radius) tower in map.TowerSpots())
            yield return tower;
        foreach (Stand thing in map.Frame)
            yield return (thing.At, 0.7f);
    }

    private static float FootRadius(Figure figure)
    {
        float radius = 0;
        foreach (ref readonly Corner c in CollectionsMarshal.AsSpan(figure.Corners))
        {
            Vec3 at = figure.AtRest(c);
            if (at.Y < 0.3f)
                radius = MathF.Max(radius, new Vec2(at.X, at.Z).Length());
        }
        return MathF.Min(radius, figure.Height * 1.2f); // flat things darken the ground less
    }

    // without this attribute, the runtime crashes when it replaces the method by its optimised version in the middle of the loop
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private ModelMesh Join(List<Stand> stands, int owner)
    {
        List<Corner> corners = new();
        foreach (Stand stand in stands)
        {
            Figure figure = shelf[stand.Recipe];
            Mat4 turn = Mat4.CreateRotationY(stand.Yaw * MathF.PI / 180);
            (Vec3 Main, Vec3 Light) colours = stand.Side is { } side ? SideColours[side] : Wood;
            Mat4[] places = figure
                .Parts.Select(part => PlaceOf(figure, part) * Mat4.CreateScale(stand.Size) * turn * Mat4.CreateTranslation(stand.At))
                .ToArray();
            foreach (Corner original in figure.Corners)
            {
                // the teeth on the base of a figure are shown only on enemies, so never on a map
                if (figure.Parts[original.Part].Name == "teeth")
                    continue;
                Corner c = original;
                Mat4 place = places[c.Part];
                c.Place = Vec3.Transform(c.Place, place);
                c.Normal = Vec3.Normalize(Vec3.TransformNormal(c.Normal, place));
                c.Outwards = Vec3.Normalize(Vec3.TransformNormal(c.Outwards, place));
                if (c.Team != TeamPaint.None)
                    c.Colour = c.Team == TeamPaint.Main ? colours.Main : colours.Light;
                c.Team = TeamPaint.None;
                c.Part = 0;
                corners.Add(c);
            }
        }
        return new ModelMesh
        {
            Object = owner,
            Parts = [owner],
            Still = true,
            Full = MeshPacker.Pack(CollectionsMarshal.AsSpan(corners)),
        };
    }

    private static Mat4 PlaceOf(Figure figure, Part part)
    {
        Mat4 local = Mat4.CreateFromQuaternion(Figure.Turned(part.Turn));
        if (part.Parent < 0)
            return local * Mat4.CreateTranslation(part.At);
        Part parent = figure.Parts[part.Parent];
        return local * Mat4.CreateTranslation(part.At - parent.At) * PlaceOf(figure, parent);
    }
}
