/*
 * Begins and ends the buffs of a unit, together with what they change outside the buff itself,
 * such as animation, speed, path, view and the owner's mana. ApplyRetainBuffAbility gets what
 * ApplyImmediateAbility has declined, and SwitchBuff and ResumeBuffs call it again for buffs that
 * already existed. A case usually adds the buff through a local function, stores converted numbers
 * in its values and then refreshes what depends on them. When a buff ends, OnRemovedAbility calls
 * EndRetainBuffAbility, which takes such changes back. A lasting change made in the first switch
 * therefore needs its counterpart in the second, under the same conditions.
 */
using System.Collections.Generic;

namespace K.Logic;

// Abilities that stay on the unit as a buff: what happens when they begin and when they end.
public sealed partial class Unit
{
    /// <summary>Duration of SELF_BOMB and SACRIFICE buffs. Normally the unit dies or loses the buff long before that.</summary>
    private const int MarkDurationMs = 9999;

    /// <summary>
    /// The attacker may be null, and the cases that depend on one then add no buff, or one with
    /// little or no effect. Some cases add no buff at all if their conditions aren't met.
    /// </summary>
    public void ApplyRetainBuffAbility(int skillID, AbilityProperty abilProp, AbilityParameter abilParm, Unit? attacker)
    {
        AbilityParameter p = abilParm;
        switch (abilProp.ABILITY_TYPE)
        {
            case enumAbility.STUN:
                AddBuff();
                // The state gets the same duration as the buff, in seconds. If the state isn't
                // granted, the unit has only the buff.
                Fsm.TransitionState<UnitState_Stun>(enumUnitState.Stun, false)?.SetTime(AbilityExtention.ConvertTimeSec(p.duration));
                break;
            case enumAbility.FREEZE:
                AddBuff();
                AniCtrl.SetAnimationPause(true);
                break;
            case enumAbility.CONFUSE:
                // value1 is the time between two changes of direction, in milliseconds. Stagger
                // writes the direction into Value1 and Value2 of the buff.
                AddBuff().SetTickAction(AbilityExtention.ConvertTimeSec(p.value1), true, Stagger);
                TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
                break;
            case enumAbility.IMMORTAL:
                AddBuff();
                Status.ClearOnlyDamage();
                break;
            case enumAbility.HIDING:
                AddBuff();
                View?.SetAbility_Hide(true);
                break;
            case enumAbility.SELF_BOMB:
                // Must be set before AddBuff, which passes p on to the new buff.
                p.duration = MarkDurationMs;
                AddBuff();
                // A unit in the middle of a skill doesn't die here. The buff stays on it as a
                // mark.
                if (!IsUsingSkill())
                    OnDie();
                break;
            case enumAbility.LOOK_NEXT_CARD:
                // 0 means without end, so the buff stays until something removes it.
                p.duration = 0;
                AddBuff();
                ShowOnCard(abilProp, p);
                break;
            case enumAbility.FRENZY:
            {
                BuffState buff = AddBuff();
                // The numbers move up by one place: value1 is stored in Value2, and value2 in
                // Value3.
                buff.SetValue2(AbilityExtention.ConvertFullRatio(p.value1));
                buff.SetValue3(AbilityExtention.ConvertFullRatio(p.value2));
                break;
            }
            case enumAbility.CONTROL:
                AddBuff();
                TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
                RePathFinding();
                break;
            case enumAbility.DOT_DAMAGE:
            case enumAbility.DOT_HEAL:
            case enumAbility.DOT_MANA_GAIN:
                // value2 is the interval in milliseconds and value1 the amount for each tick. With
                // value2 = 500 the buff acts about every half second.
                AddDotBuff(p.value2);
                break;
            case enumAbility.DOT_BARRIER:
                // Copies the interval into the tick counter, so it has to come after SetFrequency,
                // which AddDotBuff has called by then.
                AddDotBuff(p.value2).ActiveFrequencyImmediately();
                // The barrier doesn't grow before the next update. But if the unit had such a barrier before, the reused buff object still
                // holds what was left of it. Show that now.
                if (Status.Barrier > 0)
                    OnLifeChanged(true);
                break;
            case enumAbility.DOT_REFLECT_DAMAGE:
                // Here value1 is the interval and value3 the damage. ActiveFrequency takes the
                // damage from Value1, so it must be stored there.
                AddDotBuff(p.value1).SetValue1(p.value3);
                break;
            case enumAbility.BARRIER:
            {
                BuffState buff = AddBuff();
                buff.SetValue1(p.value1);
                buff.SetValue2(p.value2);
                UpdateBarrierHud(p);
                break;
            }
            case enumAbility.REVIVE:
                // With value3 below 1 the unit gets no buff, so nothing marks it for a revival.
                if (p.value3 >= 1)
                    AddBuff();
                break;
            case enumAbility.ATTACK_SPEED_CHANGE:
            case enumAbility.MOVE_SPEED_CHANGE:
            {
                BuffState buff = AddBuff();
                buff.SetValue1(AbilityExtention.ConvertFullRatio(p.value1));
                buff.SetValue2(AbilityExtention.ConvertFullRatio(p.value2));
                // Comes after the ratios are stored, so that the new speeds include them.
                UpdateSpeed();
                break;
            }
            case enumAbility.SACRIFICE:
                p.duration = MarkDurationMs;
                AddBuff();
                break;
            case enumAbility.SPELL_VOID:
                AddBuff();
                // IsVoidedSpell looks at Status.SpellVoidFlag before it looks for the buff, so the
                // flag must be brought up to date here and when the buff ends.
                Status.Update_SpellVoid();
                break;
            case enumAbility.DAMAGE_REDUCE:
                AddBuff().SetValue3(AbilityExtention.ConvertFullRatio(p.value3));
                break;
            case enumAbility.HP_INCREASE:
            {
                BuffState buff = AddBuff();
                // 1 adds a fixed number, kept in Value1, and 2 a ratio, kept in Value2. Any other
                // number leaves both as they are.
                if (p.value1 == 1)
                    buff.SetValue1(p.value2);
                else if (p.value1 == 2)
                    buff.SetValue2(AbilityExtention.ConvertFullRatio(p.value2));
                Status.Update_MaxHP();
                break;
            }
            case enumAbility.SCALE_MODEL:
                AddBuff();
                View?.ChangeUpScaleRatio(AbilityExtention.ConvertFullRatio(p.value1));
                break;
            case enumAbility.DASH:
                AddBuff();
                // Set before the walk animation is started again, so that a unit already walking
                // changes its animation at once.
                bForceAni_WalkToDash = true;
                if (AniCtrl.IsPlayingAction(enumUnitAni.Walk))
                    AniCtrl.PlayAction(enumUnitAni.Walk, null, null, true);
                break;
            case enumAbility.TOSUBJECT_MOVE:
                if (canMoveUnit)
                    WalkToSubject();
                break;
            case enumAbility.TOSUMMONER_MOVE:
                // The summoner can die before this unit is ready.
                if (canMoveUnit && ParentSummonerUnit is { IsDead: false } summoner)
                    WalkTo(summoner);
                break;
            case enumAbility.CHANGE_MANAGAIN:
                AddBuff();
                // The ratio is in ten-thousandths: 5000 gives 0.5. It belongs to the owner, not to
                // the unit, so it affects more than this buff's bearer.
                GetOwnerUser()?.SetManaRegenTimeRatio(p.value1 / 10000f);
                break;
            case enumAbility.CHANGE_HANDGAIN:
                // Value2 is the number of cards for which the buff lasts. GameCardDataManager counts it down. 0 means that only the
                // duration limits the buff.
                AddBuff().SetValue2(p.value2);
                GetOwnerUser()?.SetNextCardDelayRatio(p.value1 / 10000f);
                break;
            case enumAbility.REFLECT_DAMAGE:
            {
                BuffState buff = AddBuff();
                buff.SetValue1(p.value1);
                buff.SetValue2(p.value2);
                break;
            }
            case enumAbility.DEATH_SUMMON:
                if (attacker != null)
                {
                    BuffState buff = AddBuff();
                    // The id is kept in Value1 so that EndRetainBuffAbility can find the attacker
                    // again and tell it that this child is gone.
                    buff.SetValue1(attacker.EntityId);
                    buff.SetAttackerUnit(attacker);
                    attacker.OnAdd_MyDeathSummonChildUnit(EntityId);
                }
                break;
            case enumAbility.STATE_IDLE:
                // StandIdle decides by the state the unit is in, so it has to come before the
                // change to None.
                StandIdle();
                AddBuff();
                Fsm.TransitionState(enumUnitState.None, false);
                break;
            case enumAbility.MAX_BARRIER:
                // Adds no buff of its own, but changes the maximum of a running DOT_BARRIER. If
                // the barrier holds 800 and the new maximum is 500, GrowBarrier cuts it to 500 the
                // next time it grows.
                if (BuffCtrl.GetActiveFirstBuff(enumAbility.DOT_BARRIER) is { } barrier)
                    barrier.Params.value4 = p.value1;
                break;
            case enumAbility.BLOCK_PATH_NODE:
                // Only for units that have a move agent but can't move. EndRetainBuffAbility tests
                // the same before it frees the way.
                if (moveAgent != null && !canMoveUnit)
                {
                    BlockWay(p);
                    AddBuff();
                }
                break;
            case enumAbility.MAX_MANA_REDUCE:
                // Without an owner there is no limit to change, and no buff that would later take
                // the change back.
                if (GetOwnerUser() is { } user)
                {
                    user.AddGaugeLimitValueFromMax(p.value1);
                    AddBuff();
                }
                break;
            case enumAbility.TAUNT_NEW:
            {
                // A unit that already attacks the taunter keeps its target and isn't interrupted.
                if (attacker != null && attacker != targetCtrl.TargetUnit_)
                    ClearTarget();
                BuffState buff = AddBuff();
                // EndWithoutTaunter checks this unit at every update. If it is null, the buff ends
                // at the first check.
                buff.SetAttackerUnit(attacker);
                buff.SetTickAction(BuffState.EveryUpdate, false, EndWithoutTaunter);
                break;
            }
            case enumAbility.MOVE_TO_THIS_UNIT_POS:
                if (attacker != null && canMoveUnit)
                {
                    // End an earlier walk to another unit. As long as it lasts, the unit doesn't attack.
                    BuffCtrl.RemoveBuff(enumAbility.TOSUBJECT_MOVE);
                    BuffCtrl.RemoveBuff(enumAbility.TOSUMMONER_MOVE);
                    ClearTarget();
                    // The goal is where the caller stands now. It doesn't follow the caller
                    // afterwards.
                    MoveTargetPos = attacker.Position;
                    // Remembers which buff set the goal, so that the end of an older one doesn't
                    // clear a newer goal.
                    moveTargetPosSetBuff = AddBuff();
                    // A unit that is stunned or thrown goes there afterwards.
                    if ((Fsm.NewState ?? Fsm.CurState) is not (UnitState_Stun or UnitState_KnockBack or UnitState_Pull or UnitState_Rush))
                        Fsm.TransitionState(enumUnitState.Default, false);
                    LookForWayAnew();
                }
                break;
            default:
                AddBuff();
                break;
        }

        // Uses p as it is at the time of the call, so changes to the duration must be made before.
        BuffState AddBuff() => BuffCtrl.AddBuff(skillID, abilProp, p, BuffState.LifeType.Time);

        DotBuffState AddDotBuff(int frequencyMs)
        {
            DotBuffState buff = BuffCtrl.AddDotBuff(skillID, abilProp, p, BuffState.LifeType.Time);
            buff.SetFrequency(AbilityExtention.ConvertTimeSec(frequencyMs));
            // DOT_DAMAGE, DOT_MANA_GAIN and DOT_REFLECT_DAMAGE need the attacker at each tick and
            // do nothing without one.
            buff.SetAttackerUnit(attacker);
            return buff;
        }

        void WalkToSubject()
        {
            Unit? subject = FindNearestSubject((enumTargetFaction)p.value1, p.value2);
            if (subject != null)
            {
                WalkTo(subject);
            }
            else if (p.value2 != 0)
            {
                // Without a unit id (0) this is no error, because that side may have no units left.
                LogicMain.DebugLog_.LogErrorFormat(
                    "[E] OwnerTeam({0}) targetUnit(Faction :{1} UnitID : {2}) is null. but try it TOSUBJECT_MOVE",
                    Team,
                    (enumTargetFaction)p.value1,
                    p.value2
                );
            }
        }

        void WalkTo(Unit goal)
        {
            // The walk has no time limit. Like the other changes to p, this must come before
            // AddBuff.
            p.duration = 0;
            AddBuff();
            targetCtrl.SetTarget_Internal(0, goal);
            Fsm.TransitionState(enumUnitState.MoveToTarget, false);
        }
    }

