namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSetting() : PopupShell("ui/popup/popup_option")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>The settings of this computer, the player's account, and links to help.</summary>
public sealed class PopupSetting : GUIWindowBase
{
    /// <summary>The pages, in the order of <see cref="toggleTab"/>.</summary>
    public SceneObject[] views = [];
    public Toggle[] toggleTab = [];

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        // on the title screen, open the page of the account
        toggleTab[MainSystem.CurScene == SceneEnum.Title ? 1 : 0].Set(true, true);
    }

    /// <summary>Saves the settings at once, because the game may crash before the next change of the scene saves them.</summary>
    public override void onClose()
    {
        base.onClose();
        Store.Save();
    }

    [TrellisEventHandler]
    public void OnToggleChanged_Tab()
    {
        for (int i = 0; i < views.Length; i++)
            views[i].SetActive(toggleTab[i].value);
    }
}
