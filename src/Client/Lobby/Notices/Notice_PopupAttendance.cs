using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Today's gift for coming.</summary>
public sealed class Notice_PopupAttendance : NoticeBase
{
    private readonly enumNoticePriority priority = InTurn(enumNoticePriority.Popup_Attendance);

    public override enumNoticePriority GetPriority() => priority;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_Attendance;

    /// <summary>Calendars greet who signs in. To who comes from a battle its box was promised, and that opens first.</summary>
    internal static enumNoticePriority InTurn(enumNoticePriority greeting) =>
        GameConfigForGantry.isFristLoginMainUI ? greeting : enumNoticePriority.Popup_LateAttendance;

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
    private readonly enumNoticePriority priority = Notice_PopupAttendance.InTurn(enumNoticePriority.Popup_AttendanceGrand);

    public override enumNoticePriority GetPriority() => priority;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_AttendanceGrand;

    public override void Begin() => Notice_PopupAttendance.Open(MainSystem.userData.eventAttendance, () => SetComplete(true));
}
