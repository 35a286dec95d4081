using Gantry;

namespace K.Logic;

/// <summary>A projectile with what is seen and heard of it.</summary>
public class SignalProjectileForGantry : SignalProjectile
{
    public string prefabPathName = "";
    public string hitPrefabPathName = "";
    public string lineRendererPrefabPathName = "";

    /// <summary>The effect of the hit looks where the shot flew.</summary>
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

    public KeyCurve? GetHitCameraCurveX() => hitSigCamera_curveX;

    public KeyCurve? GetHitCameraCurveY() => hitSigCamera_curveY;

    public KeyCurve? GetHitCameraCurveZ() => hitSigCamera_curveZ;

    public KeyCurve? GetHitCameraCurveChromaticAberration() => hitSigCamera_curveChromaticAberration;

    public KeyCurve? GetHitCameraCurveBlurredCorners() => hitSigCamera_curveBlurredCorners;

    public KeyCurve? GetHitCameraCurveBlurDistance() => hitSigCamera_curveBlurDistance;
}
