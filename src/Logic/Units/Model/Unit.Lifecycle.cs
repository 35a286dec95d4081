/*
 * Carries a unit from its creation options to its removal. Init and InitControllers must both have
 * run before SetReadyState, which relies on Fsm, Status and AniCtrl. SetReadyState connects the
 * unit with movement and then either enters the Ready state or, without a delay, goes through
 * OnSummonCompleted, OnReady and OnReadyEndComplete at once. OnReadyEndComplete picks the first
 * behaviour: the skill from SKILL_ONCREATE, the default one, or whatever state has already taken
 * over. After that, OnUpdate_HighFrame and OnLateUpdate drive the unit until DestoryUnit sets
 * IsDestroyed, which makes both return immediately.
 */
namespace K.Logic;

// Sets up, updates and removes the unit.
public sealed partial class Unit
{
    private bool listensToRePathEvents;
    /// <summary>
    /// Set by both ways of using SKILL_ONCREATE. ApplyOnCreateSkill checks it, so another pass
    /// through OnReadyEndComplete doesn't apply the skill a second time.
    /// </summary>
    private bool hasUsedOnCreateSkill;

    public void Init(GameMain gameMain, UnitCreateParam option, int entityId, bool isDummy, bool isPreview)
    {
        CardProp = option.cardProp;
        UnitProp = option.unitProp!;
        // Other classes read the mass from the table row, so the row itself is changed.
        if (UnitProp is { CanMove: false })
            UnitProp.MASS = NOT_MOVE_UNIT_MASS;

        transformOriginUnit = option.transformOriginUnit;
        SummonedByThisTable = option.summonProp;
        SetParentSummonUnit(option.parentSummonerUnit);
        ClearChildSummonUnit();
        crateSacrificeNum = option.sacrificeNum;
        isCreateSacrificeHud = option.isSacrificeHud;
        Init_EmblemEffect();
        ActorTransform.InitTransform(this);
        SetGameMain(gameMain);

        // The steps above also run without a table row. Everything below is skipped in that case,
        // so level, team, position, Fsm and Status keep their previous values.
        if (UnitProp == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] Not found from UnitDB. unitID : {0}", UnitId);
            return;
        }

        level = option.level;
        // Looks up the row by level, so level has to be assigned first.
        upgradeProp = FindUpgradeProp();
        IsDestroyed = false;
        visibleState = true;
        IsReady = false;
        Team = option.team;
        DeadIndex = -1;
        EntityId = entityId;
        OwnerUserId = option.ownerUserId;
        // Milliseconds become seconds, so 30000 is stored as 30. A result of 0 or less means that
        // UpdateTimedLife never ends the unit's life.
        LifeTime_Immediately = option.lifeTime / 1000f;

        gameMain.lastUnitSummmonPos = new LastPos(gameMain.Simulator_.CurrentPlayTimeMs, option.pos);
        ActorTransform.Position_ = option.pos;
        // The starting direction depends on the team, so Team must be set before this.
        EulerAngles = UtilExtension.GetBaseEulerAngle(Team);
        muzzleLocalRotation = Quaternion.identity;
        baseWayPoint = new Vector3(option.wayX, GameConfig.Instance.GroundY, option.wayZ);

        Fsm.Init(this);
        Status.Init(this, isDummy);
        bForceAni_WalkToDash = false;
        UpdateFieldIndex();

