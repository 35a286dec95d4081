/*
 * Turns a summon request into creation parameters for units and hands them over for creation.
 * SummonGroup finds a place for each row of a group and calls Summon, which adds the summoner's
 * way point and calls SummonAt. That one drops invalid requests and passes the rest to
 * CreateUnitWithFormation, which picks the team, spreads the units over a formation and gives them
 * to the queue of the UnitManager or to UnitDelayCreator. The class keeps no state of its own: the
 * map and the manager come from the GameMain_ of the summoning unit, and the rows from
 * DB.Instance.
 */
using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Creates the units that abilities summon: those of a summon group (<see cref="SummonProperty"/>), and those that appear where a unit with
/// a <see cref="enumAbility.DEATH_SUMMON"/> buff dies.
/// </summary>
public static class SkillSummon
{
    /// <summary>Where the units of a summon row are created.</summary>
    public enum TargetPosition
    {
        /// <summary>At the unit to which the ability was applied.</summary>
        Self = 1,

        /// <summary>
        /// The square in column MAP_DEPTH and row MAP_WIDTH. It is mirrored if <see cref="GetNeedReverse"/> returns true.
        /// </summary>
        Map = 2,

        /// <summary>As <see cref="Map"/>, but in the row of the unit to which the ability was applied.</summary>
        MAP_DEPTHONLY = 3,

        /// <summary>As <see cref="Map"/>, but in the column of the unit to which the ability was applied.</summary>
        MAP_WIDTHONLY = 4,

        /// <summary>At the target of the skill.</summary>
        Target = 5,

        /// <summary>As <see cref="Map"/>, but not mirrored.</summary>
        MAP_ABSOLUTE = 6,
    }

    /// <summary>Returns false to prevent a summon on that square of the map.</summary>
    public delegate bool OverlapCheckFunc(int nodeX, int nodeZ);

