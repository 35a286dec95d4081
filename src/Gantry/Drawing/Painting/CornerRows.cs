using System.Numerics;

namespace Gantry.Drawing;

/// <summary>
/// The corners of a body in the order in which SIMD instructions process them fastest: one array for each value, sorted by part. In each
/// part the corners of the shell (see <see cref="MeshLevel"/>) come first.
/// </summary>
internal sealed class CornerRows
{
    /// <summary>
    /// Number of corners that are processed at once. The arrays of their values are longer than needed by this number, because the last
    /// step may reach beyond the end.
    /// </summary>
    public static readonly int Wide = Vector<float>.Count;

    /// <summary>
    /// The corners of one part, from <paramref name="First"/> up to <paramref name="End"/>. Those before <paramref name="ShellEnd"/> belong
    /// to the shell.
    /// </summary>
    public readonly record struct Run(int Part, int First, int ShellEnd, int End);

    /// <summary>
    /// The positions: one array for x, one for y and one for z. <see cref="Normal"/> and <see cref="Outwards"/> are split up in the same
    /// way.
    /// </summary>
    public readonly float[][] Place = new float[3][];
    public readonly float[][] Normal = new float[3][];

    /// <summary>Directions in which the corners are moved to draw the outline.</summary>
    public readonly float[][] Outwards = new float[3][];

    /// <summary>Linear red, green and blue for each <see cref="Side"/>.</summary>
    public readonly float[][][] Paint;

    /// <summary>How much light from the surroundings reaches each corner, from 0 to 1.</summary>
    public readonly float[] Openness;
    public readonly float[] Shine;
    public readonly float[] Glow;

    /// <summary>1 where the figure wears the colours of its side, else 0.</summary>
    public readonly float[] Worn;
    public readonly Run[] Runs;
    public readonly ushort[] Body;
    public readonly ushort[] Shell;
    public readonly bool Shines;

    public int Count { get; }

    /// <param name="sides">The main colour of each side, and its second, lighter colour.</param>
    public CornerRows(MeshLevel level, ReadOnlySpan<(Vec3 Main, Vec3 Light)> sides)
    {
        SolidCorner[] corners = level.Corners;
        Count = corners.Length;
        HashSet<ushort> shell = [.. level.Shell];
        int[] order = [.. Enumerable.Range(0, Count).OrderBy(i => corners[i].Part).ThenBy(i => shell.Contains((ushort)i) ? 0 : 1)];
        ushort[] places = new ushort[Count];
        for (int i = 0; i < Count; i++)
            places[order[i]] = (ushort)i;
        Body = Array.ConvertAll(level.Indexes, i => places[i]);
        Shell = Array.ConvertAll(level.Shell, i => places[i]);

        float[] Row(Func<SolidCorner, float> value)
        {
            float[] row = new float[Count + Wide];
            for (int i = 0; i < Count; i++)
                row[i] = value(corners[order[i]]);
            return row;
        }
        for (int axis = 0; axis < 3; axis++)
        {
            int a = axis;
            Place[a] = Row(c => c.Place[a]);
            Normal[a] = Row(c => SolidCorner.Direction(c.Normal)[a]);
            Outwards[a] = Row(c => SolidCorner.Direction(c.Outwards)[a]);
        }
        static float Share(uint packed, int number) => (packed >> number * 8 & 255) / 255f;
        Openness = Row(static c => Share(c.Paint, 3));
        Shine = Row(static c => Share(c.Matter, 0));
        Glow = Row(static c => Share(c.Matter, 1));
        Worn = Row(static c => Share(c.Matter, 2) > 0.25f ? 1 : 0);
        Shines = Array.Exists(Shine, static shine => shine > 0);
        Paint = new float[sides.Length][][];
        for (int side = 0; side < sides.Length; side++)
        {
            (Vec3 main, Vec3 light) = sides[side];
            Paint[side] = new float[3][];
            for (int channel = 0; channel < 3; channel++)
            {
                int c = channel;
                Paint[side][c] = Row(corner =>
                {
                    float team = Share(corner.Matter, 2);
                    // team is 0 for the corner's own paint, 0.5 for the lighter colour of the side and 1 for its main colour
                    float colour =
                        team > 0.75f ? main[c]
                        : team > 0.25f ? light[c]
                        : Share(corner.Paint, c);
                    return colour * colour;
                });
            }
        }

        List<Run> runs = [];
        for (int first = 0, end; first < Count; first = end)
        {
            int part = corners[order[first]].Part;
            int shellEnd = first;
            for (end = first; end < Count && corners[order[end]].Part == part; end++)
                if (shell.Contains((ushort)order[end]))
                    shellEnd = end + 1;
            runs.Add(new Run(part, first, shellEnd, end));
        }
        Runs = [.. runs];
    }
}
