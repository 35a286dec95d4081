/*
 * Shows one number at a time and animates its scale and opacity with curves over `tickTime`.
 * `Init` stores the battle whose pause state `HookFrame` checks, and leaves the display hidden.
 * `ShowInGameCountdown` starts a number by setting `tickTime` to 0, `HookFrame` advances it, and
 * at `Shown` the digits are cleared and the objects hidden. A `tickTime` of `Shown` or more
 * therefore means that nothing is running.
 */
namespace RuneClash.Battle;

/// <summary>Counts the last seconds of the basic time and of the extra time down with large numbers.</summary>
public sealed class InGameCountdown : Component
{
    /// <summary>Seconds that each number is shown.</summary>
    private const float Shown = 1;

    public UINumericLabel? msgLabel;
    public Transform? rootObj;
    public KeyCurve? sizeXAni;
    public KeyCurve? sizeYAni;
    public KeyCurve? sizeZAni;
    public KeyCurve? alphaAni;
    public UIAudioSFX? uiAudioSFX;

    // Colours of the numbers. The index is the number.
    public bool[] numGradient = [];
    public Color[] numColorTop = [];
    public Color[] numColorBottom = [];
    public Color[] numColorTint = [];

    /// <summary>
    /// Widgets below `rootObj` whose opacity `Pose` sets. This is a snapshot, so it must be taken
    /// again whenever the digits change.
    /// </summary>
    private UIWidget[] widgets = [];
    private GameMain? match;
    private float tickTime = Shown;

    public void Init(GameMain? match)
    {
        this.match = match;
        tickTime = Shown;
        msgLabel.OrNone()?.ClearChild();
        widgets = rootObj.OrNone()?.Obj.All<UIWidget>(true).ToArray() ?? [];
        Hide();
    }

    public void ShowInGameCountdown(int number)
    {
        Obj.SetActive(true);
        uiAudioSFX.OrNone()?.PlayCurSFX();
        rootObj.OrNone()?.Obj.SetActive(true);
        tickTime = 0;
        if (msgLabel.IsAlive())
        {
            msgLabel.SetColor(
                At(numGradient, number, false),
                At(numColorTop, number, Color.White),
                At(numColorBottom, number, Color.White),
                At(numColorTint, number, Color.White)
            );
            msgLabel.SetNumber(number, true);
            // The digits are widgets as well, and `SetNumber` may have created new ones.
            widgets = rootObj.OrNone()?.Obj.All<UIWidget>(true).ToArray() ?? widgets;
        }
        // Applies the start of the curves at once. Without this the number would keep the scale
        // left by the previous one until the next frame.
        Pose();
    }

    public void UnShowInGameCountdown()
    {
        tickTime = Shown;
        msgLabel.OrNone()?.ClearChild();
        Hide();
    }

    protected override void HookFrame()
    {
        // A missing match counts like a paused one: `tickTime` stands still and the number keeps
        // its pose.
        if (tickTime >= Shown || match is not { Simulator_.IsUpdatePaused: false })
            return;
        tickTime += Clock.Delta;
        Pose();
        if (tickTime >= Shown)
            UnShowInGameCountdown();
    }

    private void Hide()
    {
        rootObj.OrNone()?.Obj.SetActive(false);
        Obj.SetActive(false);
    }

    private void Pose()
    {
        // An axis without a curve gets the scale 1.
        if (rootObj.IsAlive())
            rootObj.LocalScale = new(sizeXAni?.At(tickTime) ?? 1, sizeYAni?.At(tickTime) ?? 1, sizeZAni?.At(tickTime) ?? 1);
        if (alphaAni == null)
            return;
        float alpha = alphaAni.At(tickTime);
        foreach (UIWidget widget in widgets)
            if (widget.IsAlive())
                widget.alpha = alpha;
    }

    /// <summary>
    /// The arrays may be shorter than the range of numbers. With 10 entries, 9 is the last number
    /// with its own value, and 10 gets `otherwise`.
    /// </summary>
    private static T At<T>(T[] values, int index, T otherwise) => index >= 0 && index < values.Length ? values[index] : otherwise;
}
