namespace RuneClash.Battle;

public static class GameUserExtension
{
    /// <summary>The player who sits before this screen.</summary>
    public static bool isMine(this GameUser? user) => user != null && user.UserId == MainSystem.userId;
}
