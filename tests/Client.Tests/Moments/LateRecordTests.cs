using System.Globalization;
using Gantry;
using K.ChatPackets;
using K.Network;
using RuneClash.Net;
using RuneClash.Tests.Battle;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>
/// The chat server sends news about friends and the team at any time, also during a battle, a search for an opponent or a lesson, and while
/// the player types.
/// </summary>
public sealed class LateRecordTests : BattleTest
{
    private const long Stranger = 99;

    /// <summary>All chat commands with all kinds of texts, about the player, a friend and a stranger.</summary>
    private static IEnumerable<RecvPacket> Records =>
        from uid in new[] { MainSystem.userId, DemoPlayer.FirstFriend, Stranger }
        from command in Enum.GetValues<CmdNo>()
        from kind in Enum.GetValues<ChatMsgCommander.Cmd>()
        select new RecvPacket(TcpResult.OK, (int)command, Write(uid, TextOf(kind, uid)));

    /// <summary>Contains the parameters that the different kinds of texts require.</summary>
    private static string TextOf(ChatMsgCommander.Cmd kind, long uid) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"cmd={(int)kind}&uId={uid}&uid={uid}&targetuid={MainSystem.userId}&name=Wren&rank=1&hrId=1101"
                + $"&cardId=2101&amount=5&Sn=7&ExpireTimestamp=2000000000&msg=Good evening"
        );

    private static string Write(long uid, string text) =>
        $$"""{"uid":{{uid}},"fuid":{{uid}},"teamId":1,"serverId":1,"content":"{{text}}"}""";

    [Fact]
    public void No_message_of_the_chat_server_opens_a_window_during_a_battle()
    {
        TeamDemos.Chat();
        Steps(40);
        MainSystem.Manifest_.content.chat = true;
        TalkSystem.Instance.Initialize();
        AiBattle.Start();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        string[] before = Complaints;
        foreach (RecvPacket record in Records)
        {
            TcpClients.Instance.chat.on_RecvPacket!(TcpResult.OK, record);
            Assert.False(MainSystem.GUIMgr.HasVisibleUI(), $"{(CmdNo)record.cmdNo} {record.json}");
        }
        Steps(60);
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        Assert.Equal(before, Complaints);
        Assert.True(Scene.IsPlayingGame);
        // The game has kept the news that the player has lost his team, for the lobby to show.
        Assert.NotNull(MainSystem.userData.TakeLostTeam());
    }

    /// <summary>Except that a player in a lesson is told at once that he has lost his team, because the lesson may be about the team.</summary>
    [Theory]
    [InlineData("LobbyDemos.Searching")]
    [InlineData("LobbyDemos.OtherName")]
    [InlineData("LessonWindowDemos.Deck")]
    public void No_message_of_the_chat_server_opens_a_window_while_the_player_is_busy_in_the_lobby(string demo)
    {
        Demos.Find(demo)!();
        Steps(90);
        Engine.FindAll<InputField>().ForEach(static field => Finger.Tap(field.Obj));
        Steps(5);
        Assert.True(MainSystem.IsSearching || Lessons.IsRunning || InputField.selection != null);
        MainSystem.userData.PlayerTeam = new() { tag = "wicks", name = "Wicks" };
        MainSystem.Manifest_.content.chat = true;
        TalkSystem.Instance.Initialize();
        GUIWindow? front = MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial();
        foreach (RecvPacket record in Records.Where(static record => !Lessons.IsRunning || (CmdNo)record.cmdNo != CmdNo.MEMBER_DELETE))
        {
            TcpClients.Instance.chat.on_RecvPacket!(TcpResult.OK, record);
            Steps(1);
            Assert.True(front == MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial(), $"{(CmdNo)record.cmdNo} {record.json}");
        }
        if (!Lessons.IsRunning)
            Assert.NotNull(MainSystem.userData.TakeLostTeam());
    }

    /// <summary>The computer slept for two hours, for example, and one hour after the removal he could already join another team.</summary>
    [Fact]
    public void A_player_who_hears_late_of_his_removal_can_join_another_team_at_once()
    {
        TeamDemos.Chat();
        Steps(40);
        MainSystem.configByServer!.team_rejoin_cooldown_time = 3600;
        new LostTeam(MainSystem.userId, "Wicks", KServerTime.GetTime() - 7200).Tell(null);
        Steps(10);

        string told = MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text;
        Assert.Equal("Wicks did not save you a seat. You can join another team now.", told);
    }
}
