using K.HTTP;
using K.Shop;

namespace RuneClash.HomeServer;

/// <summary>
/// Sells the daily goods, and the products of the shop that cost no money. <see cref="BillingCommands"/> sells the others.
/// </summary>
[Commands]
public static class ShopCommands
{
    private const int SecondsInMinute = 60;
    private const int PurchasesKept = 100;

    /// <summary>
    /// An offer for a rank has this number plus the rank as its <see cref="SpotGoods.spotType"/>. Events use lower numbers.
    /// </summary>
    private const int FirstRankOffer = 100;

    /// <summary>Changes with the ids and prices of the products. A client that sends the same hash gets no new list.</summary>
    internal static long Hash =>
        ServerTables.Rewards.Shop.Aggregate(17L, static (hash, product) => (hash * 31) + product.id + product.priceValue);

    public static Response List(Call call, ShopPackageListRequest request) =>
        new ShopPackageListResponse
        {
            shopPackageList = request.shopPackageHash == Hash ? null : [.. ServerTables.Rewards.Shop],
            spotGoods = Offers(call.Account, call.Now),
            shopPackageHash = Hash,
            rewardGroupHash = 1,
        };

    public static Response Buy(Call call, ShopPackageBuyRequest request)
    {
        if (request.shopPackageHash != Hash)
            throw new Refusal(Result.SHOP_LIST_CHANGED);
        ShopPackageList product =
            ServerTables.Rewards.Shop.FirstOrDefault(product => product.id == request.shopId && product.googleId.Length == 0)
            ?? throw new Refusal(Result.SHOP_LIST_CHANGED);
        Bag bag = new(call);
        bag.Pay(product);
        ShopPackages bought = TakeOne(call, product);
        return bag.Tell(
            new ShopPackageBuyResponse
            {
                shopPackages = [bought],
                spotGoods = Offers(call.Account, call.Now),
                bonusGoods = bag.AddBonus(product),
            },
            bag.Add(product)
        );
    }

    /// <summary>
    /// The products of running events, and the package for the highest rank that the player has reached. Clients show event products only
    /// while they are in this list, and announce the package. The package is left out once it was bought.
    /// </summary>
    internal static SpotGoods[] Offers(Account account, long now)
    {
        int rank = account.pvp.topRank;
        ShopPackageList? package = Array.Find(
            ServerTables.Rewards.Shop,
            product =>
                product.rankCondition == rank
                && product.rewardType == REWARD_TYPE.PACKAGE
                && product.productType == CONTENT_PRODUCT_TYPE.GOODS
        );
        SpotGoods[] feasts = Feasts.Offers(now);
        return package == null || account.bought.Exists(one => one.id == package.id && one.buyCount > 0)
            ? feasts
            :
            [
                .. feasts,
                new SpotGoods
                {
                    id = package.id,
                    spotType = FirstRankOffer + rank,
                    startTimestamp = package.startTimestamp,
                    endTimestamp = Season.At(now).End,
                },
            ];
    }

    /// <summary>Returns today's products. The client asks for them when its clock says that a new day has begun.</summary>
    public static Response RefreshDaily(Call call, ShopDailyRefreshRequest request) =>
        new ShopDailyRefreshResponse { user = call.Account.user, shopDailys = [.. call.Account.shopOfTheDay] };

    public static Response BuyDaily(Call call, ShopDailyBuyRequest request)
    {
        ShopDaily place = call.Account.shopOfTheDay.Find(place => place.slotNo == request.slot) ?? throw new Refusal(Result.NEED_REFRESH);
        ShopPackageList price = ServerTables.Product(place.dailyShopId);
        // a new day may have begun since the client last asked for the products, so the request must name the current product
        if (
            place.rewardPurchased > 0
            || (int)place.rewardType != request.rewardType
            || place.rewardId != request.rewardId
            || price.priceValue != request.priceAmount
        )
            throw new Refusal(Result.NEED_REFRESH);
        Bag bag = new(call);
        bag.Pay(price);
        place.rewardPurchased = 1;
        if (price.priceValue == 0)
            TimeGoesBy.Note(call.Account.freebies, Days.Of(call.Now));
        return bag.Tell(new ShopDailyBuyResponse { shopDaily = place }, bag.Add(place.rewardType, place.rewardId, place.rewardAmount));
    }

