namespace RuneClash.Battle;

/// <summary>Warns the player for a moment after his towers have lost health.</summary>
public sealed class InGameWarnning : Component
{
    /// <summary>
    /// Seconds in which the warning fades out. If it vanished at once, it would flicker while a tower is hit again and again.
    /// </summary>
    private const float FadeTime = 0.5f;

    public SceneObject?[] targetObj = [];

    /// <summary>Parent of the objects in <see cref="targetObj"/>. Its alpha fades them out together.</summary>
    public UIWidget? whole;

    private GameMain? match;
    private float tickTime;

    public void Init(GameMain? match)
    {
        this.match = match;
        UnShowInGameWarnning();
    }

    /// <param name="useAlphaAni">Not used.</param>
    public void ShowInGameWarnning(float showTime, KeyCurve? useAlphaAni)
    {
        tickTime = showTime + FadeTime;
        Show(true);
    }

    public void UnShowInGameWarnning()
    {
        tickTime = 0;
        Show(false);
    }

    protected override void HookFrame()
    {
        if (tickTime <= 0)
            return;
        // The end of a training also pauses the battle. The warning still has to fade out.
        if (match is { IsGameOver: true })
            tickTime = MathF.Min(tickTime, FadeTime);
        else if (match is not { Simulator_.IsUpdatePaused: false })
            return;
        tickTime -= Clock.Delta;
        whole.OrNone()?.alpha = Math.Clamp(tickTime / FadeTime, 0, 1);
        if (tickTime <= 0)
            UnShowInGameWarnning();
    }

    private void Show(bool isOn)
    {
        whole.OrNone()?.alpha = 1;
        foreach (SceneObject? each in targetObj)
            each.Show(isOn);
    }
}
