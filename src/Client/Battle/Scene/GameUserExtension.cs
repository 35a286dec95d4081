namespace RuneClash.Battle;

public static class GameUserExtension
{
    /// <summary>True for the player of this client. Don't use it in tutorials and card trainings, where he has another user id.</summary>
    public static bool isMine(this GameUser? user) => user != null && user.UserId == MainSystem.userId;
}
