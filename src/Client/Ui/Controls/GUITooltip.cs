using Gantry;
using K.Utils;

namespace RuneClash.Ui;

/// <summary>A window that closes with the next touch anywhere, on itself too.</summary>
public class GUITooltip : GUIWindowBase
{
    public override void onShow(object?[] param) => TrellisExtensions.AddClickDelegate(OnClicked, true);

    public override void onClose()
    {
        TrellisExtensions.RemoveClickDelegate(OnClicked, false, true);
        base.onClose();
    }

    private void OnClicked(SceneObject? go) => CloseWindow(true);
}
