using System.Collections.Generic;

namespace K.Logic;

// Finds the targets of skills.
public partial class UnitManager
{
    // Shared by all searches, because each one ends before the next begins.
    private readonly List<TargetCandidate> candidates = new(250);
    private readonly List<TargetCandidate> shuffledCandidates = [];

    /// <summary>The best target of a skill within reach of a point, or null.</summary>
    public Unit? FindTargetFromHere(
        Vector3 fromHere,
        Vector3 targetSortCenterPos,
        CustomFindTargetFilterDelegate? customFilterDelegate,
        float _distance,
        Unit _self,
        SkillProperty _skillProp,
        enumTeam _filterTeam,
        bool bIsGuide_OR_Query
    )
    {
        if (_distance < 0f)
            return null;

        // Sort only if there are several targets in reach. A random order needs the full list, because it draws a random number for each
        // possible target, even out of reach. Fewer draws would change the rest of the battle.
        bool isRandom = _skillProp.TARGET_ORDER == enumTargetOrder.RANDOM && !bIsGuide_OR_Query;
        enumTeam allyTeam = _self.AllyTeamWithConfuse;
        Unit? onlyTarget = null;
        bool needsOrder = isRandom;
        for (int i = 0; i < unitList.Count && !needsOrder; i++)
        {
            Unit unit = unitList[i];
            if (!IsWithin(unit, fromHere, _distance) || !IsSearched(unit))
                continue;
            needsOrder = onlyTarget != null;
            onlyTarget = unit;
        }
        if (!needsOrder)
            return onlyTarget;

        candidates.Clear();
        for (int i = 0; i < unitList.Count; i++)
        {
            if (IsSearched(unitList[i]))
                candidates.Add(new TargetCandidate(unitList[i], targetSortCenterPos));
        }
        Order(candidates, _skillProp.TARGET_ORDER, _self, bIsGuide_OR_Query, _skillProp);
        for (int i = 0; i < candidates.Count; i++)
        {
            if (IsWithin(candidates[i].Unit, fromHere, _distance))
                return candidates[i].Unit;
        }

        return null;

        bool IsSearched(Unit unit) =>
            unit != _self
            && (customFilterDelegate == null || !customFilterDelegate(unit))
            && IsSearchedTeam(unit.Team, _filterTeam, allyTeam)
            && UnitSkill.CanUseTarget(_self, unit, _skillProp);
    }

    /// <summary>All targets of a skill that hits several units, best first.</summary>
    /// <param name="_angle">
    /// Largest angle in degrees between a target and the direction to the current target; 0 means all directions.
    /// </param>
    public List<Unit> FindMultiTarget(
        float _defaultDistance,
        float _neutralDistance,
        int _angle,
        Unit _self,
        SkillProperty _skillProp,
        bool bIsGuide_OR_Query
    )
    {
        if (_skillProp.RANGE > 0f)
        {
            _defaultDistance = _skillProp.RANGE;
            _neutralDistance = _skillProp.RANGE;
        }

        candidates.Clear();
        Vector3 here = _self.Position;
        enumTeam enemyTeam = _self.EnemyTeam;
        for (int i = 0, count = unitList.Count; i < count; i++)
        {
            Unit unit = unitList[i];
            if (
                unit != _self
                && IsMultiTargetTeam(unit.Team, _skillProp.TARGET_FACTION, _self.Team, enemyTeam)
                && UnitSkill.CanUseTarget(_self, unit, _skillProp)
            )
                candidates.Add(new TargetCandidate(unit, here));
        }

        Order(candidates, _skillProp.TARGET_ORDER, _self, bIsGuide_OR_Query, _skillProp);
        Vector3 aim = _self.targetCtrl.HasTarget() ? _self.targetCtrl.Position_ - here : Vector3.zero;
        List<Unit> found = new();
        for (int i = 0; i < candidates.Count; i++)
        {
            Unit unit = candidates[i].Unit;
            if (
                IsWithin(unit, here, unit.Team == enumTeam.Neutral ? _neutralDistance : _defaultDistance)
                && IsWithinCone(unit.Position - here, aim, _angle)
            )
                found.Add(unit);
        }

        return found;
    }

