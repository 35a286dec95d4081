using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Battle;

// The way on: leave, see the battle again, show it to others.
public abstract partial class BaseInGameEndUI
{
    public Table? btnTable;
    public SceneObject? tapNextBtnObj;

    /// <summary>Another battle like this one.</summary>
    public SceneObject? againBtnObj;

    public SceneObject? replayBtnObj;
    public SceneObject? shareBtnObj;
    public SceneObject? likeBtnObj;
    public UILabel? likeCountLabel;

    /// <summary>How another battle like this one begins; set by whoever knows.</summary>
    public static Action? Again { get; set; }

    /// <summary>The player fought himself, and nothing more is to be shown to him first.</summary>
    protected virtual bool CanFightAgain => Again != null && (Match.IsTraining || (IsLiveMatch && !Room.isFriendlyMatch));

    private bool CanShare => curGameReplayHeader is { } header && ReplaySharing.TimeLeft(header) > 0;

    public virtual void SetBtnOff()
    {
        foreach (SceneObject? button in (ReadOnlySpan<SceneObject?>)[tapNextBtnObj, againBtnObj, replayBtnObj, shareBtnObj, likeBtnObj])
            button.Show(false);
    }

    public virtual void SetBtnWithMode()
    {
        tapNextBtnObj.Show(true);
        againBtnObj.Show(CanFightAgain);
        if (curGameReplayHeader is not { sn: not 0 } header)
            replayBtnObj.Show(Match.PlayMode_ == enumPlayMode.EditorReplay);
        else if (Match.IsReplay)
            ShowReplayButtons();
        else if (Match.IsObserve)
            (_, _) = (Show(replayBtnObj), ShowLikes(header.like));
        else if (CanShare && !Room.isFriendlyMatch)
            Show(shareBtnObj);
        btnTable.OrNone()?.Reposition();
    }

    [TrellisEventHandler]
    public virtual void OnAgainBtn()
    {
        if (IsProducing)
            return;
        exitAction = null;
        CloseWindow(true);
        Again?.Invoke();
    }

    /// <summary>The same scene plays it from the start.</summary>
    [TrellisEventHandler]
    public virtual void OnReplayBtn()
    {
        if (
            IsProducing
            || SceneGame.Instance is not { } scene
            || curGameReplayHeader is not { } header
            || MainSystem.loadingScene is not { } cover
        )
            return;
        // who only watched sees it from its owner's side, and goes back to where he came from
        if (Match.IsObserve)
            (Player.LastReplay, Player.ReplayPlayPosition) = (header, ReplayPlayPosition.None);
        scene.OnClear(false);
        cover.ShowVersusBgFade(
            true,
            () =>
                MainSystem.HttpClient?.send<ReplayDownloadResponse>(
                    new ReplayDownloadRequest(header.gameId),
                    reply =>
                    {
                        if (reply.replay?.players is { Length: 2 })
                        {
                            scene.OnReStart(true);
                            return true;
                        }
                        cover.ActiveVersusBgFade(false);
                        MainSystem.ShowPopupOk($"Error. player count = {reply.replay?.players?.Length ?? 0}", OnExitAction);
                        return true;
                    }
                )
        );
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public virtual void OnShareBtn()
    {
        if (curGameReplayHeader is { } header)
            ReplaySharing.Share(header, ShowShared);
    }

    [TrellisEventHandler]
    public virtual void OnLike()
    {
        if ((Player.LastReplay ?? curGameReplayHeader) is { } liked)
            ReplaySharing.Like(
                liked,
                count =>
                {
                    ShowLikes(count);
                    if (likeBtnObj.IsAlive())
                        Motion.Jump(likeBtnObj);
                }
            );
    }

    private void ShowReplayButtons()
    {
        Show(replayBtnObj);
        if (Player.LastReplay is { shareExpireTimestamp: > 0 } last)
            ShowLikes(last.like);
        if (CanShare)
            Show(shareBtnObj);
    }

    private void ShowShared(bool exists)
    {
        MainSystem.ShowTopToast(StringTable.Get(exists ? "TXT_REPLAY_SHARE_SUCCESS" : "TEAM_MSG_SERVER_NO_REPLAY"));
        shareBtnObj.Show(false);
        ShowLikes(0);
        btnTable.OrNone()?.Reposition();
    }

    private bool ShowLikes(int count)
    {
        likeCountLabel.Write(Numerals.Of(count));
        return Show(likeBtnObj);
    }

    private static bool Show(SceneObject? button)
    {
        button.Show(true);
        return button.IsAlive();
    }
}
