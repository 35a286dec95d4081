using System.Globalization;

namespace K.Logic;

/// <summary>
/// The area in which an ability is applied. <see cref="SkillProperty.cache_AbilityColl"/> groups the abilities of a skill by their areas.
/// </summary>
public class AbilityCollider
{
    public enumApplyTarget applyTarget = enumApplyTarget.None;
    public enumApplyShape applyShape = enumApplyShape.None;
    public enumApplyFaction applyFaction = enumApplyFaction.ALL;
    public float applyRaidus;
    public float applyDepth;
    public float applyPiviotZ;

    public string GetCombineKey() =>
        string.Create(CultureInfo.InvariantCulture, $"{applyTarget}{applyShape}{applyFaction}{applyRaidus}{applyDepth}{applyPiviotZ}");

    public virtual string GetKey() => GetCombineKey();
}