    /// <summary>
    /// Called on the summoner when the DEATH_SUMMON buff of a child ends. It also clears out other
    /// children that have died or vanished meanwhile.
    /// </summary>
    public void OnRemoveAbility_MyDeathSummonChildUnit(int childEntityID)
    {
        if (UnitProp.UNIT_TYPE != enumUnitType.SPELL || deathSummonChildList == null)
            return;
        deathSummonChildList.Remove(childEntityID);
        // Runs backwards, because RemoveAt moves the later entries down and a forward loop would
        // skip one.
        for (int i = deathSummonChildList.Count - 1; i >= 0; i--)
        {
            if (GameMain_.UnitManager_.FindUnitbyEntityID(deathSummonChildList[i]) is not { IsDead: false, IsDestroyed: false })
                deathSummonChildList.RemoveAt(i);
        }
    }

    /// <summary>
    /// The removed buff may be null, so cases that read its values check for that first. Types
    /// without a case have nothing undone here.
    /// </summary>
    private void EndRetainBuffAbility(BuffState? removedBuff, AbilityProperty row, AbilityParameter p)
    {
        switch (row.ABILITY_TYPE)
        {
            case enumAbility.FREEZE:
                // During a pull or a rush the animation stays paused until the unit has landed.
                AniCtrl.SetAnimationPause(Fsm.CurState is UnitState_Pull or UnitState_Rush);
                break;
            case enumAbility.HIDING:
                View?.SetAbility_Hide(false);
                break;
            case enumAbility.LOOK_NEXT_CARD:
                // The same condition as in ShowOnCard, so only what was passed to the card display
                // is taken off again.
                if (Team == GameMain_.UserManager_.MyTeam)
                    GameMain_.AbilityManager_.RemoveAbility_ToCardUI(row, this);
                break;
            case enumAbility.CONTROL:
                SetNextTickTransitionDefaultFsmState(false);
                RePathFinding();
                break;
            case enumAbility.BARRIER:
            case enumAbility.DOT_BARRIER:
                // For DOT_BARRIER value2 is the interval, so the display is refreshed whenever the
                // interval is at least 1 ms.
                UpdateBarrierHud(p);
                break;
            case enumAbility.ATTACK_SPEED_CHANGE:
            case enumAbility.MOVE_SPEED_CHANGE:
                UpdateSpeed();
                break;
            case enumAbility.SPELL_VOID:
                Status.Update_SpellVoid();
                break;
            case enumAbility.SCALE_MODEL:
                View?.ChangeDownScaleRatio(AbilityExtention.ConvertFullRatio(p.value1));
                break;
            case enumAbility.DASH:
                // The unit may have another DASH buff that is still active, so the flag isn't
                // simply set to false.
                bForceAni_WalkToDash = BuffCtrl.IsActiveBuff(enumAbility.DASH);
                if (AniCtrl.IsPlayingAction(enumUnitAni.Walk) || AniCtrl.IsPlayingAction(enumUnitAni.Dash))
                    AniCtrl.PlayAction(enumUnitAni.Walk, null, null, true);
                break;
            case enumAbility.CHANGE_MANAGAIN:
                // Another unit of the team may still have such a buff. The ratio set last then
                // stays in force, and it goes back to 0 only with the last of these buffs.
                if (!GameMain_.UnitManager_.IsActiveAbility(Team, enumAbility.CHANGE_MANAGAIN))
                    GetOwnerUser()?.SetManaRegenTimeRatio(0f);
                break;
            case enumAbility.CHANGE_HANDGAIN:
                if (!GameMain_.UnitManager_.IsActiveAbility(Team, enumAbility.CHANGE_HANDGAIN))
                    GetOwnerUser()?.SetNextCardDelayRatio(0f);
                break;
            case enumAbility.DEATH_SUMMON:
                // The summoner may no longer exist. The search then finds nothing, and there is no
                // list to update.
                if (removedBuff != null)
                    GameMain_.UnitManager_.FindUnitbyEntityID((int)removedBuff.Value1)?.OnRemoveAbility_MyDeathSummonChildUnit(EntityId);
                break;
            case enumAbility.STATE_IDLE:
                SetNextTickTransitionDefaultFsmState(true);
                RePathFinding();
                break;
            case enumAbility.BLOCK_PATH_NODE:
                if (moveAgent != null && !canMoveUnit)
                {
                    moveAgent.SetBlockRVOLayerByTeam(enumTeam.All);
                    ClearBlockByAbilityNodeListAndNotifyRefresh();
                }
                break;
            case enumAbility.MAX_MANA_REDUCE:
                // Takes back exactly the value1 that was added when the buff began.
                GetOwnerUser()?.SubtractGaugeLimitValueFromMax(p.value1);
                break;
            case enumAbility.MOVE_TO_THIS_UNIT_POS:
                // If a later call has set a new goal, moveTargetPosSetBuff is another buff, and
                // the end of this one must leave that goal alone.
                if (removedBuff != null && removedBuff == moveTargetPosSetBuff)
                {
                    ClearMoveTargetPos();
                    LookForWayAnew();
                }
                break;
        }
    }

