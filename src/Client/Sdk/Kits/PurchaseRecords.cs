/*
 * Carries data about purchases between the game, its server and the store. PurchaseData and
 * ConsumeData pass the server's answer and their own Read method to ServerResponse.Read while they
 * are constructed, so their fields are filled and the result is fixed before a caller sees the
 * object. A missing value ends that reading with an exception, which ServerResponse turns into a
 * result code. SkuData and TransactionData go the other way: the game sets values, and
 * toJSONString builds the request from their present state. RemainData picks the unfinished
 * purchases that belong to one store.
 */
using System.Globalization;
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// Reads the game server's answers about purchases. If a required value is missing, the result is <see cref="Unreadable"/>.
/// </summary>
internal static class ServerResponse
{
    public const int Missing = -1;
    public const int Unreadable = -999;

    /// <returns>
    /// The result of <paramref name="read"/>. <see cref="Missing"/> without an answer, <see cref="Unreadable"/> if it can't be read.
    /// </returns>
    public static int Read(string? json, Func<IDictionary<string, object?>, int> read)
    {
        // An empty answer is told apart from a broken one: it gives -1 and writes nothing to the
        // console, while a broken one gives -999 and a message.
        if (string.IsNullOrEmpty(json))
            return Missing;
        try
        {
            // Runs the caller's reader inside the try block, so an UnreadableException from With
            // ends up as a result code. Exceptions of other types pass through to the caller.
            return read(JsonTree.ParseObject(json) ?? throw new UnreadableException("The server's answer is no JSON object."));
        }
        catch (UnreadableException e)
        {
            Console.WriteLine(e.Message);
            return Unreadable;
        }
    }

    /// <summary>
    /// Returns the same table, so that checks can be chained before a value is read. A null value
    /// counts as missing. It throws, so it belongs inside a reader that ServerResponse.Read runs.
    /// </summary>
    public static IDictionary<string, object?> With(this IDictionary<string, object?> values, string key) =>
        values.TryGetValue(key, out object? value) && value != null ? values : throw UnreadableException.At(key);
}

/// <summary>The game server's answer to an order, prepared for the store.</summary>
public sealed class PurchaseData
{
    /// <summary>
    /// The keys are in lower case because the constructor lowers the code before the lookup.
    /// </summary>
    private static readonly Dictionary<string, string> ShortCodes = new()
    {
        ["kakao"] = "KK",
        ["velmora"] = "VL",
        ["facebook"] = "FB",
        ["band"] = "BA",
        ["afreeca"] = "AF",
    };

    private readonly string serverResponse;
    private readonly int result;
    private string applicationId = "";
    private string applicationKey = "";
    private string productId = "";
    private string accessToken = "";
    /// <summary>
    /// Starts as the platform id. setAccountSeq changes this value alone, and "userId" and
    /// "platformId" keep the platform id.
    /// </summary>
    private string accountSeq;
    private string countryCode = "KR";
    private string productTypeCd = "";
    private long transactionId;
    private int amount;

    public PurchaseData(string platformId, string platformCode, string serverResponse)
    {
        PlatformId = platformId;
        accountSeq = platformId;
        this.serverResponse = serverResponse;
        // "Kakao" becomes "KK". A code that isn't in the table is kept as it was given, with its
        // capital letters.
        PlatformCode = ShortCodes.GetValueOrDefault(platformCode.ToLowerInvariant(), platformCode);
        // Read fills the fields as it goes. If a value is missing halfway, the earlier ones stay
        // set although the result is Unreadable: with a transaction id but no application id,
        // getTransactionId still returns the id.
        result = ServerResponse.Read(serverResponse, Read);
    }

    private string PlatformId { get; }

    private string PlatformCode { get; }

    public int getResult() => result;

    public string getApplicationId() => applicationId;

    public long getTransactionId() => transactionId;

    public string getProductId() => productId;

    public string getPlatformCode() => PlatformCode;

    public string getPlatformId() => PlatformId;

