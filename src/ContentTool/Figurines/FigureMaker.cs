/*
 * Turns the JSON of a recipe into a `Figure`. `Make` creates a new maker for each attempt; `Build`
 * adds the root, the base and the parts in that order, and each shape goes through `AddShape`,
 * `Copies` and `Emit`, which appends finished triangles to `figure.Corners`. `Emit` also notes in
 * `shapes` where each copy starts, which `Hidden.Remove` needs. Height and shading come last,
 * because they depend on the corners that remain.
 */
using System.Globalization;
using System.Text.Json;
using RuneClash.ContentTool.Figurines.Shapes;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Builds a figure from its recipe: base, parts, shapes with their copies, colours and normals.</summary>
internal sealed class FigureMaker
{
    /// <summary>
    /// The root and the teeth count too, so a figure with a base has room for 22 parts from its
    /// recipe, and a mirrored part takes two of them.
    /// </summary>
    public const int MostParts = 24;

    private static readonly Dictionary<string, float> BaseRadii = new()
    {
        ["small"] = 0.46f,
        ["normal"] = 0.62f,
        ["large"] = 0.92f,
        ["herald"] = 0.78f,
        ["building"] = 0.95f,
        ["none"] = 0,
    };
    /// <summary>
    /// Looked up only in `AddBase`, so the colour of a figure without a base isn't checked here.
    /// </summary>
    private static readonly Dictionary<string, string> BaseTops = new()
    {
        ["white"] = "tile",
        ["blue"] = "tidefloor",
        ["black"] = "sootfloor",
        ["red"] = "brickfloor",
        ["green"] = "mossfloor",
    };
    private static readonly Vec3 EdgePaint = new(1, 0.96f, 0.86f);

    private readonly Palette palette;
    private readonly Detail detail;
    private readonly Figure figure;

    /// <summary>The index of the first corner of each shape, and of each copy of a shape.</summary>
    private readonly List<int> shapes = [];

    private FigureMaker(Recipe recipe, Palette palette, Detail detail)
    {
        this.palette = palette;
        this.detail = detail;
        JsonElement text = recipe.Root;
        figure = new Figure
        {
            Id = recipe.Id,
            Name = text.Text("name", recipe.Id),
            Colour = text.Text("color", "white"),
            Size = text.Text("size", "normal"),
            Kind = text.OneOf("kind", "unit", "building", "tower", "scenery", "shot"),
            Move = text.Text("move", "walk"),
            Card = text.Whole("card", 0, int.MaxValue),
        };
    }

    /// <param name="mostTriangles">
    /// If a figure has more triangles, it is built again with less detail, step by step down to a limit. Scenery always keeps its detail.
    /// </param>
    public static Figure Make(Recipe recipe, Palette palette, Detail detail, int mostTriangles = int.MaxValue, bool shaded = true)
    {
        // Each round starts with an empty figure. From a share of 1, for example, the rounds use
        // 1, 0.93, 0.86, 0.79, 0.72 and 0.65, and the last is accepted even if it still has too
        // many triangles.
        while (true)
        {
            FigureMaker maker = new(recipe, palette, detail);
            maker.Build(recipe.Root);
            if (maker.figure.IsScenery || maker.figure.Triangles <= mostTriangles || detail.Share <= 0.7f)
            {
                // Only the accepted figure is shaded, so rejected attempts don't cost that work.
                if (shaded)
                    maker.Shade(recipe.Root);
                return maker.figure;
            }
            detail = new Detail(detail.Share - 0.07f);
        }
    }

    /// <summary>0 if the figure has no base.</summary>
    internal static float BaseRadiusOf(JsonElement text) => text.Number("base", Known(BaseRadii, text.Text("size", "normal"), "size"));

