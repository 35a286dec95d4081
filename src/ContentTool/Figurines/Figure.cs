using Gantry;

namespace RuneClash.ContentTool.Figurines;

/// <summary>A part of a figure that clips can move.</summary>
/// <param name="Parent">Index of the part that it hangs on. −1 for the root.</param>
/// <param name="At">The joint, in coordinates of the figure.</param>
/// <param name="Turn">The rotation at rest, in degrees.</param>
internal sealed record Part(string Name, int Parent, Vec3 At, Vec3 Turn);

/// <summary>
/// A figure that was built from a recipe at one level of detail: parts and triangles, with three corners for each triangle.
/// </summary>
internal sealed class Figure
{
    public required string Id;
    public string Name = "";
    public string Colour = "white";
    public string Size = "normal";
    public string Kind = "unit";
    public string Move = "walk";
    public int Card;
    public float BaseRadius;
    public float Height;
    public readonly List<Part> Parts = [];
    public readonly List<Corner> Corners = [];
    public readonly Dictionary<string, (int Part, Vec3 At)> Nodes = [];

    /// <summary>The clips that the recipe chooses for some actions, by action.</summary>
    public readonly Dictionary<string, string> Clips = [];

    public int Triangles => Corners.Count / 3;

    public bool IsScenery => Kind == "scenery";

    /// <summary>
    /// The position of a corner in the figure, without the rotations of the parts. The joints of parent parts are not added, because each
    /// joint is already given in coordinates of the figure.
    /// </summary>
    public Vec3 AtRest(in Corner c) => c.Place + Parts[c.Part].At;

    public int IndexOf(string part) => Parts.FindIndex(p => p.Name == part);

    public int Require(string part)
    {
        int index = IndexOf(part);
        return index >= 0 ? index : throw new FormatException($"no part '{part}'{Nearest.Hint(part, Parts.Select(p => p.Name))}");
    }

    /// <summary>The rotation for angles in recipes and clips: round z first, then x, then y, in degrees.</summary>
    public static Quat Turned(Vec3 degrees)
    {
        Vec3 turn = degrees * (MathF.PI / 180);
        return Quat.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z);
    }
}
