using K.HTTP;
using K.Utils;
using Orvick;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Cardinfo_Detail() : PopupShell("ui/popup/PopupCardInfo_Detail");

/// <summary>
/// One of the player's cards, which he can raise here. The first press shows what the next level would bring, the second pays for it;
/// any press elsewhere takes the trial back.
/// </summary>
public sealed class CardInfo_Detail : Cardinfo_Base
{
    /// <summary>Seconds in which a quick player presses twice.</summary>
    private const double SecondPress = 0.6;

    /// <summary>Raise; yes, raise; and what can't be raised, with the reason.</summary>
    public SceneObject? Btn_UpgradeOk;
    public SceneObject? Btn_UpgradeOkConfirm;
    public SceneObject? Btn_UpgradeNo;

    public UILabel? Label_UpgradeOk;
    public UILabel? Label_UpgradeOkConfirm;
    public UILabel? Label_Title_UpgradeNo;

    /// <summary>For a card that is on sale.</summary>
    public SceneObject? Btn_ShopBuy;

    /// <summary>Asks the team for copies.</summary>
    public SceneObject? Btn_CardExchange;

    public UILabel? Label_ShopBuy;
    public UILabel? Label_Title_ShopBuyCount;
    public UISprite? Sprite_ShopBuy;

    private CardInfo_ShopData? shopData;
    private bool isTrying;

    /// <summary>Until then a touch may have been meant for the level before.</summary>
    private double blockedUntil;

    /// <param name="priceType">Goods, or coins of the team.</param>
    /// <param name="getCount">Copies for that price.</param>
    /// <param name="confirmAct">Buys; it is handed what closes the window.</param>
    public sealed record CardInfo_ShopData(REWARD_TYPE priceType, int priceID, int priceCount, int getCount, Action<Action> confirmAct);

    private static UserData User => MainSystem.userData;

    /// <summary>None when the card is as high as it gets.</summary>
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
                MainSystem.LogManager.CardTrade(0, VelmoraSDK.LogManager.AskedFor, null, null, null);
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

    /// <summary>Why it can't be raised.</summary>
    [TrellisEventHandler]
    public void OnUpgradeDisalbe() =>
        MainSystem.ShowCenterToast(
            Next is not { } next ? StringTable.Get("TXT_LEVELUP_NOTICE_MAX")
            : IsRankLimited ? StringTable.GetFormat("LEVELUP_LIMITED_TOAST", UserData.GetRankToRaise(card!.Level))
            : StringTable.GetFormat("TXT_DISABLE_CARD_UPGRADE_2", next.REQ_COUNT - card!.Count)
        );

    /// <summary>The next card is shown anew; this one stays as it is while its window goes.</summary>
    public override void onClose()
    {
        EndTrial();
        base.onClose();
    }

    /// <summary>Gold stands in sight while the player spends it.</summary>
    public override void onEnable()
    {
        base.onEnable();
        GoodsBar.Show(this);
    }

    /// <summary>He may have bought what he lacked.</summary>
    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        if (shopData != null)
            SetData_Shop(shopData);
    }

    protected override void Refresh(bool isProduced)
    {
        EndTrial();
        base.Refresh(isProduced);
        bool isOwn = card is { state: CardDataState.Own };
        if (isOwn)
            page.OrNone()?.ShowCopies(cardProp!, card!.Count, card.Level, isLevelConfig);
        else
            page.OrNone()?.HideCopies();
        SetData_Shop(null);
        bool canRise = isDeckEditMode && isOwn;
        bool isReady = canRise && Next is { } next && !IsRankLimited && card!.Count >= next.REQ_COUNT;
        Btn_UpgradeOk.Show(isReady);
        Btn_UpgradeOkConfirm.Show(false);
        Btn_CardExchange.Show(prevUIType == enumPrevUIType.cardExchange && isOwn);
        Btn_UpgradeNo.Show(canRise && !isReady);
        Label_UpgradeOk.Write(StringTable.GetNumber("N0", Next?.REQ_GOLD ?? 0));
        Label_Title_UpgradeNo.Say(
            Next == null ? "CARD_HIGHEST_LEVEL"
                : IsRankLimited ? "CARD_FROM_RANK"
                : "CARD_MORE_COPIES",
            Next == null ? 0
                : IsRankLimited ? UserData.GetRankToRaise(card!.Level)
                : Next.REQ_COUNT - card!.Count
        );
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

    /// <summary>Whoever has the copies for one level more is shown at once what that would bring.</summary>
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
