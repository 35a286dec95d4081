namespace Trellis;

/// <summary>
/// A rectangle of cells in <see cref="ScreenCells"/>. Includes the column <paramref name="Right"/> and the row <paramref name="Top"/>.
/// </summary>
internal readonly record struct CellBlock(int Left, int Bottom, int Right, int Top);

/// <summary>
/// Marks which parts of the screen some widgets cover, in a coarse grid. With it <see cref="SheetWriter"/> finds out whether another widget
/// could overlap them. Each row is a number with a bit for each column.
/// </summary>
internal sealed class ScreenCells
{
    public const int Columns = 64;
    public const int Rows = 36;

    private readonly ulong[] rows = new ulong[Rows];

    public void Clear() => Array.Clear(rows);

    public void Add(in CellBlock block)
    {
        ulong columns = Bits(block);
        for (int row = block.Bottom; row <= block.Top; row++)
            rows[row] |= columns;
    }

    public bool Touches(in CellBlock block)
    {
        ulong columns = Bits(block);
        for (int row = block.Bottom; row <= block.Top; row++)
            if ((rows[row] & columns) != 0)
                return true;
        return false;
    }

    private static ulong Bits(in CellBlock block) => ulong.MaxValue >> (Columns - 1 - block.Right + block.Left) << block.Left;
}
