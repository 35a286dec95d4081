namespace Gantry.Device;

/// <summary>A part of the desktop, as windows and screens have it.</summary>
internal readonly record struct Box(int Left, int Top, int Right, int Bottom)
{
    public int Width => Right - Left;

    public int Height => Bottom - Top;

    /// <summary>Where a window must go that does not stand in this room as a whole: into its middle, and smaller in the same proportions if it has to.</summary>
    /// <param name="outer">The window with its frame.</param>
    /// <param name="across">Width of the frame alone, both sides together; <paramref name="down"/> is its height.</param>
    /// <returns>None when it can stay.</returns>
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
