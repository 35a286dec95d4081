using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Shapes on the ground that show where skills reach and abilities land. One in each battle scene.</summary>
public sealed class SkillGuideManager : Component
{
    /// <summary>Added to a skill's id: its guide while its card or the Herald's skill is aimed.</summary>
    public const int DragGuideKey = 100000000;

    /// <summary>Added to a skill's id: its second guide, around its own unit.</summary>
    public const int UnitPivotDragGuideKey = 200000000;

    private static SkillGuideManager? instance;

    public static SkillGuideManager? Instance => instance.OrNone();

    public void Initialize()
    {
    }

    public void Clear()
    {
    }

    public Guide? ShowAbilityRange(Unit? owner, int key, enumApplyShape shape, float radius, float pivotZ, float hideDelay, enumTargetFaction faction) => null;

    public Guide? ShowAbilityRange(UnitTransform? pivot, int ownerEntityId, int key, enumApplyShape shape, float radius, float pivotZ, float hideDelay, enumTargetFaction faction) => null;

    public Guide? ShowAbilityRangeWithGantryTransform(Transform? pivot, int ownerEntityId, int key, enumApplyShape shape, float radius, float pivotZ, float hideDelay, enumTargetFaction faction) => null;

    public void HideAbilityRange(int ownerEntityId, int key, float hideDelay)
    {
    }

    public void HideAbilityRange_withoutLifeTime(int ownerEntityId, int key)
    {
    }

    protected override void HookCreated() => instance = this;

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    /// <summary>One shape; hidden ones wait for their next use.</summary>
    public sealed class Guide
    {
        public bool IsVisible => false;
    }
}
