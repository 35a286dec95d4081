/*
 * Tests what a player or spectator sees around a battle: the camera and its shaking, the fall of
 * the last tower, windows and portraits, and how practice battles begin, are balanced and end.
 * Most tests start a battle between two AI players with Watch and force an event, often by setting
 * the health of a main tower to 0. The others replace MainSystem.Begin or go through the lobby to
 * reach a different kind of battle. After the event they step frames until the scene has reacted.
 * Seed 5 is used throughout for watched battles.
 */
using Gantry;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;

namespace RuneClash.Tests.Battle;

public sealed class SceneTests : BattleTest
{
    private static Vec3 Eye => Scene.mainCamera!.Transform.Position;

    [Fact]
    public void The_camera_shakes_for_the_more_important_event_and_returns_to_its_place()
    {
        Watch(5);
        Vec3 rest = Eye;
        CameraManager camera = CameraManager.Instance;

        // The strong shake must come first. If the short signal that follows replaced it, the
        // shaking would be over after its single frame and the check of IsShaking would fail.
        camera.OnEventCamera(CameraManager.Event.GameEnd);
        Steps(2);
        camera.AddSignal(null, new SignalCamera { endFrame = 1 });
        Steps(2);

        Assert.True(camera.IsShaking);
        Assert.NotEqual(rest, Eye);
        Lens lens = Scene.mainCamera!.Obj.Get<Lens>()!;
        // The blur of colours at the edges belongs to the shaking and must be switched off again
        // with it.
        Assert.True(lens.Enabled && lens.ChromaticAberration > 0);

        StepUntil(() => !camera.IsShaking);
        Steps(2);
        Assert.False(lens.Enabled);
        // The small tolerance allows for rounding when the camera moves back.
        Assert.InRange(Vec3.Distance(rest, Eye), 0, 1e-3f);
    }

    /// <summary>A slow computer may draw only 15 frames a second instead of 60.</summary>
    [Theory]
    [InlineData(15)]
    [InlineData(60)]
    public void The_camera_shakes_equally_long_at_each_frame_rate(int rate)
    {
        Watch(5);
        CameraManager.Instance.OnEventCamera(CameraManager.Event.ExtraTime);
        int pictures = 0;
        for (; CameraManager.Instance.IsShaking; pictures++)
            Engine.Step(1.0 / rate);
        // Frames divided by the rate are seconds. At 15 frames a second 5 or 6 pictures are
        // accepted, at 60 from 18 to 24, so a shake counted in frames would fail at one of the
        // rates.
        Assert.InRange((double)pictures / rate, 0.3, 0.4);
    }

    /// <summary>
    /// The side towers share a model. `SignalBase.PreLoad` runs for only one of the units that share a model, but each of them must shake
    /// the camera.
    /// </summary>
    [Fact]
    public void The_camera_shakes_for_every_tower_that_falls()
    {
        Watch(5);
        UnitProperty[] towers =
        [
            .. MainSystem
                .GameMain.UnitManager_.UnitList.Select(static unit => unit.UnitProp)
                .Where(static row => row.UNIT_TYPE == enumUnitType.TOWER),
        ];
        // Goes from each tower's row to the track "die" of its model and collects the camera
        // signals there.
        SignalCamera[] shakes =
        [
            .. towers.SelectMany(static row =>
                LogicMain.SignalTrackMgr.Find(row.UNIT_ID, row.MODEL)!.GetTrack("die")!.signalList.OfType<SignalCamera>()
            ),
        ];

        // Six towers with one shake each. A smaller number would mean that a tower falls without
        // shaking the camera.
        Assert.Equal(6, shakes.Length);
        // A signal without its curve has nothing to move the camera by, so towers that share a
        // model must have received it as well.
        Assert.All(shakes, static shake => Assert.NotNull(shake.curveY));

        // the fall of the main tower, which decides the battle, must shake the camera, too
        MainSystem.GameMain.UnitManager_.UnitList.First(static unit => unit.UnitProp.IsMainGuardian()).Status.SetHp(0);
        StepUntil(static () => DisplayDefeat.Instance.IsPlaying);
        Steps(2);
        Assert.True(CameraManager.Instance.IsShaking);
    }

