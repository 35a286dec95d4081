using System.Threading;
using Gantry;
using K.HTTP;
using RuneClash.Net;
using Trellis;

namespace RuneClash.Tests.Lobby;

public sealed class TeamTableTests : ServerTest
{
    [Fact]
    public void Minimising_the_game_withdraws_an_offered_match_without_an_error()
    {
        ComeToTables();
        GUITeam.Shown!.Team_Main!.m_FriendlyMatch!.OnClick_FriendlyMatchRequest();
        Until(IsOffered);

        Feed.Pause(true);
        Steps(2);
        Feed.Pause(false);
        Until(static () => TalkSystem.Instance.IsConnected() && !IsOffered());
        Assert.Equal((false, false), (TeamHelper.isMatching, MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>()));
    }

    /// <summary>
    /// The test closes the lobby, because it isn't open either when a player returns from a friendly match to the team's page.
    /// </summary>
    [Fact]
    public void Opening_another_page_withdraws_an_offered_match()
    {
        ComeToTables();
        MainSystem.GUIMgr.CloseUI<GUIWindow_MainUI>();
        GUITeam.Shown!.Team_Main!.m_FriendlyMatch!.OnClick_FriendlyMatchRequest();
        Until(IsOffered);
        SceneLobby.ShowShopUI();
        Until(static () => GUITeam.Shown == null && !IsOffered());
        Assert.Equal((false, false), (TeamHelper.isMatching, MainSystem.NetClientForMatch_.IsConnected));
    }

    /// <summary>
    /// Without a connection to the chat, other members can't see the player's offer. If it wasn't announced later, he would wait for ever.
    /// </summary>
    [Fact]
    public void A_match_that_is_offered_without_a_connection_is_announced_later_unless_withdrawn()
    {
        ComeToTables();
        SitDown();
        TalkSystem.Instance.StartCheckNetworkConnection();
        Until(IsOffered);
        StandUp();
        Until(static () => !IsOffered());

        SitDown();
        StandUp();
        TalkSystem.Instance.StartCheckNetworkConnection();
        // Messages arrive in their order. When this one has arrived, all earlier ones have, too.
        Until(static () => TalkSystem.Instance.IsConnected() && TeamChatManager.Instance.SendMsg("Later."));
        Until(static () =>
            TeamChatManager.Instance.GetContainerByContainerType(enumChatContainer.Normal).Any(static entry => entry.Text == "Later.")
        );
        Assert.False(IsOffered());

        static void SitDown()
        {
            GUITeam.Shown!.Team_Main!.m_FriendlyMatch!.OnClick_FriendlyMatchRequest();
            K.Network.TcpClients.Instance.chat.Disconnect();
            Until(static () => MainSystem.NetClientForMatch_.IsConnected);
            Steps(2);
        }

        static void StandUp() => MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
    }

