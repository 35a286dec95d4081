using System.IO;
using K.Logic;
using RuneClash.Battle;
using RuneClash.ContentTool.Arena;
using RuneClash.Tests.Hud;
using RuneClash.Tutorial;

namespace RuneClash.Tests;

/// <summary>
/// Trainings: small battles for one card, and battles against one Herald. The player reads the goals before and the result afterwards.
/// </summary>
public sealed class TrainingTests : PlayedBattle
{
    private static InGameCardTrainingInfo Page => MainSystem.GUIMgr.GetUI<GUIWindow_CardTrainingInfo>()!.GetUI<InGameCardTrainingInfo>()!;

    /// <summary>
    /// The lines of `solutions.txt`, split into their parts. The first part is the id of the training. All others are cards that the player
    /// plays, each with four values: time in seconds, card id, x and z. See <see cref="PlayedBattle.OnField"/>.
    /// </summary>
    private static IEnumerable<string[]> Solutions =>
        File.ReadLines(Path.Combine(ContentFolder.FindRepositoryFolder("content"), "lessons/solutions.txt"))
            .Select(static line => line.Split(" | "));

    private static bool HasPage => MainSystem.wasCreated && MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>();

    /// <summary>Number of stars that the player has earned.</summary>
    private static int Stars => Page.stars.Count(static star => star.color == Gantry.Color.White);

    /// <summary>The player leaves the training once and begins again. The server must get the same result from his commands.</summary>
    [Theory]
    [InlineData(2102)]
    [InlineData(2103)]
    [InlineData(2104)]
    [InlineData(2105)]
    [InlineData(2106)]
    [InlineData(2107)]
    [InlineData(2205)]
    [InlineData(2303)]
    [InlineData(2306)]
    [InlineData(2307)]
    [InlineData(2401)]
    [InlineData(2402)]
    [InlineData(2403)]
    [InlineData(2404)]
    [InlineData(2406)]
    [InlineData(2503)]
    [InlineData(2504)]
    [InlineData(2505)]
    [InlineData(2506)]
    public void Each_training_can_be_solved_with_its_card(int id)
    {
        Begin(id);
        Assert.Equal((true, StringTable.Get($"LESSON_{id}_TITLE")), (Page.startToggle!.Active, Page.startTitleLabel!.text));
        Page.OnClickStart();
        Steps(5 * GameConfig.FramesPerSecond);
        TrainingStage.Current!.Leave();
        StepUntil(static () => SceneGame.Instance == null && !MainSystem.SceneChanging);

        Play(id);
        StepUntil(static () => HasPage);
        Page.OnClickStart();
        int frame = 0;
        foreach (string[] step in Solutions.First(line => line[0] == $"{id}")[1..].Select(static step => step.Split(' ')))
        {
            int card = int.Parse(step[1]);
            // wait until the given second, and until the player holds the card
            for (
                int at = (int)(float.Parse(step[0]) * GameConfig.FramesPerSecond);
                frame < at || Array.TrueForAll(Cards, one => one.inGameCardData!.CardId != card);
                frame++
            )
                Steps(1);
            Drag(Cards.First(one => one.inGameCardData!.CardId == card), OnField(float.Parse(step[2]), float.Parse(step[3])));
        }
        StepUntil(static () => HasPage);
        Assert.Equal((true, 3), (Page.successToggle!.Active, Stars));
        CompareWithServer(id);
        Page.OnExitClick();
        StepUntil(static () => SceneGame.Instance == null);
        Assert.Null(TrainingStage.Current);
    }

    /// <summary>A <see cref="SimplePlayer"/> fights the battle against each Herald.</summary>
    [Theory]
    [InlineData(1101)]
    [InlineData(1201)]
    [InlineData(1301)]
    [InlineData(1401)]
    [InlineData(1501)]
    public void Each_battle_against_a_Herald_has_a_result_and_can_be_left(int herald)
    {
        AudioManager.Initialize();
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
        string music = Page.successToggle.Active ? "victory_bgm" : "defeat_bgm";
        StepUntil(() => AudioManager.BgmAudioSource.Clip?.Name == music);
        CompareWithServer(herald);
        Page.OnExitClick();
        StepUntil(static () => SceneGame.Instance == null);
    }

    [Fact]
    public void All_texts_of_trainings_fit_in_each_language()
    {
        Begin(2102);
        List<string> cut = [];
        foreach (TrainingData row in DB.Instance.CardTrainingTable.Values.SelectMany(static rows => rows))
        {
            foreach (InGameCardTrainingInfo.Page page in Enum.GetValues<InGameCardTrainingInfo.Page>())
            {
                InGameCardTrainingInfo.Open(row, page, 0, null);
                Steps(1);
                cut.AddRange(Translations.Cut(Page.Obj.All<Trellis.UILabel>()));
            }
        }
        for (int line = 1; DB.Instance.FindTutorialScriptProperty(line) is { } said; line++)
        {
            MainSystem.SetVisible_TutorialScript(said, true);
            Steps(1);
            cut.AddRange(Translations.Cut([Gantry.Engine.Find<TutorialScriptTextUI>()!.lb_msg!]));
        }
        Assert.Empty(cut);
    }

