using System.Collections;
using Orvick;
using RuneClash.Lobby;

namespace RuneClash.App;

// What goes on around the player while the game runs.
public sealed partial class MainSystem
{
    /// <summary>Seconds that a computer may need after its sleep until it has its network again.</summary>
    private const float NetworkDelay = 8;

    /// <summary>Whom the platform named last; none before the first sign-in.</summary>
    private static string lastPlayer = "";

    public static LocalPush LocalPush { get; } = new();

    /// <summary>Somebody is about to sign in. If it is another than before, that one leaves nothing behind but who listens.</summary>
    internal static void Welcome(string player)
    {
        if (lastPlayer.Length > 0 && player != lastPlayer)
        {
            userData = new() { News = userData.News };
            FriendlyMatchManager.Instance.Forget();
            TcpUserInfoManager.Instance.Forget();
            TeamChatManager.Instance.Forget();
            TalkSystem.Instance.Forget();
            ShopManager.Instance.DailyResetNewFlag = false;
        }
        lastPlayer = player;
    }

    private static void UpdatePlayer()
    {
        userData.SeasonTimerUpdate();
        userData.ModeTimerUpdate();
        userData.TeamMissionTimerUpdate();
        TcpUserInfoManager.Instance.Update();
        TeamChatManager.Instance.OnUpdate();
        TalkSystem.Instance.OnUpdate();
    }

    /// <summary>Whoever looks away must not be brought into a battle. The chat goes last: the team reads there that he waits no more.</summary>
    private static void LeaveOthersAlone()
    {
        if (GUIMgr.GetUI<GUIWindow_MainUI>() is { } lobby && lobby.IsMatching())
            lobby.ForceMatchingCancel();
        else if (GUIMgr.GetUI<GUIWindow_OutgameModeSystem>() is { } arena && arena.IsVisible() && arena.IsMatching())
            GUIWindow_OutgameModeSystem.ForceCancelMatching();
        else if (TeamHelper.isMatching && userData.gameRoom.gameId == -1)
            NetClientForMatch_.DisconnectToMatchServer(false);
        TalkSystem.Instance.OnApplicationPaused();
    }

    /// <summary>
    /// Whoever comes from another program may bring an invitation from there. It waits while he is taught, and while an opponent is sought: the
    /// battle would take the question away, and it is asked only once.
    /// </summary>
    internal static void TakeLink()
    {
        if (IsLobby && !Lessons.IsRunning && !IsSearching && !userData.gameRoom.IsExistRoom)
            NativePlugin.instance.GetOpenUrl();
    }

    /// <summary>Back in the lobby. A link may have led there, purchases may have been cut short, and the session may have ended: the first request tells.</summary>
    private static void ComeBack()
    {
        if (!IsLobby)
            return;
        TakeLink();
        if (!VelmoraSDK.Instance.IAP_.isPurchaseIng)
        {
            NoticeManager.Instance.AddIfNotExist<Notice_BillingRemainTransactions>();
            if (VelmoraSDK.Instance.NeedBillingVerifyRM())
                NoticeManager.Instance.AddIfNotExist<Notice_BillingRM>();
        }
        if (userData.IsLogined && HttpClient is { } client && !client.HasRequestInQueue(K.HTTP.enumCmd.refresh))
            client.send<K.HTTP.RefreshResponse>(
                new K.HTTP.RefreshRequest(),
                TalkAgain,
                static _ => Instance?.RunRoutine(AskLater()),
                showIndicator: false
            );
    }

    /// <summary>Only a line that stays away is the player's concern.</summary>
    private static IEnumerator AskLater()
    {
        yield return Wait.Seconds(NetworkDelay);
        if (IsLobby)
            HttpClient?.send<K.HTTP.RefreshResponse>(new K.HTTP.RefreshRequest(), TalkAgain);
    }

    private static bool TalkAgain(K.HTTP.RefreshResponse reply)
    {
        TalkSystem.Instance.StartCheckNetworkConnection();
        return true;
    }
}
