/*
 * Carries out the abilities that act once, with the unit itself as the target and the attacker as
 * the source. OnApplyAbility calls ApplyImmediateAbility after its checks: true means that the
 * ability is dealt with, even if it had no effect, and false passes it on to
 * ApplyRetainBuffAbility. The numbers in the AbilityParameter mean something different from one
 * ability type to the next, so they are decoded in the case or in its helper. Knock-back, pull,
 * rush and teleport first check whether the movement is possible, then request a state from Fsm,
 * and fill that state with data only if they got it. The card and mana abilities act on the player
 * who owns this unit, not on the owner of the attacker.
 */
using System.Collections.Generic;

namespace K.Logic;

// Abilities that don't stay on the unit as a buff.
public sealed partial class Unit
{
    /// <summary>Returns false for the abilities that <see cref="ApplyRetainBuffAbility"/> applies.</summary>
    private bool ApplyImmediateAbility(
        enumRangeType rangeType,
        Unit attacker,
        AbilityProperty row,
        AbilityParameter p,
        Entity? targetEntity,
        int sacrificeNum,
        Vector3 forceDir,
        bool isSacrificeHud
    )
    {
        switch (row.ABILITY_TYPE)
        {
            case enumAbility.ATTACK_DAMAGE:
                // Towers have a damage ratio of their own in value2. Other units take value1.
                int ratio = UnitProp.UNIT_TYPE == enumUnitType.TOWER ? p.value2 : p.value1;
                OnHit(enumAbility.ATTACK_DAMAGE, rangeType, attacker, BattleFormula.CalDamage(attacker.Status, ratio));
                // GrowBarrier reads this time: a DOT_BARRIER doesn't grow until more than Param3
                // milliseconds have passed since. The other kinds of damage in this switch don't
                // set it, so they don't hold the barrier back.
                lastAttackDamageTimeStamp = GameMain_.Simulator_.CurrentPlayTimeMs;
                return true;
            case enumAbility.KNOCKBACK:
                BeginKnockBack(p, forceDir);
                return true;
            // Does nothing, but must return true. Otherwise the default case of
            // ApplyRetainBuffAbility would put a buff on the unit.
            case enumAbility.deprecated_SUMMON:
                return true;
            case enumAbility.TAUNT:
                TauntEnemies(AbilityExtention.ConvertRadius(p.value1));
                return true;
            case enumAbility.DRAIN:
                OnHit(enumAbility.DRAIN, rangeType, attacker, BattleFormula.CalDamage(attacker.Status, p.value1));
                // The healing is a ratio of its own from value2 and doesn't depend on how much
                // damage the hit did.
                attacker.HealWithRate(AbilityExtention.ConvertFullRatio(p.value2));
                return true;
            case enumAbility.LAND_POWER:
                UseLandPower(p.value1, p.value2);
                return true;
            case enumAbility.FIXED_DAMAGE:
                OnHit(enumAbility.FIXED_DAMAGE, rangeType, attacker, p.value1);
                return true;
            case enumAbility.HEAL:
                Heal(p.value1);
                return true;
            case enumAbility.DISPEL_DEBUFF:
                BuffCtrl.RemoveBuff(enumAbilityBuffType.DEBUFF);
                return true;
            case enumAbility.DISPEL_BUFF:
                BuffCtrl.RemoveBuff(enumAbilityBuffType.BUFF);
                return true;
            case enumAbility.PULL:
                BeginPull(attacker, p);
                return true;
            case enumAbility.TARGET_RESET:
                ClearTarget();
                TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
                return true;
            case enumAbility.HEAL_RATIO:
                HealWithRate(AbilityExtention.ConvertFullRatio(p.value1));
                return true;
            case enumAbility.TRANSFORM:
                ReserveTransform(p);
                return true;
            case enumAbility.ADD_DRAGABLE_AREA:
                // value1 becomes the count of the area. If there is no SpawnArea_, the arguments
                // aren't evaluated either.
                GameMain_.SpawnArea_?.AddDragableArea(Team, CreateAreaHere(p, p.value1));
                return true;
            case enumAbility.SUMMON_TABLE:
                SkillSummon.SummonGroup(
                    attacker,
                    row,
                    p.value1,
                    p.duration,
                    ActorTransform,
                    targetEntity?.ActorTransform,
                    GetSummonOverlapCheck((enumUnitType)p.value2),
                    sacrificeNum,
                    isSacrificeHud
                );
                return true;
            case enumAbility.MANA_DRAIN:
                LoseAllMana();
                return true;
            case enumAbility.CHANGE_COST:
                ChangeHandCost(p);
                return true;
            case enumAbility.FORBID_SUMMON_AREA:
                // 2 means the enemies of this unit's team, and any other number the team itself.
                enumTeam forbidden = p.value1 == 2 ? UtilExtension.EnemyTeam(Team) : Team;
                GameMain_.SpawnArea_?.AddForbidDragableArea(forbidden, CreateAreaHere(p, 0));
                return true;
            case enumAbility.PERCENT_DAMAGE:
                OnHit(enumAbility.PERCENT_DAMAGE, rangeType, attacker, GetPercentDamage(p));
                return true;
            case enumAbility.TELEPORT:
                BeginTeleport(row, p);
                return true;
            case enumAbility.TARGET_STAT_DAMAGE:
                BurstByOwnHp(p);
                return true;
            case enumAbility.deprecated_TARGET_TRANSFORM:
                // Land and flying units turn into different bodies. Any other way of moving gives
                // 0, and then nothing happens.
                int bodyId = UnitProp.MOVETYPE switch
                {
                    enumUnitMoveType.LAND => p.value1,
                    enumUnitMoveType.FLY => p.value2,
                    _ => 0,
                };
                if (bodyId > 0)
                {
                    GameMain_.UnitManager_.TransformUnitToUnitByOtherUnit(
                        attacker,
                        this,
                        bodyId,
                        AbilityExtention.ConvertTimeSec(p.duration)
                    );
                }
                return true;
            case enumAbility.RUSH:
                BeginRush(attacker, p);
                return true;
            case enumAbility.LOOK_CARD:
                ShowOnCard(row, p);
                return true;
            case enumAbility.COPY_CARD:
                CopyCard(attacker, p);
                return true;
            case enumAbility.CHANGE_CARD:
                // The card goes to this unit's owner, but takes its level from the attacker.
                ShowCard(GetCardDataMgr()?.AddCardIDtoHandCard(p.value1, 0, attacker.level));
                return true;
            default:
                return false;
        }
    }

