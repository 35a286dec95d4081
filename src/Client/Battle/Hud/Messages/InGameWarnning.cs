namespace RuneClash.Battle;

/// <summary>Objects that are shown for some time of the battle.</summary>
public sealed class InGameWarnning : Component
{
    public SceneObject?[] targetObj = [];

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
        tickTime = showTime;
        Show(true);
    }

    public void UnShowInGameWarnning()
    {
        tickTime = 0;
        Show(false);
    }

    protected override void HookFrame()
    {
        if (tickTime > 0 && match is { Simulator_.IsUpdatePaused: false } && (tickTime -= Clock.Delta) <= 0)
            UnShowInGameWarnning();
    }

    private void Show(bool isOn)
    {
        foreach (SceneObject? each in targetObj)
            each.Show(isOn);
    }
}
