using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Battle;

// The buttons of the result screen: continue, fight again, watch the replay, share it or like it.
public abstract partial class BaseInGameEndUI
{
    public Table? btnTable;
    public SceneObject? tapNextBtnObj;

    /// <summary>Starts another battle of the same kind.</summary>
    public SceneObject? againBtnObj;

    public SceneObject? replayBtnObj;
    public SceneObject? shareBtnObj;
    public SceneObject? likeBtnObj;
    public UILabel? likeCountLabel;

    /// <summary>
    /// Starts another battle of the same kind. null hides the button, for example after an online battle if the player can take a new
    /// Herald in the lobby. He should do that before the next battle.
    /// </summary>
    public static Action? Again { get; set; }

    /// <summary>
    /// Whether the player can start another battle now. Possible only after practice and ranked matches. Battles in an arena have play
    /// modes of their own, for which <c>IsLiveMatch</c> is false.
    /// </summary>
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
        {
            replayBtnObj.Show(true);
            ShowLikes(header.like);
        }
        else if (CanShare && !Room.isFriendlyMatch)
        {
            shareBtnObj.Show(true);
        }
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

    /// <summary>Plays the battle as a replay in the same scene.</summary>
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
        // A spectator has no side of his own, so he sees the replay from the side of `LastReplay.owner`. Because of `None`, he returns to
        // the same window after the replay as after the live battle.
        if (Match.IsObserve)
        {
            Player.LastReplay = header;
            Player.ReplayPlayPosition = ReplayPlayPosition.None;
        }
        scene.OnClear(false);
        cover.ShowVersusBgFade(true, Download);
        CloseWindow(true);

        void Download()
        {
            // the server may not have a battle that was opened from a file
            if (header.ReadAgain?.Invoke() is { } record)
            {
                ReplayDownloadResponse kept = new() { replay = record };
                kept.process("");
                Play(kept);
                return;
            }
            MainSystem.HttpClient?.send<ReplayDownloadResponse>(new ReplayDownloadRequest(header.gameId), Play);
        }

        bool Play(ReplayDownloadResponse reply)
        {
            if (reply.replay?.players is { Length: 2 })
            {
                scene.OnReStart(true);
                return true;
            }
            // otherwise `OnLike` would add the spectator's next like to this replay
            if (Match.IsObserve)
                Player.LastReplay = null;
            cover.ActiveVersusBgFade(false);
            MainSystem.ShowPopupOk(StringTable.Get("TEAM_MSG_SERVER_NO_REPLAY"), OnExitAction);
            return true;
        }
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
        replayBtnObj.Show(true);
        if (Player.LastReplay is { shareExpireTimestamp: > 0 } last)
            ShowLikes(last.like);
        if (CanShare)
            shareBtnObj.Show(true);
    }

    private void ShowShared(bool exists)
    {
        MainSystem.ShowTopToast(StringTable.Get(exists ? "TXT_REPLAY_SHARE_SUCCESS" : "TEAM_MSG_SERVER_NO_REPLAY"));
        shareBtnObj.Show(false);
        ShowLikes(0);
        btnTable.OrNone()?.Reposition();
    }

    private void ShowLikes(int count)
    {
        likeCountLabel.Write(Numerals.Of(count));
        likeBtnObj.Show(true);
    }
}
