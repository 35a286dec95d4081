using System.Collections.Generic;

namespace K.Logic;

// How a unit dies, and what happens at its death and its revival.
public sealed partial class Unit
{
    /// <summary>Set while <see cref="OnDie"/> ends the running action.</summary>
    private bool isDying;

    /// <summary>
    /// Lets the unit die, whatever hit points it has left. At the end of a battle the client also calls it for defeated units whose hit
    /// points are already 0, so that players see them fall.
    /// </summary>
    public void OnDie()
    {
        GameMain_.lastUnitDiePos = new LastPos(GameMain_.Simulator_.CurrentPlayTimeMs, Position);

        // The interrupted action still reports its end. isDying prevents that this kills the unit a second time.
        isDying = true;
        try
        {
            AniCtrl.Callback_AnimationEnded();
        }
        finally
        {
            isDying = false;
        }

        hasFallen = true;
        Status.SetHp(0);
        GameMain_.UnitManager_.OnEvent_UnitDead(this);
        if (GetOwnerUser() is { } owner)
            GameMain_.GetGameCardDataMgr(owner.UserId)?.OnUnitDie(this);

        if (BuffCtrl.IsActiveBuff(enumAbility.REVIVE))
        {
            View?.OnStateDie(true);
            RefreshAreaOfHerald();
            // A unit that dies in the frame in which it was revived is still in this state. Without a reset the state would not begin
            // again.
            if (Fsm.IsState(enumUnitState.DieAndRevive))
                Fsm.ClearState();
            Fsm.TransitionState<UnitState_DieAndRevive>(enumUnitState.DieAndRevive, false)?.Init(this);
        }
        else
        {
            CheckAndProcessDeathSummonAbility();
            DefaultOnDieProcess();
            Fsm.TransitionState(enumUnitState.Die, false);
        }

        GameMain_.BallanceStati_?.OnDie(this, GameMain_.UnitManager_.FindUnitbyEntityID(attackerEntityId));
    }

    /// <summary>
    /// The part of <see cref="OnDie"/> for units that are not revived. Releases what the unit holds on the field, such as squares of the
    /// walking grid and the links to units that it summoned, and kills the units that die together with it.
    /// </summary>
    public void DefaultOnDieProcess()
    {
        View?.OnStateDie(false);
        RefreshAreaOfHerald();
        CheckAndKillBothDieUnit();
        RemoveMoveAgent();

        ClearParentSummonUnit();
        for (int i = 0; i < ChildUnits.Count; i++)
            ChildUnits[i].ClearParentSummonUnit();
        ClearChildSummonUnit();

        if (attackerEntityId != 0 && UnitProp.IsRotateToOwnerWhenDie())
            LookToTeamWithEntityId(attackerEntityId);

        // Notify the other units before the squares are freed, because the notification needs the lists. Paths that they request now are
        // calculated later, when the squares are free.
        ClearBlockByAbilityNodeListAndNotifyRefresh();
        UnitManager.NodesFreedDelegate? freed = GameMain_
            .UnitManager_
            .structureOrCanNotMoveUnitOrBlockAbilityDestroyRePathEvent_To_canMoveMovingUnits;
        freed?.Invoke(unitMassMarkingNodeList);
        ClearPathNodeByMassWhenSkillUsing();
        freed?.Invoke(placeNodeList);
        ClearCanNotMoveUnitTakingPathNode();
        GameMain_.Rule_.OnUnitDie(this);
    }

    public void LookToTeamWithEntityId(int entityId)
    {
        if (GameMain_.UnitManager_.FindUnitbyEntityID(entityId) is not { } other)
            return;

        int direction = UtilExtension.TeamPositionDirZ(other.Team);
        if (direction != 0)
            LocalRotation = Quaternion.LookRotation(new Vector3(0f, 0f, direction));
    }

    /// <summary>
    /// If this unit has a <see cref="enumAbility.DEATH_SUMMON"/> buff, the unit that has given it summons others where this one died. It
    /// can't do so if it is dead itself.
    /// </summary>
    public void CheckAndProcessDeathSummonAbility()
    {
        if (BuffCtrl.GetActiveFirstBuff(enumAbility.DEATH_SUMMON) is { } buff)
            GameMain_.UnitManager_.FindUnitbyEntityID((int)buff.Value1)?.OnDie_MyDeathSummonChildUnit(EntityId, this, buff);
    }

