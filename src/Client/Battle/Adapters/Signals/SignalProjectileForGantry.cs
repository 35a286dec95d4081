/*
 * Holds what a projectile shows and plays: its own template, the hit effect, a line, two sounds,
 * and the curves that move and blur the camera on a hit. `PreLoad` first completes the curves
 * through `PostLoadProcess`, then borrows each template from the pool once and gives it back, and
 * finally requests the sounds. The getters pass out the stored curves, so they give the configured
 * ones after `PostLoadProcess` has run.
 */
using RuneClash.App;
using RuneClash.Battle;
using RuneClash.Media;

namespace K.Logic;

/// <summary>The signal that fires a projectile, with the projectile's effects and sounds.</summary>
public class SignalProjectileForGantry : SignalProjectile
{
    public string prefabPathName = "";
    public string hitPrefabPathName = "";
    public string lineRendererPrefabPathName = "";

    /// <summary>Turns the hit effect to the direction of the flight.</summary>
    public bool isHitPrefabRotate;
    public string flyingAudioClipPathName = "";
    public string hitAudioClipPathName = "";
    public string hitSigCamera_curve_StaticName = "";
    public KeyCurve? hitSigCamera_curveX;
    public KeyCurve? hitSigCamera_curveY;
    public KeyCurve? hitSigCamera_curveZ;
    public bool useHitChromaticAberration;
    public KeyCurve? hitSigCamera_curveChromaticAberration;
    public bool useHitBlurredCorners;
    public KeyCurve? hitSigCamera_curveBlurredCorners;
    public bool useHitBlurDistance;
    public KeyCurve? hitSigCamera_curveBlurDistance;
    public SignalCamera.Priority hitSigCamera_priority;
    public float lineRendererLifeTime;

    public string PrefabPath => prefabPathName;

    public string HitPrefabPath => hitPrefabPathName;

    public string LineRendererPrefabPath => lineRendererPrefabPathName;

    public string FlyingAudioClipPath => flyingAudioClipPathName;

    public string HitAudioClipPath => hitAudioClipPathName;

    public override bool HasHitEffect => !string.IsNullOrEmpty(hitPrefabPathName);

    /// <summary>
    /// Passes the curve fields and the three switches by reference, so the configuration can
    /// replace them in this signal under the name in `hitSigCamera_curve_StaticName`. Without a
    /// `ConfigAsset` the call is skipped and the fields keep their own values.
    /// </summary>
    public override void PostLoadProcess() =>
        MainSystem.ConfigAsset?.OutStaticAnimationCurve(
            hitSigCamera_curve_StaticName,
            ref hitSigCamera_curveX,
            ref hitSigCamera_curveY,
            ref hitSigCamera_curveZ,
            ref useHitChromaticAberration,
            ref hitSigCamera_curveChromaticAberration,
            ref useHitBlurredCorners,
            ref hitSigCamera_curveBlurredCorners,
            ref useHitBlurDistance,
            ref hitSigCamera_curveBlurDistance
        );

    /// <summary>Loads everything that the projectile shows and plays.</summary>
    public override void PreLoad(IUnitActor? ownerActor)
    {
        PostLoadProcess();
        if (Borrow(PoolType.Projectile, prefabPathName, "SignalPorjectile PreLoad Null Error : {0}") is { } shot)
        {
            // Poses the clips before the object goes back to the pool, so it is stored showing the
            // start of its animation.
            foreach (ClipPlayer player in shot.All<ClipPlayer>(true))
                PoseFirstFrame(player);
            GameObjectPool.Return(shot);
        }
        if (Borrow(PoolType.Fx, hitPrefabPathName, "SignalPorjectile HitEffect PreLoad Null Error : {0}") is { } hit)
        {
            // A hit template without `FX` gives a warning, not an error, and still goes back to
            // the pool like the others.
            if (hit.Get<FX>() == null)
                Debug.LogWarningFormat("[ProjectileSignalForGantry.HitPrefab] Not have FX Script : {0}, {1}", aniName, hitPrefabPathName);
            GameObjectPool.Return(hit);
        }
        if (Borrow(PoolType.Projectile, lineRendererPrefabPathName, "SignalPorjectile LineRenderer PreLoad Null Error : {0}") is { } line)
            GameObjectPool.Return(line);
        AudioClipCache.GetAudioClip(flyingAudioClipPathName, AudioClipCache.Type.Sfx);
        AudioClipCache.GetAudioClip(hitAudioClipPathName, AudioClipCache.Type.Sfx);
    }

    /// <summary>Sets the offset to the position of the node from which the projectile starts.</summary>
    public void ConvertNodeToOffset(SceneObject? unitObject)
    {
        // Subtracts the positions, so the place of the unit drops out: a node at (3, 1, 5) on a
        // unit at (2, 0, 5) gives (1, 1, 0). The rotation of the unit isn't taken out. Without a
        // node name, a unit or a matching node, the old offset stays.
        if (!string.IsNullOrEmpty(fireNodeName) && unitObject.OrNone()?.Named(fireNodeName) is { } node)
            offset = (node.Transform.Position - unitObject!.Transform.Position).ToVector3_K();
    }

    public KeyCurve? GetHitCameraCurveX() => hitSigCamera_curveX;

    public KeyCurve? GetHitCameraCurveY() => hitSigCamera_curveY;

    public KeyCurve? GetHitCameraCurveZ() => hitSigCamera_curveZ;

    public KeyCurve? GetHitCameraCurveChromaticAberration() => hitSigCamera_curveChromaticAberration;

    public KeyCurve? GetHitCameraCurveBlurredCorners() => hitSigCamera_curveBlurredCorners;

    public KeyCurve? GetHitCameraCurveBlurDistance() => hitSigCamera_curveBlurDistance;

    /// <summary>
    /// Null has two meanings here: an empty path is a valid setting for "no such object" and stays
    /// silent, while a failed borrow is logged. `complaint` needs a {0} for the path. The caller
    /// must return what it gets to the pool.
    /// </summary>
    private static SceneObject? Borrow(PoolType type, string path, string complaint)
    {
        if (string.IsNullOrEmpty(path))
            return null;
        SceneObject? borrowed = GameObjectPool.Borrow(type, path, false);
        if (borrowed == null)
            Debug.LogErrorFormat(complaint, path);
        return borrowed;
    }

    private static void PoseFirstFrame(ClipPlayer player)
    {
        if (player.States.Count == 0)
            return;
        // The clip has to be playing for `Sample` to apply it, and the time is set after `Play` so
        // that the pose is the one at 0. `Stop` comes last, so the clip doesn't run on in the
        // pool.
        player.Play(player.States[0].Name);
        player.States[0].Time = 0;
        player.Sample();
        player.Stop();
    }
}
