namespace HalyardAI.Feature;

/// <summary>
/// Packs the cells of all available actions into one bit mask, and returns it as run lengths. The first run is one of set bits, and set and
/// cleared bits alternate.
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
