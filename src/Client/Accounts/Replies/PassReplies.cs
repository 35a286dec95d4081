/*
 * Decides whether attendance rewards are active, and stores replies about quests, the pass and
 * attendance. `IsActive` combines the attendance record with the reward lists in the player's
 * data, so it depends on both. The pass replies hand their record to `SetLumenPass`, except for
 * the purchase of points, which stores items.
 */
namespace K.HTTP;

public partial class Attendance
{
    public virtual bool IsActive() => IsWith(MainSystem.userData.attendanceRewardList);

    /// <summary>
    /// A null or empty reward list makes the attendance inactive, whatever its type is.
    /// </summary>
    protected bool IsWith(AttendanceRewardList[]? rewards) => attendanceType != (int)UserData.EventEnum.NONE && rewards is { Length: > 0 };
}

public partial class EventAttendance
{
    /// <summary>
    /// The last moment is included: with an `expireTime` of 100 the event is active at 100 and no
    /// longer at 101.
    /// </summary>
    public override bool IsActive() => expireTime >= KServerTime.GetTime() && IsWith(MainSystem.userData.eventAttendanceRewardList);
}

public partial class QuestRefreshResponse
{
    public override void process(string serverResponse)
    {
        Player.Parse_ResponseChargedItem(chargedItems, _now, false);
        Player.Parse_ResponseQuest(quests, _now, false);
        Player.SetEventList(eventChanged, eventList);
    }
}

public partial class QuestResetResponse
{
    public override void process(string serverResponse)
    {
        Player.Parse_ResponseChargedItem(chargedItems, _now, false);
        // A missing quest is passed on as null, not as an array that contains null.
        Player.Parse_ResponseQuest(quest == null ? null : [quest], _now, false);
        Player.Parse_LumenPassResets(lumenPassResets, _now);
    }
}

public partial class LumenPassSeasonRefreshResponse
{
    /// <summary>
    /// Set by `process`, so `IsSeasonChanged` returns false until the reply has been processed.
    /// </summary>
    private bool isSeasonChanged;

    public bool IsSeasonChanged() => isSeasonChanged;

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        // The two zeros take the place of the spark bonus rate and daily maximum, which
        // `BaseEndResponse` passes from its reply. Of the pass replies here, this one keeps the
        // result.
        isSeasonChanged = Player.SetLumenPass(lumenPass, 0, 0, _now);
        Player.Parse_ResponseItemWithReturn(items, true);
        Player.Parse_ResponseQuest(quests, _now, false);
    }
}

public partial class LumenPassBuyPassResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.SetLumenPass(lumenPass, 0, 0, _now);
        Player.Parse_ResponseItemWithReturn(items, true);
        CountLogins();
    }
}

public partial class LumenPassBuyPointResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponseItemWithReturn(items, true);
        CountLogins();
    }
}

public partial class LumenPassRewardResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.SetLumenPass(lumenPass, 0, 0, _now);
    }
}

public partial class LumenPassRewardAllResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.SetLumenPass(lumenPass, 0, 0, _now);
    }
}

public partial class AttendanceRewardGetResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.attendance = attendance;
    }
}

public partial class EventAttendanceRewardGetResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.eventAttendance = eventAttendance;
    }
}

public partial class AttendanceRefreshResponse
{
    public override void process(string serverResponse)
    {
        // The user type and its day count are stored before the whole reply is handed on, so code
        // that reads them from the player's data there sees the new values.
        Player.userType = userType;
        Player.userTypeDayCount = userTypeDayCount;
        Player.Parse_ResponseAttendanceRefresh(this);
    }
}
