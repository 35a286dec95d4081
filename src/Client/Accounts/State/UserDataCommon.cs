/*
 * Holds the player's name and id, which UserData inherits.
 */
namespace RuneClash.Accounts;

public class UserDataCommon
{
    public string nick = "";
    public long userId;
}
