/*
 * Holds the codes, results and products that `IAP` hands to the game. `IAPResult.From` carries the
 * code and message of a platform reply over unchanged, and `isSuccess` compares the code with
 * `ResultCode.OK`. `IAPSku` reads from a dictionary that was already parsed and can give null,
 * while `IAPSkuCustom` parses JSON itself and gives empty text instead.
 */
using System.Globalization;
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Stores that the publisher's platform knows.</summary>
public enum StoreType
{
    /// <summary>
    /// The values count up from 0 in this order, so an entry inserted in the middle changes the
    /// numbers of those after it.
    /// </summary>
    Dummy,
    GooglePlay,
    VLPay,
    OneStore,
    Cayenne,
    TDP,
    FET,
    MOLWallet,
    OneTwoCall,
    TrueMoney,
    KakaoMarket,
    Amazon,
}

/// <summary>Whether the store advertises a product.</summary>
public enum PromoVisibility
{
    /// <summary>
    /// Counting starts at 1, so `SHOW` is 2 and `DEFAULT` is 3. An unset value is 0 and matches
    /// none of the names.
    /// </summary>
    HIDE = 1,
    SHOW,
    DEFAULT,
    ERROR = 999,
}

/// <summary>Result codes of <see cref="IAP"/> itself. The store uses other codes. Only 0 means the same in both.</summary>
public static class ResultCode
{
    public const int OK = 0;
    public const int INITIALIZE_FAIL = 1;
    public const int PARAMETER_INVALIDATE = 2;
    public const int MARKET_ERROR = 3;
    public const int NO_SUPPORTED_API = 4;
    public const int EXCEPTION_OCCURE = 6;
    public const int NO_SUPPORTED_GOOGLEPLAY = 8;
    public const int ITEM_INVALIDATE = 8;
    public const int PURCHASE_INCOMPLETE = 9;
}

public sealed record IAPResult(int response, string? message)
{
    public int getResponse() => response;

    public string? getMessage() => message;

    /// <summary>
    /// Only 0 is a success. This works for codes of the store too, because 0 is the one they share
    /// with `ResultCode`.
    /// </summary>
    public bool isSuccess() => response == ResultCode.OK;

    /// <summary>
    /// The keys are `code` and `msg`, not the names of the properties. A refused call gives code 4
    /// and its message.
    /// </summary>
    public string toJSONString() => Utils.ToJson(new Dictionary<string, object?> { ["code"] = response, ["msg"] = message });

    /// <summary>
    /// The code isn't translated, so compare a result from here with `OK` only, not with the other
    /// constants of `ResultCode`.
    /// </summary>
    internal static IAPResult From(CallbackMessage reply)
    {
        Result result = reply.GetResult();
        return new(result.Code, result.Message);
    }
}

/// <summary>A product of the store, with the price that the player reads.</summary>
public sealed class IAPSku(IDictionary<string, object?> values)
{
    public sealed record Reward(string? ItemId, string? ItemName)
    {
        public string? getItemId() => ItemId;

        public string? getItemName() => ItemName;
    }

    /// <summary>The publisher's id of the product.</summary>
    public string? getItemId() => values.GetString("PRODUCT_NO");

    /// <summary>The store's id of the product.</summary>
    public string? getProductId() => values.GetString("STORE_PRODUCT_NO");

    public string? getAmount() => values.GetString("AMOUNT");

    public string? getCurrencyCd() => values.GetString("CURRENCY_CD");

    public string? getCurrencySymbol() => values.GetString("CURRENCY_SYMBOL");

    /// <summary>
    /// Read from its own key, not put together from the amount and the currency.
    /// </summary>
    public string? getDispAmount() => values.GetString("DISP_AMOUNT");

    public string? getDispName() => values.GetString("PRODUCT_NAME");

    public string? getDispNote() => values.GetString("PRODUCT_NOTE");

    public string? getDsntRate() => values.GetString("DISCOUNT_RATE");

    public string? getImgUrl() => values.GetString("IMG_URL");

    public string? getSource() => values.GetString("SOURCE");

    public List<Reward>? getRewards() => null;
}

/// <summary>A product with additional settings of the publisher.</summary>
public sealed class IAPSkuCustom(string? json)
{
    /// <summary>
    /// Parsed once, when the object is made. If the text gives no object, the dictionary is empty,
    /// so the texts are empty and the score is 0.
    /// </summary>
    private readonly IDictionary<string, object?> values = JsonTree.ParseObject(json) ?? [];

    public string getItemId() => Text("PRODUCT_NO");

    public string getProductId() => Text("STORE_PRODUCT_NO");

    public string getAmount() => Text("AMOUNT");

    public string getCurrencyCd() => Text("CURRENCY_CD");

    public string getCurrencySymbol() => Text("CURRENCY_SYMBOL");

    public string getDispAmount() => Text("DISP_AMOUNT");

    public string getDispName() => Text("PRODUCT_NAME");

    public string getDispNote() => Text("PRODUCT_NOTE");

    public string getDispDeco() => Text("PRODUCT_DECO");

    public string getDispDesc() => Text("PRODUCT_DESC");

    public string getBoldFlag() => Text("BOLD_FLAG");

    public string getMarkCd() => Text("MARK_CD");

    public string getDsntRate() => Text("DISCOUNT_RATE");

    public string getImgUrl() => Text("IMG_URL");

    public string getItemType() => Text("PRODUCT_TYPE_CD");

    public string getRewards() => Text("REWARD_ITEM");

    /// <summary>
    /// Missing or unreadable text gives 0. The invariant culture reads "4.5" as 4.5 even where a
    /// comma is the decimal separator.
    /// </summary>
    public float getScore() => float.TryParse(Text("SCORE"), NumberStyles.Float, CultureInfo.InvariantCulture, out float score) ? score : 0;

    /// <summary>
    /// A missing key and a null value both give empty text, so the getters that use this don't
    /// return null.
    /// </summary>
    private string Text(string key) => values.ContainsKey(key) ? values.GetString(key) ?? "" : "";
}
