namespace RuneClash.App;

public static class GantryTimeLine
{
    /// <summary>
    /// Whether the director plays its timeline. Also true if it is paused between start and end. If it is paused exactly at the start, only
    /// the first call returns true.
    /// </summary>
    public static bool IsPlaying(Director director, ref bool firstFrame)
    {
        if (director.State != DirectorState.Paused)
            return director.State == DirectorState.Playing;
        bool isFirst = firstFrame;
        firstFrame = false;
        return director.Time < director.Duration
            && (isFirst ? director.Time >= director.InitialTime : director.Time > director.InitialTime);
    }
}
