/*
 * Runs the small battles behind the preview windows and watches them through MainSystem.GameMain:
 * the simulator's frame count tells whether a battle goes on, and the unit list tells who takes
 * part. The tests cover pausing, waiting under another page, starting again after a second
 * preview, and a run through the cards of the table. Previews share one stage, so the order in
 * which windows are opened and closed matters.
 */
using Gantry;
using K.Logic;
using RuneClash.Battle;

namespace RuneClash.Tests.Lobby;

/// <summary>Small battles that show what a card does.</summary>
public sealed class CardPreviewTests : ScreenTest
{
    /// <summary>Frames of a second.</summary>
    private const int Second = 30;
    /// <summary>
    /// A limit of 750 frames, after which a preview counts as one that never ends.
    /// </summary>
    private const int Longest = 25 * Second;
    /// <summary>
    /// Units may stand up to 11 to either side of the middle and, by HalfDepth, up to 22 in front
    /// of or behind it.
    /// </summary>
    private const int HalfWidth = 11;
    private const int HalfDepth = 22;

    /// <summary>The preview shows the selected costume.</summary>
    [Theory]
    [InlineData(1401, 1401)]
    [InlineData(1101, 1102)]
    public void A_Heralds_page_has_a_preview_that_can_be_paused(int herald, int costume)
    {
        LobbyDemos.Lobby();
        Steps(Second);
        SceneLobby.ShowHRUpgradeInfoUI(herald, costume, enumPrevUIType.shop);
        Steps(Second);
        Tap("play");
        Steps(5 * Second);

        // Dividing by 100 cuts the last two digits off a unit's number and leaves its card: 110201
        // gives 1102. For Herald 1101 in costume 1102, a unit of the costume must therefore be
        // there.
        Assert.Contains(MainSystem.GameMain.UnitManager_.UnitList, unit => unit.UnitProp.UNIT_ID / 100 == costume);
        Tap("PopupCharPreviewSimulator/over/pause");
        long then = MainSystem.GameMain.Simulator_.CurrentFrameCount;
        // Poses and effects are compared as well as the frame count, because the picture could go
        // on moving while the battle itself stands still.
        float[] poses = Poses();
        float[] effects = Effects();
        Steps(Second);
        Assert.Equal(then, MainSystem.GameMain.Simulator_.CurrentFrameCount);
        // Two empty lists are equal, too, so the comparison of the poses needs at least one unit.
        Assert.NotEmpty(poses);
        Assert.Equal(poses, Poses());
        Assert.Equal(effects, Effects());
        Assert.NotEqual(0, Engine.Find<CharPreviewSimulatorUI>()!.playlineforge!.fillAmount);
        Tap("PopupCharPreviewSimulator/over/resume");
        Steps(Second);
        Assert.True(MainSystem.GameMain.Simulator_.CurrentFrameCount > then);
        Assert.NotEqual(poses, Poses());

        // The bars keep their places in the picture when the window gets another shape.
        Tap("PopupCharPreviewSimulator/over/pause");
        Steps(1);
        float[] bars = Bars();
        Feed.Resize(960, 720);
        Steps(2);
        float[] after = Bars();
        // The usual size is restored before the assertions, so that a failed one doesn't leave the
        // window in the other shape.
        Feed.Resize(1280, 720);
        Steps(1);
        Assert.NotEmpty(bars);
        // Each bar is compared with itself by its place in the list. Its height may differ by up
        // to 12 because a new shape can't give exactly the same figures.
        Assert.All(bars.Zip(after), static pair => Assert.Equal(pair.First, pair.Second, 12f));
        Assert.Empty(Complaints);

        static float[] Bars() => [.. Engine.FindAll<UIFollowTarget>().Select(static bar => bar.Transform.Position.Y)];

        // Effects that have run out are left out, so only those that would still change with time
        // are compared.
        static float[] Effects() => [.. Engine.FindAll<FX>().Select(static effect => effect.lifeTimeRemine).Where(static left => left > 0)];

        // A unit without a running animation counts as 0, which keeps the list as long as the list
        // of units.
        static float[] Poses() =>
            [
                .. MainSystem.GameMain.UnitManager_.UnitList.Select(static unit =>
                    (unit.AniCtrl as UnitAnimationControllerForGantry)?.CurrentPlayingAniState?.Time ?? 0
                ),
            ];
    }