    /// <summary>
    /// Handles the rows one by one in list order. What earlier rows have requested stays requested
    /// if a later row is refused or ends the loop. The units get the attacker's current level.
    /// </summary>
    public static void SummonGroup(
        Unit attacker,
        AbilityProperty row,
        int summonGroupId,
        int lifeTime,
        UnitTransform ownerTransform,
        UnitTransform? targetTransform,
        OverlapCheckFunc? check,
        int sacrificeNum,
        bool isSacrificeHud
    )
    {
        List<SummonProperty>? summons = DB.Instance.FindSummonProperty(summonGroupId);
        if (summons == null || summons.Count == 0)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] Summon data property error, _summonGoupID={0}", summonGroupId);
            return;
        }

        for (int i = 0; i < summons.Count; i++)
        {
            SummonProperty summon = summons[i];
            UnitTransform place;
            if (summon.TARGET_POSITION == TargetPosition.Self)
            {
                place = ownerTransform;
            }
            else if (summon.TARGET_POSITION == TargetPosition.Target)
            {
                // A missing target ends the whole group, not just this row. With rows placed at
                // Self, Target and Map, the first is summoned and the third is not reached.
                if (targetTransform == null)
                {
                    LogicMain.DebugLog_.LogErrorFormat(
                        "[E] AbilitySummonTable error. TargetPosition is Target. Target is null. summonGroupId={0} "
                            + "sacrificeNum={1} isSacrificeHud={2}",
                        summonGroupId,
                        sacrificeNum,
                        isSacrificeHud
                    );
                    return;
                }
                place = targetTransform;
            }
            else
            {
                // The four map positions end up here. A value outside the enum would too, and
                // would be placed like MAP_ABSOLUTE, since FindMapPlace has no special case for
                // it.
                place = FindMapPlace(attacker, summon, ownerTransform);
            }

            if (check != null)
            {
                // The check gets the square of the row's place. The positions within a formation
                // are worked out later and are not passed to it. A refusal skips only this row.
                attacker.GameMain_.NodeContainor_.ConvertToNodeXY_ClampMapSize(place.Position_, out int nodeX, out int nodeZ);
                if (!check(nodeX, nodeZ))
                    continue;
            }
            Summon(
                attacker,
                row,
                summon.UNIT_ID,
                summon.FORMATION_ID,
                lifeTime,
                summon.FACTION,
                attacker.level,
                place,
                sacrificeNum,
                isSacrificeHud,
                summon
            );
        }
    }

    /// <summary>
    /// Whether the place of the summoned units on the map is mirrored. <see cref="TargetPosition.MAP_ABSOLUTE"/> is never mirrored.
    /// </summary>
    public static bool GetNeedReverse(Unit attacker, SummonProperty summon) =>
        summon.FACTION switch
        {
            1 or 3 => attacker.Team == enumTeam.Red,
            2 => UtilExtension.EnemyTeam(attacker.Team) == enumTeam.Red,
            _ => false,
        };

    /// <summary>
    /// Converts a map square to a transform: the position comes from the node, the rotation from
    /// defaultTransform.
    /// </summary>
    public static void FindSummonTransform(
        Unit attacker,
        SummonProperty summon,
        int x,
        int z,
        UnitTransform defaultTransform,
        out UnitTransform result
    )
    {
        // Set first, so that both a square outside the map and a missing node leave the caller
        // with a usable place.
        result = defaultTransform;
        NodeContainor nodes = attacker.GameMain_.NodeContainor_;
        // Must come before the indexing below, which would otherwise throw. With a width of 18, x
        // may be 0 to 17; 18 is logged and gives the default place.
        if (x < 0 || z < 0 || x >= nodes.width || z >= nodes.depth)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] nodes[{0}, {1}]. but Try [{2}, {3}]", nodes.width, nodes.depth, x, z);
            return;
        }

        PathNode? node = nodes.mapNode?[x][z];
        if (node != null)
            result = new UnitTransform { Position_ = node.position, LocalRotation_ = defaultTransform.LocalRotation_ };
    }

    /// <summary>
    /// An unknown unit ID or the debug switch makes the summon fail without a log entry here.
    /// </summary>
    public static bool CheckValidSummon(Unit summoner, int unitId) =>
        !summoner.GameMain_.DebugHelper_.IsDisable_SummonAbility() && DB.Instance.FindUnitProperty(unitId) != null;

    public static void Summon(
        Unit summoner,
        AbilityProperty? row,
        int unitId,
        int formationId,
        int lifeTime,
        int faction,
        int level,
        UnitTransform at,
        int sacrificeNum,
        bool isSacrificeHud,
        SummonProperty? summon
    )
    {
        // The new units take over the way point of the summoner, whatever team their faction puts
        // them in.
        Vector3 way = summoner.baseWayPoint;
        SummonAt(
            summoner,
            row,
            unitId,
            formationId,
            lifeTime,
            faction,
            at,
            way.x,
            way.z,
            level,
            sacrificeNum,
            isSacrificeHud,
            summon,
            delayTime: 0f,
            isFromDeathSummon: false
        );
    }

    /// <summary>
    /// Summon with an explicit way point, a start delay and the mark for death summons. Summon
    /// itself passes a delay of 0 and no mark.
    /// </summary>
    public static void SummonAt(
        Unit summoner,
        AbilityProperty? row,
        int unitId,
        int formationId,
        int lifeTime,
        int faction,
        UnitTransform at,
        float wayX,
        float wayZ,
        int level,
        int sacrificeNum,
        bool isSacrificeHud,
        SummonProperty? summon,
        float delayTime,
        bool isFromDeathSummon
    )
    {
        // CreateUnitWithFormation looks up the unit row again but doesn't ask for the debug
        // switch, so a direct call to it gets past that switch.
        if (CheckValidSummon(summoner, unitId))
        {
            CreateUnitWithFormation(
                summoner.GameMain_.UnitManager_,
                summoner,
                at,
                unitId,
                formationId,
                lifeTime,
                faction,
                level,
                wayX,
                wayZ,
                sacrificeNum,
                isSacrificeHud,
                summon,
                delayTime,
                isFromDeathSummon
            );
        }
    }

    /// <summary>
    /// Creates one unit if the formation isn't found, otherwise one for each entry of its list. An
    /// empty list therefore creates nothing.
    /// </summary>
    public static void CreateUnitWithFormation(
        UnitManager manager,
        Unit owner,
        UnitTransform ownerTransform,
        int unitId,
        int formationId,
        int lifeTime,
        int faction,
        int level,
        float wayX,
        float wayZ,
        int sacrificeNum,
        bool isSacrificeHud,
        SummonProperty? summon,
        float delayTime,
        bool isFromDeathSummon
    )
    {
        UnitProperty? unitProp = DB.Instance.FindUnitProperty(unitId);
        if (unitProp == null)
            return;

        // The faction is relative to the owner: 2 is the other side, 3 is neutral, and other
        // values, such as 1, give the owner's team.
        enumTeam team = faction switch
        {
            2 => UtilExtension.EnemyTeam(owner.Team),
            3 => enumTeam.Neutral,
            _ => owner.Team,
        };
        enumUnitSummonStyle summonStyle = unitProp.VISIBLE_SUMMON == 1 ? enumUnitSummonStyle.PlaySummonAni : enumUnitSummonStyle.None;

        FormationProperty? formation = DB.Instance.FindFormationProperty(formationId);
        if (formation == null)
        {
            // Without a formation the unit is queued right away, and delayTime is not used.
            Vector3 pos = ownerTransform.Position_;
            if (unitProp.UNIT_TYPE != enumUnitType.PROJECTILE)
                pos = FindFreePlace(owner, ownerTransform, pos);
            // Comes after the search, because that replaces the whole position, including its
            // height.
            pos.y = GameConfig.Instance.GroundY;
            manager.EnqueueForUnitCreate(Summoned(pos, false));
            return;
        }

        for (int i = 0; i < formation.FormationList.Count; i++)
        {
            Vector3 pos = formation.GetCreatePosWithTransform(i, ownerTransform);
            // Projectiles and units without an overlap radius keep their exact place in the
            // formation, even on a square that isn't walkable. The others move to a free one.
            if (unitProp.UNIT_TYPE != enumUnitType.PROJECTILE && unitProp.OVERLAP_RADIUS > 0f)
                pos = FindFreePlace(owner, ownerTransform, pos);

            // Tested for each unit, so one formation can have both kinds: the first unit is queued
            // at once if the delay starts at 0, and later ones wait.
            if (delayTime > 0f)
            {
                // only units that appear at once get the lifetime and the number of sacrificed units
                UnitCreateParam late = Summoned(pos, isFromDeathSummon);
                late.lifeTime = -1;
                late.summonStyle = enumUnitSummonStyle.None;
                late.sacrificeNum = -1;
                late.isSacrificeHud = true;
                UnitDelayCreator.CreateAndAdd(manager, late, delayTime);
            }
            else
            {
                manager.EnqueueForUnitCreate(Summoned(pos, isFromDeathSummon));
            }
            // The delay adds up over the formation. Starting at 0 with a CREATE_DELAYTIME of 0.5,
            // three units get 0, 0.5 and 1.
            delayTime += formation.CREATE_DELAYTIME;
        }

        // Builds a new parameter object on each call, so the values overwritten for a late unit
        // don't reach the other units. Only the position and the death mark differ between calls;
        // the rest is captured from the method.
        UnitCreateParam Summoned(Vector3 pos, bool fromDeath) =>
            new()
            {
                team = team,
                pos = pos,
                unitProp = unitProp,
                lifeTime = lifeTime,
                ownerUserId = owner.OwnerUserId,
                summonStyle = summonStyle,
                level = level,
                wayX = wayX,
                wayZ = wayZ,
                sacrificeNum = sacrificeNum,
                isSacrificeHud = isSacrificeHud,
                parentSummonerUnit = owner,
                summonProp = summon,
                isFromDeathSummonCreate = fromDeath,
            };
    }

    /// <summary>
    /// Works out the square in three steps: mirror the table values, replace one axis with that of
    /// the owner if the row asks for it, then look up the node.
    /// </summary>
    private static UnitTransform FindMapPlace(Unit attacker, SummonProperty summon, UnitTransform ownerTransform)
    {
        NodeContainor nodes = attacker.GameMain_.NodeContainor_;
        // The whole "or" pattern belongs to "is", so GetNeedReverse must be true for each of the
        // three positions.
        bool reverse =
            GetNeedReverse(attacker, summon)
            && summon.TARGET_POSITION is TargetPosition.Map or TargetPosition.MAP_DEPTHONLY or TargetPosition.MAP_WIDTHONLY;
        // Indexes start at 0, hence the -1. With a width of 18, column 3 is mirrored to 14, and
        // column 0 to 17.
        int x = reverse ? nodes.width - 1 - summon.MAP_DEPTH : summon.MAP_DEPTH;
        int z = reverse ? nodes.depth - 1 - summon.MAP_WIDTH : summon.MAP_WIDTH;

        nodes.ConvertToNodeXY_ClampMapSize(ownerTransform.Position_, out int ownerX, out int ownerZ);
        // Must follow the mirroring, because the owner's square is already the real one. With
        // MAP_DEPTHONLY, a mirrored column 14 and an owner in row 20 give the square (14, 20).
        if (summon.TARGET_POSITION == TargetPosition.MAP_DEPTHONLY)
            z = ownerZ;
        else if (summon.TARGET_POSITION == TargetPosition.MAP_WIDTHONLY)
            x = ownerX;

        FindSummonTransform(attacker, summon, x, z, ownerTransform, out UnitTransform place);
        return place;
    }

    /// <summary>
    /// The first walkable square in a search around the position. If there is none, the point one square ahead of
    /// <paramref name="ownerTransform"/>.
    /// </summary>
    private static Vector3 FindFreePlace(Unit owner, UnitTransform ownerTransform, Vector3 pos)
    {
        NodeContainor nodes = owner.GameMain_.NodeContainor_;
        // The longer side of the map, so the search isn't limited to the near surroundings. A
        // nodeSize of 1 on a map of 18 by 32 gives 32.
        int radius = nodes.nodeSize * Math.Max(nodes.width, nodes.depth);
        PathNode? node = nodes.FindWalkableNode(owner.Team, pos, radius);
        return node != null ? node.position : ownerTransform.Position_ + new Vector3(0f, 0f, UtilExtension.TeamMovingDirZ(owner.Team));
    }
}
