using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>Page for friendly matches between members. The player chooses a deck, then requests a match or accepts a request.</summary>
public sealed class GUITeam_FriendlyMatch : Component
{
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_NoList;

    /// <summary>The Herald of the chosen deck, in the layout `ui/common/card`.</summary>
    public SceneObject? m_HrCard;

    public UISprite? Spr_HrColorMark;
    public UILabel? Label_HrName;

    /// <summary>Buttons of decks 1 to 5.</summary>
    public Toggle?[] m_DeckBtns = [];

    /// <summary>Cover the buttons of decks that are still locked.</summary>
    public SceneObject?[] m_DeckDisableBtns = [];

    public SceneObject? Obj_RequestBtn;
    public GrayButtonController? Obj_CancelBtn;

    private List<TEAMCHAT> offers = [];

    /// <summary>The player's current deck when this page was last in front.</summary>
    private int current;

    private static UserData User => MainSystem.userData;

    private static TeamChatManager Chat => TeamChatManager.Instance;

    private static NetworkClientForMatch Match => MainSystem.NetClientForMatch_;

    private static CardProperty? Herald =>
        User.GetSimpleDeckByDeckNo(FriendlyMatchManager.SelectedDeckNo) is { } deck ? DB.Instance.FindCardProperty(deck.hrId) : null;

