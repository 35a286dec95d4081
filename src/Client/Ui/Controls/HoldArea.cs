namespace RuneClash.Ui;

/// <summary>Runs handlers when the player holds its object pressed for some time. The release then doesn't count as a click.</summary>
public sealed class HoldArea : Component, IOnPress
{
    public HandlerList onHold = new();

    public float seconds = 1;

    private UiTouch? touch;

    public void OnPress(bool pressed) => touch = pressed ? UICamera.activeTouch : null;

    protected override void HookFrame()
    {
        // `clicks` is false if the release can't be a click any more, for example because the pointer has left the object.
        if (touch is not { clicks: true } holding || holding.held < seconds)
            return;
        holding.clicks = false;
        touch = null;
        onHold.Run(this);
    }

    protected override void HookDisabled() => touch = null;
}
