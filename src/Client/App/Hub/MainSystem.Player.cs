using System.Collections;
using Orvick;
using RuneClash.Lobby;

namespace RuneClash.App;

// The player's data, links to the game, and what happens when the window is minimised or restored.
public sealed partial class MainSystem
{
    /// <summary>Seconds that a computer may need after sleep before its network works again.</summary>
    private const float NetworkDelay = 8;

    /// <summary>Player id at the last call of <see cref="Welcome"/>. Empty before the first one.</summary>
    private static string lastPlayer = "";

    /// <summary>Whether <see cref="TakeLink"/> still waits.</summary>
    private static bool isLinkDue;

    public static LocalPush LocalPush { get; } = new();

    /// <summary>
    /// Called before a player signs in. If it is another player than before, clears the data of the former one, but keeps the listeners of
    /// <c>News</c>.
    /// </summary>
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
        if (isLinkDue && !IsBattleComing)
            TakeLink();
    }

    /// <summary>
    /// Cancels a search for an opponent, because a player who doesn't see the game must not get into a battle. Then disconnects from the
    /// chat. This comes last, because cancelling can send a message to the team.
    /// </summary>
    private static void CancelSearches()
    {
        if (GUIMgr.GetUI<GUIWindow_MainUI>() is { } lobby && lobby.IsMatching())
            lobby.ForceMatchingCancel();
        else if (IsArenaSearching)
            GUIWindow_OutgameModeSystem.ForceCancelMatching();
        else if (TeamHelper.isMatching && userData.gameRoom.gameId == -1)
            NetClientForMatch_.DisconnectToMatchServer(false);
        TalkSystem.Instance.OnApplicationPaused();
    }

    /// <summary>
    /// Looks in the command line and the clipboard for a link to the game, for example an invitation. Waits until the player is in the lobby,
    /// no lesson runs, and no battle may begin: he is asked about each link only once, and a battle would close the question.
    /// </summary>
    internal static void TakeLink()
    {
        isLinkDue = !IsLobby || Lessons.IsRunning || IsBattleNear;
        if (!isLinkDue)
            NativePlugin.instance.GetOpenUrl();
    }

    /// <summary>
    /// Called when the window is restored, and after the computer has slept. Brings the lobby up to date. The reply to the request shows
    /// that the session is still valid, so the chat connects again.
    /// </summary>
    private static void OnRestored()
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
                ReconnectChat,
                static _ => Instance?.RunRoutine(RepeatRefresh()),
                showIndicator: false
            );
    }

    /// <summary>Repeats the request after some seconds. Only if it fails again does the player see an error.</summary>
    private static IEnumerator RepeatRefresh()
    {
        yield return Wait.Seconds(NetworkDelay);
        if (IsLobby)
            HttpClient?.send<K.HTTP.RefreshResponse>(new K.HTTP.RefreshRequest(), ReconnectChat);
    }

    private static bool ReconnectChat(K.HTTP.RefreshResponse reply)
    {
        TalkSystem.Instance.StartCheckNetworkConnection();
        return true;
    }
}
