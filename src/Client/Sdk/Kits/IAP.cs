/*
 * Forwards the game's purchases to the store through the publisher's platform. The game names the
 * store with `createIAP`, buys with `purchase`, and reports finished purchases with
 * `consumeItems`; `getRemainTransactions` finds those left over. Most of these calls return a
 * number or a bool at once, while the outcome comes to the callback, whose reply is turned into an
 * `IAPResult` and records. Functions without support go through `Refuse`, which answers in the
 * same call. The store's type is the only state that changes here.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Passes purchases on to the store of the publisher's platform.</summary>
public static class IAP
{
    public delegate void CreateIAPDelegate(IAPResult result);

    /// <summary>
    /// The `Purchase` is built from the reply even if the result is an error, so test `isSuccess`
    /// before using it.
    /// </summary>
    public delegate void PurchaseDelegate(IAPResult result, Purchase purchase);

    public delegate void ConsumeItemsDelegate(IAPResult result);

    /// <summary>
    /// The list is null, not empty, if no purchases are left.
    /// </summary>
    public delegate void GetRemainTransactionsDelegate(IAPResult result, List<Purchase>? purchases);

    /// <summary>
    /// The list is null, not empty, if the reply has no products.
    /// </summary>
    public delegate void SkuListDelegate(IAPResult result, List<IAPSku>? skuList);

    public delegate void AntiFraudDelegate(IAPResult result);

    public delegate void ReplaceSubscriptionDelegate(IAPResult result, Purchase purchase);

    public delegate void SkuCustomDelegate(IAPResult result, List<IAPSkuCustom>? skuList);

    public delegate void StartPurchaseDelegate(PurchaseStartData purchaseStartData);

    public delegate void RegisterGooglePromoDelegate(IAPResult result);

    /// <summary>
    /// Takes no arguments, because the reply is dropped and only the event itself is passed on.
    /// </summary>
    public delegate void IabBroadcastDelegate();

    public delegate void PromotionIAPDelegate(IAPResult result, string itemId);

    public delegate void SetPromotionOrderDelegate(IAPResult result);

    public delegate void GetPromotionOrderDelegate(IAPResult result, List<string>? productIdList);

    public delegate void SetPromotionVisibilityDelegate(IAPResult result);

    public delegate void GetPromotionVisibilityDelegate(IAPResult result, PromoVisibility visibility);

    public const string VERSION = "4.3.0.4300.1";

    // `Kit.Do` and `Kit.Get` take a line for the log, and then the name of the platform's method that they call.
    private static readonly Kit Kit = new("IAP", "com.velmora.gantry.VLGIAPGantry", VERSION);
    /// <summary>
    /// One shared answer for all refused functions. It is a record without setters that run later,
    /// so sharing it between callbacks is harmless. Its code is 4, so `isSuccess` is false.
    /// </summary>
    private static readonly IAPResult Unsupported = new(ResultCode.NO_SUPPORTED_API, "This API is not supported in this market.");

    /// <summary>
    /// The type last accepted by `createIAP`, or empty text before that. Only `getStoreType` reads
    /// it; the other calls take the store as an argument.
    /// </summary>
    private static string mStoreType = "";

    public static string getVersion() => VERSION;

    public static string getStoreType() => mStoreType;

    /// <summary>Does nothing but log the zone, because the store does not need it.</summary>
    public static void setZone(string zone)
    {
        Log.Debug("[IAP] setZone");
        Log.Debug(zone);
    }

    public static void setUseVlsLog(bool isUsed) => Kit.Do("setUseVlsLog", "vlg_iap_setUseVlsLog", isUsed);

    public static void setUseSkuAlert(bool isUsed) => Kit.Do("setUseSkuAlert", "vlg_iap_setUseSkuAlert", isUsed);

    /// <returns>Whether the platform knows the store. The callback tells whether the store can be used.</returns>
    public static bool createIAP(string? storeType, CreateIAPDelegate? callback)
    {
        // Checked before the callback is registered. For a missing store type the platform isn't
        // called and the callback doesn't run, so the returned false is the only sign.
        if (string.IsNullOrEmpty(storeType))
        {
            Log.Debug("[IAP] createIAP");
            return false;
        }
        bool isKnown = Kit.Get<bool>(
            "createIAP",
            "vlg_iap_createIAP",
            storeType,
            Kit.Await("SetCreateIAPCallback", callback, static (call, reply) => call(IAPResult.From(reply)))
        );
        // A store that the platform doesn't know leaves `mStoreType` as it was. After an accepted
        // type "A" and a refused "B", `getStoreType` still gives "A".
        if (!isKnown)
            return false;
        // This records only that the platform knows the store. The callback can still report that
        // it can't be used.
        mStoreType = storeType;
        return true;
    }

    public static bool createIAP(string? type, bool debuggable, string gameCode, CreateIAPDelegate? callback) => createIAP(type, callback);

    /// <param name="serverResponse">The order that the game's server has created.</param>
    public static int purchase(string serverResponse, PurchaseDelegate? callback) =>
        Kit.Get<int>(
            "purchase",
            "vlg_iap_purchase",
            serverResponse,
            Kit.Await(
                "SetPurchaseCallback",
                callback,
                static (call, reply) => call(IAPResult.From(reply), new Purchase(reply.GetString("purchase")))
            )
        );

    /// <summary>
    /// Takes the server's order out of the data and goes the same way as the overload above, so a
    /// change there applies to both.
    /// </summary>
    public static int purchase(PurchaseData purchaseData, PurchaseDelegate? listener) =>
        purchase(purchaseData.getServerResponse(), listener);

    /// <summary>Tells the store that a purchase is finished and can be deleted.</summary>
    public static int consumeItems(bool isPurchase, string serverResponse, ConsumeItemsDelegate? callback) =>
        Kit.Get<int>(
            "consumeItems",
            "vlg_iap_consumeItems",
            isPurchase,
            serverResponse,
            Kit.Await("SetConsumeItemsCallback", callback, static (call, reply) => call(IAPResult.From(reply)))
        );

    /// <summary>
    /// Passes the flag and the server's response on to the overload above. The listener gets the
    /// result in the same way.
    /// </summary>
    public static int consumeItems(ConsumeData consumeData, ConsumeItemsDelegate? listener) =>
        consumeItems(consumeData.getPurchaseFlag(), consumeData.getServerResponse(), listener);

    /// <summary>Gets purchases that were paid, but not consumed yet.</summary>
    public static int getRemainTransactions(GetRemainTransactionsDelegate? callback) =>
        Kit.Get<int>(
            "getRemainTransactions",
            "vlg_iap_getRemainTransactions",
            Kit.Await(
                "SetGetRemainTransactionsCallback",
                callback,
                static (call, reply) => call(IAPResult.From(reply), NoneIfEmpty(reply.GetRecords("purchases", Purchase.From)))
            )
        );

    /// <summary>
    /// The number returned belongs to the call. The products come with the callback, each built
    /// from one record of the reply, and an empty list is turned into null by `NoneIfEmpty`.
    /// </summary>
    public static int skuList(string storeType, SkuListDelegate? callback) =>
        Kit.Get<int>(
            "skuList",
            "vlg_iap_skuList",
            storeType,
            Kit.Await(
                "SetSkuListCallback",
                callback,
                static (call, reply) =>
                    call(IAPResult.From(reply), NoneIfEmpty(reply.GetRecords("skuList", static values => new IAPSku(values))))
            )
        );

    public static int skuList(SkuData skuData, SkuListDelegate? listener) => skuList(skuData.getStoreType(), listener);

    /// <summary>
    /// The callback gets only the result, because the reply's other contents aren't read.
    /// </summary>
    public static int antiFraud(string storeType, AntiFraudDelegate? callback) =>
        Kit.Get<int>(
            "antiFraud",
            "vlg_iap_antiFraud",
            storeType,
            Kit.Await("SetAntiFraudCallback", callback, static (call, reply) => call(IAPResult.From(reply)))
        );

    public static int antiFraud(TransactionData transactionData, AntiFraudDelegate? listener) =>
        antiFraud(transactionData.getStoreType(), listener);

    /// <summary>The callback never runs, because the store does not have this function.</summary>
    public static int replaceSubscription(string oldSubsItem, string newSubsItem, ReplaceSubscriptionDelegate? callback) =>
        Kit.Get<int>("replaceSubscription", "vlg_iap_replaceSubscription", oldSubsItem, newSubsItem);

    /// <inheritdoc cref="replaceSubscription"/>
    public static void skuListCustom(SkuData skuData, SkuCustomDelegate? callback) =>
        Kit.Do("skuListCustom", "vlg_iap_skuListCustom", skuData.toJSONString());

    /// <returns>False, because purchases always begin in the game. The callback is for those that begin in the store itself.</returns>
    public static bool setStartPurchaseDelegate(StartPurchaseDelegate? listener) => false;

    /// <summary>
    /// The platform's method takes the callbacks in another order: first <paramref name="receiver"/>, then <paramref name="listener"/>.
    /// </summary>
    public static bool registerGooglePromoListener(RegisterGooglePromoDelegate? listener, IabBroadcastDelegate? receiver)
    {
        // Kept in a variable because it goes last in the call below. Both callbacks become plain
        // `int` numbers, so the compiler wouldn't notice if they were swapped, and each event
        // would then run the wrong one.
        int register = Kit.Await("SetRegisterGooglePromoCallback", listener, static (call, reply) => call(IAPResult.From(reply)));
        return Kit.Get<bool>(
            "registerGooglePromoListener",
            "vlg_iap_registerGooglePromoListener",
            Kit.Await("SetIabBroadcastCallback", receiver, static (call, _) => call()),
            register
        );
    }

    public static bool unregisterGooglePromoListener() =>
        Kit.Get<bool>("unregisterGooglePromoListener", "vlg_iap_unregisterGooglePromoListener");

    // Functions that this store does not have. The callback gets an error at once.

    public static bool setIapObserver(PromotionIAPDelegate? listener) => Refuse("setIapObserver", () => listener?.Invoke(Unsupported, ""));

    /// <summary>
    /// Here the list is empty and not null, unlike the lists that pass through `NoneIfEmpty`. The
    /// result tells that this is a refusal.
    /// </summary>
    public static bool getPromotionOrder(GetPromotionOrderDelegate? listener) =>
        Refuse("getPromotionOrder", () => listener?.Invoke(Unsupported, []));

    public static bool setPromotionOrder(List<string> productIdList, SetPromotionOrderDelegate? listener) =>
        Refuse("setPromotionOrder", () => listener?.Invoke(Unsupported));

    /// <summary>
    /// The callback needs some visibility, so it gets `ERROR`, which can't be mistaken for `HIDE`,
    /// `SHOW` or `DEFAULT`.
    /// </summary>
    public static bool getPromotionVisibility(string productId, GetPromotionVisibilityDelegate? listener) =>
        Refuse("getPromotionVisibility", () => listener?.Invoke(Unsupported, PromoVisibility.ERROR));

    public static bool setPromotionVisibility(string productId, PromoVisibility visibility, SetPromotionVisibilityDelegate? listener) =>
        Refuse("setPromotionVisibility", () => listener?.Invoke(Unsupported));

    /// <summary>
    /// The callbacks have different signatures, so each caller wraps its own in an `Action`. The
    /// answer runs before this returns: the game sees the callback first and then false, and an
    /// exception in the callback reaches the caller. Without a callback, only the log and false
    /// remain.
    /// </summary>
    private static bool Refuse(string line, Action answer)
    {
        Log.Debug("[IAP] " + line);
        Log.Debug("[IAPAndroid] not supported API");
        answer();
        return false;
    }

    /// <summary>
    /// Gives callers one case for "nothing": null stays null and a list with 0 entries becomes
    /// null. A list with 2 entries is returned as it is, not copied.
    /// </summary>
    private static List<T>? NoneIfEmpty<T>(List<T>? list) => list is { Count: > 0 } ? list : null;
}
