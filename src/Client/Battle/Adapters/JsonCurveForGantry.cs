using RuneClash.Battle;

namespace K.Logic;

/// <summary>
/// A curve of the engine, which could be saved as a <see cref="JsonCurve"/>. Nothing uses this class, because the game only reads curve
/// files.
/// </summary>
public class JsonCurveForGantry : JsonBase
{
    public KeyCurve? curve;

    public void SetCurve(KeyCurve? curve) => this.curve = curve;

    public void SetCurve(Keyframe[]? keys) => curve = new Curve(keys).ToCurve_Gantry();

    public override JsonBase PostSaveProcess() => new JsonCurve { jsonType = enumJsonType.AnimationCurve, curve = curve.ToCurve_K() };
}
