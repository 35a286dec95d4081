namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSetting() : PopupShell("ui/popup/popup_option")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>What the player sets on this machine, and where he finds help.</summary>
public sealed class PopupSetting : GUIWindowBase
{
    /// <summary>One for each tab.</summary>
    public SceneObject[] views = [];
    public Toggle[] toggleTab = [];

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        // before the sign-in one looks after the account
        toggleTab[MainSystem.CurScene == SceneEnum.Title ? 1 : 0].Set(true, true);
    }

    /// <summary>Whatever may end the game before the next scene, what the player has set stays so.</summary>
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
