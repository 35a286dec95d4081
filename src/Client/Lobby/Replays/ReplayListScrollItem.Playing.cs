using K.HTTP;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Lobby;

// From a row into the recorded battle. By the time the record arrives the row may show another one, so nothing here looks at it again.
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

    /// <summary>Keeps the battle for longer than the server does, and for others.</summary>
    [TrellisEventHandler]
    public void OnClick_Save()
    {
        if (replayData is not { } header)
            return;
        MainSystem.HttpClient?.send<ReplayToKeep>(
            new ReplayDownloadRequest(header.gameId),
            reply =>
            {
                string? name = reply.replay == null ? null : ReplayFile.Write(header, reply.replay);
                MainSystem.ShowCenterToast(
                    name == null
                        ? StringTable.Get(reply.replay == null ? "TXT_REPLAY_ERROR" : "REPLAY_FILE_UNWRITTEN")
                        : StringTable.GetFormat("REPLAY_FILE_WRITTEN", name)
                );
                return true;
            },
            static _ => { },
            true,
            true
        );
    }

    /// <summary>A battle that somebody has kept.</summary>
    public static void PlayFile(string path)
    {
        if (ReplayFile.Read(path, out string complaint) is not { header: { } header, replay: { } record })
        {
            MainSystem.ShowCenterToast(StringTable.Get(complaint));
            return;
        }
        if (MainSystem.IsBattleComing)
            return;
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
                // the reply itself tells of a battle that is gone; it must not decide where a later one leads back to
                if (reply.replay is { players.Length: 2, inputQueue: not null } record)
                    Play(header, record);
                else
                    User.LastReplay = null;
                return true;
            },
            static _ => User.LastReplay = null,
            true,
            true
        );
    }

    /// <summary>The battle is set up from its owner's side as soon as it arrives, and nothing of one that was watched before counts for it.</summary>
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

    /// <summary>No battle is set up for it.</summary>
    private sealed class ReplayToKeep : ReplayDownloadResponse
    {
        public override void process(string serverResponse) { }
    }
}
