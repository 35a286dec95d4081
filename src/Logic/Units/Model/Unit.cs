using System;
using System.Collections.Generic;
using K.Logic.Skill;

namespace K.Logic;

/// <summary>
/// One unit on the battlefield: a creature, a Herald, a tower, a building, or the short-lived body that carries
/// a spell. The unit manager creates, updates and removes it.
/// </summary>
public sealed partial class Unit : Entity
{
    /// <summary>The mass of every unit that cannot move: nobody pushes it aside.</summary>
    public const float NOT_MOVE_UNIT_MASS = 100000f;

    [SameEverywhere]
    public UnitStatus Status { get; } = new();

    [SameEverywhere]
    public UnitFSM Fsm { get; } = new();

    /// <summary>Plays the unit's actions; there from <see cref="InitControllers"/> on.</summary>
    public UnitAnimationController AniCtrl { get; private set; } = null!;

    public Quaternion muzzleLocalRotation = Quaternion.identity;

    [SameEverywhere]
    public UnitSkillController SkillCtrl { get; } = new();

    [SameEverywhere]
    public UnitBuffController BuffCtrl { get; private set; } = new();

    /// <summary>The units a death-summon spell still waits for, by entity id; null until it has one.</summary>
    public List<int>? deathSummonChildList;

    [SameEverywhere]
    public UnitAuraController AuraCtrl { get; } = new();

    [SameEverywhere]
    public MoveAgent? moveAgent;
    public SignalMoveController? signalMoveCtrl;

    /// <summary>The level's own name for this unit, empty for all others.</summary>
    public string UnitSerialName = "";
    public bool visibleState = true;
    public bool shadowVisibleState = true;
    public float curElapsedReadyTime;
    public Unit? transformOriginUnit;

    /// <summary>The body that has taken this one's place on the field: whatever still comes for this one finds that.</summary>
    public Unit? StandIn { get; set; }

    public override Entity OnField => StandIn?.OnField ?? this;

    /// <summary>For test programs that look at the board.</summary>
    public override string ToString() => $"{CardProp?.CARD_ID} {Team} {Status.Hp}/{Status.MaxHp}";

    public Unit? ParentSummonerUnit { get; private set; }

    public SummonProperty? SummonedByThisTable { get; private set; }

    public List<Unit> ChildUnits { get; } = [];

    public BaseUpGradeProperty? upgradeProp;

    public CardProperty? CardProp { get; private set; }

    /// <summary>The unit's table row. Only a unit that failed to initialise has none.</summary>
    public UnitProperty UnitProp { get; private set; } = null!;

    public long OwnerUserId;

    /// <summary>Seconds of timed life left; 0 or less: no timed life.</summary>
    [SameEverywhere]
    public float LifeTime_Immediately;

    [SameEverywhere]
    public enumTeam Team;

    /// <summary>Whose units the path nodes taken by this unit stop.</summary>
    public enumTeam MoveCollideWithTeam { get; set; }

    [SameEverywhere]
    public bool IsReady { get; set; }

    public bool IsDestroyed { get; set; }

    public bool AlreadyDestroyed => IsDestroyed;

    /// <summary>The unit, as one that cannot move, holds path nodes.</summary>
    public bool IsTakingPathNode;
    public int attackerEntityId;

    /// <summary>The unit has gone through its death; without that, no hit points left are no end.</summary>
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

    /// <summary>What the battle tells its picture goes this way.</summary>
    internal IUnitActor? View { get; private set; }

    public int level;
    public Vector3 prevPosition;

    /// <summary>Which of the map's six fields the unit stands in.</summary>
    public int FieldIndex;
    public Vector3 baseWayPoint;

    /// <summary>The number of the unit's death in this match, -1 while it lives.</summary>
    [SameEverywhere]
    public int DeadIndex = -1;
    public bool bReservedFindTargetFromOnCreateOtherNearUnit;
    public readonly List<PathNode> placeNodeList = [];
    public List<PathNode>? blockByAbilityNodeList;
    public readonly List<PathNode> placeNodeSizeCheckBufferList = [];
    public readonly List<PathNode> canPassUnitSizeAddedNodeList = [];
    public readonly List<PathNode> unitMassMarkingNodeList = [];

    /// <summary>The walk is shown as a dash.</summary>
    public bool bForceAni_WalkToDash;

    public int EffectCost { get; private set; }

    public int effectCardId;

    /// <summary>Play time (ms) at which the unit last took attack damage; 0: never.</summary>
    public long lastAttackDamageTimeStamp;

    [SameEverywhere]
    public readonly TargetController targetCtrl = new();

    /// <summary>Scratch targets for the question whether the Herald skill would find anybody.</summary>
    public TargetController? targetCtrlForHRTargetSkillQuery;

    /// <summary>A place an ability sends the unit to; the zero vector when there is none.</summary>
    public Vector3 MoveTargetPos { get; set; }

    public BuffState? moveTargetPosSetBuff;

    // What other units' searches ask most often, worked out once a frame.
    public bool CanBeTargetWithHide_;
    public bool CanBeTargetWithOutHide_;
    public bool CanBeHit_;
    public bool CanBeAttack_;

    public Action? OnEndCurrentSkill;
    public bool isCreateSacrificeHud;
    public int crateSacrificeNum = -1;
    public bool isPrevSacrificeHud;
    public int prevSacrificeNum = -1;

    /// <summary>The abilities already taken from whatever hits a unit only once. One flat set: every bolt that goes through units adds to it.</summary>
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

    /// <summary>A unit of the card preview, never part of a match.</summary>
    public bool IsPreview => EntityId == -1;

    public bool IsDead => Status.Hp < 1;

    /// <summary>It fell once, and got up again.</summary>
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

    /// <summary>The width the unit needs on its way.</summary>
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

    /// <summary>Milliseconds since the unit last took attack damage.</summary>
    public long NoAttackDamageTimeMS => GameMain_.Simulator_.CurrentPlayTimeMs - lastAttackDamageTimeStamp;

    public bool IsGroundMoveType() => UnitProp is { MOVETYPE: enumUnitMoveType.LAND };

    public GameUser? GetOwnerUser() =>
        OwnerUserId != 0 ? GameMain_.UserManager_.FindUser(OwnerUserId) : GameMain_.UserManager_.GetUserWithTeam(Team);

    /// <summary>A unit of the preview stage, where there are no players.</summary>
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
