using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRankPointReward : GUIWindow
{
    public GUIWindow_PopupRankPointReward() => m_PrefabPath = "ui/RankPoint/popup_TierInfo";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_ranking");
}

/// <summary>The road of ranks: points open prizes one after the other, ranks decide what the end of the season brings.</summary>
public sealed class RankPointReward_UI : GUIWindowBase
{
    /// <summary>Steps before and behind the first one in view that are seen without an arrow.</summary>
    private const int SeenBehind = 1;
    private const int SeenAhead = 5;

    /// <summary>Seconds in which the road rolls to where the player stands.</summary>
    private const float RollTime = 0.6f;

    public UIReuseScrollView? scrollView;

    /// <summary>Lead to a prize that waits out of sight.</summary>
    public SceneObject? leftMoveRewardBtn;
    public SceneObject? rightMoveRewardBtn;

    /// <summary>Keeps touches from the road.</summary>
    public SceneObject? cover;

    public RankPointReward_LeftSlot? leftSlot;
    public SceneObject? rankBtn;

    private int curRewardScrollIndex;

    /// <summary>Where the road rolls at the moment; below 0: nowhere.</summary>
    private int goal = -1;

    private static UserData User => MainSystem.userData;

    private static RankPointRewardManager Road => MainSystem.RankPointRewardManager_;

    /// <param name="isRankUIOpen">It was opened from the ranking.</param>
    public static void AskAndShow(bool isRankUIOpen) =>
        Server.Ask<RankerRankResponse>(
            new RankerRankRequest(),
            reply =>
                MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankPointReward>(window =>
                    window.GetUI<RankPointReward_UI>()?.init(reply.currentRanking, isRankUIOpen)
                ),
            Server.Stay
        );

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        if (
            Road.getFirstRankPointRewardData() is { } first
            && User.matchPoint >= first.rankPoint
            && !User.GetContentPref(ContentPrefsKey.CONTENT_FIRST_OPEN_RANKPOINT, false)
        )
            User.SetContentPref(ContentPrefsKey.CONTENT_FIRST_OPEN_RANKPOINT, true);
    }

    /// <summary>Back from a page that came between: it has rolled there meanwhile.</summary>
    public override void onEnable()
    {
        base.onEnable();
        if (goal >= 0)
            scrollView.OrNone()?.MoveByIndex(goal, true);
        goal = -1;
    }

    /// <param name="currentRanking">0 = not on the ladder.</param>
    public void init(int currentRanking, bool isRankUIOpen)
    {
        rankBtn.Show(!isRankUIOpen);
        leftSlot.OrNone()?.setData(currentRanking);
        uiRefresh();
        scrollView.OrNone()?.ResetPosition();
        RunRoutine(moveToIndexCO(curRewardScrollIndex > 0 ? curRewardScrollIndex : ReachedStep()));
    }

    /// <summary>Brings a step into view.</summary>
    public void Seek(int groupID)
    {
        if (GetSlot(groupID) == null && IndexOf(groupID) is >= 0 and int index)
            scrollView.OrNone()?.MoveByIndex(index, true);
    }

    /// <summary>Where a lesson points; none while the step is out of sight.</summary>
    public RankPointReward_Slot? GetSlot(int groupID) =>
        IndexOf(groupID) is >= 0 and int index ? scrollView.OrNone()?.GetItem(index)?.GetContent<RankPointReward_Slot>() : null;

    /// <summary>After each prize that is taken.</summary>
    public void uiRefresh()
    {
        int next = Road.getRankPointByRewardIndex(User.PvpInfo?.lastRankPointReward ?? 0);
        curRewardScrollIndex = Road.getRankPointRewardData(next) is { } step && User.matchPoint >= step.rankPoint ? next : 0;
        scrollView
            .OrNone()
            ?.Init(
                Road.getRankPointRewardList().Count,
                (item, index) => item.GetContent<RankPointReward_Slot>()?.SetInfo(index, uiRefresh, scrollView!.panel),
                null,
                GUIScrollViewScrollType.Stay
            );
    }

    [TrellisEventHandler]
    public void OnMoveToRewardIndex() => RunRoutine(moveToIndexCO(curRewardScrollIndex));

    [TrellisEventHandler]
    public void OnClickRankUIOpen()
    {
        GUIRankInfo.ServerDataRecvAndShowUI();
        CloseWindow(false);
    }

    protected override void HookFrame()
    {
        int shown = scrollView.OrNone()?.CurPageIndex ?? 0;
        leftMoveRewardBtn.Show(curRewardScrollIndex > 0 && curRewardScrollIndex < shown - SeenBehind);
        rightMoveRewardBtn.Show(curRewardScrollIndex > shown + SeenAhead);
    }

    private static int IndexOf(int groupID) => Road.getRankPointRewardList().FindIndex(step => step.groupID == groupID);

    /// <summary>The last step that the season's points have reached. Places among the best are no steps to walk.</summary>
    private static int ReachedStep() =>
        int.Clamp(
            Road.getRankPointRewardList().FindLastIndex(static step => step.rankPoint <= User.matchPoint),
            0,
            Road.getLastTierIndex()
        );

    /// <summary>Nothing on the road can be pressed by mistake while it rolls by; whoever wants to go back or elsewhere does so at once.</summary>
    private IEnumerator moveToIndexCO(int index)
    {
        goal = index;
        cover.Show(true);
        try
        {
            yield return null;
            scrollView.OrNone()?.MoveToIndex(index, false);
            yield return Wait.Seconds(RollTime);
            goal = -1;
        }
        finally
        {
            cover.Show(false);
        }
    }
}

/// <summary>What the player would get if the season ended now.</summary>
public sealed class RankPointReward_LeftSlot : Component
{
    public UILabel? curRankPointLbl;
    public UILabel? restLbl;
    public GUIRankRewardSlot? curRankSlot;

    public void setData(int playerRank)
    {
        UserData user = MainSystem.userData;
        curRankPointLbl.Write(StringTable.GetNumber("N0", user.matchPoint));
        restLbl.Age(() => StringTable.GetFormat("RANK_UI_REMAIL_TIME", TimeUtil.GetOneTimeString(user.GetCurSeasonRemainTime())));
        if (DB.Instance.GetCurrentRankRewardTable(playerRank, GUIRankRewardSlot.OwnRank) is { } row)
            curRankSlot.OrNone()?.SetInfo(row, null);
    }
}
