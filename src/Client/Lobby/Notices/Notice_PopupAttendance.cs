using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Today's gift for coming.</summary>
public sealed class Notice_PopupAttendance : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_Attendance;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_Attendance;

    /// <summary>The calendar that belongs to it.</summary>
    public static void Open(Attendance? calendar, System.Action? end)
    {
        if (calendar is { attendanceType: (int)UserData.EventEnum.ATTENDANCE_28 })
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupAttendance>(window => window.GetUI<PopupAttendance>()?.OnShow(calendar, end));
        else
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupAttendanceGrand>(window => window.GetUI<PopupAttendanceGrand>()?.OnShow(calendar, end));
    }

    public override void Begin() => Open(MainSystem.userData.attendance, () => SetComplete(true));
}

/// <summary>The same of a second calendar, for newcomers and for special weeks.</summary>
public sealed class Notice_PopupAttendanceGrand : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_AttendanceGrand;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_AttendanceGrand;

    public override void Begin() => Notice_PopupAttendance.Open(MainSystem.userData.eventAttendance, () => SetComplete(true));
}