    [Fact]
    public void The_touch_that_stores_a_team_notice_also_presses_the_button_it_hits()
    {
        ComeToTables();
        GUITeam_Info page = GUITeam.Shown!.Team_Main!.m_Info!;
        GUITeam.Shown.Team_Main.OnClick_Info();
        Until(() => page.Obj.Active && page.Btn_EditNotice!.Active);
        page.OnClick_EditNotice();
        Steps(2);
        Feed.Type("Tea at five");
        Steps(2);
        Finger.Tap(page.Btn_Invite!.Transform.Find("button")!.Obj);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_TeamInviteTypeSelect>());
        Until(static () => Player.PlayerTeam!.notice.EndsWith("Tea at five", StringComparison.Ordinal));
    }

    /// <summary>The player has chosen another deck on the page for friendly matches. This choice counts only there.</summary>
    [Fact]
    public void Accepting_a_match_in_the_chat_uses_the_deck_of_the_lobby()
    {
        ComeToTables();
        GUITeam_Main team = GUITeam.Shown!.Team_Main!;
        Finger.Tap(team.m_FriendlyMatch!.m_HrCard!);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_HR>());
        FriendlyMatchManager.SelectedDeckNo = 3;
        team.OnClick_Chat();
        Until(TalkSystem.Instance.IsConnected);
        GUITeam_FriendlyMatchSlot.Enter(new() { uId = 99 });
        Assert.Equal((true, 0), (TeamHelper.isMatching, FriendlyMatchManager.SelectedDeckNo));
    }

    /// <summary>Two computers can know the same server by different names. The game compares only the server's id.</summary>
    [Fact]
    public void A_match_on_the_same_server_is_found_whatever_the_servers_name_is()
    {
        ComeToTables();
        GUITeam_FriendlyMatchSlot.Enter(new() { uId = 99, matchingServerInfo = "port=47&host=elsewhere&name=x&region=x&serverId=7" });
        Assert.False(TeamHelper.isMatching);
        GUITeam_FriendlyMatchSlot.Enter(new() { uId = 99, matchingServerInfo = "port=47&host=tower&name=home&region=home&serverId=1" });
        Assert.True(TeamHelper.isMatching);
        Until(static () => MainSystem.NetClientForMatch_.IsConnected);
    }

    /// <summary>A member has just joined or left, so the game already requests the list of members.</summary>
    [Fact]
    public void The_page_of_members_opens_even_while_their_data_is_requested()
    {
        ComeToTables();
        GUITeam_Main team = GUITeam.Shown!.Team_Main!;
        Player.News.TellTeamMembers();
        team.OnClick_Info();
        Until(() => team.Status == UITeamMainStatus.Info);
    }

    /// <summary>The chat is still open when the game ends. So the game marks its messages as read just before it disconnects.</summary>
    [Fact]
    public void Messages_in_an_open_chat_count_as_read_when_the_game_ends()
    {
        ComeTo(UITeamMainStatus.Chat);
        Until(static () => TeamChatManager.Instance.SendMsg("Good evening."));
        Until(static () => Evening() != null);
        // wait, because only messages from an earlier second count as read
        Thread.Sleep(2000);
        Engine.Quit();
        Steps(1);

        FreshGame.End();
        FreshGame.Enter();
        MainSystem.HomeServer = Link;
        MainSystem.Begin = static () => MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Begin();
        GoToLobby();
        Until(static () => Evening() != null);
        Assert.False(Player.isNewTeamMessage);

        static TEAMCHAT? Evening() =>
            TeamChatManager
                .Instance.GetContainerByContainerType(enumChatContainer.Normal)
                .FirstOrDefault(static entry => entry.Text == "Good evening.");
    }

    /// <summary>The goods can change at midnight while the player looks at a card. He still buys this card, and not the next one.</summary>
    [Fact]
    public void The_team_shop_sells_the_card_that_is_shown()
    {
        ComeTo(UITeamMainStatus.Shop);
        // 900 of each kind of coin that the team's shop takes
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.accumulateItems', "
                + "json('[{\"id\":1500001,\"count\":900},{\"id\":1500002,\"count\":900},{\"id\":1500003,\"count\":900}]'))"
        );
        BackToLobby();
        GUITeam.Open(UITeamMainStatus.Shop);
        Until(static () => GUITeam.Shown?.Obj.All<GUITeam_ShopSlot>().Count > 1);
        TeamCardShopGroup? shelf = null;
        MainSystem.HttpClient!.send<TeamCardShopListResponse>(new TeamCardShopListRequest(), reply => (shelf = reply.teamCardShop) != null);
        Until(() => shelf != null);
        int seen = shelf!.list![0]!.id;
        int next = shelf.list[1]!.id;
        int had = Player.GetCardCount(seen);
        int hadNext = Player.GetCardCount(next);

        GUITeam.Shown!.Obj.All<GUITeam_ShopSlot>()[0].OnClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Detail>());
        shelf.list = shelf.list[1..];
        GUITeam.Shown.Obj.All<GUITeam_Shop>()[0].Show(shelf, GUIScrollViewScrollType.Top);
        Press<GUIWindow_Cardinfo_Detail, CardInfo_Detail>(static card => card.OnBuy());
        Until(() => (Player.GetCardCount(seen), Player.GetCardCount(next)) != (had, hadNext));
        Assert.Equal((had + 1, hadNext), (Player.GetCardCount(seen), Player.GetCardCount(next)));
    }

    private static void ComeToTables() => ComeTo(UITeamMainStatus.FriendlyMatch);

    /// <summary>Founds a team and opens this page of it.</summary>
    private static void ComeTo(UITeamMainStatus page)
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", isPublic: true, country: "DE", sticker: 1));
        Until(static () => Player.PlayerTeam != null && TalkSystem.Instance.IsConnected());
        GUITeam.Open(page);
        // the chat may lose its connection while the page waits for the server
        Until(static () => GUITeam.Shown != null && TalkSystem.Instance.IsConnected());
    }

    private static bool IsOffered() => TeamChatManager.Instance.GetMemberFriendlyMatchRequest(MainSystem.userId);
}
