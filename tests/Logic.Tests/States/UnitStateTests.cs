/*
 * Drives units through their states, moves and animations, and checks what happens when a new
 * request meets one that is still at work. Most tests cast an ability or call `TransitionState`,
 * let some frames pass and then look at the state, the position or the hit points. A requested
 * state begins in an update of the state machine, so a check of the current state needs an
 * `OnUpdate` or a step after the request. Abilities last milliseconds and steps count frames of
 * 1/30 s, so 300 ms are 9 frames.
 */
using System;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.States;

public class UnitStateTests
{
    private const float Frame = 1f / 30f;

    /// <summary>
    /// `accepted` means that the request returns a state, `begins` that this state is the current
    /// one after the next update. The two differ for a frozen unit: a forced stun is returned but
    /// doesn't become the current state, while a knockback does so even without force. Of the
    /// states requested from a dead unit, just `DieAndRevive` is accepted, and force doesn't help
    /// the others.
    /// </summary>
    [Theory]
    [InlineData("walks", enumUnitState.Stun, false, true, true)]
    [InlineData("walks", enumUnitState.Default, false, true, true)]
    [InlineData("told to stay", enumUnitState.Default, false, false, false)]
    [InlineData("told to stay", enumUnitState.Default, true, true, true)]
    [InlineData("frozen", enumUnitState.Stun, true, true, false)]
    [InlineData("frozen", enumUnitState.KnockBack, false, true, true)]
    [InlineData("dead", enumUnitState.Default, true, false, false)]
    [InlineData("dead", enumUnitState.UseSkill, true, false, false)]
    [InlineData("dead", enumUnitState.DieAndRevive, false, true, true)]
    public void Some_states_take_precedence_over_others(string unitIs, enumUnitState state, bool force, bool accepted, bool begins)
    {
        using AbilityStage stage = new();
        Unit unit = stage.Target;
        stage.Step(3);
        // "walks" needs no case, because the unit is already in that condition after the three
        // frames.
        switch (unitIs)
        {
            case "told to stay":
                stage.Cast(enumAbility.STATE_IDLE, 1000);
                // Lets the state machine take up the order to stay before `before` is read.
                // Otherwise that change could be mistaken for an effect of the request below.
                unit.Fsm.OnUpdate(Frame);
                break;
            case "frozen":
                stage.Cast(enumAbility.FREEZE, 1000);
                break;
            case "dead":
                unit.Status.SetHp(0);
                break;
        }
        UnitFsmStateBase? before = unit.Fsm.CurState;
        UnitFsmStateBase? requested = unit.Fsm.TransitionState(state, force);
        unit.Fsm.OnUpdate(Frame);
        Assert.Equal(accepted, requested != null);
        Assert.Equal(begins, requested != null && unit.Fsm.CurState == requested);
        // A request for the present state returns the same object, so nothing changes although
        // `begins` is true. The second half of the condition covers that. After a refusal
        // `requested` is null, and the state must still be the earlier one.
        Assert.Equal(begins, before != unit.Fsm.CurState || requested == before);
    }

    [Fact]
    public void The_last_request_wins_and_asking_for_the_present_state_changes_nothing()
    {
        using AbilityStage stage = new();
        UnitFSM fsm = stage.Target.Fsm;
        stage.Step(5);
        float frames = fsm.CurStateDoingFrameCount;
        fsm.TransitionState(enumUnitState.Stun, false);
        // Replaces the waiting stun. The present state goes on without a restart, so its frame
        // count grows by one instead of going back to 0.
        fsm.TransitionState(fsm.GetCurrentStateEnum(), false);
        fsm.OnUpdate(Frame);
        Assert.Equal((enumUnitState.Default, frames + 1), (fsm.GetCurrentStateEnum(), fsm.CurStateDoingFrameCount));

        fsm.TransitionState(enumUnitState.UseSkill, false);
        fsm.TransitionState(enumUnitState.Stun, false);
        fsm.OnUpdate(Frame);
        Assert.Equal((enumUnitState.Stun, 0f), (fsm.GetCurrentStateEnum(), fsm.CurStateDoingFrameCount));
    }