    [Fact]
    public void A_player_who_does_nothing_has_lost_and_can_try_again()
    {
        Begin(2102);
        for (int i = 0; i < 2; i++)
        {
            Page.OnClickStart();
            StepUntil(static () => HasPage);
            Assert.Equal((true, 0), (Page.failToggle!.Active, Stars));
            // The enemies were hitting a tower when the training ended.
            Assert.False(SceneGame.Instance!.inGameUI!.inGameWarnning!.targetObj[0]!.Active);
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

    /// <summary>The star of a missed goal must go out before the battle ends.</summary>
    [Fact]
    public void A_star_goes_out_when_it_is_missed()
    {
        Begin(1401);
        CardTrainingStarUI goals = SceneGame.Instance!.inGameUI!.cardTrainingStarUI!;
        Assert.Equal(
            ["Win the battle.", "No side tower falls.", "A red tower falls within 70 seconds."],
            goals.goals.Select(static goal => goal.text)
        );
        Assert.Equal(3, Lit());
        Page.OnClickStart();
        StepUntil(() => Lit() < 3);
        Assert.False(Match.IsGameOver);

        int Lit() => goals.Obj.Active ? goals.stars.Count(static star => star.color == Gantry.Color.White) : 0;
    }

    [Fact]
    public void The_clock_has_no_mana_stone_in_a_battle_without_double_mana()
    {
        Begin(1401);
        Page.OnClickStart();
        Steps(30);
        Assert.True(SceneGame.Instance!.inGameUI!.timeText!.Obj.Active);
        Assert.False(SceneGame.Instance.inGameUI.nextText!.Transform.Find("stone")!.Obj.Active);
    }

    /// <summary>The first card uses up the mana, which doesn't grow in this training. Then the player tries to drag another card.</summary>
    [Fact]
    public void Dragging_a_card_that_can_never_be_paid_shows_a_message()
    {
        Begin(2102);
        Page.OnClickStart();
        StepUntil(static () => Cards.Length > 0);
        Drag(Cards[0], OnField(6.5f, -2.5f));
        StepUntil(static () => Cards.Length == 0);
        Assert.Equal("", Told());
        Drag(
            Hand.handGrid!.Obj.All<GameHandCard>().Last(static card => card.ContainCardLock(enumCardLockFlag.NotEnoughCost)),
            OnField(-6.5f, -2.5f)
        );
        Assert.Equal(StringTable.Get("TXT_TRAINING_NO_MANA"), Told());
    }

    /// <param name="comes">Whether the player will get enough mana for another card later.</param>
    [Theory]
    [InlineData(2105, false)]
    [InlineData(2205, true)]
    public void A_message_tells_when_there_will_be_no_more_mana(int id, bool comes)
    {
        Begin(id);
        Page.OnClickStart();
        Steps(30);
        PlaceOne(6.5f);
        Assert.Equal("", Told());
        PlaceOne(-6.5f);
        Assert.Equal(comes ? "" : StringTable.Get("TXT_TRAINING_NO_MANA"), Told());

        void PlaceOne(float x)
        {
            StepUntil(() => Array.Exists(Cards, card => card.inGameCardData!.CardId == id));
            Drag(Cards.First(card => card.inGameCardData!.CardId == id), OnField(x, -11));
            Steps(10);
        }
    }

    /// <summary>Leaves the training before the battle, during it and after it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_training_can_be_left_at_any_time_and_started_again(int step)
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

    /// <summary>The battle stands still anyway while the player reads the goals, so there is nothing to pause and to continue.</summary>
    [Fact]
    public void A_battle_does_not_begin_behind_its_goals_when_the_window_was_minimised()
    {
        Begin(2102);
        Gantry.Feed.Pause(true);
        Steps(2);
        Gantry.Feed.Pause(false);
        Steps(90);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Assert.Equal((true, 0), (HasPage, Match.Simulator_.CurrentPlayTimeMs));

        Page.OnClickStart();
        StepUntil(static () => Match.Simulator_.CurrentPlayTimeMs > 500);
        Gantry.Feed.Pause(true);
        Steps(2);
        Gantry.Feed.Pause(false);
        Steps(2);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    /// <summary>Runs the battle again from the player's commands, as the server does before it gives the reward.</summary>
    private static void CompareWithServer(int id)
    {
        using HeadlessMatch again = new(
            HeadlessMatchSetup.Of(DB.Instance.FindCardTrainingConfigData(id)!, [.. Match.InputQueue_.GetRunList()])
        );
        enumGameResult result = again.Run();
        again.Step();
        Assert.Equal((Match.Rule_.GameResult, Match.GetGoalCount(enumGoal.Success)), (result, again.Main.GetGoalCount(enumGoal.Success)));
    }

    private static string Told() => MainSystem.Instance!.toast!.ingameMsgCenterToast is { Obj.Active: true } toast ? toast.label!.text : "";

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
