/*
 * Contains script nodes that act on units or ask about them. BT_Ability gathers the matching units
 * into its own list and then applies the ability to them or removes it, all within a single call
 * of Work. BT_ActiveUnit changes nothing and only answers the question that selects its branch.
 */
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>Applies an ability to certain units, or removes it from them.</summary>
public sealed class BT_Ability(BT_ExportAbilityData data) : BT_StepNode(data)
{
    private static readonly Vector3 ForceDirection = new(0f, 0f, 1f);

    public readonly BT_ExportAbilityData btData = data;
    /// <summary>
    /// One instance is refilled by each Execute and handed to every unit in turn.
    /// </summary>
    private readonly AbilityParameter cacheAbilityParameter = new();
    private readonly List<Unit> cacheUnitList = new();

    public override BT_NodeType BT_Type => BT_NodeType.Ability;

    protected override bool Work(float deltaTime, GameMain gameMain) => Execute(gameMain);

    public bool Execute(GameMain gameMain)
    {
        // The loop below runs over this copy, so units that join or leave UnitList meanwhile do
        // not shift its indexes.
        collectList(btData.target, btData.unitID, gameMain.UnitManager_.UnitList);
        cacheAbilityParameter.duration = btData.duration;
        cacheAbilityParameter.value1 = btData.value1;
        cacheAbilityParameter.value2 = btData.value2;
        cacheAbilityParameter.value3 = btData.value3;
        cacheAbilityParameter.value4 = btData.value4;
        AbilityProperty? ability = DB.Instance.FindAbilityPropertyWithType(btData.ability);
        // Work then returns false and the node is not done. An empty list of units, in contrast,
        // counts as done.
        if (ability == null)
            return false;
        for (int i = 0; i < cacheUnitList.Count; i++)
        {
            if (btData.isApply)
                Apply(cacheUnitList[i], ability);
            else
                cacheUnitList[i].BuffCtrl.RemoveBuff(ability.ABILITY_TYPE);
        }
        return true;
    }

    private void Apply(Unit unit, AbilityProperty ability)
    {
        bool applied = unit.OnApplyAbility(
            skillId: -1,
            enumRangeType.NONE,
            unit,
            ability,
            cacheAbilityParameter,
            targetEntity: unit,
            sacrificeNum: -1,
            ForceDirection,
            isSacrificeHud: true,
            checkDuplicateEntity: null
        );
        // A living unit that did not take the ability goes through the overlap rule. The two
        // summon abilities go through it in every case, even if they were applied or the unit is
        // dead.
        if ((!applied && !unit.IsDead) || ability.ABILITY_TYPE is enumAbility.SUMMON_TABLE or enumAbility.DEATH_SUMMON)
            unit.CheckOverlapRule(ability, btData.duration, btData.value1, btData.value2, btData.value3);
    }

    public void collectList(enumTeam target, int unitID, List<Unit> units)
    {
        cacheUnitList.Clear();
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            // All takes every unit and skips the ID and key filters. For a single team, an ID of 0
            // and an empty key each mean no restriction, and filters that are set must both match.
            if (
                target == enumTeam.All
                || (
                    unit.Team == target
                    && (unitID == 0 || unit.UnitId == unitID)
                    && (btData.targetKey.Length == 0 || unit.UnitSerialName == btData.targetKey)
                )
            )
            {
                cacheUnitList.Add(unit);
            }
        }
    }
}

/// <summary>Starts one of two branches, depending on whether a player's Herald is on the board.</summary>
public sealed class BT_ActiveUnit(BT_ExportActiveUnitData data) : BT_BranchNode(data, data.yes_ChildId, data.no_ChildId)
{
    public readonly BT_ExportActiveUnitData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.UnitActive;

    public override bool Check(GameMain gameMain)
    {
        // Other target types, like a missing user, give null and thus the answer false.
        GameUser? user = btData.targetType switch
        {
            BT_ActiveNodeUnitTypes.EnemyHr => GetEnemyUser(),
            BT_ActiveNodeUnitTypes.MyHr => gameUser,
            _ => null,
        };
        return user != null && user.IsHrActive;
    }
}
