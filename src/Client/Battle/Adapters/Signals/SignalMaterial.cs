/*
 * Tells which material to put on a unit and on which part. The material is loaded by path when
 * `Material_` is first read, which `PreLoad` does early, and `Unload` drops it again.
 */
namespace K.Logic;

/// <summary>Gives the unit, or one part of it, another material.</summary>
public class SignalMaterial : SignalBase
{
    [NonSerialized]
    public Material? material;
    public string materialPathName = "";
    public string nodeName = "";

    public SignalMaterial() => signalType = enumAnimationSignal.Material;

    public string PrefabPath => materialPathName;

    public Material? Material_
    {
        get
        {
            // Loads again after `Unload`, or when the material is no longer alive. With an empty
            // path the result stays null, so the signal carries no material.
            if (!material.IsAlive())
                LoadMaterial();
            return material;
        }
    }

    public bool IsApplyPartNode => !string.IsNullOrEmpty(nodeName);

    public bool IsPartNode(string name) => name == nodeName;

    public void LoadMaterial() => material = string.IsNullOrEmpty(materialPathName) ? null : Assets.Load<Material>(materialPathName);

    public override void PreLoad(IUnitActor? ownerActor) => _ = Material_;

    public override void Unload() => material = null;

    public override bool CanUseEndFrame() => true;
}
