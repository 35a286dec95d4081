using Orvick;
using VelmoraS;

namespace RuneClash.Lobby;

/// <summary>
/// Buttons for the achievements and the leaderboard of another game service. If the player has not linked his account to the service, a
/// click starts to link it instead. The buttons are hidden, because `HomePlatform` has no such service.
/// </summary>
public sealed class MainChannelConnect : Component
{
    public SceneObject? googleRoot;

    [TrellisEventHandler]
    public void OnClick_Achievement() => Open(VelmoraSDK.ShowAchievement);

    [TrellisEventHandler]
    public void OnClick_Leaderboard() => Open(VelmoraSDK.ShowLeaderBoard);

    protected override void HookCreated() => googleRoot?.SetActive(VelmoraSDK.EnableGoogleLogin() && Google.IsThere);

    private static void Open(Action view)
    {
        if (VelmoraSDK.IsConnectedGooleOrGameCenter())
            view();
        else
            VelmoraSDK.Instance.ConnectChannel(Google.CHANNEL_CODE, false, true);
    }
}