    public string getAccountSeq() => accountSeq;

    public string getServerResponse() => serverResponse;

    /// <summary>
    /// Replaces the id that the server's answer gave. The text from toJSONString then has the new
    /// one, while its "serverResponse" member stays as received.
    /// </summary>
    public void setApplicationId(string id) => applicationId = id;

    public void setAccountSeq(string seq) => accountSeq = seq;

    public void setCountryCode(string code) => countryCode = code;

    public void setAccessToken(string token) => accessToken = token;

    /// <summary>null if the server has refused the order, or if its answer is missing or can't be read.</summary>
    public string? toJSONString() =>
        result != 0
            ? null
            : Utils.ToJson(
                new OrderedDictionary<string, object?>
                {
                    ["applicationId"] = applicationId,
                    ["productId"] = productId,
                    ["accountSeq"] = accountSeq,
                    ["userId"] = PlatformId,
                    ["amount"] = amount,
                    ["applicationKey"] = applicationKey,
                    ["accessToken"] = accessToken,
                    ["platformCode"] = PlatformCode,
                    ["platformId"] = PlatformId,
                    ["serverResponse"] = serverResponse,
                    ["CountryCD"] = countryCode,
                    ["urlInfo"] = "",
                    ["productTypeCd"] = productTypeCd,
                }
            );

    /// <summary>
    /// Returns the result code and fills the fields on the way. It needs the field defaults to be
    /// in place, because an optional key that is absent leaves its field alone.
    /// </summary>
    private int Read(IDictionary<string, object?> values)
    {
        // A refusal ends the reading here, so the order's fields keep their defaults and the
        // remaining keys aren't required.
        if (values.With("resCode").GetInt("resCode") is not 0 and var refused)
            return refused;
        transactionId = values.With("transactionId").GetLong("transactionId");
        applicationId = values.With("applicationId").GetString("applicationId")!;
        // This amount is optional and may be replaced below: with 100 here and 90 inside "Etc01",
        // the result is 90.
        if (values.ContainsKey("amount"))
            amount = values.GetInt("amount");
        Take("productId", ref productId);
        Take("applicationKey", ref applicationKey);
        if (values.TryGetValue("Etc01", out object? more))
        {
            IDictionary<string, object?> extra = DicExtension.AsObject(more, "Etc01");
            // "strMac" wins if both keys are present. If neither is, the access token stays empty
            // unless setAccessToken fills it.
            if (extra.ContainsKey("strMac") || extra.ContainsKey("token"))
                accessToken = extra.GetString(extra.ContainsKey("strMac") ? "strMac" : "token") ?? "";
            // Once "Etc01" is present, its amount is required, and a gap makes the whole answer
            // unreadable.
            amount = extra.With("amount").GetInt("amount");
        }
        Take("productTypeCd", ref productTypeCd);
        return 0;

        // Takes the field by reference, so an absent key leaves its text unchanged, while a key
        // whose text is null empties it.
        void Take(string key, ref string text)
        {
            if (values.ContainsKey(key))
                text = values.GetString(key) ?? "";
        }
    }
}

/// <summary>
/// A purchase that the store itself starts, for <see cref="IAP.setStartPurchaseDelegate"/>. The game never gets one, because no store of
/// this platform starts purchases.
/// </summary>
public sealed class PurchaseStartData(string? json)
{
    /// <summary>
    /// If the text yields no object, the table is empty and both getters return an empty text.
    /// </summary>
    private readonly IDictionary<string, object?> values = JsonTree.ParseObject(json) ?? [];

    public string getItemId() => Text("itemId");

    public string getReserved() => Text("reserved");

    public string toJSONString() =>
        Utils.ToJson(new OrderedDictionary<string, object?> { ["itemId"] = getItemId(), ["reserved"] = getReserved() });

    private string Text(string key) => values.ContainsKey(key) ? values.GetString(key) ?? "" : "";
}

