/*
 * Shows one letter of the mailbox, counts down its time and handles clicks on it. SetData stores
 * the letter with the mailbox's refresh callback and replaces the running countdown. OnClick
 * decides by reward type: a select ticket goes to its own window, a package with isIAP is shown
 * before it is taken, and the rest goes straight to Read, which asks the server. When the time is
 * up, the countdown calls the refresh callback.
 */
using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A reward in the mailbox, with a text and the time until it expires.</summary>
public class PopupMessageSlot : cUIScrollListBase
{
    /// <summary>In seconds. If more time than this is left, the text says that there is no limit.</summary>
    private const long Unlimited = 360 * 86400;

    public UILabel? _titleLabel;
    public UILabel? _msgLabel;
    public UILabel? _amountLabel;
    public UILabel? _timeLabel;
    public UILabel? openLabel;
    public RewardPicture? picture;

    /// <summary>
    /// Changes whenever the row is filled with another letter, so actions that finish later hold
    /// their own reference to the clicked one.
    /// </summary>
    private Messages? letter;
    private Action? refresh;
    private Routine? countdown;

    public void SetData(Messages data, Action refeshCallback)
    {
        (letter, refresh) = (data, refeshCallback);
        CommonProperty? look = CommonReward.FindCommonProperty(data.rewardType, data.rewardId);
        picture.OrNone()?.Show(data.rewardType, data.rewardId, data.rewardQty);
        _titleLabel.Say($"TXT_MAIL_TITLE_{data.mailId}");
        _msgLabel.Say(
            $"TXT_MAIL_DESC_{data.mailId}",
            StringTable.GetFormat(look?.NAME ?? "", MainSystem.userData.rankID),
            data.rewardQty.ToCommaString()
        );
        // A quantity of 1 leaves the label empty; 2 or more is written.
        _amountLabel.Write(data.rewardQty > 1 ? data.rewardQty.ToCommaString() : "");
        // The same test selects the letters for the mailbox's common button, so both agree on what
        // can be taken unopened.
        openLabel.Say(PopupMessage.IsPlain(data.rewardType) ? "BTN_TAKE" : "EVENTS_OPEN");
        // The row may have shown another letter before. Its old countdown would go on writing to
        // the same label and would later trigger a refresh for that letter.
        EndRoutine(countdown);
        countdown = RunPatiently(CountDown(data.keepTimestamp));
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        // Covers both a row that was never filled and a letter whose number is not positive. The
        // local `opened` keeps the clicked letter for the package window, even if the row is
        // refilled before the player confirms.
        if (letter is not { sn: > 0 } opened)
        {
            MainSystem.ShowPopupOk(StringTable.Get("ERR_TXT_MESSAGE1"));
            return;
        }
        if (opened.rewardType == REWARD_TYPE.SELECT_TICKET)
            SceneLobby.ShowSelectTicket(opened.sn, opened.rewardId, null);
        else if (
            opened.rewardType == REWARD_TYPE.PACKAGE
            && ShopManager.Instance.GetShopPackageList(opened.rewardId) is { isIAP: true } bought
        )
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessagePackage>(window =>
                window.GetUI<PopupMessagePackage>()?.Show(bought, () => Read(opened))
            );
        else
            Read(opened);
    }

    /// <summary>Takes the reward and shows it. If the mailbox is empty then, it closes first.</summary>
    private void Read(Messages opened)
    {
        // find the mailbox now, because the row may no longer belong to it when the server has answered
        PopupMessage? mailbox = Obj.Above<PopupMessage>();
        Server.Ask<MessageReadResponse>(
            new MessageReadRequest(opened.sn, 0, 0, 0),
            reply =>
            {
                MainSystem.LogManager.InboxReward(reply, opened.sn);
                if (!MainSystem.userData.IsNewMessage())
                    mailbox.OrNone()?.CloseWindow(false);
                Gifts.Show(reply, opened.rewardType, opened.rewardId, null);
            },
            Server.Stay
        );
    }

    [TrellisEventHandler]
    public void OnClickReward()
    {
        if (letter != null)
            PopupRewardTooltip.Open(picture!.Transform, letter.rewardType, letter.rewardId);
    }

    private IEnumerator CountDown(long until)
    {
        // The rest is calculated from the server time in each round, so delays between rounds
        // don't add up. If `until` has already passed, the loop is skipped and the refresh follows
        // directly.
        for (long left = until - KServerTime.GetTime(); left > 0; left = until - KServerTime.GetTime())
        {
            // The limit is 31,104,000 seconds. With exactly 360 days left the time is still shown,
            // with one second more the text for no limit.
            _timeLabel.Write(left > Unlimited ? StringTable.Get("TXT_MAIL_UNLIMITED") : TimeUtil.GetTimeAgoString(left));
            yield return Wait.Seconds(1);
        }
        refresh?.Invoke();
    }
}
