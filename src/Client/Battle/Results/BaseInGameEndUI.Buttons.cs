using System;
using Gantry;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using K.Utils;
using Trellis;

namespace RuneClash.Battle;

// The way on: leave, see the battle again, show it to others.
public abstract partial class BaseInGameEndUI
{
    /// <summary>A replay can be shared as long as fewer whole days have passed since the battle.</summary>
    private const int SharedWithinDays = 2;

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

    private bool IsShared => curGameReplayHeader is { } header && Player.isExistShareReplay(header.gameId);

    private bool CanShare => curGameReplayHeader != null && !IsShared && Player.PlayerTeam != null;

    public virtual void SetBtnOff()
    {
        foreach (SceneObject? button in (ReadOnlySpan<SceneObject?>)[tapNextBtnObj, againBtnObj, replayBtnObj, shareBtnObj, likeBtnObj])
            button.OrNone()?.SetActive(false);
    }

    public virtual void SetBtnWithMode()
    {
        tapNextBtnObj.OrNone()?.SetActive(true);
        againBtnObj.OrNone()?.SetActive(CanFightAgain);
        if (curGameReplayHeader is not { sn: not 0 } header)
            replayBtnObj.OrNone()?.SetActive(Match.PlayMode_ == enumPlayMode.EditorReplay);
        else if (Match.IsReplay)
            ShowReplayButtons(header);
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
        if (IsProducing || SceneGame.Instance is not { } scene || curGameReplayHeader is not { } header || MainSystem.loadingScene is not { } cover)
            return;
        scene.OnClear(false);
        cover.ShowVersusBgFade(true, () => MainSystem.HttpClient?.send<ReplayDownloadResponse>(new ReplayDownloadRequest(header.gameId), reply =>
        {
            if (reply.replay?.players is { Length: 2 })
            {
                scene.OnReStart(true);
                return true;
            }
            MainSystem.ShowPopupOk($"Error. player count = {reply.replay?.players?.Length ?? 0}", () =>
            {
                OnExitAction();
                cover.ActiveVersusBgFade(false);
            });
            return true;
        }));
        CloseWindow(true);
    }

    [TrellisEventHandler]
    public virtual void OnShareBtn()
    {
        if (IsShared || curGameReplayHeader is not { } header || Player.FindChargedItem(UserData.ReplayShareId) is not { } left)
            return;
        int wait = Player.GetChargedItemRemainTime(UserData.ReplayShareId);
        if (left.count > 0)
            Share(header, ShowShared);
        else if (wait > 0)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_REPLAY_SHARE_LEAK_COUNT", TimeUtil.GetOnesTimeString(wait)));
    }

    [TrellisEventHandler]
    public virtual void OnLike()
    {
        ReplayHeader? last = Player.LastReplay;
        if ((last ?? curGameReplayHeader) is not { } liked)
            return;
        if (Player.isExistLikeReplay(liked.sn))
        {
            MainSystem.ShowCenterToast(StringTable.Get("TXT_REPLAY_LIKE_EXIST_FAIL"));
            return;
        }
        MainSystem.HttpClient?.send<ReplayLikeResponse>(new ReplayLikeRequest(liked.sn), _ =>
        {
            ShowLikes(last == null ? 1 : last.like + 1);
            if (likeBtnObj.IsAlive())
                Motion.Jump(likeBtnObj);
            return true;
        });
    }

    private void ShowReplayButtons(ReplayHeader header)
    {
        Show(replayBtnObj);
        if (Player.LastReplay is not { } last)
        {
            if (CanShare)
                Show(shareBtnObj);
            return;
        }
        if (last.shareExpireTimestamp > 0)
            ShowLikes(last.like);
        if (last.owner == Player.userId && CanShare && TimeUtil.GetDiffTimeSpan(KServerTime.GetTime(), header.createTimestamp).Days < SharedWithinDays)
            Show(shareBtnObj);
    }

    private void ShowShared(bool exists)
    {
        MainSystem.ShowCenterToast(StringTable.Get(exists ? "TXT_REPLAY_SHARE_SUCCESS" : "TEAM_MSG_SERVER_NO_REPLAY"));
        shareBtnObj.OrNone()?.SetActive(false);
        ShowLikes(0);
        btnTable.OrNone()?.Reposition();
    }

    private static void Share(ReplayHeader header, Action<bool>? done) =>
        MainSystem.HttpClient?.send<ReplayShareResponse>(new ReplayShareRequest(header.sn, header.createTimestamp), reply =>
        {
            if (reply is { ExistReplay: true, replayHeader: { } shared } && Player.PlayerTeam != null)
                TeamChatManager.Instance.SendReplayShare(shared);
            done?.Invoke(reply.ExistReplay);
            return true;
        });

    private bool ShowLikes(int count)
    {
        if (likeCountLabel.IsAlive())
            likeCountLabel.text = Numerals.Of(count);
        return Show(likeBtnObj);
    }

    private static bool Show(SceneObject? button)
    {
        button.OrNone()?.SetActive(true);
        return button.IsAlive();
    }
}