    /// <summary>
    /// Asks whether to cancel the search for an opponent. Does nothing once an opponent is found, because that can't be cancelled.
    /// </summary>
    public static void OnPopup_CancelFriendlyMatch()
    {
        if (User.gameRoom.gameId == -1)
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.Get("TEAM_POPUP_FRIENDLY_MATCH_REQUEST_CANCEL_DESC"),
                static () => Match.DisconnectToMatchServer(false),
                null,
                StringTable.Get("TEAM_POPUP_FRIENDLY_MATCH_REQUEST_TITLE")
            );
    }

    /// <summary>Tells the server the chosen deck and connects to the match server.</summary>
    internal static void Begin(Action connected)
    {
        TeamHelper.isMatching = true;
        GUITeam.Shown?.RefreshMatches();
        Match.ConnectGameStart(
            GAME_TYPE.pvp,
            DB.Instance.ConfigData.GAME_MODE,
            FriendlyMatchManager.SelectedDeckNo,
            () => Match.Connect(connected)
        );
    }

    public void Begin()
    {
        TakeCurrentDeck();
        Fill(GUIScrollViewScrollType.Top);
        RefreshUI();
        Chat.AddRefreshUI(RecvChatData, enumChatContainer.FriendlyMatch);
        Chat.AddHistoryRefreshUI(BeginForHistory, enumChatContainer.FriendlyMatch);
    }

    /// <summary>Updates the decks. If the player has selected another one in a window above, it is chosen here, too.</summary>
    public void OnVisible()
    {
        if (current != User.CurrentDeckIndex)
            TakeCurrentDeck();
        RefreshUI();
    }

    /// <summary>Ends the page. A search for an opponent goes on.</summary>
    public void End()
    {
        Chat.RemoveRefreshUI(RecvChatData, enumChatContainer.FriendlyMatch);
        Chat.RemoveHistoryRefreshUI(BeginForHistory, enumChatContainer.FriendlyMatch);
        Chat.Send_ReadChatRoom(enumChatContainer.FriendlyMatch);
    }

    public void RefreshUI()
    {
        RefreshMyDeck();
        for (int i = 0; i < m_DeckBtns.Length; i++)
        {
            bool isOpen = K.Utils.ContentLock.IsOpenByDeckSlot(i);
            m_DeckBtns[i].OrNone()?.Set(isOpen && i == FriendlyMatchManager.SelectedDeckNo, false);
            // the deck can't be changed while the player waits for an opponent
            m_DeckBtns[i]
                .OrNone()
                ?.Obj.Get<GrayButtonController>()
                ?.SetTrigger(TeamHelper.isMatching && i != FriendlyMatchManager.SelectedDeckNo, true);
            if (i < m_DeckDisableBtns.Length)
                m_DeckDisableBtns[i].Show(!isOpen);
        }
        Obj_RequestBtn.Show(!TeamHelper.isMatching);
        Obj_CancelBtn.Show(TeamHelper.isMatching);
        SetMatchingCancelBtnToGray(User.gameRoom.gameId != -1);
        m_ScrollView.OrNone()?.Refresh();
    }

    public void SetMatchingCancelBtnToGray(bool isGray) => Obj_CancelBtn.OrNone()?.SetTrigger(isGray, true);

    [TrellisEventHandler]
    public void OnClick_Herald() => SceneLobby.ShowOwnHerald(Herald);

    /// <summary>
    /// Chooses a deck for the match. An empty deck is filled with the default cards first. That makes it the player's current deck, so the
    /// former one is selected again.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_DeckNo(int deck)
    {
        bool isOpen = K.Utils.ContentLock.IsOpenByDeckSlot(deck);
        if (!isOpen)
            OutGameDeckSlot.TellLocked(deck);
        if (!isOpen || TeamHelper.isMatching)
        {
            RefreshUI();
            return;
        }
        if (User.GetSimpleDeckByDeckNo(deck) is { hrId: not 0 })
        {
            Choose(deck);
            return;
        }
        int current = User.CurrentDeckIndex;
        User.SetDefaultDeckBySlotIndex(
            deck,
            _ => Server.Ask<SelectDeckResponse>(new SelectDeckRequest { deckNo = current }, _ => Choose(deck), Server.Stay)
        );
    }

    [TrellisEventHandler]
    public void OnClick_FriendlyMatchRequest()
    {
        if (TeamHelper.isMatching)
            OnPopup_CancelFriendlyMatch();
        else if (TeamChatManager.IsOnline("TEAM_MSG_SERVER_FRIENDLY_MATCH_REQUEST_FAIL") && User.CanEnterBattle())
            User.ShowServerNoticePopup(
                ServerNoticeEnum.Maintenance,
                static () =>
                    Begin(static () =>
                    {
                        FriendlyMatchManager.IsMaster = true;
                        if (TcpServerSelector.Instance.SelectedMatchingSvr is { } server)
                            Chat.SendFriendyMatch_Team(server.tcpSvr);
                        Match.RequestFriendly(fuid: 0, isHost: true);
                    })
            );
    }

    [TrellisEventHandler]
    public void OnClick_CancelMatch() => OnPopup_CancelFriendlyMatch();

    private void TakeCurrentDeck()
    {
        current = User.CurrentDeckIndex;
        if (!TeamHelper.isMatching)
            FriendlyMatchManager.SelectedDeckNo = current;
    }

    private void Choose(int deck)
    {
        FriendlyMatchManager.SelectedDeckNo = deck;
        RefreshUI();
    }

    private void BeginForHistory() => Fill(GUIScrollViewScrollType.Top);

    private void RecvChatData(TEAMCHAT entry)
    {
        if (entry.FilterType is TeamChatFilter.FriendlyMatch or TeamChatFilter.FriendlyMatch_Cancel)
            Fill(GUIScrollViewScrollType.Stay);
    }

    private void Fill(GUIScrollViewScrollType scroll)
    {
        offers = Chat.GetAllTeamChatByContainerType(enumChatContainer.FriendlyMatch);
        Obj_NoList.Show(offers.Count == 0);
        m_ScrollView
            .OrNone()
            ?.Init(
                offers.Count,
                (item, index) =>
                {
                    if (index < offers.Count)
                        item.GetContent<GUITeam_FriendlyMatchSlot>()?.SetInfo(offers[index]);
                },
                scrollType: scroll
            );
    }

    private void RefreshMyDeck()
    {
        if (Herald is not { } herald)
            return;
        if (m_HrCard.IsAlive())
            CardPicture.Show(
                m_HrCard,
                DB.Instance.FindCardProperty(DB.Instance.FindCardIDBySkin(User.GetSkinId(herald.CARD_ID), herald.CARD_ID))
            );
        Pictures.ShowColor(Spr_HrColorMark, herald.CARD_COLOR);
        Label_HrName.Say(herald.CARD_NAME_ID);
    }
}

