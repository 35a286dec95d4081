namespace RuneClash.Ui;

/// <summary>Held for a while its object does something else than touched, and letting go clicks nothing.</summary>
public sealed class HoldArea : Component, IOnPress
{
    public HandlerList onHold = new();

    public float seconds = 1;

    private UiTouch? touch;

    public void OnPress(bool pressed) => touch = pressed ? UICamera.activeTouch : null;

    protected override void HookFrame()
    {
        // whoever drags clicks no more either
        if (touch is not { clicks: true } holding || holding.held < seconds)
            return;
        holding.clicks = false;
        touch = null;
        onHold.Run(this);
    }

    protected override void HookDisabled() => touch = null;
}
