using K.HTTP;
using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Accounts;

// Replays, and battles whose result the player has not seen yet.
public sealed partial class UserData
{
    private const int MostReplays = 20;
    private const int MostSharedReplays = 51;
    private const long ReplayAge = 3 * 86400;

    public List<ReplayLike> replayLikes = [];

    /// <summary>Oldest first.</summary>
    public List<ReplayHeader> replayHeaders = [];

    public List<ReplayHeader> m_SharedReplayHeaders = [];

    private long brokenBattle;

    public ReplayHeader? LastReplay { get; set; }

    public ReplayPlayPosition ReplayPlayPosition { get; set; }

    public bool IsExistPrevReplay => LastReplay != null;

    public List<ReplayLike> ReplayLikes => replayLikes;

    public List<ReplayHeader> ReplayHeaders => replayHeaders;

    public List<ReplayHeader> SharedReplayHeaders => m_SharedReplayHeaders;

    /// <summary>Contains the user id, because several accounts can be used on this computer.</summary>
    private static string OpenBattleKey => $"battle/end_unseen/{MainSystem.userId}";

    public void ClearReplay()
    {
        ReplayPlayPosition = ReplayPlayPosition.None;
        LastReplay = null;
        replayLikes.Clear();
        replayHeaders.Clear();
        ClearSharedReplay();
    }

    public void UpdateReplayHeader(ReplayHeader? header)
    {
        // the list doesn't show battles of the arena's trial mode, so their replays must not push out others
        if (header is { createTimestamp: not 0, players: not null, owner: not 0, modeId: not (int)GAME_TYPE.Arena_sealed_trial })
        {
            int held = replayHeaders.FindIndex(own => own.sn == header.sn);
            if (held >= 0)
            {
                replayHeaders[held] = header;
            }
            else
            {
                if (replayHeaders.Count >= MostReplays)
                    replayHeaders.RemoveAt(0);
                replayHeaders.Add(header);
            }
        }
        RefreshReplayHeaders();
    }

    public void UpdateReplayHeaders(ReplayHeader[]? headers) => Array.ForEach(headers ?? [], UpdateReplayHeader);

    public void RefreshReplayHeaders()
    {
        long now = KServerTime.GetTime();
        replayHeaders.RemoveAll(header =>
            header.createTimestamp == 0 || now - header.createTimestamp > ReplayAge || header.modeId == (int)GAME_TYPE.Arena_sealed_trial
        );
        replayHeaders.Sort(static (a, b) => a.createTimestamp.CompareTo(b.createTimestamp));
    }

    /// <summary>
    /// Creation time of the oldest replay that stays in the list when the next one is added. 0 without replays. Requests contain this time,
    /// but the home server doesn't read it.
    /// </summary>
    public int GetOlderReplayHeaderTimeStamp()
    {
        RefreshReplayHeaders();
        return replayHeaders.Count switch
        {
            0 => 0,
            >= MostReplays => replayHeaders[1].createTimestamp,
            _ => replayHeaders[0].createTimestamp,
        };
    }

    /// <summary>
    /// Remembers the current battle until the player has seen its result. This is written to the disk at once, because the game may end at
    /// any time.
    /// </summary>
    public void OpenBattle()
    {
        Prefs.SetLong(OpenBattleKey, gameRoom.gameId);
        Store.Save();
    }

    public static void CloseBattle() => Prefs.DeleteKey(OpenBattleKey);

    /// <summary>The battle that ended while the player was disconnected or the game was closed. It is returned only once.</summary>
    public ReplayHeader? TakeMissedBattle()
    {
        long gameId = Prefs.GetLong(OpenBattleKey, 0);
        if (gameId == 0 || replayHeaders.Find(header => header.gameId == gameId) is not { } missed)
            return null;
        CloseBattle();
        return missed;
    }

    /// <summary>
    /// True if the server stopped during the player's last battle, so that the battle neither continues nor has a result. Returns true only
    /// once.
    /// </summary>
    public bool TakeBrokenBattle()
    {
        if (brokenBattle == 0 || brokenBattle != Prefs.GetLong(OpenBattleKey, 0))
            return false;
        CloseBattle();
        return true;
    }

    /// <param name="ended">All replays of the player that the server still has.</param>
    private void FindBrokenBattle(ReplayHeader[]? ended)
    {
        long gameId = Prefs.GetLong(OpenBattleKey, 0);
        // The last battle isn't going on any more. If it has no replay either, the server stopped before it ended. But the server also
        // deletes replays that are older than `ReplayAge`, and the oldest ones when there are too many. So ignore battles that are old, or
        // older than another replay. The id of a battle is about the Unix time at which it was created.
        brokenBattle =
            KServerTime.GetTime() - gameId > ReplayAge || Array.Exists(ended ?? [], header => header.gameId >= gameId) ? 0 : gameId;
    }

    public bool isExistShareReplay(long replayGameId) =>
        replayHeaders.Find(header => header.gameId == replayGameId) is { shareExpireTimestamp: not 0 };

    public void UpdateSharedReplayHeader(ReplayHeader? header)
    {
        if (header != null)
        {
            if (m_SharedReplayHeaders.Count >= MostSharedReplays)
                m_SharedReplayHeaders.RemoveAt(0);
            m_SharedReplayHeaders.Add(header);
        }
        RefreshSharedReplayHeader();
    }

    public void UpdateSharedReplayHeaders(ReplayHeader[]? headers) => Array.ForEach(headers ?? [], UpdateSharedReplayHeader);

    public void RefreshSharedReplayHeader()
    {
        long now = KServerTime.GetTime();
        m_SharedReplayHeaders.RemoveAll(header => header.shareExpireTimestamp < now);
    }

    public ReplayHeader? FindSharedReplayBySn(long replaySn) => m_SharedReplayHeaders.Find(header => header.sn == replaySn);

    public void ClearSharedReplay() => m_SharedReplayHeaders.Clear();

    public void UpdateReplayLike(ReplayLike? like)
    {
        if (like != null)
            replayLikes.Renew(like, own => own.sn == like.sn);
        long now = KServerTime.GetTime();
        replayLikes.RemoveAll(own => own.expireTimestamp <= now);
    }

    public void UpdateReplayLikes(ReplayLike[]? likes) => Array.ForEach(likes ?? [], UpdateReplayLike);

    public bool isExistLikeReplay(long sn) => replayLikes.Exists(like => like.sn == sn);
}
