using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// A step on the road of rank rewards. It has a reward for reaching its points, a reward at the end of the season, or both.
/// </summary>
public sealed class RankPointReward_Slot : cUIScrollListBase
{
    private const float Faded = 0.55f;

    public GUIRankRewardSlot? rankSlot;
    public UILabel? rankPointLbl;

    /// <summary>
    /// The player's progress from the previous step of the road to this one. Always empty at the steps for places in the ranking.
    /// </summary>
    public ProgressBar? curProgressGauge;

    /// <summary>Marks the player's best points of this season on <see cref="curProgressGauge"/>.</summary>
    public SceneObject? bestThumb;

    public UILabel? bestBarTextLbl;

    /// <summary>Distance from the previous step to this one.</summary>
    public float segmentLength = 198;

    /// <summary>The reward for the points.</summary>
    public SceneObject? rewardSlotObj;
    public SceneObject? rewardBtnObj;
    public SceneObject? completeStampObj;

    public UISprite? rewardGround;
    public RewardPicture? rewardPicture;
    public UILabel? rewardAmountLbl;
    public UILabel? rankPointRewardLbl;
    public SceneObject? titleObj;
    public UILabel? titleLbl;
    public UISprite?[] titleImg = [];

    private RankPointRewardProperty? reward;
    private Action? uiUpdateCallBack;

    private static UserData User => MainSystem.userData;

    private static RankPointRewardManager Road => MainSystem.RankPointRewardManager_;

    /// <param name="updated">Runs when the player has taken the reward and seen it.</param>
    /// <param name="clipPanel">Panel of the road. It clips the effects around high ranks.</param>
    public void SetInfo(int index, Action updated, Panel? clipPanel)
    {
        if (Road.getRankPointRewardData(index) is not { } step)
            return;
        uiUpdateCallBack = updated;
        reward = step.rankPointDB?.FirstOrDefault();
        // the last steps of the road are for places in the ranking, and show no points
        bool isPlace = index > Road.getLastTierIndex();
        rankPointLbl.Write(isPlace ? "" : StringTable.GetNumber("N0", step.rankPoint));
        ShowRank(step, clipPanel);
        ShowPrize(step);
        ShowProgress(step, Road.getRankPointRewardData(index - 1), isPlace, index == Road.getLastTierIndex());
    }

    /// <summary>Takes the next reward. The server knows which one that is.</summary>
    [TrellisEventHandler]
    public void OnClickRewardBtn() =>
        Server.Ask<RankPointRewardGetResponse>(
            new RankPointRewardRequest(),
            reply =>
            {
                MainSystem.LogManager.RankPointReward(reward?.GROUP_ID ?? 0, reply);
                Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_RankPointRewardGet);
                Gifts.Show(
                    reply,
                    () =>
                    {
                        uiUpdateCallBack?.Invoke();
                        if (completeStampObj.OrNone()?.Get<ScaleTween>() is { } stamp)
                        {
                            stamp.ResetToBeginning();
                            stamp.PlayForward();
                        }
                        AudioManager.PlaySFXEtc(EnumSoundData.reward_stamp);
                    }
                );
            },
            Server.Stay
        );

    [TrellisEventHandler]
    public void OnClickSlotTooltip()
    {
        if (reward == null || !rewardSlotObj.IsAlive())
            return;
        PopupRewardTooltip.Open(rewardSlotObj.Transform, (REWARD_TYPE)reward.REWARD_TYPE, reward.REWARD_VALUE);
        bool isWaiting = User.matchPoint >= reward.RANK_POINT && (User.PvpInfo?.lastRankPointReward ?? 0) < reward.RANK_POINT;
        if (isWaiting)
            Obj.Above<RankPointReward_UI>()?.PointAtNextReward();
    }

    private void ShowRank(RankPointRewardData step, Panel? clipPanel)
    {
        rankSlot.Show(step.rankRewardDB != null);
        if (step.rankRewardDB != null)
            rankSlot.OrNone()?.SetInfo(step.rankRewardDB, clipPanel);
        TierTitleProperty? title = DB.Instance.FindTierTitleData(step.rankPoint);
        titleObj.Show(title != null);
        if (title != null)
            Pictures.ShowTitle(titleLbl, titleImg, title);
    }

    private void ShowPrize(RankPointRewardData step)
    {
        rewardSlotObj.Show(reward != null);
        if (reward == null)
            return;
        int last = User.PvpInfo?.lastRankPointReward ?? 0;
        bool isTaken = last >= step.rankPoint;
        bool isReached = User.matchPoint >= step.rankPoint;
        // the player has to take the rewards in their order
        bool isNext = !isTaken && isReached && Road.getRankPointRewardData(Road.getRankPointByRewardIndex(last)) == step;
        completeStampObj.Show(isTaken);
        rewardBtnObj.Show(isNext);
        string background =
            isNext ? "row_own"
            : isReached ? "row_paper"
            : "row_wood";
        rewardGround.OrNone()?.spriteName = background;
        rewardGround.OrNone()?.alpha = isTaken ? Faded : 1;
        rewardAmountLbl.InkFor(!isReached);
        rankPointRewardLbl.InkFor(!isReached);
        CommonReward.Info info = CommonReward.GetInfo((REWARD_TYPE)reward.REWARD_TYPE, reward.REWARD_VALUE, reward.REWARD_COUNT);
        rewardPicture.OrNone()?.Show((REWARD_TYPE)reward.REWARD_TYPE, reward.REWARD_VALUE, reward.REWARD_COUNT);
        rewardAmountLbl.Write(reward.REWARD_COUNT > 1 ? StringTable.GetNumber("N0", reward.REWARD_COUNT) : "");
        // the button covers this label
        rankPointRewardLbl.Write(
            isNext ? ""
            : reward.REWARD_DESC != "" ? StringTable.Get(reward.REWARD_DESC)
            : info.name == "" || reward.REWARD_TYPE == (int)REWARD_TYPE.ITEM ? info.type
            : info.name
        );
    }

    private void ShowProgress(RankPointRewardData step, RankPointRewardData? before, bool isPlace, bool isLast)
    {
        int best = User.PvpInfo?.seasonTopPoint ?? 0;
        float progress =
            before == null ? 1
            : isPlace ? 0
            : ShareOf(User.matchPoint);
        curProgressGauge.OrNone()?.value = progress;
        // if the best points are above the last reward for points, the mark is at the step of this reward
        bool isBestHere =
            before != null && !isPlace && best > User.matchPoint && best >= before.rankPoint && (best < step.rankPoint || isLast);
        bestThumb.Show(isBestHere);
        if (!isBestHere || !bestThumb.IsAlive())
            return;
        bestBarTextLbl.Say("TXT_SEASON_BEST_SCORE", StringTable.GetNumber("N0", best));
        bestThumb.Transform.LocalPosition = bestThumb.Transform.LocalPosition with { X = (ShareOf(best) - 1) * segmentLength };

        float ShareOf(int points) => float.Clamp((float)(points - before!.rankPoint) / (step.rankPoint - before.rankPoint), 0, 1);
    }
}
