namespace RuneClash.Ui;

/// <summary>Runs handlers when the player holds its object pressed for some time. The release then clicks nothing.</summary>
public sealed class HoldArea : Component, IOnPress
{
    public HandlerList onHold = new();

    public float seconds = 1;

    private UiTouch? touch;

    public void OnPress(bool pressed) => touch = pressed ? UICamera.activeTouch : null;

    protected override void HookFrame()
    {
        // `clicks` is false when the player is dragging instead of holding.
        if (touch is not { clicks: true } holding || holding.held < seconds)
            return;
        holding.clicks = false;
        touch = null;
        onHold.Run(this);
    }

    protected override void HookDisabled() => touch = null;
}
