using Gantry.Drawing;
using RuneClash.ContentTool.Figurines.Shapes;

namespace RuneClash.ContentTool.Figurines;

/// <summary>
/// Turns a recipe into the model file that the game loads: the mesh at up to four levels of detail, the tree of parts and nodes, and the
/// clips.
/// </summary>
internal sealed class FigureBaker(Palette palette, ClipTexts clips)
{
    private const int MostTriangles = 1500;

    /// <summary>Index of the object between root and body. The game tilts the body with it, no matter what a clip does.</summary>
    private const int Lean = 2;

    public ModelData Bake(Recipe recipe) =>
        JsonText.Guard(
            recipe.Files[0],
            () =>
            {
                Figure full = MakeFull(recipe);
                int body = full.IndexOf("body");
                List<ModelObject> objects = new() { new(recipe.Id, -1, Vec3.Zero, Quat.Identity) };
                for (int i = 0; i < full.Parts.Count; i++)
                {
                    Part part = full.Parts[i];
                    objects.Add(
                        new ModelObject(part.Name, i == body ? Lean : ObjectOf(part.Parent), RestOf(full, i), Figure.Turned(part.Turn))
                    );
                    if (i == 0)
                        objects.Add(new ModelObject("lean", ObjectOf(0), body < 0 ? Vec3.Zero : full.Parts[body].At, Quat.Identity));
                }
                foreach ((string? name, (int Part, Vec3 At) node) in full.Nodes)
                    objects.Add(
                        new ModelObject(name, ObjectOf(name == "top_node" && node.Part == 0 ? -1 : node.Part), node.At, Quat.Identity)
                    );

                ModelMesh mesh = new()
                {
                    Parts = Enumerable.Range(0, full.Parts.Count).Select(ObjectOf).ToArray(),
                    EnemyPart = full.IndexOf("teeth"),
                    Full = MeshPacker.Pack(full),
                    Still = full.IsScenery,
                };
                if (!full.IsScenery)
                {
                    Figure light = FigureMaker.Make(recipe, palette, Detail.Light);
                    mesh.Light = CoarseShell.Of(MeshPacker.Pack(light));
                    mesh.Crowd = CoarseShell.Of(MeshPacker.Pack(CrowdBody.Of(light)));
                }
                // `Card` is the id of the figure's card, or 0. Only units and buildings with a card get the fine mesh, which is for
                // close-ups.
                if (full.Card > 0 && full.Kind is "unit" or "building")
                    mesh.Fine = MeshPacker.Pack(NearFirst(FigureMaker.Make(recipe, palette, Detail.Fine)));
                return new ModelData
                {
                    Objects = objects.ToArray(),
                    Meshes = [mesh],
                    Clips = full.IsScenery ? [] : BakeClips(full),
                };
            }
        );

    /// <summary>
    /// Sorts triangles by their distance, the nearest first. A figure in a close-up looks at the viewer, so its front hides the triangles
    /// behind it before they are drawn.
    /// </summary>
    private static Corner[] NearFirst(Figure figure) =>
        [
            .. figure
                .Corners.Chunk(3)
                .OrderByDescending(face => figure.AtRest(face[0]).Z + figure.AtRest(face[1]).Z + figure.AtRest(face[2]).Z)
                .SelectMany(static face => face),
        ];

    /// <summary>Finds faults that keep a recipe from being baked. This takes much less time than baking it.</summary>
    public void Check(Recipe recipe) =>
        JsonText.Guard(
            recipe.Files[0],
            () =>
            {
                Figure figure = FigureMaker.Make(recipe, palette, Detail.Light, shaded: false);
                if (figure.Card > 0) // Some shapes exist only in the fine mesh.
                    FigureMaker.Make(recipe, palette, Detail.Fine, shaded: false);
                // `ClipsOf` throws if a clip doesn't exist. The number is returned only because `Guard` needs a result.
                return figure.IsScenery ? 0 : ClipsOf(figure).Length;
            }
        );

    public Figure MakeFull(Recipe recipe) => FigureMaker.Make(recipe, palette, Detail.Full, MostTriangles);

    private ModelClip[] BakeClips(Figure figure) => ClipsOf(figure).Select(clip => BakeClip(figure, clip.Action, clip.Clip)).ToArray();

    private (string Action, ClipTexts.Clip Clip)[] ClipsOf(Figure figure)
    {
        // An action plays the clip of the same name, unless the recipe chooses another one. Attack clips are played only if a recipe
        // chooses them.
        Dictionary<string, string> actions = clips
            .Actions.Where(a => !a.StartsWith("attack_", StringComparison.Ordinal))
            .ToDictionary(a => a);
        foreach ((string? action, string? clip) in figure.Clips)
            actions[action] = clip;
        return actions.Select(a => (a.Key, clips.Find(a.Value, figure.Move))).ToArray();
    }

    private static ModelClip BakeClip(Figure figure, string action, ClipTexts.Clip clip)
    {
        List<ModelTrack> tracks = new();
        for (int i = 0; i < figure.Parts.Count; i++)
        {
            Part part = figure.Parts[i];
            Vec3 rest = RestOf(figure, i);
            List<Vec3> positions = [];
            List<Vec3> scales = [];
            List<Quat> rotations = [];
            for (int frame = 0; frame <= clip.Frames; frame++)
            {
                (Vec3? move, Vec3? turn, Vec3? size) = ClipTexts.Sample(clip, part.Name, frame);
                if (i == 0 && turn is { } tilt)
                    move = (move ?? Vec3.Zero) + Vec3.UnitY * Lift(figure, tilt);
                if (move is { } m)
                    positions.Add(rest + m);
                if (turn is { } t)
                    rotations.Add(Figure.Turned(t + part.Turn));
                if (size is { } s)
                    scales.Add(s);
            }
            // a part that this clip doesn't move must return to its resting pose, because another clip may have moved it
            if (positions.Count == 0)
                positions.Add(rest);
            if (rotations.Count == 0)
                rotations.Add(Figure.Turned(part.Turn));
            if (scales.Count == 0)
                scales.Add(Vec3.One);
            tracks.Add(new ModelTrack(ObjectOf(i), positions.ToArray(), rotations.ToArray(), scales.ToArray()));
        }
        return new ModelClip(action, clip.Loops, clip.Frames, tracks.ToArray());
    }

    /// <summary>
    /// The index of a part's object. The objects are the model, the part "root", "lean", and then all other parts. −1 is the model itself,
    /// whose nodes don't move with the root.
    /// </summary>
    private static int ObjectOf(int part) => part <= 0 ? part + 1 : part + 2;

    private static Vec3 RestOf(Figure figure, int index)
    {
        Part part = figure.Parts[index];
        if (part.Parent < 0)
            return part.At;
        return part.Name == "body" ? Vec3.Zero : part.At - figure.Parts[part.Parent].At;
    }

    /// <summary>
    /// The height by which a tilted figure must be lifted, so that its base rolls on the edge and doesn't sink into the board.
    /// </summary>
    private static float Lift(Figure figure, Vec3 degrees)
    {
        float x = MathF.Sin(degrees.X * MathF.PI / 180);
        float z = MathF.Sin(degrees.Z * MathF.PI / 180);
        return figure.BaseRadius * MathF.Min(1, MathF.Sqrt(x * x + z * z));
    }
}