    /// <summary>
    /// Returns the units in the order in which a skill with that target order prefers them. <paramref name="_skillID"/> has no effect.
    /// </summary>
    public List<Unit> TargetOrder(
        enumTargetOrder _targetOrder,
        List<Unit> _unitLIst,
        Unit _self,
        Vector3 _sortCenterPos,
        bool bIsGuide_OR_Query,
        int _skillID
    )
    {
        candidates.Clear();
        for (int i = 0; i < _unitLIst.Count; i++)
            candidates.Add(new TargetCandidate(_unitLIst[i], _sortCenterPos));
        Order(candidates, _targetOrder, _self, bIsGuide_OR_Query);

        List<Unit> ordered = new(candidates.Count);
        for (int i = 0; i < candidates.Count; i++)
            ordered.Add(candidates[i].Unit);
        return ordered;
    }

    /// <summary>
    /// Compares two possible targets: the unit that taunts the searching unit comes first. Returns 0 if the target order has to decide.
    /// </summary>
    public int GetTauntToTargetOrder(Unit? tauntToTargetUnit, Unit a, Unit b)
    {
        if (tauntToTargetUnit == null)
            return 0;
        if (a == tauntToTargetUnit)
            return -1;
        return b == tauntToTargetUnit ? 1 : 0;
    }

    /// <summary>Appends all units of a team, dead ones too.</summary>
    public void FindTarget(List<Unit>? _retUnits, enumTeam _filterTeam)
    {
        if (_retUnits == null)
            return;

        for (int i = 0; i < unitList.Count; i++)
        {
            if (unitList[i].Team == _filterTeam)
                _retUnits.Add(unitList[i]);
        }
    }

    private static bool IsSearchedTeam(enumTeam team, enumTeam filter, enumTeam allyTeam) =>
        filter switch
        {
            enumTeam.All => true,
            enumTeam.Unknown => team != allyTeam,
            _ => team == filter,
        };

    private static bool IsMultiTargetTeam(enumTeam team, enumTargetFaction faction, enumTeam ownTeam, enumTeam enemyTeam) =>
        faction switch
        {
            enumTargetFaction.ALL => team == ownTeam || team == enemyTeam || team == enumTeam.Neutral,
            enumTargetFaction.ALLY or enumTargetFaction.ALLY_NOT_SELF => team == ownTeam,
            enumTargetFaction.ENEMY => team == enemyTeam || team == enumTeam.Neutral,
            _ => false,
        };

    private static bool IsWithin(Unit unit, Vector3 here, float distance)
    {
        float reach = unit.Radius + distance;
        return (unit.Position - here).sqrMagnitude <= reach * reach;
    }

    private static bool IsWithinCone(Vector3 to, Vector3 aim, int angle) =>
        angle == 0 || aim == Vector3.zero || to == Vector3.zero || Vector3.Angle180(aim, to) <= angle;

    private static Unit? TauntingUnit(Unit self) =>
        self.BuffCtrl.GetActiveFirstBuff(enumAbility.TAUNT_NEW)?.AttackerUnit is { IsDead: false } attacker ? attacker : null;

    private void Order(List<TargetCandidate> units, enumTargetOrder order, Unit self, bool isQuery, SkillProperty? skill = null)
    {
        Unit? taunting = TauntingUnit(self);
        switch (order)
        {
            case enumTargetOrder.RANDOM:
                // A query only asks for a target, for example to show it to the player. It doesn't run on all machines, so it must not use
                // up random numbers, which have to be the same everywhere.
                if (!isQuery)
                    Shuffle(units, taunting, self.GameMain_.RandomTable_);
                break;
            case enumTargetOrder.FAR:
                QuickSort.Sort(units, new FarthestFirst(taunting));
                break;
            case enumTargetOrder.HP_HIGHEST:
            case enumTargetOrder.CLOSE_WITHOUT_ABILITY_HP_HIGHEST:
                QuickSort.Sort(units, new MostHpFirst(taunting));
                break;
            case enumTargetOrder.HP_LOWEST:
                QuickSort.Sort(units, new LeastHpFirst(taunting, heals: skill?.HasAbility(enumAbility.HEAL) == true));
                break;
            default:
                QuickSort.Sort(units, new NearestFirst(taunting));
                break;
        }
    }

    private void Shuffle(List<TargetCandidate> units, Unit? taunting, RandomTable random)
    {
        shuffledCandidates.Clear();
        int tauntIndex = -1;
        while (units.Count > 0)
        {
            int drawn = random.RandomRange(0, units.Count);
            if (units[drawn].Unit == taunting)
                tauntIndex = shuffledCandidates.Count;
            shuffledCandidates.Add(units[drawn]);
            units.RemoveAt(drawn);
        }

        units.AddRange(shuffledCandidates);
        if (tauntIndex > 0)
            (units[0], units[tauntIndex]) = (units[tauntIndex], units[0]);
    }
}
