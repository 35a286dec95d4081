using System.Globalization;
using K.HTTP;

namespace RuneClash.Sdk;

/// <summary>
/// A test store, which tells the player that it is one. It takes no money, but apart from that its purchases are real: each is stored until
/// the game reports that it is finished.
/// </summary>
internal sealed class HomeStore(HomePlatform home)
{
    public const string VERSION = "home";

    /// <summary>The currency code that is reserved for tests.</summary>
    private const string Currency = "XTS";

    private const long MicrosInCent = 10_000;

    private ShopPackageList[]? products;

    /// <summary>The products that the game sells for money.</summary>
    private ShopPackageList[] Products => products ??= ReadProducts();

    public bool vlg_iap_createIAP(string store, int handler)
    {
        home.Succeed(handler);
        return true;
    }

    public int vlg_iap_antiFraud(string store, int handler) => Succeed(handler);

    public int vlg_iap_skuList(string store, int handler) => Succeed(handler, ("skuList", Array.ConvertAll(Products, Describe)));

    private static Dictionary<string, object?> Describe(ShopPackageList product) =>
        new()
        {
            ["PRODUCT_NO"] = product.googleId,
            ["STORE_PRODUCT_NO"] = product.googleId,
            ["AMOUNT"] = AmountOf(product),
            ["CURRENCY_CD"] = Currency,
            ["CURRENCY_SYMBOL"] = "",
            ["DISP_AMOUNT"] = product.dispamount,
            ["PRODUCT_NAME"] = StringTable.Get(product.name),
            ["PRODUCT_NOTE"] = StringTable.Get(product.desc),
            ["DISCOUNT_RATE"] = "0",
            ["IMG_URL"] = "",
            ["SOURCE"] = "store",
        };

    /// <param name="order">The order that the game's server has created.</param>
    public int vlg_iap_purchase(string order, int handler)
    {
        IDictionary<string, object?> told = JsonTree.ParseObject(order) ?? [];
        string transaction = TextOf(told, "transactionId");
        string productId = TextOf(told, "productId");
        if (transaction.Length == 0 || Array.Find(Products, product => product.googleId == productId) is not { } product)
            home.Fail(handler, VelmoraS.Result.INVALID_PARAM, "The order names nothing that is sold here.");
        else if (!HomePages.IsRead)
            // nobody can answer the question, for example because the game has no window
            Cancel();
        else
            Gantry.Engine.Post(() =>
            {
                MainSystem.ShowLoading(false);
                MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
                    window
                        .GetUI<PopupOkCancel>()
                        ?.Show(
                            StringTable.Get("PLATFORM_STORE_TITLE"),
                            StringTable.GetFormat("PLATFORM_STORE_TEXT", StringTable.Get(product.name), product.dispamount),
                            Buy,
                            Cancel,
                            StringTable.Get("PLATFORM_STORE_BUY"),
                            _bottomTxt: StringTable.Get("PLATFORM_STORE_NOTE")
                        )
                );
            });
        return 0;

        void Cancel() => home.Fail(handler, VelmoraS.Result.USER_CANCELED, "The player did not buy it.");

        void Buy()
        {
            Dictionary<string, string> purchase = Record(transaction, product);
            home.State.Purchases[transaction] = purchase;
            // save twice, so that the backup of the file contains the purchase, too
            if (home.Save() && home.Save())
            {
                home.Succeed(handler, ("purchase", VelmoraS.Internal.Utils.ToJson(purchase)));
                return;
            }
            // the player must not pay for a purchase that can't be saved
            home.State.Purchases.Remove(transaction);
            home.Fail(handler, VelmoraS.Result.SERVICE, "The purchase can't be written down.");
        }
    }

    public int vlg_iap_consumeItems(bool isPurchase, string answer, int handler)
    {
        if (home.State.Purchases.Remove(TextOf(JsonTree.ParseObject(answer) ?? [], "transactionId")))
            home.Save();
        return Succeed(handler);
    }

    /// <summary>
    /// Returns only purchases of the account that is in use, because the server would refuse others. While the player uses the account of
    /// another computer, the purchases of this computer's own account wait.
    /// </summary>
    public int vlg_iap_getRemainTransactions(int handler) =>
        Succeed(
            handler,
            ("purchases", home.State.Purchases.Values.Where(purchase => purchase["platformId"] == home.State.PlayerId).ToArray())
        );

    private static string AmountOf(ShopPackageList product) => (product.priceValue / 100m).ToString("0.00", CultureInfo.InvariantCulture);

    private static string TextOf(IDictionary<string, object?> values, string key) =>
        values.TryGetValue(key, out object? value) ? JsonTree.ToText(value) : "";

    private static ShopPackageList[] ReadProducts()
    {
        SerializeTable.Serialize(LogicMain.ResourceLoader.LoadAssetText("logics/table/shop_package.csv", true), out ShopPackageList[] all);
        return Array.FindAll(all, static product => product.isIAP);
    }

    /// <summary>Contains all keys that the game expects in a purchase, even if they have no value here.</summary>
    private Dictionary<string, string> Record(string transaction, ShopPackageList product) =>
        new()
        {
            ["transactionId"] = transaction,
            ["storeType"] = Orvick.VelmoraSDK.IAP.StoreTypeName,
            ["applicationId"] = Orvick.VelmoraSDK.GameCode,
            ["productId"] = product.googleId,
            ["marketTID"] = "test-" + transaction,
            ["currencyCodeOnMarket"] = Currency,
            ["amountMicrosOnMarket"] = (product.priceValue * MicrosInCent).ToString(CultureInfo.InvariantCulture),
            ["ipaddr"] = "",
            ["promoFlag"] = "",
            ["purchaseData"] = "",
            ["signature"] = "",
            ["receiptData"] = "",
            ["adid"] = "",
            ["platformId"] = home.State.PlayerId,
            ["vlDeviceKey"] = home.State.DeviceKey,
            ["originSubsKey"] = "",
        };

    private int Succeed(int handler, params ReadOnlySpan<(string Key, object? Value)> more)
    {
        home.Succeed(handler, more);
        return 0;
    }
}