    /// <summary>Replaces the cards among today's products. Each time on the same day costs more.</summary>
    public static Response ResetDaily(Call call, ShopDailyResetRequest request)
    {
        Account account = call.Account;
        // only cards are chosen anew, so without a card in the shop the player would pay for the same products
        if (!account.shopOfTheDay.Exists(static place => place.rewardType == REWARD_TYPE.CARD))
            throw new Refusal(Result.RESET_HIT_MAX);
        Bag bag = new(call);
        bag.Pay(
            ServerTables.PriceOf(CONTENT_PRODUCT_TYPE.DAILY_SHOP_RESET, account.user.shopDailyResetCount + 1)
                ?? throw new Refusal(Result.RESET_HIT_MAX)
        );
        account.user.shopDailyResetCount++;
        TimeGoesBy.DealShop(account, call.Now);
        return new ShopDailyResetResponse
        {
            user = account.user,
            items = bag.Items,
            shopDailys = [.. account.shopOfTheDay],
        };
    }

    /// <summary>
    /// Counts a purchase. Refuses it when the player has reached the limit, already owns the Herald or skin, or can't buy the product now.
    /// </summary>
    internal static ShopPackages TakeOne(Call call, ShopPackageList product)
    {
        Check(call, product);
        return Count(call, product);
    }

    internal static void Check(Call call, ShopPackageList product)
    {
        Account account = call.Account;
        bool isOwned = product.categoryType switch
        {
            CATEGORY_TYPE.HR => account.cards.Exists(card => card.cardBaseId == product.rewardValue),
            CATEGORY_TYPE.SKIN => account.skins.Exists(skin => skin.skinId == product.rewardValue),
            _ => false,
        };
        bool isOver = call.Now < product.startTimestamp || (product.endTimestamp > 0 && call.Now >= product.endTimestamp);
        // The player must have bought the product `relayChart` first. If that product has a period, only purchases in the current one
        // count.
        bool isLocked = product.relayChart > 0 && Find(account, ServerTables.Product(product.relayChart), call.Now).buyCount == 0;
        bool isPast = product.spotType > 0 && !Array.Exists(Feasts.Offers(call.Now), offer => offer.id == product.id);
        if (product.productType != CONTENT_PRODUCT_TYPE.GOODS || isOwned || isOver || isLocked || isPast)
            throw new Refusal(Result.FAIL_CONTENT_LOCK);
        bool isSoldOut = product.purchaseMaxCount > 0 && Find(account, product, call.Now).buyCount >= product.purchaseMaxCount;
        if (isSoldOut || account.pvp.topRank < product.rankCondition)
            throw new Refusal(Result.FAIL_CONTENT_LOCK);
    }

    internal static ShopPackages Count(Call call, ShopPackageList product)
    {
        ShopPackages bought = Find(call.Account, product, call.Now);
        bought.buyCount++;
        bought.lastBuyTimestamp = call.Now;
        if (PeriodOf(product, call.Now) != null)
            call.Account.purchases.Add(new Purchase { id = product.id, time = call.Now });
        if (call.Account.purchases.Count > PurchasesKept)
            call.Account.purchases.RemoveAt(0);
        return bought;
    }

    /// <summary>
    /// The products that the player has bought, each with the number that counts now. Clients can't calculate this number if he bought the
    /// product while the clock was ahead.
    /// </summary>
    internal static ShopPackages[] Bought(Account account, long now)
    {
        foreach (ShopPackageList product in ServerTables.Rewards.Shop.Where(product => account.bought.Exists(one => one.id == product.id)))
            Find(account, product, now);
        return [.. account.bought];
    }

    /// <summary>How often the player has bought the product, in the current period if it has one.</summary>
    private static ShopPackages Find(Account account, ShopPackageList product, long now)
    {
        ShopPackages? bought = account.bought.Find(one => one.id == product.id);
        if (bought == null)
        {
            bought = new ShopPackages { id = product.id };
            account.bought.Add(bought);
        }
        if (PeriodOf(product, now) is not (long start, long end))
            return bought;
        // `purchases` can be incomplete: it keeps only the newest entries, and old accounts began without it. If it has no entry for this
        // period, but the last purchase was in this period, `buyCount` stays as it is.
        int noted = account.purchases.Count(one => one.id == product.id && one.time >= start && one.time < end);
        bool isLastInPeriod = bought.lastBuyTimestamp >= start && bought.lastBuyTimestamp < end;
        if (noted > 0 || !isLastInPeriod)
            bought.buyCount = noted;
        return bought;
    }

    /// <summary>The period in which purchases count against the limit; null = they count for ever.</summary>
    private static (long Start, long End)? PeriodOf(ShopPackageList product, long now)
    {
        if (Array.Find(Feasts.Offers(now), offer => offer.id == product.id) is { } offer)
            return (offer.startTimestamp, offer.endTimestamp);
        long period = product.specificPeriod * SecondsInMinute;
        if (product.purchaseMaxCount == 0 || period == 0)
            return null;
        long start = product.startTimestamp + ((now - product.startTimestamp) / period * period);
        return (start, start + period);
    }
}
