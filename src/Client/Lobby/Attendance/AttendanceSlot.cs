using Gantry;
using K.HTTP;
using K.Logic;
using K.Utils;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>One day of a calendar of gifts.</summary>
public sealed class AttendanceSlot : Component
{
    public UILabel? dayLabel, amountLabel;
    public UISprite? icon;

    /// <summary>The stamp on a day whose gift was taken, and what makes a special day stand out.</summary>
    public SceneObject? done, special;

    public void SetData(AttendanceRewardList day, int rewardDay)
    {
        CommonProperty? look = CommonReward.FindCommonProperty((REWARD_TYPE)day.rewardType, day.rewardValue);
        Pictures.Show(icon, look?.ATLAS, look?.IMAGE);
        Pictures.Write(dayLabel, StringTable.GetFormat("ATTENDANCE_DAY", day.attendanceDay));
        Pictures.Write(amountLabel, day.rewardCount > 1 ? day.rewardCount.ToCommaString() : "");
        special.OrNone()?.SetActive(day.rewardEffectUse != 0);
        done.OrNone()?.SetActive(day.attendanceDay <= rewardDay);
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
