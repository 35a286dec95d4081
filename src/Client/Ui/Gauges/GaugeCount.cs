namespace RuneClash.Ui;

/// <summary>Direction in which a number moves.</summary>
public enum GaugeMoveStatus
{
    Up,
    None,
    Down,
}

/// <summary>A change of an amount, with its maximum.</summary>
public readonly record struct GaugeWay(int From, int To, int Max)
{
    public GaugeWay Within() => new(Math.Max(From, 0), Math.Min(To, Max), Max);
}

/// <summary>A number that moves evenly from a start to an end, after a delay.</summary>
internal struct GaugeCount
{
    private float begin;
    private float tick;
    private float delay;
    private float time;

    public float Shown { get; private set; }

    public float Target { get; private set; }

    public float Max { get; private set; }

    public GaugeMoveStatus Status { get; private set; }

    public bool Runs { get; private set; }

    /// <summary>Distance to the end, without fractions.</summary>
    public readonly int Left =>
        Status switch
        {
            GaugeMoveStatus.Up => (int)(Target - Shown),
            GaugeMoveStatus.Down => (int)(Shown - Target),
            _ => 0,
        };

    /// <summary>Percentage of the maximum. A maximum of 0 counts as 1.</summary>
    public readonly float Percent => Shown / (Max == 0 ? 1 : Max) * 100;

    public void Set(GaugeWay way)
    {
        Shown = way.From;
        Target = way.To;
        Max = way.Max;
        Status =
            way.To > way.From ? GaugeMoveStatus.Up
            : way.To < way.From ? GaugeMoveStatus.Down
            : GaugeMoveStatus.None;
    }

    public void Start(float seconds, float after)
    {
        Runs = true;
        begin = Shown;
        tick = 0;
        time = seconds;
        delay = after;
    }

    public void Stop() => Runs = false;

    public void JumpTo(int value) => Shown = value;

    /// <returns>Whether the delay is over.</returns>
    public bool Advance(float passed)
    {
        tick += passed;
        if (tick < delay)
            return false;
        if (Shown != Target)
        {
            float share = time > 0 ? MathF.Min((tick - delay) / time, 1) : 1;
            Shown = share == 1 ? Target : begin + (Target - begin) * share;
        }
        if (Shown == Target)
            Runs = false;
        return true;
    }
}
