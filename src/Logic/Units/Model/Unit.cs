using System;
using System.Collections.Generic;
using K.Logic.Skill;

namespace K.Logic;

/// <summary>
/// One unit on the battlefield, for example a creature, a Herald, a tower, a building, or a short-lived unit that exists only to cast a
/// spell. <see cref="UnitManager"/> creates, updates and removes it.
/// </summary>
public sealed partial class Unit : Entity
{
    /// <summary>Mass of all units that can't move. It is so high that other units walk around them.</summary>
    public const float NOT_MOVE_UNIT_MASS = 100000f;

    [SameEverywhere]
    public UnitStatus Status { get; } = new();

    [SameEverywhere]
    public UnitFSM Fsm { get; } = new();

    /// <summary>Plays the unit's actions. Null until <see cref="InitControllers"/>.</summary>
    public UnitAnimationController AniCtrl { get; private set; } = null!;

    public Quaternion muzzleLocalRotation = Quaternion.identity;

    [SameEverywhere]
    public UnitSkillController SkillCtrl { get; } = new();

    [SameEverywhere]
    public UnitBuffController BuffCtrl { get; private set; } = new();

    /// <summary>
    /// If this unit is a spell with <see cref="enumAbility.DEATH_SUMMON"/>: entity ids of the units that it has marked. Where one of them
    /// dies, the spell summons another unit. Null until a unit is marked.
    /// </summary>
    public List<int>? deathSummonChildList;

    [SameEverywhere]
    public UnitAuraController AuraCtrl { get; } = new();

    [SameEverywhere]
    public MoveAgent? moveAgent;
    public SignalMoveController? signalMoveCtrl;

    /// <summary>Name by which scripts find the unit. Most units have none.</summary>
    public string UnitSerialName = "";
    public bool visibleState = true;
    public bool shadowVisibleState = true;
    public float curElapsedReadyTime;
    public Unit? transformOriginUnit;

    /// <summary>
    /// The unit that has taken the place of this unit on the field after a transformation, or null. It receives all hits and abilities that
    /// are meant for this unit.
    /// </summary>
    public Unit? StandIn { get; set; }

    public override Entity OnField => StandIn?.OnField ?? this;

    /// <summary>For test programs that inspect the battle.</summary>
    public override string ToString() => $"{CardProp?.CARD_ID} {Team} {Status.Hp}/{Status.MaxHp}";

    public Unit? ParentSummonerUnit { get; private set; }

    public SummonProperty? SummonedByThisTable { get; private set; }

    public List<Unit> ChildUnits { get; } = [];

    public BaseUpGradeProperty? upgradeProp;

    public CardProperty? CardProp { get; private set; }

    /// <summary>The unit's table row. Null only if the initialisation failed.</summary>
    public UnitProperty UnitProp { get; private set; } = null!;

    public long OwnerUserId;

    /// <summary>Seconds until the unit dies, whatever hit points it has; 0 or less if there is no such limit.</summary>
    [SameEverywhere]
    public float LifeTime_Immediately;

    [SameEverywhere]
    public enumTeam Team;

    /// <summary>The team whose units this unit blocks. <see cref="enumTeam.All"/> means both teams.</summary>
    public enumTeam MoveCollideWithTeam { get; set; }

    [SameEverywhere]
    public bool IsReady { get; set; }

    public bool IsDestroyed { get; set; }

    public bool AlreadyDestroyed => IsDestroyed;

    /// <summary>True while the squares under the unit are closed to walking units, because it can't move.</summary>
    public bool IsTakingPathNode;
    public int attackerEntityId;

    /// <summary>
    /// True from the call of <see cref="OnDie"/> until the unit is revived. The unit's hit points can run out before that call.
    /// </summary>
    private bool hasFallen;

    public IUnitActor? Actor
    {
        get;
        private set
        {
            field = value;
            View = value == null ? null : new WatchedUnitActor(value);
        }
    }

