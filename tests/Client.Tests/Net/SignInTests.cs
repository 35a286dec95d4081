using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using Gantry;
using K.HTTP;
using RuneClash.Net;
using RuneClash.Sdk;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>Signing in from the title, and what can happen in the lobby afterwards.</summary>
public sealed class SignInTests : ServerTest
{
    /// <summary>
    /// The player does nothing that sends a request. But the restarted server ends the game's chat connection, and then the game asks the
    /// server whether its session is still valid.
    /// </summary>
    [Fact]
    public void A_player_in_the_lobby_is_told_when_the_server_was_restarted()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Until(TalkSystem.Instance.IsConnected);
        LoseServer();
        OpenServer();
        Until(static () => MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()?.GetUI<PopupOk>()?.lb_msg?.text == StringTable.Get("ERR_2021"));
    }

    [Fact]
    public void A_new_player_can_use_the_chat_and_return_after_the_server_has_failed()
    {
        Begin();
        GoToLobby();
        Assert.Equal((2, true, true), (Player.decks!.Length, Player.gold > 0, Player.IsNotCreatedNickName()));

        bool isFounded = false;
        MainSystem.HttpClient!.send<TeamCreateResponse>(
            new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false),
            _ => isFounded = true
        );
        // the connection to the chat is opened automatically
        Until(() => isFounded && TalkSystem.Instance.IsConnected());
        TeamChatManager.Instance.SendMsg("Tea & cards?");
        Until(static () => TeamChatManager.Instance.GetContainerByContainerType(enumChatContainer.Normal).Count > 0);
        Assert.Equal("Tea ＆ cards?", TeamChatManager.Instance.GetContainerByContainerType(enumChatContainer.Normal)[^1].Text);
        SpeakIntoTheVoid("Is anybody there?");
        long id = Player.userId;

        // After the server has ended, the player is asked whether to try again. The game starts a new server, which doesn't know his
        // session.
        LoseServer();
        MainSystem.HttpClient.send<RefreshResponse>(new RefreshRequest());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        GoToLobby();
        Assert.Equal((id, 2), (Player.userId, Player.decks!.Length));
    }

    /// <summary>
    /// Sends messages on a connection that nobody reads, and on one that breaks before the game has read the answer. Each message must
    /// arrive exactly once.
    /// </summary>
    private static void SpeakIntoTheVoid(string text)
    {
        K.Network.TcpNetClientChat chat = K.Network.TcpClients.Instance.chat;
        (string host, int port) = (chat.Host, chat.Port);
        using (TcpListener nobody = new(IPAddress.Loopback, 0))
        {
            nobody.Start();
            chat.Disconnect();
            chat.SetServer("127.0.0.1", ((IPEndPoint)nobody.LocalEndpoint).Port, "nobody");
            Until(TalkSystem.Instance.IsConnected);
            Assert.True(TeamChatManager.Instance.SendMsg(text));
        }
        chat.Disconnect();
        chat.SetServer(host, port, "home");
        Until(() => Count(text) > 0);
        Assert.True(TeamChatManager.Instance.SendMsg("Good."));
        Thread.Sleep(300);
        chat.Disconnect();
        Until(() => Count("Good.") > 0);
        Assert.True(TeamChatManager.Instance.SendMsg("Good night."));
        Until(() => Count("Good night.") > 0);
        Assert.Equal((1, 1), (Count(text), Count("Good.")));

        static int Count(string text) =>
            TeamChatManager.Instance.GetContainerByContainerType(enumChatContainer.Normal).Count(entry => entry.Text == text);
    }

    /// <summary>The settings were damaged, and later the disk is full until the title is shown.</summary>
    [Fact]
    public void The_title_does_not_tell_of_problems_that_are_over()
    {
        KeptFiles.HaveLost = true;
        Begin();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal(StringTable.Get("SETTINGS_DAMAGED"), MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text);
        SceneBase? first = MainSystem.SceneBase_;
        HomePlatform platform = (HomePlatform)ClassLoader.Outside;
        // also waits until the id of the new player is saved
        Assert.True(platform.Save());
        string[] unfinished = [Path.Combine(Folders.Data, "settings.json.new"), Path.Combine(Folders.Data, "platform.json.new")];
        Array.ForEach(unfinished, static file => File.CreateSymbolicLink(file, "/dev/full"));
        Store.Set("name", "Maud");
        Assert.False(platform.Save());
        MainSystem.Restart();
        Until(() => MainSystem.SceneBase_ is SceneTitle title && title != first);
        Assert.True(KeptFiles.HaveFailed);
        Array.ForEach(unfinished, File.Delete);
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true });
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
    }

    /// <summary>A computer that has just woken up has no network for some seconds.</summary>
    [Fact]
    public void There_is_no_error_if_the_network_comes_back_after_the_game()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        string server = MainSystem.Manifest_.web_svr.url;
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        Feed.Pause(true);
        Feed.Pause(false);
        Steps(1);
        Until(static () => !MainSystem.HttpClient!.HasRequestInQueue(enumCmd.refresh));
        MainSystem.Manifest_.web_svr.url = server;
        Until(static () => TalkSystem.Instance.IsConnected());
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    [Fact]
    public void A_player_who_signs_in_on_another_machine_is_signed_out_here()
    {
        Begin();
        GoToLobby();
        bool isElsewhere = false;
        MainSystem.HttpClient!.send<LoginResponse>(
            new LoginRequest(System.DateTime.Now, K.Utils.SysInfo.Platform),
            _ => isElsewhere = true
        );
        Until(() => isElsewhere);

        MainSystem.HttpClient.send<RefreshResponse>(new RefreshRequest());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal(StringTable.Get("PLAYED_ELSEWHERE"), MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text);
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        GoToLobby();
    }

    /// <summary>
    /// The search for an opponent begins when the player has closed the lobby's news, unless he has opened another window by then. `isTold`
    /// says whether the lobby first asks him for his name.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, false)]
    public void Another_battle_does_not_begin_while_the_player_is_in_another_window(bool isElsewhere, bool isTold = true)
    {
        Begin();
        GoToLobby();
        if (isTold)
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>());
        else
            Player.nick = "Otto";
        MainUI.BattleAgain();
        MainSystem.GUIMgr.CloseUI<GUIWindow_PopupNickCreate>();
        if (isElsewhere)
        {
            SceneLobby.ShowDeckEditorUI();
            Steps(30);
            NoticeManager.Instance.RemoveAll();
            Steps(60);
        }
        BackToLobby();
        Assert.Equal(!isElsewhere, MainUI.Shown!.battleProduce!.isMatching);
    }

    /// <summary>The toast about a quest doesn't delay the battle. It is shown when the player cancels the search.</summary>
    [Fact]
    public void Quests_are_announced_only_after_a_search_was_canceled()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        // Three wins open the season pass. Before that, there are no toasts about quests.
        Player.PvpInfo!.totalWinCount = 3;
        (int slot, UserData.QuestItem quest) = Player.questTable.First();
        Player.Parse_ResponseQuestAndPrevSave(
            [
                new()
                {
                    slotNo = slot,
                    id = quest.id,
                    count = quest.count + 1,
                },
            ],
            serverTime: 0
        );
        MainUI.Shown!.MainUIPopupSequence();
        MainUI.BattleAgain();
        Until(static () => MainUI.Shown!.battleProduce!.isMatching);
        Assert.False(NoticeManager.Instance.IsTelling<Notice_Toast>());

        MainUI.Shown!.OnClick_MatchCancel();
        Until(static () => NoticeManager.Instance.IsTelling<Notice_Toast>());
    }

    [Fact]
    public void A_search_begins_only_when_the_player_is_back_in_the_game()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Feed.Pause(true);
        MainUI.BattleAgain();
        Steps(60);
        Assert.False(MainUI.Shown!.battleProduce!.isMatching);

        Feed.Pause(false);
        Until(static () => MainUI.Shown!.battleProduce!.isMatching);
    }

    [Fact]
    public void An_accepted_invitation_connects_the_player_until_he_cancels()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        FriendlyMatchManager.Instance.RecvData(new(ChatMsgCommander.Cmd.friendlyMatch_private, "Old Ashpan", 99));
        Until(static () => MainSystem.Instance!.toast!.friendlyMatchToast is { IsShowing: true });
        // another message replaces the invitation only for a moment
        MainSystem.ShowCenterToast("Copied");
        Steps(10);
        Assert.True(MainSystem.Instance!.toast!.msgCenterToast!.isVisible);
        Until(static () => MainSystem.Instance!.toast!.friendlyMatchToast is { IsShowing: true });
        MainSystem.Instance!.toast!.friendlyMatchToast!.OnConfirmResponse();
        Until(static () => MainSystem.NetClientForMatch_.IsConnected);
        Assert.True(MainUI.Shown!.battleProduce!.isMatching);

        MainUI.Shown.OnClick_MatchCancel();
        Assert.False(MainUI.Shown.battleProduce.isMatching);
        Assert.Null(FriendlyMatchManager.Instance.GetMatchInfo(99));

        // The toast with an invitation must disappear when a battle begins. Invitations that were not shown yet are kept.
        foreach (long host in (long[])[98, 97])
            FriendlyMatchManager.Instance.RecvData(new(ChatMsgCommander.Cmd.friendlyMatch_private, "Quillon Reef", host));
        Until(static () => MainSystem.Instance!.toast!.friendlyMatchToast is { IsShowing: true });
        // meanwhile the player accepts another invitation
        MainUI.FightFriend(99);
        Until(static () => MainSystem.NetClientForMatch_.IsConnected);
        AiBattle.Start();
        Assert.False(MainSystem.NetClientForMatch_.IsConnected);
        Until(static () => SceneGame.Instance != null);
        Until(static () => MainSystem.Instance!.toast!.friendlyMatchToast is { IsShowing: false });
        Assert.True(FriendlyMatchManager.Instance.GetIsLeftMatchToast());
    }
}
