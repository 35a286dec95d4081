/*
 * Bakes figures from recipes in JSON and examines the triangles, the movement and the error
 * messages. Bake reads a recipe and gives it to a FigureBaker with the real palette and clips,
 * which returns meshes, objects and clips as ModelData. Tests of shapes look at the corners of
 * those meshes. Tests of faults write a small wrong file to the temporary folder, expect a
 * ContentFault and delete the file in a finally block.
 */
using System.IO;
using Gantry.Drawing;
using RuneClash.ContentTool.Figurines;

namespace RuneClash.ContentTool.Tests.Packing;

public sealed class FigureTests
{
    private static readonly string Models = Path.Combine(Repository.Find("content")!, "models");

    /// <summary>These recipes use every shape, mirrored shapes, rows, rings, and `like`, which copies another recipe.</summary>
    [Theory]
    [InlineData("thimble-watch")]
    [InlineData("brask-emberlath")]
    [InlineData("side-tower-ruined")]
    [InlineData("rim-saucer")]
    public void The_triangles_of_a_figure_face_outwards_and_are_not_too_many(string id)
    {
        ModelData model = Bake(Path.Combine(Models, "recipes", id + ".json"));

        ModelMesh mesh = Assert.Single(model.Meshes);
        // Levels that a figure does not have are null and are skipped.
        foreach (MeshLevel? level in new[] { mesh.Full, mesh.Light, mesh.Crowd, mesh.Fine })
        {
            if (level == null)
                continue;
            // Full, light and fine meshes allow no triangle that faces inwards. The crowd mesh
            // allows one in a hundred: 3000 indexes are 1000 triangles, and 3000 / 300 gives 10.
            int inwards = 0;
            for (int i = 0; i < level.Indexes.Length; i += 3)
            {
                (SolidCorner a, SolidCorner b, SolidCorner c) = (
                    level.Corners[level.Indexes[i]],
                    level.Corners[level.Indexes[i + 1]],
                    level.Corners[level.Indexes[i + 2]]
                );
                // The minus sign sets the order of corners that counts as outwards. With a at the
                // origin, b at (0, 1, 0) and c at (1, 0, 0) the cross product is (0, 0, -1), so
                // this triangle faces (0, 0, 1).
                Vec3 facing = -Vec3.Cross(b.Place - a.Place, c.Place - a.Place);
                // The sum of the corner normals serves as the outward direction. A triangle
                // without area gives 0 and is not counted.
                if (Vec3.Dot(facing, Normal(a) + Normal(b) + Normal(c)) < 0)
                    inwards++;
            }
            // in the mesh for crowds, corners are merged, which can turn over a thin triangle
            Assert.InRange(inwards, 0, level == mesh.Crowd ? level.Indexes.Length / 300 : 0);
            Assert.True(level.Shell.Length > 0 && level.Shell.Length <= level.Indexes.Length);
        }
        // Three indexes make one triangle, so the limit is 1500 triangles. Figures whose id starts
        // with "rim" are exempt from it.
        Assert.True(mesh.Full!.Indexes.Length / 3 <= 1500 || id.StartsWith("rim"), "too heavy for a crowd");
    }