    private void BeginKnockBack(AbilityParameter p, Vector3 forceDir)
    {
        // canMoveUnit is tested first because BeginFlight already requests the new state and may
        // end a running movement.
        if (!canMoveUnit || BeginFlight<UnitState_KnockBack>(enumUnitState.KnockBack) is not { } state)
            return;
        // value1 counts map nodes. Position is read only after BeginFlight, which may have ended
        // an earlier flight.
        int distance = p.value1 * GameMain_.NodeContainor_.nodeSize;
        Vector3 dest = Position + new Vector3(forceDir.x, 0f, forceDir.z) * distance;
        // The height of the start and of the force is ignored, so the unit comes down on the
        // ground.
        dest.y = GameConfig.Instance.GroundY;
        // value2 is the flight time in hundredths of a frame. At 60 frames per second, 3000 would
        // be 30 frames or 0.5 seconds. If it is below 1, the time follows from the distance.
        float hundredthFrames = p.value2 >= 1 ? p.value2 : p.value1 * 0.2f;
        float seconds = hundredthFrames / (GameConfig.Instance.FramePerSec_HighFrame * 100);
        int curveId = p.value3 >= 1 ? p.value3 : 0;
        state.OnInit(Position, dest, seconds, curveId);
        StopSignalMove();
    }

    private void BeginPull(Unit attacker, AbilityParameter p)
    {
        // The order matters: the state is requested last, so a pull that isn't possible leaves the
        // current state alone.
        if (
            canMoveUnit
            && UnitState_Pull.IsCanPull(attacker, this, p.value1, p.value2)
            && BeginFlight<UnitState_Pull>(enumUnitState.Pull) is { } state
        )
        {
            state.OnInit(attacker, this, "", p.value1, p.value2, p.value3);
            StopSignalMove();
        }
    }

    private void BeginTeleport(AbilityProperty row, AbilityParameter p)
    {
        // Prepare chooses the target node before the state is requested. If it finds none, the
        // unit goes on as before. This doesn't go through BeginFlight, and the unit type decides
        // instead of canMoveUnit.
        if (
            UnitProp.UNIT_TYPE.IsTeleportable()
            && UnitState_Teleport.Prepare(this, row, p, out int nodeX, out int nodeZ)
            && Fsm.TransitionState<UnitState_Teleport>(enumUnitState.Teleport, false) is { } state
        )
        {
            state.Init(this, row, p, nodeX, nodeZ);
            StopSignalMove();
        }
    }

