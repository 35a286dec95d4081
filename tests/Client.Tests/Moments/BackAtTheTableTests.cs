using Gantry;
using K.HTTP;
using K.NetworkPackets;
using RuneClash.Lobby;
using RuneClash.Net;
using RuneClash.Tests.Live;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>A player who leaves a draft and signs in again finds its window in the same state.</summary>
public sealed class BackAtTheTableTests : ServerTest
{
    /// <summary>On this Friday the draft, sealed and standard arenas are open.</summary>
    private static readonly DateTimeOffset Friday = new(2031, 3, 28, 12, 0, 0, TimeSpan.Zero);

    /// <summary>Frames until all animations of the window are over.</summary>
    private const int Arrival = 90;

    /// <summary>Milliseconds after which the AI player has made its choice.</summary>
    private const int Thought = 7000;

    private static GUIDraft? Table =>
        MainSystem.GUIMgr.IsShow<GUIWindow_Draft>() ? MainSystem.GUIMgr.GetUI<GUIWindow_Draft>()!.GetUI<GUIDraft>() : null;

    private static bool IsLaid =>
        Table is { } table
        && (table.Phase2!.Obj.Active || table.Phase1!.table!.Obj.All<SealedDeck_Hr_Slot>().Exists(static place => place.Obj.Active));

    private static bool IsOffered => Table?.Phase2 is { Btn_LeftSelect: { Obj.Active: true, m_IsGray: false } };

    private protected override void Prepare(HomeSettings settings) => settings.opponentWait = 0.1f;

    [Fact]
    public void A_player_who_returns_to_a_draft_finds_it_as_he_left_it()
    {
        ServerWorld.SetClock(Friday.ToUnixTimeSeconds() - DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        Begin();
        GoToLobby();
        PutNewsAway();
        SitDown();
        List<string> faults = [];
        // Stop the server's clock before the draft window opens. On a busy machine, opening takes so long that the AI player could already
        // have chosen.
        Until(static () => Player.gameRoom.IsExistRoom);
        ServerWorld.SetPace(0);
        WaitForTable();
        Steps(Arrival);
        Tap("place");
        Assert.NotEqual("", Table!.Phase1!.skillName!.text);
        ComeBack("a Herald is pointed at");
        Tap("confirm");
        Assert.True(Table.Phase1.Btn_Confirm!.m_IsGray);
        ComeBack("the other still looks at his Heralds");
        ServerWorld.Pass(Thought);
        Until(static () => IsOffered);
        ComeBack("a pair is offered");
        Table!.Phase2!.OnSelectSet1();
        ComeBack("the other still looks at his pair");
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        void ComeBack(string moment)
        {
            SortedDictionary<string, string> left = Picture();
            BeginAnew();
            Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
            ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
            WaitForTable();
            faults.AddRange(ScreenPicture.Changes(left, Picture()).Select(change => $"{moment}: {change}"));
        }
    }

    /// <summary>The server sends no pings while its clock stands still. Turn off the timeout of the connection.</summary>
    private static void WaitForTable() =>
        Until(static () =>
        {
            K.Network.TcpClients.Instance.game.SetPingTimeOut(0);
            return IsLaid;
        });

    private static void SitDown()
    {
        bool isIn = false;
        MainSystem.HttpClient!.send<ModeJoinResponse>(
            new ModeJoinRequest(
                Player.arenaModeDatas.Find(static mode => mode.m_Table!.MODE_ID == (int)GAME_TYPE.Arena_draft)!.m_Info!.seasonId
            ),
            _ => isIn = true
        );
        Until(() => isIn);
        NetworkClientForMatch match = MainSystem.NetClientForMatch_;
        match.ConnectGameStart(
            GAME_TYPE.Arena_draft,
            K.Logic.DB.Instance.ConfigData.GAME_MODE,
            0,
            () => match.Connect(() => match.RequestDefault(GAME_TYPE.Arena_draft))
        );
    }

    /// <summary>
    /// Texts, sprites and button states of the draft window. The client's countdown goes on while the server's clock stands still. So it is
    /// left out, and the length of the phase is added instead.
    /// </summary>
    private static SortedDictionary<string, string> Picture()
    {
        Feed.Move(Vec2.Zero);
        Steps(Arrival);
        SortedDictionary<string, string> lines = ScreenPicture.OfWords("");
        foreach (
            string other in lines
                .Keys.Where(static key =>
                    key.Contains("DraftUI/time", StringComparison.Ordinal) || !key.Contains("DraftUI", StringComparison.Ordinal)
                )
                .ToArray()
        )
            lines.Remove(other);
        // the seconds left, divided by the share of the bar that is left
        float length = int.Parse(Table!.Label_TimerRemain!.text, null) / Table.m_TimeProgress!.value;
        lines["seconds in a full bar"] = $"{Math.Round(length / 5) * 5}";
        return lines;
    }
}
