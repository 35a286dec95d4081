using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A single product in a list: gold, gems, a Herald, or an offer of the day.</summary>
public sealed class ShopCategorySlot : ShopSlotBase
{
    /// <summary>Shown instead of the icon if the product is a card.</summary>
    public SceneObject? _card;

    public UILabel? _amountLabel;
    public UILabel? _bounsLabel;

    /// <summary>How many copies of a card the player has already.</summary>
    public GUIGauge? _copies;

    /// <summary>Shown while the player's rank is too low.</summary>
    public SceneObject? _lockObj;

    public UILabel? _lockLabel;

    protected override void UIRefresh()
    {
        base.UIRefresh();
        ShowPicture(_card);
        OutGameCardData? card =
            m_base!.rewardType == REWARD_TYPE.CARD && !UserData.IsHRCard(m_base.rewardId) ? OutGameCardDatas.Of(m_base.rewardId) : null;
        _copies.Show(card is { State: CardDataState.Own });
        if (card is { CardProp: { } row })
            CardCopies.Show(_copies, row, card.Count, card.Level, false);
        Reward? bonus =
            m_base.categoryType == CATEGORY_TYPE.GOLD_PACKGE
                ? m_base.Rewards.Find(static reward => reward.id == UserData.PassPointItemId)
                : null;
        _amountLabel.Write(AmountOf(m_base));
        // The note names the bonus that the product contains. If there is none, it says that the player doesn't own the card yet, or at how
        // many rank points he gets the Herald as a prize.
        string note =
            bonus != null ? StringTable.GetFormat("TXT_GOLD_PACKAGE_SPARK", bonus.amount.ToCommaString())
            : m_base.baseData is { moneyBonusAmount: > 0 and int more }
                ? StringTable.GetFormat("TXT_SHOP_MONEY_BONUS_AMOUNT", more.ToCommaString())
            : card is { State: not CardDataState.Own } ? StringTable.Get("TXT_CARD_NOT_OWNED")
            : UserData.IsHRCard(m_base.rewardId) && !MainSystem.userData.IsHaveCard(m_base.rewardId)
                ? GainPath.OnRoad(m_base.rewardId)?.Text ?? ""
            : "";
        _bounsLabel.Write(note);
        bool isLocked = m_base.GetSaleStatus() == Shop_SaleButtonStatus.RANK_LESS;
        _lockObj.Show(isLocked);
        _lockLabel.Say("TXT_SHOP_LOCK_RANK", m_base.rankCondition);
    }

    protected override void ProcessClick()
    {
        bool isMoney =
            m_base!.rewardType == REWARD_TYPE.ITEM
            && m_base.categoryType is CATEGORY_TYPE.GOLD or CATEGORY_TYPE.GEM or CATEGORY_TYPE.GOLD_PACKGE;
        if (m_base.isFree || (isMoney && m_base.isIAP))
            ShopManager.Instance.StartPurchase(m_base);
        else if (m_base.rewardType == REWARD_TYPE.PACKAGE)
            PopupShopProductPackage.Open(m_base, false);
        else if (m_data is { } product && UserData.IsHRCard(m_base.rewardId))
            PopupShopCardModeling.Open(product);
        else if (m_base is { rewardType: REWARD_TYPE.CARD, isIAP: false })
            OpenCard(m_base);
        else if (!isMoney)
            PopupShopProductDetail.Open(m_base);
        else if (CheckPrice.ItemCode(m_base.priceId, m_base.priceAmount))
            PopupShopProductInfo.Open(m_base, null);
    }

    /// <summary>Opens the page of a card, so that the player can read what it does before he buys it.</summary>
    internal static void OpenCard(ShopDataBase product) =>
        SceneLobby.ShowCardInfoDetail(
            OutGameCardDatas.Of(product.rewardId),
            enumPrevUIType.shop,
            new(
                REWARD_TYPE.ITEM,
                product.priceId,
                product.priceAmount,
                product.rewardAmount,
                close => ShopManager.Instance.BuyIfOnSale(product, close, close)
            )
        );

    private static string AmountOf(ShopDataBase product) =>
        product.rewardType switch
        {
            REWARD_TYPE.ITEM => product.rewardAmount.ToCommaString(),
            REWARD_TYPE.CARD when UserData.IsHRCard(product.rewardId) => StringTable.Get(
                DB.Instance.FindCardProperty(product.rewardId)!.CARD_NAME_ID
            ),
            _ => StringTable.GetFormat("COMMON_DATATYPE3", product.rewardAmount.ToCommaString()),
        };
}
