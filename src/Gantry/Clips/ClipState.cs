namespace Gantry;

/// <summary>Where one clip of a player stands.</summary>
public sealed class ClipState
{
    private readonly ClipPlayer player;
    private double time;
    private double heard;

    internal ClipState(ClipPlayer player, Clip clip)
    {
        this.player = player;
        Clip = clip;
        Wrap = clip.Wrap;
    }

    public string Name => Clip.Name;

    public Clip Clip { get; }

    public float Length => Clip.Length;

    /// <summary>Seconds; grows past the length while looping.</summary>
    public float Time
    {
        get => (float)time;
        set
        {
            time = value;
            heard = double.NaN;
            player.Touch(this);
        }
    }

    /// <summary>Time in lengths; grows past 1 while looping.</summary>
    public float Share
    {
        get => Length > 0 ? (float)(time / Length) : 0;
        set => Time = value * Length;
    }

    /// <summary>Negative plays backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Plays.</summary>
    public bool Enabled { get; set; }

    public WrapMode Wrap { get; set; }

    /// <summary>Share in the pose, and how it changes a second while fading.</summary>
    internal float Weight { get; set; } = 1;
    internal float Fade { get; set; }

    /// <summary>Game time up to which this state has moved on.</summary>
    internal double Since { get; set; }

    internal ClipBinding? Binding { get; set; }

    /// <summary>The place within the clip that its time means.</summary>
    internal float Place
    {
        get
        {
            double length = Length;
            if (length <= 0)
                return 0;
            switch (Wrap)
            {
                case WrapMode.Loop:
                    double looped = time % length;
                    return (float)(looped < 0 ? looped + length : looped);
                case WrapMode.PingPong:
                    double there = Math.Abs(time) % (2 * length);
                    return (float)(there > length ? 2 * length - there : there);
                default:
                    return (float)Math.Clamp(time, 0, length);
            }
        }
    }

    /// <summary>Plays once and has nothing left to play. Sums of frame times may miss the end by a hair, which must not cost a frame.</summary>
    internal bool AtEnd => Wrap == WrapMode.Once && (Speed < 0 ? time <= 1e-5 : time >= Length - 1e-5);

    internal void Start()
    {
        if (Enabled)
            return;
        Enabled = true;
        Since = Clock.Now;
        heard = double.NaN;
    }

    internal void Stop()
    {
        Enabled = false;
        time = 0;
        Weight = 1;
        Fade = 0;
    }

    /// <summary>True when a clip that plays once has come to its end.</summary>
    internal bool Advance()
    {
        double passed = Clock.Now - Since;
        Since = Clock.Now;
        if (double.IsNaN(heard))
            heard = Speed < 0 ? Math.BitIncrement(time) : Math.BitDecrement(time);
        time += passed * Speed;
        Weight = Math.Clamp(Weight + (float)passed * Fade, 0, 1);
        if (!AtEnd)
            return false;
        time = Speed < 0 ? 0 : Length;
        return true;
    }

    /// <summary>Whether an event at that place was passed by the latest step, in either direction.</summary>
    internal bool Passed(float place) =>
        Wrap switch
        {
            WrapMode.Loop => Crossed(place, Length),
            WrapMode.PingPong => Crossed(place, 2 * Length) || Crossed(-place, 2 * Length),
            _ => time < heard ? time <= place && place < heard : heard < place && place <= time,
        };

    internal void Heard() => heard = time;

    private bool Crossed(double place, double period) =>
        period > 0
        && (
            time < heard
                ? Math.Ceiling((heard - place) / period) > Math.Ceiling((time - place) / period)
                : Math.Floor((time - place) / period) > Math.Floor((heard - place) / period)
        );
}
