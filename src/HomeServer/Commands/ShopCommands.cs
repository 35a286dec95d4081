using System.Collections.Generic;
using System.Linq;
using K.HTTP;
using K.Shop;

namespace RuneClash.HomeServer;

[Commands]
public static class ShopCommands
{
    /// <summary>Changes with the list, so that a client asks for it only once.</summary>
    private static long Hash => ServerTables.Rewards.Shop.Aggregate(17L, (hash, product) => (hash * 31) + product.id + product.priceValue);

    public static Response List(Call call, ShopPackageListRequest request) => new ShopPackageListResponse
    {
        shopPackageList = request.shopPackageHash == Hash ? null : [.. ServerTables.Rewards.Shop],
        spotGoods = [],
        shopPackageHash = Hash,
        rewardGroupHash = 1,
    };

    public static Response Buy(Call call, ShopPackageBuyRequest request)
    {
        Account account = call.Account;
        if (request.shopPackageHash != Hash)
            throw new Refusal(Result.SHOP_LIST_CHANGED);
        ShopPackageList product = ServerTables.Rewards.Shop.FirstOrDefault(product => product.id == request.shopId && product.productType == CONTENT_PRODUCT_TYPE.GOODS && product.googleId.Length == 0) ?? throw new Refusal(Result.SHOP_LIST_CHANGED);
        ShopPackages bought = BoughtOf(account, product.id);
        // limits count within their period, in minutes; without one for ever
        if (product.specificPeriod > 0 && call.Now - bought.lastBuyTimestamp >= product.specificPeriod * 60)
            bought.buyCount = 0;
        if ((product.purchaseMaxCount > 0 && bought.buyCount >= product.purchaseMaxCount) || account.pvp.topRank < product.rankCondition)
            throw new Refusal(Result.FAIL_CONTENT_LOCK);
        Bag bag = new(account);
        if (product.priceValue > 0)
            bag.Pay(product.priceItemTableItemCode, product.priceValue);
        Goods goods = bag.Add(product);
        (bought.buyCount, bought.lastBuyTimestamp) = (bought.buyCount + 1, call.Now);
        ShopPackageBuyResponse reply = bag.Tell(new ShopPackageBuyResponse { shopPackages = [bought], spotGoods = [] });
        reply.goods = goods;
        return reply;
    }

    private static ShopPackages BoughtOf(Account account, int id)
    {
        List<ShopPackages> all = account.bought;
        if (all.Find(one => one.id == id) is { } known)
            return known;
        all.Add(new ShopPackages { id = id });
        return all[^1];
    }
}
