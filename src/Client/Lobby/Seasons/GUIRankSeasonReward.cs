using System.Collections;
using K.HTTP;
using RuneClash.Ui;

namespace RuneClash.Lobby;

public sealed class GUIWindow_RankSeasonReward() : PopupShell("ui/popup/Popup_SeasonReward");

/// <summary>
/// Shows the player's result in the last season, his reward, and the best players. When the player closes the window, he gets the reward.
/// </summary>
public sealed class GUIRankSeasonReward : GUIWindowBase
{
    /// <summary>Players up to this place are listed.</summary>
    private const int LastGrade = 3;

    /// <summary>Seconds in which the window can't be closed, so that nobody closes it by mistake before reading it.</summary>
    private const float ReadingTime = 2;

    public GUIRankUserRankSlot? OriginSlot;
    public ScrollView? m_ScrollView;
    public Grid? m_Grid;
    public GUIRankSeasonReward_MyInfo? MyInfo;
    public SceneObject? Obj_Reward;
    public SceneObject? Obj_NoReward;
    public OutGameModeRewardListSlot? RewardSlot;
    public GUIGauge? m_PlayGauge;
    public UILabel? Label_PlayCount;

    /// <summary>Takes the reward and closes the window. Hidden if there is no reward, and until the window can be closed.</summary>
    public SceneObject? Btn_Take;

    /// <summary>Closes the window. Hidden if there is a reward, and until the window can be closed.</summary>
    public SceneObject? Btn_Close;

    private readonly List<GUIRankUserRankSlot> rows = [];
    private readonly List<RankInfo> best = [];
    private readonly KTimer timer = new();
    private readonly UnseenGift gift = new();
    private RankerListResponse? season;
    private Action? whenSeen;
    private Action? whenGivenUp;

    /// <summary>
    /// Whether the window can be closed. false at first, and again after the player has clicked, so that he requests the reward only once.
    /// </summary>
    private bool canEnd;

    private static UserData User => MainSystem.userData;

    /// <param name="data">The ranking of the season that has ended.</param>
    /// <param name="closeAct">Runs when the player has seen everything, including the announcement of the new season.</param>
    /// <param name="givenUp">Runs if the player gives up after an error. He can take the reward later.</param>
    public void Begin(RankerListResponse data, Action? closeAct, Action? givenUp = null)
    {
        (season, whenSeen, whenGivenUp) = (data, closeAct, givenUp);
        PvpInfo pvp = data.pvp ?? new();
        bool hasReward = User.IsCanSeasonReward();
        Obj_Reward.Show(hasReward);
        Obj_NoReward.Show(!hasReward);
        MyInfo
            .OrNone()
            ?.Refresh(
                data.currentRanking,
                data.totalRanking,
                pvp.prevSeasonTier,
                pvp.prevSeasonTopRank,
                pvp.prevSeasonTopPoint,
                pvp.prevSeasonPlayCount,
                User.PlayerIconId
            );
        RankRewardProperty? reward = DB.Instance.GetCurrentRankRewardTable(data.currentRanking, pvp.prevSeasonTopRank);
        RewardSlot.OrNone()?.SetInfo(reward?.REWARD_TYPE ?? REWARD_TYPE.NONE, reward?.REWARD_VALUE ?? 0, reward?.REWARD_COUNT ?? 0);
        int needed = MainSystem.configByServer?.ranking_regist_play_count ?? 0;
        m_PlayGauge.OrNone()?.SetImmediately(pvp.prevSeasonPlayCount, needed, pvp.prevSeasonPlayCount, needed);
        Label_PlayCount.Say("RANK_UI_REWARD_EXCEPTION_NUM", pvp.prevSeasonPlayCount, needed);
        ShowRankers(data.rankers);
    }

    public override void onCreate()
    {
        base.onCreate();
        OriginSlot.Show(false);
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        SetCanEnd(false);
        timer.Start(ReadingTime, () => SetCanEnd(true));
    }

    [TrellisEventHandler]
    public void OnClickClose()
    {
        if (!canEnd)
            return;
        SetCanEnd(false);
        if (User.IsCanSeasonReward())
            MainSystem.HttpClient?.send<RankerRewardResponse>(new RankerRewardRequest(), OnRecvSendRewardRecv, _ => GiveUp());
        else
            OnCloseWindow();
    }

    public override bool onBack()
    {
        OnClickClose();
        return false;
    }

    /// <summary>
    /// Closes the window and announces the new season. Does not run if a change of the scene closes the window, because the next lobby
    /// announces the season then.
    /// </summary>
    public void OnCloseWindow()
    {
        Action? then = whenSeen;
        whenSeen = null;
        CloseWindow(true);
        GUIRankNewSeasonPopup.Open(season?.pvp, then);
    }

    public override void onClose()
    {
        base.onClose();
        timer.Stop();
        gift.LeaveToLobby();
    }

    protected override void HookFrame() => timer.Update();

    private void SetCanEnd(bool isCanEnd)
    {
        canEnd = isCanEnd;
        Btn_Take.Show(isCanEnd && User.IsCanSeasonReward());
        Btn_Close.Show(isCanEnd && !User.IsCanSeasonReward());
    }

    /// <summary>Lists the players with the first three places. Several players can share a place.</summary>
    private void ShowRankers(RankInfo[]? rankers)
    {
        GUIRankInfo_Rank.OnConvertArrayToListByRankerList(best, rankers);
        best.RemoveAll(static ranker => ranker.grade > LastGrade);
        foreach (GUIRankUserRankSlot old in rows)
            Engine.DestroyNow(old.Obj);
        rows.Clear();
        if (!OriginSlot.IsAlive() || !m_Grid.IsAlive())
            return;
        foreach (RankInfo ranker in best)
        {
            GUIRankUserRankSlot row = UiTree.Add(m_Grid.Transform, OriginSlot.Obj).Get<GUIRankUserRankSlot>()!;
            row.Obj.SetActive(true);
            row.SetInfo(ranker, RankListType.Personal, m_ScrollView.OrNone()?.Obj.Get<Panel>());
            rows.Add(row);
        }
        m_Grid.Reposition();
        m_ScrollView.OrNone()?.ResetPosition();
    }

    private void GiveUp()
    {
        CloseWindow(true);
        whenGivenUp?.Invoke();
    }

    private bool OnRecvSendRewardRecv(RankerRewardResponse reply)
    {
        MainSystem.LogManager.SeasonRankingReward(season?.currentRanking ?? 0, reply);
        gift.Keep(seen => Gifts.Show(reply, seen));
        // the window is gone if a battle has begun meanwhile
        if (this.IsAlive())
            RunPatiently(Present());
        else
            gift.LeaveToLobby();
        return true;
    }

    private IEnumerator Present()
    {
        yield return Wait.Seconds(RewardSlot.OrNone()?.OnPlayRewardBox() ?? 0);
        gift.Show(OnCloseWindow);
    }
}
