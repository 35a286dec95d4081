using System.Collections;
using K.HTTP;
using K.Shop;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupAttendanceGrand() : PopupShell("ui/popup/PopupAttendanceGrand7");

public sealed class GUIWindow_PopupAttendance() : PopupShell("ui/popup/PopupAttendance28");

/// <summary>
/// Base of the attendance calendars, which give at most one reward per day. The window requests today's reward from the server when it
/// opens. The day is stamped after the player has seen the reward.
/// </summary>
public abstract class AttendanceBoard : GUIWindowBase
{
    /// <summary>Seconds before the slot of today jumps, so that the player can look at the calendar first.</summary>
    private const float LookTime = 0.4f;

    /// <summary>Seconds between the jump and the window that shows the reward.</summary>
    private const float JumpTime = 0.35f;

    public UILabel? _titleLabel;
    public UILabel? _descLabel;

    /// <summary>The hidden template of the days.</summary>
    public AttendanceSlot? daySlotPrefab;

    public Grid? _dayGrid;

    protected readonly List<AttendanceSlot> slots = [];

    private readonly UnseenGift gift = new();
    private bool isOpen;

    protected Attendance? shown { get; private set; }

    protected abstract AttendanceRewardList[] Days { get; }

    /// <summary>
    /// Days on which the player can still get a reward. An event calendar ends at `expireTime`, so a player who started late may not get
    /// all rewards. Calendars without an `expireTime` have no end.
    /// </summary>
    private int DaysLeft
    {
        get
        {
            if (shown is not EventAttendance { expireTime: > 0 } calendar)
                return int.MaxValue;
            int today = calendar.canReceive ? 1 : 0;
            long secondsAfterToday = Math.Max(0, calendar.expireTime - ShopManager.NextDay);
            int furtherDays = (int)((secondsAfterToday + TimeUtil.TIME_DAY - 1) / TimeUtil.TIME_DAY);
            return today + furtherDays;
        }
    }

    public void OnShow(Attendance? data, Action? closeFunc)
    {
        shown = data;
        isOpen = true;
        _closeFunc = closeFunc;
        if (data == null)
        {
            CloseWindow(true);
            return;
        }
        Refresh(data);
        if (data.canReceive)
            Ask();
    }

    public override void onCreate()
    {
        base.onCreate();
        daySlotPrefab.Show(false);
    }

    /// <summary>
    /// Lets the lobby show the reward later if the window closes before the player has seen it, for example because a battle begins.
    /// </summary>
    public override void onClose()
    {
        isOpen = false;
        gift.LeaveToLobby();
        base.onClose();
    }

    /// <summary>The player can't close the window before it has shown the reward that the server has given.</summary>
    public override bool onBack() => !gift.IsWaiting && base.onBack();

    protected abstract void Ask();

    protected virtual void ShowLast(AttendanceRewardList day) { }

    protected virtual AttendanceSlot MakeSlot(int index) => UiTree.Add(_dayGrid!.Transform, daySlotPrefab!.Obj).Get<AttendanceSlot>()!;

    protected void Take(RewardResponse reply, Attendance? after)
    {
        AttendanceRewardList[] days = Days;
        if (after != null && after.attendanceId == shown?.attendanceId)
            shown = after;
        MainSystem.LogManager.AttendanceReward(reply, shown);
        int today = Math.Max(0, (shown?.rewardDay ?? 0) - 1);
        if (today < days.Length)
        {
            AttendanceRewardList day = days[today];
            gift.Keep(seen =>
                Gifts.Show(reply, (REWARD_TYPE)day.rewardType, day.rewardValue, seen, new("TXT_POPUP_CUSTOM_ITEMLIST_ATTENDACEN_DESC"))
            );
            if (isOpen)
                RunPatiently(HandOver(slots[today], days));
            else
                gift.LeaveToLobby();
        }
        MainSystem.userData.RefreshMainUIBadge();
    }

