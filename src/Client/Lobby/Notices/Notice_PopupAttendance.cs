using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Shows today's reward of the attendance calendar.</summary>
public sealed class Notice_PopupAttendance : NoticeBase
{
    private readonly enumNoticePriority priority = InTurn(enumNoticePriority.Popup_Attendance);

    public override enumNoticePriority GetPriority() => priority;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_Attendance;

    /// <summary>
    /// Priority of a notice about an attendance calendar. After a sign-in it is <paramref name="greeting"/>. Otherwise the notice comes
    /// later, because a box that the player has won in a battle opens first.
    /// </summary>
    internal static enumNoticePriority InTurn(enumNoticePriority greeting) =>
        GameConfigForGantry.isFristLoginMainUI ? greeting : enumNoticePriority.Popup_LateAttendance;

    /// <summary>Opens the window for this type of calendar.</summary>
    public static void Open(Attendance? calendar, System.Action? end)
    {
        if (calendar is { attendanceType: (int)UserData.EventEnum.ATTENDANCE_28 })
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupAttendance>(window => window.GetUI<PopupAttendance>()?.OnShow(calendar, end));
        else
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupAttendanceGrand>(window => window.GetUI<PopupAttendanceGrand>()?.OnShow(calendar, end));
    }

    public override void Begin() => Open(MainSystem.userData.attendance, () => SetComplete(true));
}

/// <summary>
/// Shows today's reward of the second attendance calendar, which a player has while he is new, after a long absence, or during an event.
/// </summary>
public sealed class Notice_PopupAttendanceGrand : NoticeBase
{
    private readonly enumNoticePriority priority = Notice_PopupAttendance.InTurn(enumNoticePriority.Popup_AttendanceGrand);

    public override enumNoticePriority GetPriority() => priority;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_AttendanceGrand;

    public override void Begin() => Notice_PopupAttendance.Open(MainSystem.userData.eventAttendance, () => SetComplete(true));
}
