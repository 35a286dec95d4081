using Gantry;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>What the player sets on this machine, and where he finds help.</summary>
public sealed class PopupSetting : GUIWindowBase
{
    /// <summary>One for each tab.</summary>
    public SceneObject[] views = [];
    public Toggle[] toggleTab = [];

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        toggleTab[0].Set(true, true);
    }

    [TrellisEventHandler]
    public void OnToggleChanged_Tab()
    {
        for (int i = 0; i < views.Length; i++)
            views[i].SetActive(toggleTab[i].value);
    }
}
