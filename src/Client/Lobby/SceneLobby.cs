using System.Collections;
using K.ChatPackets;
using K.HTTP;
using K.Shop;

namespace RuneClash.Lobby;

/// <summary>
/// The scene between battles. It contains nothing itself, but opens the main window of the lobby, and shows notices one by one.
/// </summary>
public class SceneLobby : SceneBase
{
    private static SceneLobby? instance;

    /// <summary>The arguments of the last call of <see cref="ShowUserInfoUI"/>, which are needed when the server has answered.</summary>
    private static (OutGameUserInfoUI_Popup.UserInfoUIWindows Page, Action? CloseAct, Func<int>? DataCount) profileWay;

    public readonly LobbyHeraldManager heraldManager = new();

    public static SceneLobby? Instance => instance.OrNone();

    /// <summary>Shows the figures of Heralds in the windows of the lobby. null outside of the lobby.</summary>
    public static LobbyHeraldManager? HRManager => MainSystem.SceneBase_ is SceneLobby lobby ? lobby.heraldManager : null;

    public override bool useOutGameBackground => true;

    public static void ShowMainUI() => MainSystem.GUIMgr.ShowUI<GUIWindow_MainUI>();

    /// <summary>Tells the player how he can unlock that feature.</summary>
    public static void TellLocked(eContentLockType type)
    {
        if (DB_OutGame.Instance.FindContentLockPropertyByType(type) is { } row)
            MainSystem.ShowCenterToast(StringTable.Get(row.WARNING_TEXT));
    }

    public static void ShowDeckEditorUI() => MainSystem.GUIMgr.ShowUI<GUIWindow_DeckEditor>();

    public static void ShowCardBookUI() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_CardBook>(static window => window.GetUI<CardBookUI>()?.Begin(CardBookUIType.Book));

    /// <summary>Opens the window in which the player can use a card, for example upgrade it. Heralds have a window of their own.</summary>
    /// <param name="prevUI">Decides what the player can do in the window.</param>
    public static void ShowCardInfoDetail(OutGameCardData card, enumPrevUIType prevUI, CardInfo_Detail.CardInfo_ShopData? offer = null)
    {
        if (card.CardType == enumCardType.HERALD)
            ShowHerald(card, prevUI, null);
        else
            MainSystem.GUIMgr.ShowUI<GUIWindow_Cardinfo_Detail>(window =>
            {
                window.GetUI<CardInfo_Detail>()?.SetData(card, prevUI);
                window.GetUI<CardInfo_Detail>()?.SetData_Shop(offer);
            });
    }

    /// <summary>
    /// Opens the window that describes a card. If <paramref name="level"/> is 0, shows the player's own level of the card.
    /// </summary>
    /// <param name="choose">
    /// Runs when the player selects the card. Its argument closes the window. null if there is nothing to select.
    /// </param>
    public static void ShowCardInfoSimple(
        CardProperty? card,
        Action<Action>? choose = null,
        int level = 0,
        int rank = -1,
        enumPrevUIType from = enumPrevUIType.reward
    )
    {
        if (card == null)
            return;
        if (choose != null)
            from = enumPrevUIType.select;
        if (card.CARD_TYPE == enumCardType.HERALD)
        {
            // a skin has a row of its own in the card table, so find the Herald to whom it belongs
            ShowHRUpgradeInfoUI(card.CARD_BASE_ID, DB.Instance.FindSkinIDByCardId(card.CARD_ID), from, level, null, choose);
            return;
        }
        OutGameCardData data = OutGameCardDatas.Of(card.CARD_ID);
        if (level > 0)
            data.level = level;
        MainSystem.GUIMgr.ShowUI<GUIWindow_Cardinfo_Simple>(window => window.GetUI<CardInfo_Simple>()?.SetData(data, from, rank, choose));
    }

    /// <summary>Shows a Herald of the player in his current skin.</summary>
    public static void ShowOwnHerald(CardProperty? herald)
    {
        if (herald != null)
            ShowHRUpgradeInfoUI(herald.CARD_ID, MainSystem.userData.GetSkinId(herald.CARD_ID), enumPrevUIType.reward);
    }

    /// <summary>Shows a Herald in one of his skins. If <paramref name="level"/> is 0, shows the player's own level of the Herald.</summary>
    /// <param name="offer">The product of the shop that contains the Herald or the skin, or null.</param>
    public static void ShowHRUpgradeInfoUI(
        int herald,
        int skin,
        enumPrevUIType prevUI,
        int level = 0,
        ShopDataBase? offer = null,
        Action<Action>? choose = null
    )
    {
        OutGameCardData data = OutGameCardDatas.Of(herald);
        if (level > 0)
            data.level = level;
        data.SetSkinId(skin);
        data.Init_SkinEffect();
        ShowHerald(data, prevUI, choose, offer);
    }

