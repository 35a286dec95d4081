namespace RuneClash.App;

// What goes on around the player while the game runs.
public sealed partial class MainSystem
{
    public static LocalPush LocalPush { get; } = new();

    private static void UpdatePlayer()
    {
        userData.SeasonTimerUpdate();
        userData.ModeTimerUpdate();
        userData.TeamMissionTimerUpdate();
        TcpUserInfoManager.Instance.Update();
    }
}
