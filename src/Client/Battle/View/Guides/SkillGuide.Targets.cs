/*
 * Finds the units that a card would reach from its present position and highlights them. While a
 * guide flag is set, HookFrame moves the unit to the preview and sends its guide skill through
 * ApplyHighlights to the main and the secondary check. These mark a single found target, run the
 * ability in Highlight mode, or test a shape around the unit. The helpers use unit and unitProp
 * without checking them, so they depend on the null checks in HookFrame.
 */
namespace RuneClash.Battle;

// Highlights the units that a dragged or dropped card would reach.
public sealed partial class SkillGuide
{
    /// <summary>
    /// The point at which the player aims. It doesn't come from <see cref="DummyTargetManager"/>, because that would use up an id on this
    /// player's computer only. Later targets would then have different ids on the two computers.
    /// </summary>
    private readonly DummyTarget aim = new();

    /// <summary>
    /// Keeps one delegate, because passing the method itself would create a new one in each frame.
    /// </summary>
    private UnitProperty.SkillPropDelegate? applyHighlights;

    protected override void HookFrame()
    {
        if (unit == null || unitProp == null || !IsActiveGuideHighLight())
            return;
        // The searches start from the unit's own position, so it has to follow the preview first.
        // Otherwise the highlights would belong to the place where it stood before.
        if (previewRootTM.OrNone() is { } root)
            unit.RequestSetPosition(root.Position.ToVector3_K(), true);
        unitProp.GetSkillGuide(applyHighlights ??= ApplyHighlights);
    }

    private void ApplyHighlights(SkillProperty skill)
    {
        // The two checks are independent: a skill with 1 in both fields runs both in the same
        // frame.
        if (skill.GUIDE_IS_TARGETCHECK == 1)
            ApplyAbilityGuideHighlight(skill);
        if (skill.GUIDE_SEC_IS_TARGETCHECK == 1)
            ApplyUnitPivotAbilityGuideHighlight(skill);
    }

    public void ApplyAbilityGuideHighlight(SkillProperty skill)
    {
        // Each guide type answers to one kind of card. HR_Ability_ID1 with only UnitDrag set, for
        // example, matches no case and highlights nothing.
        bool isUnit = GetGuideHighLight(skillGuideFlag.UnitDrag);
        bool isSkill = GetGuideHighLight(skillGuideFlag.HrSKillDrag);
        switch (skill.GUIDE_TYPE)
        {
            case enumGuideType.Range when isUnit:
                // Marks just the one unit that FindTarget picks. A skill that needs no target
                // marks nothing here.
                if (SkillOf(skill) is { NeedTarget: true } ranged)
                    FindTarget(ranged)?.SetHighLight();
                break;
            case enumGuideType.Ability_ID1 when isUnit:
                AbilitySkillGuide(skill, DB.Instance.FindAbilityProperty(skill.ABILITY_ID1));
                break;
            case enumGuideType.HR_Ability_ID1 when isSkill:
                HRAbilitySkillGuide(skill, DB.Instance.FindAbilityProperty(skill.ABILITY_ID1));
                break;
            case enumGuideType.HR_Ability_ID2 when isSkill:
                HRAbilitySkillGuide(skill, DB.Instance.FindAbilityProperty(skill.ABILITY_ID2));
                break;
        }
    }

    public void AbilitySkillGuide(SkillProperty skill, AbilityProperty? ability)
    {
        if (ability == null || SkillOf(skill) is not { } unitSkill)
            return;
        // a skill that needs no target starts at its own unit
        Unit? target = unitSkill.NeedTarget ? FindTarget(unitSkill) : unit;
        // When the search finds nobody, the ability still runs, with a null target and the unit's
        // own position as the point to face.
        Highlight(skill, ability, target, target?.Position ?? unit!.Position);
    }

