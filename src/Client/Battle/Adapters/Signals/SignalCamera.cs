using RuneClash.App;

namespace K.Logic;

/// <summary>
/// Shakes the battle camera along curves, and can also blur its picture. The shake lasts a sixtieth of a second for each frame between the
/// signal's start and end.
/// </summary>
public class SignalCamera : SignalBase
{
    public string curve_StaticName = "";
    public KeyCurve? curveX;
    public KeyCurve? curveY;
    public KeyCurve? curveZ;
    public bool useChromaticAberration;
    public KeyCurve? curveChromaticAberration;
    public bool usecurveBlurredCorners;
    public KeyCurve? curveBlurredCorners;
    public bool useBlurDistance;
    public KeyCurve? curveBlurDistance;
    public Priority priority;

    public SignalCamera() => signalType = enumAnimationSignal.Camera;

    public enum Priority
    {
        ByUnit = 0,
        ByTimeEvent = 200,
        ByGameOver = 300,
        Test = 1000,
    }

    public Priority Priority_ => priority;

    public void SetPriority(Priority priority) => this.priority = priority;

    public int ComparePriority(SignalCamera? other) => other == null ? 1 : priority.CompareTo(other.priority);

    public KeyCurve? GetCurveX() => curveX;

    public KeyCurve? GetCurveY() => curveY;

    public KeyCurve? GetCurveZ() => curveZ;

    public KeyCurve? GetCurveChromaticAberration() => curveChromaticAberration;

    public KeyCurve? GetCurveBlurredCorners() => curveBlurredCorners;

    public KeyCurve? GetCurveBlurDistance() => curveBlurDistance;

    /// <summary>
    /// If <see cref="curve_StaticName"/> names curves of the configuration, uses them instead of those in the signal file. Don't move this
    /// to <see cref="SignalBase.PreLoad"/>: each unit id has its own signals, but `PreLoad` runs for only one of the ids that share a
    /// figure.
    /// </summary>
    public override void Init()
    {
        base.Init();
        MainSystem.ConfigAsset?.OutStaticAnimationCurve(
            curve_StaticName,
            ref curveX,
            ref curveY,
            ref curveZ,
            ref useChromaticAberration,
            ref curveChromaticAberration,
            ref usecurveBlurredCorners,
            ref curveBlurredCorners,
            ref useBlurDistance,
            ref curveBlurDistance
        );
    }

    public override bool CanUseEndFrame() => true;
}
