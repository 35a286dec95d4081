namespace Trellis;

/// <summary>A shaped text broken into lines of a width. All lengths are in shares of the type size.</summary>
internal sealed class TextLines
{
    /// <param name="From">First cluster.</param>
    /// <param name="To">Behind the last one.</param>
    /// <param name="Width">Blanks at the end are not counted.</param>
    public readonly record struct Line(int From, int To, float Width);

    /// <summary>A place where the current line may end: behind that cluster.</summary>
    private readonly record struct Stop(int Cluster, float Length, float Inked);

    public readonly List<Line> All = [];

    public float Width { get; private set; }

    /// <summary>A word was longer than the line and had to be cut.</summary>
    public bool CutsWords { get; private set; }

    /// <param name="width">0 = without limit.</param>
    public void Break(ShapedText text, float width)
    {
        All.Clear();
        Width = 0;
        CutsWords = false;
        if (width <= 0)
            width = float.MaxValue;
        List<Cluster> clusters = text.Clusters;
        int from = 0;
        float length = 0;
        float inked = 0;
        Stop good = new(-1, 0, 0);
        Stop bad = good;
        for (int i = 0; i < clusters.Count; i++)
        {
            Cluster cluster = clusters[i];
            if (cluster.After == LineBreak.Must)
            {
                Add(from, i, inked);
                from = i + 1;
                length = inked = 0;
                continue;
            }
            // A blank may hang over the edge.
            while (cluster.After != LineBreak.Blank && length + cluster.Advance > width && i > from)
            {
                CutsWords |= good.Cluster < from;
                Stop stop =
                    good.Cluster >= from ? good
                    : bad.Cluster >= from ? bad
                    : new(i - 1, length, inked);
                Add(from, stop.Cluster + 1, stop.Inked);
                from = stop.Cluster + 1;
                length -= stop.Length;
                inked = MathF.Max(0, inked - stop.Length);
                bad = bad with { Length = bad.Length - stop.Length, Inked = bad.Inked - stop.Length };
            }
            length += cluster.Advance;
            if (cluster.After != LineBreak.Blank)
                inked = length;
            if (cluster.After != LineBreak.Never)
                bad = new(i, length, inked);
            if (cluster.After is LineBreak.Blank or LineBreak.Yes)
                good = bad;
        }
        Add(from, clusters.Count, inked);
    }

    private void Add(int from, int to, float width)
    {
        All.Add(new(from, to, width));
        Width = MathF.Max(Width, width);
    }
}
