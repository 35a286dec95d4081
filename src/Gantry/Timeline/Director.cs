namespace Gantry;

public enum DirectorState
{
    Stopped,
    Playing,
    Paused,
}

/// <summary>
/// Plays a timeline. It passes the time to the tracks on its object and all below it, uses game time and stops at the end.
/// </summary>
[Order(-20)]
public sealed class Director : Component
{
    /// <summary>Largest step in seconds, so that a slow frame doesn't skip a clip.</summary>
    private const double LongestStep = 1 / 15.0;

    private readonly List<TimelineTrack> tracks = [];
    private double since;
    private double? asked;
    private double time;

    public DirectorState State { get; private set; }

    /// <summary>Current time in seconds. If it is set while the timeline is stopped, the next <see cref="Play"/> begins there.</summary>
    public double Time
    {
        get => asked ?? time;
        set
        {
            time = value;
            if (State == DirectorState.Stopped)
                asked = value;
        }
    }

    [Authored]
    public double Duration { get; set; }

    [Authored]
    public double InitialTime { get; set; }

    /// <summary>Starts the timeline, or continues it after a pause.</summary>
    public void Play()
    {
        if (State == DirectorState.Stopped)
        {
            time = asked ?? InitialTime;
            asked = null;
            foreach (TimelineTrack track in Obj.All<TimelineTrack>())
                track.Begin();
        }
        since = Clock.Now;
        State = DirectorState.Playing;
    }

    public void Pause()
    {
        if (State == DirectorState.Playing)
            State = DirectorState.Paused;
    }

    public void Stop()
    {
        if (State == DirectorState.Stopped)
            return;
        State = DirectorState.Stopped;
        time = InitialTime;
        foreach (TimelineTrack track in Obj.All<TimelineTrack>(true))
            track.End();
    }

    private protected override void Switched(bool on)
    {
        if (!on)
            Stop();
    }

    internal override void Advance()
    {
        if (State != DirectorState.Playing)
            return;
        time = Math.Min(time + Math.Min(Clock.Now - since, LongestStep), Duration);
        since = Clock.Now;
        Obj.All(tracks);
        foreach (TimelineTrack track in tracks)
            track.Process(time);
        if (time >= Duration)
            Stop();
    }
}

/// <summary>
/// One track of a timeline. Layouts set its clips, for which each subclass declares a member. <see cref="Process"/> plays them.
/// </summary>
public abstract class TimelineTrack : Component
{
    /// <summary>The objects that the track changes are usually below this one.</summary>
    [Authored]
    public SceneObject? Owner { get; set; }

    /// <summary>Runs when the timeline starts, before the first <see cref="Process"/>.</summary>
    public virtual void Begin() { }

    public virtual void End() { }

    /// <summary>Runs in each frame while the timeline is playing.</summary>
    public abstract void Process(double time);

    /// <summary>Seconds since the start of a clip; 0 before it starts.</summary>
    protected static double Within(double time, double clipStart) => Math.Max(time - clipStart, 0);
}
