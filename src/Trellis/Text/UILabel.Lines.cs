using Gantry;

namespace Trellis;

// How the text is broken into lines and fitted into its box.
public partial class UILabel
{
    /// <summary>Nothing is read below this size; only figures get smaller, since a cut amount would be a wrong one.</summary>
    private const int SmallestSize = 20;

    /// <summary>What rounding may add to a width.</summary>
    private const float Slack = 0.01f;

    private const int MostEvenLines = 4;

    private const float MuchLarger = 1.4f;

    private readonly TextLines lines = new();
    private MarkedText marked;
    private ShapedText shaped = null!;
    private bool isLaidOut;

    /// <summary>Type size after fitting, in layout units.</summary>
    private float usedSize;

    private int shownLines;

    /// <summary>Clusters of the last shown line from here on are left out.</summary>
    private int cutAt;

    /// <summary>What stands in their place.</summary>
    private ShapedText? dots;

    /// <summary>Size of the text as it stands, right in the next statement after any change.</summary>
    public Vec2 measuredSize
    {
        get
        {
            Measure();
            float wide = 0;
            for (int i = 0; i < shownLines; i++)
                wide = MathF.Max(wide, WidthOf(i));
            return new(wide, shownLines * LineHeight);
        }
    }

    /// <summary>false: the box is too small for its text, even after shrinking.</summary>
    public bool isWhole
    {
        get
        {
            Measure();
            return shownLines == lines.All.Count && cutAt == int.MaxValue;
        }
    }

    /// <summary>Characters of the text without its tags: as many as <see cref="shownCharacters"/> counts.</summary>
    public int characterCount
    {
        get
        {
            Measure();
            return marked.Plain.Length;
        }
    }

    /// <summary>Of the free room of a line, how much lies on its left.</summary>
    private float Share =>
        ownAlignment switch
        {
            Alignment.Left => 0,
            Alignment.Center => 0.5f,
            Alignment.Right => 1,
            _ => OffsetOf(pivot).X,
        };

    private float LineHeight => Font.LineHeightOf(shaped) * usedSize;

    /// <summary>Lines that the box holds.</summary>
    internal int SeenLines
    {
        get
        {
            Measure();
            return shownLines;
        }
    }

    /// <summary>The line in which a character stands.</summary>
    internal int LineOf(int index)
    {
        Measure();
        int line = lines.All.Count - 1;
        while (line > 0 && StartOf(line) > index)
            line--;
        return line;
    }