    private void Build(JsonElement text)
    {
        // The root must be part 0: the base, parts without a body to hang on, and the default
        // "top_node" all refer to it by that number.
        figure.Parts.Add(new Part("root", -1, Vec3.Zero, Vec3.Zero));
        // The size must be a known name even if the recipe gives "base", because the default is
        // looked up before `Number` is called.
        figure.BaseRadius = BaseRadiusOf(text);
        // Must run before the parts of the recipe, so that "teeth" becomes part 1.
        if (figure.BaseRadius > 0)
            AddBase();
        // A part can hang only on one that was added earlier, so the order in the recipe matters.
        // A twin comes directly after its model.
        foreach (JsonProperty part in text.Need("parts").EnumerateObject())
        {
            AddPart(part.Name, part.Value, false);
            if (part.Value.TryGetProperty("mirror", out JsonElement twin))
                AddPart(twin.GetString()!, part.Value, true);
        }
        // Runs before the height is measured and before `Make` counts triangles, so both go by the
        // corners that are left.
        Hidden.Remove(figure.Corners, shapes);
        if (figure.Parts.Count > MostParts)
            throw new FormatException($"{figure.Parts.Count} parts; at most {MostParts} fit into one draw call");

        // Read after all parts, so a node can name any of them. Each value is a pair of part name
        // and position.
        if (text.TryGetProperty("nodes", out JsonElement nodes))
            foreach (JsonProperty node in nodes.EnumerateObject())
                figure.Nodes[node.Name] = (figure.Require(node.Value[0].GetString()!), JsonText.ToVec3(node.Value[1]));
        if (text.TryGetProperty("clips", out JsonElement clips))
            foreach (JsonProperty clip in clips.EnumerateObject())
                figure.Clips[clip.Name] = clip.Value.GetString()!;

        // `Max` would throw on an empty list, so a figure without corners gets height 1.
        figure.Height = figure.Corners.Count == 0 ? 1 : figure.Corners.Max(c => figure.AtRest(c).Y);
        // Keeps a "top_node" from the recipe. Otherwise the node sits on the root, 0.25 above the
        // highest corner.
        figure.Nodes.TryAdd("top_node", (0, new Vec3(0, figure.Height + 0.25f, 0)));
    }

    private void Shade(JsonElement text)
    {
        // Only the literal value false turns this off; a missing "ao" or any other value leaves it
        // on.
        if (!text.TryGetProperty("ao", out JsonElement openness) || openness.ValueKind != JsonValueKind.False)
            Openness.Bake(figure, figure.IsScenery ? 1.2f : 0.75f);
        if (!figure.IsScenery)
            DarkenFoot();
    }

    private static T Known<T>(Dictionary<string, T> table, string name, string what) =>
        table.TryGetValue(name, out T? value)
            ? value
            : throw new FormatException($"no {what} '{name}'; one of {string.Join(", ", table.Keys)}");

    /// <summary>
    /// Adds the base: a disc in the colour of the owner, with a top in the material of the figure's colour, and teeth that are visible only
    /// on enemies.
    /// </summary>
    private void AddBase()
    {
        float radius = figure.BaseRadius;
        float height = figure.Size == "small" ? 0.13f : 0.17f;
        string top = Known(BaseTops, figure.Colour, "color");
        // The invariant culture writes decimals with a point. A comma, as in some cultures, would
        // break the JSON.
        void Add(int part, FormattableString shape)
        {
            using JsonDocument text = JsonDocument.Parse(shape.ToString(CultureInfo.InvariantCulture));
            AddShape(part, text.RootElement, "team", false);
        }

        // `lathe` is an outline of points [radius, y], which is rotated around the y axis. `cone` is [bottom radius, top radius, height].
        Add(
            part: 0,
            $$"""
            {
                "lathe": [
                    [{{radius}}, 0], [{{radius}}, {{height * 0.62f}}],
                    [{{radius * 0.93f}}, {{height}}], [{{radius * 0.8f}}, {{height}}]
                ],
                "sides": 18, "round": true, "edge": 0
            }
            """
        );
        figure.Parts.Add(new Part("teeth", 0, Vec3.Zero, Vec3.Zero));
        // The turn about x lays the upright cone along z, pointing outwards. `Copies` applies
        // "ring" after "at", so the teeth spread around the rim.
        Add(
            part: 1,
            $$"""
            {
                "cone": [{{radius * 0.15f}}, {{radius * 0.09f}}, {{0.06f + radius * 0.09f}}],
                "sides": 4, "edge": 0, "turn": [90, 0, 0],
                "at": [0, {{height * 0.36f}}, {{radius * 0.95f}}], "ring": {{(figure.Size == "small" ? 9 : 11)}}
            }
            """
        );
        // Starts at 0.82 of the radius, while the rim ends at 0.8, so the two overlap and leave no
        // gap. Its own "paint" replaces the default "team".
        Add(
            part: 0,
            $$"""
            {
                "lathe": [[{{radius * 0.82f}}, {{height}}], [{{radius * 0.78f}}, {{height + 0.03f}}], [0, {{height + 0.035f}}]],
                "sides": 18, "round": true, "paint": "{{top}}", "edge": 0
            }
            """
        );
    }

