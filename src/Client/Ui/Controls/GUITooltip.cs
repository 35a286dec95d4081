using K.Utils;

namespace RuneClash.Ui;

/// <summary>
/// A window that closes with the next touch, and when the player turns the wheel, because that can scroll the explained object away.
/// </summary>
public class GUITooltip : GUIWindowBase
{
    /// <summary>
    /// true = the click that closes the tooltip is cancelled and does nothing else. false = the clicked object gets it, too.
    /// </summary>
    protected virtual bool TakesTouch => true;

    public override void onShow(object?[] param) => Listen(true);

    public override void onClose()
    {
        Listen(false);
        base.onClose();
    }

    protected void Listen(bool isOn)
    {
        if (isOn)
        {
            TrellisExtensions.AddClickDelegate(OnClicked, true);
            UICamera.onScroll.Add(CloseAtOnce);
        }
        else
        {
            TrellisExtensions.RemoveClickDelegate(OnClicked, TakesTouch, true);
            UICamera.onScroll.Remove(CloseAtOnce);
        }
    }

    protected virtual void OnClicked(SceneObject? go) => CloseWindow(true);

    /// <summary>Closes the tooltip when the game's window is resized, because the explained object may move then.</summary>
    protected override void Follow(bool isOn)
    {
        if (isOn)
            Display.Resized += CloseAtOnce;
        else
            Display.Resized -= CloseAtOnce;
    }

    private void CloseAtOnce() => CloseWindow(true);
}
