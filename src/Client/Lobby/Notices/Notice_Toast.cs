/*
 * Holds the data of one toast until its turn comes, then shows it in the form chosen by the
 * setter. A setter has to run before Begin, which picks the display call by kind and passes
 * Finish, so that the notice completes when the toast calls back. The setters go through Set,
 * which clears what an earlier one left, and then add their own values. A progress toast also gets
 * a click handler, which removes the waiting toasts of its type.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A short message that waits for its turn.</summary>
public sealed class Notice_Toast : NoticeBase
{
    public enum NoticeToastType
    {
        None,
        Quest,
    }

    private enum Kind
    {
        None,
        Top,
        Progress,
        Center,
        InGameCenter,
    }

    private const float Seconds = 2;

    private Kind kind;
    private NoticeToastType toastType;
    private enumNoticePriority priority = enumNoticePriority.Toast;
    private string message = "";
    private bool isAtTouch;
    private float duration = Seconds;
    private int curCount;
    private int maxCount;
    private int addCount;
    private int questSlotNo = -1;
    /// <summary>
    /// Set by End, so that a click on the button that comes after the end of the notice does
    /// nothing.
    /// </summary>
    private bool isRemoved;

    public void SetData_Center(string msg, bool attachMouseY, float duration, enumNoticePriority priority) =>
        Set(Kind.Center, msg, attachMouseY, duration, priority);

    public void SetData_Top(string msg, bool attachMouseY, float duration, enumNoticePriority priority) =>
        Set(Kind.Top, msg, attachMouseY, duration, priority);

    public void SetData_InGameCenter(string msg, bool attachMouseY, float duration, enumNoticePriority priority) =>
        Set(Kind.InGameCenter, msg, attachMouseY, duration, priority);

    public void SetData_Type(string msg, bool attachMouseY, float duration, NoticeToastType toastType, enumNoticePriority priority)
    {
        // Set puts the type back to None, so the type has to be assigned after it.
        Set(Kind.Top, msg, attachMouseY, duration, priority);
        this.toastType = toastType;
    }

    public void SetData_Type(string msg, int cur, int total, int add, NoticeToastType toastType, enumNoticePriority priority)
    {
        SetData(msg, cur, total, add, priority);
        this.toastType = toastType;
    }

    public void SetData(string msg, int cur, int max, int add, enumNoticePriority priority)
    {
        // Set also zeroes the counts, so they are stored afterwards. With cur 3, max 10 and add 1,
        // the toast gets exactly these three numbers.
        Set(Kind.Progress, msg, false, Seconds, priority);
        (curCount, maxCount, addCount) = (cur, max, add);
    }

    /// <summary>Shows the new progress of a quest.</summary>
    public void SetData_QuestType(int add, int questSlotNo, enumNoticePriority priority)
    {
        // An empty slot leaves the notice unchanged.
        if (MainSystem.userData.GetQuestItem(questSlotNo) is not { } quest)
            return;
        this.questSlotNo = questSlotNo;
        if (DB.Instance.FindQuestProperty(quest.id) is { } row)
            SetData(row.DESC, quest.count, row.CLEAR_COUNT, add, priority);
        toastType = NoticeToastType.Quest;
    }

    public override enumNoticePriority GetPriority() => priority;

    /// <summary>
    /// Quest toasts have a type of their own, so a click on one removes the quest toasts and leaves
    /// the others waiting.
    /// </summary>
    public override enumNoticeType GetNoticeType() =>
        toastType == NoticeToastType.Quest ? enumNoticeType.Toast_Quest : enumNoticeType.Toast;

    public override void Begin()
    {
        // The message is kept as a key for the string table and looked up only when the toast is
        // shown.
        string text = StringTable.Get(message);
        switch (kind)
        {
            case Kind.Progress:
                // This form takes neither the duration nor the touch position, so those two fields
                // have no effect here.
                MainSystem.ShowProgressToast(text, curCount, maxCount, addCount, OnClick_ProgressBtn, Finish);
                break;
            case Kind.Center:
                MainSystem.ShowCenterToast(text, isAtTouch, duration, Finish);
                break;
            case Kind.InGameCenter:
                MainSystem.ShowInGameCenterToast(text, isAtTouch, duration, Finish);
                break;
            // Covers Top, and also None, the kind of a notice that no setter has filled.
            default:
                MainSystem.ShowTopToast(text, isAtTouch, duration, Finish);
                break;
        }
    }

    public override void End() => isRemoved = true;

    private void Set(Kind kind, string msg, bool attachMouseY, float duration, enumNoticePriority priority)
    {
        this.kind = kind;
        toastType = NoticeToastType.None;
        message = msg;
        isAtTouch = attachMouseY;
        this.duration = duration;
        this.priority = priority;
        curCount = maxCount = addCount = 0;
    }

    /// <summary>
    /// Removes all messages of this type, including this one. A message about a quest also opens the window with the quests.
    /// </summary>
    private void OnClick_ProgressBtn()
    {
        if (isRemoved)
            return;
        NoticeManager.Instance.RemoveAllByType(GetNoticeType());
        // keep the window as it is if it is open already
        if (toastType == NoticeToastType.Quest && !MainSystem.GUIMgr.IsShow<GUIWindow_LumenPass>())
            SceneLobby.ShowLumenPassUI();
    }

    private void Finish() => SetComplete(true);
}
