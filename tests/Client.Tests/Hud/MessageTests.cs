/*
 * Checks which hints, warnings, ranks and rewards the player sees during a battle and on its
 * result screens. Tests about the running battle start it with Begin, call the HUD objects
 * directly and let frames pass with Steps or StepUntil. Tests about the result open it through
 * HudDemos or ResultDemos, and those about ranked points prepare it with Gain. The match and
 * MainSystem.userData are shared state, so play mode, points and season have to be set before the
 * call that turns them into labels.
 */
using Gantry;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Battle;
using Trellis;

namespace RuneClash.Tests.Hud;

public sealed class MessageTests : PlayedBattle
{
    /// <summary>Each hint about the state of the battle is shown at most once in an online battle, and never in practice.</summary>
    [Fact]
    public void A_hint_is_shown_once_in_a_battle_against_others()
    {
        Begin(3);
        InGameMessage message = Scene.inGameUI!.inGameMessage!;
        // Begin starts a battle against the computer, which counts as practice, so this hint must
        // not switch the message on.
        message.AddInGameMessage(InGameMessage.enumMessageType.MainIsUnderAttack);
        Assert.False(message.Obj.Active);

        // The mode changes before Init, so whatever Init takes from the match already belongs to
        // an online battle.
        Match.playMode = enumPlayMode.MultiWithAI;
        message.Init(Match);
        message.AddInGameMessage(InGameMessage.enumMessageType.MainIsUnderAttack);
        // The second hint has to queue: the label still holds the first text right after this call
        // and changes only as frames pass.
        message.AddInGameMessage(InGameMessage.enumMessageType.MoreThan30Percent);
        Assert.Equal("Your main tower is under attack!", message.mainLabel!.text);
        StepUntil(() => message.mainLabel.text == "You are in the lead");
        StepUntil(() => !message.Obj.Active);

        // The display is empty again, so a repeated hint would become visible at once, as the
        // first one did. It stays hidden because it has already been shown in this battle.
        message.AddInGameMessage(InGameMessage.enumMessageType.MainIsUnderAttack);
        Assert.False(message.Obj.Active);
    }

    [Fact]
    public void The_alarm_does_not_wait_until_a_less_urgent_hint_has_gone()
    {
        Begin(3);
        InGameMessage message = Scene.inGameUI!.inGameMessage!;
        Match.playMode = enumPlayMode.MultiWithAI;
        message.Init(Match);
        // The order is the reverse of the test above: here the less urgent hint is already on
        // display when the alarm arrives, and the alarm has 60 frames to replace it.
        message.AddInGameMessage(InGameMessage.enumMessageType.MoreThan30Percent);
        message.AddInGameMessage(InGameMessage.enumMessageType.MainIsUnderAttack);
        Steps(60);
        Assert.Equal("Your main tower is under attack!", message.mainLabel!.text);
    }

    [Fact]
    public void The_banner_about_double_mana_tells_the_seconds_until_then()
    {
        Begin(3);
        GameConfigData config = DB.Instance.ConfigData;
        int before = config.INGAMEMESSAGE_RUNECLASH_SECONDAGO;
        // The number in the expected text is the one set here, which shows that the banner reads
        // the configuration.
        config.INGAMEMESSAGE_RUNECLASH_SECONDAGO = 7;
        Scene.OnTimeEvent(enumGameTimeEvent.ManaDoubleTimeAgo);
        // The configuration is shared through DB.Instance. It is restored before the assertion, so
        // that a failed comparison does not leave the 7 to other tests.
        config.INGAMEMESSAGE_RUNECLASH_SECONDAGO = before;
        Assert.Equal("Twice the mana in 7 seconds", Scene.inGameUI!.inGameAlert!.mainLabel!.text);
    }