    private void AddPart(string name, JsonElement part, bool mirrored)
    {
        Vec3 at = part.Vector("at", Vec3.Zero);
        Vec3 turn = part.Vector("turn", Vec3.Zero);
        string on = part.Text("on", name == "body" ? "root" : "body");
        if (mirrored)
        {
            // A reflection in x keeps rotations about x and reverses those about y and z. A twin
            // of a part on "armR" hangs on "armL"; other parent names stay as they are.
            at.X = -at.X;
            turn = new Vec3(turn.X, -turn.Y, -turn.Z);
            if (on.EndsWith('R'))
                on = on[..^1] + "L";
        }
        // if there is no body yet, the part hangs on the root
        int parent = on == "body" && figure.IndexOf("body") < 0 ? 0 : figure.Require(on);
        // The parent was looked up before this, so a part can't hang on itself and its parent has
        // a smaller index.
        figure.Parts.Add(new Part(name, parent, at, turn));
        int index = figure.Parts.Count - 1;
        int number = 0;
        string paint = part.Text("paint", "porcelain");
        foreach (JsonElement shape in part.Need("shapes").EnumerateArray())
        {
            number++;
            try
            {
                AddShape(index, shape, paint, mirrored);
            }
            catch (Exception e) when (e is FormatException or InvalidOperationException or IndexOutOfRangeException or KeyNotFoundException)
            {
                throw new FormatException($"part '{name}', shape {number}: {e.Message}", e);
            }
        }
    }

    private void AddShape(int part, JsonElement shape, string partPaint, bool mirrored)
    {
        // shapes with "near": true exist only in the fine mesh, and those with "near": false only in the other meshes
        if (shape.TryGetProperty("near", out JsonElement near) && near.GetBoolean() != detail.IsFine)
            return;
        Paint paint = palette[shape.Text("paint", partPaint)];
        Solid solid = ShapeText.Make(shape, detail);
        // Stored as a cosine, to compare with dot products: 50 degrees become about 0.64, and a
        // larger dot product means a smaller angle.
        float crease = MathF.Cos(shape.Number("crease", 50) * MathF.PI / 180);
        bool mark = shape.Flag("mark");
        Mat4 outer = mirrored ? Mat4.CreateScale(-1, 1, 1) : Mat4.Identity;
        foreach (Mat4 copy in Copies(shape))
            Emit(solid, copy * outer, paint, part, crease, mark);
    }

    /// <summary>
    /// Checked before "mirror", which can double the number.
    /// </summary>
    private const int MostCopies = 1000;

    /// <summary>
    /// The transformations of all copies of a shape. They are always applied in the order size, turn, place, row, ring, mirror.
    /// </summary>
    private static List<Mat4> Copies(JsonElement shape)
    {
        // With these matrices the left factor is applied first, so the size is scaled along the
        // shape's own axes before it is turned.
        Mat4 placed =
            Mat4.CreateScale(shape.Vector("size", Vec3.One))
            * Mat4.CreateFromQuaternion(Figure.Turned(shape.Vector("turn", Vec3.Zero)))
            * Mat4.CreateTranslation(shape.Vector("at", Vec3.Zero));
        int row = 1;
        int ring = shape.Whole("ring", 1);
        Vec3 step = Vec3.Zero;
        // A row is [count, x, y, z]: [3, 0.2, 0, 0] puts copies at 0, 0.2 and 0.4 along x.
        if (shape.TryGetProperty("row", out JsonElement r))
        {
            row = r[0].GetInt32();
            step = new Vec3(r[1].GetSingle(), r[2].GetSingle(), r[3].GetSingle());
        }
        // Multiplied as `long`, because the product of two large `int` values could overflow and
        // pass the test.
        if (row * (long)ring > MostCopies)
            throw new FormatException($"'row' and 'ring' make {row * (long)ring} copies: {MostCopies} are the most");

        List<Mat4> copies = new();
        // The ring turns about the y axis of the part after the row has moved the copy. A ring of
        // 4 gives 0, 90, 180 and 270 degrees.
        for (int i = 0; i < row; i++)
        for (int k = 0; k < ring; k++)
            copies.Add(placed * Mat4.CreateTranslation(step * i) * Mat4.CreateRotationY(MathF.Tau * k / ring));
        // `ToArray` finishes the query first; a list can't be read lazily while it grows.
        if (shape.Flag("mirror"))
            copies.AddRange(copies.Select(c => c * Mat4.CreateScale(-1, 1, 1)).ToArray());
        return copies;
    }

