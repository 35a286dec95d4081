namespace RuneClash.Battle;

/// <summary>Shows on the ground where abilities take effect.</summary>
public sealed class UnitAbilityManagerForGantry : UnitAbilityManager
{
    private const float ShownSeconds = 0.5f;

    public override void ShowAbilityGuide(
        Unit self,
        Entity? target,
        int key,
        AbilityProperty abilProp,
        UnitTransform pivot,
        enumTargetFaction faction
    )
    {
        UnitTransform? place = abilProp.APPLY_TARGET switch
        {
            enumApplyTarget.Self => pivot,
            enumApplyTarget.Target => target?.ActorTransform,
            _ => null,
        };
        SkillGuideManager.Instance?.ShowAbilityRange(
            place,
            self.EntityId,
            key,
            abilProp.APPLY_SHAPE,
            abilProp.APPLY_RADIUS,
            abilProp.APPLY_PIVOTZ,
            ShownSeconds,
            faction
        );
    }
}
