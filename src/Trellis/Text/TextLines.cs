namespace Trellis;

/// <summary>
/// Breaks a measured text into lines. The unit of all lengths is the font size. A cluster is a group of characters that is never split.
/// </summary>
internal sealed class TextLines
{
    /// <param name="From">Index of the first cluster.</param>
    /// <param name="To">Index after the last cluster.</param>
    /// <param name="Width">Without spaces at the end.</param>
    public readonly record struct Line(int From, int To, float Width);

    /// <summary>
    /// A cluster after which the current line may end. Length is the length of the line up to there, Inked the same without spaces at the
    /// end.
    /// </summary>
    private readonly record struct Stop(int Cluster, float Length, float Inked);

    public readonly List<Line> All = [];

    public float Width { get; private set; }

    /// <summary>Whether a word was longer than a line and had to be cut.</summary>
    public bool CutsWords { get; private set; }

    /// <param name="width">0 = no limit.</param>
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
        // The last place between two words at which the line can end, and the last place that may also be within a word.
        Stop wordEnd = new(-1, 0, 0);
        Stop anyEnd = wordEnd;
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
            // A space may extend beyond the width.
            while (cluster.After != LineBreak.Blank && length + cluster.Advance > width && i > from)
            {
                CutsWords |= wordEnd.Cluster < from;
                Stop stop =
                    wordEnd.Cluster >= from ? wordEnd
                    : anyEnd.Cluster >= from ? anyEnd
                    : new(i - 1, length, inked);
                Add(from, stop.Cluster + 1, stop.Inked);
                from = stop.Cluster + 1;
                length -= stop.Length;
                inked = MathF.Max(0, inked - stop.Length);
                anyEnd = anyEnd with { Length = anyEnd.Length - stop.Length, Inked = anyEnd.Inked - stop.Length };
            }
            length += cluster.Advance;
            if (cluster.After != LineBreak.Blank)
                inked = length;
            if (cluster.After != LineBreak.Never)
                anyEnd = new(i, length, inked);
            if (cluster.After is LineBreak.Blank or LineBreak.Yes)
                wordEnd = anyEnd;
        }
        Add(from, clusters.Count, inked);
    }

    private void Add(int from, int to, float width)
    {
        All.Add(new(from, to, width));
        Width = MathF.Max(Width, width);
    }
}
