using K.HTTP;
using K.Utils;
using Orvick;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Cardinfo_Detail() : PopupShell("ui/popup/PopupCardInfo_Detail")
{
    /// <summary>The player can open another card on a page that covers this window.</summary>
    public override bool Stackable_ => true;
}

/// <summary>
/// Shows a card. Depending on where the player comes from, he can upgrade it, buy it, or request copies from his team. The first click on
/// the upgrade button shows what the next level changes, the second one pays for it. A click elsewhere cancels the upgrade.
/// </summary>
public sealed class CardInfo_Detail : Cardinfo_Base
{
    /// <summary>
    /// After an upgrade, the second upgrade button ignores clicks for so many seconds, because they may belong to a double click.
    /// </summary>
    private const double SecondPress = 0.6;

    /// <summary>The first upgrade button. It shows what the next level changes.</summary>
    public SceneObject? Btn_UpgradeOk;

    /// <summary>The second upgrade button. It pays for the upgrade.</summary>
    public SceneObject? Btn_UpgradeOkConfirm;

    /// <summary>Replaces the upgrade buttons when the card can't be upgraded, and says why.</summary>
    public SceneObject? Btn_UpgradeNo;

    public UILabel? Label_UpgradeOk;
    public UILabel? Label_UpgradeOkConfirm;
    public UILabel? Label_Title_UpgradeNo;

    /// <summary>Buys a card that the shop or the team's shop offers.</summary>
    public SceneObject? Btn_ShopBuy;

    /// <summary>Asks the team for copies.</summary>
    public SceneObject? Btn_CardExchange;

    public UILabel? Label_ShopBuy;
    public UILabel? Label_Title_ShopBuyCount;
    public UISprite? Sprite_ShopBuy;

    private CardInfo_ShopData? shopData;
    private bool isTrying;

    /// <summary>The time until which the second upgrade button ignores clicks. See <see cref="SecondPress"/>.</summary>
    private double blockedUntil;

    /// <param name="priceType">What `priceID` stands for: an item, or coins of the team.</param>
    /// <param name="getCount">The number of copies that the player gets.</param>
    /// <param name="confirmAct">Buys the copies. Its argument closes this window.</param>
    public sealed record CardInfo_ShopData(REWARD_TYPE priceType, int priceID, int priceCount, int getCount, Action<Action> confirmAct);

    private static UserData User => MainSystem.userData;

    /// <summary>The cost of the next upgrade. null if the card has reached its highest level.</summary>
    private CardUpgradeCost? Next =>
        cardProp is { } row && DB.Instance.FindCardUpgradeCostWithNextLevel(row.CARD_RARITY, card!.Level) is { REQ_COUNT: > 0 } next
            ? next
            : null;

    private bool IsRankLimited
    {
        get
        {
            UserData.GetCardCurrentMaxLevel(userRank, card!.Level, out bool isReached);
            return isReached;
        }
    }

    public void SetData_Shop(CardInfo_ShopData? data)
    {
        shopData = data;
        Btn_ShopBuy.Show(data != null);
        if (data == null)
            return;
        Label_ShopBuy.Write(PriceOf(data.priceCount, User.GetCount(data.priceType, data.priceID, 0)));
        Label_Title_ShopBuyCount.Say("TXT_PURCHASE_QUANTITY", data.getCount);
        if (CommonReward.FindCommonProperty(data.priceType, data.priceID) is { } coin)
            Pictures.Show(Sprite_ShopBuy, coin.ATLAS, coin.IMAGE);
    }

    [TrellisEventHandler]
    public void OnBuy() => shopData?.confirmAct(() => OnBack());

