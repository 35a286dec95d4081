namespace K.Logic;

public enum enumJsonType
{
    None = 0,
    AnimationCurve = 1,
    Max = 2,
}

/// <summary>
/// The content of a curve file. The client has a subclass for curves of the engine. Its <see cref="PostSaveProcess"/> converts them to a
/// <see cref="JsonCurve"/>, which the logic can read.
/// </summary>
public class JsonBase
{
    public enumJsonType jsonType;

    public virtual object Clone() => MemberwiseClone();

    public virtual JsonBase PostSaveProcess() => this;

    public void SetJsonType(enumJsonType t) => jsonType = t;
}

public class JsonCurve : JsonBase
{
    public Curve curve;
}

/// <summary>The outermost object of a curve file.</summary>
public class JsonContainor
{
    public enumJsonType jsonType;
    public JsonCurve? jsonCurve;

    public JsonBase? GetJson() => jsonType == enumJsonType.AnimationCurve ? jsonCurve : null;
}
