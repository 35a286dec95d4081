using System;
using Gantry;
using RuneClash.Battle;
using RuneClash.Tests.Live;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests;

/// <summary>What a new player sees between the title and the lobby: a film and the first lesson, which is a battle.</summary>
public sealed class FirstEveningTests : ServerTest
{
    /// <summary>Gold that the player gets for the lesson.</summary>
    private const int Gift = 100;
    private const int FramesBetweenCards = 75;

    /// <summary>The test fails after this number of frames without any card in the hand.</summary>
    private const int LongestEmpty = 3 * FramesBetweenCards;

    /// <summary>Minimum length of a pause between two sentences, in frames. With a shorter one the sentences would flicker.</summary>
    private const int ShortestSilence = 10;

    private static readonly string[] Lines = [.. Enumerable.Range(1, 10).Select(static line => $"LESSON_LINE_{line}")];

    private int frames;

    private static SceneGame Scene => SceneGame.Instance!;

    /// <summary>Key of the sentence that is shown. Empty if there is none.</summary>
    private static string Line =>
        Engine.Find<TutorialScriptTextUI>() is { Obj.Active: true } said
            ? Lines.FirstOrDefault(key => StringTable.Get(key) == said.lb_msg!.text) ?? ""
            : "";

    /// <summary>The time that is left in the battle, as the player sees it. Empty while the clock is hidden.</summary>
    private static string TimeLeft => Scene.inGameUI?.timeText is { Obj.Active: true } label ? label.text : "";

    /// <summary>Number of the opponent's towers, without the main one.</summary>
    private static int RedTowers =>
        MainSystem.GameMain.UnitManager_.UnitList.Count(static unit =>
            unit.Team == K.Logic.enumTeam.Red && unit.UnitProp.IsSubGuardian() && !unit.IsDead
        );

    private protected override void Prepare(HomeSettings settings) => settings.lessons = true;

    /// <summary>
    /// The game restarts three times during the lesson, which then begins again. In the last run the player presses "skip" at each
    /// sentence, but cancels the question that follows. The finished lesson must not begin again.
    /// </summary>
    [Fact]
    public void The_first_lesson_begins_again_until_it_is_finished_and_rewards_the_player_once()
    {
        Begin();
        GoToLesson();
        foreach (string last in (string[])["LESSON_LINE_1", "LESSON_LINE_2", "LESSON_LINE_9"])
        {
            PlayUntil(() => Line == last);
            MainSystem.Restart();
            GoToLesson();
        }

        HashSet<string> heard = [];
        PlayUntil(() =>
        {
            if (Line != "" && heard.Add(Line))
            {
                // This line asks the player to attack the towers.
                Assert.True(Line != "LESSON_LINE_8" || RedTowers == 2);
                AskAndStay();
            }
            return MainSystem.GameMain.Rule_.GameResult != K.Logic.enumGameResult.None;
        });
        Until(static () => Rewards != null);
        Assert.Contains(
            Engine.FindAll<UILabel>(),
            static label => label.text == StringTable.Get("TXT_POPUP_CUSTOM_ITEMLIST_TUTORIAL_TITLE")
        );
        Until(static () => AudioManager.BgmAudioSource.Clip?.Name == "victory_bgm");
        Assert.True(AudioManager.GetChannelAudioSource(Trellis.enumSoundChannel.Sfx2).IsPlaying);
        Assert.Superset(new HashSet<string> { "LESSON_LINE_1", "LESSON_LINE_2", "LESSON_LINE_9" }, heard);
        // This line asks the player to use the bells. He has done so already.
        Assert.DoesNotContain("LESSON_LINE_7", heard);
        Assert.Equal(K.Logic.enumGameResult.BlueWin, MainSystem.GameMain.Rule_.GameResult);
        TakeRewards();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        int gold = Player.gold;
        Assert.Equal((true, true), (Player.IsCleardTutorial(1), gold >= Gift));

        MainSystem.Restart();
        GoToLobby();
        Assert.Equal(gold, Player.gold);
        // The chat can lose its connection, because the game's clock runs faster than that of the server.
        Assert.DoesNotContain(Complaints, static said => !said.Contains("[chat]", StringComparison.Ordinal));
    }

    [Fact]
    public void A_player_who_does_nothing_in_the_first_lesson_is_not_told_that_he_has_won()
    {
        Begin();
        GoToLesson();
        Until(static () =>
        {
            if (MainSystem.GameMain.Rule_.GameResult == K.Logic.enumGameResult.None)
                MainSystem.GameMain.Simulator_.GameSpeed = 8;
            return Rewards != null;
        });
        Assert.NotEqual(K.Logic.enumGameResult.BlueWin, MainSystem.GameMain.Rule_.GameResult);
        Assert.DoesNotContain(
            Engine.FindAll<UILabel>(),
            static label => label.Obj.Active && label.text == StringTable.Get("TXT_POPUP_CUSTOM_ITEMLIST_TUTORIAL_TITLE")
        );
        TakeRewards();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        Assert.True(Player.IsCleardTutorial(1));
    }