    private void BeginRush(Unit? attacker, AbilityParameter p)
    {
        if (
            !canMoveUnit
            || !UnitState_Rush.PrePare(this, p, out Vector3 dest, out Vector3 velocity, out float totalTime, out float moveTime)
            || BeginFlight<UnitState_Rush>(enumUnitState.Rush) is not { } state
        )
        {
            return;
        }
        state.Init(this, dest, velocity, totalTime, moveTime);
        // value4 may name a skill that acts along the way. It is used only if it exists and is an
        // aura skill.
        SkillProperty? wake = DB.Instance.FindSkillProperty(p.value4);
        // The aura belongs to the attacker, but is bound to this rushing unit. It points in the
        // direction of the rush and is given the time of the whole rush.
        if (attacker != null && wake != null && wake.IsAuraSkillType())
            attacker.AuraCtrl.AddAura(this, wake, Vector3.Normalize(dest - Position), AbilityExtention.ConvertMiliSec(totalTime));
        StopSignalMove();
    }

    /// <summary>
    /// Requests the state of a knock-back, pull or rush. If the unit is already in that state, the old movement is ended first, so that the
    /// new one begins at the current position.
    /// </summary>
    private T? BeginFlight<T>(enumUnitState flight)
        where T : UnitFsmStateBase
    {
        // Null means that the state wasn't granted, and the callers then leave the unit alone.
        // They fill the state only after this method returns, because it can be the very object
        // that still holds the old movement.
        T? state = Fsm.TransitionState<T>(flight, false);
        if (state != null && state == Fsm.CurState)
            BreakOffFlight();
        return state;
    }

    private void TauntEnemies(float radius)
    {
        GameMain_.UnitManager_.CallbackInRange(
            Position,
            radius,
            EnemyTeam,
            enemy =>
            {
                // A tower can't come here. If it can't attack this unit either, because this is an ally under control, it keeps its target.
                if (enemy != this && SkillCtrl.IsTargetUseNormalSkill(enemy) && (enemy.canMoveUnit || enemy.SkillCtrl.IsForTarget(this)))
                {
                    enemy.ClearTarget();
                    enemy.OnFindTarget(this, UnitSkill.Category.Default, false);
                }
            }
        );
    }

    private void UseLandPower(int groupId, int skillSlot)
    {
        // The group may be null. The loop condition is false then, and nothing happens.
        List<Unit>? group = GameMain_.GameLevel_.GetGroupUnit(Team, groupId);
        for (int i = 0; i < group?.Count; i++)
        {
            Unit unit = group[i];
            // The slot is turned into a skill id for each unit separately, so units of different
            // kinds in one group use their own skills. Dead or busy units and those without the
            // skill are passed over.
            int skillId = AbilityExtention.ConvertSkillId(unit.UnitProp, skillSlot);
            if (!unit.IsDead && !unit.IsUsingSkill() && unit.SkillCtrl.HasSkillId(skillId))
                unit.UseSkill(unit.SkillCtrl.GetSkillIndex(skillId));
        }
    }

