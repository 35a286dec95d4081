using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>One day in an attendance calendar, with its reward.</summary>
public sealed class AttendanceSlot : Component
{
    public UILabel? dayLabel;
    public UILabel? amountLabel;
    public RewardPicture? picture;

    /// <summary>The stamp on a day whose reward the player has received.</summary>
    public SceneObject? done;

    /// <summary>Highlights a day with a special reward.</summary>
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
