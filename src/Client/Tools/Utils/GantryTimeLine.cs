namespace RuneClash.App;

public static class GantryTimeLine
{
    /// <summary>A director that has stopped at its end may still report that it is paused. In that case its time decides.</summary>
    /// <param name="firstFrame">
    /// Set it to true before the first call. That call also returns true if the director is still at its beginning.
    /// </param>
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
