namespace RuneClash.Accounts;

/// <summary>Who the player is.</summary>
public class UserDataCommon
{
    public string nick = "";
    public long userId;
}
