using RuneClash.Battle;

namespace K.Logic;

/// <summary>What an effect follows: nothing, a node of the unit's figure, or only the position of the figure.</summary>
public enum enumFollowType
{
    None = 0,
    NodeTransform = 1,
    Position = 2,
}

public enum enumEffectTarget
{
    None = -1,
    Self = 0,
    Target = 1,
}

/// <summary>Shows an effect at the unit or at its target.</summary>
public class SignalEffect : SignalBase
{
    public string prefabPathName = "";
    public Vector3 offset;
    public Vector3 rot;
    public enumFollowType followType;
    public string followNode = "";
    public enumEffectTarget target;
    public bool effectLeftWhenDie;
    public bool allow_FX_SCALE;

    public SignalEffect() => signalType = enumAnimationSignal.Effect;

    public string PrefabPath => prefabPathName;

    /// <summary>
    /// True for an effect that begins at a node but doesn't move with it, such as the smoke of a shot. It also outlives its unit. Other
    /// effects with `NodeTransform` move with the node.
    /// </summary>
    public bool StaysWhereItBegan => effectLeftWhenDie && followType == enumFollowType.NodeTransform;

    public override void PreLoad(IUnitActor? ownerActor) => EffectController.PreLoadFx(prefabPathName);

    public override bool CanUseEndFrame() => true;
}
