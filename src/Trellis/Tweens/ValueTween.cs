namespace Trellis;

/// <summary>A tween between two authored values of one kind.</summary>
public abstract class ValueTween<T> : Tweener
    where T : struct
{
    public T from;
    public T to;

    /// <summary>What the object shows now.</summary>
    public abstract T value { get; set; }

    public override void SetStartToCurrentValue() => from = value;

    public override void SetEndToCurrentValue() => to = value;

    protected abstract T Mix(float share);

    protected override void OnUpdate(float easedFactor, bool isFinished) => value = Mix(easedFactor);

    /// <summary>From what is shown now. When the tween takes no time, the end stands at once and nobody is told.</summary>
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
