namespace RuneClash.App;

public static class GantryTimeLine
{
    /// <summary>A director that was stopped at its end may report itself as paused: its time tells.</summary>
    /// <param name="firstFrame">Set before the first question; at its beginning a film counts as playing once.</param>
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