    /// <summary>
    /// The simulation calls this instead of <see cref="Actor"/>. It passes the calls on to the actor, which shows the unit on the screen,
    /// and logs exceptions, so that they don't disturb the battle.
    /// </summary>
    internal IUnitActor? View { get; private set; }

    public int level;
    public Vector3 prevPosition;

    /// <summary>
    /// The map is divided into six areas. This is the index of the one in which the unit stands, see
    /// <see cref="NodeContainor.GetFieldIndex"/>.
    /// </summary>
    public int FieldIndex;
    public Vector3 baseWayPoint;

    /// <summary>Place of the unit in the order of all deaths of the match; -1 if it has never died.</summary>
    [SameEverywhere]
    public int DeadIndex = -1;
    public bool bReservedFindTargetFromOnCreateOtherNearUnit;
    public readonly List<PathNode> placeNodeList = [];
    public List<PathNode>? blockByAbilityNodeList;
    public readonly List<PathNode> placeNodeSizeCheckBufferList = [];
    public readonly List<PathNode> canPassUnitSizeAddedNodeList = [];
    public readonly List<PathNode> unitMassMarkingNodeList = [];

    /// <summary>Shows the dash animation while the unit walks.</summary>
    public bool bForceAni_WalkToDash;

    public int EffectCost { get; private set; }

    public int effectCardId;

    /// <summary>Play time (ms) at which an ATTACK_DAMAGE ability last hit the unit, even if a barrier absorbed it; 0: never.</summary>
    public long lastAttackDamageTimeStamp;

    [SameEverywhere]
    public readonly TargetController targetCtrl = new();

    /// <summary>Used by <see cref="QueryCanUseHRTargetSkill"/>, so that the query doesn't change the unit's real target.</summary>
    public TargetController? targetCtrlForHRTargetSkillQuery;

    /// <summary>Position to which an ability sends the unit; the zero vector if there is none.</summary>
    public Vector3 MoveTargetPos { get; set; }

    public BuffState? moveTargetPosSetBuff;

    // These values are read very often, so Update_CacheData calculates them in advance.
    public bool CanBeTargetWithHide_;
    public bool CanBeTargetWithOutHide_;
    public bool CanBeHit_;
    public bool CanBeAttack_;

    public Action? OnEndCurrentSkill;
    public bool isCreateSacrificeHud;
    public int crateSacrificeNum = -1;
    public bool isPrevSacrificeHud;
    public int prevSacrificeNum = -1;

    /// <summary>Abilities that must not be applied to the unit again, because their projectile may apply each of them only once.</summary>
    public readonly HashSet<(int EntityId, int SkillId, int AbilityId)> duplicateCheckDic = [];

    public override Vector3 Position
    {
        get => ActorTransform.Position_;
        set => LogicMain.DebugLog_.LogError("[E] Unit.Position cannot be set. Call Unit.RequestSetPosition() instead.");
    }

    public override Vector3 PositionChest => Position.CreateAndAddY(AniCtrl.ChestPositionY);

    public Vector3 Forward => ActorTransform.Forward;

    public Quaternion MuzzleLocalRotation => muzzleLocalRotation;

    public Quaternion MuzzleRotation => muzzleLocalRotation * LocalRotation;

    [SameEverywhere]
    public int UnitId
    {
        get
        {
            if (UnitProp is not null)
                return UnitProp.UNIT_ID;

            if (CardProp == null)
                LogicMain.DebugLog_.LogError("[E] UnitProperty & CardProperty is null");
            else
                LogicMain.DebugLog_.LogErrorFormat("[E] UnitProperty is null \n CardID({0})", [CardProp.CARD_ID]);
            return 0;
        }
    }

    /// <summary>True for a figure that only shows where a dragged or dropped card summons a unit. It is never part of a match.</summary>
    public bool IsPreview => EntityId == -1;

    public bool IsDead => Status.Hp < 1;

