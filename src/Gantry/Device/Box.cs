namespace Gantry.Device;

/// <summary>A rectangle on the desktop, laid out in memory as in the Windows API.</summary>
internal readonly record struct Box(int Left, int Top, int Right, int Bottom)
{
    public int Width => Right - Left;

    public int Height => Bottom - Top;

    /// <summary>
    /// Where to put a window so that all of it lies in this rectangle. It is centred, and made smaller in the same proportions if it is too
    /// large.
    /// </summary>
    /// <param name="outer">The window with its frame.</param>
    /// <param name="across">
    /// Width of the frame at the left and the right together. <paramref name="down"/> is its height at the top and the bottom together.
    /// </param>
    /// <returns>null when the window can stay where it is.</returns>
    public Box? PlaceFor(Box outer, int across, int down)
    {
        if (outer.Left >= Left && outer.Top >= Top && outer.Right <= Right && outer.Bottom <= Bottom)
            return null;
        int innerWidth = outer.Width - across;
        int innerHeight = outer.Height - down;
        float part = Math.Min(1, Math.Min((Width - across) / (float)innerWidth, (Height - down) / (float)innerHeight));
        int width = (int)(innerWidth * part) + across;
        int height = (int)(innerHeight * part) + down;
        int left = Left + (Width - width) / 2;
        int top = Top + (Height - height) / 2;
        return new Box(left, top, left + width, top + height);
    }
}
