namespace Gantry;

/// <summary>One clip of a <see cref="ClipPlayer"/>, with its current time, speed and weight.</summary>
public sealed class ClipState
{
    private readonly ClipPlayer player;
    private double time;

    /// <summary>
    /// Value of <see cref="Time"/> up to which events were raised. It is NaN after a start or a jump. Then an event exactly at the new time
    /// is raised, too.
    /// </summary>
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

    /// <summary>Seconds since the start of the clip. Unless the clip is played only once, the time counts on beyond its length.</summary>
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

    /// <summary><see cref="Time"/> divided by the length of the clip.</summary>
    public float Share
    {
        get => Length > 0 ? (float)(time / Length) : 0;
        set => Time = value * Length;
    }

    /// <summary>1 = normal, negative = backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether the clip is playing.</summary>
    public bool Enabled { get; set; }

    public WrapMode Wrap { get; set; }

    /// <summary>The clip's weight in the pose, compared to those of the other clips. From 0 to 1.</summary>
    internal float Weight { get; set; } = 1;

    /// <summary>Change of <see cref="Weight"/> per second.</summary>
    internal float Fade { get; set; }

    /// <summary>Value of <see cref="Clock.Now"/> from which the next <see cref="Advance"/> counts the time.</summary>
    internal double Since { get; set; }

    internal ClipBinding? Binding { get; set; }

    /// <summary>The time within the clip, from 0 to its length.</summary>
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

    /// <summary>
    /// Whether a clip with <see cref="WrapMode.Once"/> has reached its end. The sum of frame times may be slightly too small, so a
    /// tolerance avoids an extra frame.
    /// </summary>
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

    /// <summary>
    /// Moves the clip on by the time since <see cref="Since"/>. Returns true when a clip with <see cref="WrapMode.Once"/> has ended.
    /// </summary>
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

    /// <summary>Whether the last update has passed an event at that time, in either direction.</summary>
    internal bool Passed(float place) =>
        Wrap switch
        {
            WrapMode.Loop => Crossed(place, Length),
            // the way there and back takes 2 * Length, and passes the event twice
            WrapMode.PingPong => Crossed(place, 2 * Length) || Crossed(-place, 2 * Length),
            _ => time < heard ? time <= place && place < heard : heard < place && place <= time,
        };

    internal void Heard() => heard = time;

    /// <summary>Whether an event that repeats after each <paramref name="period"/> was passed.</summary>
    private bool Crossed(double place, double period) =>
        period > 0
        && (
            time < heard
                ? Math.Ceiling((heard - place) / period) > Math.Ceiling((time - place) / period)
                : Math.Floor((time - place) / period) > Math.Floor((heard - place) / period)
        );
}
