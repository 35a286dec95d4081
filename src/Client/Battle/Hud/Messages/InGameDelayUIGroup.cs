/*
 * Runs a cycle of phases: Show raises the opacity over `produceTime`, Wait holds it for
 * `hideDelayTime`, Hide lowers it, and HideDone leaves the objects switched off. `Show()` starts
 * the cycle, and `HookFrame` moves it on by unscaled time, at most one phase per frame. Both fades
 * share `produceTick`, which runs up in Show and down in Hide. With the default values a cycle
 * takes about 5 seconds.
 */
namespace RuneClash.Battle;

/// <summary>Fades objects in, shows them for a while and fades them out again. The speed of the game doesn't matter.</summary>
public sealed class InGameDelayUIGroup : Component
{
    public enum PhaseProduce
    {
        Show = 0,
        Wait = 1,
        Hide = 2,
        HideDone = 3,
    }

    public List<SceneObject> uigroupObj = [];
    public List<UIWidget> uigroupWidget = [];
    public float hideDelayTime = 3;
    public float produceTime = 1;

    /// <summary>While true, the objects stay as they are.</summary>
    public bool isPause;

    private float hideDelayTick;
    private float produceTick;

    public PhaseProduce phase { get; private set; } = PhaseProduce.HideDone;

    /// <summary>Fades the objects in. If they are already shown, their waiting time starts again.</summary>
    public void Show()
    {
        if (phase == PhaseProduce.Wait)
            hideDelayTick = hideDelayTime;
        // A fade-in under way isn't restarted. A call during Hide gets past this check, so the
        // fade begins again from opacity 0, not from the current value.
        if (phase is PhaseProduce.Show or PhaseProduce.Wait)
            return;
        isPause = false;
        SetActive(true);
        phase = PhaseProduce.Show;
        produceTick = 0;
        SetAlpha(0);
    }

    /// <summary>
    /// Can also end the cycle early from any phase. `HookFrame` has no case for HideDone, so
    /// nothing moves until the next `Show()`.
    /// </summary>
    public void HideDone()
    {
        SetActive(false);
        phase = PhaseProduce.HideDone;
    }

    public void SetAlpha(float ratio)
    {
        foreach (UIWidget widget in uigroupWidget)
            if (widget.IsAlive())
                widget.alpha = ratio;
    }

    protected override void HookFrame()
    {
        if (isPause)
            return;
        float passed = Clock.UnscaledDelta;
        switch (phase)
        {
            case PhaseProduce.Show:
                produceTick = MathF.Min(produceTick + passed, produceTime);
                SetAlpha(Ratio);
                if (produceTick < produceTime)
                    return;
                hideDelayTick = hideDelayTime;
                phase = PhaseProduce.Wait;
                break;
            case PhaseProduce.Wait:
                hideDelayTick -= passed;
                if (hideDelayTick > 0)
                    return;
                phase = PhaseProduce.Hide;
                // The fade-out counts down from the full time, so `Ratio` starts at 1 and falls to
                // 0.
                produceTick = produceTime;
                break;
            case PhaseProduce.Hide:
                produceTick = MathF.Max(produceTick - passed, 0);
                SetAlpha(Ratio);
                if (produceTick <= 0)
                    HideDone();
                break;
        }
    }

    /// <summary>
    /// With a `produceTime` of 2 and a `produceTick` of 0.5 the opacity is 0.25. A `produceTime` of
    /// 0 gives 1 instead of dividing by zero, so the objects appear and vanish without a fade.
    /// </summary>
    private float Ratio => produceTime > 0 ? produceTick / produceTime : 1;

    private void SetActive(bool isOn)
    {
        foreach (SceneObject each in uigroupObj)
            each.Show(isOn);
    }
}
