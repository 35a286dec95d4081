using K.HTTP;
using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A recorded battle with its players and its result. Buttons play, save and share it, and say that the player likes it.</summary>
public sealed partial class ReplayListScrollItem : Component
{
    private const string LikeAtlas = "Ui_Common";

    /// <summary>Everything about the battle. Hidden if its data are incomplete.</summary>
    public SceneObject? gameInfoRoot;

    public ReplayListPlayer? left;
    public ReplayListPlayer? right;

    public UILabel? lbModeName;
    public UILabel? lbTimestamp;
    public UILabel? lbPlayTime;
    public UILabel? lbInfo;
    public UILabel? lbLikeCount;
    public SceneObject? objLike;
    public SceneObject? shareBtn;

    /// <summary>Red if the player likes the battle, otherwise grey.</summary>
    public UISprite? likeIcon;
    public Table? btnTable;

    private readonly KTimer shareTimer = new();
    private ReplayHeader? replayData;
    private bool isSharedReplayUI;

    private static UserData User => MainSystem.userData;

    /// <param name="isSharedUi">Whether to hide the button that shares the battle, and to show its likes in any case.</param>
    /// <param name="sharedUserId">
    /// Id of the player on the left. 0 = the player of this game. If he did not take part, the first player of the battle is on the left.
    /// </param>
    /// <param name="fxClipPanel">Clips the effects if the row is in a list.</param>
    public void SetReplayData(ReplayHeader? replayData, bool isSharedUi, long sharedUserId, Panel? fxClipPanel)
    {
        (this.replayData, isSharedReplayUI) = (replayData, isSharedUi);
        PlayerList.Player[] players = replayData?.players ?? [];
        gameInfoRoot.Show(players.Length >= 2);
        if (players.Length < 2)
            return;
        ReplayHeader header = replayData!;
        PlayerList.Player own = header.GetPlayer(sharedUserId != 0 ? sharedUserId : User.userId) ?? players[0];
        PlayerList.Player other = Array.FindLast(players, player => player != own)!;
        ShowPlayer(left, own, header, fxClipPanel);
        ShowPlayer(right, other, header, fxClipPanel);

        lbModeName.Say(LumenTVObserverSlot.GetPlayModeString((GAME_TYPE)header.modeId, header.IsFriendly));
        lbTimestamp.Age(() => TimeUtil.GetTimeString(KServerTime.GetTime(), header.createTimestamp));
        lbPlayTime.Write(Numerals.Minutes(header.playLengthMs / 1000));
        lbInfo.Write(NativePlugin.instance.CheckBuildTargetIsDevelop() ? $"{own.uid} / {other.uid} / {header.gameId}" : "");
        RefreshBtn();
    }

    [TrellisEventHandler]
    public void OnClick_Share()
    {
        if (replayData is not { } header || User.PlayerTeam == null)
            return;
        // A replay from another version of the game can't be played. Don't let the player use up one of his limited shares for it.
        if (!header.IsPlayable())
        {
            MainSystem.ShowTopToast(StringTable.Get("ERR_1163"));
            return;
        }
        if (!TeamChatManager.IsOnline("TEAM_MSG_SERVER_REPLAY_SHARE_FAIL"))
            return;
        ReplaySharing.Share(
            header,
            exists =>
            {
                MainSystem.ShowCenterToast(StringTable.Get(exists ? "TXT_REPLAY_SHARE_SUCCESS" : "TEAM_MSG_SERVER_NO_REPLAY"));
                MainSystem.LogManager.SendLog_TeamReplaySharing($"{header.gameId}", header.modeId, header.friendly);
                // the row may be gone with its window
                if (this.IsAlive())
                    RefreshBtn();
            }
        );
    }

    [TrellisEventHandler]
    public void OnClick_Like()
    {
        if (replayData is { } header)
            ReplaySharing.Like(
                header,
                _ =>
                {
                    if (!this.IsAlive() || replayData != header)
                        return;
                    RefreshBtn();
                    if (objLike.IsAlive())
                        Motion.Jump(objLike);
                }
            );
    }

    protected override void HookFrame() => shareTimer.Update();

    private static void ShowPlayer(ReplayListPlayer? side, PlayerList.Player player, ReplayHeader header, Panel? fxClipPanel)
    {
        string outcome =
            header.GetWinPlayer() is not { } winner ? "draw"
            : winner.uid == player.uid ? "win"
            : "lose";
        side.OrNone()?.Show(player, (GAME_TYPE)header.modeId, outcome, fxClipPanel);
    }

    private void RefreshBtn()
    {
        if (replayData is not { } header)
            return;
        long timeLeft = isSharedReplayUI ? 0 : ReplaySharing.TimeLeft(header);
        shareBtn.Show(timeLeft > 0);
        if (timeLeft > 0)
            shareTimer.Start(timeLeft, RefreshBtn);
        else
            shareTimer.Stop();
        bool isShared = isSharedReplayUI || header.IsShared || User.isExistShareReplay(header.gameId);
        objLike.Show(isShared);
        if (likeIcon.IsAlive())
            likeIcon.material = User.isExistLikeReplay(header.sn)
                ? MainSystem.AtlasManager.GetNormalMaterial(LikeAtlas)
                : MainSystem.AtlasManager.GetGrayMaterial(LikeAtlas);
        lbLikeCount.Write(isShared ? Numerals.Of(header.like) : "");
        btnTable.OrNone()?.Reposition();
    }
}