    /// <summary>
    /// The numbers are frames between the creation and the stun. With 25, the unit is still
    /// arriving after 25 frames. With 0, it must walk after only 20 frames, so the stun may cut the
    /// arrival short but must not skip what makes the unit ready.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    [InlineData(17)]
    [InlineData(25)]
    public void A_unit_stunned_while_it_arrives_still_gets_ready(int arrivedFrames)
    {
        using TestBattle battle = new();
        UnitProperty row = DB.Instance.FindUnitProperty(AbilityRows.Fighter)!;
        // Unlike `TestBattle.Put`, this passes a card, and the unit has to arrive before it can
        // act.
        Unit unit = battle.Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = enumTeam.Blue,
                cardProp = DB.Instance.FindCardProperty(2001),
                unitProp = row,
                ownerUserId = TestBattle.BlueId,
                level = 1,
            }
        )!;
        battle.Step(arrivedFrames);
        Assert.False(unit.IsMovingState);
        // The stun lasts 0.2 s, which is 6 frames, so it is long over after the 20 frames below.
        // The request may return null here, but not in the second half of the test.
        unit.Fsm.TransitionState<UnitState_Stun>(enumUnitState.Stun, false)?.SetTime(0.2f);
        battle.Step(20);
        Assert.True(unit.IsReady);
        Assert.True(unit.IsMovingState);

        // A transformed unit gets ready like this. A stun must not prevent that either.
        unit.IsReady = false;
        unit.Fsm.ClearState();
        unit.SetReadyState(true);
        battle.Step(5);
        unit.Fsm.TransitionState<UnitState_Stun>(enumUnitState.Stun, false)!.SetTime(0.2f);
        battle.Step(20);
        Assert.True(unit.IsReady);
        Assert.True(unit.IsMovingState);
    }

    [Fact]
    public void A_fighter_follows_a_target_that_leaves_while_his_skill_cools_down()
    {
        using TestBattle battle = new();
        Unit fighter = battle.Put(enumTeam.Blue, AbilityRows.Fighter, 0f, -1f);
        Unit victim = battle.Put(enumTeam.Red, AbilityRows.Post, 0f, 0.5f);
        // In this state the fighter has used his skill and waits for the next blow. Moving the
        // victim any earlier would test the first approach instead.
        Assert.True(battle.StepUntil(() => fighter.Fsm.IsState(enumUnitState.WaitSkillCoolTime), 100));
        victim.RequestSetPosition(new Vector3(3.5f, 0f, 0.5f), false);
        // Read after the move, so that only a later loss of hit points proves that the fighter has
        // followed.
        int before = victim.Status.Hp;
        Assert.True(
            battle.StepUntil(() => victim.Status.Hp < before, 300),
            "The fighter doesn't follow. Its state is " + fighter.Fsm.GetCurrentStateEnum()
        );
    }

    // In the test data, here and below, the first three numbers after an ability are its VALUE1 to VALUE3. `enumAbility` explains them.
    // `Cast` takes the duration in milliseconds before them.
    [Theory]
    [InlineData(enumAbility.PULL, 1, 9, 3)]
    [InlineData(enumAbility.KNOCKBACK, 3, 3000, 0)]
    [InlineData(enumAbility.RUSH, 2, 4, 4)]
    [InlineData(enumAbility.TELEPORT, 1, 5, 6)]
    [InlineData(enumAbility.STUN, 0, 0, 0)]
    [InlineData(enumAbility.FREEZE, 0, 0, 0)]
    public void A_unit_that_dies_while_an_ability_moves_it_is_removed_or_revived_as_usual(
        enumAbility kind,
        int value1,
        int value2,
        int value3
    )
    {
        // Without a revival the unit must vanish from the battle. With one it must come back with
        // 500 hit points, the second value of REVIVE. The ability then lasts only 900 ms, or 27
        // frames, so it can't hold the unit up until the 150 frames are over.
        foreach (bool revives in new[] { false, true })
        {
            using AbilityStage stage = new();
            Unit unit = stage.Target;
            stage.Step(3);
            if (revives)
                stage.Cast(enumAbility.REVIVE, 0, 0, 500, 5000);
            // A stun or freeze of 9000 ms would outlast this test, so only the death can end it.
            stage.Cast(kind, revives ? 900 : 9000, value1, value2, value3);
            // The unit has to die while the ability is still at work, so only a few frames pass.
            stage.Step(4);
            unit.OnDie();
            if (!revives)
            {
                Assert.True(
                    stage.StepUntil(() => unit.IsDestroyed, 60),
                    "The dead unit is not removed. Its state is " + unit.Fsm.GetCurrentStateEnum()
                );
                Assert.DoesNotContain(unit, stage.Main.UnitManager_.UnitList);
                continue;
            }
            Assert.True(
                stage.StepUntil(() => unit.Status.Hp == 500 && unit.IsMovingState, 150),
                "The unit is not revived. Its state is " + unit.Fsm.GetCurrentStateEnum()
            );
            // A death in mid-air must not leave the revived unit above the ground, and a death in
            // a freeze must not leave its animation paused.
            Assert.Equal((0f, false), (unit.Position.y, unit.AniCtrl.IsPaused()));
        }
    }

    /// <summary>
    /// The last number is how many frames after the second cast the state must still be there. Six
    /// frames later it must be over. For example, a stun of 500 ms takes 15 frames. The first would
    /// end 5 frames after the second cast, so a unit that is still stunned after 15 has got the
    /// full second stun.
    /// </summary>
    [Theory]
    [InlineData(enumAbility.PULL, 1, 9, 1, 24)]
    [InlineData(enumAbility.KNOCKBACK, 3, 1500, 0, 15)]
    [InlineData(enumAbility.RUSH, 2, 4, 8, 15)]
    [InlineData(enumAbility.STUN, 0, 0, 0, 15)]
    public void An_ability_that_hits_a_unit_again_has_its_full_effect(enumAbility kind, int value1, int value2, int value3, int frames)
    {
        using AbilityStage stage = new();
        Unit unit = stage.Target;
        // A second caster in another place shows whether a new PULL changes the direction. At the
        // end the unit must be near this one.
        Unit other = stage.Put(enumTeam.Blue, AbilityRows.Post, 8f, 3f);
        stage.Cast(kind, 500, value1, value2, value3);
        stage.Step(10);
        enumUnitState state = unit.Fsm.GetCurrentStateEnum();
        stage.Cast(other, unit, kind, 500, value1, value2, value3);
        stage.Step(frames);
        Assert.Equal(state, unit.Fsm.GetCurrentStateEnum());
        stage.Step(6);
        Assert.NotEqual(state, unit.Fsm.GetCurrentStateEnum());
        if (kind == enumAbility.PULL)
            Assert.InRange(Vector3.Magnitude(unit.Position - other.Position), 0f, 1.5f);
    }

    /// <summary>
    /// The freeze takes 90 frames. The place is read after 50 of them, when the rush is over, and
    /// compared after 80, still within the freeze, and after 110, when the unit must have moved on.
    /// </summary>
    [Fact]
    public void A_unit_that_is_frozen_during_a_rush_stays_at_its_end_until_the_freeze_is_over()
    {
        using AbilityStage stage = new();
        stage.Cast(enumAbility.RUSH, 0, 2, 4, 4);
        stage.Step(4);
        stage.Cast(enumAbility.FREEZE, 3000);
        stage.Step(50);
        Vector3 place = stage.Target.Position;
        stage.Step(30);
        Assert.Equal(place, stage.Target.Position);
        stage.Step(30);
        Assert.NotEqual(place, stage.Target.Position);
    }

    [Fact]
    public void A_unit_whose_freeze_ends_during_a_rush_lands_before_it_does_anything_else()
    {
        using AbilityStage stage = new();
        // Takes 9 frames, of which 4 pass before the rush is cast. So it ends while the rush is
        // under way.
        stage.Cast(enumAbility.FREEZE, 300);
        stage.Step(4);
        Vector3 start = stage.Target.Position;
        stage.Cast(enumAbility.RUSH, 0, 2, 4, 4);
        stage.Step(15);
        stage.Cast(enumAbility.STUN, 500);
        stage.Step(20);
        Assert.Equal(4f, Vector3.Magnitude(stage.Target.Position - start), 0.1f);
        // The stun takes 15 frames but is still there 20 frames after its cast. So it can't have
        // begun at once: it had to wait for the landing.
        Assert.True(stage.Target.Fsm.IsState(enumUnitState.Stun));
    }

    /// <summary>
    /// The speed is the second value of PULL and the third of RUSH, and is 0 here. The duration is
    /// 0 as well, so no time limit could end the move instead.
    /// </summary>
    [Theory]
    [InlineData(enumAbility.PULL, 1, 0, 1)]
    [InlineData(enumAbility.RUSH, 2, 4, 0)]
    public void A_move_without_speed_does_not_hold_the_unit_for_ever(enumAbility kind, int value1, int value2, int value3)
    {
        using AbilityStage stage = new();
        stage.Cast(kind, 0, value1, value2, value3);
        stage.Step(2);
        Assert.True(stage.StepUntil(() => stage.Target.IsMovingState, 10));
    }

    // The signal lasts ten frames, so with a distance of 3 the unit moves 0.3 in each frame. In the tenth frame it stops instead of moving.
    // A jump is highest after half the time.
    [Theory]
    [InlineData(enumSignalCustomType.MoveToForward, 5, 0f, 1.5f)]
    [InlineData(enumSignalCustomType.JumpToForward, 5, 2f, 1.5f)]
    [InlineData(enumSignalCustomType.MoveToTarget, 5, 0f, 1f)]
    [InlineData(enumSignalCustomType.JumpToTarget, 5, 2f, 1f)]
    [InlineData(enumSignalCustomType.MoveToForward, 20, 0f, 2.7f)]
    [InlineData(enumSignalCustomType.JumpToTarget, 20, 0f, 1.8f)]
    public void An_action_can_move_its_unit(enumSignalCustomType type, int frames, float height, float way)
    {
        using TestBattle battle = new();
        Unit unit = battle.Put(enumTeam.Blue, AbilityRows.Walker, 0.5f, -3.5f);
        Unit target = battle.Put(enumTeam.Red, AbilityRows.Post, 0.5f, 2f);
        battle.Step();
        unit.SetTarget(target, 0);
        Vector3 start = unit.Position;
        // The target is 5.5 away and has a radius of 0.5. So the place that is 3 in front of its edge is 2 away.
        unit.signalMoveCtrl!.OnSignal(
            new SignalCustom
            {
                customType = type,
                frame = 4,
                endFrame = 14,
                param1 = 3f,
                param2 = 2f,
            },
            isPlay: true
        );
        // Updates only the move and not the battle, so walking adds nothing to the distance.
        // Towards the target the unit moves 0.2 in each frame: 1 after five frames, and 1.8 after
        // the nine frames in which it moves.
        for (int i = 0; i < frames; i++)
            unit.signalMoveCtrl.OnUpdate(Frame);
        Assert.Equal(height, unit.Position.y, 2);
        Assert.Equal(way, unit.Position.z - start.z, 1);
        Assert.Equal(frames < 10, unit.signalMoveCtrl.IsMoving);
    }

    [Fact]
    public void A_new_action_ends_the_former_one_and_calls_its_callbacks()
    {
        using AbilityStage stage = new();
        UnitAnimationController ani = stage.Target.AniCtrl;
        string story = "";
        ani.PlayAction(enumUnitAni.Stun, () => story += "last ", () => story += "end ", true);
        ani.PlayAction(enumUnitAni.Idle, null, () => story += "idle over ", true);
        // The callback for the last frame comes before the one for the end, and both are called
        // during the second `PlayAction`, without any step.
        Assert.Equal("last end ", story);

        ani.SetAnimationPause(true);
        ani.PlayAction(enumUnitAni.Stun, null, () => story += "never ", true);
        stage.Step(200);
        // While the animation is paused, a new action is ignored: the name stays "idle", and
        // neither its callback nor that of the idle action is called.
        Assert.Equal(("last end ", "idle"), (story, ani.CurrentPlayingActionName));

        ani.SetAnimationPause(false);
        ani.PlayAction(enumUnitAni.Walk, null, null, true);
        ani.PlayAction(enumUnitAni.Walk, null, () => story += "never ", true);
        // The first Walk ends the idle action. The second asks for what is already playing, so its
        // callback is dropped and `OnEnded` stays null.
        Assert.Equal(("last end idle over ", null), (story, ani.OnEnded));
    }

    [Fact]
    public void A_unit_that_appears_right_behind_a_building_walks_round_it_to_the_enemy()
    {
        using TestBattle battle = new();
        // All three units stand at x = 0.5, with this one between the defender and the enemy, so
        // the straight way is blocked.
        battle.Put(enumTeam.Blue, AbilityRows.Post, 0.5f, -3.5f);
        battle.Put(enumTeam.Red, AbilityRows.Post, 0.5f, -1.5f);
        Unit defender = battle.Put(enumTeam.Blue, AbilityRows.Fighter, 0.5f, -4.7f);
        int framesOnTheSpot = 0;
        for (int frame = 0; frame < 300 && !defender.IsUsingSkill(); frame++)
        {
            Vector3 before = defender.Position;
            battle.Step();
            // Counts only frames in which the unit should walk but hardly moves, less than 0.005.
            // A few are allowed, but a unit that pushes against the building would soon exceed 10.
            if (defender.IsMovingState && Vector3.Magnitude(defender.Position - before) < 0.005f)
                framesOnTheSpot++;
        }

        Assert.True(defender.IsUsingSkill());
        Assert.InRange(framesOnTheSpot, 0, 10);
    }
}
