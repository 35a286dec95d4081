using K.Logic;
using RuneClash.Battle;
using RuneClash.Tests.Hud;
using RuneClash.Tutorial;

namespace RuneClash.Tests;

/// <summary>One card on a small board: the player reads what is asked, and is told how it went.</summary>
public sealed class TrainingTests : PlayedBattle
{
    private static InGameCardTrainingInfo Page => MainSystem.GUIMgr.GetUI<GUIWindow_CardTrainingInfo>()!.GetUI<InGameCardTrainingInfo>()!;

    private static bool HasPage => MainSystem.wasCreated && MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>();

    /// <param name="playAt">Seconds after which the Warden comes; none: nobody does anything.</param>
    [Theory]
    [InlineData(12, 3)]
    [InlineData(null, 0)]
    public void Two_rams_are_stopped_by_a_card_at_the_right_moment(int? playAt, int stars)
    {
        MainSystem.Begin = static () =>
        {
            MainSystem.Load_LogicMain();
            TrainingStage.Play(DB.Instance.FindCardTrainingDataAtFirst(2102)!, static () => { });
        };
        MainSystem.LoadMain();
        StepUntil(static () => HasPage);
        Assert.Equal((true, StringTable.Get("LESSON_2102_TITLE")), (Page.startToggle!.Active, Page.startTitleLabel!.text));
        Steps(60);
        Assert.Equal(3, Match.UnitManager_.GetUnitCount(enumTeam.Red));

        Page.OnClickStart();
        Steps((playAt ?? 0) * 30);
        if (playAt != null)
            Drag(Cards[0], OnField(6.5f, -2.5f));
        StepUntil(static () => HasPage);
        Assert.Equal((stars > 0, stars == 0), (Page.successToggle!.Active, Page.failToggle!.Active));
        Assert.Equal(stars, Page.stars.Count(static star => star.color == Gantry.Color.White));
        Page.OnExitClick();
        StepUntil(static () => SceneGame.Instance == null);
        Assert.Null(TrainingStage.Current);
    }
}
