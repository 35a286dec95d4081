namespace Trellis;

/// <summary>A tween between two values that layouts can set.</summary>
public abstract class ValueTween<T> : Tweener
    where T : struct
{
    public T from;
    public T to;

    /// <summary>The current value of the object.</summary>
    public abstract T value { get; set; }

    public override void SetStartToCurrentValue() => from = value;

    public override void SetEndToCurrentValue() => to = value;

    protected abstract T Mix(float share);

    protected override void OnUpdate(float easedFactor, bool isFinished) => value = Mix(easedFactor);

    /// <summary>
    /// Starts from the current value. With a duration of 0, the end is applied at once and <see cref="Tweener.onFinished"/> doesn't run.
    /// </summary>
    protected void LeadTo(T end)
    {
        from = value;
        to = end;
        if (duration > 0)
            return;
        factor = 1;
        Sample(1, true);
        Enabled = false;
    }
}
