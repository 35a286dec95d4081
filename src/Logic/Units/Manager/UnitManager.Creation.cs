using System;
using System.Collections.Generic;
using System.Linq;
using K.NetworkPackets;
using K.Utils;

namespace K.Logic;

// Creates units: those of cards and of the level, summoned units, and the other forms of units that transform.
public partial class UnitManager
{
    /// <summary>
    /// With this many units in a match, units can't summon others any more. Otherwise units that summon their own kind would multiply
    /// without end. Cards can still be played. A normal battle has far fewer units.
    /// </summary>
    public const int MaxUnitsForSummons = 500;

    /// <summary>
    /// Unit ids of the creations in progress, outermost first. They can be nested, because a unit with a transform skill also needs the
    /// unit into which it transforms.
    /// </summary>
    private readonly List<int> unitIdsInCreation = [];

    /// <summary>
    /// Creates the missing views after <see cref="GameSimulator.Play"/> has run the past frames of a battle without views. The client
    /// overrides it.
    /// </summary>
    public virtual void LoadAliveActors() { }

    /// <summary>
    /// The card that a command plays. Some cards are played in a stronger form (kicker), others with any amount of mana. With
    /// <paramref name="expectKickerData"/> the card is returned without these changes.
    /// </summary>
    public virtual UnitCardData? GetUnitCardData(GamePacket? data, GameUser user, bool expectKickerData)
    {
        if (data != null)
            return expectKickerData ? CardPlay.DeckCard(data, user) : CardPlay.CardOf(data, user);
        LogicMain.DebugLog_.LogErrorFormat("[E] GamePacket data is null. user({0})", user.UserId);
        return null;
    }

    /// <summary>Summons the units of a played card. Called after the player has paid for it.</summary>
    public virtual void CreateUnitWithGamePacketAndUser(GamePacket data, GameUser? user)
    {
        if (user != null && GetUnitCardData(data, user, false) is { CardProp: not null } card)
            Create(card, user.Team, user.UserId, data.float1, data.float2, "", 0f, 0f, card.CardProp.SUMMON_TIME);
    }

    /// <summary>
    /// Creates the units of a card without the countdown (SUMMON_TIME) that some cards have when they are played from the hand. The first
    /// unit is created when the units are updated next.
    /// </summary>
    public void CreateUnitWithUnitCardData(
        UnitCardData cardData,
        enumTeam userTeam,
        long userId,
        float createPosX,
        float createPosZ,
        string unitName,
        float baseWayX,
        float baseWayZ
    ) => Create(cardData, userTeam, userId, createPosX, createPosZ, unitName, baseWayX, baseWayZ, 0f);

