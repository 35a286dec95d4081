/*
 * Declares the manager's operations for creating and removing units, reacting to events,
 * targeting, scoring, look-ups and switching bodies, with bodies that throw
 * NotImplementedException. LoadAliveActors and LoadUnitActor differ: they are empty and return
 * normally. A derived class can override the virtual members, while the rest keep the behaviour
 * given here. No body touches a field, so a throwing call leaves the manager's own state as it
 * was, and its exception passes straight to the caller.
 */
using System;
using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

public partial class UnitManager
{
    // Creation and removal
    public virtual void LoadAliveActors()
    {
    }

    /// <summary>
    /// An override must not call the base method, because the base throws before any card data can
    /// be returned.
    /// </summary>
    public virtual UnitCardData? GetUnitCardData(GamePacket? data, GameUser user, bool expectKickerData) => throw new NotImplementedException();

    /// <summary>
    /// The user may be null here but not in GetUnitCardData, so an override that passes it on has
    /// to deal with null first.
    /// </summary>
    public virtual void CreateUnitWithGamePacketAndUser(GamePacket data, GameUser? user) => throw new NotImplementedException();

    /// <summary>
    /// Empty instead of throwing, so a derived class that shows no units needs no override. Code
    /// that uses Unit.View has to accept null, as SwitchView does.
    /// </summary>
    protected virtual void LoadUnitActor(Unit unit)
    {
    }

    /// <summary>
    /// Throws where LoadUnitActor merely returns, so a derived class that reaches this call needs
    /// an override even if it leaves actor loading empty.
    /// </summary>
    protected virtual void LoadAnimationController(Unit unit) => throw new NotImplementedException();

    /// <summary>
    /// Null means that no unit was created, and AddPreloadTransformByOtherUnitList then stores
    /// nothing. That caller sets Manual_ReadyState and Manual_AddToUnitList and keeps the body in
    /// its own preload list. If an override put such a body into unitList, searches and counts
    /// would include a unit that is not on the field.
    /// </summary>
    public virtual Unit? CreateUnit_Internal(UnitCreateParam param) => throw new NotImplementedException();

    public void Initialize(GameMain gameMain) => throw new NotImplementedException();

    public void Release() => throw new NotImplementedException();

    /// <summary>
    /// The second argument selects this overload. A call with one argument binds to Reset(bool),
    /// which clears the unit lists.
    /// </summary>
    public void Reset(bool isDestroyUnit, bool isClearListener) => throw new NotImplementedException();

    public void CreateUnitWithGamePacket(GamePacket data) => throw new NotImplementedException();

    public void CreateUnitWithUnitCardData(UnitCardData cardData, enumTeam userTeam, long userId, float createPosX, float createPosZ, string unitName, float baseWayX, float baseWayZ) => throw new NotImplementedException();

    public void CreateUnitWithCardProperty(CardProperty cardProp, int skinID, int emblemGroupID, int emblemGrade, enumTeam userTeam, long userId, float createPosX, float createPosZ, int growCost, int level, string unitSerialName, float baseWayX, float baseWayZ) => throw new NotImplementedException();

    public void EnqueueForUnitCreate(enumTeam team, Vector3 pos, int unitId, int lifeTime, long ownerUserId, enumUnitSummonStyle summonStyle, int level, float wayX, float wayZ, int sacrificeNum, bool isSacrificeHud, Unit? parentSummonerUnit, SummonProperty? summonProp, bool isFromDeathSummon) => throw new NotImplementedException();

    /// <summary>
    /// Hands the unit back to the caller, which must check for null. EnqueueForUnitCreate returns
    /// nothing, so its callers get no reference to the unit.
    /// </summary>
    public Unit? CreateUnitImmediate(enumTeam team, Vector3 pos, int cardId, int unitId, int skinID, int lifeTime, long ownerUserId, enumUnitSummonStyle summonStyle, int level, float wayX, float wayZ, int sacrificeNum, bool isSacrificeHud, Unit? parentSummonerUnit, SummonProperty? summonProp) => throw new NotImplementedException();

    /// <summary>
    /// TransformUnitToUnitByOtherUnit passes three arguments and so binds to another overload, not
    /// to this one.
    /// </summary>
    public Unit? CreateTransformUnit(enumTeam team, Vector3 pos, Unit? originUnit, int unitId, int lifeTime, long ownerUserId, enumUnitSummonStyle summonStyle, int level, float wayX, float wayZ, Unit? parentSummonerUnit) => throw new NotImplementedException();

