/*
 * Shows one event or attendance calendar as a reusable row of the event list. Refresh stores the
 * data, fills the labels, and starts a countdown if the entry has an end to show. For calendars it
 * also shows the open button and passes the current calendar to its badge. The list sorts its rows
 * with CompareTo, which reads the stored data and whether the row is active, so both must be up to
 * date before sorting.
 */
using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>An event or an attendance calendar in the list.</summary>
public class PopupEventListSlot : Component, IComparable<PopupEventListSlot>
{
    public UISprite? iconSprite;
    public Table? infoTable;
    public Table? leftTable;
    public UILabel? titleLabel;
    public UILabel? descLabel;
    public UILabel? timeLabel;

    /// <summary>Shows how much time is left.</summary>
    public SceneObject? timeToggle;

    /// <summary>Opens the attendance calendar.</summary>
    public SceneObject? openToggle;

    public UIBadgeBtnLobbyAttendance? openBadge;

    /// <summary>
    /// The defaults for this field and the next aren't null, so CompareTo can read them even before
    /// the first Refresh.
    /// </summary>
    private UserData.Event shown = new();
    private TEventProperty row = new();
    /// <summary>
    /// Tells mainly which calendar the row stands for, by its type; Calendar then takes the current
    /// object from the user data and returns this one only if there is none.
    /// </summary>
    private Attendance? attendance;
    private Routine? countdown;

    /// <summary>The current state of the calendar. The player may have taken today's reward since the list was opened.</summary>
    private Attendance? Calendar =>
        attendance switch
        {
            null => null,
            EventAttendance => MainSystem.userData.eventAttendance ?? attendance,
            _ => MainSystem.userData.attendance ?? attendance,
        };

    public static bool IsAttendance(UserData.EventEnum type) =>
        type
            is UserData.EventEnum.ATTENDANCE_28
                or UserData.EventEnum.ATTENDANCE_NEW
                or UserData.EventEnum.ATTENDANCE_RETURN
                or UserData.EventEnum.ATTENDANCE_EVENT;

    public void Refresh(UserData.Event shown, TEventProperty row, Attendance? attendance)
    {
        // The row may still be counting down for its previous event. Without this, two routines
        // would write to the same label.
        EndRoutine(countdown);
        this.shown = shown;
        this.row = row;
        this.attendance = attendance;
        if (iconSprite.IsAlive())
        {
            iconSprite.atlas = MainSystem.AtlasManager.GetAtlas(row.ATLAS);
            iconSprite.spriteName = row.ICON;
        }
        titleLabel.Say(row.EVENT_NAME);
        descLabel.Say(row.EVENT_DESC, shown.GetDisplayValue());
        // Of the attendance types, only ATTENDANCE_EVENT shows its end; all other events do.
        bool hasEnd = shown.event_type is UserData.EventEnum.ATTENDANCE_EVENT || !IsAttendance(shown.event_type);
        timeToggle.Show(hasEnd);
        if (hasEnd)
            countdown = RunPatiently(UpdateTimeAsync(shown.end_time));
        infoTable.OrNone()?.Reposition();
        openToggle.Show(IsAttendance(shown.event_type));
        ShowGift();
        leftTable.OrNone()?.Reposition();
    }

    /// <summary>Visible rows come first. They are sorted by `SORT`, and then by the end of the event.</summary>
    public int CompareTo(PopupEventListSlot? other) =>
        other == null
            ? -1
            : (!Obj.OwnActive, row.SORT, shown.end_time).CompareTo((!other.Obj.OwnActive, other.row.SORT, other.shown.end_time));

    [TrellisEventHandler]
    public void OnOpenClick()
    {
        if (Calendar is { } calendar)
            Notice_PopupAttendance.Open(calendar, ShowGift);
    }

    /// <summary>
    /// Runs on each Refresh and is also handed to the attendance popup as a callback. It reads
    /// Calendar anew each time, so the badge gets the current state.
    /// </summary>
    private void ShowGift()
    {
        if (!openBadge.IsAlive() || Calendar is not { } calendar)
            return;
        openBadge.Calendar = calendar;
        openBadge.onVisible();
    }

    /// <summary>
    /// Checks the clock each frame but writes the label only when the remaining time changes. With
    /// an end of 1000 and a clock at 997, it writes for 3, 2, 1 and 0, and then stops.
    /// </summary>
    private IEnumerator UpdateTimeAsync(long endTime)
    {
        long shownTime = -1;
        while (true)
        {
            long left = endTime - KServerTime.GetTime();
            if (left != shownTime)
                timeLabel.Write(TimeUtil.GetTimeAgoString(left));
            shownTime = left;
            // The check comes after the write, so that the label still gets its text for zero.
            if (left <= 0)
                yield break;
            yield return null;
        }
    }
}