    /// <summary>Parts move against each other, so a face is hidden for ever only if another shape of its own part covers it.</summary>
    [Fact]
    public void Faces_inside_another_shape_of_the_same_part_are_left_out()
    {
        string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName() + ".json");
        // The body has a ball of radius 1 with one small ball wholly inside and one centred on its
        // surface at height 1. The head has a small ball in the same place as the inner one, but
        // it is another part and must stay.
        File.WriteAllText(
            file,
            """
            { "size": "none", "parts": {
                "body": { "shapes": [ { "ball": 1 }, { "ball": 0.2, "sides": 10 }, { "ball": 0.2, "at": [0, 1, 0], "sides": 10 } ] },
                "head": { "shapes": [ { "ball": 0.2, "sides": 10 } ] } } }
            """
        );
        try
        {
            SolidCorner[] corners = Bake(file).Meshes[0].Full!.Corners;
            // of the two small balls at the origin, only that of the head remains
            Assert.Single(corners.Where(static c => c.Place.Length() < 0.5f).Select(static c => c.Part).Distinct());
            // The other small ball sticks out of the large one. Only the end outside remains.
            Assert.Contains(corners, static c => c.Place.Y > 1.15f);
            // The ball at height 1 reaches from 0.8 to 1.2, so its buried end would have corners
            // below 0.85. Within 0.3 of the axis the large ball itself lies above 0.95 and is not
            // caught by this test.
            Assert.DoesNotContain(corners, static c => c.Place.Y is > 0.5f and < 0.85f && new Vec2(c.Place.X, c.Place.Z).Length() < 0.3f);
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void A_tilted_figure_rolls_on_the_edge_of_its_base()
    {
        ModelData model = Bake(Path.Combine(Models, "recipes", "thimble-watch.json"));

        // in this frame the figure lies on the edge of its base, neither below nor above the ground
        const int lying = 20;
        // Takes the track that moves the root object in the clip "die". Its scale, rotation and
        // position at the frame are applied to the corners in this order, because moving first
        // would turn the offset as well.
        ModelTrack fallen = model.Clips.Single(c => c.Name == "die").Tracks.Single(t => model.Objects[t.Object].Name == "root");
        // part 0 is the base
        float lowest = model
            .Meshes[0]
            .Full!.Corners.Where(c => c.Part == 0)
            .Min(c => (Vec3.Transform(c.Place * fallen.Scale[lying], fallen.Rotation[lying]) + fallen.Position[lying]).Y);
        // The lowest corner must touch the ground within 0.01: a higher value means the base
        // floats, a lower one that it sinks in.
        Assert.InRange(lowest, -0.01f, 0.01f);
    }

    /// <summary>
    /// Each case is a recipe with one mistake and the parts its message must contain. Shapes are
    /// counted from 1 in messages, and a misspelt name brings the nearest known one.
    /// </summary>
    [Theory]
    [InlineData(
        """{ "parts": { "body": { "shapes": [ { "ball": 1, "paint": "porcelan" } ] } } }""",
        "part 'body', shape 1",
        "did you mean 'porcelain'?"
    )]
    [InlineData("""{ "parts": { "body": { "shapes": [ { "bal": 1 } ] } } }""", "a shape needs one of")]
    [InlineData(
        """{ "parts": { "body": { "shapes": [ { "ball": 1, "mirror": "armL" } ] } } }""",
        "part 'body', shape 1: 'mirror' must be true or false"
    )]
    [InlineData("""{ "parts": { "body": { "shapes": [] } }, "nodes": { "hand": ["armr", [0, 0, 0]] } }""", "no part 'armr'")]
    [InlineData(
        """{ "parts": { "body": { "shapes": [ { "ball": 1 } ] } }, "clips": { "attack": "attack_stap" } }""",
        "did you mean 'attack_stab'?"
    )]
    [InlineData("""{ "like": "nobody" }""", "'nobody', which does not exist")]
    [InlineData("{\n\"parts\": }", ":2: can't be read as JSON")]
    public void A_fault_in_a_recipe_is_reported_with_the_right_name(string recipe, params string[] expected)
    {
        string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName() + ".json");
        File.WriteAllText(file, recipe);
        try
        {
            ContentFault fault = Assert.Throws<ContentFault>(() => Bake(file));
            // The file name is demanded in each case too, so a fault from the real palette or
            // clips can't pass for one in the recipe.
            Assert.All(expected.Append(Path.GetFileName(file)), part => Assert.Contains(part, fault.Message));
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>
    /// The first number of a key is its frame. The second case has frames 0, 8, 5, which do not
    /// rise, and the third has 180, beyond the last frame 18. A key of three numbers lacks one. For
    /// the number in quotes only the name of the clip is checked.
    /// </summary>
    [Theory]
    [InlineData("[]", "'head.turn' needs keys with rising frames from 0 to 18")]
    [InlineData("[[0, 0, 0, 0], [8, 1, 0, 0], [5, 0, 0, 0]]", "'head.turn' needs keys with rising frames from 0 to 18")]
    [InlineData("[[0, 0, 0, 0], [180, 0, 0, 0]]", "'head.turn' needs keys with rising frames from 0 to 18")]
    [InlineData("[[0, 0, 0]]", "a list is too short")]
    [InlineData("[[0, 0, \"0\", 0]]", "")]
    public void A_fault_in_the_keys_of_a_clip_is_reported_with_its_name(string keys, string fault)
    {
        string file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName() + ".json");
        // With two dollar signs, single braces are plain JSON and only the doubled ones insert the
        // keys.
        File.WriteAllText(file, $$"""{ "clips": { "nod": { "frames": 18, "tracks": { "head.turn": {{keys}} } } } }""");
        try
        {
            Assert.Contains("clip 'nod': " + fault, Assert.Throws<ContentFault>(() => new ClipTexts(file)).Message);
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Fact]
    public void A_fault_in_a_paint_a_sprite_or_an_effect_is_reported_with_its_name()
    {
        string file = Path.GetTempFileName();
        try
        {
            File.WriteAllText(file, """{ "paints": { "olive": [] } }""");
            Assert.Contains("paint 'olive': a list is too short", Assert.Throws<ContentFault>(() => new Palette(file)).Message);
            // The shape has two entries where the good one in the next line has three. There the
            // life is a text and not a number, so the fault belongs to the effect.
            Assert.Contains("sprite 'drop': a list is too short", Told("""[["M0 0h9v9z", 1]]""", "1"));
            Assert.Contains("effect 'rain': ", Told("""[["M0 0h9v9z", 1, 1]]""", "\"1\""));
        }
        finally
        {
            File.Delete(file);
        }

        // Writes a whole effect file in which only the shapes and the life differ, and returns the
        // message of the fault. Reading and baking are both inside the lambda, so the fault may
        // come from either step.
        string Told(string shapes, string life)
        {
            File.WriteAllText(
                file,
                $$"""
                {
                  "colours": { "white": {} },
                  "sprites": { "drop": { "shapes": {{shapes}} } },
                  "effects": { "rain": { "life": {{life}}, "layers": [ { "sprite": "drop", "paint": ["ffffff"] } ] } }
                }
                """
            );
            return Assert.Throws<ContentFault>(() => new EffectTexts(file).Bake("rain", "white")).Message;
        }
    }

    /// <summary>
    /// Bakes with the real palette and clips, so the tests notice when a change to those files
    /// breaks a recipe.
    /// </summary>
    private static ModelData Bake(string file) =>
        new FigureBaker(new Palette(Path.Combine(Models, "palette.json")), new ClipTexts(Path.Combine(Models, "clips.json"))).Bake(
            Recipe.Read(file)
        );

    /// <summary>
    /// Unpacks a normal from one number: x is in the lowest byte, y in the next and z in the third,
    /// each with a sign. 0xFF7F01 gives (1, 127, -1). The length is not 1, which is enough where
    /// only the sign of a product counts.
    /// </summary>
    private static Vec3 Normal(SolidCorner c) => new((sbyte)c.Normal, (sbyte)(c.Normal >> 8), (sbyte)(c.Normal >> 16));
}
