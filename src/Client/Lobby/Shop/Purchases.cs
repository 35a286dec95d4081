using K.HTTP;
using K.Shop;
using K.Utils;
using Orvick;

namespace RuneClash.Lobby;

/// <summary>Buys products of the shop, from the check of the price to the list of what the player got.</summary>
internal static class Purchases
{
    private const string ExcessNotice = "TXT_SHOP_EXCESS_CURRENCY_NOTICE";

    private static readonly CommonReward.PopupInfo Bought = new("TXT_POPUP_CUSTOM_ITEMLIST_SHOP_DESC", "TXT_SHOP_COMPLETE_BUY");

    /// <summary>Buys the product if it is still for sale. The offer may have ended while its window was open.</summary>
    public static void BuyIfOnSale(this ShopManager shop, ShopDataBase? product, Action bought, Action changed)
    {
        Shop_SaleButtonStatus status = product?.GetSaleStatus() ?? Shop_SaleButtonStatus.NONE;
        if (status == Shop_SaleButtonStatus.SELL_EXPIRE)
            MainSystem.ShowPopupOk(StringTable.Get("ERR_TXT_SHOP3"));
        else if (status == Shop_SaleButtonStatus.SELL)
            shop.StartPurchase(product, bought, changed);
    }

    /// <param name="bought">Runs after a successful purchase.</param>
    /// <param name="changed">
    /// Runs when the server refuses the purchase because the list of products has changed. Doesn't run for offers of the day and products
    /// that cost money.
    /// </param>
    public static void StartPurchase(this ShopManager shop, ShopDataBase? product, Action? bought = null, Action? changed = null)
    {
        if (product == null || (!product.isIAP && !CheckPrice.ItemCode(product.priceId, product.priceAmount)))
            return;
        if (!CheckMaxMoney.CheckOpenPopup(product, ExcessNotice, Buy))
            Buy();

        void Buy()
        {
            if (product.isIAP)
                BuyInStore(shop, product, Done);
            else if (product is ShopDailyData good)
                Server.Ask<ShopDailyBuyResponse>(
                    new ShopDailyBuyRequest(good.index, (int)good.rewardType, good.rewardId, good.priceId, good.priceAmount),
                    reply =>
                    {
                        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_ShopDailyBuy);
                        Tell(reply, null, Done);
                        MainSystem.LogManager.GoodsBuy(
                            VelmoraSDK.IAP.GetStoreTypeAlphabet(),
                            payAmount: "0",
                            payCountry: "",
                            product.id,
                            tid: "",
                            marketTid: "",
                            promotedIap: "N",
                            package: null,
                            verified: null,
                            reply
                        );
                    },
                    () => shop.SendShopPackageList()
                );
            else
                BuyPackage(shop, product, Done, changed);
        }

        void Done()
        {
            bought?.Invoke();
            shop.TellBought();
        }
    }

    /// <summary>Asks the server for the products. It sends them only if they have changed.</summary>
    public static void SendShopPackageList(this ShopManager shop) => SendShopPackageList(shop, false);

    /// <param name="isOver">
    /// Whether the windows have to update even if the products are the same, for example because a sale has ended.
    /// </param>
    public static void SendShopPackageList(this ShopManager shop, bool isOver)
    {
        // the reply may also change the special offers, without a new list of products
        string offers = string.Concat(shop.Offers);
        Server.Ask<ShopPackageListResponse>(
            new ShopPackageListRequest(shop.Packages.Count > 0 ? shop.GetShopPackageHash(false) : 0, shop.GetRewardGroupHash()),
            reply =>
            {
                shop.SaveShopPackageHash();
                shop.TellListed(isOver || reply.shopPackageList is { Length: > 0 } || string.Concat(shop.Offers) != offers);
            },
            () => shop.TellListed(isOver)
        );
    }

    private static void BuyPackage(ShopManager shop, ShopDataBase product, Action done, Action? changed) =>
        Server.Ask<ShopPackageBuyResponse>(
            new ShopPackageBuyRequest(product.id, shop.GetShopPackageHash(read: false), shop.GetRewardGroupHash()),
            reply =>
            {
                // the only error that arrives here means that the list of products has changed
                if (reply._error != 0)
                {
                    changed?.Invoke();
                    MainSystem.ShowPopupOk(
                        StringTable.Get("ERR_TXT_SHOP1"),
                        shop.SendShopPackageList,
                        StringTable.Get("TXT_SHOP_ERR_POPUP_TITLE")
                    );
                    return;
                }
                Tell(reply, reply.bonusGoods, done);
                if (product.rewardType == REWARD_TYPE.PACKAGE)
                    MarketingSDK.MeasureEvent("package_buy");
                MainSystem.LogManager.GoodsBuy(
                    VelmoraSDK.IAP.GetStoreTypeAlphabet(),
                    payAmount: "0",
                    payCountry: "",
                    product.id,
                    tid: "",
                    marketTid: "",
                    promotedIap: "N",
                    reply,
                    verified: null,
                    daily: null
                );
            },
            Server.Stay
        );

    /// <summary>
    /// Buys a product for money. `VelmoraSDK.IAP` shows the goods. If a paid purchase was interrupted, `CheckRemainTrasactions` gives them
    /// later.
    /// </summary>
    private static void BuyInStore(ShopManager shop, ShopDataBase product, Action done) =>
        VelmoraSDK.Instance.IAP_.StartPurchase(
            product.baseData!.itemID,
            product.id,
            isPromotedIAP: false,
            result =>
            {
                if (result == VelmoraSDK.IAP.Result.Success)
                    done();
                else if (result == VelmoraSDK.IAP.Result.Fail_Initialize)
                    shop.SendShopPackageList();
            }
        );

    /// <summary>Shows what the player got. A bonus is listed together with the purchase.</summary>
    private static void Tell(RewardResponse reply, Goods? bonus, Action done)
    {
        if (bonus == null)
            Gifts.Show(reply, reply.goods?.reward?.type ?? REWARD_TYPE.NONE, reply.goods?.reward?.id ?? 0, done, Bought);
        else
            PopupRewardList.Show([.. CommonReward.GetList(reply, null) ?? [], .. CommonReward.GetList(bonus, null) ?? []], done, Bought);
    }
}
