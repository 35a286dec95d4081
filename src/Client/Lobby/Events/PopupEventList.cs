/*
 * Fills a popup with rows for ongoing events and active attendance calendars that the event table
 * marks for display. Refresh reuses existing rows through GetItem, hides the surplus, and then
 * takes the display order from the comparison in PopupEventListSlot. The rows stay in itemList in
 * order of creation, so an index there doesn't tell the place on screen.
 */
using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupEventList() : PopupShell("ui/Event/PopupEventList");

/// <summary>Lists the current events: bonuses for a limited time, and attendance calendars.</summary>
public sealed class PopupEventList : GUIWindowBase
{
    public ScrollView? listScroll;
    public Grid? listGrid;
    public PopupEventListSlot? template;

    /// <summary>Shown when the list is empty.</summary>
    public SceneObject? empty;

    private readonly List<PopupEventListSlot> itemList = [];

    public void Refresh()
    {
        UserData user = MainSystem.userData;
        int count = 0;
        // Attendance types are left out here because the calendars are added below from their own
        // data.
        foreach (UserData.Event own in user.GetEventList())
            if (!PopupEventListSlot.IsAttendance(own.event_type) && own.IsOngoing())
                Add(own, null);
        if (user.attendance is { } daily && daily.IsActive())
            Add(
                new()
                {
                    event_type = (UserData.EventEnum)daily.attendanceType,
                    event_value = daily.attendanceId,
                    end_time = long.MaxValue,
                },
                daily
            );
        if (user.eventAttendance is { } special && special.IsActive())
            Add(
                new()
                {
                    event_type = (UserData.EventEnum)special.attendanceType,
                    event_value = special.attendanceId,
                    end_time = special.expireTime,
                },
                special
            );
        // This has to precede the sort, which puts inactive rows last. With five rows from an
        // earlier call and a count of 3, rows 3 and 4 are hidden.
        for (int i = count; i < itemList.Count; i++)
            itemList[i].Obj.SetActive(false);
        List<PopupEventListSlot> sorted = [.. itemList.Order()];
        for (int i = 0; i < sorted.Count; i++)
            sorted[i].Transform.Order = i;
        empty.Show(count == 0);
        listGrid.OrNone()?.Reposition();
        listScroll.OrNone()?.ResetPosition();

        void Add(UserData.Event shown, Attendance? attendance)
        {
            // The count grows only when a row is used, so the notice for an empty list also
            // appears if no current event has SHOW_UI 1.
            if (DB_OutGame.Instance.FindTEventData((int)shown.event_type) is { SHOW_UI: 1 } row)
                GetItem(count++).Refresh(shown, row, attendance);
        }
    }

    /// <summary>
    /// The index may be at most itemList.Count, in which case a new row is copied from the
    /// template.
    /// </summary>
    public PopupEventListSlot GetItem(int index)
    {
        if (index == itemList.Count)
            itemList.Add(UiTree.Add(listGrid!.Transform, template!.Obj).Get<PopupEventListSlot>()!);
        itemList[index].Obj.SetActive(true);
        return itemList[index];
    }

    public override void onCreate()
    {
        base.onCreate();
        template.Show(false);
    }
}
