using K.HTTP;
using K.Utils;
using Orvick;
using RuneClash.Accounts;
using RuneClash.App;

namespace K.Shop;

/// <summary>Whether a product can be bought now, and why not.</summary>
public enum Shop_SaleButtonStatus
{
    /// <summary>No status. <see cref="ShopDataBase.GetSalePriceType"/> then looks up the current one.</summary>
    NONE = 0,
    SELL_STOP = 1,
    SELL = 2,
    SELL_EXPIRE = 3,

    /// <summary>Shown, but not on sale yet.</summary>
    COMING_SOON = 4,

    /// <summary>The player has bought it as often as he may, or owns it.</summary>
    FULL_BUY_COUNT = 5,
    RANK_LESS = 6,

    /// <summary>A skin for a Herald whom the player doesn't own.</summary>
    ONLY_SKIN_NO_HAVE_HR = 7,
    ALREADY_HAVE_HR = 8,
}

/// <summary>
/// A product of the shop, with all that a window shows of it. <see cref="ShopManager"/> creates new objects for each list.
/// </summary>
/// <param name="product">The product as the server describes it. If it is null, the values that come from it are 0 or empty.</param>
public abstract class ShopDataBase(ShopPackageList? product)
{
    /// <summary>The product is marked as new, because the player has not seen this offer in the shop yet.</summary>
    public bool isNew;

    public ShopPackageList? baseData => product;

    public int id => product?.id ?? 0;

    public virtual REWARD_TYPE rewardType => product?.rewardType ?? REWARD_TYPE.NONE;

    public virtual int rewardId => product?.rewardValue ?? 0;

    /// <summary>Including the bonus.</summary>
    public virtual int rewardAmount => (product?.rewardCount ?? 0) + (product?.moneyBonusAmount ?? 0);

    public int priceId => product?.priceItemTableItemCode ?? 0;

    public int priceAmount => product?.priceValue ?? 0;

    public virtual string name => product?.name ?? "";

    public string desc => product?.desc ?? "";

    public virtual string atlas => product?.atlas ?? "";

    public virtual string image => product?.image ?? "";

    public virtual CATEGORY_TYPE categoryType => product?.categoryType ?? CATEGORY_TYPE.NONE;

    public virtual bool isHot => false;

    public bool isSpot => product?.isSpot == true;

    public bool isRelay => product?.isRelay == true;

    public virtual bool isDaily => false;

    public bool isFree => !isIAP && priceAmount == 0;

    /// <summary>Bought in the platform's store, not with gold or gems.</summary>
    public bool isIAP => product?.isIAP == true;

    /// <summary>Percentage on the product's badge. Above 0 it is a bonus, below 0 a discount.</summary>
    public int getBonus => product?.badgeBonus ?? 0;

    public int rankCondition => product?.rankCondition ?? 0;

    public int relayBaseID => product?.relayBaseID ?? 0;

    /// <summary>The rewards that the product contains, without its bonus.</summary>
    public virtual List<Reward> Rewards => product?.GetRewardList() ?? [];

    public abstract Shop_SaleButtonStatus GetSaleStatus();

    /// <returns>
    /// Key of the text that tells why the product can't be bought. Empty if it can, or if there is no text for the reason.
    /// </returns>
    public string GetSaleStatusButtonString() =>
        GetSaleStatus() switch
        {
            Shop_SaleButtonStatus.SELL_EXPIRE => "TXT_SHOP_SALE_EXPIRE",
            Shop_SaleButtonStatus.COMING_SOON => "TXT_SHOP_SALE_SOON",
            Shop_SaleButtonStatus.FULL_BUY_COUNT => isFree ? "TXT_SHOP_COMPLETE_BUY" : "TXT_SHOP_SALE_FULL_BUY_COUNT",
            Shop_SaleButtonStatus.ALREADY_HAVE_HR => "SHOP_UI_NOT_AVAILABLE_FOR_PURCHASE",
            _ => "",
        };

    /// <returns>Whether the price is shown. It is also shown if the player lacks the rank or the Herald for the product.</returns>
    public bool GetSalePriceType(Shop_SaleButtonStatus status) =>
        (status == Shop_SaleButtonStatus.NONE ? GetSaleStatus() : status)
            is Shop_SaleButtonStatus.SELL
                or Shop_SaleButtonStatus.RANK_LESS
                or Shop_SaleButtonStatus.ONLY_SKIN_NO_HAVE_HR;
}

/// <summary>One of the daily goods. The shop product <paramref name="price"/> sets what it costs.</summary>
public sealed class ShopDailyData(ShopDaily slot, ShopPackageList? price) : ShopDataBase(price)
{
    private readonly CommonProperty? look = CommonReward.FindCommonProperty(slot.rewardType, slot.rewardId);

    public int index => slot.slotNo;

    public override REWARD_TYPE rewardType => slot.rewardType;

    public override int rewardId => slot.rewardId;

    public override int rewardAmount => slot.rewardAmount;

    public override string name => look?.NAME ?? base.name;

    public override string atlas => look?.ATLAS ?? base.atlas;

    public override string image => look?.IMAGE ?? base.image;

