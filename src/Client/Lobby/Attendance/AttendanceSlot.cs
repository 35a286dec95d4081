using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>One day of a calendar of gifts.</summary>
public sealed class AttendanceSlot : Component
{
    public UILabel? dayLabel;
    public UILabel? amountLabel;
    public RewardPicture? picture;

    /// <summary>The stamp on a day whose gift was taken, and what makes a special day stand out.</summary>
    public SceneObject? done;
    public SceneObject? special;

    private AttendanceRewardList? shown;

    public void SetData(AttendanceRewardList day, int rewardDay)
    {
        shown = day;
        picture.OrNone()?.Show((REWARD_TYPE)day.rewardType, day.rewardValue, day.rewardCount);
        dayLabel.Say("ATTENDANCE_DAY", day.attendanceDay);
        amountLabel.Write(day.rewardCount > 1 ? day.rewardCount.ToCommaString() : "");
        special.Show(day.rewardEffectUse != 0);
        done.Show(day.attendanceDay <= rewardDay);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (shown != null)
            PopupRewardTooltip.Open(Transform, (REWARD_TYPE)shown.rewardType, shown.rewardValue);
    }

    public void PlayComplete()
    {
        if (!done.IsAlive())
            return;
        done.SetActive(true);
        Motion.Jump(done, 1.8f);
        AudioManager.PlaySFXEtc(EnumSoundData.reward_stamp);
    }
}
