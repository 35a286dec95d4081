/*
 * Plays a recorded draft of two players in the draft window and checks where the cards land, how
 * the clock and countdown behave, and what happens when the viewer leaves. Begin builds the
 * recorded steps, opens the window and starts the replay. Its callback raises a counter that tells
 * the tests whether the battle would start. Run then moves the game on by whole frames, so the
 * event times in the steps decide what must be visible after a given number of seconds.
 */
using Gantry;
using K.HTTP;
using K.NetworkPackets;
using RuneClash.Battle;
using RuneClash.Lobby;
using ReplayDraftQueue = K.HTTP.ReplayDraftQueue;

namespace RuneClash.Tests.Lobby;

public sealed class DraftReplayTests : ScreenTest
{
    private const long Left = 7;
    private const long Right = 8;

    private static readonly PlayerList.Player[] Players = [new() { uid = Right, nick = "right" }, new() { uid = Left, nick = "left" }];

    /// <summary>
    /// Counts the calls of the callback given to BeginReplayDraft, so a test notices a second start
    /// as well as a missing one. xUnit makes a new object for each test, so it begins at 0.
    /// </summary>
    private int completed;

    /// <summary>
    /// Each choice puts one card into each deck. The left player's choices fill both decks from the front, those of the right player from
    /// the end.
    /// </summary>
    [Fact]
    public void The_replay_of_a_draft_fills_both_decks_and_then_starts_the_battle()
    {
        GUIDraft draft = Begin();
        // These 57 frames end just before the card choices at 2000 ms, so no card may lie in the
        // left deck yet.
        Run(1.9f);
        Assert.Equal([], Cards(draft.Phase2!.leftDeck!.cards[1..]));
        Run(8);
        Assert.Equal(["card_2101", "card_2102"], Cards(draft.Phase2!.leftDeck!.cards[1..]));
        Assert.Equal(["card_2201", "card_2501"], Cards(draft.Phase2.rightDeck!.cards[1..]));
        Assert.Equal("left", draft.Phase2.Obj_LeftUser_Replay!.Label_Name!.text);
        Assert.Equal((1, false, 1f), (completed, draft.IsReplay, Clock.Scale));
    }

    [Fact]
    public void The_replay_of_a_draft_can_run_twice_as_fast_without_an_effect_on_others()
    {
        GUIDraft draft = Begin();
        draft.OnClick_FastMode();
        // At double speed, 1.5 seconds of frames cover about 3 seconds of the draft, which is past
        // the choices at 2000 ms. At normal speed the deck would still be empty.
        Run(1.5f);
        Assert.Equal(["card_2101", "card_2102"], Cards(draft.Phase2!.leftDeck!.cards[1..]));
        draft.CloseWindow(false);
        Run(1);
        Assert.Equal(1, Clock.Scale);
        Run(5);
        Assert.Equal(0, completed);
    }

    /// <summary>The draft stays visible while the battle fades in.</summary>
    [Fact]
    public void The_countdown_does_not_jump_at_the_end_of_a_fast_replay()
    {
        GUIDraft draft = Begin();
        draft.OnClick_FastMode();
        // Holds the value from just before the last frame of the replay, since the loop reads it
        // ahead of each step. In that frame the countdown may fall by at most 0.01 and may not
        // rise.
        double before = 0;
        for (int i = 0; i < 600 && draft.IsReplay; i++)
        {
            before = draft.m_TimeProgress!.value;
            Steps(1);
        }
        Assert.InRange(draft.m_TimeProgress!.value, before - 0.01, before);
    }

    /// <summary>While the draft is shown, its battle is already set up, and a minimised window pauses it.</summary>
    [Fact]
    public void A_fast_replay_is_still_fast_after_the_window_was_minimised()
    {
        DraftDemos.Watched();
        Run(2);
        new ReplayDownloadResponse { replay = PlaybackDemos.Record() }.process("");
        MainSystem.GUIMgr.GetUI<GUIWindow_Draft>()!.GetUI<GUIDraft>()!.OnClick_FastMode();
        Feed.Pause(true);
        Run(1);
        Assert.Equal(0, Clock.Scale);
        Feed.Pause(false);
        Run(1);
        // The clock stood at 0 during the pause. Going back to a plain 1 would lose the mode
        // chosen before it.
        Assert.Equal(2, Clock.Scale);
    }

    [Fact]
    public void The_replay_of_a_draft_waits_while_its_viewer_reads_the_description_of_a_card()
    {
        GUIDraft draft = Begin();
        Run(1.5f);
        draft.Phase2!.offered[0]!.OnClick();
        Run(1);
        // Read only after a second, when the page is open and the countdown stands still. The 300
        // frames that follow would be enough to finish the whole replay if it didn't wait.
        double left = draft.m_TimeProgress!.value;
        Run(10);
        Assert.Equal((true, 0), (MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Simple>(), completed));
        Assert.Equal(left, draft.m_TimeProgress.value, 0.001);
        MainSystem.GUIMgr.OnBack(false);
        Run(8);
        Assert.Equal(1, completed);
    }

