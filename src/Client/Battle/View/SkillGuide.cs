using System;
using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>The range guides of one unit view, and whom its skill would hit while a card is dragged.</summary>
public sealed class SkillGuide : Component
{
    [Flags]
    public enum skillGuideFlag
    {
        None = 0,
        UnitDrag = 1,
        HrSKillDrag = 2,
    }

    /// <summary>Where the Herald's skill is aimed.</summary>
    public Transform? HrSkillDragTm { get; private set; }

    public void Init(Unit? unit, UnitActor actor, UnitProperty? unitProp)
    {
    }

    public void SetPreviewRoot(Transform? root)
    {
    }

    public void AddGuideHighLight(skillGuideFlag flag)
    {
    }

    public bool GetGuideHighLight(skillGuideFlag flag) => false;

    public bool IsActiveGuideHighLight() => false;

    public void Disable_GuideHighLight()
    {
    }

    public void ShowSkillRange(bool isVisible)
    {
    }

    public void ShowSkillRangeWithRange(float range)
    {
    }

    public void HideAll_withoutLifetime()
    {
    }
}
