using System;
using System.Collections.Generic;

namespace Trellis;

/// <summary>A shaped text broken into lines of a width. All lengths are in shares of the type size.</summary>
internal sealed class TextLines
{
    /// <param name="From">First cluster.</param>
    /// <param name="To">Behind the last one; a blank at the end is not counted into the width.</param>
    public readonly record struct Line(int From, int To, float Width);

    public readonly List<Line> All = [];

    public float Width { get; private set; }

    /// <param name="width">0 = without limit.</param>
    public void Break(ShapedText text, float width)
    {
        All.Clear();
        Width = 0;
        if (width <= 0)
            width = float.MaxValue;
        List<Cluster> clusters = text.Clusters;
        int from = 0, lastBreak = -1;
        float length = 0, inked = 0, breakLength = 0, breakInked = 0;
        for (int i = 0; i < clusters.Count; i++)
        {
            Cluster cluster = clusters[i];
            if (cluster.After == LineBreak.Must)
            {
                Add(from, i, inked);
                from = i + 1;
                lastBreak = -1;
                length = inked = 0;
                continue;
            }
            // A blank may hang over the edge.
            while (cluster.After != LineBreak.Blank && length + cluster.Advance > width && i > from)
            {
                if (lastBreak >= from)
                {
                    Add(from, lastBreak + 1, breakInked);
                    from = lastBreak + 1;
                    length -= breakLength;
                    inked = MathF.Max(0, inked - breakLength);
                }
                else
                {
                    Add(from, i, inked);
                    from = i;
                    length = inked = 0;
                }
                lastBreak = -1;
            }
            length += cluster.Advance;
            if (cluster.After != LineBreak.Blank)
                inked = length;
            if (cluster.After is LineBreak.Blank or LineBreak.Yes)
                (lastBreak, breakLength, breakInked) = (i, length, inked);
        }
        Add(from, clusters.Count, inked);
    }

    private void Add(int from, int to, float width)
    {
        All.Add(new(from, to, width));
        Width = MathF.Max(Width, width);
    }
}
