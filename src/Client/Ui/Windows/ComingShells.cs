namespace RuneClash.Ui;

// Shells of windows that are still to come. Each goes to its view when that is built.

public sealed class GUIWindow_AccountConnectChannel : PopupShell
{
    public GUIWindow_AccountConnectChannel() : base("ui/popup/popup_AccountConnect") => m_OutsideClose = false;
}

public sealed class GUIWindow_SelectAccount : PopupShell
{
    public GUIWindow_SelectAccount() : base("ui/popup/popup_selectaccount") => m_OutsideClose = false;
}

public sealed class GUIWindow_PopupReplaySearchOption() : PopupShell("ui/popup/popup_replay_search_option")
{
    public override bool onBack() => CloseSilently();
}

public sealed class GUIWindow_PopupFullscreenVideo() : PopupShell("ui/popup/PopupFullscreenVideo");

public sealed class GUIWindow_PopupTutorialHRInfo() : PopupShell("ui/popup/PopupTutorialHRInfo");