    /// <summary>A bubble shows a tower outside the screen that is attacked, and the panel of a player with few towers glows.</summary>
    [Fact]
    public void The_next_battle_begins_without_the_warnings_of_the_last_one()
    {
        Begin(3);
        // Bubbles belong to towers outside the screen, so the zoom is set first and gets two
        // frames before the alerts.
        Engine.Find<GameCameraZoom>()!.ZOOM_VALUE = 1;
        Steps(2);
        foreach (Unit tower in Match.UnitManager_.UnitList)
            Scene.inGameUI!.OnAlertTargetCircle(tower);
        // The main guardian keeps its hit points, so the player is left with few towers instead of
        // none.
        foreach (
            Unit tower in Match.UnitManager_.UnitList.Where(static unit => unit.Team == Player.Team && !unit.UnitProp.IsMainGuardian())
        )
            tower.Status.SetHp(0);
        // Both warnings must be visible before the restart, otherwise the checks below would pass
        // without proving anything.
        StepUntil(static () => IsGlowing && HasBubble);

        AiBattle.Again();

        // The glow must be gone as soon as the new battle shows its panels, while the bubbles have
        // until play begins.
        StepUntil(static () => Scene.inGameUI!.inGameUIProducePhase == InGameUI.ProducePhase.BattleUIShow);
        Assert.False(IsGlowing);
        StepUntil(static () => Scene.IsPlayingGame);
        Assert.False(HasBubble);
    }

    [Fact]
    public void A_touch_on_the_rank_explains_its_points()
    {
        HudDemos.Softened();
        InGameEndUI_TowerDestory result = MainSystem.GUIMgr.GetUI<GUIWindow_InGameEndUI_TowerDestory>()!.GetUI<InGameEndUI_TowerDestory>()!;
        // the two explanations would overlap, so only one of them is shown
        Assert.Equal((false, true), Notes());

        // Notes gives the explanation of the rank points first and that of the mastery benefit
        // second. Each tap must show one and hide the other.
        Tap("rank/icon");
        Assert.Equal((true, false), Notes());

        Tap("rank/softened");
        Assert.Equal((false, true), Notes());

        (bool, bool) Notes() => (result.rankPointToolTipeRoot!.Active, result.rankPoint_MasteryBenefitTooltip!.Active);
    }

    [Fact]
    public void The_Herald_of_the_result_is_hidden_behind_a_message()
    {
        HudDemos.Lost();
        // Single throws unless there is exactly one stand with exactly one camera, so the test
        // cannot watch the wrong one.
        SceneCamera eye = MainSystem.GUIMgr.Obj.All<VictorStand>().Single().Obj.All<SceneCamera>().Single();
        Assert.True(eye.Enabled);

        MainSystem.ShowPopupOk("The line is broken.");
        Steps(2);
        Assert.False(eye.Enabled);

        MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.onBack();
        // Closing the message may take several frames, so the test waits for the camera instead of
        // counting.
        StepUntil(() => eye.Enabled);
    }

    /// <summary>The player has won one battle. `needed` is the number of victories that fill the first box.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void A_box_that_a_victory_has_filled_is_marked(int needed, bool isFull)
    {
        HudDemos.Won();
        InGameEndUI_TowerDestory end = MainSystem.GUIMgr.GetUI<GUIWindow_InGameEndUI_TowerDestory>()!.GetUI<InGameEndUI_TowerDestory>()!;
        // Only the first box depends on the test case. With one victory, a goal of 1 is reached
        // and a goal of 2 is not. The second box needs 5 and stays out of reach in both cases.
        MainSystem.userData.Parse_ResponseMatchReward([
            new()
            {
                id = 1,
                point = needed,
                boxGroupId = 2000001,
            },
            new()
            {
                id = 2,
                point = 5,
                boxGroupId = 2000002,
            },
        ]);
        // Two records are set one after the other, so that the victory appears as a change from
        // the first to the second.
        MainSystem.userData.SetPvpInfo(new());
        MainSystem.userData.SetPvpInfo(new() { rewardWins = 1 });
        Match.playMode = enumPlayMode.Multi;
        end.SetPagePhase(InGameEndUI_TowerDestory.PagePhase.Reward);

        Assert.True(end.inGameUIBoosterSlot!.Set());
        // The mark belongs to an animation, which gets 30 frames before it is checked.
        Steps(30);

        Assert.Equal(isFull, end.inGameUIBoosterSlot._checkAni!.Obj.Active);
    }