    /// <summary>A player who is busy with his cards must not skip the fall by accident.</summary>
    [Fact]
    public void A_press_skips_the_animation_after_the_last_tower_but_not_its_fall()
    {
        Watch(5);
        MainSystem.GameMain.UnitManager_.UnitList.First(static unit => unit.UnitProp.IsMainGuardian()).Status.SetHp(0);
        StepUntil(static () => DisplayDefeat.Instance.IsPlaying);
        // The elements are evaluated from left to right in the same battle. The first press comes
        // 40 frames after the start of the fall and must do nothing. The second comes at frame 95
        // (40 + 5 + 50) and must open the result.
        Assert.Equal((false, true), (Press(40), Press(50)));

        // Waits, presses and releases, and tells whether the window of the result exists 5 frames
        // later.
        static bool Press(int frames)
        {
            Steps(frames);
            Feed.Press();
            Feed.Release();
            Steps(5);
            return Engine.Find<BaseInGameEndUI>() != null;
        }
    }

    /// <summary>
    /// He has a camera of his own, which draws over all windows. In the old size, he would cover the title of a narrower window.
    /// </summary>
    [Fact]
    public void The_Herald_on_the_result_screen_follows_the_size_of_the_window_and_does_not_cover_the_waiting_icon()
    {
        Watch(5);
        MainSystem.GameMain.UnitManager_.UnitList.First(static unit => unit.UnitProp.IsMainGuardian()).Status.SetHp(0);
        // The figure and its camera appear some time after the tower has fallen, so both are
        // awaited before the size is changed.
        StepUntil(static () => Engine.Find<VictorStand>()?.Obj.Below<SceneCamera>() != null);
        float before = MainSystem.uiCamera!.cachedCamera!.Size;

        Feed.Resize(800, 860);
        Steps(2);

        float size = MainSystem.uiCamera.cachedCamera.Size;
        // If the resize had not changed the interface camera, equal sizes below would prove
        // nothing.
        Assert.NotEqual(before, size);
        SceneCamera own = Engine.Find<VictorStand>()!.Obj.Below<SceneCamera>()!;
        Assert.Equal((size, true), (own.Size, own.Enabled));
        // First true, then false, so that the camera must also come back when the icon disappears.
        foreach (bool isWaiting in (bool[])[true, false])
        {
            MainSystem.ShowLoading(isWaiting);
            Steps(20);
            Assert.Equal(isWaiting, !own.Enabled);
        }
    }

    [Fact]
    public void The_speech_bubble_of_a_unit_is_on_the_layer_of_the_interface()
    {
        // Starts 30 seconds into the battle instead of at its beginning.
        Watch(5, from: 30);

        Engine.FindAll<UnitActor>()[0].ShowSpeechBubble("LESSON_GRANDMOTHER");
        Steps(2);

        SceneObject bubble = Engine.Find<TutorialBubbleSpeech>()!.Obj;
        Assert.True(bubble.Active);
        // The widgets lie on separate objects, each with its own layer, so checking the outer
        // object would not be enough.
        Assert.All(bubble.All<Trellis.UIWidget>(), static part => Assert.Equal(HUDRoot.go!.Layer, part.Obj.Layer));
    }

    [Fact]
    public void The_Heralds_portrait_in_a_battle_shows_his_costume()
    {
        Watch(5);
        BaseInGameUserInfo panel = Engine.Find<BaseInGameUserInfo>()!;
        GameUser user = MainSystem.GameMain.UserManager_.BottomUser!;
        // The costume's id is one above the card's own id, so the panel can't pass by showing the
        // usual face.
        int coat = user.Deck.HeraldCard!.skinId = user.Deck.HeraldCard.CardBaseId + 1;

        // The panel was already filled when the battle began, so it has to be filled again to take
        // over the costume.
        panel.Init(enumGameMode.SCORE, Scene.inGameUI!, user);

        Assert.Equal(
            ($"face_{coat}", DB_OutGame.Instance.FindCardPortrait(coat)!.GetLobbyColor()),
            (panel.hrFace!.spriteName, panel.scoreBG!.color)
        );
    }