    /// <summary>True from the moment at which the unit first gets up for a revival.</summary>
    public bool HasRisen { get; private set; }

    public bool canMoveUnit => UnitProp is not null && UnitProp.CanMove;

    public bool IsMovingState => Fsm.isMovingState;

    public bool IsPathTargetReached => moveAgent?.pathfinder is { targetReached: true };

    public bool HasMoveAgent => moveAgent is not null;

    public override float Radius => UnitProp == null ? 0f : UnitProp.RADIUS;

    public override float OverlapRadius
    {
        get
        {
            if (moveAgent is not null)
                return moveAgent.GetRadius();
            return UnitProp == null ? 0f : UnitProp.OVERLAP_RADIUS;
        }
    }

    /// <summary>Radius that the unit needs free on its path.</summary>
    public float MovingOverlapRadius
    {
        get
        {
            if (UnitProp == null)
                return 0f;
            return UnitProp.IsEnemyTypeStructure()
                ? UnitProp.OVERLAP_RADIUS * DB.Instance.ConfigData.OVERLAP_RADIUS_SCALING
                : UnitProp.OVERLAP_RADIUS;
        }
    }

    public bool IsEnemyTypeStructure => UnitProp is not null && UnitProp.IsEnemyTypeStructure();

    public bool IsStructureType => UnitProp is not null && UnitProp.UNIT_TYPE.IsStructure();

    public bool IsHerald => UnitProp is { UNIT_TYPE: enumUnitType.HERALD };

    public bool IsValidHRUnit => IsHerald && SkillCtrl.HR_SKILL is not null;

    public bool UnitSelfScaling => UnitProp is not null && UnitProp.GetScaleType() is enumScaleType.All or enumScaleType.Self;

    public bool UnitProjectileScaling => UnitProp is not null && UnitProp.GetScaleType() is enumScaleType.All or enumScaleType.Projectile;

    public float SelfScale => UnitSelfScaling ? UnitProp.SCALE_VALUE : 1f;

    public float ProjectileScale => UnitProjectileScaling ? UnitProp.SCALE_VALUE : 1f;

    public float FxScale => UnitProp == null ? 1f : UnitProp.FX_SCALE;

    public SkillConditionRoot? SkillCondtionRoot_ => SkillCtrl.CondtionRoot;

    /// <summary>Milliseconds since an ATTACK_DAMAGE ability last hit the unit. If none has hit it, since the start of the battle.</summary>
    public long NoAttackDamageTimeMS => GameMain_.Simulator_.CurrentPlayTimeMs - lastAttackDamageTimeStamp;

    public bool IsGroundMoveType() => UnitProp is { MOVETYPE: enumUnitMoveType.LAND };

    public GameUser? GetOwnerUser() =>
        OwnerUserId != 0 ? GameMain_.UserManager_.FindUser(OwnerUserId) : GameMain_.UserManager_.GetUserWithTeam(Team);

    /// <summary>True if the unit has no player, like all units in the small battle that shows what a card does.</summary>
    public bool IsBTPreview() => GetOwnerUser() == null;

    public void UpdateFieldIndex() => FieldIndex = GameMain_.NodeContainor_.GetFieldIndex(this);

    public void SetParentSummonUnit(Unit? parent)
    {
        ParentSummonerUnit = parent;
        if (parent is { IsDead: false })
            parent.AddChildSummonUnit(this);
    }

    public void AddChildSummonUnit(Unit child) => ChildUnits.Add(child);

    public void ClearParentSummonUnit() => ParentSummonerUnit = null;

    public void ClearChildSummonUnit() => ChildUnits.Clear();

    public void Init_EmblemEffect()
    {
        EffectCost = 0;
        effectCardId = 0;
    }

    public void RemoveMoveAgent()
    {
        moveAgent?.Destroy();
        moveAgent = null;
    }

    public void SetElapsedReadyTime(float seconds) => curElapsedReadyTime = seconds;
}
