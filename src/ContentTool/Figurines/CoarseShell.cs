using Gantry.Drawing;

namespace RuneClash.ContentTool.Figurines;

/// <summary>
/// Simplifies the shell of a mesh, from which shadows and outlines are drawn. Corners that lie close together become one, which nobody sees
/// from afar.
/// </summary>
internal static class CoarseShell
{
    /// <summary>The largest distance between a corner and the one that replaces it, in units of the recipe.</summary>
    private const float Close = 0.18f;

    /// <summary>
    /// The smallest dot product of the directions <see cref="SolidCorner.Outwards"/> of a corner and the one that replaces it. Corners on
    /// opposite sides of a thin part must stay apart, or the part would vanish.
    /// </summary>
    private const float Alike = 0.5f;

    public static MeshLevel Of(MeshLevel level)
    {
        Dictionary<ushort, ushort> kept = [];
        List<ushort> corners = [];
        List<ushort> shell = [];
        foreach (ushort index in level.Shell)
        {
            if (kept.ContainsKey(index))
                continue;
            int near = corners.FindIndex(other => AreAlike(level.Corners[other], level.Corners[index]));
            if (near < 0)
                corners.Add(index);
            kept[index] = near < 0 ? index : corners[near];
        }
        for (int i = 0; i < level.Shell.Length; i += 3)
        {
            (ushort a, ushort b, ushort c) = (kept[level.Shell[i]], kept[level.Shell[i + 1]], kept[level.Shell[i + 2]]);
            if (a != b && b != c && c != a)
                shell.AddRange([a, b, c]);
        }
        return level with { Shell = [.. shell] };
    }

    private static bool AreAlike(in SolidCorner a, in SolidCorner b) =>
        a.Part == b.Part
        && Vec3.DistanceSquared(a.Place, b.Place) < Close * Close
        && Vec3.Dot(SolidCorner.Direction(a.Outwards), SolidCorner.Direction(b.Outwards)) > Alike;
}