    /// <summary>Chooses a new random direction for a confused unit at each tick.</summary>
    private void Stagger(BuffState buff)
    {
        RandomTable random = GameMain_.RandomTable_;
        // A whole number from -10 to 10 becomes a step of 0.1 between -1 and 1: 7 gives 0.7. Both
        // axes are drawn separately, so both can be 0.
        buff.SetValue1(random.RandomRangeIncludeMax(-10, 10) * 0.1f);
        buff.SetValue2(random.RandomRangeIncludeMax(-10, 10) * 0.1f);
    }

    private static void EndWithoutTaunter(BuffState buff)
    {
        // The pattern also fails for null, so a buff without a taunter ends, too.
        if (buff.AttackerUnit is not { IsDead: false, IsDestroyed: false })
            buff.ReserveInActive();
    }

    private void UpdateBarrierHud(AbilityParameter p)
    {
        // With value2 below 1 the display isn't refreshed.
        if (p.value2 >= 1)
            OnLifeChanged(true);
    }

    private void UpdateSpeed()
    {
        // Status comes first, so that the animation is adjusted to the new speeds.
        Status.Update_WalkSpeed();
        Status.Update_AttackSpeed();
        AniCtrl.UpdateAnimationSpeed();
        AniCtrl.SyncAnimationBySignalControll();
    }

