/*
 * Creates the units placed on the map and answers questions about defeat, score and guardians from
 * lists filled on the way. For each place, the owner's rank gives a guardian level, the level
 * gives the unit id, and CreateLevelUnit_Internal creates the unit at once. The unit is then
 * connected to the level's path and unit groups, and flags of the place decide which lists of its
 * team it joins. Dead units stay in those lists, so the queries only have to check IsDead.
 */
using System.Collections.Generic;

namespace K.Logic;

// The units that belong to the level, such as towers, and the score for destroying them.
public partial class UnitManager
{
    private readonly TeamUnits blueUnits = new();
    private readonly TeamUnits redUnits = new();

    /// <summary>Creates the towers (guardians) and all other units of the level.</summary>
    public void CreateTileUnit()
    {
        GameLevel level = gameMain_.GameLevel_;
        // Entity ids are handed out in order of creation, so swapping the sides or the lists would
        // give the units other ids.
        CreateSide(enumTeam.Red, level.red_TowerList, level.red_UnitList, level.red_naturalList);
        CreateSide(enumTeam.Blue, level.blue_TowerList, level.blue_UnitList, level.blue_naturalList);

        for (int i = 0; i < unitList.Count; i++)
            unitList[i].AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
    }

    public void CreateLevelUnit_Tower(long ownerId, int rank, enumTeam team, PathNodeTower towerInfo)
    {
        // A rank without a table entry gives level -1. If no upgrade entry fits the object id and
        // level either, LevelUnitId returns the object id itself, so a place with object id 500
        // gets unit 500.
        int level = GuardianLevel(rank, -1);
        int unitId = LevelUnitId(towerInfo, level);
        Unit? unit = CreateLevelUnit_Internal(team, towerInfo.objPoint, towerInfo.objID, unitId, 0, ownerId, towerInfo.uniqueName, level);
        if (unit == null)
            return;

        ConnectToLevel(unit, team, towerInfo.pathGroupID, towerInfo.groupID);
        // The flags are independent: one tower can decide defeat, belong to a score group and
        // count for the player's hit points.
        if (towerInfo.defeatWhenDestroy)
            UnitsOf(team)?.DefeatWhenDestroyed.Add(unit);
        if (towerInfo.lostScoreWhenDestroy)
            AddDefeatWhenLostScore(team, towerInfo.groupID, unit);
        if (towerInfo.isUserHP)
            UnitsOf(team)?.UserHp.Add(unit);
    }

    public void CreateLevelUnit(long ownerId, int rank, enumTeam team, PathNodeUnit unitInfo)
    {
        int level = GuardianLevel(rank, -1);
        int unitId = LevelUnitId(unitInfo, level);
        Unit? unit = CreateLevelUnit_Internal(team, unitInfo.objPoint, unitInfo.objID, unitId, 0, ownerId, unitInfo.uniqueName, level);
        if (unit == null)
            return;

        ConnectToLevel(unit, team, unitInfo.pathGroupID, unitInfo.groupID);
        LinkUniqueNameToEntityID(team, unitInfo, unit);
        if (unitInfo.isUserHP)
        {
            UnitsOf(team)?.UserHp.Add(unit);
            // The UI is told only about units that count for the player's hit points and have an
            // order number of 1 or more.
            if (unitInfo.subGuardianOrder > 0)
                Watchers.Tell(gameMain_.GameUI_.CreateSubGuradian, team, unit, unitInfo.subGuardianOrder);
        }

        if (unitInfo.lostScoreWhenDestroy)
            AddDefeatWhenLostScore(team, unitInfo.groupID, unit);
    }

    /// <param name="level">Chooses the unit id. The unit itself has no level (-1).</param>
    public void CreateLevellUnit_Natural(PathNodeNatural info, int level)
    {
        int unitId = LevelUnitId(info, level);
        Unit? unit = CreateLevelUnit_Internal(enumTeam.Neutral, info.objPoint, info.objID, unitId, 0, 0, info.uniqueName, -1);
        if (unit != null)
            ConnectToLevel(unit, enumTeam.Neutral, info.pathGroupID, info.groupID);
    }

