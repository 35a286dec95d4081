using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Accounts;

// Lists of products for the windows.
public sealed partial class ShopManager
{
    private static UserData Player => MainSystem.userData;

    /// <summary>
    /// The products in a tab. Those for which the player lacks the rank or the Herald come after the others, and those that he can't buy
    /// again come last.
    /// </summary>
    public List<ShopDataBase> GetShopDataList(CATEGORY_TYPE type)
    {
        if (type == CATEGORY_TYPE.DAILY)
            return GoodsOfTheDay();
        long now = KServerTime.GetTime();
        HashSet<int>? seen = SeenIn(type);
        List<ShopDataBase> list =
        [
            .. products
                .Values.Where(product => CheckValidShopData(type, product, now))
                .Select(GetShopData)
                .Where(CheckValidRelay)
                .OrderBy(static data => PlaceOf(data.GetSaleStatus()))
                .ThenBy(data => now < data.Product.startTimestamp)
                .ThenBy(static data => data.Product.displayOrder),
        ];
        MarkNew(list, seen);
        return list;
    }

    /// <summary>Products that set the price of something else, such as new daily goods or another name for the team.</summary>
    public List<ShopData> GetDataListProduct(CONTENT_PRODUCT_TYPE type) =>
        [.. products.Values.Where(product => product.productType == type).Select(GetShopData)];

    public ShopData? GetShopData(int id) => GetShopPackageList(id) is { } product ? GetShopData(product) : null;

    /// <summary>The product that sells just this reward. null if there is none.</summary>
    public ShopData? FindProduct(REWARD_TYPE type, int id) =>
        products
            .Values.Where(product =>
                product.productType == CONTENT_PRODUCT_TYPE.GOODS && product.rewardType == type && product.rewardValue == id
            )
            .Select(GetShopData)
            .FirstOrDefault();

    public ShopData GetShopData(ShopPackageList product) => new(product, GetShopPackages(product.id), GetSpotGoods(product.spotType));

    /// <summary>Server time at which the daily goods change.</summary>
    internal static long NextDay => Player.USER?.nextShopDailyRefreshTimestamp ?? 0;

    /// <returns>Seconds until the daily goods change. 0 or less = the client doesn't have the current goods yet.</returns>
    public static long GetShopDailyRemainTime() => Instance.dailyUntil == NextDay ? NextDay - KServerTime.GetTime() : 0;

    public bool IsFreeShopDaily() =>
        ShopDailys.Any(slot => !slot.isPurchased && (GetShopPackageList(slot.dailyShopId)?.priceValue ?? 0) == 0);

    private static int PlaceOf(Shop_SaleButtonStatus status) =>
        status switch
        {
            Shop_SaleButtonStatus.FULL_BUY_COUNT => 2,
            Shop_SaleButtonStatus.RANK_LESS or Shop_SaleButtonStatus.ONLY_SKIN_NO_HAVE_HR => 1,
            _ => 0,
        };

    private List<ShopDataBase> GoodsOfTheDay()
    {
        bool isNew = IsNewShopDaily();
        List<ShopDataBase> list =
        [
            .. ShopDailys
                .Where(static slot => CommonReward.FindCommonProperty(slot.rewardType, slot.rewardId) != null)
                .OrderBy(static slot => slot.isPurchased)
                .ThenBy(static slot => slot.slotNo)
                .Select(slot => new ShopDailyData(slot, GetShopPackageList(slot.dailyShopId))),
        ];
        list.ForEach(data => data.isNew = isNew);
        return list;
    }

    private bool CheckValidShopData(CATEGORY_TYPE type, ShopPackageList product, long now)
    {
        if (product.categoryType != type || product.productType != CONTENT_PRODUCT_TYPE.GOODS)
            return false;
        if (
            !product.isPurchasedDisplay
            && (GetShopData(product).IsBoughtOut || (product.rewardType == REWARD_TYPE.CARD && Player.IsHaveCard(product.rewardValue)))
        )
            return false;
        bool isOffered = product.isSpot
            ? GetSpotGoods(product.spotType) is { } offer && offer.id == product.id && offer.IsActive(now)
            : IsShown(product, now);
        if (!isOffered)
            return false;
        return type switch
        {
            CATEGORY_TYPE.GOLD or CATEGORY_TYPE.GEM or CATEGORY_TYPE.GOLD_PACKGE => true,
            CATEGORY_TYPE.HR => now >= product.startTimestamp && DB.Instance.FindCardProperty(product.rewardValue) != null,
            CATEGORY_TYPE.PACKAGE => Player.TopRank >= product.rankCondition,
            CATEGORY_TYPE.SKIN => DB.Instance.GetHRSkinProperty(product.rewardValue) is { } skin
                && DB.Instance.FindCardProperty(skin.REPLACE_CARD_ID) != null,
            CATEGORY_TYPE.EMOTICON => DB.Instance.FindEmoticonProperty(product.rewardValue) is { } emoticon
                && emoticon.LUMENPASS_GROUP_ID <= Player.lumenPassGroupId,
            _ => false,
        };
    }

    /// <summary>Whether the time allows the product to be listed. A `dueTimestamp` allows it before the product is on sale.</summary>
    private static bool IsShown(ShopPackageList product, long now) =>
        now >= (product.dueTimestamp == 0 ? product.startTimestamp : product.dueTimestamp)
        && (product.endTimestamp <= 0 || now < product.endTimestamp);

    /// <summary>Of products that are sold one after the other, only the next one is listed.</summary>
    private bool CheckValidRelay(ShopData data) =>
        !data.isRelay
        || (
            GetRelayList(data.relayBaseID) is { } chain
            && chain.Find(id => GetShopData(id) is { IsBoughtOut: false }) == data.id
            && data.Product.isLimitCount
        );
}