    /// <summary>Stops the unit's action. A unit that is still being summoned becomes ready at once.</summary>
    private void StandIdle()
    {
        // Completes the steps of the summoning that are still open, depending on how far it has
        // got, before the idle animation replaces whatever is playing.
        if (Fsm.IsState(enumUnitState.Ready))
        {
            OnSummonCompleted(false);
            OnReady(true);
        }
        else if (Fsm.IsState(enumUnitState.WaitReadyEndAfterGlobalDelay))
        {
            OnReadyEndComplete();
        }
        AniCtrl.StopAllController_CurTrack();
        AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
    }

    /// <summary>
    /// Searches a new path after the unit's goal has changed. A unit in another state does that anyway when it returns to the default
    /// state.
    /// </summary>
    private void LookForWayAnew()
    {
        if (Fsm.IsState(enumUnitState.Default))
        {
            // A search that is still running was started for the old goal.
            CancelSearchPath();
            RePathFinding();
        }
    }

    private void BlockWay(AbilityParameter p)
    {
        // The only caller has checked that moveAgent isn't null. value1 chooses whom the unit
        // blocks, seen from its own team, and an unknown number gives Unknown.
        moveAgent!.SetBlockRVOLayerByTeam(
            p.value1 switch
            {
                1 => enumTeam.All,
                2 => Team,
                3 => EnemyTeam,
                _ => enumTeam.Unknown,
            }
        );
        (int back, int front) = Team switch
        {
            enumTeam.Blue => (p.value3, p.value4),
            enumTeam.Red => (p.value4, p.value3),
            _ => (0, 0),
        };
        // The two numbers change places for Red: value3 = 1 and value4 = 3 give 1 and 3 for Blue,
        // but 3 and 1 for Red. Other teams get 0 and 0.
        BlockPathNodeByAbility(p.value2, back, front);
    }