    public void OnDie_MyDeathSummonChildUnit(int childEntityID, Unit fromThisUnit, BuffState? deathSummonBuffState)
    {
        if (deathSummonBuffState == null || IsDead || IsDestroyed)
            return;

        SkillSummon.SummonAt(
            this,
            row: null,
            unitId: deathSummonBuffState.Param1,
            formationId: deathSummonBuffState.Param2,
            lifeTime: 0,
            faction: deathSummonBuffState.Param3,
            at: fromThisUnit.ActorTransform,
            wayX: fromThisUnit.baseWayPoint.x,
            wayZ: fromThisUnit.baseWayPoint.z,
            level,
            sacrificeNum: -1,
            isSacrificeHud: true,
            summon: null,
            delayTime: 0f,
            isFromDeathSummon: true
        );
    }

    public void OnAdd_MyDeathSummonChildUnit(int childEntityID)
    {
        if (UnitProp.UNIT_TYPE != enumUnitType.SPELL || IsDead || IsDestroyed)
            return;

        deathSummonChildList ??= [];
        if (!deathSummonChildList.Contains(childEntityID))
            deathSummonChildList.Add(childEntityID);
    }

    public void CheckDeathSummonSpellUnit_AllChildrenDead()
    {
        if (!IsDead && bIsDeathSummonSpellUnit_WaitForChildren() && deathSummonChildList!.Count == 0)
            OnDie();
    }

    public bool bIsDeathSummonSpellUnit_WaitForChildren() => deathSummonChildList is not null && UnitProp.UNIT_TYPE == enumUnitType.SPELL;

    public void CheckAndKillBothDieUnit() => KillBothDieUnits(BuffCtrl.GetActiveFirstBuff(enumAbility.BOTH_DIE));

    /// <summary>Kills the units that die together with this one, if it has a BOTH_DIE buff.</summary>
    public void KillBothDieUnits(BuffState? buff)
    {
        if (buff == null)
            return;

        List<Unit> partners = GameMain_.UnitManager_.GetAliveUnitList(GetBothDieTargetTeam(buff));
        for (int i = 0; i < partners.Count; i++)
        {
            Unit partner = partners[i];
            if (partner != this && !partner.IsDead && partner.UnitId == buff.Param2)
                partner.OnDie();
        }
    }

    public enumTeam GetBothDieTargetTeam(BuffState? buff)
    {
        return buff?.Param1 switch
        {
            1 => Team,
            2 => UtilExtension.EnemyTeam(Team),
            _ => enumTeam.Unknown,
        };
    }

    public void OnDieAnimationEnded()
    {
        if (IsHerald && OwnerUserId != 0 && GameMain_.UserManager_.FindUser(OwnerUserId) is { } owner)
        {
            if (owner.HrUnit is { } current && current.EntityId == EntityId)
            {
                if (UnitProp.INSTANT_HR_SKILL_ID > 0)
                    owner.HrSkillActive(false);
                owner.SetHrSkillReserve(false, null);
                owner.HrUnit = null;
                owner.HrDeadTimeMs = GameMain_.Rule_.PlayTimeMs;
            }

            GameMain_.SpawnArea_?.RefreshArea(owner.Team, false);
            GameMain_.SpawnArea_?.RefreshArea(enumTeam.Neutral, true);
        }

        GameMain_.UnitManager_.RemoveUnit(this);
        GameMain_.UnitManager_.OnEvent_UnitDidAniEnd(this);
    }

    /// <summary>Called when a dead unit begins to get up for its revival.</summary>
    public void OnRise()
    {
        HasRisen = true;
        View?.OnStateRevived();
    }

    public void Revive(float hpRate) => AniCtrl.PlayAction(enumUnitAni.Revive, null, () => ReviveImmediately(hpRate), true);

    public void ReviveImmediately(float hpRate)
    {
        hasFallen = false;
        Status.Revive(hpRate);
        View?.Hud_UpdateWithUnit();
        TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
    }

    /// <summary>Updates where cards can be played, because they can't be played around a dead Herald any more.</summary>
    private void RefreshAreaOfHerald()
    {
        if (UnitProp.UNIT_TYPE == enumUnitType.HERALD)
            GameMain_.SpawnArea_?.RefreshAreaAll(true);
    }
}
