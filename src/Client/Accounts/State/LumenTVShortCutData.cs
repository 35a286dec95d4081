namespace RuneClash.Accounts;

/// <summary>A battle that a friend or a team member has begun.</summary>
public sealed class LumenTVShortCutData
{
    public long uid;
    public string name = "";
    public long timeStamp;
}
