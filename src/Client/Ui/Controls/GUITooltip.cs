using K.Utils;

namespace RuneClash.Ui;

/// <summary>A window that closes with the next touch anywhere, on itself too.</summary>
public class GUITooltip : GUIWindowBase
{
    /// <summary>Whoever touches something only to be rid of the words does not mean it.</summary>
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
