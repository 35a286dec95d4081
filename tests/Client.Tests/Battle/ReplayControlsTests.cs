/*
 * Opens recorded battles with PlaybackDemos and operates them as a viewer would, by taps on the
 * screen or by calling the handlers of the buttons. The tests then compare the speed of the
 * simulator with the label beside the buttons, or look at the camera, the line of a played card
 * and the windows. Frames must pass between an action and its check, because the scene reacts
 * while the engine steps.
 */
using Gantry;
using RuneClash.Battle;
using Trellis;

namespace RuneClash.Tests.Battle;

public sealed class ReplayControlsTests : BattleTest
{
    private static float Speed => MainSystem.GameMain.Simulator_.GameSpeed;

    private static ReplayInGameUI Controls => Scene.inGameUI!.replayInGameUI!;

    private static string Label => Controls.lb_gameSpeed!.text;

    /// <summary>"+" and "-" change the speed, "o" stops the replay and ">" continues it.</summary>
    [Fact]
    public void The_buttons_of_a_replay_set_its_speed()
    {
        PlaybackDemos.Opening();
        // Each case starts at 1. "+++" ends at 4, the same as after two taps, so 4 is the upper
        // limit. "+o" stands still but the label keeps x2, and from there another "+" leads to 4
        // and lets the replay run again.
        foreach (
            (string taps, float speed, string label) in ((string, float, string)[])
                [
                    ("+", 2, "x2"),
                    ("+++", 4, "x4"),
                    ("++-", 2, "x2"),
                    ("---", 0.25f, "x0.25"),
                    ("+o", 0, "x2"),
                    ("+o>", 2, "x2"),
                    ("+o+", 4, "x4"),
                    ("o>", 1, "x1"),
                ]
        )
        {
            // The cases share one replay, so the speed left by the previous case must be undone.
            Controls.SetGameSpeed(1);
            foreach (char tap in taps)
            {
                Tap(
                    tap switch
                    {
                        '+' => "faster",
                        '-' => "slower",
                        'o' => "stop",
                        _ => "play",
                    }
                );
                // wait, so that the clicks don't count as a double click
                Steps(10);
            }
            // The taps are part of the comparison so that a failure names its case.
            Assert.Equal((taps, speed, label), (taps, Speed, Label));
        }
    }

    [Fact]
    public void A_speed_that_is_chosen_while_the_replay_opens_is_kept()
    {
        MainSystem.Begin = PlaybackDemos.Open;
        MainSystem.LoadMain();
        StepUntil(static () => SceneGame.Instance is { loadingState: SceneGame.LoadingState.LoadCompleted } && Controls.Obj.Active);
        // The controls are visible but the replay isn't running yet. Its start must not put the
        // speed back to 1.
        Controls.OnClick_SpeedUp();
        StepUntil(static () => Scene.IsPlayingGame);
        Assert.Equal((2, "x2"), (Speed, Label));
    }

    /// <summary>The button consists of three objects in the same place, one for each view. Only one of them is active.</summary>
    [Fact]
    public void Two_quick_clicks_on_the_camera_button_skip_one_view()
    {
        PlaybackDemos.Opening();
        ZoomBtn views = Engine.FindAll<ZoomBtn>().Single();
        int first = (int)views.zoomBtnType;
        for (int i = 0; i < 2; i++)
        {
            // Looked up anew for each tap, because the first tap changes which of the three
            // objects is active.
            Finger.Tap(new[] { views.zoomIn_Btn, views.zoomOut_Btn, views.topView_Btn }.First(static face => face!.Active)!);
            Steps(2);
        }
        // The views are numbered 1 to 3 and two clicks go two steps on: 1 leads to 3, 2 to 1 and 3
        // to 2.
        Assert.Equal(((first + 1) % 3) + 1, (int)views.zoomBtnType);

        foreach (bool isNear in (bool[])[true, false])
        {
            if (isNear)
                views.OnZoomIn();
            else
                views.OnZoomOut();
            Steps(20);
            Assert.Equal(isNear ? 1 : 0, views.gameCameraZoom!.ZOOM_VALUE);
        }
    }