    public void AddUnitDelayCreate(UnitDelayCreator creator) => throw new NotImplementedException();

    public void AddListener_UnitCreate(Action<GameUser, GamePacket> callback) => throw new NotImplementedException();

    public void ClearListener() => throw new NotImplementedException();

    public void AddToUnitList(Unit unit) => throw new NotImplementedException();

    public void RemoveUnit(Unit unit) => throw new NotImplementedException();

    public void RemoveUnitImmediate(Unit unit) => throw new NotImplementedException();

    public void RemoveToUnitList(Unit unit) => throw new NotImplementedException();

    public void LateUpdate_DestoryUnitList() => throw new NotImplementedException();

    // Frame and events
    public void OnUpdate_HighFrame(float deltaTime) => throw new NotImplementedException();

    public void OnLateUpdate(float deltaTime) => throw new NotImplementedException();

    public void OnEndUnit() => throw new NotImplementedException();

    public void OnEvent_UnitDead(Unit deadUnit) => throw new NotImplementedException();

    public void OnEvent_UnitDidAniEnd(Unit unit) => throw new NotImplementedException();

    public void OnEvent_UnitCreateDone(Unit unit) => throw new NotImplementedException();

    public void OnEvent_UnitDamaged(Unit unit) => throw new NotImplementedException();

    public void OnEvent_UnitHealed(Unit unit) => throw new NotImplementedException();

    public void OnEvent_UnitUseSkill(Unit unit, SkillProperty? skillProp) => throw new NotImplementedException();

    /// <summary>
    /// SwitchUnit calls this if either form is a herald and the old unit's owner id is not -1.
    /// SwitchHerald has run by then, but unitList still holds the old unit, so a search from here
    /// finds that one. An exception at this point leaves the new unit out of the list.
    /// </summary>
    public void OnEvent_UnitTransform(Unit oldUnit, Unit? newUnit) => throw new NotImplementedException();

    public void OnEvent_UseCard(CardProperty usedCardProp, enumTeam ownerTeam) => throw new NotImplementedException();

    public void OnEvent_SummonAlert(CardProperty usedCardProp, BaseUpGradeProperty? usedUpgradeProp, long ownerUid) => throw new NotImplementedException();

    public void HrEvent(Unit unit, enumHrUnitEventType eventType) => throw new NotImplementedException();

    // Targets
    public Unit? FindTargetFromHere(Vector3 fromHere, Vector3 targetSortCenterPos, CustomFindTargetFilterDelegate? customFilterDelegate, float _distance, Unit _self, SkillProperty _skillProp, enumTeam _filterTeam, bool bIsGuide_OR_Query) => throw new NotImplementedException();

    public List<Unit> FindMultiTarget(float _defaultDistance, float _neutralDistance, int _angle, Unit _self, SkillProperty _skillProp, bool bIsGuide_OR_Query) => throw new NotImplementedException();

    public List<Unit> TargetOrder(enumTargetOrder _targetOrder, List<Unit> _unitLIst, Unit _self, Vector3 _sortCenterPos, bool bIsGuide_OR_Query, int _skillID) => throw new NotImplementedException();

    public int GetTauntToTargetOrder(Unit? tauntToTargetUnit, Unit a, Unit b) => throw new NotImplementedException();

    public void FindTarget(List<Unit>? _retUnits, enumTeam _filterTeam) => throw new NotImplementedException();

    // The level's units and what losing them means
    public void CreateTileUnit() => throw new NotImplementedException();

    public int FindLevelUnitId(PathNodeObjectBase node, int rank, int level) => throw new NotImplementedException();

    public List<Unit>? GetDefeatWhenDestroyUnit(enumTeam team) => throw new NotImplementedException();

    public bool HasAliveUnitDefeatWhenDestroy(enumTeam team) => throw new NotImplementedException();

    public void AddDefeatWhenLostScore(enumTeam team, int groupId, Unit unit) => throw new NotImplementedException();

    /// <summary>
    /// The result can be null as well as empty. OrderedDictionary enumerates in order of insertion,
    /// not by key: if group 3 is added before group 1, group 3 comes first.
    /// </summary>
    public OrderedDictionary<int, List<Unit>>? GetDefeatWhenLostScore(enumTeam team) => throw new NotImplementedException();

    public bool IsUnitInLostScoreLists(Unit unit) => throw new NotImplementedException();

