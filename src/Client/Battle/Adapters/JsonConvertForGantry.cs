using RuneClash.Battle;

namespace K.Logic;

/// <summary>
/// Converts objects to JSON and back, see <see cref="JsonFields"/>. Curves of the engine are stored in the form that the rules use.
/// </summary>
public sealed class JsonConvertForGantry : JsonConverter
{
    static JsonConvertForGantry() =>
        JsonFields.StoreAs<KeyCurve, Curve>(static curve => curve.ToCurve_K(), static curve => curve.ToCurve_Gantry());

    public override string ToJson(object obj) => JsonFields.ToJson(obj);

    public override T? FromJson<T>(string json)
        where T : default => JsonFields.FromJson<T>(json);
}