/// <summary>Parameters for `IAP.skuListCustom`, such as the store and the player's language. `IAP.skuList` uses only the store.</summary>
public sealed class SkuData(string storeType, string gameCode, string platformId)
{
    public const string KIND_TYPE_DEFAULT = "D";
    public const string KIND_TYPE_ALT = "C";
    public const string SKU_SOURCE_VELMORA = "velmora";
    public const string SKU_SOURCE_STORE = "store";

    /// <summary>
    /// The initializer reads the constructor's parameter of the same name. In the methods below,
    /// the name means this field, so the setters take effect.
    /// </summary>
    private string storeType = storeType;
    private string platformId = platformId;
    private string nationCode = "";
    private string languageCode = "";
    private string kindType = KIND_TYPE_DEFAULT;
    private string source = SKU_SOURCE_STORE;

    public string getStoreType() => storeType;

    public void setStoreType(StoreType type) => storeType = type.ToString();

    public void setStoreType(string type) => storeType = type;

    public void setPlatformId(string id) => platformId = id;

    public void setNationCode(string code) => nationCode = code;

    public void setLanguageCode(string code) => languageCode = code;

    public void setKindType(string type) => kindType = type;

    public void setSource(string name) => source = name;

    public string toJSONString()
    {
        OrderedDictionary<string, object?> members = new()
        {
            ["gameCode"] = gameCode,
            ["source"] = source,
            ["kindType"] = kindType,
        };
        // Empty texts are left out of the request. Setting a value back to an empty text therefore
        // removes its member, while the three members above are written in any case.
        foreach (
            (string key, string text) in ((string, string)[])
                [("storeCd", storeType), ("userKey", platformId), ("nationCd", nationCode), ("languageCd", languageCode)]
        )
            if (text.Length > 0)
                members.Add(key, text);
        return Utils.ToJson(members);
    }
}

/// <summary>Parameters for `IAP.antiFraud`, which uses only the store.</summary>
public sealed class TransactionData(string storeType, string gameCode, string platformId, string platformCode)
{
    private string itemId = "";
    private string worldId = "";
    private string modeFlag = "FR";
    /// <summary>
    /// Keeps the order in which parameters are added, and the payload follows it.
    /// </summary>
    private IDictionary<string, string> param = new OrderedDictionary<string, string>();

    /// <summary>
    /// Fills in a fixed store and platform code for callers that know just the game code. The
    /// platform id stays empty.
    /// </summary>
    public TransactionData(string gameCode)
        : this(nameof(StoreType.GooglePlay), gameCode, "", "velmora") { }

    public string getStoreType() => storeType;

    public string getGameCode() => gameCode;

    public string getPlatformId() => platformId;

    public string getPlatformCode() => platformCode;

    public string getItemId() => itemId;

    public string getWorldId() => worldId;

    public string getModeFlag() => modeFlag;

    public IDictionary<string, string> getParams() => param;

    /// <summary>
    /// Throws a KeyNotFoundException if no such parameter was added.
    /// </summary>
    public string getParam(string k) => param[k];

    public void setItemId(string id) => itemId = id;

    public void setWorldId(string id) => worldId = id;

    public void setModeFlag(string flag) => modeFlag = flag;

    /// <summary>
    /// Throws an ArgumentException if the name is already there, rather than replacing its value.
    /// </summary>
    public void addParam(string k, string v) => param.Add(k, v);

    /// <summary>
    /// Takes the given table in place of the present one, so parameters added before are dropped.
    /// The table isn't copied: later calls of addParam write into the caller's object.
    /// </summary>
    public void addParams(IDictionary<string, string> vs) => param = vs;

    public string toJSONString()
    {
        OrderedDictionary<string, object?> members = new()
        {
            ["StoreCD"] = storeType,
            ["gameCode"] = gameCode,
            ["platformId"] = platformId,
            ["platformCode"] = platformCode,
            ["itemId"] = itemId,
            ["worldId"] = worldId,
            ["modeFlag"] = modeFlag,
        };
        // Writes one object for each parameter instead of one for all: a=1 and b=2 become
        // [{"a":"1"},{"b":"2"}]. Without parameters the member is left out.
        if (param.Count > 0)
            members.Add("payload", param.Select(static entry => new Dictionary<string, string> { [entry.Key] = entry.Value }).ToList());
        return Utils.ToJson(members);
    }
}

