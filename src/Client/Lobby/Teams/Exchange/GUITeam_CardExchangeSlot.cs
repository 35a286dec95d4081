using K.HTTP;
using K.Utils;
using Orvick;

namespace RuneClash.Lobby;

/// <summary>Whether the player can give or request a card, and if not, why.</summary>
public enum enumCardExchangeState
{
    Ok = 0,
    Need_ChargedCount = 1,
    Need_CardOwn = 2,
    Need_CardCount = 3,
    Full_RewardGoods = 4,
    Full_CardCount = 5,
    Need_RequestTime = 6,
    Error = 7,
}

/// <summary>A member's request for copies of a card. The player gets a reward for giving them.</summary>
public sealed class GUITeam_CardExchangeSlot : cUIScrollListBase
{
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_Reward;
    public UILabel? Label_Name;
    public UILabel? Label_CardName;
    public UILabel? Label_Reward;
    public CardUiSimple? m_Card;
    public SceneObject? Btn_Accept_On;
    public SceneObject? Btn_Accept_Off;

    private TEAMCHAT request = new();
    private Action? refreshList;

    private static UserData User => MainSystem.userData;

    public static string NameOf(int card) => DB.Instance.FindCardProperty(card) is { } row ? StringTable.Get(row.CARD_NAME_ID) : "";

    /// <summary>Whether the player can give copies of the card.</summary>
    public static enumCardExchangeState GetCardExchangeState_Accept(int card)
    {
        if (User.GetCardDonationCount() < 1)
            return enumCardExchangeState.Need_ChargedCount;
        if (User.GetCardState(card) != (int)CardDataState.Own)
            return enumCardExchangeState.Need_CardOwn;
        if (TermsOf(card) is not { } terms)
            return enumCardExchangeState.Error;
        return User.GetCardCount(card) < terms.REQUEST_COUNT ? enumCardExchangeState.Need_CardCount : enumCardExchangeState.Ok;
    }

    /// <summary>Whether the player can request copies of the card.</summary>
    public static enumCardExchangeState GetCardExchangeState_Request(int card)
    {
        if (KServerTime.GetTime() < (User.user?.nextCardRequestTime ?? 0))
            return enumCardExchangeState.Need_RequestTime;
        if (User.GetCardState(card) != (int)CardDataState.Own)
            return enumCardExchangeState.Need_CardOwn;
        if (TermsOf(card) == null)
            return enumCardExchangeState.Error;
        return User.IsHaveFullCard(card) ? enumCardExchangeState.Full_CardCount : enumCardExchangeState.Ok;
    }