    /// <summary>A new season takes points only from the best players. Here it reduces 2700 points to 2500.</summary>
    [Theory]
    [InlineData(2010, 2018, "+8")]
    [InlineData(2700, 2510, "+10")]
    public void A_victory_brings_points_also_over_the_end_of_a_season(int before, int now, string told) =>
        Assert.Equal(told, Gain(before, now, 2).rankPointLbl!.text);

    /// <summary>Nothing comes after the highest rank and the highest mastery, so the labels of their bars name no goal.</summary>
    [Theory]
    [InlineData(2650, 2660, "2,660")]
    [InlineData(2595, 2605, "2,605")]
    public void The_bars_of_the_best_have_no_goal(int before, int now, string told)
    {
        // Season 1 is also the season of the earlier record in Gain, so no points are reduced
        // here.
        InGameEndUI_TowerDestory end = Gain(before, now, 1);
        end.SetPagePhase(InGameEndUI_TowerDestory.PagePhase.Reward);
        Steps(90);

        // The first label holds only the player's own points, with a separator for thousands, and
        // the second stays empty.
        Assert.Equal((told, ""), (end.rankPointGauge!.Label_Amount!.text, end.hrMasteryGauge!.Label_Amount!.text));
    }

    [Fact]
    public void The_player_panel_shows_a_new_rank_too()
    {
        // The step from 90 to 105 points reaches a new rank. The large icon and the small one in
        // the player's panel are separate sprites, and both must change.
        InGameEndUI_TowerDestory end = Gain(90, 105, 1);
        end.SetPagePhase(InGameEndUI_TowerDestory.PagePhase.Reward);
        Steps(120);

        Assert.Equal(("grade_02", "grade_02"), (end.rankPointIcon!.spriteName, end.meUserInfo!.spr_rankIcon!.spriteName));
    }

    [Fact]
    public void A_new_rank_announces_new_cards_only_if_there_are_some()
    {
        ResultDemos.Climb();
        InGameRankChange window = MainSystem.GUIMgr.GetUI<GUIWindow_InGameRankChange>()!.GetUI<InGameRankChange>()!;
        SceneObject promise = window.rankUP_Obj!.newUnlockCardDescRoot!;
        Assert.True(promise.Active);

        // The same window is used again for the step from tier 6 to 7, which brings no new cards.
        // The promise left visible by the first climb must therefore be switched off.
        window.OnRankUp(DB.Instance.FindTierRankProperty(6), DB.Instance.FindTierRankProperty(7), 6, 7, null);
        Assert.False(promise.Active);
    }

    [Theory]
    [InlineData("ResultDemos.Climb")]
    [InlineData("ResultDemos.Fall")]
    public void A_click_on_the_new_rank_goes_on(string demo)
    {
        Demos.All[demo]();
        InGameRankChange window = MainSystem.GUIMgr.GetUI<GUIWindow_InGameRankChange>()!.GetUI<InGameRankChange>()!;
        // Climb shows the page for a higher rank and Fall the one for a lower rank. The next
        // assertion fails if neither is active.
        InGameRankChange_Slot page = window.rankUP_Obj!.Obj.Active ? window.rankUP_Obj : window.rankDOWN_Obj!;
        Assert.True(page.Obj.Active);
        Finger.Tap(page.nextTier!.Obj);
        Steps(2);
        Assert.False(page.Obj.Active);
    }

    [Fact]
    public void The_message_about_the_last_played_card_disappears_after_the_battle()
    {
        Begin(3);
        SummonAlertManager alerts = SummonAlertManager.Instance!;
        alerts.ApplySignal(DB.Instance.CardTable.Values.First(), 0, enumTeam.Red);
        // The battle is ended right after the alert was requested, so the alert has to vanish
        // although play has stopped.
        Match.Rule_.ForceSetGameOver(enumGameResult.BlueWin);

        Steps(70);

        Assert.False(alerts.summonAlertRight!.targetTransform!.Obj.OwnActive);
    }