/// <summary>Purchases that the game's server has handled, so that the store can delete them.</summary>
public sealed class ConsumeData
{
    // Results which, like 0, mean that the player has got the goods.
    private const int FirstGiven = 800;
    /// <summary>
    /// Belongs to the range: 810 counts as given, 811 doesn't.
    /// </summary>
    private const int LastGiven = 810;
    private const int GivenBefore = 2;

    private readonly List<Purchase> purchases = [];
    private readonly bool isPurchase;
    private readonly string serverResponse;
    private readonly int result;

    public ConsumeData(bool isPurchase, string serverResponse)
    {
        // Must be set before Read runs, because Read decides by it which entries count.
        this.isPurchase = isPurchase;
        this.serverResponse = serverResponse;
        result = ServerResponse.Read(serverResponse, Read);
    }

    public int getResult() => result;

    public string getServerResponse() => serverResponse;

    public bool getPurchaseFlag() => isPurchase;

    public List<Purchase> getConsumeData() => purchases;

    public string toJSONString() =>
        Utils.ToJson(new OrderedDictionary<string, object?> { ["isPurchase"] = isPurchase, ["serverResponse"] = serverResponse });

    private int Read(IDictionary<string, object?> values)
    {
        // The key is required, but an empty text in it counts as 0.
        int code = string.IsNullOrEmpty(values.With("resCode").GetString("resCode")) ? 0 : values.GetInt("resCode");
        // For a purchase, an error code ends the reading with an empty list. Otherwise the entries
        // are read even with an error code, which is returned at the end.
        if (code != 0 && isPurchase)
            return code;
        // With has made sure of the key, so the index can't fail. A value that is no list makes
        // the answer unreadable.
        foreach (object? entry in values.With("results")["results"] as IList<object?> ?? throw UnreadableException.At("results"))
        {
            IDictionary<string, object?> one = DicExtension.AsObject(entry, "results").With("transactionId").With("result");
            // An entry with an empty id or result is passed over, whereas one that lacks either
            // key makes the whole answer unreadable.
            if (one.GetString("transactionId") is "" || one.GetString("result") is "")
                continue;
            // For a purchase, 0, 2 and 800 to 810 pass, and an entry with 1 is skipped. If
            // isPurchase is false, the result's value isn't checked.
            if (isPurchase && one.GetInt("result") is not (0 or GivenBefore or (>= FirstGiven and <= LastGiven)))
                continue;
            // These purchases carry a transaction id and nothing else, so their other getters
            // return defaults.
            Purchase purchase = new();
            purchase.setTransactionId(one.GetLong("transactionId"));
            purchases.Add(purchase);
        }
        return code;
    }
}

/// <summary>
/// Unfinished purchases of one store. This is the store of the first purchase, or the current one if that purchase names none.
/// </summary>
public sealed class RemainData
{
    private readonly List<Purchase> purchases = [];
    private readonly string storeType = "";
    private readonly string applicationId = "";

    public RemainData(List<Purchase>? purchases)
    {
        // Covers null, an empty list and a list that begins with null. The fields then keep their
        // empty defaults.
        if (purchases is not [{ } first, ..])
            return;
        storeType = first.getStoreType() is { Length: > 0 } own ? own : IAP.getStoreType();
        applicationId = first.getApplicationId();
        // FindAll makes a new list, so the caller's list isn't changed or shared.
        this.purchases = purchases.FindAll(purchase => purchase.getStoreType() == storeType);
    }

    public string getStoreType() => storeType;

    public string getApplicationId() => applicationId;

    public List<Purchase> getRemainData() => purchases;
}
