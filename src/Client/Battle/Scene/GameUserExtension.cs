namespace RuneClash.Battle;

public static class GameUserExtension
{
    /// <summary>True for the player of this client.</summary>
    public static bool isMine(this GameUser? user) => user != null && user.UserId == MainSystem.userId;
}
