/*
 * Holds the server's temporary events and the state of the login rewards, both replaced by data
 * from replies. An event list marked as changed is converted into local records, and listeners are
 * told once it is complete. Whether an event is running isn't stored but worked out from the
 * server clock at each query, so an event can begin or end without a new list. The attendance
 * fields are set together from one reply.
 */
using System.Globalization;
using K.HTTP;

namespace RuneClash.Accounts;

// Temporary events of the server, and rewards for daily logins.
public sealed partial class UserData
{
    public enum EventEnum
    {
        NONE = 0,
        LOGIN = 100,
        ATTENDANCE_28 = 101,
        ATTENDANCE_NEW = 201,
        ATTENDANCE_RETURN = 301,
        ATTENDANCE_EVENT = 401,
        SPARK_BONUS_RATE_GAMEEND = 500,
        SPARK_BONUS_RATE_QUEST = 501,
        SPARK_LIMIT_BONUS = 502,
    }

    public sealed class Event
    {
        public int id;
        public EventEnum event_type;
        public int event_value;
        public long start_time;
        public long end_time;

        /// <summary>
        /// The start belongs to the period and the end doesn't: with start 100 and end 200, the
        /// event runs from 100 to 199. Both must be in the unit of KServerTime.GetTime().
        /// </summary>
        public bool IsOngoing() => start_time <= KServerTime.GetTime() && KServerTime.GetTime() < end_time;

        /// <summary>
        /// The number in the texts about the event. With `DISPLAY_TYPE` 1, the value is a bonus in percent and is shown as a factor: 100
        /// becomes 2.
        /// </summary>
        public int GetDisplayValue() =>
            DB_OutGame.Instance.FindTEventData((int)event_type)?.DISPLAY_TYPE switch
            {
                null or 0 => 0,
                1 => event_value / 100 + 1,
                _ => event_value,
            };

        /// <summary>
        /// The invariant culture keeps the numbers in the same format whatever the language of the
        /// computer.
        /// </summary>
        public override string ToString() =>
            string.Format(
                CultureInfo.InvariantCulture,
                "[Event] id: {0}, event_type: {1}, event_value: {2}, start_time: {3}, end_time: {4}",
                id,
                event_type,
                event_value,
                start_time,
                end_time
            );
    }

    public List<Event> eventList = [];
    public Attendance? attendance;
    public EventAttendance? eventAttendance;
    public AttendanceRewardList[]? attendanceRewardList;
    public AttendanceRewardList[]? eventAttendanceRewardList;
    /// <summary>
    /// The server time given in the reply that last set the attendance data. It doesn't advance by
    /// itself.
    /// </summary>
    public long m_attendanceDayTime;

    public void ClearEventList() => eventList.Clear();

    public void SetEventList(bool isChanged, K.HTTP.Event[]? dataList)
    {
        // Without a change, the dataList argument is ignored, the old events stay and listeners
        // aren't told. With a change, a null list leaves no events.
        if (!isChanged)
            return;
        // The list object is emptied and refilled, not replaced, so anyone holding the result of
        // GetEventList sees the new events.
        eventList.Clear();
        foreach (K.HTTP.Event data in dataList ?? [])
        {
            if (data == null)
                continue;
            // The cast doesn't check the number, so an event of a type missing from EventEnum is
            // stored too, with its bare number as the type.
            eventList.Add(
                new Event
                {
                    id = data.sn,
                    event_type = (EventEnum)data.eventType,
                    event_value = data.eventValue,
                    start_time = data.startTimestamp,
                    end_time = data.endTimestamp,
                }
            );
        }
        // Must come after the loop, so that listeners who read the list find it complete.
        AddEventListToNotifier();
    }

    /// <summary>Tells listeners that the list of events or the server time has changed.</summary>
    public void AddEventListToNotifier() => News.TellEvents();

    public List<Event> GetEventList() => eventList;

    /// <summary>
    /// Returns the first match in the server's order, or null. Without isIncludeInactive, events of
    /// this type that aren't running are passed over, and a later one can be found.
    /// </summary>
    public Event? FindEvent(EventEnum type, bool isIncludeInactive) =>
        eventList.Find(own => own.event_type == type && (isIncludeInactive || own.IsOngoing()));

    public bool IsNewAttendance() => attendance is { canReceive: true } || eventAttendance is { canReceive: true };

    public List<Attendance> GetAttendanceActiveList()
    {
        List<Attendance> active = [];
        if (attendance != null)
            active.Add(attendance);
        // Here the moment of expiry still counts as active, unlike the end time in IsOngoing.
        if (eventAttendance != null && KServerTime.GetTime() <= eventAttendance.expireTime)
            active.Add(eventAttendance);
        return active;
    }

    public static string GetAttendanceIcon(EventEnum type) =>
        type switch
        {
            EventEnum.ATTENDANCE_28 => "Icon_attendance1",
            EventEnum.ATTENDANCE_NEW => "Icon_attendance2",
            EventEnum.ATTENDANCE_EVENT => "Icon_attendance3",
            EventEnum.ATTENDANCE_RETURN => "Icon_attendance4",
            _ => "",
        };

    public void Parse_ResponseAttendanceRefresh(AttendanceRefreshResponse response) =>
        SetAttendance(
            response._now,
            response.attendance,
            response.eventAttendance,
            response.attendanceRewardList,
            response.eventAttendanceRewardList
        );

    /// <summary>
    /// Overwrites all five fields, so a null argument clears what an earlier reply had set.
    /// </summary>
    private void SetAttendance(
        long now,
        Attendance? daily,
        EventAttendance? special,
        AttendanceRewardList[]? dailyRewards,
        AttendanceRewardList[]? specialRewards
    )
    {
        m_attendanceDayTime = now;
        attendance = daily;
        eventAttendance = special;
        attendanceRewardList = dailyRewards;
        eventAttendanceRewardList = specialRewards;
    }
}
