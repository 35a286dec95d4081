using System;
using System.Collections.Generic;

namespace K.Logic;

// Finds and counts units.
public partial class UnitManager
{
    public Unit? FindUnitbyUnitId(enumTeam team, int unitId)
    {
        if (unitId < 0)
            return null;

        for (int i = 0; i < unitList.Count; i++)
        {
            if (unitList[i].Team == team && unitList[i].UnitProp.UNIT_ID == unitId)
                return unitList[i];
        }

        return null;
    }

    public Unit? FindUnitbyEntityID(int entityID)
    {
        if (entityID < 0)
            return null;

        for (int i = 0; i < unitList.Count; i++)
        {
            if (unitList[i].EntityId == entityID)
                return unitList[i];
        }

        return null;
    }

    public bool ExistEntity(int entityID) => FindUnitbyEntityID(entityID) is not null;

    public Unit? FindUnitbyUnitSerialName(string name) => FindUnitbyUnitSerialName(enumTeam.All, name);

    public Unit? FindUnitbyUnitSerialName(enumTeam team, string name)
    {
        for (int i = 0; i < unitList.Count; i++)
        {
            Unit unit = unitList[i];
            if (
                (team == enumTeam.All || unit.Team == team)
                && !string.IsNullOrEmpty(unit.UnitSerialName)
                && string.Equals(unit.UnitSerialName, name, StringComparison.Ordinal)
            )
                return unit;
        }

        return null;
    }

    public Unit? FindUnitByCompareFunc(EqualUnitCompare? compare)
    {
        if (compare == null)
            return null;

        for (int i = 0; i < unitList.Count; i++)
        {
            if (compare(unitList[i]))
                return unitList[i];
        }

        return null;
    }

    /// <summary>Calls back for each living unit near a point. <see cref="enumTeam.Unknown"/> means any team.</summary>
    public void CallbackInRange(Vector3 pos, float range, enumTeam team, CallbackUnit callback)
    {
        for (int i = 0, count = unitList.Count; i < count; i++)
        {
            Unit unit = unitList[i];
            if (!unit.IsDead && IsOfTeam(unit, team) && (unit.Position - pos).sqrMagnitude <= range * range)
                callback(unit);
        }
    }

    /// <summary>
    /// Calls back for the unit with that name, then for each unit of the team with that id. A unit to which both apply is reported twice.
    /// An id below 1 means any unit.
    /// </summary>
    public void CallbackUnits(string unitUniqueName, int unitId, enumTeam team, CallbackUnit callback)
    {
        if (FindUnitbyUnitSerialName(unitUniqueName) is { } named)
            callback(named);

        for (int i = 0, count = unitList.Count; i < count; i++)
        {
            Unit unit = unitList[i];
            if ((team == enumTeam.All || unit.Team == team) && (unitId < 1 || unit.UnitId == unitId))
                callback(unit);
        }
    }

    public void CallbackAliveUnits(CallbackUnit callback)
    {
        for (int i = 0, count = unitList.Count; i < count; i++)
        {
            if (!unitList[i].IsDead)
                callback(unitList[i]);
        }
    }

    /// <summary>The living units of the team. <see cref="enumTeam.Unknown"/> means any team.</summary>
    public List<Unit> GetAliveUnitList(enumTeam team) => unitList.FindAll(unit => !unit.IsDead && IsOfTeam(unit, team));

    /// <summary>The living and dead units of the team. <see cref="enumTeam.Unknown"/> means any team.</summary>
    public List<Unit> GetExistUnitList(enumTeam team) => unitList.FindAll(unit => IsOfTeam(unit, team));

    public bool IsActiveAbility(enumTeam team, enumAbility ability)
    {
        for (int i = 0; i < unitList.Count; i++)
        {
            if (unitList[i].Team == team && !unitList[i].IsDead && unitList[i].BuffCtrl.IsActiveBuff(ability))
                return true;
        }

        return false;
    }

    public List<Unit> GetisActiveAbilityBuffUnit(enumAbility ability, enumTeam team) =>
        unitList.FindAll(unit => !unit.IsDead && (team == enumTeam.All || unit.Team == team) && unit.BuffCtrl.IsActiveBuff(ability));

    /// <summary>The number of living units of the team.</summary>
    public int GetUnitCount(enumTeam team)
    {
        int alive = 0;
        for (int i = 0; i < unitList.Count; i++)
            alive += unitList[i].Team == team && !unitList[i].IsDead ? 1 : 0;
        return alive;
    }

    /// <summary>
    /// The number of living units in one of the six fields into which <see cref="NodeContainor.GetFieldIndex"/> divides the map.
    /// </summary>
    public int GetUnitCountWithFieldIndex(int fieldIndex)
    {
        int alive = 0;
        for (int i = 0; i < unitList.Count; i++)
            alive += unitList[i].FieldIndex == fieldIndex && !unitList[i].IsDead ? 1 : 0;
        return alive;
    }

    private static bool IsOfTeam(Unit unit, enumTeam team) => team == enumTeam.Unknown || unit.Team == team;
}