    [Fact]
    public void The_camera_also_comes_near_while_a_replay_is_paused()
    {
        PlaybackDemos.Paused();
        ZoomBtn views = Engine.FindAll<ZoomBtn>().Single();

        views.OnZoomIn();
        // The zoom has to arrive although the replay stands still, so it can't depend on the speed
        // of the game.
        Steps(20);

        Assert.Equal(1, views.gameCameraZoom!.ZOOM_VALUE);
    }

    [Fact]
    public void The_line_from_a_played_card_begins_at_this_card_after_a_paused_replay_was_resized()
    {
        PlaybackDemos.Opening();
        StepUntil(static () => Engine.FindAll<ReplayCardUseLine>().Exists(static line => line.lineRender!.lr!.Count > 20));
        // Stopped so that the replay doesn't move on while the distances before and after the
        // resize are compared.
        Controls.OnStop();
        ReplayCardUseLine line = Engine.FindAll<ReplayCardUseLine>().Find(static line => line.lineRender!.lr!.Count > 20)!;
        float before = DistanceToNextCard();
        Feed.Resize(700, 900);
        Steps(5);
        // The distance may shrink, but it may grow by 5 pixels at most.
        Assert.InRange(DistanceToNextCard(), 0, before + 5);

        // Distance on the screen between the first point of the line and the nearest card. Both
        // hands are searched, because either player may have played the card.
        float DistanceToNextCard()
        {
            Vec3 start = Scene.mainCamera!.ToScreen(line.lineRender!.lr![0]);
            return new[] { Scene.bottomCardMgr!, Scene.topCardMgr! }
                .SelectMany(static hand => hand.handGrid!.Obj.All<GameHandCard>())
                .Min(card => Vec2.Distance(Finger.PlaceOf(card.Obj), new(start.X, start.Y)));
        }
    }

    [Fact]
    public void Leaving_a_replay_asks_first_and_pauses_it()
    {
        PlaybackDemos.Opening();
        Tap("faster");
        Tap("leave replay");
        Steps(10);
        // The open question holds the replay at 0. Cancelling must bring back the 2 chosen before,
        // not 1.
        Assert.Equal(0, Speed);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickCancel();
        Steps(10);
        Assert.Equal((2, "x2"), (Speed, Label));

        Tap("leave replay");
        Steps(10);
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickOk();
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        // The doubled speed must not remain in the lobby.
        Assert.Equal(1, Gantry.Clock.Scale);
        Assert.False(MainSystem.userData.IsExistPrevReplay);
    }

    [Fact]
    public void The_end_of_a_battle_has_its_own_speed()
    {
        PlaybackDemos.Middle();
        Controls.SetGameSpeed(4);
        StepUntil(static () => MainSystem.GameMain.IsGameOver);
        // Read after the battle is over, because the end sets a speed of its own. The three calls
        // below must then have no effect, and leaving must not open the question.
        float speed = Speed;
        Controls.OnClick_SpeedUp();
        Controls.OnStop();
        Controls.GotoLobby();
        Steps(2);
        Assert.Equal(speed, Speed);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    [Fact]
    public void The_camera_returns_to_its_usual_place_at_the_end_of_a_battle()
    {
        PlaybackDemos.Middle();
        GameCameraZoom zoom = Engine.Find<GameCameraZoom>()!;
        zoom.ZOOM_VALUE = 1;
        Controls.SetGameSpeed(4);
        StepUntil(static () => MainSystem.GameMain.IsGameOver);
        // The view stays near at the moment of the end and goes back during the following frames.
        Assert.Equal(1, zoom.ZOOM_VALUE);
        Steps(300);
        Assert.Equal(0, zoom.ZOOM_VALUE);
    }
}