    [Fact]
    public void The_pause_asks_a_spectator_whether_to_go_on_watching()
    {
        Watch(5);

        MainSystem.gameApplicatonPause.OnPause(true);
        Steps(5);

        // The button that cancels the question carries the offer to go on watching.
        Assert.Equal(
            StringTable.Get("TEMPORARY_PAUSE_POPUP_WATCH_BTN"),
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.lb_btnCancel!.text
        );
    }

    [Fact]
    public void The_countdown_disappears_when_the_last_tower_falls()
    {
        Watch(5);
        // Shown directly, so that the test doesn't depend on the time left in the battle.
        Scene.inGameUI!.ShowInGameCountDown(7);
        SceneObject number = Scene.inGameUI.inGameCountdown!.Obj;
        // Makes sure that the number was visible, otherwise its absence at the end would mean
        // nothing.
        Assert.True(number.Active);

        MainSystem.GameMain.UnitManager_.UnitList.First(static unit => unit.UnitProp.IsMainGuardian()).Status.SetHp(0);
        StepUntil(static () => DisplayDefeat.Instance.IsPlaying);

        Assert.False(number.Active);
    }

    [Fact]
    public void The_camera_moves_to_the_top_view_and_back()
    {
        Watch(5);
        Vec3 rest = Eye;

        CameraManager.Instance.SetCameraTopView(true, 0);
        Steps(1);
        // From the top the camera is higher and closer to the middle of the board. The comparison
        // also requires that its usual place has a positive X.
        Assert.True(Eye.Y > rest.Y && System.MathF.Abs(Eye.X) < rest.X);

        CameraManager.Instance.SetCameraDefaultView(true, 0);
        Steps(1);
        Assert.InRange(Vec3.Distance(rest, Eye), 0, 1e-3f);
    }

    [Theory]
    [InlineData(enumTeam.Blue, 1280, 720)]
    [InlineData(enumTeam.Red, 1280, 720)]
    [InlineData(enumTeam.Blue, 960, 720)]
    [InlineData(enumTeam.Blue, 500, 900)]
    public void Each_player_sees_his_towers_on_the_left_and_the_whole_board(enumTeam seat, int width, int height)
    {
        // Watch has no parameter for the seat, so the start is written out here.
        MainSystem.Begin = () => WatchedBattle.Start(5, seat: seat);
        MainSystem.LoadMain();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        Feed.Resize(width, height);
        Steps(2);

        Unit[] towers = [.. MainSystem.GameMain.UnitManager_.UnitList.Where(static unit => unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER)];

        Assert.Equal(6, towers.Length);
        Assert.All(
            towers,
            tower =>
            {
                Vec3 seen = Scene.mainCamera!.ToViewport(tower.Position.ToVector3_Gantry());
                // In the viewport, X runs from 0 at the left edge to 1 at the right. A tower must
                // be in the left half exactly if it belongs to the team in the seat.
                Assert.Equal(tower.Team == seat, seen.X < 0.5f);
                // The margins keep the towers away from the edges of the window in narrow and wide
                // formats alike.
                Assert.InRange(seen.X, 0.05f, 0.95f);
                Assert.InRange(seen.Y, 0.2f, 0.9f);
            }
        );
    }

