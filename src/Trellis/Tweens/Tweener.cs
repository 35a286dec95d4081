using Gantry;

namespace Trellis;

public enum TweenStyle
{
    Once,
    Loop,
    PingPong,
}

/// <summary>Shape of the movement when no curve is set.</summary>
public enum TweenEase
{
    Linear,
    In,
    Out,
    InOut,

    /// <summary>A little beyond the end and back.</summary>
    BackOut,
}

public enum TweenDirection
{
    Reverse = -1,
    Forward = 1,
}

/// <summary>
/// Leads one value of its object from a start to an end. Beginning and end follow the direction last set: after
/// <see cref="PlayReverse"/> the beginning is the end value. Subclasses apply the value in <see cref="OnUpdate"/> and must
/// stand being asked on objects that were never active.
/// </summary>
public abstract class Tweener : Component
{
    private const float Overshoot = 1.70158f;

    /// <summary>Seconds; 0 arrives in the next frame.</summary>
    public float duration = 1;

    /// <summary>Counts anew each time the tween is enabled.</summary>
    public float delay;

    public TweenStyle style;
    public TweenEase ease;

    /// <summary>In place of <see cref="ease"/>: share of the way over the share of time, both from 0 to 1.</summary>
    public KeyCurve? curve;

    /// <summary>Goes on while the game stands still.</summary>
    public bool unscaled = true;

    /// <summary>Off: when the tween is disabled, the value that it has reached becomes both its start and its end.</summary>
    public bool keepToAndFromValue_WhenFinished = true;

    /// <summary>Never runs inside the starting call, so it may be set after it.</summary>
    public HandlerList onFinished = new();

    private bool hasStarted;
    private float wait;

    /// <summary>0 at the start value, 1 at the end value, whatever the direction.</summary>
    public float factor { get; set; }

    public TweenDirection direction { get; private set; } = TweenDirection.Forward;

    private bool IsForward => direction == TweenDirection.Forward;

    /// <summary>The object's tween of that class, made when missing, started without delay.</summary>
    public static T Begin<T>(SceneObject obj, float duration)
        where T : Tweener, new()
    {
        T tween = obj.Get<T>() ?? obj.Add<T>();
        tween.duration = duration;
        tween.delay = 0;
        tween.style = TweenStyle.Once;
        tween.ease = TweenEase.Linear;
        tween.curve = null;
        tween.direction = TweenDirection.Forward;
        tween.factor = 0;
        tween.hasStarted = false;
        tween.Enabled = true;
        return tween;
    }

    [TrellisEventHandler]
    public void PlayForward() => Play(TweenDirection.Forward);

    [TrellisEventHandler]
    public void PlayReverse() => Play(TweenDirection.Reverse);

    /// <summary>Back to where it plays from, at once. Neither starts nor stops it.</summary>
    [TrellisEventHandler]
    public void ResetToBeginning() => Reset(IsForward ? 0 : 1);

    /// <summary>To where it plays to, at once. Neither starts nor stops it.</summary>
    [TrellisEventHandler]
    public void ResetToEnd() => Reset(IsForward ? 1 : 0);

    /// <summary>Applies the value at that place of the way.</summary>
    public void Sample(float at, bool isFinished)
    {
        float share = float.Clamp(at, 0, 1);
        OnUpdate(curve is { Keys.Count: > 0 } ? curve.At(share) : Eased(share), isFinished);
    }

    public virtual void SetStartToCurrentValue() { }

    public virtual void SetEndToCurrentValue() { }

    /// <param name="easedFactor">May leave 0 to 1 where the curve does.</param>
    protected abstract void OnUpdate(float easedFactor, bool isFinished);

    /// <summary>What comes after the frame's movements is seen at its beginning, not finished for a frame.</summary>
    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        if (!hasStarted && delay <= 0)
            Sample(factor, false);
        return null;
    }

    protected override void HookFrame()
    {
        float passed = unscaled ? Clock.UnscaledDelta : Clock.Delta;
        if (!hasStarted)
        {
            hasStarted = true;
            wait = delay;
        }
        if (wait > 0)
        {
            wait -= passed;
            if (wait > 0)
                return;
            passed = -wait;
        }
        factor += (int)direction * (duration > 0 ? passed / duration : 1);
        switch (style)
        {
            case TweenStyle.Once when IsForward ? factor >= 1 : factor <= 0:
                Arrive();
                return;
            case TweenStyle.Loop:
                factor -= MathF.Floor(factor);
                break;
            case TweenStyle.PingPong:
                // There and back is one round of length 2.
                float round = (IsForward ? factor : 2 - factor) % 2;
                direction = round <= 1 ? TweenDirection.Forward : TweenDirection.Reverse;
                factor = round <= 1 ? round : 2 - round;
                break;
        }
        Sample(factor, false);
    }

    protected override void HookDisabled()
    {
        hasStarted = false;
        if (keepToAndFromValue_WhenFinished)
            return;
        SetStartToCurrentValue();
        SetEndToCurrentValue();
    }

    private void Play(TweenDirection towards)
    {
        direction = towards;
        Enabled = true;
    }

    private void Reset(float to)
    {
        hasStarted = false;
        factor = to;
        Sample(to, false);
    }

    private void Arrive()
    {
        factor = IsForward ? 1 : 0;
        Sample(factor, true);
        Enabled = false;
        onFinished.Run(this);
    }

    private float Eased(float t) =>
        ease switch
        {
            TweenEase.In => 1 - MathF.Cos(t * MathF.PI / 2),
            TweenEase.Out => MathF.Sin(t * MathF.PI / 2),
            TweenEase.InOut => (1 - MathF.Cos(t * MathF.PI)) / 2,
            TweenEase.BackOut => 1 + (Overshoot + 1) * MathF.Pow(t - 1, 3) + Overshoot * MathF.Pow(t - 1, 2),
            _ => t,
        };
}