    public Unit? CreateLevelUnit_Internal(
        enumTeam team,
        Vector3 pos,
        int cardid,
        int unitId,
        int skinId,
        long ownerId,
        string uniqueName,
        int _level
    )
    {
        // The card serves only to look up the card and unit properties for the ids. The unit skips
        // the creation queue, so callers can register it right away.
        UnitCardData card = new();
        card.SetWithCardId_UnitId(gameMain_.UserManager_.FindUser(ownerId), cardid, unitId, skinId);
        card.SetXManaCostnLevel(0, _level);
        Unit? unit = CreateUnit_Internal(
            new UnitCreateParam
            {
                team = team,
                pos = pos,
                cardProp = card.CardProp,
                unitProp = card.UnitProp,
                ownerUserId = ownerId,
                level = _level,
            }
        );
        if (unit == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] CreateLevelUnit_Internal : UnitId({0})", unitId);
            return null;
        }

        // The creation parameters carry no name, so code that runs during the creation doesn't see
        // this one yet.
        unit.UnitSerialName = uniqueName;
        return unit;
    }

    public void LinkUniqueNameToEntityID(enumTeam team, PathNodeUnit unitInfo, Unit unit)
    {
        // The team is part of the key, so both sides can use the same name. Within a team, a later
        // unit with the same name replaces the earlier id.
        if (!string.IsNullOrEmpty(unitInfo.uniqueName))
            gameMain_.GameLevel_.uniqueNameToEntityID[new GameLevel.UniqueNameKey(team, unitInfo.uniqueName)] = unit.EntityId;
    }

    /// <summary>
    /// Id of the unit that stands at this place of the map. It can depend on the guardian level, which follows from the player's rank.
    /// <paramref name="level"/> is the guardian level to use if the rank is unknown.
    /// </summary>
    public int FindLevelUnitId(PathNodeObjectBase node, int rank, int level) => LevelUnitId(node, GuardianLevel(rank, level));

    /// <summary>
    /// Returns the list itself and not a copy, so changes to it affect the defeat check.
    /// </summary>
    public List<Unit>? GetDefeatWhenDestroyUnit(enumTeam team) => UnitsOf(team)?.DefeatWhenDestroyed;

    /// <summary>
    /// False for a team with an empty list too, because AreAllDead is true for no units, and false
    /// for teams other than Blue and Red.
    /// </summary>
    public bool HasAliveUnitDefeatWhenDestroy(enumTeam team) => UnitsOf(team) is { } units && !AreAllDead(units.DefeatWhenDestroyed);

    public void AddDefeatWhenLostScore(enumTeam team, int groupId, Unit unit)
    {
        if (GetDefeatWhenLostScore(team) is not { } groups)
            return;

        // A group is created together with its first unit, so it doesn't start out empty and count
        // as lost.
        if (!groups.TryGetValue(groupId, out List<Unit>? group))
            groups.Add(groupId, group = []);
        group.Add(unit);
    }

    public OrderedDictionary<int, List<Unit>>? GetDefeatWhenLostScore(enumTeam team) => UnitsOf(team)?.LostScoreGroups;

    public bool IsUnitInLostScoreLists(Unit unit) => GetGroupUnitInLostScoreLists(unit) != -1;

    /// <summary>Id of the score group to which the unit belongs (see <see cref="TeamUnits.LostScoreGroups"/>), or -1.</summary>
    public int GetGroupUnitInLostScoreLists(Unit unit)
    {
        if (GetDefeatWhenLostScore(unit.Team) is { } groups)
        {
            foreach ((int groupId, List<Unit>? group) in groups)
            {
                for (int i = 0; i < group.Count; i++)
                {
                    if (group[i].EntityId == unit.EntityId)
                        return groupId;
                }
            }
        }

        return -1;
    }

    public bool IsAllDeadInLostScoreUnits(Unit? unit)
    {
        if (unit == null)
            return false;
        int group = GetGroupUnitInLostScoreLists(unit);
        return group != -1 && IsAllDeadInLostScoreUnits(unit.Team, group);
    }

    /// <summary>
    /// An unknown group or a team without lists gives false, not "all dead".
    /// </summary>
    public bool IsAllDeadInLostScoreUnits(enumTeam team, int group) =>
        GetDefeatWhenLostScore(team) is { } groups && groups.TryGetValue(group, out List<Unit>? units) && AreAllDead(units);

    /// <summary>The number of the team's score groups (see <see cref="TeamUnits.LostScoreGroups"/>).</summary>
    public int GeMaxScore(enumTeam team) => GetDefeatWhenLostScore(team)?.Count ?? 0;

    /// <summary>Minus one for each of the team's score groups in which all units are dead.</summary>
    public int GetLostScoreWhenDestroy(enumTeam team)
    {
        // With three groups of which two are completely dead the result is -2. A group with one
        // survivor changes nothing.
        int lost = 0;
        if (GetDefeatWhenLostScore(team) is { } groups)
        {
            for (int i = 0; i < groups.Count; i++)
                lost -= AreAllDead(groups.GetAt(i).Value) ? 1 : 0;
        }

        return lost;
    }

    public List<Unit>? GetUserHPUnit(enumTeam team) => UnitsOf(team)?.UserHp;

    /// <summary>Whether the team's main guardian has fallen.</summary>
    public bool CheckNexusIsDestroy(enumTeam team) => MainGuardian(team) is { IsDead: true };

    /// <summary>The main guardian if it has fallen, else the sub guardian that fell last. null if none has fallen.</summary>
    public Unit? GetLastDestroyedGuardian(enumTeam team)
    {
        // The main guardian takes precedence even if a sub guardian fell after it.
        if (MainGuardian(team) is { IsDead: true } main)
            return main;

        Unit? last = null;
        if (GetUserHPUnit(team) is { } units)
        {
            for (int i = 0; i < units.Count; i++)
            {
                // The highest DeadIndex wins: of two fallen sub guardians with 3 and 7, the one
                // with 7 is returned.
                if (units[i].IsDead && units[i].UnitProp.IsSubGuardian() && (last == null || units[i].DeadIndex >= last.DeadIndex))
                    last = units[i];
            }
        }

        return last;
    }

    /// <summary>
    /// Counts living guardians only among the units flagged for the player's hit points. Others are
    /// left out.
    /// </summary>
    public void GetTowerCount(enumTeam team, out int mainTowerCount, out int subTowerCount)
    {
        mainTowerCount = 0;
        subTowerCount = 0;
        if (GetUserHPUnit(team) is not { } units)
            return;

        for (int i = 0; i < units.Count; i++)
        {
            if (units[i].IsDead)
                continue;
            if (units[i].UnitProp.IsMainGuardian())
                mainTowerCount++;
            else if (units[i].UnitProp.IsSubGuardian())
                subTowerCount++;
        }
    }

    private static bool AreAllDead(List<Unit> units)
    {
        for (int i = 0; i < units.Count; i++)
        {
            if (!units[i].IsDead)
                return false;
        }

        return true;
    }

    private static int GuardianLevel(int rank, int otherwise) => DB.Instance.FindTierRankProperty(rank)?.GUARDIAN_LEVEL ?? otherwise;

    private static int LevelUnitId(PathNodeObjectBase node, int level) =>
        DB.Instance.FindUpGradeGuardianProperty(node.objID, level)?.UNIT_ID ?? node.objID;

    /// <summary>
    /// Null for teams other than Blue and Red, which callers turn into null, 0, false or no action.
    /// </summary>
    private TeamUnits? UnitsOf(enumTeam team) =>
        team switch
        {
            enumTeam.Blue => blueUnits,
            enumTeam.Red => redUnits,
            _ => null,
        };

    private Unit? MainGuardian(enumTeam team) => GetUserHPUnit(team)?.Find(static unit => unit.UnitProp.IsMainGuardian());

    /// <summary>
    /// Empties the lists in place, so a list that GetUserHPUnit handed out earlier becomes empty as
    /// well.
    /// </summary>
    private void ClearTeamLists()
    {
        blueUnits.Clear();
        redUnits.Clear();
    }

    private void CreateSide(enumTeam team, List<PathNodeTower> towers, List<PathNodeUnit> units, List<PathNodeNatural> naturals)
    {
        // A side without a player still gets its units, with owner id -1 (no owner) and rank 0.
        GameUser? owner = gameMain_.UserManager_.GetUserWithTeam(team);
        long ownerId = owner?.UserId ?? -1;
        int rank = owner?.Rank ?? 0;
        for (int i = 0; i < towers.Count; i++)
            CreateLevelUnit_Tower(ownerId, rank, team, towers[i]);
        for (int i = 0; i < units.Count; i++)
            CreateLevelUnit(ownerId, rank, team, units[i]);
        // Natural units become Neutral whichever side lists them, and their unit id is looked up
        // with level 1 instead of the owner's rank.
        for (int i = 0; i < naturals.Count; i++)
            CreateLevellUnit_Natural(naturals[i], 1);
    }

    private void ConnectToLevel(Unit unit, enumTeam team, int pathGroupId, int groupId)
    {
        gameMain_.GameLevel_.pathGroupConnector.Connect(unit.EntityId, pathGroupId);
        gameMain_.GameLevel_.AddGroupUnit(team, groupId, unit);
    }
}