    [Fact]
    public void A_practice_battle_gives_the_player_a_hand_and_an_opponent_that_plays()
    {
        MainSystem.Begin = static () =>
        {
            // There is no lobby before this battle, so the logic has to be loaded before the
            // training can be set up.
            MainSystem.Load_LogicMain();
            MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.NORMAL);
        };
        MainSystem.LoadMain();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });

        // Towers stand from the start, so a red unit of another type shows that the opponent has
        // played a card.
        StepUntil(static () =>
            MainSystem.GameMain.UnitManager_.UnitList.Any(static unit =>
                unit is { Team: enumTeam.Red, UnitProp.UNIT_TYPE: not enumUnitType.TOWER }
            )
        );

        // the first cards are dealt one after the other
        StepUntil(() => Scene.bottomCardMgr!.handGrid!.Obj.All<GameHandCard>().Count(static card => card.inGameCardData != null) >= 4);
        Assert.Empty(Complaints);
    }

    /// <summary>
    /// Practice leads back to the window in which the player started it. A later battle without a server must not open that window.
    /// </summary>
    [Fact]
    public void A_battle_without_a_server_leads_back_to_the_title()
    {
        LobbyDemos.Lobby();
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        // The last argument is the window to return to. The restart below interrupts this
        // practice, and the battle after it must not inherit the argument.
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.NORMAL, SceneLobby.ShowDeckEditorUI);
        MainSystem.Restart();
        StepUntil(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        // Here the login leads straight into a battle.
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);

        Scene.EndToExit();
        StepUntil(static () => MainSystem.SceneBase_ is SceneTitle && !MainSystem.SceneChanging);
        // A window could still open some frames after the title has appeared, so the check waits.
        Steps(10);

        Assert.Null(MainSystem.GUIMgr.GetLastWindow());
    }

    [Fact]
    public void Towers_of_a_practice_opponent_are_as_strong_as_the_players()
    {
        MainSystem.Begin = static () =>
        {
            MainSystem.Load_LogicMain();
            K.NetworkPackets.PlayerList.Player player = AiBattle.OwnPlayer();
            // The rank must be set before SetUp receives the player. A higher rank makes the
            // towers stronger than their table row, which the last check relies on.
            player.rank = player.rankReal = 6;
            TrainingAI.SetUp(DB.Instance.GetTrainingInfo(1, 1201, enumDifficulty.NORMAL)!, enumPlayMode.Training, player, 1);
            RuneClash.Net.NetworkClientForGame.EnterBattle(K.NetworkPackets.GAME_TYPE.pvp);
        };
        MainSystem.LoadMain();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });

        // Sorted by health, so that the two teams can be compared whatever their order in
        // UnitList.
        int[] Towers(enumTeam team) =>
            [
                .. MainSystem
                    .GameMain.UnitManager_.UnitList.Where(unit => unit.Team == team && unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER)
                    .Select(static unit => unit.Status.MaxHp)
                    .Order(),
            ];

        Assert.Equal(Towers(enumTeam.Blue), Towers(enumTeam.Red));
        // The last element is the strongest tower. Without this check two teams with plain values
        // from the table would also count as equal.
        Assert.True(Towers(enumTeam.Red)[^1] > DB.Instance.FindUnitProperty(310101)!.MAX_HP);
    }

    /// <summary>A new season can lower the player's rank. His cards keep their levels, but don't fight at them.</summary>
    [Fact]
    public void Cards_fight_in_practice_at_the_level_that_the_players_rank_allows()
    {
        LobbyDemos.Lobby();
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        UserData player = MainSystem.userData;
        K.NetworkPackets.SimpleDeckSlot card = player.GetSimpleDeckByDeckNo(player.CurrentDeckIndex)!.slots![0];
        // Level 12 is more than rank 5 allows, so the card has to fight at a lower level.
        card.level = 12;
        player.PvpInfo!.seasonRank = 5;

        // The expected level comes from the same rule that the game uses for ranks, not from a
        // fixed number, so a change to the table doesn't break the test.
        Assert.Equal(UserData.GetCardConfigLevel(5, 12, out bool isLowered), AiBattle.OwnPlayer().deck!.cards![0].level);
        // Proves that the rank really lowered the level. Otherwise the comparison above would pass
        // with an unchanged 12.
        Assert.True(isLowered);
    }
}
