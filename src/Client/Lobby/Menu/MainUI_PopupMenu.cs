using Orvick;

namespace RuneClash.Lobby;

public sealed class GUIWindow_MainUIPopupMenu() : PopupShell("ui/popup/Popup_SubMenu")
{
    public override bool onBack() => CloseSilently();
}

/// <summary>
/// The menu of the lobby, with buttons to other windows. It closes when one of them opens, but stays open behind the list of events and the
/// publisher's notices.
/// </summary>
public sealed class MainUI_PopupMenu : GUIWindowBase
{
    public List<UIBadgeBtn> badgeBtn = [];

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        RefreshBadge();
    }

    /// <summary>The player may have taken a reward in the list of events.</summary>
    public override void onVisible()
    {
        base.onVisible();
        RefreshBadge();
    }

    public void RefreshBadge()
    {
        foreach (UIBadgeBtn button in badgeBtn)
            if (button.IsAlive())
                button.onVisible();
    }

    [TrellisEventHandler]
    public void OnClick_Replay()
    {
        SceneLobby.ShowReplayUI();
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnCardBook()
    {
        SceneLobby.ShowCardBookUI();
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnChallenge()
    {
        MainSystem.GUIMgr.ShowUI<GUIWindow_Challenge>();
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnRanking()
    {
        GUIRankInfo.ServerDataRecvAndShowUI();
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnSetting()
    {
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>();
        CloseWindow(true);
    }

    /// <summary>
    /// Marks all emoticons as seen, so that no badge in the lobby points to them any more. The emoticon window still shows which of them
    /// are new, because `SetCacheOwnAllEmoticonSeen` has stored that.
    /// </summary>
    [TrellisEventHandler]
    public void OnEmoticonUI()
    {
        MainSystem.userData.SetCacheOwnAllEmoticonSeen();
        MainSystem.userData.SetOwnAllEmoticonSeen();
        SceneLobby.ShowEmoticonUI();
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnEvent() => SceneLobby.ShowEventListUI();

    [TrellisEventHandler]
    public void OnNoticeView() => VelmoraSDK.ShowNoticeView_InGame(null);

    [TrellisEventHandler]
    public void OnClick_Friend()
    {
        SceneLobby.ShowFriends();
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnClick_Observer()
    {
        SceneLobby.ShowLumenTV();
        CloseWindow(true);
    }
}
