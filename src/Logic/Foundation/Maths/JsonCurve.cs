namespace K.Logic;

public enum enumJsonType
{
    None = 0,
    AnimationCurve = 1,
    Max = 2,
}

/// <summary>What a data document holds. A host reads its own kind of record and turns it into the logic's in <see cref="PostSaveProcess"/>.</summary>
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

/// <summary>A curve document as it stands in its file.</summary>
public class JsonContainor
{
    public enumJsonType jsonType;
    public JsonCurve? jsonCurve;

    public JsonBase? GetJson() => jsonType == enumJsonType.AnimationCurve ? jsonCurve : null;
}
