namespace K.Logic;

public enum enumJsonType
{
    None = 0,
    AnimationCurve = 1,
    Max = 2,
}

/// <summary>The content of a curve file.</summary>
public class JsonBase
{
    public enumJsonType jsonType;

    public virtual object Clone() => MemberwiseClone();

    /// <summary>
    /// Returns the object as it would be saved in a curve file. Nothing calls this, because the game only reads such files.
    /// </summary>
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