    public override CATEGORY_TYPE categoryType => CATEGORY_TYPE.DAILY;

    public override bool isDaily => true;

    public override List<Reward> Rewards => [CommonReward.GetData(rewardType, rewardId, rewardAmount, false)];

    /// <summary>The daily goods may have changed while the player still looks at an old one. Then it has expired.</summary>
    public override Shop_SaleButtonStatus GetSaleStatus() =>
        slot.isPurchased ? Shop_SaleButtonStatus.FULL_BUY_COUNT
        : ShopManager.Instance.ShopDailys.Contains(slot) ? Shop_SaleButtonStatus.SELL
        : Shop_SaleButtonStatus.SELL_EXPIRE;
}

/// <summary>A product of the catalogue, with the player's purchases and the limited offer to which it may belong.</summary>
public sealed class ShopData(ShopPackageList product, ShopPackages? bought, SpotGoods? spot) : ShopDataBase(product)
{
    public ShopPackageList Product => baseData!;

    /// <summary>Purchases in the current period. For a limited offer, they are counted anew each time the offer comes back.</summary>
    public int BuyCount
    {
        get
        {
            int count = bought?.buyCount ?? 0;
            Product.BuyCount(ref count, bought?.lastBuyTimestamp ?? 0, 0);
            return isSpot && bought?.lastBuyTimestamp < spot?.startTimestamp ? 0 : count;
        }
    }

    /// <summary>The player has bought it as often as he may, or it contains only emoticons and portraits that he owns.</summary>
    public bool IsBoughtOut =>
        (Product.isLimitCount && BuyCount >= Product.purchaseMaxCount)
        || (Rewards is { Count: > 0 } goods && goods.TrueForAll(Player.IsDuplicateSelected));

    public override bool isHot => Product.badgeHot > 0 && GetSaleStatus() == Shop_SaleButtonStatus.SELL;

    private static UserData Player => MainSystem.userData;

    /// <summary>The price as the store writes it. If the store doesn't know the product, the price from the server.</summary>
    public string GetDispAmount() =>
        VelmoraSDK.Instance.IAP_.FindSku(Product.itemID)?.getDispAmount()
        ?? (Product.dispamount == "" ? "" : StringTable.Get(Product.dispamount));

    public override Shop_SaleButtonStatus GetSaleStatus()
    {
        long now = KServerTime.GetTime();
        if (categoryType == CATEGORY_TYPE.HR)
        {
            return Player.IsHaveCard(rewardId) ? Shop_SaleButtonStatus.FULL_BUY_COUNT
                : Player.TopRank >= rankCondition ? Shop_SaleButtonStatus.SELL
                : Shop_SaleButtonStatus.RANK_LESS;
        }
        if (categoryType == CATEGORY_TYPE.SKIN)
        {
            return Player.IsHaveSkin(rewardId) ? Shop_SaleButtonStatus.FULL_BUY_COUNT
                : Player.IsHaveSkinHR(rewardId) ? Shop_SaleButtonStatus.SELL
                : Shop_SaleButtonStatus.ONLY_SKIN_NO_HAVE_HR;
        }
        if (isSpot && spot != null)
        {
            return now < spot.startTimestamp || spot.endTimestamp < now ? Shop_SaleButtonStatus.SELL_EXPIRE
                : IsBoughtOut ? Shop_SaleButtonStatus.FULL_BUY_COUNT
                : spot.IsActive(now) ? Shop_SaleButtonStatus.SELL
                : Shop_SaleButtonStatus.SELL_STOP;
        }
        Shop_SaleButtonStatus statusByCard = GetSaleStatusByType();
        return IsBoughtOut ? Shop_SaleButtonStatus.FULL_BUY_COUNT
            : Product.endTimestamp > 0 && now >= Product.endTimestamp ? Shop_SaleButtonStatus.SELL_EXPIRE
            : now >= Product.dueTimestamp && now < Product.startTimestamp ? Shop_SaleButtonStatus.COMING_SOON
            : statusByCard != Shop_SaleButtonStatus.NONE ? statusByCard
            : now < Product.startTimestamp ? Shop_SaleButtonStatus.SELL_STOP
            : Shop_SaleButtonStatus.SELL;
    }

    /// <returns>
    /// <see cref="Shop_SaleButtonStatus.ALREADY_HAVE_HR"/> if the first card in the product is a Herald whom the player owns,
    /// <see cref="Shop_SaleButtonStatus.SELL"/> if it is any other card, and <see cref="Shop_SaleButtonStatus.NONE"/> if there is no card.
    /// </returns>
    private Shop_SaleButtonStatus GetSaleStatusByType()
    {
        Reward? card = Rewards
            .Prepend(new() { type = rewardType, id = rewardId })
            .FirstOrDefault(static reward => reward.type == REWARD_TYPE.CARD);
        if (card == null)
            return Shop_SaleButtonStatus.NONE;
        return UserData.IsHRCard(card.id) && Player.IsHaveCard(card.id)
            ? Shop_SaleButtonStatus.ALREADY_HAVE_HR
            : Shop_SaleButtonStatus.SELL;
    }
}
