using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSelectRewardList() : PopupShell("ui/popup/PopupItemSelect");

/// <summary>Lets the player choose one of the rewards of a ticket.</summary>
public sealed class PopupSelectRewardList : GUIWindowBase
{
    public RewardShelf? shelf;
    public UILabel? uiTitle;
    public UILabel? uiDesc;

    /// <summary>Shown if the player can't get more of any reward. Offers what the ticket gives instead.</summary>
    public SceneObject? allRewardAlreadyOwnObj;

    public UISprite? specialIcon;
    public UILabel? specialLabel;

    private long mailSn;
    private SelectTicketProperty? selectTicketProp;
    private List<SelectTicketRewardGroupProperty> selectRewardList = [];
    private bool isAsking;

    /// <param name="closeFunc">Runs when the player has seen his reward, or after an error.</param>
    public void SetData(long mailSn, int selectTicketId, Action? closeFunc)
    {
        (this.mailSn, isAsking, _closeFunc) = (mailSn, false, closeFunc);
        selectTicketProp = DB_OutGame.Instance.FindSelectTicketProperty(selectTicketId);
        selectRewardList =
            selectTicketProp == null ? [] : DB_OutGame.Instance.FindSelectTicketRewardGroupPropertyList(selectTicketProp.GROUP_ID) ?? [];
        Refresh();
    }

    /// <summary>
    /// The player can close the window without a choice only if the ticket is not in the tables, because such a ticket can't be used.
    /// </summary>
    public override bool onBack()
    {
        if (selectTicketProp == null)
            return base.onBack();
        MainSystem.ShowCenterToast(StringTable.Get("TXT_SELECTION_POPUP_ONEWAY"));
        return false;
    }

    [TrellisEventHandler]
    public void OnSpecialDetail()
    {
        if (selectTicketProp != null)
            // without a chosen reward, the server gives the ticket's `OVERLAP_REWARD`
            Take(0, 0, 0);
    }

    private void Refresh()
    {
        bool isLeft = selectRewardList.Exists(static row => !MainSystem.userData.IsDuplicateSelected(row));
        uiTitle.Say(selectTicketProp?.NAME ?? "");
        uiDesc.Say(isLeft ? selectTicketProp!.DESC : "TXT_SELECTION_ALL_OWNED");
        List<Reward> rewards =
        [
            .. selectRewardList.Select(static row =>
                CommonReward.GetData(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT, row.DUPLICATE == DUPLICATE_TYPE.IDENTITY)
            ),
        ];
        shelf.OrNone()?.Fill(rewards, enumPrevUIType.select, OnSlotClick);
        allRewardAlreadyOwnObj.Show(!isLeft);
        if (selectTicketProp is not { } ticket)
            return;
        Pictures.ShowReward(specialIcon, null, ticket.OVERLAP_REWARD_TYPE, ticket.OVERLAP_REWARD_VALUE, ticket.OVERLAP_REWARD_COUNT);
        specialLabel.Say(
            "BTN_SELECTION_OTHER",
            CommonReward.GetInfo(ticket.OVERLAP_REWARD_TYPE, ticket.OVERLAP_REWARD_VALUE, ticket.OVERLAP_REWARD_COUNT).name
        );
    }

    /// <summary>
    /// Shows the details of a card or costume before the player takes it. For other rewards, only asks for a confirmation.
    /// </summary>
    private void OnSlotClick(CommonRewardItem item)
    {
        Reward reward = item.GetData()!;
        if (CommonReward.FindCard(reward.type, reward.id) is { } card)
            SceneLobby.ShowCardInfoSimple(card, taken => Choose(reward, taken));
        else
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSelectRewardConfirm>(window =>
                window.GetUI<PopupSelectRewardConfirm>()?.SetData(reward, taken => Choose(reward, taken))
            );
    }

    /// <param name="taken">Closes the window that <see cref="OnSlotClick"/> has opened.</param>
    private void Choose(Reward reward, Action taken)
    {
        UserData player = MainSystem.userData;
        if (player.IsDuplicateSelected(reward))
            MainSystem.ShowCenterToast(StringTable.Get("TXT_SELECTION_MAX_COUNT"));
        else if (
            reward.type == REWARD_TYPE.SKIN
            && DB.Instance.GetHRSkinProperty(reward.id) is { } skin
            && !player.IsHaveCard(skin.CARD_BASE_ID)
        )
            // the player does not have the Herald who could wear this costume, so ask first
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.GetFormat(
                    "TXT_SKIN_SELECT_UNOWNED_HERALD",
                    DB.Instance.FindCardProperty(skin.CARD_BASE_ID)?.GetCARD_NAME() ?? ""
                ),
                Go,
                cancel: null,
                uiTitle.OrNone()?.text ?? ""
            );
        else
            Go();

        void Go()
        {
            taken();
            Take((int)reward.type, reward.id, reward.amount);
        }
    }

    private void Take(int type, int id, int amount)
    {
        if (isAsking)
            return;
        isAsking = true;
        long asked = mailSn;
        MainSystem.HttpClient?.send<MessageReadResponse>(
            new MessageReadRequest(asked, type, id, amount),
            reply =>
            {
                if (reply._error == 0)
                    ShowReward(reply, asked);
                else
                    CloseWindow(false);
                return true;
            },
            _ => CloseWindow(false)
        );
    }

    /// <summary>
    /// Closes the window and shows the reward. <c>_closeFunc</c> runs only after that, because it may open the next ticket.
    /// </summary>
    private void ShowReward(MessageReadResponse reply, long sn)
    {
        Action? then = _closeFunc;
        _closeFunc = null;
        CloseWindow(false);
        Gifts.ShowChosen(reply, then);
        MainSystem.LogManager.InboxReward(reply, sn);
    }
}