    [TrellisEventHandler]
    public void OnClick_CardExchange()
    {
        if (cardProp is not { } row || DB.Instance.FindCardTradePropertyByCardRarity(row.CARD_RARITY) is not { } trade)
            return;
        Server.Ask<TeamCardExchangeResponse>(
            new TeamCardExchangeRequest(row.CARD_BASE_ID),
            _ =>
            {
                MainSystem.LogManager.CardTrade(memberUsn: 0, VelmoraSDK.LogManager.AskedFor, getCard: null, giveCard: null, res: null);
                Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_TeamCardExchange);
                TeamChatManager.Instance.SendCardExchangeRequest(row.CARD_BASE_ID, trade.REQUEST_COUNT);
                MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_CARD_TRADE_REQUEST_SUCCESS"));
                CloseWindow(true);
                MainSystem.GUIMgr.GetUI<GUIWindow_CardBook>()?.CloseWindow();
            },
            Server.Stay
        );
    }

    [TrellisEventHandler]
    public void OnTryUpgrade()
    {
        if (isTrying || cardProp is not { } row || Next is not { } next || IsRankLimited)
            return;
        isTrying = true;
        page.OrNone()?.HideCopies();
        page.OrNone()?.ShowLevel(row, curLevel, next.LEVEL, card!.Level, false);
        Btn_UpgradeOk.Show(false);
        Btn_UpgradeOkConfirm.Show(true);
        Label_UpgradeOkConfirm.Write(PriceOf(next.REQ_GOLD, User.GetItemCount(UserData.GoldItemId, 0)));
        TrellisExtensions.AddPressDelegate(CheckTryLevelUPPressSurface);
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_OnTryUpgrade);
    }

    [TrellisEventHandler]
    public void OnConfirmUpgrade()
    {
        if (Next is not { } next || Clock.Real < blockedUntil)
            return;
        if (CheckPrice.ItemCode(UserData.GoldItemId, next.REQ_GOLD))
            Server.Ask<CardUpgradeResponse>(new CardUpgradeRequest { cardBaseId = card!.OriginCardId }, OnRecvUpgrade, Server.Stay);
    }

    /// <summary>Tells why the card can't be upgraded.</summary>
    [TrellisEventHandler]
    public void OnUpgradeDisalbe() =>
        MainSystem.ShowCenterToast(
            Next is not { } next ? StringTable.Get("TXT_LEVELUP_NOTICE_MAX")
            : IsRankLimited ? StringTable.GetFormat("LEVELUP_LIMITED_TOAST", UserData.GetRankToRaise(card!.Level))
            : StringTable.GetFormat("TXT_DISABLE_CARD_UPGRADE_2", next.REQ_COUNT - card!.Count)
        );

    /// <summary>Doesn't call `Refresh`, so that the window looks the same while it fades out.</summary>
    public override void onClose()
    {
        EndTrial();
        base.onClose();
    }

    /// <summary>Shows how much gold the player has, because an upgrade costs gold.</summary>
    public override void onEnable()
    {
        base.onEnable();
        GoodsBar.Show(this);
    }

    /// <summary>
    /// Updates the number of copies, and the colour of the price at which the card is sold, because the player may have got copies, gold or
    /// gems in another window.
    /// </summary>
    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        CardInfo_ShopData? offer = shopData;
        if (!isTrying)
            UpdateOwnCard();
        if (offer != null)
            SetData_Shop(offer);
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            User.News.TeamLeft += OnTeamLeft;
        else
            User.News.TeamLeft -= OnTeamLeft;
    }

    protected override void Refresh(bool isProduced)
    {
        EndTrial();
        base.Refresh(isProduced);
        bool isOwn = card is { state: CardDataState.Own };
        ShowOwnCopies();
        SetData_Shop(null);
        bool canRise = isDeckEditMode && isOwn;
        bool isReady = canRise && Next is { } next && !IsRankLimited && card!.Count >= next.REQ_COUNT;
        Btn_UpgradeOk.Show(isReady);
        Btn_UpgradeOkConfirm.Show(false);
        Btn_CardExchange.Show(prevUIType == enumPrevUIType.cardExchange && isOwn);
        Btn_UpgradeNo.Show(canRise && !isReady);
        Label_UpgradeOk.Write(StringTable.GetNumber("N0", Next?.REQ_GOLD ?? 0));
        (string reason, int number) =
            Next == null ? ("CARD_HIGHEST_LEVEL", 0)
            : IsRankLimited ? ("CARD_FROM_RANK", UserData.GetRankToRaise(card!.Level))
            : ("CARD_MORE_COPIES", Next.REQ_COUNT - card!.Count);
        Label_Title_UpgradeNo.Say(reason, number);
    }

    private void OnTeamLeft()
    {
        if (prevUIType == enumPrevUIType.cardExchange)
            CloseWindow(false);
    }

    private static string PriceOf(int price, int has) => (has < price ? "[f0795a]" : "") + StringTable.GetNumber("N0", price);

    private void CheckTryLevelUPPressSurface(SceneObject? surface, bool isPressed)
    {
        if (surface == null || !Btn_UpgradeOkConfirm.IsAlive() || !surface.Transform.IsBelow(Btn_UpgradeOkConfirm.Transform))
            CancleTryUpgrade();
    }

    private void CancleTryUpgrade()
    {
        if (isTrying)
            Refresh(false);
    }

    private void EndTrial()
    {
        isTrying = false;
        TrellisExtensions.RemovePressDelegate(CheckTryLevelUPPressSurface);
    }

    /// <summary>Shows the new level. If the card can be upgraded again, the window shows at once what that would change.</summary>
    private void OnRecvUpgrade(CardUpgradeResponse reply)
    {
        MainSystem.RefreshTopbar();
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_CardUpgrade);
        if (card is not { } raised || cardProp is not { } row)
            return;
        int before = raised.Level;
        int had = raised.Count;
        SetCard(OutGameCardDatas.Own(raised.OriginCardId));
        Refresh(true);
        page.OrNone()?.OnFrameEffect();
        MainSystem.LogManager.CardUpgrade(row.CARD_BASE_ID, before, card!.Level, had, had - card.Count, card.Count);
        blockedUntil = Clock.Real + SecondPress;
        if (Next is { } next && card.Count >= next.REQ_COUNT)
            OnTryUpgrade();
    }
}