    [Fact]
    public void The_replay_of_a_draft_can_be_left()
    {
        GUIDraft draft = Begin();
        Run(1);
        Assert.True(draft.Obj_Back!.Active);
        MainSystem.GUIMgr.OnBack(false);
        Run(8);
        Assert.Equal((false, 0), (MainSystem.GUIMgr.IsShow<GUIWindow_Draft>(), completed));
    }

    [Fact]
    public void No_battle_begins_after_the_replay_of_a_draft_was_left_at_its_very_end()
    {
        Begin();
        // The first replay only measures how many frames pass until the callback. The second one
        // is left two frames earlier: with a count of 150, it would run for 148. This meets the
        // end only if both replays take equally many frames.
        int frames = 0;
        for (; completed == 0; frames++)
            Steps(1);
        Reopen();
        completed = 0;
        Begin();
        Steps(frames - 2);
        MainSystem.GUIMgr.OnBack(false);
        Run(2);
        Assert.Equal((false, 0), (MainSystem.GUIMgr.IsShow<GUIWindow_Draft>(), completed));
    }

    /// <summary>
    /// Takes 30 frames as one second and drops a fraction of a frame, so 0.05 seconds would be one
    /// frame.
    /// </summary>
    private static void Run(float seconds) => Steps((int)(seconds * 30));

    /// <summary>
    /// Reads the sprite names of the places that are switched on, in the order of the deck. Places
    /// without a visible card drop out, so a card at the front and one at the end come out side by
    /// side.
    /// </summary>
    private static string[] Cards(IEnumerable<ReplayDeckSlot?> places) =>
        [
            .. places
                .Where(static place => place!.Obj.Active)
                .Select(static place => place!.Transform.Find("front/image")!.Obj.Get<Trellis.UISprite>()!.spriteName),
        ];

    private GUIDraft Begin()
    {
        // The first number of a pair goes to the player who chooses, the second to his opponent.
        // The left player takes index 0 here, so 2101 goes left and 2201 right. The right player
        // takes index 1 of the others, so 2501 goes right and 2102 left.
        DraftSelectCardInfo[] pairs = [Pair(2101, 2201), Pair(2301, 2401)];
        DraftSelectCardInfo[] others = [Pair(2401, 2301), Pair(2501, 2102)];
        // The right player's card choice stands before the left player's at the same 2000 ms. So
        // the place in a deck must follow from who chose, not from whose step came first.
        ReplayDraftQueue[] steps =
        [
            new()
            {
                uid = Left,
                _cmdno = (int)CmdNo.draftHrList,
                hrList = [1101, 1201],
                endTimeMs = 30_000,
            },
            new()
            {
                uid = Right,
                _cmdno = (int)CmdNo.draftHrList,
                hrList = [1301, 1401],
                endTimeMs = 30_000,
            },
            new()
            {
                uid = Left,
                _cmdno = (int)CmdNo.draftHrChoice,
                hrId = 1201,
                eventTimeMs = 1000,
            },
            new()
            {
                uid = Right,
                _cmdno = (int)CmdNo.draftHrChoiceAnnounce,
                choiceList = [new DraftHRSelect { uid = Right, hrId = 1401 }, new DraftHRSelect { uid = Left, hrId = 1201 }],
                eventTimeMs = 1100,
            },
            new()
            {
                uid = Right,
                _cmdno = (int)CmdNo.draftCardList,
                cardList = others,
                eventTimeMs = 1100,
            },
            new()
            {
                uid = Left,
                _cmdno = (int)CmdNo.draftCardList,
                cardList = pairs,
                eventTimeMs = 1100,
                endTimeMs = 61_100,
            },
            new()
            {
                uid = Right,
                _cmdno = (int)CmdNo.draftCardChoice,
                index = 1,
                eventTimeMs = 2000,
            },
            new()
            {
                uid = Left,
                _cmdno = (int)CmdNo.draftCardChoice,
                index = 0,
                eventTimeMs = 2000,
            },
            // this player was offered nothing, so the choice must be ignored
            new()
            {
                uid = 9,
                _cmdno = (int)CmdNo.draftCardChoice,
                index = 0,
                eventTimeMs = 2000,
            },
        ];
        GUIDraft? draft = null;
        LobbyDemos.Enter(_ => MainSystem.GUIMgr.ShowUI<GUIWindow_Draft>(window => draft = window.GetUI<GUIDraft>()));
        // The window may hand over its draft only some frames later. With the limit, a window that
        // doesn't open makes the test fail at the next call instead of waiting forever.
        for (int i = 0; draft == null && i < 600; i++)
            Steps(1);
        draft!.BeginReplayDraft(steps, Players[1], Players, () => completed++);
        return draft;

        static DraftSelectCardInfo Pair(int own, int other) =>
            new()
            {
                myCardId = own,
                opponentCardId = other,
                myCardLevel = 1,
                opponentCardLevel = 1,
            };
    }
}
