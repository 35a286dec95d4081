/*
 * Shows the draft window in the lobby at chosen stages of a draft, filled with made-up data. Each
 * demo hands Open a callback, which runs on the GUIDraft once the window is shown. The stages
 * after the choice of Heralds go through Choose, which writes a half-finished draft to
 * MainSystem.userData and lets the window resume from it. Watched plays a list of recorded steps
 * instead. Both ways share the opponent's uid and the same two pairs of cards.
 */
using K.NetworkPackets;
using ReplayDraftQueue = K.HTTP.ReplayDraftQueue;

namespace RuneClash.Lobby;

/// <summary>Demos of the draft window.</summary>
internal static class DraftDemos
{
    /// <summary>
    /// The opponent's uid in the resumed and the replayed drafts. It has to differ from
    /// MainSystem.userId and from the 7 in Watched, because the uid tells whose entry or step it
    /// is.
    /// </summary>
    private const long Other = 8;

    /// <summary>
    /// The two pairs on offer. Choices refer to them by position, so their order matters: index 0
    /// is 2101 against 2201, index 1 is 2301 against 2401. Choose also indexes them with i % 2,
    /// which relies on there being two.
    /// </summary>
    private static readonly DraftSelectCardInfo[] Pairs =
    [
        new()
        {
            myCardId = 2101,
            opponentCardId = 2201,
            myCardLevel = 3,
            opponentCardLevel = 3,
        },
        new()
        {
            myCardId = 2301,
            opponentCardId = 2401,
            myCardLevel = 3,
            opponentCardLevel = 3,
        },
    ];

    /// <summary>The players choose their Heralds.</summary>
    [Demo]
    public static void Heralds() =>
        Open(static draft =>
        {
            // This comes before the use of Phase1 below, which is taken to exist by then. The
            // endTime is selectionSecond in milliseconds: 30 * 1000.
            draft.BeginDraft(
                new DraftHrList
                {
                    hrList = [1101, 1201, 1301],
                    selectionSecond = 30,
                    endTime = 30_000,
                },
                (float)Clock.Awake
            );
            // The selected Herald, 1201, is one of the three in hrList.
            draft.Phase1!.SelectCard(OutGameCardDatas.Borrowed(1201, GUIDraft.HeraldLevel));
        });

    /// <summary>Both players have made two of their four choices.</summary>
    [Demo]
    public static void Pair() => Open(static draft => Choose(draft, 2));

    /// <summary>The player has made all his choices.</summary>
    [Demo]
    public static void Done() => Open(static draft => Choose(draft, 4));

    /// <summary>The players choose a board. A real draft has no such step. The white and the black board can't be chosen.</summary>
    [Demo]
    public static void Boards() =>
        Open(static draft =>
        {
            // With all four choices made, Choose passes no card list, so no pair is waiting when
            // the boards appear.
            Choose(draft, 4);
            draft.BeginPhase2MapSelect(
                new DraftMapList { mapList = [(int)enumCardColor.BLUE, (int)enumCardColor.RED, (int)enumCardColor.GREEN] }
            );
            draft.Phase2!.OnMapSelect(enumCardColor.RED);
        });

