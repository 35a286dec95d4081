namespace RuneClash.Accounts;

/// <summary>A battle that somebody whom the player knows has begun.</summary>
public sealed class LumenTVShortCutData
{
    public long uid;
    public string name = "";
    public long timeStamp;
}
