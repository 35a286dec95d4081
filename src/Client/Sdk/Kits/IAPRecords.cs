using System.Collections.Generic;
using VelmoraS.Internal;

namespace VelmoraS;

public enum StoreType
{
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

public enum PromoVisibility
{
    HIDE = 1,
    SHOW,
    DEFAULT,
    ERROR = 999,
}

/// <summary>Answers that the kit gives itself. The store has other numbers; only 0 means the same in both.</summary>
public static class ResultCode
{
    public const int OK = 0, INITIALIZE_FAIL = 1, PARAMETER_INVALIDATE = 2, MARKET_ERROR = 3, NO_SUPPORTED_API = 4, EXCEPTION_OCCURE = 6, NO_SUPPORTED_GOOGLEPLAY = 8, ITEM_INVALIDATE = 8,
        PURCHASE_INCOMPLETE = 9;
}

public sealed record IAPResult(int response, string? message)
{
    public int getResponse() => response;

    public string? getMessage() => message;

    public bool isSuccess() => response == ResultCode.OK;

    public string toJSONString() => Utils.ToJson(new Dictionary<string, object?> { ["code"] = response, ["msg"] = message });

    internal static IAPResult From(CallbackMessage reply)
    {
        Result result = reply.GetResult();
        return new(result.Code, result.Message);
    }
}

/// <summary>A product of the store, with the price that the player reads.</summary>
public sealed class IAPSku
{
    public sealed record Reward(string? ItemId, string? ItemName)
    {
        public string? getItemId() => ItemId;

        public string? getItemName() => ItemName;
    }

    private readonly IDictionary<string, object?> values;

    public IAPSku(IDictionary<string, object?> values) => this.values = values;

    /// <summary>The publisher's number of it.</summary>
    public string? getItemId() => values.GetString("PRODUCT_NO");

    /// <summary>The store's own.</summary>
    public string? getProductId() => values.GetString("STORE_PRODUCT_NO");

    public string? getAmount() => values.GetString("AMOUNT");

    public string? getCurrencyCd() => values.GetString("CURRENCY_CD");

    public string? getCurrencySymbol() => values.GetString("CURRENCY_SYMBOL");

    public string? getDispAmount() => values.GetString("DISP_AMOUNT");

    public string? getDispName() => values.GetString("PRODUCT_NAME");

    public string? getDispNote() => values.GetString("PRODUCT_NOTE");

    public string? getDsntRate() => values.GetString("DISCOUNT_RATE");

    public string? getImgUrl() => values.GetString("IMG_URL");

    public string? getSource() => values.GetString("SOURCE");

    public List<Reward>? getRewards() => null;
}
