/*
 * Joins the lobby's windows to the player's data. Install hands one shared object to the top bar
 * and the content locks, which then ask it for amounts, shops and locks, and subscribes handlers
 * to the player's news. Most handlers refresh a window only if it is shown; battles go through
 * TellBattle, which either tells the main window or stores a notice in the user data.
 */
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Connects the lobby with the player's data, and with news for him, such as invitations and battles of friends.</summary>
internal sealed class LobbyPlayer : IGoodsOfPlayer, IContentLocks
{
    private static LobbyPlayer? instance;

    /// <summary>Connects everything once. Further calls do nothing.</summary>
    public static void Install()
    {
        // The field also records that the handlers are attached. Without this check a second call
        // would subscribe them again, and each piece of news would be handled twice.
        if (instance != null)
            return;
        instance = new();
        UITopBar.Goods = instance;
        Ui.ContentLock.Locks = instance;
        PlayerNews news = MainSystem.userData.News;
        news.Goods += MainSystem.RefreshTopbar;
        news.Badges += RefreshBadges;
        news.Friends += RefreshBadges;
        news.PlayerIcon += static () =>
        {
            OutGameUserInfoUI_Popup.TakePlayerIcon();
            MainUI.Shown?.TierImageRefesh();
        };
        news.TeamLeft += ShowTeam;
        news.TeamMembers += static () =>
        {
            // the team window asks the server itself
            if (GUITeam.Shown == null && MainSystem.userData.PlayerTeam is { } team)
                Server.Refresh<K.HTTP.TeamInfoResponse>(new K.HTTP.TeamInfoRequest(team.tag), static _ => ShowTeam());
        };
        news.NewRankSeason += static () =>
        {
            // The new season is told only while the main window is on top. Otherwise this handler
            // does nothing and stores nothing for later.
            if (MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
                MainUI.TellNewRankSeason();
        };
        news.Events += static () =>
        {
            EventFinishNotifier.GetInstance().Follow();
            MainUI.Shown?.RefreshEvent();
        };
        // Also called once here, so that following doesn't have to wait for the first `Events`
        // news.
        EventFinishNotifier.GetInstance().Follow();
        NativePluginCallback.Instance.TeamInvited += static (tag, token) => GUITeam_Info.Open(tag, token: token);
        news.Quest += static (gain, slotNo) =>
        {
            if (K.Utils.ContentLock.IsOpen(K.Logic.eContentLockType.LumenPass))
                NoticeManager.Instance.Add<Notice_Toast>().SetData_QuestType(gain, slotNo, enumNoticePriority.Toast);
        };
        TcpUserInfoManager.Instance.onUpdateTcpUserInfo += TellBattle;
        ToastFriendlyMatch.Invitations = FriendlyMatchManager.Instance;
        news.Invited += Notice_FriendlyMatch.AddIfLeft;
        FriendlyMatchManager.Instance.Accepted += MainUI.FightFriend;
        news.DeckWanted += SceneLobby.ShowDeckEditorUI;
        news.MailWanted += static () => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>();
    }

    private static void RefreshBadges()
    {
        MainUI.Shown?.BadgeBtnRefresh();
        // The order matters: `GUIMgr` is asked only once the main system was created, and the menu
        // is fetched only after IsShow has confirmed it, on which the `!` relies.
        if (MainSystem.wasCreated && MainSystem.GUIMgr.IsShow<GUIWindow_MainUIPopupMenu>())
            MainSystem.GUIMgr.GetUI<GUIWindow_MainUIPopupMenu>()!.GetUI<MainUI_PopupMenu>()?.RefreshBadge();
    }

    private static void ShowTeam()
    {
        MainUI.Shown?.ShowTeamName();
        RefreshBadges();
    }

    /// <summary>
    /// Announces battles of friends and team members that the player can watch, except while Lumen TV is open. If the main window of the
    /// lobby is not visible, the notice is stored for the player's return.
    /// </summary>
    private static void TellBattle(TcpUserInfo info)
    {
        UserData user = MainSystem.userData;
        if (
            !MainSystem.wasCreated
            || GameConfigForGantry.isFristLoginMainUI
            || info.Ingame_ is not { } battle
            || !Prefs.GetBool("_option_observeNotice", true)
        )
            return;
        bool hasBegun = info.IsPlayingGame;
        // A running battle is news if it can be observed. Without one, only the unsetIngame
        // command counts, so other updates of a player who isn't fighting are dropped. The check
        // above also requires `Ingame_` for the end of a battle.
        bool isNews = hasBegun ? info.CanObserve() : info.CheckCmd(TcpUserInfo.IngameState.unsetIngame);
        if (!isNews)
            return;
        // The nick from the team is preferred to the one from the friend list, and a player in
        // neither is ignored. Lumen TV holds back only beginnings: an end has to pass, or its
        // notice would stay.
        if (
            (user.GetTeamMember(info.uid)?.nick ?? user.FindFriend(info.uid)?.nick) is not { } name
            || (hasBegun && MainSystem.GUIMgr.IsShow<GUIWindow_LumenTV>())
        )
            return;
        // The notice of an ended battle may be in either place. If it was stored while the main
        // window was missing and the window has opened since, clearing only the window would leave
        // the stored one, so both are cleared.
        if (!hasBegun)
        {
            MainUI.Shown?.ForgetBattle(info.uid);
            user.RemoveLumenTvNoticeData(info.uid);
        }
        else if (MainUI.Shown is { } lobby)
        {
            lobby.TellBattle(
                new()
                {
                    uid = info.uid,
                    name = name,
                    timeStamp = battle.timestamp,
                }
            );
        }
        else
        {
            user.SetLumenTvNoticeData(info.uid, name, battle.timestamp);
        }
    }

    /// <summary>Gold in a box that is still closed on the screen isn't counted yet.</summary>
    public int CountOf(int itemCode) =>
        MainSystem.userData.GetItemCount(itemCode, 0) - (itemCode == UserData.GoldItemId ? GoldUnderLid.Amount : 0);

    /// <summary>
    /// `complete` is handed on to the shop or the popup. If the shop is locked, the player is told
    /// so and `complete` is dropped, so a caller can't count on it running. Each category except
    /// Gold leads to the gems.
    /// </summary>
    public void OpenShop(UITopBar.TopbarCategory category, UITopBar.TopbarOpenType openType, Action? complete)
    {
        CATEGORY_TYPE type = category == UITopBar.TopbarCategory.Gold ? CATEGORY_TYPE.GOLD_PACKGE : CATEGORY_TYPE.GEM;
        if (!K.Utils.ContentLock.IsOpen(K.Logic.eContentLockType.Shop))
            SceneLobby.TellLocked(K.Logic.eContentLockType.Shop);
        else if (openType == UITopBar.TopbarOpenType.Shop)
            SceneLobby.ShowShopUI_Goods(type, complete);
        else
            PopupShopCategory.Open(type, complete);
    }

    public bool IsOpen(int id) => K.Utils.ContentLock.IsOpen(DB_OutGame.Instance.FindContentLockProperty(id), -1, -1, -1);

    /// <summary>
    /// Gives null for an id without a row in the table, as well as for a row without a text.
    /// </summary>
    public string? WarningOf(int id) => DB_OutGame.Instance.FindContentLockProperty(id)?.WARNING_TEXT;
}