    /// <summary>
    /// Adds one copy of a shape and calculates its normals. Edges are smooth up to the crease angle and hard beyond it. Those between a
    /// face with <see cref="Face.Edge"/> and one without are hard beyond 26 degrees.
    /// </summary>
    private void Emit(Solid solid, Mat4 place, Paint paint, int part, float crease, bool mark)
    {
        shapes.Add(figure.Corners.Count);
        // A reflection reverses the winding of the faces. In a mirrored copy on a mirrored part,
        // two reflections cancel out and nothing needs to be swapped.
        bool flipped = place.GetDeterminant() < 0;
        List<Vec3> points = solid.Points.ConvertAll(p => Vec3.Transform(p, place));
        Vec3[] facing = new Vec3[solid.Faces.Count]; // the length is the size of the face, so that large faces count more
        Dictionary<(int, int, int), List<int>> around = new();
        // Rounds to a grid of 0.0005, so that separate points of a solid at the same place share
        // their normals.
        static (int, int, int) Spot(Vec3 p) => ((int)MathF.Round(p.X * 2000), (int)MathF.Round(p.Y * 2000), (int)MathF.Round(p.Z * 2000));

        for (int i = 0; i < facing.Length; i++)
        {
            Face face = solid.Faces[i];
            Vec3 normal = Vec3.Cross(points[face.B] - points[face.A], points[face.C] - points[face.A]);
            // The corners of a solid's face run so that the cross product points inwards, hence
            // the minus. A reflection already turns it outwards.
            facing[i] = flipped ? normal : -normal;
            foreach (int corner in (ReadOnlySpan<int>)[face.A, face.B, face.C])
            {
                (int, int, int) spot = Spot(points[corner]);
                if (!around.TryGetValue(spot, out List<int>? faces))
                    around[spot] = faces = [];
                faces.Add(i);
            }
        }

        // Zero marks a face with almost no area. It has no usable direction, so it is neither
        // emitted nor counted for its neighbours.
        Vec3[] unit = Array.ConvertAll(facing, n => n.LengthSquared() < 1e-12f ? Vec3.Zero : Vec3.Normalize(n));
        for (int i = 0; i < facing.Length; i++)
        {
            if (unit[i] == Vec3.Zero)
                continue;
            Face face = solid.Faces[i];
            Corner Finish(int corner)
            {
                Vec3 smooth = default;
                Vec3 mean = default;
                foreach (int j in around[Spot(points[corner])])
                {
                    if (unit[j] == Vec3.Zero)
                        continue;
                    // `mean` takes all faces at the spot equally, even across hard edges, whereas
                    // `smooth` weighs them by size and stops at the crease.
                    mean += unit[j];
                    float alike = Vec3.Dot(unit[j], unit[i]);
                    // With the default crease, the sides of a box have a dot product of 0 and stay
                    // hard, while those of an 18-sided cylinder, 20 degrees apart, have 0.94 and
                    // blend.
                    if (alike >= crease && (solid.Faces[j].Edge == face.Edge || alike > 0.9f))
                        smooth += facing[j];
                }
                // Directions that cancel out, as on the two sides of a thin sheet, leave a sum
                // near zero that can't be normalized, so the face's own direction is used.
                return new Corner
                {
                    Place = points[corner],
                    Normal = smooth.LengthSquared() < 1e-12f ? unit[i] : Vec3.Normalize(smooth),
                    Outwards = mean.LengthSquared() < 1e-9f ? unit[i] : Vec3.Normalize(mean),
                    Colour = face.Edge && paint.Team == TeamPaint.None ? Vec3.Lerp(paint.Colour, EdgePaint, 0.34f) : paint.Colour,
                    Openness = 1,
                    Shine = paint.Shine,
                    Glow = paint.Glow,
                    Team = paint.Team,
                    Part = part,
                    Mark = mark,
                };
            }
            figure.Corners.Add(Finish(face.A));
            // Swapping two corners restores the winding that the reflection reversed.
            figure.Corners.Add(Finish(flipped ? face.C : face.B));
            figure.Corners.Add(Finish(flipped ? face.B : face.C));
        }
    }

    /// <summary>Makes a figure darker towards the foot, as if the board took some of the light.</summary>
    private void DarkenFoot()
    {
        for (int i = 0; i < figure.Corners.Count; i++)
        {
            Corner c = figure.Corners[i];
            // Owner colours and strongly glowing corners keep their full colour.
            if (c.Team != TeamPaint.None || c.Glow > 0.5f)
                continue;
            // The factor rises from 0.84 at the foot to 1.06 at the top. A figure lower than 1.2
            // doesn't reach the end: at height 0.6 its top gets 0.95.
            float up = Math.Clamp(figure.AtRest(c).Y / Math.Max(1.2f, figure.Height), 0, 1);
            c.Colour = Vec3.Min(Vec3.One, c.Colour * (0.84f + 0.22f * up));
            figure.Corners[i] = c;
        }
    }
}
