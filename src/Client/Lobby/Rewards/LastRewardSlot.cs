using System.Collections;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Kinds of points that the lobby shows after a battle. WinReward are victories.</summary>
public enum LastRewardType
{
    None,
    RankPoint,
    LumenPass,
    WinReward,
    HrMastery,
}

/// <summary>
/// Shows one kind of points from the last battle. They fly to their place in the lobby. Then their sum appears there, and moves up or down.
/// </summary>
public sealed class LastRewardSlot : Component
{
    private const float Hurry = 5;

    public LastRewardType rewardType;
    public SceneObject? pointPrefab;
    public SceneObject? effectPrefab;
    public UILabel? pointLabel;

    /// <summary>Seconds before the first point flies.</summary>
    public float waitTime;

    /// <summary>Seconds between two points.</summary>
    public float durationTime;

    /// <summary>Seconds that each point flies.</summary>
    public float flyTime = 1;

    /// <summary>Seconds between the last point and the sum.</summary>
    public float toastDelayTime;

    /// <summary>Seconds that the sum moves.</summary>
    public float toastTime = 1;

    /// <summary>Share of the way that a point has flown, by the share of <see cref="flyTime"/> that has passed.</summary>
    public KeyCurve? flyCurve;

    /// <summary>Share of <see cref="toastY"/> that the sum has moved, by the share of <see cref="toastTime"/> that has passed.</summary>
    public KeyCurve? toastYCurve;

    /// <summary>Distance that the sum moves up. Negative = down.</summary>
    public float toastY;

    /// <summary>
    /// Picture of the flying points if they are mastery points. It shows the grade that the Herald had before the battle.
    /// </summary>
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

    /// <summary>Sets the number of points. The slot is hidden if there are none.</summary>
    public void SetData(int gained, Transform? to, ClipPlayer? whenLanded)
    {
        (value, dest, arriveAni) = (gained, to.OrNone(), whenLanded);
        arriveAni.RewindAnimation();
        Obj.SetActive(gained > 0);
    }

    /// <summary>
    /// Until the points arrive, <paramref name="slot"/> shows the victories for the current box as they were before the battle.
    /// </summary>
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

    /// <returns>false if there is nothing to show.</returns>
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
            {
                float share = time / toastTime;
                float height = toastY * (toastYCurve?.At(share) ?? share);
                pointLabel.Transform.Position = dest.Position + new Vec3(0, height, 0);
            }
            pointLabel.text = StringTable.GetNumber("+0", value);
            yield return null;
        }
        pointLabel.text = "";
    }
}
