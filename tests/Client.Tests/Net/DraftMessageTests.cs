/*
 * Passes messages directly to the game's network client, without a server, and records in `Table`
 * which calls the draft window gets. The constructor replaces the two hooks through which the
 * client finds and opens that window. `Hear` delivers a message at once, while `Steps` lets frames
 * pass, so checking `Told` before and after the steps separates immediate calls from delayed ones.
 * What is needed to resume a draft is stored in the static `MainSystem.userData`, so the
 * constructor clears it for each test.
 */
using Gantry;
using K.Logic;
using K.Network;
using K.NetworkPackets;
using RuneClash.Net;
using Command = K.NetworkPackets.Command;

namespace RuneClash.Tests;

/// <summary>
/// Checks which calls the draft window gets when messages about a draft arrive from the battle server, and in which order.
/// </summary>
public sealed class DraftMessageTests : ScreenTest
{
    /// <summary>
    /// The constructor gives this id to the signed-in user, so entries with `Own` belong to the
    /// player and those with `Other` to his opponent.
    /// </summary>
    private const long Own = 7;
    private const long Other = 8;

    private readonly Table table = new();

    public DraftMessageTests()
    {
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(2);
        MainSystem.Load_LogicMain();
        MainSystem.userData.userId = Own;
        (MainSystem.userData.ResumeDraftData, MainSystem.userData.ResumeDraftCardList) = (null, null);
        Session.Init();
        // The client gets null until it has opened the window itself. Each test has its own
        // instance of this class, so the table is closed at the start of each.
        Session.DraftWindow = () => table.IsOpen ? table : null;
        // The action runs within the call, as if the window loaded in no time. A delay that a test
        // sees therefore comes from the client.
        Session.OpenDraftWindow = action =>
        {
            table.IsOpen = true;
            action(table);
        };
    }

    private static NetworkClientForGame Session => MainSystem.NetClientForGame_;

    [Fact]
    public void A_draft_from_the_first_Herald_to_the_last_pair()
    {
        // Without a draft in progress, an offer of cards neither opens the window nor reaches it.
        Hear(CmdNo.draftCardList, new DraftCardList());
        Assert.Empty(table.Told);

        Hear(CmdNo.draftHrList, new DraftHrList { hrList = [1101, 1201] });
        Steps(90);
        Hear(CmdNo.draftHrChoiceAnnounce, Heralds(1101, 1201));
        Hear(CmdNo.draftCardList, new DraftCardList());
        // `Table` never changes this flag itself. While it is true, an offer of cards arrives as
        // "pairs"; from here on, the same message arrives as "next pair".
        table.IsFirstPhase2 = false;
        Hear(CmdNo.draftCardChoiceAnnounce, new DraftCardChoiceAnnounce { uid = Other });
        Hear(CmdNo.draftCardList, new DraftCardList());

        Assert.Equal(["begin", "heralds", "pairs", "enemy", "next pair"], table.Told);
    }

    /// <summary>All messages arrive at once when the computer wakes up.</summary>
    [Fact]
    public void After_a_sleep_before_the_draft_window_was_open_it_shows_the_current_offer()
    {
        Hear(CmdNo.draftHrList, new DraftHrList { hrList = [1101, 1201] });
        Hear(CmdNo.draftHrChoiceAnnounce, Heralds(1101, 1201));
        Hear(CmdNo.draftCardList, new DraftCardList());
        Hear(CmdNo.draftCardChoiceAnnounce, new DraftCardChoiceAnnounce { uid = Other });
        // The client holds all four messages back while the window is closed. After the steps it
        // passes them on in the order in which they came.
        Assert.Empty(table.Told);
        Steps(90);
        Assert.Equal(["begin", "heralds", "pairs", "enemy"], table.Told);
    }

    /// <summary>
    /// A Herald of 0 isn't chosen yet. The last argument lists all calls since the beginning, so it
    /// starts with those of `atOnce`: in the second row "resume" comes at once, and the next offer
    /// of Heralds adds "resume,begin".
    /// </summary>
    [Theory]
    // the player hasn't chosen his Herald yet: the next offer of Heralds opens the window
    [InlineData(0, 1201, 0, 0, "", "resume,begin")]
    // the opponent is still choosing his Herald: the window opens at once
    [InlineData(1101, 0, 0, 0, "resume", "resume,resume,begin")]
    // the player still has to choose cards: the next offer opens the window
    [InlineData(1101, 1201, 3, 0, "", "resume,begin")]
    // the player has made all four choices of cards: the window opens at once
    [InlineData(1101, 1201, 4, 8, "init,resume,pairs", "init,resume,pairs,resume,begin")]
    public void A_player_who_returns_to_a_draft_continues_at_the_same_point(
        int own,
        int other,
        int choices,
        int map,
        string atOnce,
        string withNextHeralds
    )
    {
        Hear(
            CmdNo.resumeDraft,
            new ResumeDraft
            {
                draftInfos =
                [
                    new DraftInfos
                    {
                        uid = Own,
                        hrId = own,
                        cardChoiceCount = choices,
                        mapId = map,
                    },
                    new DraftInfos { uid = Other, hrId = other },
                ],
            }
        );
        // Joining an empty list gives an empty text, so "" means that the window got no call.
        Assert.Equal(atOnce, string.Join(',', table.Told));

        Hear(CmdNo.draftHrList, new DraftHrList());
        Steps(90);
        Assert.Equal(withNextHeralds, string.Join(',', table.Told));
    }

