using Gantry;
using K.ChatPackets;
using K.HTTP;
using K.Network;
using K.Shop;
using RuneClash.Net;

namespace RuneClash.Tests.Moments;

// Windows that are open while other players do something.
public sealed partial class KeptTwiceTests
{
    private const int Settling = 30;
    private const int Closing = 5;

    /// <summary>
    /// Windows with actions that may change them. The actions build on each other: a player who joins the team in one entry is a member in
    /// the next.
    /// </summary>
    private static readonly (string Name, Type Window, Action Open, string[] Deeds)[] Windows =
    [
        (
            "friends",
            typeof(GUIWindow_OutGameUserInfoPopup),
            SceneLobby.ShowFriends,
            ["Befriend", "ChangeFriend", "FriendFights", "Unfriend"]
        ),
        ("mail", typeof(GUIWindow_PopupMessage), static () => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>(), ["SendGold"]),
        ("chat", typeof(GUIWindow_Team), static () => GUITeam.Open(), ["Join", "Talk", "BuyPass", "WriteNotice", "Rename"]),
        (
            "tables",
            typeof(GUIWindow_Team),
            static () => GUITeam.Open(UITeamMainStatus.FriendlyMatch),
            ["OfferMatch", "OfferMatch", "WithdrawMatch"]
        ),
        ("wishes", typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.CardExchange), ["RequestCard"]),
        ("shop", typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.Shop), ["Rename"]),
        (
            "members",
            typeof(GUIWindow_Team),
            static () => GUITeam.Open(UITeamMainStatus.Info),
            ["Leave", "Join", "Promote", "AskToBeLetIn", "TurnAway", "Resign", "WriteNotice"]
        ),
        ("team", typeof(GUIWindow_TeamInfo), static () => GUITeam_Info.Open(Player.PlayerTeamTag), ["Leave", "Join", "Rename", "Promote"]),
        (
            "requests",
            typeof(GUIWindow_TeamJoinRequestList),
            static () => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamJoinRequestList>(),
            ["AskToBeLetIn", "TurnAway"]
        ),
        ("ranking", typeof(GUIWindow_RankInfo), GUIRankInfo.ServerDataRecvAndShowUI, ["Resign"]),
        ("arena", typeof(GUIWindow_OutgameModeSystem), GUIOutgameModeSystem.OpenArena, ["Befriend"]),
        ("pass", typeof(GUIWindow_LumenPass), static () => SceneLobby.ShowLumenPassUI(), ["Talk"]),
        ("battles", typeof(GUIWindow_LumenTV), SceneLobby.ShowLumenTV, ["FriendFights", "Unfriend"]),
        (
            "profile",
            typeof(GUIWindow_OutGameUserInfoPopup),
            static () => SceneLobby.ShowUserInfoUI(Player.userId, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo),
            ["Befriend", "Unfriend", "Rename", "Kick", "Ask", "LetIn"]
        ),
    ];

    /// <summary>
    /// Windows that a page can cover while the player gets something there. The first ones show the season pass and the decks that Heralds
    /// bring, because he can buy these only once.
    /// </summary>
    private static readonly (Type Window, Action Open)[] Covered =
    [
        (typeof(GUIWindow_PopupRankRewardInformation), static () => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankRewardInformation>()),
        (typeof(GUIWindow_PopupSimpleDeckSelect), static () => MainUI.Shown!.OnClick_ChangeDeck()),
        Readable["decks"],
        Readable["lobby"],
        Readable["profile"],
        Readable["battles"],
        Readable["ranking"],
        Readable["road"],
        (
            typeof(GUIWindow_Cardinfo_Detail),
            static () => SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Of(Player.decks![0].slots![0].cardBaseId), enumPrevUIType.deckedit)
        ),
        Readable["pass"],
        Readable["upgrade"],
        (typeof(GUIWindow_EmoticonUI), SceneLobby.ShowEmoticonUI),
        (typeof(GUIWindow_Shop), static () => SceneLobby.ShowShopUI_Goods(CATEGORY_TYPE.DAILY)),
        (typeof(GUIWindow_PopupShopCategory), static () => PopupShopCategory.Open(CATEGORY_TYPE.GOLD_PACKGE, null)),
        (typeof(GUIWindow_PopupMessage), static () => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>()),
    ];

    /// <summary>What the player does in a page above a window.</summary>
    private static readonly Action[] DeedsAbove =
    [
        static () =>
        {
            if (ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.HR).Find(IsForSale) is { } herald)
                Buy(herald.id);
        },
        static () =>
            Buy(ShopManager.Instance.GetShopDataList(CATEGORY_TYPE.GOLD_PACKGE).Find(static gold => !gold.isIAP && IsForSale(gold))!.id),
        ShopManager.Instance.TellBought,
        static () => Ask<LumenPassRewardResponse>(new LumenPassRewardRequest(1)),
        static () =>
        {
            if (!Player.CurrentLumenPass.is_lumen)
                Ask<LumenPassBuyPassResponse>(new LumenPassBuyPassRequest());
        },
        static () =>
            Ask<CardUpgradeResponse>(
                new CardUpgradeRequest(Player.cards!.First(static card => Player.CanRaise(card.cardBaseId)).cardBaseId, false)
            ),
        static () => Ask<SelectDeckResponse>(new SelectDeckRequest(1 - Player.CurrentDeckIndex)),
    ];

    /// <summary>A page above can also be the season pass, to which a click on the message about a quest leads from any window.</summary>
    [Fact]
    public void A_covered_window_shows_the_same_as_a_new_one_after_the_player_has_got_something()
    {
        ArriveRich();
        // Open these once before, because the first time they present the season and mark the goods of the day as new.
        Show(typeof(GUIWindow_LumenPass), static () => SceneLobby.ShowLumenPassUI());
        Show(typeof(GUIWindow_Shop), static () => SceneLobby.ShowShopUI_Goods(CATEGORY_TYPE.DAILY));
        List<string> wrong = [];
        foreach ((Type window, Action open) in Covered)
        {
            Show(window, open);
            SceneLobby.ShowReplayUI();
            Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Replay>);
            Array.ForEach(DeedsAbove, static deed => deed());
            MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.CloseWindow();
            Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_Replay>());
            SortedDictionary<string, string> stood = Look(window);
            Assert.NotEmpty(stood);
            wrong.AddRange(Differences(stood, Show(window, open)));
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    [Fact]
    public void An_open_window_shows_the_same_as_a_new_one_after_others_have_acted()
    {
        ArriveInTeam();
        // Open the pass once before, because the first time it presents the season and counts up the player's points.
        Show(typeof(GUIWindow_LumenPass), static () => SceneLobby.ShowLumenPassUI());
        List<string> wrong = [];
        foreach ((string name, Type window, Action open, string[] deeds) in Windows)
        {
            SortedDictionary<string, string> fresh = Show(window, open);
            foreach (string deed in deeds)
            {
                ServerActions.Do(deed, Player.userId);
                Hear();
                // New mail arrives with the reply to the next request.
                if (window == typeof(GUIWindow_PopupMessage))
                    Ask<RefreshResponse>(new RefreshRequest());
                SortedDictionary<string, string> stood = Look(window);
                fresh = Show(window, open);
                wrong.AddRange(Differences(stood, fresh).Select(line => $"{name}, {deed}: {line}"));
            }
            Assert.NotEmpty(fresh);
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>The game loses the connection to the chat for a while, for example because the computer sleeps.</summary>
    [Fact]
    public void An_open_window_shows_what_others_have_done_while_the_connection_was_lost()
    {
        ArriveInTeam();
        List<string> wrong = [];
        foreach (
            (string page, string deed) in ((string, string)[])
                [
                    ("members", "Join"),
                    ("wishes", "RequestCard"),
                    ("chat", "BuyPass"),
                    ("members", "Promote"),
                    ("friends", "Befriend"),
                    ("friends", "ChangeFriend"),
                ]
        )
        {
            (_, Type window, Action open, _) = Array.Find(Windows, own => own.Name == page);
            Show(window, open);
            TcpClients.Instance.chat.Disconnect();
            ServerActions.Do(deed, Player.userId);
            Hear();
            SortedDictionary<string, string> stood = Look(window);
            wrong.AddRange(Differences(stood, Show(window, open)).Select(line => $"{page}, {deed}: {line}"));
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>Another member changes the player's place in the team at the same moment.</summary>
    [Fact]
    public void What_the_server_refuses_to_a_member_changes_nothing()
    {
        ArriveInTeam();
        // The window that sends this request also tells the team, but only after the reply. If that was lost, the next window does it.
        Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(FirstCard));
        Show(typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.CardExchange));
        Until(static () => TeamChatManager.Instance.GetMemberCardExchangeRequest(Player.userId));
        Show(typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.Info));
        GUITeam_Info page = GUITeam.Shown!.Team_Main!.m_Info!;

        // A master can't leave. The card request must stay in the chat.
        page.OnClick_ExitOrWithdraw();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>);
        ServerActions.Do("Promote", Player.userId);
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static question => question.OnClickOk());
        // another try would be refused, too
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>);
        Press<GUIWindow_PopupOk, PopupOk>(static message => message.OnClickOk());
        Wait();
        TcpClients.Instance.chat.Disconnect();
        Hear();
        Assert.True(TeamChatManager.Instance.GetMemberCardExchangeRequest(Player.userId));

        string notice = Player.PlayerTeam!.notice;
        page.OnClick_EditNotice();
        page.Input_Notice!.value = "Bring cake";
        ServerActions.Do("Demote", Player.userId);
        page.OnSubmitModifyMessage();
        Wait();
        Assert.Equal(
            (StringTable.Get("ERR_1151"), notice),
            (MainSystem.Instance!.toast!.msgCenterToast!.label!.text, Player.PlayerTeam!.notice)
        );
    }

    /// <summary>The player reads something else while others give him a card, remove him from the team, and let him in again.</summary>
    [Fact]
    public void A_covered_team_window_shows_the_cards_and_the_team_that_the_player_has_got_meanwhile()
    {
        ArriveInTeam();
        Act("Join");
        Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(FirstCard));
        Show(typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.CardExchange));
        Until(static () => TeamChatManager.Instance.GetMemberCardExchangeRequest(Player.userId));
        WhileCovered("GiveCard");
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupRewardOne>);

        Show(typeof(GUIWindow_Team), static () => GUITeam.Open());
        WhileCovered("Kick", "Ask", "LetIn");
        ServerActions.Do("Talk", Player.userId);
        Hear();
        SortedDictionary<string, string> stood = Look(typeof(GUIWindow_Team));
        Assert.Contains("Good evening", stood.Values);
        Assert.Empty(Differences(stood, Show(typeof(GUIWindow_Team), static () => GUITeam.Open())));

        static void WhileCovered(params string[] deeds)
        {
            SceneLobby.ShowReplayUI();
            Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Replay>);
            foreach (string deed in deeds)
            {
                ServerActions.Do(deed, Player.userId);
                Hear();
                Wait();
                if (MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>())
                    Press<GUIWindow_PopupOk, PopupOk>(static message => message.OnClickOk());
            }
            Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Replay>());
            MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.CloseWindow();
            Steps(Closing);
        }
    }

    /// <summary>Leaves out marks of new friends and team members, which are shown only once, and times, which go on.</summary>
    private static IEnumerable<string> Differences(SortedDictionary<string, string> stood, SortedDictionary<string, string> fresh) =>
        ScreenPicture
            .Changes(stood, fresh)
            .Where(static line =>
                !line.Contains("/friend/new:", StringComparison.Ordinal)
                && !(line.Contains("/member_row", StringComparison.Ordinal) && line.Contains("/new:", StringComparison.Ordinal))
                && !line.Contains("/seen:", StringComparison.Ordinal)
            );

    private static bool IsForSale(ShopDataBase product) => product.GetSaleStatus() == Shop_SaleButtonStatus.SELL;

    private static SortedDictionary<string, string> Show(Type window, Action open)
    {
        BackToLobbyAtOnce();
        open();
        Until(() => Find(window) != null);
        return Look(window);
    }

    private static SortedDictionary<string, string> Look(Type window)
    {
        Wait();
        Steps(Settling);
        return Find(window) is { } open ? ScreenPicture.OfWords(open.Obj.Path) : [];
    }

    private static GUIWindow? Find(Type window) =>
        MainSystem.GUIMgr.Obj.All<GUIWindow>().FirstOrDefault(own => own.GetType() == window && own.IsVisible());

    private static void BackToLobbyAtOnce()
    {
        Until(static () =>
        {
            NoticeManager.Instance.RemoveAll();
            // Going back from the team's page would open its chat first, and new messages would count as read.
            if (MainSystem.GUIMgr.GetLastWindow() is GUIWindow_Team team)
                team.CloseWindow();
            else if (!MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
                GoBack();
            return MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>();
        });
        Steps(Closing);
    }

    /// <summary>Waits until all chat messages that were sent so far have arrived.</summary>
    private static void Hear()
    {
        TcpNetClientChat chat = TcpClients.Instance.chat;
        Until(TalkSystem.Instance.IsConnected);
        // The game's clock runs faster than the server's. With a normal timeout, the game would take the server's pings for late and end
        // the connection.
        chat.SetPingTimeOut(int.MaxValue);
        Action<TcpResult, RecvPacket?>? hear = chat.on_RecvPacket;
        bool isLast = false;
        chat.on_RecvPacket = (result, record) =>
        {
            hear?.Invoke(result, record);
            isLast |= record?.cmdNo == (int)CmdNo.PING;
        };
        ServerActions.Do("Ping", Player.userId);
        Until(() => isLast);
        chat.on_RecvPacket = hear;
    }
}