    /// <summary>
    /// Returns null if no living unit other than this one fits. WalkToSubject then adds no buff.
    /// </summary>
    private Unit? FindNearestSubject(enumTargetFaction faction, int unitId)
    {
        Unit? nearest = null;
        float nearestSqr = 0f;
        List<Unit> units = GameMain_.UnitManager_.UnitList;
        int count = units.Count;
        for (int i = 0; i < count; i++)
        {
            Unit unit = units[i];
            // Without a unit id any unit counts, except those that exist only for a spell or a projectile.
            bool isSubject =
                unitId != 0 ? unit.UnitId == unitId : unit.UnitProp.UNIT_TYPE is not (enumUnitType.SPELL or enumUnitType.PROJECTILE);
            // The other unit counts for the side it is on under confusion, while this unit is
            // judged by its plain Team.
            if (unit == this || unit.IsDead || !isSubject || !UtilExtension.Contain_TargetFaction(faction, unit.AllyTeamWithConfuse, Team))
            {
                continue;
            }
            // Squared distances are enough for a comparison and save the square root.
            float sqr = (unit.Position - Position).sqrMagnitude;
            // The first match is taken whatever its distance. At equal distances the unit that
            // comes earlier in the list wins.
            if (nearest == null || sqr < nearestSqr)
            {
                nearest = unit;
                nearestSqr = sqr;
            }
        }
        return nearest;
    }
}
