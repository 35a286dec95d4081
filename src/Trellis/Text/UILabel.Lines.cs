using Gantry;

namespace Trellis;

// Breaks the text into lines and fits it into the box.
public partial class UILabel
{
    /// <summary>
    /// Minimum type size for text that is shrunk. Only texts without letters may become smaller, because a number that is cut off would be
    /// wrong.
    /// </summary>
    private const int SmallestSize = 20;

    /// <summary>Tolerance for rounding errors.</summary>
    private const float Slack = 0.01f;

    /// <summary>Maximum number of lines that get about the same length; see <see cref="WrapEvenly"/>.</summary>
    private const int MostEvenLines = 4;

    /// <summary>
    /// If a text has to be shrunk and is still readable on a single line, several lines are used only if their type can be larger by this
    /// factor.
    /// </summary>
    private const float MuchLarger = 1.4f;

    private readonly TextLines lines = new();
    private MarkedText marked;
    private ShapedText shaped = null!;
    private bool isLaidOut;

    /// <summary>Type size in layout units after fitting.</summary>
    private float usedSize;

    private int shownLines;

    /// <summary>Index of the first <see cref="Cluster"/> that is cut off. <see cref="int.MaxValue"/> = nothing is cut off.</summary>
    private int cutAt;

    /// <summary>The ellipsis that replaces the cut text. null = there is none.</summary>
    private ShapedText? dots;

    /// <summary>Size of the text. It is correct immediately after any change.</summary>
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

    /// <summary>false if a part of the text is cut off.</summary>
    public bool isWhole
    {
        get
        {
            Measure();
            return shownLines == lines.All.Count && cutAt == int.MaxValue;
        }
    }

    /// <summary>Number of characters without colour tags, as in <see cref="shownCharacters"/>.</summary>
    public int characterCount
    {
        get
        {
            Measure();
            return marked.Plain.Length;
        }
    }

    /// <summary>Share of a line's free space that is on its left.</summary>
    private float Share =>
        ownAlignment switch
        {
            Alignment.Left => 0,
            Alignment.Center => 0.5f,
            Alignment.Right => 1,
            _ => OffsetOf(pivot).X,
        };

    private float LineHeight => Font.LineHeightOf(shaped) * usedSize;

    /// <summary>Number of lines that are visible in the box.</summary>
    internal int SeenLines
    {
        get
        {
            Measure();
            return shownLines;
        }
    }

    /// <summary>Index of the line with this character.</summary>
    internal int LineOf(int index)
    {
        Measure();
        int line = lines.All.Count - 1;
        while (line > 0 && StartOf(line) > index)
            line--;
        return line;
    }

    /// <summary>
    /// The point on the baseline at which a character begins, in the space of this object. Characters that are not drawn have such a point,
    /// too. The index after the last character gives the end of the text.
    /// </summary>
    public Vec2 PlaceOf(int index)
    {
        int line = LineOf(index);
        float x = LineStart(line);
        TextLines.Line own = lines.All[line];
        for (int i = own.From; i < own.To; i++)
        {
            Cluster cluster = shaped.Clusters[i];
            float width = cluster.Advance * usedSize;
            int next = CharacterAt(i + 1);
            if (index < next)
            {
                // Characters that are drawn as one shape divide its width.
                int characters = next - cluster.Start;
                int passed = Math.Max(0, index - cluster.Start);
                return new(x + width * passed / characters, Baseline(line));
            }
            x += width;
        }
        return new(x, Baseline(line));
    }

    /// <summary>Index of the character whose beginning is nearest to a point in the space of this object.</summary>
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
        // If the line was broken at a space, the index after the space already belongs to the next line.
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
        (int width, int height) = StoredSize;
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

    /// <summary>Takes the size that the text has without automatic line breaks.</summary>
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
        // Resize has marked the layout as outdated, but this layout is the reason for the new size.
        isLaidOut = true;
    }

    /// <param name="width">0 = no limit.</param>
    private void Wrap(float width)
    {
        lines.Break(shaped, hasLines && width > 0 ? (width + Slack) / usedSize : 0);
        shownLines = lines.All.Count;
    }

    /// <summary>
    /// Breaks the text into lines. If they are few and centred, makes their lengths more similar, so that the last line is less often a
    /// single word.
    /// </summary>
    private void WrapEvenly(float width)
    {
        Wrap(width);
        if (width <= 0 || Share != 0.5f || shownLines is 1 or > MostEvenLines || lines.CutsWords)
            return;
        // Search for the smallest width that needs no additional line.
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

    /// <summary>
    /// Fits the text into the box. Tries the normal size first, then a smaller one on one or several lines, and at last cuts the text off
    /// with an ellipsis.
    /// </summary>
    private void Fit(int width, int height)
    {
        if (Fits(ownFontSize, width, height))
        {
            WrapEvenly(width);
            return;
        }
        int smallest = Math.Min(SmallestSize, ownFontSize);
        lines.Break(shaped, 0);
        // Round down to half units. This limits the number of different sizes, because the letters of each size take room on a `GlyphPage`.
        float sizeOnOneLine = lines.All.Count > 1 ? 0 : MathF.Floor(width / lines.Width * 2) / 2;
        // Several lines are used only if their type size is larger than this.
        float sizeToExceed =
            sizeOnOneLine > 0 && IsAmount() ? ownFontSize
            : sizeOnOneLine >= smallest ? sizeOnOneLine * MuchLarger
            : 0;
        for (int size = ownFontSize; hasLines && size >= smallest && size > sizeToExceed; size--)
        {
            if (!Fits(size, width, height))
                continue;
            WrapEvenly(width);
            return;
        }
        if (sizeToExceed > 0)
        {
            usedSize = sizeOnOneLine;
            Wrap(0);
            return;
        }
        usedSize = smallest;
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

    /// <summary>Number of lines that fit into a height, at least 1. There is no gap above the first line or below the last one.</summary>
    private int RoomFor(int height) => Math.Max(1, 1 + (int)MathF.Floor((height - usedSize) / LineHeight + Slack));

    /// <summary>Cuts off what doesn't fit into the box.</summary>
    private void Cut(int width, int height, bool showsDots)
    {
        shownLines = Math.Min(lines.All.Count, RoomFor(height));
        TextLines.Line last = lines.All[shownLines - 1];
        if (shownLines == lines.All.Count && last.Width * usedSize <= width + Slack)
            return;
        dots = showsDots ? ShapedText.Of(Font, "…", "") : null;
        float room = width / usedSize - (dots?.Width ?? 0);
        int to = last.From;
        while (to < last.To)
        {
            room -= shaped.Clusters[to].Advance;
            if (room < -Slack)
                break;
            to++;
        }
        while (dots is not null && to > last.From && IsLeftOutBeforeDots(marked.Plain[CharacterAt(to) - 1]))
            to--;
        cutAt = to;
    }

    private static bool IsLeftOutBeforeDots(char c) => c is ' ' or ',' or ';' or ':' or '.' or '、' or '，' or '。';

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
        (int width, _) = StoredSize;
        return -OffsetOf(pivot).X * width + (width - WidthOf(line)) * Share;
    }

    /// <summary>Height of a line's baseline. Capital letters are in the middle of their line.</summary>
    private float Baseline(int line)
    {
        float top = (1 - OffsetOf(pivot).Y) * shownLines * LineHeight;
        return top - (line + 0.5f) * LineHeight - Font.CapHeight * usedSize / 2;
    }
}
