using K.HTTP;
using K.Utils;

namespace RuneClash.Accounts;

/// <summary>
/// Shares and likes replays. Sharing one with the team usually costs a charge, and the server refills the charges over time. Replays of
/// friendly matches are free, because the game shares them automatically.
/// </summary>
public static class ReplaySharing
{
    private const int SharedWithin = 2 * 86400;

    private static UserData Player => MainSystem.userData;

    /// <summary>Seconds for which the player can still share the replay. 0 if he can't.</summary>
    public static long TimeLeft(ReplayHeader header) =>
        Player.PlayerTeam != null && header.owner == Player.userId && !header.IsShared && !Player.isExistShareReplay(header.gameId)
            ? System.Math.Max(0, SharedWithin - (KServerTime.GetTime() - header.createTimestamp))
            : 0;

    /// <param name="done">
    /// Called with the server's answer: true if it still has the replay. Not called if the replay can't be shared now, or if the request
    /// fails.
    /// </param>
    public static void Share(ReplayHeader header, Action<bool> done)
    {
        if (TimeLeft(header) == 0 || Player.FindChargedItem(UserData.ReplayShareId) is not { } charges)
            return;
        int wait = Player.GetChargedItemRemainTime(UserData.ReplayShareId);
        if (charges.count > 0)
            Send(header, done);
        else if (wait > 0)
            Tell(StringTable.GetFormat("TXT_REPLAY_SHARE_LEAK_COUNT", TimeUtil.GetOnesTimeString(wait)));
    }

    /// <summary>Likes a replay. A player can do that only once for each replay.</summary>
    /// <param name="done">Called with the new number of likes.</param>
    public static void Like(ReplayHeader header, Action<int> done)
    {
        if (Player.isExistLikeReplay(header.sn))
        {
            Tell(StringTable.Get("TXT_REPLAY_LIKE_EXIST_FAIL"));
            return;
        }
        if (MainSystem.HttpClient is not { } client || client.HasRequestInQueue(enumCmd.replayLike))
            return;
        client.send<ReplayLikeResponse>(
            new ReplayLikeRequest(header.sn),
            reply =>
            {
                header.like = reply.likeCount;
                Tell(StringTable.Get("TXT_REPLAY_LIKE_SUCCESS"));
                done(reply.likeCount);
                return true;
            },
            static _ => { }
        );
    }

    public static void Send(ReplayHeader header, Action<bool>? done) =>
        MainSystem.HttpClient?.send<ReplayShareResponse>(
            new ReplayShareRequest(header.sn, header.createTimestamp),
            reply =>
            {
                if (reply is { ExistReplay: true, replayHeader: { } shared } && Player.PlayerTeam != null)
                    TeamChatManager.Instance.SendReplayShare(shared);
                done?.Invoke(reply.ExistReplay);
                return true;
            },
            static _ => { }
        );

    /// <summary>The result of a battle shows a Herald in the middle of the screen, so the message appears at the top there.</summary>
    private static void Tell(string message)
    {
        if (MainSystem.IsGame)
            MainSystem.ShowTopToast(message);
        else
            MainSystem.ShowCenterToast(message);
    }
}