    /// <summary>Lets the slot of today jump, then shows the reward. The day is stamped after the player has seen the reward.</summary>
    private IEnumerator HandOver(AttendanceSlot slot, AttendanceRewardList[] days)
    {
        yield return Wait.Seconds(LookTime);
        Motion.Jump(slot.Obj, 1.3f);
        yield return Wait.Seconds(JumpTime);
        TellRest(days);
        gift.Show(slot.PlayComplete);
    }

    private void Refresh(Attendance data)
    {
        AttendanceRewardList[] days = Days;
        if (DB_OutGame.Instance.FindTEventData(data.attendanceType) is { } row)
            _titleLabel.Say(row.EVENT_NAME);
        for (int i = 0; i < days.Length; i++)
        {
            if (i == slots.Count)
                slots.Add(MakeSlot(i));
            slots[i].Obj.SetActive(true);
            slots[i].SetData(days[i], data.rewardDay);
        }
        for (int i = days.Length; i < slots.Count; i++)
            slots[i].Obj.SetActive(false);
        _dayGrid.OrNone()?.Reposition();
        TellRest(days);
        if (days.Length > 0)
            ShowLast(days[^1]);
    }

    /// <summary>
    /// Writes how many rewards the player can still get, or that the calendar begins tomorrow. The text is empty if no reward is left.
    /// </summary>
    private void TellRest(AttendanceRewardList[] days)
    {
        int left = Math.Min(days.Length - (shown?.rewardDay ?? 0), DaysLeft);
        _descLabel.Write(
            left <= 0 ? ""
            : shown is { rewardDay: 0, canReceive: false } ? StringTable.Get("ATTENDANCE_BEGINS_TOMORROW")
            : StringTable.GetFormat("ATTENDANCE_LAST_REWARD_REMAIN", left)
        );
    }
}

/// <summary>A calendar of 28 days.</summary>
public sealed class PopupAttendance : AttendanceBoard
{
    /// <summary>Shows the reward of the last day beside the calendar from the first day on.</summary>
    public ModeRewardSlotBase? bigSlot;

    public UILabel? _bigSlotTitleLabel;

    protected override AttendanceRewardList[] Days => MainSystem.userData.attendanceRewardList ?? [];

    protected override void Ask() =>
        Server.Ask<AttendanceRewardGetResponse>(new AttendanceRewardGetRequest(), reply => Take(reply, reply.attendance), Server.Stay);

    protected override void ShowLast(AttendanceRewardList day)
    {
        _bigSlotTitleLabel.Say("TXT_POPUP_ATTENDANCE_BIG_SLOT", day.attendanceDay);
        bigSlot.OrNone()?.SetInfo((REWARD_TYPE)day.rewardType, day.rewardValue, day.rewardCount);
    }
}

/// <summary>
/// A calendar of seven days with a special reward at the end. New and returning players get it, and some events have one.
/// </summary>
public sealed class PopupAttendanceGrand : AttendanceBoard
{
    private const int LastDay = 6;

    /// <summary>The slot of the last day. All other slots are copies of `daySlotPrefab`.</summary>
    public AttendanceSlot? specialDay;

    private bool IsEvent => shown is EventAttendance;

    protected override AttendanceRewardList[] Days =>
        (IsEvent ? MainSystem.userData.eventAttendanceRewardList : MainSystem.userData.attendanceRewardList) ?? [];

    protected override AttendanceSlot MakeSlot(int index) => index == LastDay && specialDay.IsAlive() ? specialDay : base.MakeSlot(index);

    protected override void Ask()
    {
        if (IsEvent)
            Server.Ask<EventAttendanceRewardGetResponse>(
                new EventAttendanceRewardGetRequest(),
                reply => Take(reply, reply.eventAttendance),
                Server.Stay
            );
        else
            Server.Ask<AttendanceRewardGetResponse>(new AttendanceRewardGetRequest(), reply => Take(reply, reply.attendance), Server.Stay);
    }
}
