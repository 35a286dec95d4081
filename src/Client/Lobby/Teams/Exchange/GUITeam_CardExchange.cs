using K.HTTP;
using K.Utils;
using Orvick;

namespace RuneClash.Lobby;

/// <summary>
/// Page with the members' requests for copies of cards, and the player's own request. Members who give copies get gold. How often they can
/// do so is limited.
/// </summary>
public sealed class GUITeam_CardExchange : Component
{
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_NoRequestList;

    /// <summary>Shown while the player has an open request.</summary>
    public SceneObject? Obj_RequestCard;

    /// <summary>Shown while the player has no open request.</summary>
    public SceneObject? Obj_NoRequestCard;

    /// <summary>The requested card, in the layout `ui/common/card`.</summary>
    public SceneObject? m_MyCard;

    public UILabel? Label_CardName;
    public UILabel? Label_RemainTime;
    public UILabel? Label_SelectCard_Off;
    public UILabel? Label_Donation;
    public UILabel? Label_DonationRechargeTime;

    /// <summary>
    /// Buttons that request a card and cancel the request. The ones with <c>_Off</c> replace them while the player has to wait.
    /// </summary>
    public SceneObject? Btn_SelectCard_On;
    public SceneObject? Btn_SelectCard_Off;
    public SceneObject? Btn_CancelRequest_On;
    public SceneObject? Btn_CancelRequest_Off;

    public GUIToolTipComponent? Tooltip_Info;

    private List<TEAMCHAT> requests = [];
    private CardExchange? own;

    /// <summary>The player's own request has to be checked when no other window covers this page any more.</summary>
    private bool isUnchecked;

    private static UserData User => MainSystem.userData;

    private static TeamChatManager Chat => TeamChatManager.Instance;

    /// <summary>Seconds until the player may make the next request.</summary>
    private static long Wait => (User.user?.nextCardRequestTime ?? 0) - KServerTime.GetTime();

    private static int KeepTime => DB.Instance.ConfigData.TEAM_CARD_TRADE_KEEP_TIME;

    /// <summary>
    /// Ends the player's own request if possible: takes the cards that a member has given, or cancels a request that has expired.
    /// </summary>
    /// <param name="then">Runs afterwards, also if there was nothing to end. Doesn't run if the player gives up after an error.</param>
    public static void RefreshMyCardExchange(Action then) =>
        Server.Ask<TeamCardExchangeInfoResponse>(new TeamCardExchangeInfoRequest(), _ => EndMine(then), Server.Stay);

    private static void EndMine(Action then)
    {
        if (User.GetMyExchangeRequestInfo() is not { } own)
            then();
        else if (own.state == CardExchangeState.DONATED_EXCHANGE)
            Take(then);
        else if (own.expireTimestamp < KServerTime.GetTime())
            SendCancel(then);
        else
        {
            Chat.SendMissingCardRequest();
            then();
        }
    }

    /// <summary>
    /// Opens the page. First asks the server for the current requests, because some in the chat may be fulfilled already.
    /// </summary>
    public void Open()
    {
        requests = [];
        Fill(GUIScrollViewScrollType.Top);
        // before the server has answered, it is unknown whether there are requests
        Obj_NoRequestList.Show(false);
        Chat.AddRefreshUI(RecvChatData, enumChatContainer.CardExchange);
        Chat.AddHistoryRefreshUI(AskAgain, enumChatContainer.CardExchange);
        RefreshMyCardExchange(BeginAtTop);
    }

    public void End()
    {
        Chat.RemoveRefreshUI(RecvChatData, enumChatContainer.CardExchange);
        Chat.RemoveHistoryRefreshUI(AskAgain, enumChatContainer.CardExchange);
        Chat.Send_ReadChatRoom(enumChatContainer.CardExchange);
    }

    /// <summary>Shows the requests that are still open.</summary>
    public void Begin(GUIScrollViewScrollType scroll)
    {
        long now = KServerTime.GetTime();
        requests = Chat.GetAllTeamChatByContainerType(enumChatContainer.CardExchange);
        requests.RemoveAll(request =>
            User.GetCardExchangeByUid(request.uId) is not { state: CardExchangeState.PROCEED_EXCHANGE } record
            || record.expireTimestamp < now
        );
        foreach (TEAMCHAT request in requests)
            request.expireTimeStamp = User.GetCardExchangeByUid(request.uId)!.expireTimestamp;
        Fill(scroll);
    }

