/*
 * Applies one ability of a skill to the units in an area that goes along with pivotUnit. In each
 * update, CheckTrigger compares the ids noted in inAbility_EntityIds with the present result of
 * InRange, and the ability is applied when a unit changes from outside to inside. A tick empties
 * the list, so units that stayed inside count as new ones. Init must run before the first update.
 * The end of deltaDuration stops nothing here, it is only counted down.
 */
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace K.Logic;

/// <summary>One ability of an aura. It is applied to units that enter the area, and again at each tick to those that stay inside.</summary>
public sealed class AuraState
{
    public SkillProperty dataSkillProp = null!;
    public AbilityProperty dataAbilityProp = null!;
    public Vector3 forceDir;
    public Unit pivotUnit = null!;
    public enumTeam allyTeamWhenUseSkill;
    public float dataDuration = 1f;
    public float dataTick = 1f;

    [SameEverywhere]
    public float deltaDuration;

    [SameEverywhere]
    public float deltaTick;

    /// <summary>Entity ids of the targets that were inside the area at the last update.</summary>
    public readonly List<int> inAbility_EntityIds = new();

    /// <summary>
    /// Overwritten for each target that enters, so a receiver must copy the values that it wants to
    /// keep.
    /// </summary>
    private readonly AbilityParameter appliedParams = new();

    public void Init(
        Unit owner,
        Unit pivotUnit,
        SkillProperty skillProp,
        AbilityProperty abilityProp,
        Vector3 forceDir,
        float duration,
        float tick
    )
    {
        // Read once, so a later change of the owner's AllyTeamWithConfuse does not change the team
        // that InRange passes to IsInTarget.
        allyTeamWhenUseSkill = owner.AllyTeamWithConfuse;
        this.pivotUnit = pivotUnit;
        dataSkillProp = skillProp;
        dataAbilityProp = abilityProp;
        this.forceDir = forceDir;
        dataDuration = duration;
        dataTick = tick;
        deltaDuration = duration;
        deltaTick = tick;
        inAbility_EntityIds.Clear();
    }

    public void OnUpdate(Unit? owner, float deltaTime)
    {
        deltaDuration -= deltaTime;
        deltaTick -= deltaTime;
        // Both timers run on without an owner, but nothing is applied.
        if (owner == null)
            return;
        // Units still inside enter again in this same update. With a tick of 1 and updates of 0.25
        // s, a unit that is inside from the start gets the ability in updates 1, 4 and 8. Time
        // below zero is not carried over.
        if (deltaTick <= 0f)
        {
            inAbility_EntityIds.Clear();
            deltaTick = dataTick;
        }

        List<Unit> units = owner.GameMain_.UnitManager_.UnitList;
        for (int i = 0; i < units.Count; i++)
            CheckTrigger(owner, units[i], dataAbilityProp, inAbility_EntityIds);
    }

    /// <summary>
    /// The list must be inAbility_EntityIds itself, because OnExit removes the id from that field.
    /// </summary>
    public void CheckTrigger(Unit owner, Unit target, AbilityProperty row, List<int> inside)
    {
        bool wasInside = inside.Count > 0 && inside.Contains(target.EntityId);
        bool isInside = InRange(owner, target, row);
        if (wasInside && !isInside)
            OnExit(target);
        else if (!wasInside && isInside)
            OnEnter(owner, target, row, inside);
    }

    public bool InRange(Unit owner, Unit target, AbilityProperty row)
    {
        if (target == owner || !target.CanBeTarget(false) || IsFarAway(target, row))
            return false;
        SkillProperty skill = dataSkillProp;
        if (!UnitSkill.IsContainTargetType(skill.TARGET_TYPE, skill.TARGET_MOVETYPE, skill.TARGET_FACTION, owner, target))
            return false;

        // A TARGET_ID above 0 names an ability here, and units with an active buff of its type are
        // left out.
        AbilityProperty? excluded = skill.TARGET_ID > 0 ? DB.Instance.FindAbilityProperty(skill.TARGET_ID) : null;
        if (excluded != null && target.BuffCtrl.IsActiveBuff(excluded.ABILITY_TYPE))
            return false;

        return owner.GameMain_.CheckCollision_.IsInTarget(
            target,
            skill.TARGET_TYPE,
            skill.TARGET_MOVETYPE,
            row.APPLY_FACTION,
            allyTeamWhenUseSkill,
            pivotUnit.Position,
            pivotUnit.LocalRotation,
            row.APPLY_RADIUS,
            row.APPLY_DEPTH,
            row.APPLY_PIVOTZ,
            pivotUnit,
            row.APPLY_SHAPE
        );
    }

    /// <summary>
    /// Quick check that rules out most units if the area is a circle around <see cref="pivotUnit"/>. For other areas it is always false.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool IsFarAway(Unit target, AbilityProperty row) =>
        row is { APPLY_SHAPE: enumApplyShape.Circle, APPLY_PIVOTZ: 0f }
        && !CheckCollision.IsInCircle(target.Position - pivotUnit.Position, target.Radius + row.APPLY_RADIUS);

    public void OnEnter(Unit owner, Unit target, AbilityProperty row, List<int> inside)
    {
        // Noted before the lookup, so a target for which no parameters are found still counts as
        // inside and is not tried again in the next update.
        inside.Add(target.EntityId);
        AbilityParameter? source = dataSkillProp.GetAbilityParamByAbilityID(row.ABILITY_ID, true);
        if (source == null)
            return;
        appliedParams.CopyFrom(source);
        target.OnApplyAbility(0, row.RANGE_TYPE, owner, row, appliedParams, target, -1, forceDir, true, null);
    }

    /// <summary>
    /// Only forgets the id, so that the unit can enter again. What was already applied is not taken
    /// back.
    /// </summary>
    public void OnExit(Unit target) => inAbility_EntityIds.Remove(target.EntityId);
}