    /// <summary>The replay of a draft between other players.</summary>
    [Demo]
    public static void Watched() =>
        Open(static draft =>
        {
            // The player at index 0 has uid 7, which the steps below use for his side.
            PlayerList.Player[] players = [Player(7, "Brasier", 3, "Kiln Yard"), Player(Other, "Tallowick", 5, "")];
            // The steps are in order of eventTimeMs, from 400 to 20_000; the first one sets none.
            // An index refers to the list last sent to the same uid. Index 1 in the reversed list
            // of Other is therefore Pairs[0], the same pair that player 7 takes with index 0 from
            // his unreversed list. His second list is reversed, so there index 0 means Pairs[1].
            ReplayDraftQueue[] steps =
            [
                new()
                {
                    uid = 7,
                    _cmdno = (int)CmdNo.draftHrList,
                    hrList = [1101, 1201, 1301],
                    endTimeMs = 32_000,
                },
                new()
                {
                    uid = 7,
                    _cmdno = (int)CmdNo.draftHrChoice,
                    hrId = 1201,
                    eventTimeMs = 400,
                },
                new()
                {
                    _cmdno = (int)CmdNo.draftHrChoiceAnnounce,
                    choiceList = [new DraftHRSelect { uid = Other, hrId = 1401 }, new DraftHRSelect { uid = 7, hrId = 1201 }],
                    eventTimeMs = 500,
                },
                new()
                {
                    uid = 7,
                    _cmdno = (int)CmdNo.draftCardList,
                    cardList = Pairs,
                    eventTimeMs = 500,
                    endTimeMs = 60_500,
                },
                new()
                {
                    uid = Other,
                    _cmdno = (int)CmdNo.draftCardList,
                    cardList = [.. Pairs.Reverse()],
                    eventTimeMs = 500,
                    endTimeMs = 60_500,
                },
                new()
                {
                    uid = Other,
                    _cmdno = (int)CmdNo.draftCardChoice,
                    index = 1,
                    eventTimeMs = 600,
                },
                new()
                {
                    uid = 7,
                    _cmdno = (int)CmdNo.draftCardChoice,
                    index = 0,
                    eventTimeMs = 700,
                },
                new()
                {
                    uid = 7,
                    _cmdno = (int)CmdNo.draftCardList,
                    cardList = [.. Pairs.Reverse()],
                    eventTimeMs = 800,
                    endTimeMs = 60_500,
                },
                new()
                {
                    uid = 7,
                    _cmdno = (int)CmdNo.draftCardChoice,
                    index = 0,
                    eventTimeMs = 20_000,
                },
            ];
            draft.BeginReplayDraft(steps, players[0], players, null);
        });

    private static PlayerList.Player Player(long uid, string nick, int rank, string team) =>
        new()
        {
            uid = uid,
            nick = nick,
            rank = rank,
            teamName = team,
            iconId = 1,
        };

    /// <summary>
    /// Brings the draft to the point where both players have made the given number of choices. Four
    /// is the full number; with fewer, a new pair is offered.
    /// </summary>
    private static void Choose(GUIDraft draft, int choices)
    {
        // ResumeDraft takes no arguments, so the state has to be in userData before it is called.
        // The chosen cards alternate between the pairs: four choices give 2101, 2301, 2101, 2301.
        MainSystem.userData.ResumeDraftData = new ResumeDraft
        {
            draftInfos =
            [
                new DraftInfos
                {
                    uid = MainSystem.userId,
                    hrId = 1101,
                    cardChoiceCount = choices,
                },
                new DraftInfos
                {
                    uid = Other,
                    hrId = 1401,
                    cardChoiceCount = choices,
                },
            ],
            choiceCards =
            [
                .. Enumerable
                    .Range(0, choices)
                    .Select(static i => new ChoiceCard
                    {
                        myCardId = Pairs[i % 2].myCardId,
                        opponentCardId = Pairs[i % 2].opponentCardId,
                        myCardLevel = 3,
                        opponentCardLevel = 3,
                    }),
            ],
        };
        // userData outlives a single demo, so this drops a list left from before. The current
        // offer goes to BeginPhase2 directly.
        MainSystem.userData.ResumeDraftCardList = null;
        draft.ResumeDraft();
        // After the fourth choice there is nothing left to offer, hence null. Otherwise the timer
        // stands at 41 of 60 seconds, as endTime is in milliseconds and now is 0.
        draft.BeginPhase2(
            choices == 4
                ? null
                : new DraftCardList
                {
                    cardList = Pairs,
                    selectionSecond = 60,
                    endTime = 41_000,
                },
            endTime: 41_000,
            now: 0,
            total: 60
        );
    }

    /// <summary>
    /// LobbyDemos keeps the action in Opened, and tests run it a second time. So fill must set up
    /// all the state it needs itself, as Choose does.
    /// </summary>
    private static void Open(Action<GUIDraft> fill) =>
        LobbyDemos.Enter(_ => MainSystem.GUIMgr.ShowUI<GUIWindow_Draft>(window => fill(window.GetUI<GUIDraft>()!)));
}
