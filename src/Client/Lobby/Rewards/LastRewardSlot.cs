using System.Collections;
using K.Utils;

namespace RuneClash.Lobby;

public enum LastRewardType
{
    None,
    RankPoint,
    LumenPass,
    WinReward,
    HrMastery,
}

/// <summary>One kind of gain: its points fly one after the other, then the sum rises from where they landed.</summary>
public sealed class LastRewardSlot : Component
{
    private const float Hurry = 5;

    public LastRewardType rewardType;
    public SceneObject? pointPrefab;
    public SceneObject? effectPrefab;
    public UILabel? pointLabel;

    /// <summary>Seconds before the first point, between two of them, in the air, until the sum shows and while it rises.</summary>
    public float waitTime;
    public float durationTime;
    public float flyTime = 1;
    public float toastDelayTime;
    public float toastTime = 1;

    /// <summary>How far a point has come, and the sum has risen, by the share of the time.</summary>
    public KeyCurve? flyCurve;
    public KeyCurve? toastYCurve;

    public float toastY;

    /// <summary>Shows how well the player knew his Herald before the battle.</summary>
    public UISprite? iconSprite;

    private readonly List<SceneObject> effectList = [];
    private int value;
    private Transform? dest;
    private ClipPlayer? arriveAni;
    private UIBoosterSlot? winRewardSlot;
    private UIRankPointRewardGauge? rankPointGauge;
    private float timeScale = 1;

    private float Step => Clock.Delta * timeScale;

    public void Init()
    {
        timeScale = 1;
        pointPrefab.Show(false);
        pointLabel.Write("");
        effectPrefab.Show(false);
        Obj.SetActive(false);
        (winRewardSlot, rankPointGauge) = (null, null);
    }

    /// <summary>Seen only when there is something.</summary>
    public void SetData(int gained, Transform? to, ClipPlayer? whenLanded)
    {
        (value, dest, arriveAni) = (gained, to.OrNone(), whenLanded);
        arriveAni.RewindAnimation();
        Obj.SetActive(gained > 0);
    }

    /// <summary>The boxes show how things were, until the points arrive.</summary>
    public void SetWinRewardData(UIBoosterSlot? slot)
    {
        winRewardSlot = slot.OrNone();
        if (value > 0)
            winRewardSlot?.UIRefresh_Gauge(MainSystem.userData.PvpInfo_Bef?.rewardWins ?? 0);
    }

    public void SetRankPointData(UIRankPointRewardGauge? gauge, float befPercent, float curPercent, bool isLevelUP)
    {
        rankPointGauge = value > 0 ? gauge.OrNone() : null;
        rankPointGauge?.setData(value, befPercent, curPercent, isLevelUP);
        rankPointGauge?.init();
    }

    public void SetHrMasteryData()
    {
        if (MainSystem.HrMasteryManager_.GetPrevHr() is { } before && HrMasteryManager.GetCurGradeData(before.masteryPoint) is { } grade)
            Pictures.Show(iconSprite, grade.ATLAS, grade.ICON);
    }

    /// <returns>false: nothing flies.</returns>
    public bool Play(Action onEnd)
    {
        if (value < 1 || !pointPrefab.IsAlive() || dest == null)
            return false;
        RunRoutine(PlayAsync(onEnd));
        return true;
    }

    public void SpeedUp() => timeScale = Hurry;

    protected override void HookDisabled()
    {
        effectList.ForEach(static effect => Engine.Destroy(effect));
        effectList.Clear();
    }

    private IEnumerator PlayAsync(Action onEnd)
    {
        Routine? last = null;
        for (int i = 0; i < (rewardType == LastRewardType.RankPoint ? 1 : value); i++)
            last = RunRoutine(FlyAsync(waitTime + durationTime * i));
        yield return last;
        yield return Pause(toastDelayTime);
        Routine? gauge = rankPointGauge == null ? null : RunRoutine(rankPointGauge.ToastAsync(toastTime, () => Step));
        yield return Rise();
        if (gauge != null)
            yield return gauge;
        onEnd();
    }

    private IEnumerator Pause(float seconds)
    {
        for (float time = 0; time < seconds; time += Step)
            yield return null;
    }

    private IEnumerator FlyAsync(float delay)
    {
        yield return Pause(delay);
        SceneObject point = UiTree.Add(Transform, pointPrefab!);
        point.SetActive(true);
        Vec3 start = point.Transform.Position;
        for (float time = 0; time < flyTime; time += Step)
        {
            if (dest.IsAlive())
                point.Transform.Position = Vec3.Lerp(start, dest.Position, flyCurve?.At(time / flyTime) ?? time / flyTime);
            yield return null;
        }
        Engine.Destroy(point);
        if (effectPrefab.IsAlive() && dest.IsAlive())
        {
            SceneObject effect = UiTree.Add(Transform, effectPrefab);
            effect.Transform.Position = dest.Position;
            effect.SetActive(true);
            effectList.Add(effect);
        }
        arriveAni.PlayAnimation();
        AudioManager.PlaySFXEtc(EnumSoundData.point_reward_get);
        winRewardSlot?.LastRewardSlotRoutine();
    }

    private IEnumerator Rise()
    {
        if (!pointLabel.IsAlive())
            yield break;
        for (float time = 0; time < toastTime; time += Step)
        {
            if (dest.IsAlive())
                pointLabel.Transform.Position =
                    dest.Position + new Vec3(0, toastY * (toastYCurve?.At(time / toastTime) ?? time / toastTime), 0);
            pointLabel.text = StringTable.GetNumber("+0", value);
            yield return null;
        }
        pointLabel.text = "";
    }
}