/// <summary>A member's request for a friendly match.</summary>
public sealed class GUITeam_FriendlyMatchSlot : cUIScrollListBase
{
    public UISprite? Spr_HrIcon;
    public UISprite? Spr_RankIcon;
    public UISprite? Spr_MasteryIcon;
    public UISprite? Spr_PlayerIcon;
    public UILabel? Label_Name;
    public GrayButtonController? Btn_Entrance;
    public SceneObject? Btn_Cancel;

    private TEAMCHAT offer = new();

    /// <summary>
    /// Accepts a match request if the player can begin a battle now. If the chat entry names a match server, this server must also be in
    /// the list of this computer. Its address is taken from there, because the other member's computer may know the same server by another
    /// address.
    /// </summary>
    public static void Enter(TEAMCHAT offer)
    {
        const string failed = "TEAM_MSG_SERVER_FRIENDLY_MATCH_CHALLENGE_FAIL";
        if (TeamHelper.isMatching)
            return;
        if (MainSystem.IsBattleComing)
        {
            MainSystem.ShowCenterToast(StringTable.Get(failed));
            return;
        }
        if (!TeamChatManager.IsOnline(failed) || !MainSystem.userData.CanEnterBattle())
            return;
        if (ChatMsgCommander.ReadServer(offer.matchingServerInfo) is { } named)
        {
            if (TcpServerSelector.Instance.MatchingServers?.FirstOrDefault(server => server.serverId == named.serverId) is not { } known)
            {
                MainSystem.ShowCenterToast(StringTable.Get(failed));
                return;
            }
            TcpServerSelector.Instance.AddMatchingServers(known);
        }
        // The chat of the team also shows requests, but only the page for friendly matches lets the player choose a deck. Elsewhere he
        // fights with his current one.
        if (GUITeam.Shown?.Page != UITeamMainStatus.FriendlyMatch)
            FriendlyMatchManager.SelectedDeckNo = MainSystem.userData.CurrentDeckIndex;
        MainSystem.userData.ShowServerNoticePopup(
            ServerNoticeEnum.Maintenance,
            () =>
                GUITeam_FriendlyMatch.Begin(() =>
                {
                    // Remove the request from the chat only now that the connection stands. If it were removed earlier and the connection
                    // failed, nobody could see the request, although the other member still waits.
                    TeamChatManager.Instance.SendFriendlyMatch_TeamCancel(offer.uId);
                    MainSystem.NetClientForMatch_.RequestFriendly(offer.uId, false);
                })
        );
    }

    public void SetInfo(TEAMCHAT offer)
    {
        this.offer = offer;
        bool isMine = offer.uId == MainSystem.userId;
        Pictures.ShowHerald(Spr_HrIcon, offer.hrId, offer.hrSkinId);
        Pictures.ShowRank(Spr_RankIcon, offer.rankId);
        Pictures.ShowMastery(Spr_MasteryIcon, offer.hrMasteryPoint);
        Pictures.ShowFace(Spr_PlayerIcon, offer.iconId);
        K.Utils.PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, offer.rankId);
        Label_Name.Write(MainSystem.userData.GetTeamMember(offer.uId)?.nick ?? offer.Name);
        Btn_Entrance.Show(!isMine);
        Btn_Entrance.OrNone()?.SetTrigger(TeamHelper.isMatching, true);
        Btn_Cancel.Show(isMine);
    }

    [TrellisEventHandler]
    public void OnEntrance() => Enter(offer);

    [TrellisEventHandler]
    public void OnCancel() => GUITeam_FriendlyMatch.OnPopup_CancelFriendlyMatch();
}
