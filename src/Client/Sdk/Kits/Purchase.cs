/*
 * Keeps one purchase as a table of texts under the store's keys and turns it into the JSON text
 * for the game's server. The table is filled in one of two ways: the constructor reads the store's
 * text strictly and stops at a gap, while From takes whatever an entry of the unfinished list has.
 * The getters look into the table at each call and give a default for a missing entry.
 * toJSONString builds on the same lookups, so a later setTransactionId shows in the next text.
 */
using System.Globalization;
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>A purchase as the store records it. The game's server gets it as text and gives the goods for it.</summary>
public sealed class Purchase
{
    private const string NoAddress = "0.0.0.0";
    private const string NoPromotion = "N";

    /// <summary>
    /// Keys of the store's text, in the order in which the constructor reads them. It stops at the first one that is missing. It doesn't
    /// read <c>sdkVer</c>, but sets it.
    /// </summary>
    private static readonly string[] Keys =
    [
        "transactionId",
        "storeType",
        "applicationId",
        "productId",
        "marketTID",
        "currencyCodeOnMarket",
        "amountMicrosOnMarket",
        "ipaddr",
        "promoFlag",
        "purchaseData",
        "signature",
        "receiptData",
        "adid",
        "platformId",
        "vlDeviceKey",
        "sdkVer",
        "originSubsKey",
    ];

    /// <summary>
    /// A missing entry differs from an empty one: Mend replaces an empty text, but adds nothing for
    /// a missing key.
    /// </summary>
    private readonly Dictionary<string, string> texts = [];

    public Purchase() { }

    public Purchase(string? json)
    {
        if (json == null)
            return;
        // If the text yields no object, the empty table makes the loop fail at "transactionId", so
        // the purchase stays empty and its id reads as 0.
        IDictionary<string, object?> values = JsonTree.ParseObject(json) ?? [];
        foreach (string key in Keys)
        {
            if (key == "sdkVer")
            {
                texts[key] = IAP.VERSION;
                continue;
            }
            // Null counts as missing. An empty text passes, except for the transaction id, which
            // has to be a number.
            if (!values.TryGetValue(key, out object? value) || value == null || (key == "transactionId" && !TryReadNumber(value)))
            {
                // this value is optional, and the last one
                if (key == "originSubsKey")
                    break;
                Gantry.Log.Warning($"The value \"{key}\" of a purchase is missing or wrong.");
                // What has been read so far is kept. Without "ipaddr", for example, the seven
                // texts before it stay, but the later ones, the SDK version and the mending below
                // are skipped.
                return;
            }
            texts[key] = JsonTree.ToText(value);
        }
        // Here the required keys are present, so these three calls replace texts that are empty.
        Mend("productId", values.TryGetValue("itemId", out object? item) ? JsonTree.ToText(item) : "");
        Mend("ipaddr", NoAddress);
        Mend("promoFlag", NoPromotion);
    }

    /// <summary>
    /// Gives 0 for a missing or unreadable id, so a caller can't tell that from a real id of 0.
    /// </summary>
    public long getTransactionId() =>
        long.TryParse(Text("transactionId"), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long id) ? id : 0;

    public void setTransactionId(long id) => texts["transactionId"] = id.ToString(CultureInfo.InvariantCulture);

    public string getStoreType() => Text("storeType");

    public string getApplicationId() => Text("applicationId");

    public string getProductId() => Text("productId");

    public string getTransactionIdOnMarket() => Text("marketTID");

    public string getCurrencyCodeOnMarket() => Text("currencyCodeOnMarket");

    public string getAmountMicrosOnMarket() => Text("amountMicrosOnMarket");

    public string getIpaddr() => Text("ipaddr");

    public string getPurchaseData() => Text("purchaseData");

    public string getSignature() => Text("signature");

    public string getReceipt() => Text("receiptData");

    public string getPromoFlag() => texts.GetValueOrDefault("promoFlag", NoPromotion);

    public string getAdid() => Text("adid");

    public string getSdkVersion() => Text("sdkVer");

    public string getPlatformId() => Text("platformId");

    public string getVLDeviceKey() => Text("vlDeviceKey");

    public string getOriginSubsKey() => Text("originSubsKey");

    /// <summary>Transaction id and product id are contained twice, under two names each.</summary>
    public string toJSONString()
    {
        string transaction = getTransactionId().ToString(CultureInfo.InvariantCulture);
        // Keeps the members in the order in which they are added, so moving a line here moves the
        // member.
        OrderedDictionary<string, object?> members = new()
        {
            ["transactionId"] = transaction,
            ["tId"] = transaction,
            ["storeType"] = getStoreType(),
            ["applicationId"] = getApplicationId(),
            ["itemId"] = getProductId(),
            ["productId"] = getProductId(),
        };
        foreach (
            string key in (string[])
                ["marketTID", "currencyCodeOnMarket", "amountMicrosOnMarket", "ipaddr", "purchaseData", "signature", "receiptData"]
        )
            members[key] = Text(key);
        members["promoFlag"] = getPromoFlag();
        foreach (string key in (string[])["adid", "sdkVer", "platformId", "vlDeviceKey"])
            members[key] = Text(key);
        // This member is left out when it is empty, while the others are written as empty texts.
        if (getOriginSubsKey().Length > 0)
            members["originSubsKey"] = getOriginSubsKey();
        return Utils.ToJson(members);
    }

    /// <summary>Reads an entry from the list of unfinished purchases, in which each value may be missing.</summary>
    internal static Purchase From(IDictionary<string, object?> values)
    {
        Purchase purchase = new();
        purchase.setTransactionId(values.GetLong("transactionId"));
        // Skips the first key, the transaction id, which has been set as a number above. That key
        // must therefore stay first in Keys.
        foreach (string key in Keys.AsSpan(1))
            if (key != "originSubsKey" && key != "sdkVer" && values.GetString(key) is { } text)
                purchase.texts[key] = text;
        purchase.texts["sdkVer"] = IAP.VERSION;
        return purchase;
    }

    /// <summary>
    /// Accepts digits with an optional sign: "-5" passes, but "1.5", " 5" and "1,000" don't.
    /// </summary>
    private static bool TryReadNumber(object value) =>
        long.TryParse(JsonTree.ToText(value), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _);

    private string Text(string key) => texts.GetValueOrDefault(key, "");

    private void Mend(string key, string text)
    {
        if (texts.TryGetValue(key, out string? own) && own.Length == 0)
            texts[key] = text;
    }
}