    private void Create(
        UnitCardData cardData,
        enumTeam userTeam,
        long userId,
        float createPosX,
        float createPosZ,
        string unitName,
        float baseWayX,
        float baseWayZ,
        float countdown
    )
    {
        int level = 1;
        if (cardData.UpgradeProp is { } upgradeProp)
        {
            level = upgradeProp.LEVEL;
            if (
                cardData.CardType is not (enumCardType.HERALD or enumCardType.GUARDIAN)
                && upgradeProp is UpGradeProperty { FORMATION_ID: var formationId }
                && DB.Instance.FindFormationProperty(formationId) is { } formation
            )
            {
                CreateFormation(formation, cardData, userTeam, createPosX, createPosZ, countdown, CardUnit);
                return;
            }
        }
        else
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] UnitManager_Create.CreateUnitWithUnitCardData : upgradeProp is null. CardType({0})",
                cardData.CardType
            );
        }

        CreateAfter(countdown, CardUnit(cardData.UnitProp, new Vector3(createPosX, GameConfig.Instance.GroundY, createPosZ)));

        UnitCreateParam CardUnit(UnitProperty? unitProp, Vector3 pos) =>
            new()
            {
                team = userTeam,
                pos = pos,
                cardProp = cardData.CardProp,
                unitProp = unitProp,
                ownerUserId = userId,
                level = level,
                wayX = baseWayX,
                wayZ = baseWayZ,
                unitSerialName = unitName,
            };
    }

    /// <summary>
    /// Summons a card for a script, such as that of a lesson or of a card preview. The card doesn't come from a player's hand. The emblem
    /// parameters have no effect.
    /// </summary>
    public void CreateUnitWithCardProperty(
        CardProperty cardProp,
        int skinID,
        int emblemGroupID,
        int emblemGrade,
        enumTeam userTeam,
        long userId,
        float createPosX,
        float createPosZ,
        int growCost,
        int level,
        string unitSerialName,
        float baseWayX,
        float baseWayZ
    )
    {
        UnitCardData card = new();
        card.SetWithCardId(gameMain_.UserManager_.FindUser(userId), cardProp.CARD_ID, skinID);
        card.SetXManaCostnLevel(growCost, level);
        CreateUnitWithUnitCardData(card, userTeam, userId, createPosX, createPosZ, unitSerialName, baseWayX, baseWayZ);
    }

    /// <summary>The unit is created when the units are updated next.</summary>
    public void EnqueueForUnitCreate(UnitCreateParam param) => queueForUnitCreate.Enqueue(param);

    /// <summary>
    /// Creates the unit into which <paramref name="unit"/> transforms. It joins the field when <see cref="SwitchUnit"/> swaps the two.
    /// </summary>
    public Unit? CreateTransformUnit(Unit unit, Unit? originUnit, int unitId) =>
        CreateUnit_Internal(
            new UnitCreateParam
            {
                team = unit.Team,
                pos = unit.Position,
                unitProp = DB.Instance.FindUnitProperty(unitId),
                lifeTime = (int)(unit.LifeTime_Immediately * 1000f),
                ownerUserId = unit.OwnerUserId,
                summonStyle = enumUnitSummonStyle.Manual_ReadyState | enumUnitSummonStyle.Manual_AddToUnitList,
                level = unit.level,
                wayX = unit.baseWayPoint.x,
                wayZ = unit.baseWayPoint.z,
                transformUnit = true,
                transformOriginUnit = originUnit,
                parentSummonerUnit = unit.ParentSummonerUnit,
                isSacrificeHud = false,
            }
        );

    /// <summary>Creates a unit at once. All units of a match are created here. Returns null when the unit can't be created.</summary>
    public virtual Unit? CreateUnit_Internal(UnitCreateParam param)
    {
        if (param.unitProp is not { } unitProp)
        {
            if (param.cardProp == null)
                LogicMain.DebugLog_.LogError("[E] Create unit error. unit property is null");
            else
                LogicMain.DebugLog_.LogErrorFormat("[E] Create unit error. unit property is null. cardId={0}", param.cardProp.CARD_ID);
            return null;
        }

        if (IsEndlessCreation(param, unitProp))
            return null;

        unitIdsInCreation.Add(unitProp.UNIT_ID);
        try
        {
            return CreateUnit(param, unitProp);
        }
        finally
        {
            unitIdsInCreation.RemoveAt(unitIdsInCreation.Count - 1);
        }
    }

    /// <summary>Whether the player's Herald has been summoned but not created yet.</summary>
    public bool IsHeraldComing(long userId)
    {
        return delayForUnitCreateList.Exists(creator => IsIt(creator.createParam)) || queueForUnitCreate.Any(IsIt);

        bool IsIt(UnitCreateParam param) => param.ownerUserId == userId && param.unitProp is { UNIT_TYPE: enumUnitType.HERALD };
    }

    public void AddUnitDelayCreate(UnitDelayCreator creator) => delayForUnitCreateList.Add(creator);

    /// <summary>The client overrides it to create the unit's view.</summary>
    protected virtual void LoadUnitActor(Unit unit) { }

    /// <summary>Sets the unit's animation controller. The client overrides it to use one that also plays the visible animation.</summary>
    protected virtual void LoadAnimationController(Unit unit) => unit.InitControllers(new UnitAnimationController(), false);

    private void CreateFormation(
        FormationProperty formation,
        UnitCardData cardData,
        enumTeam team,
        float createPosX,
        float createPosZ,
        float delay,
        Func<UnitProperty?, Vector3, UnitCreateParam> cardUnit
    )
    {
        for (int i = 0; i < formation.FormationList.Count; i++)
        {
            Vector3 pos = SnapToWalkableNode(formation.GetCreatePos(i, team, createPosX, createPosZ), team, createPosX, createPosZ);
            UnitCreateParam param = cardUnit(cardData.GetUnitPropertyWithIndex(formation.GetCreateUnitIndex(i)), pos);
            CreateAfter(delay, param);
            delay += formation.CREATE_DELAYTIME;
        }
    }

    private void CreateAfter(float delay, UnitCreateParam param)
    {
        if (delay > 0f)
            UnitDelayCreator.CreateAndAdd(this, param, delay);
        else
            queueForUnitCreate.Enqueue(param);
    }

    private Vector3 SnapToWalkableNode(Vector3 pos, enumTeam team, float createPosX, float createPosZ)
    {
        NodeContainor grid = gameMain_.NodeContainor_;
        if (grid.FindClosestNode(pos) is not { } node)
            return pos;
        if (node.walkable)
            return node.position;

        // Of the free squares nearby take the one closest to the team's main tower, so that the unit doesn't end up behind the obstacle.
        List<Unit>? home = GetDefeatWhenDestroyUnit(team);
        Vector3 seeker = home is { Count: > 0 } ? home[0].Position : Vector3.zero;
        if (grid.FindClosestNode_withInRadius_n_CloseNode(seeker, pos, grid.nodeSize) is { } free)
            return free.position;

        LogicMain.DebugLog_.LogErrorFormat("[E] pos({0}) All Path Block", pos);
        return new Vector3(createPosX, pos.y, createPosZ);
    }

    private Unit CreateUnit(UnitCreateParam param, UnitProperty unitProp)
    {
        Unit unit = new();
        int entityId = gameMain_.NextEntityId;
        if (unitProp.OVERLAP_RADIUS > 0f)
            gameMain_.RvoSimulator?.revisionNonOverlapPos(ref param.pos);

        unit.UnitSerialName = param.unitSerialName;
        unit.Init(gameMain_, param, entityId, false, false);
        LoadAnimationController(unit);
        LoadUnitActor(unit);
        if (unitProp.VISIBLE_SUMMON == 1)
            param.summonStyle |= enumUnitSummonStyle.PlaySummonAni;
        unit.Status.SetSummonStyle(param.summonStyle);

        if ((param.summonStyle & enumUnitSummonStyle.Manual_ReadyState) == 0)
        {
            unit.SetReadyState(param.isFromDeathSummonCreate);
            for (int i = 0, count = unitList.Count; i < count; i++)
                unitList[i].OnCreatedUnit(unit);
        }

        if (unit.IsHerald && param.ownerUserId != -1 && !param.transformUnit)
            SetHeraldOfOwner(unit, param);
        if ((param.summonStyle & enumUnitSummonStyle.Manual_AddToUnitList) == 0)
            AddToUnitList(unit);
        OnEvent_UnitCreateDone(unit);
        return unit;
    }

    private bool IsEndlessCreation(UnitCreateParam param, UnitProperty unitProp)
    {
        // While a unit is created, a second one of its kind may be created, into which it transforms. A third one means that the transform
        // skills in the tables refer to each other in a circle.
        int sameKind = 0;
        for (int i = 0; i < unitIdsInCreation.Count; i++)
            sameKind += unitIdsInCreation[i] == unitProp.UNIT_ID ? 1 : 0;
        if (sameKind < 2 && (param.parentSummonerUnit == null || unitList.Count < MaxUnitsForSummons))
            return false;

        LogicMain.DebugLog_.LogErrorFormat(
            "[E] Create unit error. Unit {0} is created without end: look at its summon and transform skills",
            unitProp.UNIT_ID
        );
        return true;
    }

    private void SetHeraldOfOwner(Unit unit, UnitCreateParam param)
    {
        if (gameMain_.UserManager_.FindUser(param.ownerUserId) is not { } owner)
            return;

        owner.HrUnit = unit;
        owner.SetSkillMax(false);
        gameMain_.SpawnArea_?.RefreshArea(param.team, false);
        gameMain_.SpawnArea_?.RefreshArea(enumTeam.Neutral, true);
    }
}
