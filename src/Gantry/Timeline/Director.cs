namespace Gantry;

public enum DirectorState
{
    Stopped,
    Playing,
    Paused,
}

/// <summary>Moves the timeline tracks at and below its object through time. Runs on game time and stops at its end.</summary>
[Order(-20)]
public sealed class Director : Component
{
    /// <summary>After a slow frame no short clip may be jumped over.</summary>
    private const double LongestStep = 1 / 15.0;

    private readonly List<TimelineTrack> tracks = [];
    private double since;
    private double? asked;
    private double time;

    public DirectorState State { get; private set; }

    /// <summary>Set while stopped, it is where the next play begins.</summary>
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

    /// <summary>Starts or goes on.</summary>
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

/// <summary>One row of a timeline. The game's tracks declare their clips as authored members and do what these say.</summary>
public abstract class TimelineTrack : Component
{
    /// <summary>What the track is about.</summary>
    [Authored]
    public SceneObject? Owner { get; set; }

    /// <summary>The timeline starts: nothing has been applied yet.</summary>
    public virtual void Begin() { }

    public virtual void End() { }

    /// <summary>Once for each frame in which the timeline moves.</summary>
    public abstract void Process(double time);

    /// <summary>Time within a clip: 0 until it starts, then growing.</summary>
    protected static double Within(double time, double clipStart) => Math.Max(time - clipStart, 0);
}
