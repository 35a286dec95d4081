using System;
using System.Collections.Generic;
using Gantry;

namespace Trellis;

// How the text is broken into lines and fitted into its box.
public partial class UILabel
{
    /// <summary>Nothing is read below this size; only figures get smaller, since a cut amount would be a wrong one.</summary>
    private const int SmallestSize = 20;

    private readonly TextLines lines = new();
    private MarkedText marked;
    private ShapedText? shaped;
    private bool isLaidOut, isLayingOut;

    /// <summary>Type size after fitting, in layout units.</summary>
    private float usedSize;

    /// <summary>Clusters from here on give way to the ellipsis.</summary>
    private int cutAt;
    private ShapedText? dots;

    /// <summary>Size of the text as it stands, right in the next statement after any change.</summary>
    public Vec2 measuredSize
    {
        get
        {
            Measure();
            return new(lines.Width * usedSize, Height(lines.All.Count, usedSize));
        }
    }

    /// <summary>Where the character begins, on its baseline, in this object's space; the count of characters = the end.</summary>
    public Vec2 PlaceOf(int index)
    {
        Measure();
        int line = lines.All.Count - 1;
        while (line > 0 && StartOf(line) > index)
            line--;
        float x = LineStart(line);
        TextLines.Line own = lines.All[line];
        for (int i = own.From; i < own.To; i++)
        {
            Cluster cluster = shaped!.Clusters[i];
            int next = i + 1 < shaped.Clusters.Count ? shaped.Clusters[i + 1].Start : marked.Plain.Length;
            if (index < next)
                return new(x + cluster.Advance * usedSize * Math.Max(0, index - cluster.Start) / (next - cluster.Start), Baseline(line));
            x += cluster.Advance * usedSize;
        }
        return new(x, Baseline(line));
    }

    /// <summary>The character whose beginning is nearest to a point of this object's space.</summary>
    public int IndexAt(Vec2 local)
    {
        Measure();
        int line = 0;
        float middle = usedSize * Font.lineHeight / 2 - Font.CapHeight * usedSize / 2;
        while (line + 1 < lines.All.Count && local.Y < Baseline(line) - middle)
            line++;
        TextLines.Line own = lines.All[line];
        float x = LineStart(line);
        for (int i = own.From; i < own.To; i++)
        {
            Cluster cluster = shaped!.Clusters[i];
            if (local.X < x + cluster.Advance * usedSize / 2)
                return cluster.Start;
            x += cluster.Advance * usedSize;
        }
        return own.To < shaped!.Clusters.Count ? shaped.Clusters[own.To].Start - (own.To > own.From && shaped.Clusters[own.To - 1].After == LineBreak.Blank ? 1 : 0) : marked.Plain.Length;
    }

    protected override void Measure()
    {
        if (isLaidOut || isLayingOut)
            return;
        isLayingOut = true;
        marked = markup ? MarkedText.Read(ownText) : new(ownText, []);
        shaped = ShapedText.Of(Font, marked.Plain, ownLanguage != "" ? ownLanguage : defaultLanguage);
        cutAt = int.MaxValue;
        usedSize = ownFontSize;
        (int width, int height) = SetSize;
        switch (ownOverflow)
        {
            case Overflow.Shrink:
                Fit(width, height);
                break;
            case Overflow.Clamp:
                lines.Break(shaped, hasLines ? width / usedSize : 0);
                Cut(width, height);
                break;
            case Overflow.Grow:
                lines.Break(shaped, ownOverflowWidth > 0 ? ownOverflowWidth / usedSize : 0);
                Resize((int)MathF.Ceiling(lines.Width * usedSize), (int)MathF.Ceiling(Height(lines.All.Count, usedSize)));
                break;
            case Overflow.GrowHeight:
                lines.Break(shaped, width / usedSize);
                Resize(width, (int)MathF.Ceiling(Height(lines.All.Count, usedSize)));
                break;
        }
        isLaidOut = true;
        isLayingOut = false;
    }

    /// <summary>As it is, else smaller on one line, else on more lines, else with an ellipsis.</summary>
    private void Fit(int width, int height)
    {
        bool Fits(float size, bool wraps)
        {
            lines.Break(shaped!, wraps ? width / size : 0);
            return lines.Width * size <= width + 0.01f && (lines.All.Count == 1 || Height(lines.All.Count, size) <= height + 0.01f);
        }

        if (Fits(usedSize, hasLines))
            return;
        int least = Math.Min(SmallestSize, ownFontSize);
        if (Fits(usedSize, false) || shaped!.Clusters.Count == 0)
            return;
        float single = lines.Width > 0 && lines.All.Count == 1 ? width / lines.Width : 0;
        if (single >= least || single > 0 && IsAmount())
        {
            usedSize = single;
            lines.Break(shaped, 0);
            return;
        }
        // Whole units are fine enough, and a size found by halves suits few layouts.
        for (int size = ownFontSize; hasLines && size >= least; size--)
        {
            if (!Fits(size, true))
                continue;
            usedSize = size;
            return;
        }
        usedSize = least;
        lines.Break(shaped, hasLines ? width / usedSize : 0);
        hasCut = true;
        Cut(width, height);
    }

    private bool hasCut;

    private bool IsAmount()
    {
        foreach (char c in marked.Plain)
            if (char.IsLetter(c))
                return false;
        return true;
    }

    /// <summary>Leaves out what the box does not hold.</summary>
    private void Cut(int width, int height)
    {
        bool showsDots = hasEllipsis || hasCut;
        hasCut = false;
        int room = Math.Max(1, (int)((height / usedSize + 0.01f) / Font.lineHeight));
        bool isCut = lines.All.Count > room;
        if (isCut)
            lines.All.RemoveRange(room, lines.All.Count - room);
        TextLines.Line last = lines.All[^1];
        if (!isCut && last.Width * usedSize <= width + 0.01f)
            return;
        dots = showsDots ? ShapedText.Of(Font, "…", "") : null;
        float left = width / usedSize - (dots?.Clusters[0].Advance ?? 0), length = 0;
        int to = last.From;
        while (to < last.To && length + shaped!.Clusters[to].Advance <= left)
            length += shaped.Clusters[to++].Advance;
        while (dots is not null && to > last.From && shaped!.Clusters[to - 1].After == LineBreak.Blank)
            length -= shaped.Clusters[--to].Advance;
        cutAt = to;
        lines.All[^1] = last with { Width = length + (dots?.Clusters[0].Advance ?? 0) };
    }

    private float Height(int count, float size) => count * Font.lineHeight * size;

    /// <summary>Index of the first character of a line.</summary>
    private int StartOf(int line) => lines.All[line].From < shaped!.Clusters.Count ? shaped.Clusters[lines.All[line].From].Start : marked.Plain.Length;

    private float LineStart(int line)
    {
        (int width, _) = SetSize;
        Vec2 origin = OffsetOf(pivot);
        float share = ownAlignment switch
        {
            Alignment.Left => 0,
            Alignment.Center => 0.5f,
            Alignment.Right => 1,
            _ => origin.X,
        };
        return -origin.X * width + (width - lines.All[line].Width * usedSize) * share;
    }

    /// <summary>Capitals stand in the middle of their line.</summary>
    private float Baseline(int line)
    {
        (_, int height) = SetSize;
        Vec2 origin = OffsetOf(pivot);
        float block = Height(lines.All.Count, usedSize);
        float blockTop = (1 - origin.Y) * height - (height - block) * (1 - origin.Y);
        return blockTop - (line + 0.5f) * Font.lineHeight * usedSize - Font.CapHeight * usedSize / 2;
    }
}
