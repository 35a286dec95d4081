namespace RuneClash.Battle;

/// <summary>
/// Marks the area on the ground in which a skill takes effect, if the skill has a `GUIDE_USEGUIDE_ABILITY_ID`. This doesn't happen at
/// present: only auras have one, and <see cref="AuraState"/> applies their abilities without this class.
/// </summary>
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
