/*
 * Carries the settings of a line signal: the template, the widths, the nodes and offsets at both
 * ends, and the numbers for several targets. When the signal fires,
 * `UnitAnimationControllerForGantry.Show` reads `isClear` and makes the unit's view either create
 * or clear its lines. The multi-target members hand out the stored fields unchanged.
 */
using RuneClash.App;
using RuneClash.Battle;

namespace K.Logic;

/// <summary>Draws lines from the unit to its targets, or removes them when <see cref="isClear"/> is set.</summary>
public class SignalLineRenderer : SignalBase, IMultiTargetSignal
{
    public bool isClear;
    public bool multi_target_check;
    public bool multi_target_start = true;
    public int multi_target_skill_id;
    public int multi_target_count;
    public int multi_target_angle;
    public string prefabPathName = "";
    public float startWidth = 1;
    public float endWidth = 1;
    public string nodeName = "";
    public string tagetNodeName = "";
    public Vector3 startOffset;
    public Vector3 endOffset;
    public bool isReverse;

    public SignalLineRenderer() => signalType = enumAnimationSignal.LineRenderer;

    public string PrefabPath => prefabPathName;

    /// <summary>Creates a line for the unit's view before it is needed.</summary>
    public override void PreLoad(IUnitActor? ownerActor)
    {
        // An owner of another type, or one that has no view yet, ends the method here without a
        // complaint, because the line is made for a view. A path that leads to no template is
        // logged instead.
        if (string.IsNullOrEmpty(prefabPathName) || (ownerActor as UnitActorForGantry)?.Actor is not { } view)
            return;
        if (ResourceManager.Load<SceneObject>(prefabPathName) is not { } template)
        {
            Debug.LogErrorFormat("LineRenderer Prefab is null. path = {0}", prefabPathName);
            return;
        }
        UnitLineRenderer.Make(template, view)?.Preload();
    }

    public bool IsMultiTarget => multi_target_check;

    public bool IsMultiTargetStart() => multi_target_start;

    public int GetMultiTargetCount() => multi_target_count;

    public int GetMultiTargetSkillId() => multi_target_skill_id;

    public int GetMultiTargetAngle() => multi_target_angle;
}