        if (!isPreview)
            gameMain.BallanceStati_?.OnCreateUnit(this);
    }

    public void InitControllers(UnitAnimationController ctrl, bool isPreview)
    {
        AniCtrl = ctrl;
        ctrl.Init(this);
        targetCtrl.Init(this);
        SkillCtrl.Init(this, isPreview);
        BuffCtrl.Init(OnRemovedAbility);
        AuraCtrl.Init(this);
        InitTargetCtrlForHRTargetSkillQuery();
        Update_CacheData();
    }

    public void InitMoveAgent()
    {
        // An existing agent is kept when this runs again, while the steps below are repeated.
        if (moveAgent == null)
        {
            moveAgent = new MoveAgent();
            moveAgent.Init(this);
        }

        if (canMoveUnit)
        {
            InitSignalMove();
            ListenToRePathEvents();
            return;
        }

        if (!IsStructureType)
            InitSignalMove();
        // Besides closing nodes, this raises the create event, so that walking units whose path
        // leads over them search a new one.
        TakePlaceNodeByCanNotMoveUnit();
    }

    /// <summary>Puts the unit on the field and starts its summon delay, if it has one.</summary>
    public void SetReadyState(bool bIsFrom_Transform_OR_DeathSummon)
    {
        // Runs before the delay is checked, so a unit that can't move closes its nodes while it is
        // still being summoned.
        InitMoveAgent();
        SkillCondtionRoot_?.Check_EnterField(this);
        ShowActor(true);
        // Must come before the check below, because it can replace ReadyCoolTime with the length
        // of the summon animation.
        if (bIsFrom_Transform_OR_DeathSummon)
            SetSummonAniLengthToDelayTime_If_PlaySummonAniStyle();

        if (Status.ReadyCoolTime > 0f || Status.RemainDelayWaitTimeAfterGlobalDelay > 0f)
        {
            Fsm.TransitionState(enumUnitState.Ready, false);
            return;
        }

        // Comes before OnReady, because the idle animation starts here only while IsReady is still
        // false.
        OnSummonCompleted(true);
        OnReady(false);
    }

    public void SetSummonAniLengthToDelayTime_If_PlaySummonAniStyle()
    {
        // Tests a single flag, so the style may contain others as well.
        if ((Status.SummonStyle & enumUnitSummonStyle.PlaySummonAni) != 0)
            Status.SetReadyCoolTime(AniCtrl.GetAnimationTimeLength(ChangeAni(GetSummonAni())));
    }

    public void OnSummonCompleted(bool bPlayIdle)
    {
        if (bPlayIdle && !IsReady)
            AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
        // Marks the whole delay as elapsed: with a ReadyCoolTime of 1.5, the elapsed time becomes
        // 1.5 too, however much had really passed.
        curElapsedReadyTime = Status.ReadyCoolTime;
    }

    public void OnReady(bool bReadyImmediately)
    {
        IsReady = true;
        View?.OnStateReady();
        View?.Material_SetAlpha(1f);
        Update_CacheData();

        // The second delay is skipped on request or if nothing of it remains. Otherwise the unit
        // waits in a state of its own, but only if no other state has been requested in the
        // meantime.
        if (bReadyImmediately || !(Status.RemainDelayWaitTimeAfterGlobalDelay > 0f))
            OnReadyEndComplete();
        else if (Fsm.CurState == null || (Fsm.NewState == null && Fsm.IsState(enumUnitState.Ready)))
            Fsm.TransitionState(enumUnitState.WaitReadyEndAfterGlobalDelay, true);
    }

    /// <summary>The summon delay is over. The unit uses its SKILL_ONCREATE if it can, and otherwise starts its normal behaviour.</summary>
    public void OnReadyEndComplete()
    {
        SkillCtrl.OnReady();
        bool isInSummonDelay = Fsm.IsState(enumUnitState.Ready) || Fsm.IsState(enumUnitState.WaitReadyEndAfterGlobalDelay);
        // A unit without a current state takes the normal start below, and so does one in Ready
        // with nothing requested. One in Ready with a stun requested takes this branch.
        if (Fsm.CurState is not null && (Fsm.NewState is not null || !isInSummonDelay))
        {
            // The unit already does something else, or another state has been requested.
            if (!IsDead)
            {
                ApplyOnCreateSkill();
                OnEnded_ReadyAndOnCreateSkill();
            }
            return;
        }

        // If the skill starts, it decides the state, so the default behaviour must not be
        // requested on top of it.
        if (TryUseOnCreateSkill())
            return;

        TryUseDefaultSkill_OR_SetNextTickTransitionDefaultFsmState(false);
        OnEnded_ReadyAndOnCreateSkill();
    }

    public void OnEnded_ReadyAndOnCreateSkill() => View?.OnEnded_ReadyAndOnCreateSkill();

    public bool IsUpdateable() => !IsDestroyed;

    public void OnUpdate_HighFrame(float deltaTime)
    {
        if (IsDestroyed)
            return;

        // Only the state machine runs during a teleport. Buffs, skills, auras and the timed life
        // stand still until it is over.
        if (IsTeleporting())
        {
            Fsm.OnUpdate(deltaTime);
            return;
        }

        UpdateFieldIndex();
        BuffCtrl.OnUpdate(this, deltaTime);
        SkillCtrl.OnUpdate(deltaTime);
        AuraCtrl.OnUpdate(deltaTime);
        Fsm.OnUpdate(deltaTime);
        UpdateReservedFindTargetFromOnCreateOtherNearUnit();
        Status.OnUpdate_LowFrame(deltaTime);
        moveAgent?.OnUpdate_Destination();
        UpdateTimedLife(deltaTime);
        // Runs before AniCtrl, so a turning animation chosen here already advances in this frame.
        UpdateRotate(deltaTime);
        AniCtrl.OnUpdate(deltaTime);
        signalMoveCtrl?.OnUpdate(deltaTime);
    }

    public void OnLateUpdate(float deltaTime)
    {
        if (IsDestroyed)
            return;

        UpdatePosition(deltaTime);
        LateUpdateSkill(deltaTime);
        LateUpdateStatus();
        LateDamageProcess(deltaTime);
    }

    public void UpdatePosition(float deltaTime)
    {
        moveAgent?.OnUpdate(deltaTime);
        // Follows the agent, so the view receives what the agent changed in this call.
        View?.UpdateTransformToGantryActorFromLogicActor(deltaTime);
    }

    public void LateUpdateStatus()
    {
        Status.LateUpdateStatus();
        Update_CacheData();
    }

    /// <summary>Returns false if the unit stays on the field as a corpse.</summary>
    public bool DestoryUnit(bool isLevelReset)
    {
        IsDestroyed = true;
        RemoveMoveAgent();
        // Without this, the manager's events would keep a reference to the removed unit and go on
        // calling it.
        StopListeningToRePathEvents();
        SkillCtrl.TransformSkill?.OnDestroyUnit(this);
        placeNodeSizeCheckBufferList.Clear();
        deathSummonChildList?.Clear();
        ClearMoveTargetPos();

        // A level reset leaves no corpses, whatever the table says. The null check covers a unit
        // whose Init found no table row.
        if (isLevelReset || UnitProp == null || UnitProp.IsRemoveWhenDie)
        {
            View?.DestoryUnit();
            return true;
        }

        View?.OnStateCorpse();
        return false;
    }

    private BaseUpGradeProperty? FindUpgradeProp()
    {
        // A unit without a card gets no upgrade row. For an XMANA card the difference of the costs
        // selects the row as well: COST 8 and EffectCost 3 pass 5, while other cards pass 0.
        return CardProp?.CARD_TYPE switch
        {
            null => null,
            enumCardType.GUARDIAN => DB.Instance.FindUpGradeGuardianProperty(CardProp.CARD_ID, level),
            enumCardType.HERALD => DB.Instance.FindUpGradeHRProperty(CardProp.CARD_ID, level),
            _ => CardProp.FindUpGradeProperty(level, CardProp.IsXMANA() ? CardProp.COST - EffectCost : 0),
        };
    }

    private void InitSignalMove()
    {
        signalMoveCtrl ??= new SignalMoveController();
        signalMoveCtrl.Init(this);
    }

    // InitMoveAgent can run again after a transformation, but the unit must subscribe only once.
    private void ListenToRePathEvents()
    {
        if (listensToRePathEvents)
            return;

        listensToRePathEvents = true;
        UnitManager manager = GameMain_.UnitManager_;
        manager.structureOrCanNotMoveUnitOrBlockAbilityCreateRePathEvent_To_CanMoveMovingUnits += StructureOrCanNotMoveUnitCreateRePath;
        manager.structureOrCanNotMoveUnitOrBlockAbilityDestroyRePathEvent_To_canMoveMovingUnits += StructureOrCanNotMoveUnitDieRePath;
    }

    private void StopListeningToRePathEvents()
    {
        if (!listensToRePathEvents)
            return;

        // Cleared so that a later InitMoveAgent can subscribe again.
        listensToRePathEvents = false;
        UnitManager manager = GameMain_.UnitManager_;
        manager.structureOrCanNotMoveUnitOrBlockAbilityCreateRePathEvent_To_CanMoveMovingUnits -= StructureOrCanNotMoveUnitCreateRePath;
        manager.structureOrCanNotMoveUnitOrBlockAbilityDestroyRePathEvent_To_canMoveMovingUnits -= StructureOrCanNotMoveUnitDieRePath;
    }

    private bool TryUseOnCreateSkill()
    {
        int skillId = UnitProp.SKILL_ONCREATE;
        if (skillId <= 0)
            return false;

        Entity? target = FindAttackTarget(UnitSkill.Category.OnCreate);
        // The target is set only if the skill exists in the tables. Without a target the skill is
        // still tried, and if UseSkill fails, the caller goes on to the default behaviour.
        if (target is not null && DB.Instance.FindSkillProperty(skillId) is not null)
            SetTarget(target, skillId);
        hasUsedOnCreateSkill = UseSkill(SkillCtrl.GetSkillIndex(skillId));
        return hasUsedOnCreateSkill;
    }

    /// <summary>
    /// Applies SKILL_ONCREATE without a change of state, so that a unit doesn't lose it if it is stunned or moved while it arrives. A skill
    /// with an animation can't be applied in this way.
    /// </summary>
    private void ApplyOnCreateSkill()
    {
        if (hasUsedOnCreateSkill || SkillCtrl.GetSkill(UnitProp.SKILL_ONCREATE) is not { HasAnimation: false } skill)
            return;

        hasUsedOnCreateSkill = true;
        // Must be read before the skill runs, because the skill can replace the requested state.
        UnitFsmStateBase? requested = Fsm.NewState;
        UserSkilllwithSkillProp(skill.skillProp, sacrificeNum: -1, sacrificeHud: true);
        // The skill may send the unit to another one. It goes there after the stun or the flight.
        if (requested is UnitState_Stun or UnitState_KnockBack or UnitState_Pull)
            Fsm.TransitionState(requested.stateEnum, false);
    }

    private void UpdateTimedLife(float deltaTime)
    {
        // The life time stands still while the unit is dead. So the unit doesn't die twice, and still has the remaining time after a
        // revival.
        if (IsDead || !(LifeTime_Immediately > 0f))
            return;

        LifeTime_Immediately -= deltaTime;
        // The last step may overshoot: 0.05 left minus 0.1 gives -0.05. The check above then
        // ignores the unit, so OnDie isn't called again from here.
        if (LifeTime_Immediately <= 0f)
            OnDie();
    }
}
