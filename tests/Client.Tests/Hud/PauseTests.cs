/*
 * Minimizes the window at different moments of loading and play, and checks that the battle clock,
 * CurrentPlayTimeMs, stands still until the player is back. Feed.Pause plays the part of the
 * window; other tests call the pause handler or the skip button directly. Tests that interrupt
 * loading set MainSystem.Begin and call LoadMain themselves, because the inherited Begin returns
 * only once the battle is playing. Lessons start from the lobby through BeginLesson, which also
 * returns before the clock runs.
 */
using Gantry;
using K.Logic;
using RuneClash.Battle;
using RuneClash.Tutorial;
using RuneClash.Ui;
using Xunit;

namespace RuneClash.Tests.Hud;

/// <summary>The player must not miss anything of a battle while the window is minimized.</summary>
public sealed class PauseTests : PlayedBattle
{
    [Theory]
    [InlineData(InGameUI.ProducePhase.BattleUIShow, 10)]
    [InlineData(InGameUI.ProducePhase.DuringBattle, 10)]
    public void A_battle_whose_window_was_minimised_stands_still_until_the_player_goes_on(InGameUI.ProducePhase phase, int frames)
    {
        MainSystem.Begin = static () =>
        {
            AiBattle.Choose(enumDifficulty.BEGINNER, 3);
            AiBattle.Start();
        };
        MainSystem.LoadMain();
        // The scene does not exist at first, hence the null checks. Loading must be over too,
        // because a pause during loading follows other rules, tested below.
        StepUntil(() =>
            SceneGame.Instance?.inGameUI is { } screen && screen.inGameUIProducePhase == phase && !MainSystem.IsLoadingActive()
        );

        Steps(frames);
        Feed.Pause(true);
        Steps(2);
        Feed.Pause(false);
        // The time is read after the window has returned. The clock must still not move for 90
        // frames, because the question to the player is open.
        long time = Match.Simulator_.CurrentPlayTimeMs;
        Steps(90);
        Assert.Equal(time, Match.Simulator_.CurrentPlayTimeMs);
        Assert.False(Display.StaysAwake);

        // Cancel is the answer that continues the battle.
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickCancel();
        StepUntil(() => Match.Simulator_.CurrentPlayTimeMs > time + 500);
        Assert.True(Display.StaysAwake);
    }

    [Fact]
    public void A_card_that_waits_for_mana_still_waits_after_a_pause()
    {
        Begin(3);
        StepUntil(static () => Cards.Length == 4);
        GameHandCard card = Cards[0];
        // Leaves the player half a point short: with a gauge of 5 and a cost of 4, 1.5 is consumed
        // and 3.5 remains. The card is then too expensive to play but not locked, since that takes
        // more than two missing points.
        Player.ConsumeCost(Player.CostGauge - card.Cost + 0.5f);
        Drag(card, OnField(-2, -6));
        Assert.Same(card, Hand.ReserveGameCard);

        MainSystem.gameApplicatonPause.OnPause(true);
        Steps(10);
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickCancel();

        // No frame passes between the answer and this check, so the reservation must have survived
        // the pause. Afterwards the missing mana fills up and the card is played.
        Assert.Same(card, Hand.ReserveGameCard);
        StepUntil(static () => Troops.Length == 1);
    }

    [Fact]
    public void A_card_that_waits_for_mana_still_waits_after_the_question_whether_to_skip_the_lesson()
    {
        BeginLesson();
        // The simulator may still be null while the lesson loads, which the pattern allows for.
        StepUntil(static () => Match.Simulator_ is { CurrentPlayTimeMs: > 8000 });
        GameHandCard card = Cards[0];
        Player.ConsumeCost(Player.CostGauge - card.Cost + 0.5f);
        Drag(card, OnField(-2, -6));

        TutorialManager.Instance!.OnClickSkip();
        Steps(10);
        // Going back declines to skip, so the lesson and its waiting card must remain.
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupTutorialSkip>()!.GetUI<PopupTutorialSkip>()!.onBack();

        Assert.Same(card, Hand.ReserveGameCard);
    }

    /// <summary>The game goes on loading while its window is minimized.</summary>
    [Fact]
    public void A_battle_that_was_loaded_in_a_minimised_window_begins_when_the_player_returns()
    {
        MainSystem.Begin = static () =>
        {
            AiBattle.Choose(enumDifficulty.BEGINNER, 3);
            AiBattle.Start();
        };
        MainSystem.LoadMain();
        StepUntil(static () => SceneGame.Instance?.inGameUI is { inGameUIProducePhase: InGameUI.ProducePhase.MapShow });
        // Makes sure that the pause below really falls into the loading time.
        Assert.True(MainSystem.IsLoadingActive());
        Feed.Pause(true);
        StepUntil(static () => !MainSystem.IsLoadingActive());
        Feed.Pause(false);
        // No question is answered here: a battle that had not begun starts by itself when the
        // window returns.
        StepUntil(static () => Match.Simulator_.CurrentPlayTimeMs > 500);
    }

    [Fact]
    public void A_battle_whose_window_was_minimised_right_after_the_click_waits_for_the_player()
    {
        MainSystem.Begin = static () =>
        {
            AiBattle.Choose(enumDifficulty.BEGINNER, 3);
            AiBattle.Start();
        };
        MainSystem.LoadMain();
        StepUntil(static () => MainSystem.SceneChanging);
        Feed.Pause(true);
        Steps(200);
        // After 200 frames the battle is loaded, but not a millisecond has been played.
        Assert.Equal(0, Match.Simulator_.CurrentPlayTimeMs);
        Feed.Pause(false);
        StepUntil(static () => Match.Simulator_.CurrentPlayTimeMs > 500);
    }

    [Fact]
    public void The_first_lesson_waits_for_a_player_who_has_minimised_the_window_while_it_loaded()
    {
        BeginLesson();
        StepUntil(static () => SceneGame.Instance != null);
        Feed.Pause(true);
        Steps(300);
        // The scene already counts as playing, so only the clock shows that the lesson is waiting.
        Assert.Equal((true, 0), (SceneGame.Instance!.IsPlayingGame, Match.Simulator_.CurrentPlayTimeMs));
        Feed.Pause(false);
        StepUntil(static () => Match.Simulator_.CurrentPlayTimeMs > 500);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialSkip>());
    }

    private static void BeginLesson()
    {
        LobbyDemos.Lobby();
        // The lesson replaces the lobby scene, so the change to the lobby has to be finished
        // first.
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        Assert.True(TutorialManager.Instance!.StartTutorial(1, false));
        MainSystem.PlayInGameTutorial(
            DB.Instance.FindTutorialConfigData(DB.Instance.FindTutorialProperty(1)!.TUTORIAL_EVENT_PARAM),
            changeScene: true
        );
    }
}