    private static void ShowHerald(OutGameCardData herald, enumPrevUIType prevUI, Action<Action>? choose, ShopDataBase? offer = null) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_Cardinfo_HR>(window =>
        {
            window.GetUI<CardInfo_HR>()?.SetData(herald, prevUI, -1, choose);
            window.GetUI<CardInfo_HR>()?.SetShopData(offer);
        });

    public static void ShowSelectTicket(long mailSn, int selectTicketId, Action? closeFunc) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSelectRewardList>(window =>
            window.GetUI<PopupSelectRewardList>()?.SetData(mailSn, selectTicketId, closeFunc)
        );

    /// <summary>Opens the first ticket in the player's mailbox. With a ticket he can choose a reward.</summary>
    /// <returns>false if there is none. `closeFunc` doesn't run then.</returns>
    public static bool CheckSelectTicket(Action? closeFunc)
    {
        if (MainSystem.userData.GetFirstSelectTicket() is not { } ticket)
            return false;
        ShowSelectTicket(ticket.sn, ticket.rewardId, closeFunc);
        return true;
    }

    public static void ShowEventListUI() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupEventList>(static window => window.GetUI<PopupEventList>()?.Refresh());

    /// <summary>
    /// Asks the server for the profile of a player, and opens it. If there are several requests, the last one decides which page is opened.
    /// </summary>
    public static void ShowUserInfoUI(
        long uid,
        OutGameUserInfoUI_Popup.UserInfoUIWindows defaultWindow,
        Action? duplicateCloseAct = null,
        Func<int>? duplicateWindowDataCount = null
    )
    {
        profileWay = (defaultWindow, duplicateCloseAct, duplicateWindowDataCount);
        MainSystem.HttpClient?.send<UserInfoResponse>(
            new UserInfoRequest(uid),
            static reply =>
            {
                if (reply.fuser == null)
                    MainSystem.ShowCenterToast(StringTable.Get("TXT_PROFILE_UNKNOWN"));
                // a battle may have begun before the server answered
                else if (Instance != null)
                    MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(window =>
                        window.GetUI<OutGameUserInfoUI_Popup>()?.Begin(reply, profileWay.Page, profileWay.CloseAct, profileWay.DataCount)
                    );
                return true;
            },
            static _ => { },
            canCancelWhenFail: true,
            showIndicator: true
        );
    }

    public static void ShowFriends() => ShowUserInfoUI(MainSystem.userId, OutGameUserInfoUI_Popup.UserInfoUIWindows.Friend);

    public static void ShowTeamInfo(string tag, Action? closeAct = null, Func<int>? previousDataCountFunc = null) =>
        GUITeam_Info.Open(tag, closeAct, previousDataCountFunc);

    public static void ShowReplayUI() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_Replay>(static window => window.GetUI<SceneReplayList>()?.Refresh());

    public static void ShowEmoticonUI() => MainSystem.GUIMgr.ShowUI<GUIWindow_EmoticonUI>();

    public static void ShowLumenTV() => MainSystem.GUIMgr.ShowUI<GUIWindow_LumenTV>();

    /// <summary>Joins a battle of other players as a spectator.</summary>
    public static void ConnectToGame_ByObserve(UserData.enumPrevUIType observePrevUI, UserIngameStatus ingame, Action? onConnectFail) =>
        MainSystem.HttpClient?.send<GameObserveStartResponse>(
            new GameObserveStartRequest(),
            _ =>
            {
                MainSystem.ConnectToGame_ByObserve(observePrevUI, ingame, onConnectFail);
                return true;
            },
            _ => onConnectFail?.Invoke()
        );

    /// <param name="rewardType">The kind of reward that the player wants to see in the pass.</param>
    public static void ShowLumenPassUI(
        LumenPassWindowOpenType openType = LumenPassWindowOpenType.None,
        REWARD_TYPE rewardType = REWARD_TYPE.NONE,
        int rewardValue = 0
    )
    {
        if (MainSystem.Manifest_.content.lumen_pass)
            MainSystem.GUIMgr.ShowUI<GUIWindow_LumenPass>(window =>
                window.GetUI<LumenPassWindow>()?.Refresh(openType, rewardType, rewardValue)
            );
    }

