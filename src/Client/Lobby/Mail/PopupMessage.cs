/*
 * Fills the mailbox from the message list in the user data, and fills it again when that data
 * changes. DataRefresh does this after opening, after a successful read, on mail news, on the
 * billing answer and when a row's time runs out. Each row is a PopupMessageSlot that gets
 * DataRefresh as its callback. The button that takes several rewards sends the numbers of the
 * plain letters in one request, then shows what the reply contains.
 */
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMessage() : PopupShell("ui/popup/PopupMessage");

/// <summary>The player's mailbox. Rewards like gold can be taken all at once. Others are opened one by one.</summary>
public sealed class PopupMessage : GUIWindowBase
{
    public UIReuseScrollView? messageListScrollView;

    /// <summary>Shown when the mailbox is empty.</summary>
    public SceneObject? _noneMessageObj;

    public UIButton? messageBtnAllRead;
    public UILabel? messageBtnLabel;

    /// <summary>
    /// Replaced as a whole by each refresh. The row callback reads the field when it runs, not the
    /// list that was current when it was created.
    /// </summary>
    private List<Messages> shown = [];
    /// <summary>
    /// False until the first fill after opening, so the list starts at the top. Later refreshes
    /// keep the scroll position.
    /// </summary>
    private bool isFilled;

    /// <summary>
    /// Evaluated anew on each use, so it follows the current list. Letters without a positive
    /// number are left out, as PopupMessageSlot refuses them too.
    /// </summary>
    private IEnumerable<Messages> Plain => shown.Where(static letter => letter.sn > 0 && IsPlain(letter.rewardType));

    /// <summary>The player can take the reward without opening it, because there is nothing more to see.</summary>
    public static bool IsPlain(REWARD_TYPE type) => type is REWARD_TYPE.ITEM or REWARD_TYPE.CHARGED_ITEM or REWARD_TYPE.EXCHANGE_TICKET;

    public override void onEnable()
    {
        base.onEnable();
        // Removing first keeps a single subscription if this runs again before onClose. Removing
        // an absent handler does nothing.
        MainSystem.userData.m_successMessageRead -= DataRefresh;
        MainSystem.userData.m_successMessageRead += DataRefresh;
        isFilled = false;
        DataRefresh();
        Server.Ask<BillingVerifyRMResponse>(new BillingVerifyRMRequest(), _ => DataRefresh(), DataRefresh);
    }

    public override void onClose()
    {
        MainSystem.userData.m_successMessageRead -= DataRefresh;
        base.onClose();
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            MainSystem.userData.News.Mail += DataRefresh;
        else
            MainSystem.userData.News.Mail -= DataRefresh;
    }

    public void DataRefresh()
    {
        // A late server answer may arrive when the window is inactive. The mail must then not be
        // marked as told, because the player has not seen it.
        if (!Obj.Active)
            return;
        shown = MainSystem.userData.GetMessageList();
        // the lobby must not announce them any more
        MainSystem.userData.TakeUntold([.. shown]);
        _noneMessageObj.Show(shown.Count == 0);
        int plain = Plain.Count();
        messageBtnAllRead.Show(plain > 0);
        // With 3 plain letters of 5, the label says MAIL_TAKE_SOME with 3 and 5; with 3 of 3,
        // MAIL_TAKE_ALL.
        messageBtnLabel.Say(plain == shown.Count ? "MAIL_TAKE_ALL" : "MAIL_TAKE_SOME", plain, shown.Count);
        messageListScrollView
            .OrNone()
            ?.Init(
                shown.Count,
                (item, index) =>
                {
                    if (index < shown.Count)
                        item.Target?.Get<PopupMessageSlot>()?.SetData(shown[index], DataRefresh);
                },
                callback2: null,
                isFilled ? GUIScrollViewScrollType.Stay : GUIScrollViewScrollType.Top
            );
        isFilled = true;
        MainSystem.userData.RefreshMainUIBadge();
    }

    [TrellisEventHandler]
    public void OnClick_AllRead()
    {
        // Copied before the request, so the log names the letters that were sent, even if a
        // refresh replaces the list meanwhile.
        long[] sns = [.. Plain.Select(static letter => letter.sn)];
        if (sns.Length > 0)
            Server.Ask<MessagereadmultipleResponse>(
                new MessagereadmultipleRequest(sns),
                reply =>
                {
                    MainSystem.LogManager.InboxRewardAll(reply, [.. sns]);
                    PopupRewardList.Show(
                        CommonReward.GetList(reply, null),
                        null,
                        new(MainSystem.userData.IsNewMessage() ? "MAIL_LEFT" : "")
                    );
                },
                Server.Stay
            );
    }
}