    /// <summary>
    /// <c>LESSON_LINE_5</c> asks the player to summon the Herald, and <c>LESSON_LINE_6</c> explains her skill. This player stops playing
    /// cards before that, so the lesson goes on with <c>LESSON_LINE_7</c>.
    /// </summary>
    [Fact]
    public void The_Heralds_skill_is_explained_only_after_she_was_summoned()
    {
        Begin();
        GoToLesson();
        PlayUntil(static () => Line == "LESSON_LINE_2");
        HashSet<string> heard = [];
        for (int i = 0; i < 10000 && !heard.Contains("LESSON_LINE_7"); i++)
        {
            Steps(1);
            heard.Add(Line);
        }
        Assert.Superset(new HashSet<string> { "LESSON_LINE_5", "LESSON_LINE_7" }, heard);
        Assert.DoesNotContain("LESSON_LINE_6", heard);
    }

    /// <summary>The server ends just before the player skips the lesson. He closes the game without waiting for a connection.</summary>
    [Fact]
    public void A_lesson_that_was_skipped_without_a_connection_does_not_come_again()
    {
        Begin();
        GoToLesson();
        LoseServer();
        TutorialManager.Instance!.OnClickSkip();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialSkip>());
        Press<GUIWindow_PopupTutorialSkip, PopupTutorialSkip>(static popup => popup.OnClickOk());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>() || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        // as if the game was killed: settings that were not saved yet are lost
        Store.Reload();
        MainSystem.Restart();
        GoToLobby();
        Assert.True(Player.IsCleardTutorial(1));
    }

    /// <summary>The film is shown before the first lesson, and never again by itself.</summary>
    [Fact]
    public void The_film_before_the_first_lesson_can_be_skipped_and_is_shown_once()
    {
        Begin();
        LookAt(isTold: true);
        Press<GUIWindow_PopupFullscreenVideo, PopupFullscreenVideo>(static film => film.OnSkipClick());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Assert.Null(SceneGame.Instance);
        // if the film ends in a minimised window, the lesson waits for the player
        Feed.Pause(true);
        Steps(1);
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static question => question.OnClickOk());
        Steps(60);
        Assert.False(MainSystem.SceneChanging);
        Feed.Pause(false);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
        MainSystem.Restart();
        LookAt(isTold: false);

        static void LookAt(bool isTold)
        {
            // Without a reader the game skips films and pages. Here it skips only those before the login.
            Sdk.HomePages.HasReader = false;
            Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
            Sdk.HomePages.HasReader = true;
            ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupFullscreenVideo>() || SceneGame.Instance is { IsPlayingGame: true });
            Assert.Equal(isTold, MainSystem.GUIMgr.IsShow<GUIWindow_PopupFullscreenVideo>());
        }
    }

    private static void GoToLesson()
    {
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
    }

    private static void AskAndStay()
    {
        TutorialManager.Instance!.OnClickSkip();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialSkip>());
        Assert.Equal(0, MainSystem.GameMain.Simulator_.GameSpeed);
        Visitor.Press(Key.Escape);
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialSkip>());
        Assert.Equal(1, MainSystem.GameMain.Simulator_.GameSpeed);
    }

    /// <summary>
    /// Plays one card after the other, on both lanes in turn. The hand must not stay empty for long, and the time that is left must not
    /// grow.
    /// </summary>
    private void PlayUntil(Func<bool> isSo)
    {
        int empty = 0;
        int silent = 0;
        string time = "";
        for (int end = frames + 10000; !isSo(); frames++)
        {
            Assert.True(frames < end, $"the lesson stands still at {Line}");
            Steps(1);
            Assert.False(time != "" && string.CompareOrdinal(TimeLeft, time) > 0, $"the clock jumps from {time} to {TimeLeft}");
            time = TimeLeft;
            if (Line != "")
                Assert.False(silent is > 0 and < ShortestSilence, $"the sentence flickers before {Line}");
            silent = Line == "" ? silent + 1 : 0;
            empty = Scene.bottomCardMgr is { IsPlaying: true } && IsHandEmpty() ? empty + 1 : 0;
            Assert.True(empty < LongestEmpty, $"nothing to play at {Line}");
            if (frames % FramesBetweenCards != 0 || Scene.bottomCardMgr is not { IsPlaying: true } hand)
                continue;
            GameCard?[] cards = [.. hand.handGrid!.Obj.All<GameHandCard>(), hand.heraldCardUI];
            if (Array.Find(cards, static card => card is { inGameCardData: not null, Obj.Active: true, CardLock: false }) is { } card)
                Drag(card, frames / FramesBetweenCards % 2 == 0 ? 6.5f : -6.5f);
        }
    }

    private static bool IsHandEmpty()
    {
        K.Logic.GameMain match = MainSystem.GameMain;
        return Array.TrueForAll(match.GetGameCardDataMgr(match.GetBottomUser())!.handCardArray, static card => card == null);
    }

    private static void Drag(GameCard card, float x)
    {
        Vec3 to = Scene.mainCamera!.ToScreen(new Vec3(x, K.Logic.GameConfig.Instance.GroundY, -4));
        Finger.Press(card.Obj);
        Steps(1);
        Vec2 from = Finger.PlaceOf(card.Obj);
        for (int i = 1; i <= 5; i++)
        {
            Feed.Move(Vec2.Lerp(from, new(to.X, to.Y), i / 5f));
            Steps(1);
        }
        Feed.Release();
    }
}
