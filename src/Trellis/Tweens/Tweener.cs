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

    /// <summary>Goes a little beyond the end and back.</summary>
    BackOut,
}

public enum TweenDirection
{
    Reverse = -1,
    Forward = 1,
}

/// <summary>
/// Changes a value of its object over time, from a start to an end, or back after <see cref="PlayReverse"/>. Subclasses apply the value in
/// <see cref="OnUpdate"/>, which can be called on objects that were never active.
/// </summary>
public abstract class Tweener : Component
{
    private const float Overshoot = 1.70158f;

    /// <summary>In seconds.</summary>
    public float duration = 1;

    /// <summary>Seconds before the movement starts. They count again each time the tween is enabled.</summary>
    public float delay;

    public TweenStyle style;
    public TweenEase ease;

    /// <summary>Replaces <see cref="ease"/> if it is set. Maps the share of time, from 0 to 1, to the share of the movement.</summary>
    public KeyCurve? curve;

    /// <summary>Whether the tween continues while the game is paused.</summary>
    public bool unscaled = true;

    /// <summary>false: when the tween is disabled, its current value becomes both start and end.</summary>
    public bool keepToAndFromValue_WhenFinished = true;

    /// <summary>
    /// Runs when the tween has finished, in either direction. This happens only with <see cref="TweenStyle.Once"/>. Never runs within the
    /// call that starts the tween, so handlers can be added after it.
    /// </summary>
    public HandlerList onFinished = new();

    private bool hasStarted;
    private float wait;

    /// <summary>0 at the start value and 1 at the end value, in both directions.</summary>
    public float factor { get; set; }

    public TweenDirection direction { get; private set; } = TweenDirection.Forward;

    private bool IsForward => direction == TweenDirection.Forward;

    /// <summary>Starts the object's tween of this class without delay. Creates it if necessary.</summary>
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

    /// <summary>Applies the value at which a movement in the current direction begins. Doesn't start or stop the tween.</summary>
    [TrellisEventHandler]
    public void ResetToBeginning() => Reset(IsForward ? 0 : 1);

    /// <summary>Applies the value at which a movement in the current direction ends. Doesn't start or stop the tween.</summary>
    [TrellisEventHandler]
    public void ResetToEnd() => Reset(IsForward ? 1 : 0);

    /// <summary>Applies the value that belongs to a share of the time from 0 to 1.</summary>
    public void Sample(float at, bool isFinished)
    {
        float share = float.Clamp(at, 0, 1);
        OnUpdate(curve is { Keys.Count: > 0 } ? curve.At(share) : Eased(share), isFinished);
    }

    public virtual void SetStartToCurrentValue() { }

    public virtual void SetEndToCurrentValue() { }

    /// <param name="easedFactor">
    /// 0 at the start value and 1 at the end value. Can be above 1 with <see cref="TweenEase.BackOut"/>, and above 1 or below 0 with a
    /// <see cref="curve"/>.
    /// </param>
    protected abstract void OnUpdate(float easedFactor, bool isFinished);

    /// <summary>
    /// Applies the first value at once if there is no delay. Without this, a tween that is created late in a frame would have no effect in
    /// that frame.
    /// </summary>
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
                // The way to the end and back has a length of 2.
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
