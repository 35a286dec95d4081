using K.HTTP;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Lobby;

// Plays and saves the recorded battle. The row may show another battle when the server answers, so the callbacks use `header` instead of
// `replayData`.
public sealed partial class ReplayListScrollItem
{
    [TrellisEventHandler]
    public void OnClick_Play()
    {
        if (replayData is not { } header)
            MainSystem.ShowTopToast(StringTable.Get("TXT_REPLAY_ERROR"));
        else if (!header.IsPlayable())
            MainSystem.ShowTopToast(StringTable.Get("ERR_1163"));
        else
            Download(header);
    }

    /// <summary>
    /// Saves the battle in a file, because the server deletes it after some days. The player can also give the file away.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_Save()
    {
        if (replayData is not { } header)
            return;
        if (!header.IsPlayable())
        {
            MainSystem.ShowTopToast(StringTable.Get("ERR_1163"));
            return;
        }
        MainSystem.HttpClient?.send<ReplayToKeep>(
            new ReplayDownloadRequest(header.gameId),
            reply =>
            {
                string message =
                    reply.replay is not { } record ? StringTable.Get("TXT_REPLAY_ERROR")
                    : ReplayFile.Write(header, record) is { } name ? StringTable.GetFormat("REPLAY_FILE_WRITTEN", name)
                    : StringTable.Get("REPLAY_FILE_UNWRITTEN");
                MainSystem.ShowCenterToast(message);
                return true;
            },
            static _ => { }
        );
    }

    /// <summary>Plays a battle that was saved in a file.</summary>
    public static void PlayFile(string path)
    {
        if (ReplayFile.Read(path, out string complaint) is not { header: { } header, replay: { } record })
        {
            MainSystem.ShowCenterToast(StringTable.Get(complaint));
            return;
        }
        if (MainSystem.IsBattleComing)
            return;
        header.ReadAgain = () => ReplayFile.Read(path, out _)?.replay;
        Prepare(header);
        new ReplayDownloadResponse { replay = record }.process("");
        Play(header, record);
    }

    private static void Download(ReplayHeader header)
    {
        if (MainSystem.IsBattleComing)
            return;
        Prepare(header);
        MainSystem.HttpClient?.send<ReplayDownloadResponse>(
            new ReplayDownloadRequest(header.gameId),
            reply =>
            {
                // If the server no longer has the battle, `process` has already told the player. Reset LastReplay then, because otherwise
                // the next battle could end as if it were a replay.
                if (reply.replay is { players.Length: 2, inputQueue: not null } record)
                    Play(header, record);
                else
                    User.LastReplay = null;
                return true;
            },
            static _ => User.LastReplay = null
        );
    }

    /// <summary>
    /// Call this before the replay arrives, because the <c>process</c> of the reply sets up the battle as the player with the id
    /// <c>LastReplay.owner</c> saw it. Also ends what would disturb the replay, such as a search for an opponent.
    /// </summary>
    private static void Prepare(ReplayHeader header)
    {
        WatchedBattle.Forget();
        (User.LastReplay, User.observePrevUI) = (header, UserData.enumPrevUIType.none);
    }

    private static void Play(ReplayHeader header, ReplayDownload record)
    {
        User.ReplayPlayPosition =
            MainSystem.GUIMgr.IsShow<GUIWindow_Replay>() ? ReplayPlayPosition.ReplayUI
            : GUITeam.Shown != null ? ReplayPlayPosition.TeamUI
            : ReplayPlayPosition.None;
        if (record.draftQueue is { Length: > 0 } draft)
            ShowDraft(draft, record.players!, () => NetworkClientForGame.EnterBattle((GAME_TYPE)header.modeId));
        else
            NetworkClientForGame.EnterBattle((GAME_TYPE)header.modeId);
        MainSystem.LogManager.SendLog_ReplayPlay($"{header.gameId}", header.modeId, header.friendly);
    }

    private static void ShowDraft(K.HTTP.ReplayDraftQueue[] draft, PlayerList.Player[] players, Action then)
    {
        PlayerList.Player replayed = Array.Find(players, static player => player.uid == User.userId) ?? players[0];
        MainSystem.GUIMgr.ShowUI<GUIWindow_Draft>(window => window.GetUI<GUIDraft>()?.BeginReplayDraft(draft, replayed, players, then));
    }

    /// <summary>A replay that is only saved. So its <c>process</c> does not set up the battle.</summary>
    private sealed class ReplayToKeep : ReplayDownloadResponse
    {
        public override void process(string serverResponse) { }
    }
}
