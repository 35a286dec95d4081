using RuneClash.Battle;

namespace K.Logic;

/// <summary>A curve of the engine. In a file it is saved as a <see cref="JsonCurve"/>, which the battle logic can read.</summary>
public class JsonCurveForGantry : JsonBase
{
    public KeyCurve? curve;

    public void SetCurve(KeyCurve? curve) => this.curve = curve;

    public void SetCurve(Keyframe[]? keys) => curve = new Curve(keys).ToCurve_Gantry();

    public override JsonBase PostSaveProcess() => new JsonCurve { jsonType = enumJsonType.AnimationCurve, curve = curve.ToCurve_K() };
}
