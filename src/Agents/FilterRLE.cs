namespace HalyardAI.Feature;

/// <summary>
/// Returns a bit mask as run lengths. It has <see cref="MAP_SIZE"/> bits for each of the <see cref="DragablePositions.SlotCount"/> slots of
/// both teams, and a set bit is a cell on which the action in that slot can be played. Runs of set and cleared bits alternate. The first
/// one is of set bits, and its length can be 0. The cells of each action must be in ascending order.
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
