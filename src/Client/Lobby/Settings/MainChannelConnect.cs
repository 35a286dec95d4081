using Orvick;
using VelmoraS;

namespace RuneClash.Lobby;

/// <summary>The way to what a service of players tells of this one. Who has not linked it yet is asked to. Without the service there is no way.</summary>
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
