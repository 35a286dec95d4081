using K.Utils;

namespace RuneClash.Ui;

/// <summary>A window that closes with the next touch, wherever that is.</summary>
public class GUITooltip : GUIWindowBase
{
    /// <summary>Whether the closing touch has no other effect, because the player only wants to close the tooltip.</summary>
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
            TrellisExtensions.AddClickDelegate(OnClicked, true);
        else
            TrellisExtensions.RemoveClickDelegate(OnClicked, TakesTouch, true);
    }

    protected virtual void OnClicked(SceneObject? go) => CloseWindow(true);
}