    /// <summary>Where the character begins, on its baseline, in this object's space; the count of characters = the end. Also for those that the box cuts off.</summary>
    public Vec2 PlaceOf(int index)
    {
        int line = LineOf(index);
        float x = LineStart(line);
        TextLines.Line own = lines.All[line];
        for (int i = own.From; i < own.To; i++)
        {
            Cluster cluster = shaped.Clusters[i];
            int next = CharacterAt(i + 1);
            // Letters that were joined to one shape share its width.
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
        float below = (LineHeight - Font.CapHeight * usedSize) / 2;
        while (line + 1 < lines.All.Count && local.Y < Baseline(line) - below)
            line++;
        TextLines.Line own = lines.All[line];
        float x = LineStart(line);
        for (int i = own.From; i < own.To; i++)
        {
            Cluster cluster = shaped.Clusters[i];
            int next = CharacterAt(i + 1);
            float wide = cluster.Advance * usedSize / (next - cluster.Start);
            for (int at = cluster.Start, after; at < next; at = after)
            {
                after = Math.Min(next, TypedText.Next(marked.Plain, at));
                if (local.X < x + ((at + after) / 2f - cluster.Start) * wide)
                    return at;
            }
            x += cluster.Advance * usedSize;
        }
        // Behind the blank at which a line was broken the next line begins.
        bool isBroken = own.To > own.From && own.To < shaped.Clusters.Count && shaped.Clusters[own.To].After != LineBreak.Must;
        return isBroken && shaped.Clusters[own.To - 1].After == LineBreak.Blank ? CharacterAt(own.To - 1) : CharacterAt(own.To);
    }

    protected override void Measure()
    {
        if (isLaidOut)
            return;
        isLaidOut = true;
        marked = markup ? MarkedText.Read(ownText) : new(ownText, []);
        if (!hasLines)
            marked = marked with { Plain = marked.Plain.Replace('\n', ' ') };
        shaped = ShapedText.Of(Font, marked.Plain, ownLanguage != "" ? ownLanguage : defaultLanguage);
        usedSize = ownFontSize;
        (cutAt, dots) = (int.MaxValue, null);
        (int width, int height) = SetSize;
        switch (ownOverflow)
        {
            case Overflow.Shrink:
                Fit(width, height);
                return;
            case Overflow.Clamp:
                Wrap(width);
                Cut(width, height, hasEllipsis);
                return;
            case Overflow.Grow:
                WrapEvenly(ownOverflowWidth);
                TakeSize((int)MathF.Ceiling(lines.Width * usedSize - Slack));
                return;
            case Overflow.GrowHeight:
                WrapEvenly(width);
                TakeSize(width);
                return;
        }
    }

    /// <summary>The size of the text without line breaks of our own.</summary>
    private void TakeNaturalSize()
    {
        Measure();
        usedSize = ownFontSize;
        Wrap(0);
        TakeSize((int)MathF.Ceiling(lines.Width * usedSize - Slack));
        LayOut();
    }

    private void TakeSize(int width)
    {
        Resize(width, (int)MathF.Ceiling(lines.All.Count * LineHeight - Slack));
        // The new size is the result of this layout, not a reason for another one.
        isLaidOut = true;
    }

    /// <param name="width">0 = without limit.</param>
    private void Wrap(float width)
    {
        lines.Break(shaped, hasLines && width > 0 ? (width + Slack) / usedSize : 0);
        shownLines = lines.All.Count;
    }

    /// <summary>A few centred lines get about the same length, so that no word stands alone on the last one.</summary>
    private void WrapEvenly(float width)
    {
        Wrap(width);
        if (width <= 0 || Share != 0.5f || shownLines is 1 or > MostEvenLines || lines.CutsWords)
            return;
        float high = (width + Slack) / usedSize;
        float low = high / 2;
        for (int step = 0; step < 6; step++)
        {
            float middle = (low + high) / 2;
            lines.Break(shaped, middle);
            if (lines.All.Count > shownLines || lines.CutsWords)
                low = middle;
            else
                high = middle;
        }
        lines.Break(shaped, high);
    }

    /// <summary>As it is, else smaller on one line, or on several where that spares the reader tiny letters, else with an ellipsis.</summary>
    private void Fit(int width, int height)
    {
        if (Fits(ownFontSize, width, height))
        {
            WrapEvenly(width);
            return;
        }
        int least = Math.Min(SmallestSize, ownFontSize);
        lines.Break(shaped, 0);
        // Half units are fine enough, and each size of type takes room among the pictures of letters.
        float single = lines.All.Count > 1 ? 0 : MathF.Floor(width / lines.Width * 2) / 2;
        // several lines must be so much larger than a single one
        float enough =
            single > 0 && IsAmount() ? ownFontSize
            : single >= least ? single * MuchLarger
            : 0;
        for (int size = ownFontSize; hasLines && size >= least && size > enough; size--)
        {
            if (!Fits(size, width, height))
                continue;
            WrapEvenly(width);
            return;
        }
        if (enough > 0)
        {
            usedSize = single;
            Wrap(0);
            return;
        }
        usedSize = least;
        Wrap(width);
        Cut(width, height, true);
    }

    private bool Fits(float size, int width, int height)
    {
        usedSize = size;
        Wrap(width);
        return !lines.CutsWords && lines.Width * size <= width + Slack && (shownLines == 1 || shownLines <= RoomFor(height));
    }

    private bool IsAmount()
    {
        foreach (char c in marked.Plain)
            if (char.IsLetter(c))
                return false;
        return true;
    }

    /// <summary>Lines that a height holds; the outer ones need no distance to others.</summary>
    private int RoomFor(int height) => Math.Max(1, 1 + (int)MathF.Floor((height - usedSize) / LineHeight + Slack));

    /// <summary>Leaves out what the box does not hold.</summary>
    private void Cut(int width, int height, bool showsDots)
    {
        shownLines = Math.Min(lines.All.Count, RoomFor(height));
        TextLines.Line last = lines.All[shownLines - 1];
        if (shownLines == lines.All.Count && last.Width * usedSize <= width + Slack)
            return;
        dots = showsDots ? ShapedText.Of(Font, "…", "") : null;
        float room = width / usedSize - (dots?.Width ?? 0);
        int to = last.From;
        while (to < last.To && (room -= shaped.Clusters[to].Advance) >= -Slack)
            to++;
        while (
            dots is not null
            && to > last.From
            && marked.Plain[CharacterAt(to) - 1] is ' ' or ',' or ';' or ':' or '.' or '、' or '，' or '。'
        )
            to--;
        cutAt = to;
    }

    private float WidthOf(int line)
    {
        TextLines.Line own = lines.All[line];
        if (line != shownLines - 1 || cutAt >= own.To && dots == null)
            return own.Width * usedSize;
        float width = dots?.Width ?? 0;
        for (int i = own.From; i < cutAt; i++)
            width += shaped.Clusters[i].Advance;
        return width * usedSize;
    }

    private int CharacterAt(int cluster) => cluster < shaped.Clusters.Count ? shaped.Clusters[cluster].Start : marked.Plain.Length;

    internal int StartOf(int line) => CharacterAt(lines.All[line].From);

    private float LineStart(int line)
    {
        (int width, _) = SetSize;
        return -OffsetOf(pivot).X * width + (width - WidthOf(line)) * Share;
    }

    /// <summary>Capitals stand in the middle of their line.</summary>
    private float Baseline(int line)
    {
        float top = (1 - OffsetOf(pivot).Y) * shownLines * LineHeight;
        return top - (line + 0.5f) * LineHeight - Font.CapHeight * usedSize / 2;
    }
}
