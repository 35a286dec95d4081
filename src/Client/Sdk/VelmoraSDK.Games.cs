namespace Orvick;

// Achievements and rankings of a gaming service that the player has linked. `HomePlatform` has no such service.
public partial class VelmoraSDK
{
    public static bool IsConnectedGooleOrGameCenter() => IsConnectedChannel(Channels.Google);

    public static string GetAchievementCode(AchievementProperty prop) => prop.AND_CODE;

    public static void CheckAchievement(int type, int value) =>
        ForRowsOf(
            type,
            row =>
            {
                if (row.VALUE <= value)
                    NativePlugin.instance.Achievement_Unlock(GetAchievementCode(row));
            }
        );

    public static void ReportScoreLeaderBoard(int type, int score) =>
        ForRowsOf(type, row => NativePlugin.instance.Leaderboard_SumitScore(GetAchievementCode(row), score));

    public static void ShowAchievement()
    {
        if (IsConnectedGooleOrGameCenter())
            NativePlugin.instance.Achievement_Show();
    }

    public static void ShowLeaderBoard()
    {
        if (IsConnectedGooleOrGameCenter())
            NativePlugin.instance.Leaderboard_Show("");
    }

    /// <summary>
    /// When the player returns to the game, unlinks his account at the gaming service if it was removed from the device.
    /// <see cref="RuneClash.Sdk.HomePlugin"/> never reports that.
    /// </summary>
    public void OnApplicationPause(bool pause)
    {
        if (!pause && IsConnectedGooleOrGameCenter() && !NativePlugin.instance.IsGoogleSignInAccount())
            DisconnectChannel(VelmoraS.Google.CHANNEL_CODE);
    }

    private static void ForRowsOf(int type, Action<AchievementProperty> tell)
    {
        if (IsConnectedGooleOrGameCenter())
            DB_OutGame.Instance.FindAchievementProperties(type)?.ForEach(tell);
    }
}