    /// <param name="closeFunc">Runs when the player leaves the shop.</param>
    public static void ShowShopUI(Action? closeFunc = null) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_Shop>(window => window.GetUI<ShopUI>()?.closeFunc = closeFunc);

    /// <summary>Opens the shop in the tab with that kind of goods.</summary>
    /// <param name="shopItem">The product that the player wants to see, or 0.</param>
    public static void ShowShopUI_Goods(CATEGORY_TYPE category, Action? closeFunc = null, int shopItem = 0) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_Shop>(window =>
        {
            if (window.GetUI<ShopUI>() is not { } shop)
                return;
            shop.closeFunc = closeFunc;
            shop.SetTab(category);
            shop.Seek(shopItem);
        });

    /// <summary>Opens the shop at that product. If there is no such product, only `closeFunc` runs.</summary>
    public static void ShowShopUI_Goods(int shopItem, Action? closeFunc = null)
    {
        if (ShopManager.Instance.GetShopPackageList(shopItem) is { } product)
            ShowShopUI_Goods(product.categoryType, closeFunc, shopItem);
        else
            closeFunc?.Invoke();
    }

    public static void InitAndShowHR(
        string modelName,
        Transform? parent,
        DragRotateCollider? dragRotateCollider,
        Action<UIObjComponent>? onComplete
    ) => HRManager?.InitAndShow(modelName, parent, dragRotateCollider, onComplete);

    public static void ShowHRObjectShow(Transform? parent) => HRManager?.Show(parent);

    public static void HideHRObject(Transform? parent) => HRManager?.Hide(parent);

    public static bool IsLobbyHRInstantiated(Transform? parent) => HRManager?.IsLobbyHRInstantiated(parent) == true;

    public static bool IsLobbyHRInstantiatedThis(Transform? parent, string modelName) =>
        HRManager?.IsLobbyHRInstantiatedThis(parent, modelName) == true;

    public static LobbyHRAniPlayer? GetLobbyHRAniPlayer(Transform? parent) => HRManager?.GetLobbyHRAniPlayer(parent);

    /// <summary>Removes the figures of Heralds, and notices that would be out of date in the next lobby.</summary>
    public override void OnClear(bool isDestroy)
    {
        heraldManager.Clear();
        // these notices belong to buttons of this lobby, and the next lobby creates its own
        NoticeManager.Instance.RemoveAllByType(enumNoticeType.ContentLock_Produce);
        NoticeManager.Instance.Leave();
        FriendlyMatchManager.PostProcess_GoToGameScene();
        foreach (
            enumNoticeType type in (enumNoticeType[])[enumNoticeType.Toast, enumNoticeType.Toast_FriendlyMatch, enumNoticeType.Toast_Quest]
        )
            NoticeManager.Instance.RemoveAllByType(type);
    }

    protected override void HookCreated()
    {
        base.HookCreated();
        instance = this;
        heraldManager.Init(this);
        LobbyPlayer.Install();
        MainSystem.GUIMgr.ShowMainWindow = ShowMainUI;
        // zoom the camera out, because it zoomed in when the last search for an opponent began
        MainSystem.SetUiObjCameraTween(true, true);
        if (MainSystem.IsFadeInLoadingType())
            MainSystem.GUIMgr.CoverAtOnce();
        if (MainSystem.MainUINotLoad)
            MainSystem.MainUINotLoad = false;
        else
            ShowMainUI();
        MainSystem.GUIMgr.Preload();
    }

    protected override IEnumerator HookFirstRun()
    {
        yield return base.HookFirstRun();
        TalkSystem.Instance.StartCheckNetworkConnection();
        MainSystem.TakeLink();
        MainSystem.LogManager.SendLog_Funnel(6, 0);
        if (TcpUserInfoManager.Instance.FindUserInfo(MainSystem.userId) is { state: TcpUserInfo.State.PlayingGame })
            TalkSystem.Instance.SendChatMsgToAll(K.ChatPackets.CmdNo.TEAM_CHAT, ChatMsgCommander.MsgOnline());
        MainSystem.StartDropFrameRate();
    }

    protected override void HookFrame()
    {
        base.HookFrame();
        NoticeManager.Instance.OnUpdate();
    }

    protected override void HookDestroyed()
    {
        base.HookDestroyed();
        if (instance != this)
            return;
        instance = null;
        if (MainSystem.wasCreated)
            MainSystem.GUIMgr.ShowMainWindow = null;
    }
}
