using Orvick;
using VelmoraS;

namespace RuneClash.Lobby;

/// <summary>
/// Opens the achievements and the leaderboard of a game service. Players who have not linked their account to the service are asked to do
/// so. Hidden if the service is not available.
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
