using System.Collections;

namespace RuneClash.Lobby;

/// <summary>Shows the player's rank points and his progress to the next reward.</summary>
public class UIRankPointRewardGauge : Component
{
    public ProgressBar? rankPointRewardGauge;

    /// <summary>Shown while the player can take a reward.</summary>
    public SceneObject? btnEffectObj;

    /// <summary>
    /// Shown while the player can take his very first reward, but only if he has already opened <see cref="RankPointReward_UI"/> without
    /// taking it.
    /// </summary>
    public SceneObject? rewardFristEffectObj;

    public UILabel? gradePoint;

    private float befPercent;
    private float curPercent;
    private int point;

    private static RankPointRewardManager Road => MainSystem.RankPointRewardManager_;

    public void init() => CountRankPoint(MainSystem.userData.matchPoint - point, true);

    public void CountRankPoint(int mathPoint, bool immediatly)
    {
        gradePoint.Write(StringTable.GetNumber("N0", mathPoint));
        UpdateRankPointGuage(mathPoint);
    }

    /// <summary>New points that were not counted up yet.</summary>
    public int GetPoint() => point;

    public void setData(int point, float befPercent, float curPercent, bool isLevelUP)
    {
        (this.point, this.befPercent, this.curPercent) = (point, befPercent, isLevelUP ? 1 : curPercent);
        Fill(befPercent);
    }

    public void UpdateRankPointGuage(int rankPoint)
    {
        int last = MainSystem.userData.PvpInfo?.lastRankPointReward ?? 0;
        RankPointRewardData? next = Road.getCurRankPointRewardData(rankPoint);
        // At the end of the road there is no next step, but a reward may still be left.
        RankPointRewardData? passed =
            next == null ? Road.getRankPointRewardList().LastOrDefault() : Road.getPrevRankPointRewardData(rankPoint);
        rewardFristEffectObj.Show(
            passed is { rankPoint: not 0 }
                && Road.getFirstRankPointRewardData() != null
                && last == 0
                && MainSystem.userData.GetContentPref(ContentPrefsKey.CONTENT_FIRST_OPEN_RANKPOINT, false)
        );
        if (passed == null)
        {
            Fill(0);
            btnEffectObj.Show(false);
            return;
        }
        // `lastPrize` is the number of points for the last reward that the player can take. The steps above it are places in the ranking,
        // so the gauge stays full after he has taken that reward.
        int lastPrize = Road.getRankPointRewardData(Road.getLastTierIndex())?.rankPoint ?? 0;
        bool isWaiting = last < int.Min(passed.rankPoint, lastPrize);
        bool isFull = isWaiting || last >= lastPrize;
        Fill(isFull || next == null ? 1 : (rankPoint - passed.rankPoint) / (float)(next.rankPoint - passed.rankPoint));
        btnEffectObj.Show(isWaiting);
    }

    /// <summary>Lets the gauge rise to the new progress. <paramref name="time"/> is in seconds.</summary>
    /// <param name="step">Returns the seconds since the last frame. It returns more if the animation should run faster.</param>
    public IEnumerator ToastAsync(float time, Func<float> step)
    {
        for (float tick = 0; ; tick += step())
        {
            Fill(time > 0 ? float.Lerp(befPercent, curPercent, float.Clamp(tick / time, 0, 1)) : curPercent);
            if (tick >= time)
                break;
            if (rankPointRewardGauge is { value: 1 })
                Settle();
            yield return null;
        }
        Fill(curPercent);
        Settle();
        if (befPercent < 1)
            AudioManager.PlaySFXEtc(EnumSoundData.rank_point_reward_gauge_full);
    }

    protected override void HookCreated()
    {
        gradePoint.Write("");
    }

    private void Settle()
    {
        point = 0;
        CountRankPoint(MainSystem.userData.matchPoint, false);
    }

    private void Fill(float share) => rankPointRewardGauge.OrNone()?.value = share;
}