    public int GetGroupUnitInLostScoreLists(Unit unit) => throw new NotImplementedException();

    /// <summary>
    /// Accepts null, unlike IsUnitInLostScoreLists and GetGroupUnitInLostScoreLists, so callers may
    /// pass a unit they failed to find.
    /// </summary>
    public bool IsAllDeadInLostScoreUnits(Unit? unit) => throw new NotImplementedException();

    public bool IsAllDeadInLostScoreUnits(enumTeam team, int group) => throw new NotImplementedException();

    public int GeMaxScore(enumTeam team) => throw new NotImplementedException();

    public int GetLostScoreWhenDestroy(enumTeam team) => throw new NotImplementedException();

    public List<Unit>? GetUserHPUnit(enumTeam team) => throw new NotImplementedException();

    public bool CheckNexusIsDestroy(enumTeam team) => throw new NotImplementedException();

    public Unit? GetLastDestroyedGuardian(enumTeam team) => throw new NotImplementedException();

    /// <summary>
    /// The throw leaves both out arguments unassigned, so a caller that catches the exception can't
    /// use the counts. A body that returns has to set both.
    /// </summary>
    public void GetTowerCount(enumTeam team, out int mainTowerCount, out int subTowerCount) => throw new NotImplementedException();

    // Look-ups
    public Unit? FindUnitbyUnitId(enumTeam team, int unitId) => throw new NotImplementedException();

    public Unit? FindUnitbyEntityID(int entityID) => throw new NotImplementedException();

    public bool ExistEntity(int entityID) => throw new NotImplementedException();

    public Unit? FindUnitbyUnitSerialName(string name) => throw new NotImplementedException();

    public Unit? FindUnitbyUnitSerialName(enumTeam team, string name) => throw new NotImplementedException();

    public Unit? FindUnitByCompareFunc(EqualUnitCompare? compare) => throw new NotImplementedException();

    public void CallbackInRange(Vector3 pos, float range, enumTeam team, CallbackUnit callback) => throw new NotImplementedException();

    public void CallbackUnits(string unitUniqueName, int unitId, enumTeam team, CallbackUnit callback) => throw new NotImplementedException();

    /// <summary>
    /// The callback loops read unitList.Count once at the start, so units that a callback appends
    /// are not visited in the same pass.
    /// </summary>
    public void CallbackAliveUnits(CallbackUnit callback) => throw new NotImplementedException();

    /// <summary>
    /// The searches over unitList have two wildcards for the team. GetAliveUnitList,
    /// GetExistUnitList and CallbackInRange take enumTeam.Unknown as any team, while
    /// FindUnitbyUnitSerialName, CallbackUnits and GetisActiveAbilityBuffUnit take enumTeam.All.
    /// GetUnitCount and IsActiveAbility have none and compare the team exactly.
    /// </summary>
    public List<Unit> GetAliveUnitList(enumTeam team) => throw new NotImplementedException();

    public List<Unit> GetExistUnitList(enumTeam team) => throw new NotImplementedException();

    public bool IsActiveAbility(enumTeam team, enumAbility ability) => throw new NotImplementedException();

    public List<Unit> GetisActiveAbilityBuffUnit(enumAbility ability, enumTeam team) => throw new NotImplementedException();

    public int GetUnitCount(enumTeam team) => throw new NotImplementedException();

    public int GetUnitCountWithFieldIndex(int fieldIndex) => throw new NotImplementedException();

    // Switching bodies
    public void SwitchUnit(Unit? _newUnit, Unit? _oldUnit, bool bIsTransferBuff, bool bOldUnitResetCoolTime, UnitSkill.CoolTimeResetType _coolTimeResetType) => throw new NotImplementedException();

    /// <summary>
    /// In transformedByOtherUnitInfoList, a unit transformed again keeps its first form as the one
    /// to return to, and its time is replaced, not extended: with 3 seconds left, a duration of 5
    /// gives 5, not 8.
    /// </summary>
    public void TransformUnitToUnitByOtherUnit(Unit? instigator, Unit? targetUnit, int transformToUnitID, float duration) => throw new NotImplementedException();

    /// <summary>
    /// Preloaded bodies are held outside unitList, so the loop in Reset doesn't reach them.
    /// DestroyBodiesOffTheField destroys them when Reset is told to destroy units.
    /// </summary>
    public void AddPreloadTransformByOtherUnitList(Unit instigator, UnitProperty? transformUnitProp) => throw new NotImplementedException();
}
