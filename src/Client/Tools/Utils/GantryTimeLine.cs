namespace RuneClash.App;

public static class GantryTimeLine
{
    /// <summary>Whether the director plays its timeline, or is paused between the start and the end.</summary>
    /// <param name="firstFrame">
    /// If true, a director that is paused exactly at the start counts, too. The method sets it to false when the director is paused.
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
