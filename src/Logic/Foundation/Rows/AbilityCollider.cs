using System.Globalization;

namespace K.Logic;

/// <summary>An application area, as a key that groups the abilities of a skill.</summary>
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
