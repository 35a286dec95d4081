using System.Diagnostics;
using System.Reflection;
using System.Threading;
using Gantry;
using K.HTTP;
using K.MatchPackets;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests.Moments;

/// <summary>Requests whose reply comes after the lobby was left for a battle or another page was opened, and requests that fail.</summary>
public sealed class LateAnswerTests(ITestOutputHelper output) : ScreenTest
{
    /// <summary>Maximum number of frames until the lobby is left.</summary>
    private const int Frames = 600;

    /// <summary>Maximum time in milliseconds until all replies have come.</summary>
    private const int Milliseconds = 60_000;

    private readonly ToldServer server = new();
    private readonly HashSet<string> pressed = [];
    private readonly HashSet<string> asked = [];

    private static enumCmd[] Waiting =>
        [.. Enum.GetValues<enumCmd>().Where(static command => MainSystem.HttpClient?.HasRequestInQueue(command) == true)];

    private static GUIWindow? Front => MainSystem.GUIMgr.GetLastWindow();

    /// <summary>Opens the demos of the lobby and presses buttons in them.</summary>
    [Fact]
    public void Replies_after_the_lobby_was_left_open_no_window_and_block_nothing()
    {
        List<string> wrong = [];
        foreach ((string name, Action demo) in LobbyWindows.All)
            for (bool isDone = false; !isDone && Open(demo); )
            {
                isDone = PressAll(Front!);
                if (Waiting.Length > 0 && !MainSystem.SceneChanging)
                    wrong.AddRange(Leave().Select(fault => $"{name}: {fault}"));
            }
        output.WriteLine($"{pressed.Count} things, {asked.Count} commands: {string.Join(' ', asked.Order())}");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>
    /// The first reply is about an interrupted purchase and holds back the next request until the player has read it. The second reply
    /// opens a message.
    /// </summary>
    [Fact]
    public void A_reply_that_waits_to_be_read_in_the_lobby_does_not_block_a_battle()
    {
        Assert.True(Open(LobbyDemos.Lobby));
        MainSystem.HttpClient!.send<BillingVerifyPUResponse>(
            new BillingVerifyPURequest(""),
            static reply =>
            {
                reply.SetComplete(false);
                MainSystem.HttpClient!.send<RefreshResponse>(
                    new RefreshRequest(),
                    static _ =>
                    {
                        MainSystem.ShowPopupOk("Too late.");
                        return true;
                    }
                );
                return true;
            }
        );
        Assert.Empty(Leave());
    }

    /// <summary>The message about the error waits until the screen has faded out, but then the lobby is gone.</summary>
    [Fact]
    public void An_error_that_a_battle_keeps_from_being_shown_does_not_block_other_requests()
    {
        Assert.True(Open(LobbyDemos.Lobby));
        RuneClash.Lobby.Server.Ask<RefreshResponse>(new RefreshRequest(), givenUp: RuneClash.Lobby.Server.Stay);
        MainSystem.GUIMgr.SetTweenFade(true);
        Fail();
        int complaints = Complaints.Length;
        // The fade stands still meanwhile.
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    Engine.Step(0);
                    return Complaints.Length > complaints;
                },
                Milliseconds
            )
        );
        Assert.Empty(Leave());
    }

    /// <summary>The server has already given the reward, so the player still has to see it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_reward_that_was_taken_as_a_battle_began_is_shown_afterwards(bool isTeam)
    {
        TakeReward(isTeam);
        Assert.Empty(Leave());
        Assert.NotNull(NoticeManager.Instance.GetNotice<Notice_Gift>());
    }

    [Fact]
    public void The_window_of_a_taken_reward_closes_even_if_a_page_covers_it()
    {
        TakeReward(isTeam: true);
        GUIWindow reward = Front!;
        SceneLobby.ShowEmoticonUI();
        Steps(20);
        server.MayAnswer.Set();
        WaitForAnswers();
        MainSystem.GUIMgr.GetUI<GUIWindow_EmoticonUI>()!.CloseWindow();
        Steps(30);
        Assert.False(reward.IsVisible());
    }

    /// <summary>The game doesn't restart, because the player can still take the reward later.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_who_cancels_after_an_error_stays_in_the_lobby(bool isTeam)
    {
        TakeReward(isTeam);
        GiveUp();
        Assert.True(MainSystem.IsLobby);
    }

    [Fact]
    public void After_a_canceled_error_the_page_shows_the_followed_players_that_the_game_knows()
    {
        Assert.True(Open(FriendDemos.Friends));
        PopupFriend page = Front!.GetUI<PopupFriend>()!;
        page.OnFollowingTab();
        GiveUp();
        Assert.True(MainSystem.IsLobby && page.followingRoot!.Active);
    }

    /// <summary>The player may edit the notice again before the server has answered.</summary>
    [Fact]
    public void A_team_notice_that_is_not_stored_stays_in_its_text_field_until_the_error_is_shown()
    {
        Assert.True(Open(TeamDemos.Notice));
        GUITeam_Info page = GUITeam.Shown!.Team_Main!.m_Info!;
        page.Input_Notice!.value = "Tea at five";
        page.OnSubmitModifyMessage();
        page.OnClick_EditNotice();
        Assert.Equal("Tea at five", page.Input_Notice.value);
        GiveUp();
        Assert.Equal(StringTable.Get("ERR_CONNECT_FAIL"), MainSystem.Instance!.toast!.msgCenterToast!.label!.text);
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        server.Dispose();
    }

    /// <returns>false for demos that open no window of the lobby.</returns>
    private bool Open(Action demo)
    {
        FreshGame.Enter();
        demo();
        Steps(20);
        if (!MainSystem.wasCreated || !MainSystem.IsLobby || Front == null)
            return false;
        // Demos have no HTTP client. Add one.
        typeof(MainSystem)
            .GetField("httpClient", BindingFlags.Instance | BindingFlags.NonPublic)!
            .SetValue(MainSystem.Instance, MainSystem.Instance!.Obj.Add<K.HTTP.Client>());
        server.Take();
        server.MayAnswer.Reset();
        return true;
    }

    private void TakeReward(bool isTeam)
    {
        Assert.True(Open(isTeam ? SeasonDemos.TeamMission : SeasonDemos.SeasonReward));
        // The window with the season reward can't be closed in its first two seconds.
        Steps(75);
        Front!.onBack();
        Steps(1);
    }

    /// <summary>All waiting requests fail.</summary>
    private void Fail()
    {
        // The lobby may also have sent requests.
        foreach (enumCmd _ in Waiting)
            server.Answers.Enqueue(static () => ToldServer.Seal("""{"_error":1241}"""));
        server.MayAnswer.Set();
    }

    /// <summary>All waiting requests fail, and the player doesn't try again.</summary>
    private void GiveUp()
    {
        Fail();
        WaitForAnswers(static () => (Front as GUIWindow_PopupOkCancel)?.GetUI<PopupOkCancel>()!.OnClickCancel());
    }

    /// <summary>Waits until all replies have come, but not longer than <see cref="Milliseconds"/>.</summary>
    private static void WaitForAnswers(Action? meanwhile = null)
    {
        long frame = Stopwatch.GetTimestamp();
        for (long end = Environment.TickCount64 + Milliseconds; Waiting.Length > 0 && Environment.TickCount64 < end; )
        {
            meanwhile?.Invoke();
            Thread.Sleep(1);
            // Don't let the game's clock run faster than real time. The connection would time out before it is established.
            double seconds = Stopwatch.GetElapsedTime(frame).TotalSeconds;
            frame = Stopwatch.GetTimestamp();
            Engine.Step(Math.Min(seconds, 1 / 30.0));
        }
        Steps(3);
    }

    /// <returns>false if a button has led away from the window.</returns>
    private bool PressAll(GUIWindow window)
    {
        while (Front == window && !MainSystem.SceneChanging)
        {
            SceneObject? thing = window
                .Obj.All<Component>()
                .Where(static part => part is IOnClick)
                .Select(static part => part.Obj)
                .FirstOrDefault(part => UICamera.IsWithinReach(part) && pressed.Add(NameOf(part)));
            if (thing == null)
                return true;
            UICamera.TakeEachClick();
            UICamera.ClickAt(thing);
            Steps(2);
            if (Front is GUIWindow_PopupOkCancel question)
            {
                question.GetUI<PopupOkCancel>()!.OnClickOk();
                Steps(2);
            }
            // The loading indicator would block the next touches. Hide it.
            MainSystem.ShowLoading(false);
            if (Front is { IsAllHide: false } above && above != window)
                MainSystem.GUIMgr.CloseUI(above);
        }
        return false;
    }

    /// <returns>Faults after the replies have come.</returns>
    private IEnumerable<string> Leave()
    {
        string questions = string.Join(' ', Waiting);
        asked.UnionWith(questions.Split(' '));
        int complaints = Complaints.Length;
        MainSystem.userData.SetGameRoomInfo(new MatchMade { gameId = 7, gameKey = "key" });
        bool hasLeft = false;
        MainSystem.UnLoadScene(() => hasLeft = true);
        for (int i = 0; i < Frames && !hasLeft; i++)
            Steps(1);
        server.MayAnswer.Set();
        WaitForAnswers();
        foreach (string complaint in Complaints.Skip(complaints))
            yield return $"{questions}: {complaint}";
        if (Front is { } window)
            yield return $"{questions}: {window.GetType().Name} opens";
        if (Waiting is [var held, ..])
            yield return $"{questions}: {held} waits for ever";
        if (MainSystem.Instance!.loadingIndicator!.Active)
            yield return $"{questions}: nothing can be touched";
    }

    /// <summary>Path without digits, so that parts such as `card0` and `card1` have the same name.</summary>
    private static string NameOf(SceneObject part) => string.Concat(part.Path.Where(static letter => !char.IsDigit(letter)));
}
