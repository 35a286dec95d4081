using System;

namespace K.Logic;

/// <summary>
/// Lists the squares of a ring, each once: from the start corner along x, then along y, and back in the same way. Some searches for the
/// nearest square use this order. If several squares are equally near, it decides which one is found. So a change of the order would change
/// battles.
/// </summary>
internal struct PathNodeRing
{
    private readonly int startX;
    private readonly int startY;
    private readonly int endX;
    private readonly int endY;
    private int x;
    private int y;
    private int left;

    public PathNodeRing(int startX, int startY, int endX, int endY)
    {
        this.startX = x = startX;
        this.startY = y = startY;
        this.endX = endX;
        this.endY = endY;
        left = 2 * (Math.Abs(endX - startX) + Math.Abs(endY - startY));
    }

    /// <summary>
    /// The ring at a distance of n squares around a centre. It starts at the corner with the lowest x and y, and goes along +x.
    /// </summary>
    public static PathNodeRing Around(int centreX, int centreY, int n) => new(centreX - n, centreY - n, centreX + n, centreY + n);

    public bool Next(out int nodeX, out int nodeY)
    {
        nodeX = x;
        nodeY = y;
        if (left-- <= 0)
            return false;

        if (y == startY && x != endX)
            x += Math.Sign(endX - startX);
        else if (x == endX && y != endY)
            y += Math.Sign(endY - startY);
        else if (y == endY && x != startX)
            x -= Math.Sign(endX - startX);
        else
            y -= Math.Sign(endY - startY);
        return true;
    }
}
