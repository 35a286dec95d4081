namespace RuneClash.Accounts;

/// <summary>Name and id of the player.</summary>
public class UserDataCommon
{
    public string nick = "";
    public long userId;
}
