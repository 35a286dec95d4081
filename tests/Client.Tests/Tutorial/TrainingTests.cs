using K.Logic;
using RuneClash.Battle;
using RuneClash.ContentTool.Arena;
using RuneClash.Tests.Hud;
using RuneClash.Tutorial;

namespace RuneClash.Tests;

/// <summary>One card on a small board: the player reads what is asked, and is told how it went.</summary>
public sealed class TrainingTests : PlayedBattle
{
    private static InGameCardTrainingInfo Page => MainSystem.GUIMgr.GetUI<GUIWindow_CardTrainingInfo>()!.GetUI<InGameCardTrainingInfo>()!;

    private static bool HasPage => MainSystem.wasCreated && MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>();

    private static int Stars => Page.stars.Count(static star => star.color == Gantry.Color.White);

    /// <param name="plan">Each card with the second in which it is played and its place: from the middle of the board to the side, and ahead.</param>
    [Theory]
    [InlineData(2102, "12 2102 6.5 -2.5")]
    [InlineData(2103, "3 2103 6.5 -7")]
    [InlineData(2104, "9 2104 6.5 -6.5")]
    [InlineData(2105, "1 2105 6.5 -11", "14 2101 7 -12")]
    [InlineData(2106, "5.3 2106 5.5 -3.4")]
    [InlineData(2107, "19 2107 0 0")]
    [InlineData(2205, "0.5 2205 0 -15", "30 2408 6 -8")]
    [InlineData(2303, "14 2303 6.5 -10")]
    [InlineData(2306, "11 2306 6.5 0.5", "21 2306 6.5 -3.3")]
    [InlineData(2307, "2.5 2307 6.5 -1")]
    [InlineData(2401, "16 2401 5.7 -4.6", "19 2401 7 -13")]
    [InlineData(2402, "2 2402 6.5 -2")]
    [InlineData(2403, "2 2403 6.5 -3")]
    [InlineData(2404, "14 2404 6.5 -10")]
    [InlineData(2406, "9 2406 6.5 3")]
    [InlineData(2503, "2 2503 6.5 -17")]
    [InlineData(2504, "4 2504 6.5 -3")]
    [InlineData(2505, "14 2505 6.5 -10")]
    [InlineData(2506, "11 2506 6.5 0.5")]
    public void Each_card_solves_its_own_board(int id, params string[] plan)
    {
        Begin(id);
        Assert.Equal((true, StringTable.Get($"LESSON_{id}_TITLE")), (Page.startToggle!.Active, Page.startTitleLabel!.text));
        Page.OnClickStart();
        int frame = 0;
        foreach (string[] step in plan.Select(static step => step.Split(' ')))
        {
            int card = int.Parse(step[1]);
            for (int at = (int)(float.Parse(step[0]) * GameConfig.FramesPerSecond); frame < at || Array.TrueForAll(Cards, one => one.inGameCardData!.CardId != card); frame++)
                Steps(1);
            Drag(Cards.First(one => one.inGameCardData!.CardId == card), OnField(float.Parse(step[2]), float.Parse(step[3])));
        }
        StepUntil(static () => HasPage);
        Assert.True(Page.successToggle!.Active, "lost");
        Assert.InRange(Stars, 2, 3);
        Page.OnExitClick();
        StepUntil(static () => SceneGame.Instance == null);
        Assert.Null(TrainingStage.Current);
    }

    /// <summary>Two minutes against each Herald, by somebody who plays as a child might.</summary>
    [Theory]
    [InlineData(1101)]
    [InlineData(1201)]
    [InlineData(1301)]
    [InlineData(1401)]
    [InlineData(1501)]
    public void Each_challenge_comes_to_its_end_and_leads_back(int herald)
    {
        Begin(herald);
        Page.OnClickStart();
        SimplePlayer child = new(Match, enumTeam.Blue);
        StepUntil(() =>
        {
            if (!Match.IsGameOver)
                child.Act();
            return HasPage;
        });
        Assert.NotEqual(Page.successToggle!.Active, Page.failToggle!.Active);
        Assert.Equal(Page.successToggle.Active, Stars > 0);
        Page.OnExitClick();
        StepUntil(static () => SceneGame.Instance == null);
    }

    [Fact]
    public void Whoever_does_nothing_has_lost_and_can_try_again()
    {
        Begin(2102);
        for (int i = 0; i < 2; i++)
        {
            Page.OnClickStart();
            StepUntil(static () => HasPage);
            Assert.Equal((true, 0), (Page.failToggle!.Active, Stars));
            Page.OnAgainClick();
            StepUntil(static () => HasPage);
            Assert.True(Page.startToggle!.Active);
        }
        Page.OnClickStart();
        Steps(12 * GameConfig.FramesPerSecond);
        Drag(Cards[0], OnField(6.5f, -2.5f));
        StepUntil(static () => HasPage);
        Assert.Equal((true, 3), (Page.successToggle!.Active, Stars));
    }

    /// <summary>While he reads, while he fights, and when it is over.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_training_can_be_left_at_each_step_and_begun_anew(int step)
    {
        Begin(2102);
        Steps(60);
        if (step > 0)
        {
            Page.OnClickStart();
            Steps(90);
        }
        if (step > 1)
            StepUntil(static () => HasPage);
        MainSystem.ProcessBackButton();
        Steps(10);
        if (MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>())
            Tap("popup_okcancel/ok");
        StepUntil(static () => SceneGame.Instance == null && !MainSystem.SceneChanging);
        Assert.Null(TrainingStage.Current);
        Play(2102);
        StepUntil(static () => HasPage);
        Assert.True(Page.startToggle!.Active);
    }

    private static void Begin(int id)
    {
        MainSystem.Begin = () =>
        {
            MainSystem.Load_LogicMain();
            Play(id);
        };
        MainSystem.LoadMain();
        StepUntil(static () => HasPage);
    }

    private static void Play(int id) => TrainingStage.Play(DB.Instance.FindCardTrainingDataAtFirst(id)!, static () => { });
}
