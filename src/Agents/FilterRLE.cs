namespace HalyardAI.Feature;

/// <summary>
/// Shortens the lists of cells in <see cref="DragablePositions"/> for the model server, the program that chooses the actions. A cell is a
/// square of the board. Each list becomes a bit mask with <see cref="MAP_SIZE"/> bits, in which the bits of its cells are set. The masks
/// are joined, and the result contains the lengths of the runs of equal bits. The first run is of set bits, the last one of clear bits.
/// Both can have the length 0. The cells of each list must be in ascending order.
/// </summary>
public static class FilterRLE
{
    public const int MAP_HEIGHT = 22;
    public const int MAP_WIDTH = 44;
    public const int MAP_SIZE = MAP_HEIGHT * MAP_WIDTH;

    public static List<int> MakeFilter(IReadOnlyList<CombinedStatus> statuses)
    {
        List<int> runs = new();
        int start = 0;
        int previous = -1;
        int offset = 0;
        foreach (CombinedStatus status in statuses)
        {
            foreach (DragablePositions side in new[] { status.DragablePositionsBlue, status.DragablePositionsRed })
            {
                foreach (List<int> cells in side.pos)
                {
                    foreach (int cell in cells)
                    {
                        int bit = offset + cell;
                        if (bit != previous + 1)
                        {
                            runs.Add(previous - start + 1);
                            runs.Add(bit - previous - 1);
                            start = bit;
                        }
                        previous = bit;
                    }
                    offset += MAP_SIZE;
                }
            }
        }
        runs.Add(previous - start + 1);
        runs.Add(offset - 1 - previous);
        return runs;
    }
}