    /// <summary>
    /// Updates the requests, because they may have changed while another window covered the page. The player gets the cards that have
    /// arrived meanwhile.
    /// </summary>
    public void OnVisible()
    {
        Begin(GUIScrollViewScrollType.Stay);
        if (isUnchecked)
            EndOwn();
    }

    /// <summary>Describes the requested card.</summary>
    [TrellisEventHandler]
    public void OnClick_Card()
    {
        if (own != null)
            PopupRewardTooltip.Open(Transform, REWARD_TYPE.CARD, own.receiveCardId);
    }

    [TrellisEventHandler]
    public void OnClick_SelectCard()
    {
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_GUITeam_SelectCard);
        if (TeamChatManager.IsOnline("TEAM_MSG_SERVER_CARD_TRADE_REQUEST_FAIL"))
            RefreshMyCardExchange(() =>
            {
                BeginAtTop();
                if (own == null && Wait <= 0)
                    MainSystem.GUIMgr.ShowUI<GUIWindow_CardBook>(static window =>
                        window.GetUI<CardBookUI>()?.Begin(CardBookUIType.CardExchange)
                    );
            });
    }

    [TrellisEventHandler]
    public void OnClick_CancelRequest()
    {
        if (
            own == null
            || DB.Instance.FindCardProperty(own.receiveCardId) is not { } card
            || DB.Instance.FindCardTradePropertyByCardRarity(card.CARD_RARITY) is not { } terms
        )
            return;
        if (KServerTime.GetTime() < own.startTimestamp + KeepTime)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_CARD_TRADE_KEEP_TIME", TimeUtil.GetOneTimeString(KeepTime)));
        else
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.GetFormat(
                    "TEAM_POPUP_CARD_TRADE_MY_REQUEST_CANCEL_DESC",
                    StringTable.Get(card.CARD_NAME_ID),
                    terms.REQUEST_COUNT
                ),
                () => SendCancel(BeginAtTop),
                cancel: null,
                StringTable.Get("TEAM_POPUP_CARD_TRADE_MY_REQUEST_CANCEL_TITLE")
            );
    }

    protected override void HookFrame()
    {
        long now = KServerTime.GetTime();
        if (own != null && own.expireTimestamp < now)
        {
            // Set `own` to null first. Otherwise, if the server doesn't answer and the player gives up, the next frame would ask it again.
            own = null;
            RefreshMyCardExchange(BeginAtTop);
        }
        else if (requests.Exists(request => request.expireTimeStamp < now))
        {
            Begin(GUIScrollViewScrollType.Stay);
        }
        ShowTerms(now);
    }

    private static void Take(Action then) =>
        Server.Ask<TeamCardExchangeCompleteResponse>(
            new TeamCardExchangeCompleteRequest(),
            reply =>
            {
                MainSystem.LogManager.CardTrade(
                    MainSystem.userId,
                    VelmoraSDK.LogManager.Received,
                    reply.modifyCard?.FirstOrDefault(),
                    giveCard: null,
                    reply
                );
                Gifts.Show(
                    reply,
                    REWARD_TYPE.CARD,
                    id: 0,
                    then,
                    new(StringTable.Get("TEAM_POPUP_CARD_TRADE_CARD_GET_DESC"), StringTable.Get("TEAM_POPUP_CARD_TRADE_CARD_GET_TITLE"))
                );
            },
            Server.Stay
        );

    private static void SendCancel(Action then) =>
        Server.Ask<TeamCardExchangeCancelResponse>(
            new TeamCardExchangeCancelRequest(),
            reply =>
            {
                // if the server has kept the request, members can still fulfil it, so it stays in the chat
                if (reply.cardExchange is not { state: CardExchangeState.PROCEED_EXCHANGE })
                    Chat.SendCardExchangeCancel(MainSystem.userId);
                if (reply._error == 0)
                {
                    MainSystem.LogManager.CardTrade(0, VelmoraSDK.LogManager.TakenBack, null, null, null);
                    User.RemoveMyCardExchangeData();
                }
                then();
            },
            Server.Stay
        );

    private void BeginAtTop()
    {
        if (Obj.Active)
            Begin(GUIScrollViewScrollType.Top);
    }

    private void RecvChatData(TEAMCHAT entry)
    {
        if (entry.FilterType is TeamChatFilter.CardExchange or TeamChatFilter.CardExchange_Cancel && !Chat.IsTeamExitProcess)
            AskAgain();
    }

    /// <summary>
    /// Called when a request has changed, also while the connection was lost. The chat only says so, the current requests come from the
    /// server.
    /// </summary>
    private void AskAgain() => Server.Refresh<TeamCardExchangeInfoResponse>(new TeamCardExchangeInfoRequest(), _ => EndOwn());

    /// <summary>Waits until the player sees this page, because the window with his cards would open above any other page.</summary>
    private void EndOwn()
    {
        isUnchecked = !Obj.Active;
        if (!isUnchecked)
            EndMine(() =>
            {
                if (Obj.Active)
                    Begin(GUIScrollViewScrollType.Stay);
            });
    }

    private void Fill(GUIScrollViewScrollType scroll)
    {
        own = User.GetMyExchangeRequestInfo() is { state: CardExchangeState.PROCEED_EXCHANGE } open ? open : null;
        Obj_RequestCard.Show(own != null);
        Obj_NoRequestCard.Show(own == null);
        if (own != null && DB.Instance.FindCardProperty(own.receiveCardId) is { } card)
        {
            if (m_MyCard.IsAlive())
                CardPicture.Show(m_MyCard, card);
            Label_CardName.Say(card.CARD_NAME_ID);
        }
        ShowTerms(KServerTime.GetTime());
        Tooltip_Info.OrNone()?.Initialize("", Terms());
        TEAMCHAT[] others = [.. requests.Where(static request => request.uId != MainSystem.userId)];
        Obj_NoRequestList.Show(others.Length == 0);
        m_ScrollView
            .OrNone()
            ?.Init(
                others.Length,
                (item, index) =>
                {
                    if (index < others.Length)
                        item.GetContent<GUITeam_CardExchangeSlot>()?.SetInfo(others[index], () => Begin(GUIScrollViewScrollType.Stay));
                },
                scrollType: scroll
            );
    }

    /// <summary>Updates the buttons and remaining times, which depend on the current time.</summary>
    private void ShowTerms(long now)
    {
        if (own != null)
            Label_RemainTime.Say(
                "TEAM_MSG_CARD_TRADE_MY_REQUEST_TIME_REMAIN",
                TimeUtil.GetTwoTimeString(long.Max(0, own.expireTimestamp - now))
            );
        bool canCancel = own != null && now >= own.startTimestamp + KeepTime;
        Btn_CancelRequest_On.Show(canCancel);
        Btn_CancelRequest_Off.Show(own != null && !canCancel);
        long wait = Wait;
        Btn_SelectCard_On.Show(own == null && wait <= 0);
        Btn_SelectCard_Off.Show(own == null && wait > 0);
        Label_SelectCard_Off.Say("TEAM_MSG_CARD_TRADE_MY_REQUEST_COOLTIME", TimeUtil.GetTwoTimeString(long.Max(0, wait)));
        ShowGifts();
    }

    private void ShowGifts()
    {
        int most = DB_OutGame.Instance.FindChargedItemProperty(UserData.CardDonationId)?.CHARGE_MAX ?? 0;
        int left = User.GetCardDonationCount();
        Label_Donation.Say("TEAM_CARD_TRADE_DONATE_COUNT", left, most);
        Label_DonationRechargeTime.Write(
            left >= most
                ? ""
                : StringTable.GetFormat(
                    "TEAM_CARD_TRADE_DONATE_CHARGE_REMAIN",
                    TimeUtil.GetTwoTimeString(int.Max(0, User.GetChargedItemRemainTime(UserData.CardDonationId)))
                )
        );
    }

    /// <summary>
    /// Returns the text of the tooltip: how many copies of each rarity a player can request and how often, and the reward for giving them.
    /// </summary>
    private static string Terms()
    {
        List<object> counts = [];
        List<object> rewards = [];
        foreach (enumCardRarity rarity in (ReadOnlySpan<enumCardRarity>)[enumCardRarity.COMMON, enumCardRarity.RARE, enumCardRarity.MYTHIC])
        {
            if (DB.Instance.FindCardTradePropertyByCardRarity(rarity) is not { } terms)
                return "";
            counts.AddRange([terms.REQUEST_COUNT, TimeUtil.GetPeriodString(terms.REQUEST_COOLTIME * 60)]);
            CommonReward.GetNameAndDesc(terms.REWARD_TYPE, terms.REWARD_VALUE, out string reward, out _);
            rewards.AddRange([reward, terms.REWARD_COUNT]);
        }
        string forRequests = StringTable.GetFormat("TEAM_CARD_TRADE_MY_REQUEST_GUIDE_TOOLTIP", [.. counts]);
        string forGifts = StringTable.GetFormat("TEAM_CARD_TRADE_OTHER_REQUEST_GUIDE_TOOLTIP", [.. rewards]);
        return $"{forRequests}\n\n{forGifts}";
    }
}
