using K.NetworkPackets;

namespace K.HTTP;

public partial class ReplayHeader
{
    private const int Won = (int)PLAYERCONDITION.PLAYERCONDITION_WON;
    private const int Lost = (int)PLAYERCONDITION.PLAYERCONDITION_LOST;

    /// <summary>Reads the replay from its file again. null if the replay comes from the server.</summary>
    public Func<ReplayDownload?>? ReadAgain { get; set; }

    public bool IsFriendly => friendly == 1;

    public bool IsShared => shareExpireTimestamp > 0;

    public void PostProcess() => Array.ForEach(players ?? [], static player => player?.PostProcess());

    public PlayerList.Player? GetPlayer(long uid) => Array.Find(players ?? [], player => player != null && player.uid == uid);

    public PlayerList.Player? GetPlayers(enumTeam team) => Array.Find(players ?? [], player => player != null && player.team == (int)team);

    /// <returns>null for a draw.</returns>
    public PlayerList.Player? GetWinPlayer() =>
        gameResult switch
        {
            Won => GetPlayer(owner),
            Lost => GetPlayer(owner)?.team switch
            {
                (int)enumTeam.Blue => GetPlayers(enumTeam.Red),
                (int)enumTeam.Red => GetPlayers(enumTeam.Blue),
                _ => null,
            },
            _ => null,
        };

    public bool IsPlayable() => version?.IsPlayable() == true;

    public string VersionToString() => version == null ? "" : $"resRev={version.resRev}, logicVer={version.logicVer}";
}

public partial class ReplayVersion
{
    /// <summary>
    /// Whether this version of the game can show the replay. Other rules or tables would lead to another battle than the recorded one.
    /// </summary>
    public bool IsPlayable()
    {
        if (logicVer.Length == 0 || !logicVer.Equals(Logic.Version.GetVersion(), StringComparison.OrdinalIgnoreCase))
            return false;
        if (resRev.Length > 0)
            return resRev.Equals(BundleManager.GetDataVersion(), StringComparison.OrdinalIgnoreCase);
        Debug.LogError("[E] resRev is null");
        return false;
    }
}

public partial class ReplayListResponse
{
    public override void process(string serverResponse)
    {
        Array.ForEach(replayHeaders ?? [], static header => header?.PostProcess());
        Player.UpdateSharedReplayHeaders(replayHeaders);
    }
}

public partial class ReplaySearchResponse
{
    public override void process(string serverResponse) => Array.ForEach(replayHeaders ?? [], static header => header?.PostProcess());
}

public partial class ReplayDownloadResponse
{
    private const float ToastSeconds = 2;

    /// <summary>
    /// `NEED_REFRESH` means that the replay is no longer available, although a list may still show it. <see cref="process"/> tells the
    /// player.
    /// </summary>
    public override bool IsSuccess() => _error is 0 or (int)Result.NEED_REFRESH;

    /// <summary>If there is a replay, sets up the battle, so that the caller can show it at once.</summary>
    public override void process(string serverResponse)
    {
        if (replay is not { players: { } players, inputQueue: { } inputs })
        {
            MainSystem.ShowCenterToast(StringTable.Get("TXT_REPLAY_ERROR"), false, ToastSeconds);
            return;
        }
        replay.PostProcess();
        foreach (GamePacket input in inputs)
            input.eventFrame = GameFrameController.ConvertTimeMsToFrameCount(input.eventTimeMs);
        MainSystem.SetGameMode(replay.gameRule);
        MainSystem.GameMain.InitializeGameMain(
            GameMain.Platform.Client,
            enumPlayMode.Replay,
            replay.randomseed,
            players,
            inputs,
            Player.LastReplay?.owner ?? Player.userId,
            (GAME_TYPE)replay.modeId
        );
        MainSystem.GameMain.InputQueue_.SetReplayEmoticonData(replay.emoticonQueue);
        CountLogins();
    }
}

public partial class ReplayShareResponse
{
    public bool ExistReplay => isExistReplay != 0;

    public override void process(string serverResponse)
    {
        replayHeader?.PostProcess();
        Player.UpdateReplayHeader(replayHeader);
        Player.Parse_ResponseChargedItem(chargedItems, _now, false);
        CountLogins();
    }
}

public partial class ReplayLikeResponse
{
    public List<Item>? modifyItems { get; private set; }

    /// <summary>An error usually means that the replay was deleted, or that the member who shared it has left the team.</summary>
    public override string ErrorMessageStringKey(string json) => "TXT_REPLAY_ERROR";

    public override bool CanTryAgain() => _error != (int)Result.NEED_REFRESH && base.CanTryAgain();

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.UpdateReplayLike(replayLike);
        // the caller counts the like only in its own header, and a shared replay has others
        foreach (ReplayHeader header in Player.ReplayHeaders.Concat(Player.SharedReplayHeaders))
            if (header.sn == replayLike?.sn)
                header.like = likeCount;
        Player.Parse_ResponseChargedItem(chargedItems, _now, false);
        if (items != null)
            modifyItems = Player.Parse_ResponseItemWithReturn(items, false);
    }
}