    public void HRAbilitySkillGuide(SkillProperty skill, AbilityProperty? ability)
    {
        if (ability == null || SkillOf(skill) is not { } unitSkill)
            return;
        // Aiming by hand needs both a skill of that target type and a living drag point. Otherwise
        // the target is searched for, as with a unit's skill.
        bool isAimed = skill.IsUserInputDummyTargetType() && HrSkillDragTm.IsAlive();
        // The height of the drag point is replaced by GroundY, so only its x and z decide where
        // the skill lands.
        if (isAimed)
            aim.SetPosition((HrSkillDragTm!.Position with { Y = GameConfig.Instance.GroundY }).ToVector3_K());
        Entity? target = isAimed ? aim : FindTarget(unitSkill);
        // A Target ability marks nothing when no target was found. A Self ability needs none, only
        // a direction: that of the drag point when aimed, else the unit's own rotation. Other
        // values of APPLY_TARGET mark nothing.
        if (ability.APPLY_TARGET == enumApplyTarget.Target && target != null)
            Highlight(skill, ability, target, target.Position);
        else if (ability.APPLY_TARGET == enumApplyTarget.Self)
        {
            K.Quaternion ahead = isAimed ? K.Quaternion.LookRotation(HrSkillDragTm!.Forward.ToVector3_K()) : unit!.LocalRotation;
            HighlightAround(skill, ability, ahead);
        }
    }

    public void ApplyUnitPivotAbilityGuideHighlight(SkillProperty skill)
    {
        bool isHeraldSkill = skill.SKILL_ID == unitProp!.HR_SKILL_ID;
        // The secondary area must react to the same card as its skill: the Herald's own skill
        // waits for HrSKillDrag, any other for UnitDrag.
        skillGuideFlag needed = isHeraldSkill ? skillGuideFlag.HrSKillDrag : skillGuideFlag.UnitDrag;
        if (skill.GUIDE_SEC_ABILITY_ID <= 0 || !GetGuideHighLight(needed))
            return;
        // The unit is passed as its own target, so this area depends neither on a search nor on
        // the aim.
        if (DB.Instance.FindAbilityProperty(skill.GUIDE_SEC_ABILITY_ID) is { } ability)
            Highlight(skill, ability, unit, unit!.Position);
    }

    private UnitSkill? SkillOf(SkillProperty skill) => unit!.SkillCtrl.GetUnitSkill(skill.SKILL_ID);

    /// <summary>Searches enemies first, then neutral units, then allies.</summary>
    private Unit? FindTarget(UnitSkill skill)
    {
        // A later search runs only if the one before found nobody, so an enemy found first is
        // taken even when an ally stands nearer.
        float range = skill.skillProp.RANGE;
        return skill.FindTarget(unit!, unit!.EnemyTeam, range, true, true)
            ?? skill.FindTarget(unit, enumTeam.Neutral, range, true, true)
            ?? skill.FindTarget(unit, unit.Team, range, true, true);
    }

    /// <summary>Marks the units that the ability would reach. Nothing happens to them, so most of the arguments don't matter.</summary>
    private void Highlight(SkillProperty skill, AbilityProperty ability, Entity? target, K.Vector3 towards) =>
        unit!.GameMain_.AbilityManager_.ApplyAbility(
            unit,
            K.Vector3.Normalize(towards - unit.Position),
            target,
            skill,
            ability.ABILITY_ID,
            abilParam: null,
            unit.AllyTeamWithConfuse,
            unit.ActorTransform,
            UnitAbilityManager.delegateType.Highlight,
            sacrificeNum: -1,
            isSacrificeHud: true,
            checkDuplicateEntity: null
        );

    /// <param name="ahead">The direction in which the unit will look when it uses the skill.</param>
    private void HighlightAround(SkillProperty skill, AbilityProperty ability, K.Quaternion ahead) =>
        unit!.GameMain_.CheckCollision_.IsInTarget(
            unit.GameMain_.UnitManager_,
            skill.TARGET_TYPE,
            skill.TARGET_MOVETYPE,
            ability.APPLY_FACTION,
            ability.ABILITY_TYPE,
            unit.AllyTeamWithConfuse,
            unit.Position,
            ahead,
            ability.APPLY_RADIUS,
            ability.APPLY_DEPTH,
            ability.APPLY_PIVOTZ,
            unit,
            ability.APPLY_SHAPE,
            static reached => reached.SetHighLight()
        );
}
