/*
 * Builds a solid from the JSON of one shape. Make picks the kind by the key that is present, reads
 * the edge width and the number of sides with regard to the level of detail, and hands them to the
 * builder of that kind. The builders may wind their faces either way, because the result is turned
 * outwards at the end; only a ball with "mark" is returned before that.
 */
using System.Text.Json;

namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>Reads one shape of a recipe. One of its JSON keys is the kind of shape, as in `"box": [1, 2, 1]`.</summary>
internal static class ShapeText
{
    /// <summary>
    /// If a shape has several of these keys, the first in this order wins. A kind added here also
    /// needs a case in Make, or it is built as a rim.
    /// </summary>
    private static readonly string[] Kinds = ["lathe", "cone", "ball", "box", "tube", "plate", "rim"];

    private const int MostSides = 64;

    public static Solid Make(JsonElement shape, Detail detail)
    {
        string kind =
            Array.Find(Kinds, k => shape.TryGetProperty(k, out _))
            ?? throw new FormatException("a shape needs one of " + string.Join(", ", Kinds));
        JsonElement form = shape.Need(kind);
        float edge = detail.IsLight ? 0 : shape.Number("edge", 0.035f);
        if (kind == "ball" && shape.Flag("mark"))
            return Ball.MakeMark(JsonText.ToVec3(form), detail);

        int Sides(int usual, float radius)
        {
            int wanted = shape.Whole("sides", usual, MostSides);
            // The second argument is 5 but never more than the wanted number: 12 gives 5, 3 gives
            // 3.
            return shape.Flag("round") ? detail.RoundSides(wanted) : detail.Sides(wanted, Math.Min(wanted, 5), radius);
        }

        Solid solid;
        switch (kind)
        {
            case "lathe":
                Vec2[] profile = form.EnumerateArray().Select(JsonText.ToVec2).ToArray();
                float widest = profile.Max(static p => p.X);
                solid = Lathe.Make(profile, Sides(12, widest), edge, detail.IsFine && widest > 0.075f);
                break;
            // A cone is a lathe with two profile points: [0.3, 0.1, 0.5] becomes (0.3, 0) and
            // (0.1, 0.5), with 12 as the usual number of sides because 0.3 is not below 0.2.
            case "cone":
                (float bottom, float top, float height) = (form[0].GetSingle(), form[1].GetSingle(), form[2].GetSingle());
                solid = Lathe.Make(
                    [new Vec2(bottom, 0), new Vec2(top, height)],
                    Sides(Math.Max(bottom, top) < 0.2f ? 8 : 12, Math.Max(bottom, top)),
                    edge
                );
                break;
            case "ball":
                Vec3 radius = JsonText.ToVec3(form);
                solid = Ball.Make(
                    radius,
                    detail.Sides(shape.Whole("sides", Ball.SidesFor(radius), MostSides), 4, Math.Max(radius.X, radius.Y))
                );
                break;
            case "box":
                solid = Box.Make(JsonText.ToVec3(form), shape.Range("taper", 1), edge);
                break;
            case "tube":
                // A single radius holds for the whole tube, since Tube repeats the last one.
                float[] thick = shape.TryGetProperty("r", out JsonElement r) ? JsonText.ToNumbers(r) : [0.05f];
                solid = Tube.Make(
                    form.EnumerateArray().Select(JsonText.ToVec3).ToArray(),
                    thick,
                    detail.Sides(shape.Whole("sides", 6, MostSides), 4, thick.Max()),
                    detail
                );
                break;
            case "plate":
                // Plate limits the edge to 0.35 of the thickness, so the default of 0.1 allows
                // just the default edge of 0.035.
                solid = Plate.Make(form.EnumerateArray().Select(JsonText.ToVec2), shape.Number("deep", 0.1f), edge);
                break;
            default:
                Vec3 board = JsonText.ToVec3(form);
                solid = Rim.Make(
                    sizeX: board.X,
                    sizeZ: board.Y,
                    corner: board.Z,
                    shape.Need("profile").EnumerateArray().Select(JsonText.ToVec2).ToArray(),
                    shape.Whole("sides", 6, MostSides),
                    shape.Flag("half")
                );
                break;
        }
        // This flips all faces or none, so each builder must wind its own faces consistently.
        solid.TurnOutwards();
        return solid;
    }
}
