using K.HTTP;
using K.Utils;
using Orvick;
using RuneClash.Accounts;
using RuneClash.App;

namespace K.Shop;

/// <summary>How a product stands right now.</summary>
public enum Shop_SaleButtonStatus
{
    /// <summary>Whoever passes it asks for the current state.</summary>
    NONE = 0,
    SELL_STOP = 1,
    SELL = 2,
    SELL_EXPIRE = 3,

    /// <summary>Shown already, sold later.</summary>
    COMING_SOON = 4,

    /// <summary>Bought as often as one may, or owned.</summary>
    FULL_BUY_COUNT = 5,
    RANK_LESS = 6,

    /// <summary>A look for a Herald whom the player lacks.</summary>
    ONLY_SKIN_NO_HAVE_HR = 7,
    ALREADY_HAVE_HR = 8,
}

/// <summary>Something that the shop sells, as a window asks for it: made for each list, and forgotten with it.</summary>
/// <param name="product">What the server says of it. None answers 0 and "" to everything.</param>
public abstract class ShopDataBase(ShopPackageList? product)
{
    /// <summary>The player has not seen it in its list yet.</summary>
    public bool isNew;

    public ShopPackageList? baseData => product;

    public int id => product?.id ?? 0;

    public virtual REWARD_TYPE rewardType => product?.rewardType ?? REWARD_TYPE.NONE;

    public virtual int rewardId => product?.rewardValue ?? 0;

    /// <summary>With what comes on top.</summary>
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

    /// <summary>Paid in the store.</summary>
    public bool isIAP => product?.isIAP == true;

    /// <summary>Percent: above 0 on top of the goods, below 0 off the price.</summary>
    public int getBonus => product?.badgeBonus ?? 0;

    public int rankCondition => product?.rankCondition ?? 0;

    public int relayBaseID => product?.relayBaseID ?? 0;

    /// <summary>What the player gets, one by one.</summary>
    public virtual List<Reward> Rewards => product?.GetRewardList() ?? [];

    public abstract Shop_SaleButtonStatus GetSaleStatus();

    /// <returns>The words for a product that can't be bought; "" for one that can.</returns>
    public string GetSaleStatusButtonString() =>
        GetSaleStatus() switch
        {
            Shop_SaleButtonStatus.SELL_EXPIRE => "TXT_SHOP_SALE_EXPIRE",
            Shop_SaleButtonStatus.COMING_SOON => "TXT_SHOP_SALE_SOON",
            Shop_SaleButtonStatus.FULL_BUY_COUNT => isFree ? "TXT_SHOP_COMPLETE_BUY" : "TXT_SHOP_SALE_FULL_BUY_COUNT",
            Shop_SaleButtonStatus.ALREADY_HAVE_HR => "SHOP_UI_NOT_AVAILABLE_FOR_PURCHASE",
            _ => "",
        };

    /// <returns>Whether the price is shown. What only the player lacks still has one.</returns>
    public bool GetSalePriceType(Shop_SaleButtonStatus status) =>
        (status == Shop_SaleButtonStatus.NONE ? GetSaleStatus() : status)
            is Shop_SaleButtonStatus.SELL
                or Shop_SaleButtonStatus.RANK_LESS
                or Shop_SaleButtonStatus.ONLY_SKIN_NO_HAVE_HR;
}

/// <summary>One good of the day. Its price is that of a product which stands for all goods of its kind.</summary>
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

    /// <summary>Whoever still looks at one when others are laid out comes too late for it.</summary>
    public override Shop_SaleButtonStatus GetSaleStatus() =>
        slot.isPurchased ? Shop_SaleButtonStatus.FULL_BUY_COUNT
        : ShopManager.Instance.ShopDailys.Contains(slot) ? Shop_SaleButtonStatus.SELL
        : Shop_SaleButtonStatus.SELL_EXPIRE;
}

/// <summary>One product of the catalogue, with what the player bought of it and the offer that it may belong to.</summary>
public sealed class ShopData(ShopPackageList product, ShopPackages? bought, SpotGoods? spot) : ShopDataBase(product)
{
    public ShopPackageList Product => baseData!;

    /// <summary>In the period that runs; of an offer that comes back, since it did.</summary>
    public int BuyCount
    {
        get
        {
            int count = bought?.buyCount ?? 0;
            Product.BuyCount(ref count, bought?.lastBuyTimestamp ?? 0, 0);
            return isSpot && bought?.lastBuyTimestamp < spot?.startTimestamp ? 0 : count;
        }
    }

    /// <summary>As often as one may, or he has all that lies in it.</summary>
    public bool IsBoughtOut =>
        (Product.isLimitCount && BuyCount >= Product.purchaseMaxCount)
        || (Rewards is { Count: > 0 } goods && goods.TrueForAll(Player.IsDuplicateSelected));

    public override bool isHot => Product.badgeHot > 0 && GetSaleStatus() == Shop_SaleButtonStatus.SELL;

    private static UserData Player => MainSystem.userData;

    /// <summary>As the store writes it, else as the server does.</summary>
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
        Shop_SaleButtonStatus cards = GetSaleStatusByType();
        return IsBoughtOut ? Shop_SaleButtonStatus.FULL_BUY_COUNT
            : Product.endTimestamp > 0 && now >= Product.endTimestamp ? Shop_SaleButtonStatus.SELL_EXPIRE
            : now >= Product.dueTimestamp && now < Product.startTimestamp ? Shop_SaleButtonStatus.COMING_SOON
            : cards != Shop_SaleButtonStatus.NONE ? cards
            : now < Product.startTimestamp ? Shop_SaleButtonStatus.SELL_STOP
            : Shop_SaleButtonStatus.SELL;
    }

    /// <summary>The first card in it decides.</summary>
    private Shop_SaleButtonStatus GetSaleStatusByType() =>
        Rewards
            .Prepend(new() { type = rewardType, id = rewardId })
            .Where(static reward => reward.type == REWARD_TYPE.CARD)
            .Select(static reward =>
                UserData.IsHRCard(reward.id) && Player.IsHaveCard(reward.id)
                    ? Shop_SaleButtonStatus.ALREADY_HAVE_HR
                    : Shop_SaleButtonStatus.SELL
            )
            .FirstOrDefault();
}