    private void ReserveTransform(AbilityParameter p)
    {
        if (SkillCtrl.TransformSkill is { } link)
        {
            // Only a reservation: the change itself is left to the transform skill. A unit without
            // such a skill just logs an error.
            link.SetReserveTransform(AbilityExtention.ConvertTimeSec(p.duration), p.value2 == 1, (UnitSkill.CoolTimeResetType)p.value3);
        }
        else
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] Unit {0} cannot transform: it has no skill for it.", UnitId);
        }
    }

    private SpawnArea.SpawnAreaData CreateAreaHere(AbilityParameter p, int count)
    {
        // SpawnArea_ can't be null here, because both callers reach this method through
        // "SpawnArea_?.", which skips its arguments on null.
        SpawnArea.SpawnAreaData area = GameMain_.SpawnArea_!.CreateSpawnAreaData();
        area.time = AbilityExtention.ConvertTimeSec(p.duration);
        area.count = count;
        area.pos = Position;
        area.radius = p.value2;
        return area;
    }

    /// <summary>
    /// Returns a check that prevents summons on squares where a unit of the given type already stands. Returns null if the type is 0,
    /// because no units block squares then.
    /// </summary>
    private SkillSummon.OverlapCheckFunc? GetSummonOverlapCheck(enumUnitType blockingType)
    {
        if (blockingType < enumUnitType.HERALD)
            return null;
        // The check looks at the units when it is called, not when it is created. True means that
        // the square is free.
        return (nodeX, nodeZ) =>
            GameMain_.UnitManager_.FindUnitByCompareFunc(unit =>
            {
                if (unit.UnitProp.UNIT_TYPE != blockingType)
                    return false;
                // Positions outside the map are clamped, so such a unit blocks a square at the
                // edge.
                GameMain_.NodeContainor_.ConvertToNodeXY_ClampMapSize(unit.Position, out int x, out int z);
                return x == nodeX && z == nodeZ;
            }) == null;
    }

    private int GetPercentDamage(AbilityParameter p)
    {
        // 1 takes the current hit points and 2 the maximum. Any other number makes the damage 0.
        // BurstByOwnHp numbers these two the other way round.
        int whole = p.value1 switch
        {
            1 => Status.Hp,
            2 => Status.MaxHp,
            _ => 0,
        };
        int ratio = UnitProp.UNIT_TYPE.IsStructure() ? p.value3 : p.value2;
        // The ratio is in ten-thousandths, and the fraction is cut off: 1234 hit points at 500
        // give 61.7, so 61. Multiplying as float avoids an int overflow with large numbers.
        return (int)((float)whole * ratio * 0.0001f);
    }

    private void BurstByOwnHp(AbilityParameter p)
    {
        // value3 names the skill that supplies the range and the choice of targets. Without it the
        // unit does no damage and doesn't die either.
        SkillProperty? skill = DB.Instance.FindSkillProperty(p.value3);
        if (skill == null)
            return;
        List<Unit> targets = GameMain_.UnitManager_.FindMultiTarget(skill.RANGE, skill.RANGE, 0, this, skill, false);
        for (int i = 0; i < targets.Count; i++)
        {
            // Read anew for each target, so a change in this unit's hit points during the loop
            // counts for the targets that follow.
            int whole = p.value1 switch
            {
                1 => Status.MaxHp,
                2 => Status.Hp,
                _ => 0,
            };
            // With 1500 hit points and value2 = 2500 this is 375. Results below 1 don't cause a
            // hit.
            int damage = (int)(whole * (p.value2 / 10000f));
            if (damage >= 1)
                targets[i].OnHit(enumAbility.TARGET_STAT_DAMAGE, enumRangeType.SHORT_RANGE, this, damage);
        }
        // Comes after the loop, because the damage depends on the unit's own hit points. The unit
        // dies even if there was no target.
        OnDie();
    }

    private GameCardDataManager? GetCardDataMgr()
    {
        GameUser? user = GetOwnerUser();
        return user == null ? null : GameMain_.GetGameCardDataMgr(user.UserId);
    }

    private void LoseAllMana()
    {
        GameUser? user = GetOwnerUser();
        if (user == null)
            return;
        GameCardDataManager? cards = GameMain_.GetGameCardDataMgr(user.UserId);
        // The cards are unselected before the mana is gone.
        if (user.isBottomUser())
            cards?.OnAllUnSelectCard();
        // Takes all that is in the gauge. The cards are checked again only if the mana was really
        // taken.
        if (user.ConsumeCost(user.CostGauge))
            cards?.OnCheckLeftMana();
    }

    private void ChangeHandCost(AbilityParameter p)
    {
        GameCardDataManager? cards = GetCardDataMgr();
        if (cards == null)
            return;
        // The owner can't be null here, because GetCardDataMgr returns null without one.
        if (GetOwnerUser()!.isBottomUser())
            cards.OnAllUnSelectCard();
        // value1 = 1 limits the change to the card type in value2. value3 is passed as the cost.
        cards.SetHandCardCost(p.value1 == 1 ? (enumCardType)p.value2 : enumCardType.UNKNOWN, p.value3);
    }

    private void CopyCard(Unit attacker, AbilityParameter p)
    {
        GameCardDataManager? cards = GetCardDataMgr();
        // Without a card manager the result is null, which ShowCard ignores.
        ShowCard(
            p.value1 == (int)UnitAbilityManager.CopyCardType.CardID
                ? cards?.CopyCardIDtoExtraCard(p.value2, 0, attacker.level)
                : cards?.CopyNextCardtoExtraCard()
        );
    }

    private void ShowCard(UnitCardData? card)
    {
        if (card != null)
            View?.OnApplyCardHUD(card);
    }

    /// <summary>
    /// Tells the view about the ability if the unit is on the local player's side. No view shows it at present. This doesn't change the
    /// battle, so it may differ between machines.
    /// </summary>
    private void ShowOnCard(AbilityProperty row, AbilityParameter p)
    {
        // Passes a clone, because the caller may go on using p: SwitchBuff fills one parameter
        // object again for the next buff.
        if (Team == GameMain_.UserManager_.MyTeam)
            GameMain_.AbilityManager_.ApplyAbility_ToCardUI(row, p.Clone(), this);
    }
}
