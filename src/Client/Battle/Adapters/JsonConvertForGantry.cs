using RuneClash.Battle;

namespace K.Logic;

/// <summary>Records as JSON by their public fields; curves of the engine travel as those of the rules do.</summary>
public sealed class JsonConvertForGantry : JsonConverter
{
    static JsonConvertForGantry() =>
        JsonFields.StoreAs<KeyCurve, Curve>(static curve => curve.ToCurve_K(), static curve => curve.ToCurve_Gantry());

    public override string ToJson(object obj) => JsonFields.ToJson(obj);

    public override T? FromJson<T>(string json)
        where T : default => JsonFields.FromJson<T>(json);
}
