using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>Demos of the arena in different states.</summary>
internal static class ModeDemos
{
    private const int Season = 7;
    private const int Hour = 3600;
    private const int Day = 24 * Hour;

    /// <summary>A mode that costs an entry fee. The player has joined it before.</summary>
    [Demo]
    public static void Open() => Show(0, Run(GAME_TYPE.Arena_draft, 3, 3, joined: 2 * Hour));

    [Demo]
    public static void Free() => Show(1);

    /// <summary>A lesson shows the button for the free entry.</summary>
    [Demo]
    public static void Lesson() =>
        Show(
            0,
            static () =>
            {
                Tutorial.LessonWindowDemos.Forget(6);
                Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_ModeSystem);
            }
        );

    /// <summary>A mode that is announced, but not open yet.</summary>
    [Demo]
    public static void Waiting() => Show(2);

    /// <summary>The player has joined a mode, and has gone back to the list.</summary>
    [Demo]
    public static void Elsewhere() => Show(0, () => View.OnSelectSlot(null, false), Run(GAME_TYPE.Arena_standard, 1, 0));

    /// <summary>The player has joined a mode and fought five battles there. He has just won the last of them.</summary>
    [Demo]
    public static void Joined() =>
        Show(
            0,
            () => Again(static () => MainSystem.userData.m_LastModeInfo.SetCount((int)GAME_TYPE.Arena_standard, 3, 1)),
            Run(GAME_TYPE.Arena_standard, 4, 1, taken: 2)
        );

    /// <summary>
    /// The player has joined a mode and returned to the lobby. The arena button reminds him that his battles there are not over.
    /// </summary>
    [Demo]
    public static void Between() =>
        Show(0, static () => MainSystem.GUIMgr.CloseUI<GUIWindow_OutgameModeSystem>(), Run(GAME_TYPE.Arena_draft, 1, 0));

    /// <summary>The player can't fight, because his sealed deck has empty slots.</summary>
    [Demo]
    public static void JoinedSealed() => Show(0, () => Again(static () => Deal(2)), Run(GAME_TYPE.Arena_sealed, 0, 0));

    [Demo]
    public static void Over() => Show(0, Run(GAME_TYPE.Arena_standard, 5, 3, taken: 4));

    [Demo]
    public static void Rules() => Show(1, () => View.CurrentSlot!.OnClick_Info());

    [Demo]
    public static void NextBox() =>
        Show(0, () => View.CurrentSlot!.RewardList_Started_Joined!.OnClick_ShowNextReward(), Run(GAME_TYPE.Arena_standard, 3, 1, taken: 2));

    /// <summary>The search for an opponent.</summary>
    [Demo]
    public static void Search() =>
        Show(0, () => View.OnSetBattleButton(GAME_TYPE.Arena_standard, true), Run(GAME_TYPE.Arena_standard, 3, 1, taken: 2));

    [Demo]
    public static void Boxes() => Sealed(0, SealedDeckEditor_UI.enumProducePhase.FirstProduce_Appear);

    [Demo]
    public static void Deck() => Sealed(5, SealedDeckEditor_UI.enumProducePhase.Done);

    /// <summary>The player drags a card, and the empty slots are highlighted.</summary>
    [Demo]
    public static void Carried() =>
        Sealed(5, SealedDeckEditor_UI.enumProducePhase.Done, static editor => editor.SelectCard(editor.deckCardArray[0]));

    /// <summary>The player clicks "Done", but the deck has empty slots.</summary>
    [Demo]
    public static void Gaps() => Sealed(1, SealedDeckEditor_UI.enumProducePhase.Done, static editor => editor.OnClick_Done());

    [Demo]
    public static void Leaders() => Sealed(7, SealedDeckEditor_UI.enumProducePhase.Done, static editor => editor.HrPage());

    private static GUIOutgameModeSystem View => MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;

    private static void Again(Action change)
    {
        change();
        View.RefreshSelectSlotUI();
    }

    /// <param name="taken">The highest number of wins for which the player has taken a bonus.</param>
    /// <param name="joined">
    /// Seconds since the player joined. More than an hour means that the run is over and its final reward was taken.
    /// </param>
    private static Modes Run(GAME_TYPE mode, int win, int lose, int taken = 0, int joined = Hour) =>
        new()
        {
            id = (int)mode,
            win = win,
            lose = lose,
            winReward = taken,
            winRewardMax = taken,
            joinCnt = 1,
            lastJoinTimestamp = KServerTime.GetTime() - joined,
            rewardTimestamp = joined > Hour ? 1 : 0,
        };

    private static void Show(int page, params Modes[] runs) => Show(page, static () => { }, runs);

    /// <param name="page">
    /// The mode to show: 0 = draft, 1 = standard, 2 = sealed. 0 if the player has a run, because the window opens with its mode.
    /// </param>
    private static void Show(int page, Action then, params Modes[] runs) =>
        ShopDemos.Enter(() =>
        {
            UserData player = MainSystem.userData;
            long now = KServerTime.GetTime();
            // The window shows the modes in the order in which they open. So their opening times, in seconds from now, must differ.
            (GAME_TYPE Mode, long Opens)[] modes =
            [
                (GAME_TYPE.Arena_draft, -Day),
                (GAME_TYPE.Arena_standard, -Day + 1),
                (GAME_TYPE.Arena_sealed, runs.Length > 0 ? -Day + 2 : 3 * Hour),
            ];
            player.SetModes([.. runs.Select(static run => run)]);
            player.user!.modeSeasonId = runs.Length > 0 ? Season + Array.FindIndex(modes, mode => (int)mode.Mode == runs[0].id) : 0;
            player.CacheModeDatas(
                new ModeListResponse
                {
                    _now = now,
                    modeList =
                    [
                        .. modes.Select(
                            (mode, i) =>
                                new ModeInfo
                                {
                                    seasonId = Season + i,
                                    eventId = (int)mode.Mode,
                                    gameRule = 1,
                                    reservation = now - (2 * Day),
                                    open = now + mode.Opens,
                                    close = now + mode.Opens + (3 * Day) + Hour,
                                }
                        ),
                    ],
                }
            );
            MainSystem.GUIMgr.ShowUI<GUIWindow_OutgameModeSystem>(window =>
            {
                for (int i = 0; i < page; i++)
                    window.GetUI<GUIOutgameModeSystem>()!.Jump(i + 1);
                then();
            });
        });

    private static void Sealed(int cards, SealedDeckEditor_UI.enumProducePhase phase, Action<SealedDeckEditor_UI>? then = null) =>
        LobbyDemos.Enter(_ =>
        {
            Deal(cards);
            long now = KServerTime.GetTime();
            ModeInfoData data = UserData.ConvertModeInfo(
                new ModeInfo
                {
                    eventId = (int)GAME_TYPE.Arena_sealed,
                    open = now - Hour,
                    close = now + Day,
                },
                now
            )!;
            MainSystem.GUIMgr.ShowUI<GUIWindow_SealedDeckEditor>(window =>
            {
                SealedDeckEditor_UI editor = window.GetUI<SealedDeckEditor_UI>()!;
                editor.OnInit(data, SealedDeckEditor_UI.enumProducePhase.FirstProduce_Wait);
                if (phase == SealedDeckEditor_UI.enumProducePhase.Done)
                    editor.onBack();
                else
                    editor.OnClickFirstProduce();
                then?.Invoke(editor);
            });
        });

    private static void Deal(int cards)
    {
        int[] pool = [2101, 2201, 2301, 2401, 2501, 2102, 2203, 2304, 2405, 2502, 2106, 2208, 2302, 2403, 2505, 2404];
        MainSystem.userData.modeDeckPool = [.. new[] { 1101, 1201, 1401 }.Concat(pool).Select(static id => new SimpleDeckSlot(id, 3))];
        MainSystem.userData.modeDecks =
        [
            new ModeDeck
            {
                modeId = (int)GAME_TYPE.Arena_sealed,
                hrId = cards > 0 ? 1201 : 0,
                hrLevel = 1,
                mapColor = cards > 0 ? enumCardColor.BLUE : 0,
                slots = [.. Enumerable.Range(0, 7).Select(i => new DeckSlot { cardBaseId = i < cards ? pool[i] : 0, level = 3 })],
            },
        ];
    }
}
