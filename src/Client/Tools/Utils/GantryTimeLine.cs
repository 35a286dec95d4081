namespace RuneClash.App;

public static class GantryTimeLine
{
    /// <summary>
    /// Whether the director plays its timeline. One that has stopped at its end may still report that it is paused. In that case its time
    /// decides.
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
