namespace RuneClash.Battle;

// Shows the range of the Herald's skill while its card is dragged over the board.
public partial class GameHeraldCard
{
    /// <summary>Height above the ground at which the area of an aimed skill is drawn, so that the ground doesn't cover it.</summary>
    private const float OverGround = 0.1f;

    /// <summary>Where the player aims the skill. Applied again in each frame, because the Herald may walk meanwhile.</summary>
    private K.Vector3? aimedAt;

    public override void SetDragPositionOnTerrain(K.Vector3 position)
    {
        base.SetDragPositionOnTerrain(position);
        if (!IsHRUnitHasSkill || HR_Unit is not { } herald)
            return;
        SkillProperty skill = herald.SkillCtrl.HR_SKILL!.skillProp;
        skillProp = skill;
        ShowSkillRange(true);
        if (skill.IsUserInputDummyTargetType())
        {
            aimedAt = position;
            Aim(herald, skill, position);
        }
        else if (skill.SKILL_TYPE == enumSkillType.HRAttack_Unit_Find_Target)
        {
            bHRCardDragging_TargetSkillRangeShownAndNeedUpdate = true;
        }
    }

    public void ShowSkillRange(bool visible)
    {
        if (!IsSkillMode || HR_Unit is not { } herald || herald.SkillCtrl.HR_SKILL is not { } skill || herald.GetActor() is not { } view)
            return;
        SkillProperty row = skill.skillProp;
        int id = herald.UnitProp.HR_SKILL_ID;
        if (!visible || skill.IsRemainCoolTime)
        {
            view.ShowSkillRange(false);
            view.SkillGuide_?.Disable_GuideHighLight();
            SkillGuideManager.Instance?.HideAbilityRange(herald.EntityId, id + SkillGuideManager.DragGuideKey, 0);
            if (row.IsDefinedUnitPivotAbilityGuide())
                SkillGuideManager.Instance?.HideAbilityRange(herald.EntityId, id + SkillGuideManager.UnitPivotDragGuideKey, 0);
            return;
        }

        if (GuideOf(row) is { } shape)
        {
            // The area of an aimed skill follows the aim, any other one follows the Herald.
            bool isAimed = skillProp is { } own && own.IsUserInputDummyTargetType();
            ShowAbilityGuide(SkillGuideManager.DragGuideKey, view, shape, isAimed ? AimOf(herald) : null);
            if (skillProp is { } reach && reach.HasMaxRange())
                view.SkillGuide_?.ShowSkillRangeWithRange(reach.RANGE);
            view.SkillGuide_?.AddGuideHighLight(SkillGuide.skillGuideFlag.HrSKillDrag);
        }
        if (row.IsDefinedUnitPivotAbilityGuide())
            ShowAbilityGuide(SkillGuideManager.UnitPivotDragGuideKey, view, row.GUIDE_SEC_ABILITY_ID);
    }

    public SkillGuideManager.Guide? ShowAbilityGuide(int keyBase, UnitActor view, int abilityId) =>
        DB.Instance.FindAbilityProperty(abilityId) is { } ability ? ShowAbilityGuide(keyBase, view, ability) : null;

    /// <summary>Shows the area of an ability. A guide that is already shown for this key stays as it is.</summary>
    public SkillGuideManager.Guide? ShowAbilityGuide(int keyBase, UnitActor view, AbilityProperty ability, Transform? pivot = null)
    {
        if (HR_Unit is not { } herald || SkillGuideManager.Instance is not { } guides)
            return null;
        int key = keyBase + herald.UnitProp.HR_SKILL_ID;
        return guides.GetActiveGuide(herald.EntityId, key)
            ?? guides.ShowAbilityRangeWithGantryTransform(
                pivot ?? view.ModelRootTM,
                herald.EntityId,
                key,
                ability.APPLY_SHAPE,
                ability.APPLY_RADIUS,
                pivot == null ? ability.APPLY_PIVOTZ : 0,
                hideDelay: 0,
                enumTargetFaction.ALL
            );
    }

    public void HideHrSkillRange()
    {
        if (IsSkillMode)
            ShowSkillRange(false);
    }

    public override void OnReset()
    {
        base.OnReset();
        HideHrSkillRange();
    }

    public override void OnDrag_InCardUI() => HideHrSkillRange();

    /// <summary>The ability whose area is shown for this skill, or null.</summary>
    private static AbilityProperty? GuideOf(SkillProperty skill) =>
        skill.GUIDE_TYPE switch
        {
            enumGuideType.HR_Ability_ID2 => DB.Instance.FindAbilityProperty(skill.ABILITY_ID2),
            enumGuideType.HR_Ability_ID1 => DB.Instance.FindAbilityProperty(skill.ABILITY_ID1),
            _ => null,
        };

    private static Transform? AimOf(Unit herald) => herald.GetActor()?.SkillGuide_?.HrSkillDragTm;

    /// <summary>Moves the aim to this position. Beyond the range of the skill it stays at the edge, in the same direction.</summary>
    private static void Aim(Unit herald, SkillProperty skill, K.Vector3 position)
    {
        if (AimOf(herald) is not { } aim)
            return;
        K.Vector3 from = herald.Position;
        K.Vector3 way = new(position.x - from.x, 0, position.z - from.z);
        float length = MathF.Sqrt((way.x * way.x) + (way.z * way.z));
        K.Vector3 direction = length > 0 ? new(way.x / length, 0, way.z / length) : new(0, 0, 1);
        if (length > skill.RANGE)
            position = new(from.x + (direction.x * skill.RANGE), 0, from.z + (direction.z * skill.RANGE));
        if (skill.JUMP_TYPE == enumJumpType.Jump && herald.GameMain_.NodeContainor_.FindClosestNode_Around(position, herald) is { } node)
            position = node.position;
        aim.Forward = new(direction.x, 0, direction.z);
        aim.Position = new(position.x, GameConfig.Instance.GroundY + OverGround, position.z);
        // A sector begins at the Herald, not at the aim.
        if (GuideOf(skill) is { APPLY_SHAPE: enumApplyShape.Sector })
            SkillGuideManager
                .Instance?.GetActiveGuide(herald.EntityId, SkillGuideManager.DragGuideKey + herald.UnitProp.HR_SKILL_ID)
                ?.SetFollowGantryTransform(aim, -MathF.Min(length, skill.RANGE));
    }
}