    /// <summary>No offer comes before the opponent has chosen, so the window has to open without one.</summary>
    [Fact]
    public void A_player_who_has_chosen_before_his_opponent_returns_to_the_draft_at_once()
    {
        // an offer from an earlier reconnect, which is out of date and must be ignored
        MainSystem.userData.ResumeDraftCardList = new();
        Hear(
            CmdNo.resumeDraft,
            new ResumeDraft
            {
                draftInfos =
                [
                    new DraftInfos
                    {
                        uid = Own,
                        hrId = 1101,
                        cardChoiceCount = 2,
                    },
                    new DraftInfos
                    {
                        uid = Other,
                        hrId = 1201,
                        cardChoiceCount = 1,
                    },
                ],
            }
        );
        // No frame has passed since the message, so these calls must happen while it is being
        // handled.
        Assert.Equal(["init", "resume", "pairs"], table.Told);
        Assert.Null(MainSystem.userData.ResumeDraftCardList);
    }

    [Fact]
    public void Messages_before_a_draft_is_restored_change_only_the_stored_data()
    {
        // Both Heralds are still 0 here, so the draft can't be continued yet and its data is only
        // stored.
        Hear(CmdNo.resumeDraft, new ResumeDraft { draftInfos = [new DraftInfos { uid = Own }, new DraftInfos { uid = Other }] });
        Hear(CmdNo.draftHrChoiceAnnounce, Heralds(1101, 1201));
        Assert.Empty(table.Told);
        // The announcement has changed the stored entry of the opponent from 0 to 1201, without a
        // call to the window.
        Assert.Equal(1201, MainSystem.userData.ResumeDraftData!.draftInfos[1].hrId);

        Hear(CmdNo.draftCardList, new DraftCardList());
        // The offer of cards is what opens the window. It is also stored, for the time when the
        // draft is restored.
        Assert.Equal(["resume"], table.Told);
        Assert.NotNull(MainSystem.userData.ResumeDraftCardList);

        // A message with one entry instead of two doesn't replace the stored draft.
        Hear(CmdNo.resumeDraft, new ResumeDraft { draftInfos = [new DraftInfos()] });
        Assert.Equal(2, MainSystem.userData.ResumeDraftData!.draftInfos.Length);
    }

    [Fact]
    public void A_draft_that_could_not_be_restored_does_not_affect_the_next_one()
    {
        // These two messages leave a stored draft and a stored offer behind, as in the test
        // before. The recorded calls are cleared, so that only those of the next draft count.
        Hear(CmdNo.resumeDraft, new ResumeDraft { draftInfos = [new DraftInfos { uid = Own }, new DraftInfos { uid = Other }] });
        Hear(CmdNo.draftCardList, new DraftCardList());
        table.Told.Clear();

        // A room with another id makes the client forget the stored draft. If it were kept,
        // "resume" would come before "begin", as it does for a player who returns.
        MainSystem.userData.SetGameRoomInfo(new K.MatchPackets.MatchMade { gameId = 2, modeId = GAME_TYPE.Arena_draft });
        Hear(CmdNo.draftHrList, new DraftHrList { hrList = [1101, 1201] });
        Steps(90);
        Assert.Equal(["begin"], table.Told);
    }

    [Fact]
    public void A_player_is_told_when_his_draft_has_ended_with_its_server()
    {
        const long now = 1_800_000_000;
        KServerTime.SetServerTime(now);
        Steps(1);
        MainSystem.userData.gameRoom.gameId = now;
        Hear(CmdNo.draftHrList, new DraftHrList { hrList = [1101, 1201] });
        // The room still has its id and an offer of Heralds has arrived, but the reply to the
        // sign-in brings only an empty `temp`. From this the client concludes that the battle is
        // lost.
        MainSystem.userData.SetGameRoomInfoWithLoginResponse(new() { temp = new() });
        Assert.True(MainSystem.userData.TakeBrokenBattle());
    }

    private static DraftHrChoiceAnnounce Heralds(int own, int other) =>
        new() { choiceList = [new DraftHRSelect { uid = Own, hrId = own }, new DraftHRSelect { uid = Other, hrId = other }] };

    /// <summary>
    /// The record becomes JSON first, so the client has to read it as it reads a packet. The client
    /// handles it before this method returns.
    /// </summary>
    private static void Hear(CmdNo number, Command record) =>
        Session.OnRecvPacket(TcpResult.OK, new RecvPacket(TcpResult.OK, (int)number, JsonFields.ToJson(record)));

    /// <summary>
    /// Adds one word for each call and ignores the arguments, so the tests check the kind and order
    /// of calls but not their content. A new test that cares about an offer or a time has to record
    /// it here.
    /// </summary>
    private sealed class Table : IDraftWindow
    {
        public List<string> Told { get; } = [];

        public bool IsOpen { get; set; }

        public bool IsFirstPhase2 { get; set; } = true;

        public void Initialize() => Told.Add("init");

        public void BeginDraft(DraftHrList offer, float entranceTime) => Told.Add("begin");

        public void SetEachHrSelectData(DraftHrChoiceAnnounce announce) => Told.Add("heralds");

        /// <summary>
        /// The word is the same whether there is an offer or null.
        /// </summary>
        public void BeginPhase2(DraftCardList? offer, long endTime, long now, long total) => Told.Add("pairs");

        public void OnRecvSelectSet(DraftCardList offer) => Told.Add("next pair");

        public void OnRecvSelectCardByEnemy(DraftCardChoiceAnnounce announce) => Told.Add("enemy");

        public void ResumeDraft() => Told.Add("resume");
    }
}
