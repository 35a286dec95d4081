namespace RuneClash.ContentTool.Figurines;

/// <summary>
/// Simplifies a figure for the mesh that is drawn when many figures are visible and the computer has no graphics chip. Corners that lie
/// close together become one.
/// </summary>
internal static class CrowdBody
{
    /// <summary>
    /// The largest distance of corners that become one, in units of the recipe. It is only a few pixels when the whole board is visible.
    /// </summary>
    private const float Close = 0.12f;

    /// <summary>
    /// The smallest dot product of the normals of corners that become one. Corners on opposite sides of a thin part must stay apart, or the
    /// part would vanish.
    /// </summary>
    private const float Alike = 0.3f;

    public static Corner[] Of(Figure figure)
    {
        Dictionary<(int Part, Vec3 Place, Vec3 Outwards), Vec3> known = [];
        List<Corner> kept = [];
        List<Corner> faces = [];
        int teeth = figure.IndexOf("teeth");
        for (int i = 0; i < figure.Corners.Count; i += 3)
        {
            (Corner a, Corner b, Corner c) = (figure.Corners[i], figure.Corners[i + 1], figure.Corners[i + 2]);
            // Eyes and other marks are small but important. So are the teeth on the base, which show that a figure is an enemy. They are
            // not simplified.
            if (!a.Mark && a.Part != teeth)
                (a.Place, b.Place, c.Place) = (PlaceOf(a), PlaceOf(b), PlaceOf(c));
            if (a.Place != b.Place && b.Place != c.Place && c.Place != a.Place)
                faces.AddRange([a, b, c]);
        }
        return [.. faces];

        Vec3 PlaceOf(Corner corner)
        {
            if (known.TryGetValue((corner.Part, corner.Place, corner.Outwards), out Vec3 place))
                return place;
            int near = kept.FindIndex(other =>
                other.Part == corner.Part
                && Vec3.DistanceSquared(other.Place, corner.Place) < Close * Close
                && Vec3.Dot(other.Outwards, corner.Outwards) > Alike
            );
            if (near < 0)
                kept.Add(corner);
            return known[(corner.Part, corner.Place, corner.Outwards)] = near < 0 ? corner.Place : kept[near].Place;
        }
    }
}
