using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRankPointReward : GUIWindow
{
    public GUIWindow_PopupRankPointReward() => m_PrefabPath = "ui/RankPoint/popup_TierInfo";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_ranking");
}

/// <summary>
/// The road of rank rewards. The player gets rewards for points, one after the other, and a reward for his rank at the end of the season.
/// </summary>
public sealed class RankPointReward_UI : GUIWindowBase
{
    /// <summary>Number of steps to the left of <c>CurPageIndex</c> that can still be in view.</summary>
    private const int SeenBehind = 1;

    /// <summary>Number of steps to the right of <c>CurPageIndex</c> that are still in view.</summary>
    private const int SeenAhead = 5;

    /// <summary>
    /// Seconds for which clicks on the road are blocked when it scrolls to a step. After this time the road has almost reached the step.
    /// </summary>
    private const float RollTime = 0.6f;

    public UIReuseScrollView? scrollView;

    /// <summary>Buttons that scroll to a reward outside the view.</summary>
    public SceneObject? leftMoveRewardBtn;
    public SceneObject? rightMoveRewardBtn;

    /// <summary>Blocks clicks on the road while it scrolls to a step.</summary>
    public SceneObject? cover;

    public RankPointReward_LeftSlot? leftSlot;
    public SceneObject? rankBtn;

    /// <summary>
    /// Index of the step whose reward can be taken. The first step has no reward for points, so 0 means that there is none to take.
    /// </summary>
    private int curRewardScrollIndex;

    /// <summary>Index of the step to which the road is scrolling. -1 = it is not scrolling.</summary>
    private int goal = -1;

    private static UserData User => MainSystem.userData;

    private static RankPointRewardManager Road => MainSystem.RankPointRewardManager_;

    /// <param name="isRankUIOpen">Whether the ranking has opened this window. Then it needs no button back to the ranking.</param>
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

    /// <summary>If another window has interrupted the scrolling, jumps to the step to which the road was scrolling.</summary>
    public override void onEnable()
    {
        base.onEnable();
        if (goal >= 0)
            scrollView.OrNone()?.MoveByIndex(goal, true);
        goal = -1;
    }

    /// <param name="currentRanking">0 = not in the ranking.</param>
    public void init(int currentRanking, bool isRankUIOpen)
    {
        rankBtn.Show(!isRankUIOpen);
        leftSlot.OrNone()?.setData(currentRanking);
        uiRefresh();
        scrollView.OrNone()?.ResetPosition();
        RunRoutine(moveToIndexCO(curRewardScrollIndex > 0 ? curRewardScrollIndex : ReachedStep()));
    }

    /// <summary>Jumps to the first step with this group id, unless a slot shows it already.</summary>
    public void Seek(int groupID)
    {
        if (GetSlot(groupID) == null && IndexOf(groupID) is >= 0 and int index)
            scrollView.OrNone()?.MoveByIndex(index, true);
    }

    /// <summary>
    /// Returns the slot of the first step with this group id, so that a lesson of the tutorial can point at it. null while no slot shows
    /// the step.
    /// </summary>
    public RankPointReward_Slot? GetSlot(int groupID) =>
        IndexOf(groupID) is >= 0 and int index ? scrollView.OrNone()?.GetItem(index)?.GetContent<RankPointReward_Slot>() : null;

    /// <summary>
    /// Moves the button of the reward that the player has to take before the later ones. If it is outside the view, moves the button that
    /// scrolls to it.
    /// </summary>
    public void PointAtNextReward()
    {
        SceneObject? button = leftMoveRewardBtn is { Active: true }
            ? leftMoveRewardBtn
            : scrollView.OrNone()?.GetItem(curRewardScrollIndex)?.GetContent<RankPointReward_Slot>()?.rewardBtnObj;
        if (button is { Active: true })
            Motion.Jump(button);
    }

    /// <summary>Updates the road. Also runs each time the player has taken a reward.</summary>
    public void uiRefresh()
    {
        int next = Road.getRankPointByRewardIndex(User.PvpInfo?.lastRankPointReward ?? 0);
        curRewardScrollIndex = Road.getRankPointRewardData(next) is { } step && User.matchPoint >= step.rankPoint ? next : 0;
        scrollView
            .OrNone()
            ?.Init(
                Road.getRankPointRewardList().Count,
                (item, index) => item.GetContent<RankPointReward_Slot>()?.SetInfo(index, uiRefresh, scrollView!.panel),
                scrollType: GUIScrollViewScrollType.Stay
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

    /// <summary>
    /// Index of the last step that the player's points have reached. The steps at the end of the road are for places in the ranking, and
    /// are ignored.
    /// </summary>
    private static int ReachedStep() =>
        int.Clamp(
            Road.getRankPointRewardList().FindLastIndex(static step => step.rankPoint <= User.matchPoint),
            0,
            Road.getLastTierIndex()
        );

    /// <summary>Scrolls to a step. Clicks on the road are blocked meanwhile, but the buttons outside it work.</summary>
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

/// <summary>Shows the reward that the player would get if the season ended now.</summary>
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