    /// <summary>Otherwise the player would hear it there.</summary>
    [Theory]
    [InlineData("LobbyDemos.CardPreview")]
    [InlineData("EmoticonDemos.Boards")]
    public void The_preview_of_a_card_or_board_waits_while_a_page_covers_it(string demo)
    {
        Demos.All[demo]();
        Steps(4 * Second);
        SceneLobby.ShowEmoticonUI();
        Steps(Second);
        // Read only after the page has been open for a second, so that frames simulated while it
        // was still opening don't count.
        long then = MainSystem.GameMain.Simulator_.CurrentFrameCount;
        Steps(Second);
        Assert.Equal(then, MainSystem.GameMain.Simulator_.CurrentFrameCount);
        MainSystem.GUIMgr.CloseUI<GUIWindow_EmoticonUI>();
        Steps(Second);
        Assert.True(MainSystem.GameMain.Simulator_.CurrentFrameCount > then);
    }

    /// <summary>There is only one stage for all previews, so the first one has to begin again.</summary>
    [Theory]
    [InlineData("LobbyDemos.CardPreview")]
    [InlineData("EmoticonDemos.Boards")]
    public void The_preview_of_a_card_or_board_comes_back_after_another_one_on_a_page_that_covers_it(string demo)
    {
        Demos.All[demo]();
        Steps(4 * Second);
        GUIWindow? covered = MainSystem.GUIMgr.GetLastWindow();
        SceneLobby.ShowEmoticonUI();
        Steps(Second);
        // This second preview takes the stage away from the covered one.
        MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(static window =>
            window.GetUI<CharPreviewSimulatorPopup>()!.Init(1401)
        );
        Steps(4 * Second);
        // The second preview has to go first because it lies above the emoticon page. Only then is
        // the first window uncovered.
        MainSystem.GUIMgr.OnBack(false);
        MainSystem.GUIMgr.CloseUI<GUIWindow_EmoticonUI>();
        Steps(4 * Second);
        Assert.Same(covered, MainSystem.GUIMgr.GetLastWindow());
        // The right window on top isn't enough. There must be units again, which shows that the
        // battle was set up anew.
        Assert.NotEmpty(MainSystem.GameMain.UnitManager_?.UnitList ?? []);
        Assert.Empty(Complaints);
    }

    /// <summary>
    /// Opens the previews of all cards in the same window, one after the other. Leaves out towers, costumes and kickers. In a preview, the
    /// player of the shown card is Red.
    /// </summary>
    [Fact]
    public void The_preview_of_every_card_shows_it_and_ends()
    {
        LobbyDemos.Lobby();
        Steps(Second);
        List<string> wrong = [];
        // The condition on the two numbers drops costumes, which have a number other than their
        // base card. ToArray takes a copy, so the loop doesn't depend on the table staying
        // unchanged while battles run.
        foreach (
            CardProperty card in DB
                .Instance.CardTable.Values.Where(static card =>
                    card.CARD_ID == card.CARD_BASE_ID && card is { CARD_TYPE: not enumCardType.GUARDIAN, USEABLE: 1 }
                )
                .ToArray()
        )
        {
            MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(window =>
                window.GetUI<CharPreviewSimulatorPopup>()!.Init(card.CARD_ID)
            );
            bool hasCome = false;
            int steps = 0;
            // The pattern also lets the loop go on while Instance is null, that is, until the
            // stage exists.
            for (; steps < Longest && BTPreviewSimulator.Instance is not { isFinish: true }; steps++)
            {
                Steps(1);
                // Once true, this stays true, so a unit that falls before the end still counts.
                // The team matters because the opponent may use the same card.
                hasCome |=
                    MainSystem.GameMain.UnitManager_?.UnitList.Exists(unit =>
                        unit.UnitProp.UNIT_ID / 100 == card.CARD_ID && unit.Team == enumTeam.Red
                    ) == true;
            }
            if (!hasCome || steps == Longest)
                wrong.Add($"{card.CARD_ID}: {(hasCome ? "never ends" : "never comes")}");
            // Looks at the positions where the units stand at the end of the preview.
            if (
                MainSystem.GameMain.UnitManager_?.UnitList.Exists(static unit =>
                    MathF.Abs(unit.Position.x) > HalfWidth || MathF.Abs(unit.Position.z) > HalfDepth
                ) == true
            )
                wrong.Add($"{card.CARD_ID}: somebody stands beside the board");
            Steps(2);
            MainSystem.GUIMgr.GetUI<GUIWindow_CharPreviewSimulatorPopup>()!.onBack();
            Steps(Second / 2);
            // The scene has to be gone before the next card begins, or its preview could meet what
            // the last one left behind.
            if (Engine.Scenes.Find("BTPreviewSimulator") != null)
                wrong.Add($"{card.CARD_ID}: the stage stays");
        }
        // Failures are gathered with the number of the card, so one run names all cards that are
        // wrong and doesn't stop at the first.
        Assert.Empty(wrong);
        Assert.Empty(Complaints);
    }
}