    /// <param name="refreshList">Shows the current requests. Runs after an attempt to give the cards, even if it failed.</param>
    public void SetInfo(TEAMCHAT request, Action refreshList)
    {
        (this.request, this.refreshList) = (request, refreshList);
        Pictures.ShowFace(Spr_PlayerIcon, request.iconId);
        PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, request.rankId);
        Label_Name.Write(User.GetTeamMember(request.uId)?.nick ?? request.Name);
        if (TermsOf(request.cardId) is not { } terms || DB.Instance.FindCardProperty(request.cardId) is not { } row)
            return;
        int level = int.Max(1, User.GetCardLevel(request.cardId));
        Label_CardName.Say("TEAM_CARD_TRADE_COPIES", terms.REQUEST_COUNT, StringTable.Get(row.CARD_NAME_ID));
        m_Card.OrNone()?.SetData(User.rankID, new K.NetworkPackets.Card(request.cardId, level));
        m_Card.OrNone()?.SetHave(User.IsHaveCard(request.cardId));
        Pictures.ShowReward(Spr_Reward, null, terms.REWARD_TYPE, terms.REWARD_VALUE, terms.REWARD_COUNT);
        Label_Reward.Say("TEAM_MSG_CARD_TRADE_DONATE_REWARD_GET", terms.REWARD_COUNT);
        ShowButtons();
    }

    /// <summary>Describes the card, so that the player knows what he would give away.</summary>
    [TrellisEventHandler]
    public void OnClick_Card() => PopupRewardTooltip.Open(Transform, REWARD_TYPE.CARD, request.cardId);

    /// <summary>
    /// Checks again whether the player can give the card, because that may have changed since the row was drawn. Copies <c>uId</c> and
    /// <c>refreshList</c>, because the row may show another request before the player confirms.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_Accept_On()
    {
        if (!TeamChatManager.IsOnline("TEAM_MSG_SERVER_CARD_TRADE_FAIL"))
            return;
        if (GetCardExchangeState_Accept(request.cardId) != enumCardExchangeState.Ok)
            OnClick_Accept_Off();
        else
        {
            (long uid, Action? refresh) = (request.uId, refreshList);
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.GetFormat(
                    "TEAM_POPUP_CARD_TRADE_DONATE_CONFIRM_DESC",
                    NameOf(request.cardId),
                    TermsOf(request.cardId)!.REQUEST_COUNT
                ),
                () => Give(uid, refresh),
                cancel: null,
                StringTable.Get("TEAM_POPUP_CARD_TRADE_DONATE_CONFIRM_TITLE")
            );
        }
    }

    /// <summary>Says why the player can't give the card.</summary>
    [TrellisEventHandler]
    public void OnClick_Accept_Off()
    {
        if (GetCardExchangeState_Accept(request.cardId) == enumCardExchangeState.Need_ChargedCount)
            MainSystem.ShowCenterToast(
                StringTable.GetFormat(
                    "TEAM_MSG_TICKET_USE_ACCEPT_LIMIT",
                    TimeUtil.GetOneTimeString(int.Max(0, User.GetChargedItemRemainTime(UserData.CardDonationId)))
                )
            );
        else
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_CARD_TRADE_DONATE_ERROR"));
    }

    /// <summary>Updates the buttons, because the player can give more cards after some time.</summary>
    protected override void HookFrame() => ShowButtons();

    private void ShowButtons()
    {
        bool canGive = GetCardExchangeState_Accept(request.cardId) == enumCardExchangeState.Ok;
        Btn_Accept_On.Show(canGive);
        Btn_Accept_Off.Show(!canGive);
    }

    private static CardTradeProperty? TermsOf(int card) =>
        DB.Instance.FindCardProperty(card) is { } row ? DB.Instance.FindCardTradePropertyByCardRarity(row.CARD_RARITY) : null;

    private static void Give(long uid, Action? refresh)
    {
        Server.Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(uid), OnReply, OnGivenUp);

        void OnReply(TeamCardExchangeAcceptReseponse reply)
        {
            if (reply._error != 0)
            {
                MainSystem.ShowCenterToast(ErrorOf(reply));
                GUITeam_CardExchange.RefreshMyCardExchange(() => refresh?.Invoke());
                return;
            }
            MainSystem.LogManager.CardTrade(0, VelmoraSDK.LogManager.Given, null, [.. reply.modifyCards ?? []], reply);
            TeamChatManager.Instance.SendCardExchangeCancel(uid);
            MainSystem.RefreshTopbar();
            Gifts.Show(reply, null);
            refresh?.Invoke();
        }

        void OnGivenUp() => Server.Refresh<TeamCardExchangeInfoResponse>(new TeamCardExchangeInfoRequest(), _ => refresh?.Invoke());
    }

    private static string ErrorOf(TeamCardExchangeAcceptReseponse reply) =>
        (Result)reply._error switch
        {
            Result.EXPIRED_CARD_TRADE => StringTable.Get("TEAM_MSG_CARD_TRADE_REQUEST_EXPIRED"),
            Result.ALREADY_COMPLETE_TRADE => StringTable.Get("TEAM_MSG_CARD_TRADE_ALREADY_DONATED"),
            _ => Client.GetErrorMsg(Result.OK, reply, ""),
        };
}
