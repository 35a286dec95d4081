namespace RuneClash.ContentTool.Art;

/// <summary>
/// Finds a place for every sprite on one page, the texture that they share. The highest sprites come first. Each gets the place with the
/// smallest y that is below all earlier sprites in the same columns. Gaps between these are not filled.
/// </summary>
internal sealed class PageLayout
{
    public const int Largest = 8192;

    /// <summary>The lower edge of the used area, in pieces from left to right. The page is free below it.</summary>
    private readonly List<(int X, int Y, int Width)> skyline = [];
    private readonly int width;

    private PageLayout(int width)
    {
        this.width = width;
        skyline.Add((0, 0, width));
    }

    /// <param name="sizes">In pixels, the gap to the next sprite included.</param>
    /// <returns>The page's size and the places in the order of the sizes.</returns>
    /// <exception cref="ContentFault">The sprites don't fit on one page.</exception>
    public static (int Width, int Height, (int X, int Y)[] Places) Of((int Width, int Height)[] sizes, string what)
    {
        int[] order =
        [
            .. Enumerable
                .Range(0, sizes.Length)
                .OrderByDescending(i => sizes[i].Height)
                .ThenByDescending(i => sizes[i].Width)
                .ThenBy(i => i),
        ];
        (int Width, int Height, (int X, int Y)[] Places)? best = null;
        int widest = sizes.Max(size => size.Width);
        for (int width = 256; width <= Largest; width += 256)
        {
            if (width < widest)
                continue;
            PageLayout page = new(width);
            (int X, int Y)[] places = new (int X, int Y)[sizes.Length];
            int height = 0;
            foreach (int i in order)
            {
                places[i] = page.Put(sizes[i].Width, sizes[i].Height);
                height = Math.Max(height, places[i].Y + sizes[i].Height);
            }
            // A multiple of 4 can be halved twice without a remainder. The height is at least half the width, because some graphics chips
            // waste memory on long, narrow textures.
            height = Math.Max((height + 3) / 4 * 4, width / 2);
            if (
                height <= Largest
                && height <= width * 2
                && (best == null || (long)width * height < (long)best.Value.Width * best.Value.Height)
            )
                best = (width, height, places);
        }
        return best
            ?? throw new ContentFault(
                what,
                $"its drawings don't fit on one page of {Largest} × {Largest} pixels; move some to another folder"
            );
    }

    private (int X, int Y) Put(int itemWidth, int itemHeight)
    {
        int best = -1;
        int bestY = int.MaxValue;
        for (int i = 0; i < skyline.Count; i++)
        {
            if (skyline[i].X + itemWidth > width)
                break;
            int y = 0;
            for (int j = i; j < skyline.Count && skyline[j].X < skyline[i].X + itemWidth; j++)
                y = Math.Max(y, skyline[j].Y);
            if (y >= bestY)
                continue;
            best = i;
            bestY = y;
        }
        int x = skyline[best].X;
        int end = x + itemWidth;
        skyline.Insert(best, (x, bestY + itemHeight, itemWidth));
        while (best + 1 < skyline.Count && skyline[best + 1].X < end)
        {
            (int nextX, int nextY, int nextWidth) = skyline[best + 1];
            if (nextX + nextWidth <= end)
            {
                skyline.RemoveAt(best + 1);
                continue;
            }
            skyline[best + 1] = (end, nextY, nextX + nextWidth - end);
            break;
        }
        return (x, bestY);
    }
}