    [Fact]
    public void Timers_of_units_disappear_at_the_end_of_the_battle()
    {
        Begin(3);
        SummonNotificationManager.Instance!.ShowSummonTimer(1.5f, true, default);
        // The timer is fetched while it is shown, and the same object is checked after the end.
        SummonTimer clock = Scene.inGameUI!.Obj.All<SummonTimer>().Single();
        Match.Rule_.ForceSetGameOver(enumGameResult.BlueWin);

        Steps(2);

        Assert.False(clock.Obj.Active);
    }

    /// <summary>In this mode a draw says nothing about the number of fallen towers, because only their hit points count.</summary>
    [Fact]
    public void A_draw_for_life_is_not_explained_by_the_number_of_towers()
    {
        HudDemos.ForLife();
        string reason = BattleReason.Of(Player, Match.UserManager_.TopUser!, BaseInGameEndUI.enumWinType.Draw);

        Assert.Equal("TXT_BATTLE_END_LIFE_DRAW", reason);
        // Of returns a key, not a text. If the table gave the key back unchanged, the player would
        // read the raw key.
        Assert.NotEqual(reason, StringTable.Get(reason));
    }

    /// <summary>The ranked season has ended during the battle, so the player begins the next one with a lower rank.</summary>
    [Fact]
    public void The_result_of_an_arena_battle_mentions_neither_sparks_nor_ranks()
    {
        HudDemos.WonForLife();
        MainSystem.userData.user = new();
        // Falling from 3000 to 2500 points would be a reason to announce a lower rank. The arena
        // result must leave that notice off.
        foreach (int points in (int[])[3000, 2500])
            MainSystem.userData.SetPvpInfo(new() { seasonPoint = points });
        Match.playMode = enumPlayMode.ArenaStandard;
        InGameEndUI end = MainSystem.GUIMgr.GetUI<GUIWindow_InGameEndUI>()!.GetUI<InGameEndUI>()!;

        end.SetResult(enumGameResult.BlueWin, GAME_TYPE.Arena_standard, [], null, 0);

        Assert.Equal((false, false), (end.meDefaultUserInfo!.lumenPassItemObj!.OwnActive, MainSystem.userData.isNoticeRankChange));
    }

    /// <summary>Shows the result of a ranked victory with a Herald of the highest mastery.</summary>
    private static InGameEndUI_TowerDestory Gain(int before, int now, int season)
    {
        HudDemos.Won();
        MainSystem.HrMasteryManager_.SetPrevHr(new() { cardBaseId = 1101, masteryPoint = 930 });
        // A new user drops the records of the demo, so the two calls below alone decide the
        // earlier and the current points.
        MainSystem.userData.user = new();
        MainSystem.userData.SetPvpInfo(new() { lastUpdateSeasonKey = 1, seasonPoint = before });
        // A season other than 1 means that the season ended in between, and the gain counts from
        // the reduced points: 2700 becomes 2500, so 2510 gives +10. 2010 is not reduced, so 2018
        // gives +8.
        MainSystem.userData.SetPvpInfo(new() { lastUpdateSeasonKey = season, seasonPoint = now });
        Match.playMode = enumPlayMode.Multi;
        InGameEndUI_TowerDestory end = MainSystem.GUIMgr.GetUI<GUIWindow_InGameEndUI_TowerDestory>()!.GetUI<InGameEndUI_TowerDestory>()!;
        // The reward names only the item and no amount, so the gain shown has to come from the two
        // records.
        end.SetReward([new() { itemId = UserData.RankPointItemId }], BaseInGameEndUI.enumWinType.Win, 0);
        return end;
    }

    private static bool IsGlowing => Scene.inGameUI!.GetInGameUserInfo(Player.Team)!.warnningEffect[0]!.Active;

    /// <summary>
    /// One visible bubble is enough for true, so a false result means that none is left.
    /// </summary>
    private static bool HasBubble => Engine.FindAll<InGameTargetCircle>().Exists(static bubble => bubble.Obj_Visible!.Active);
}
