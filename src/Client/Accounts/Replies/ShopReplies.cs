/*
 * Stores shop lists and carries a purchase through its two steps. `BillingInitializeRequest` sends
 * the item together with the hashes of the shop data, and its response keeps the `vlresponse` text
 * for the store's SDK. `BillingVerifyPURequest` then sends the store's record of the purchase, and
 * its response stores the goods and the updated shop. `StoreAnswer` cuts `vlresponse` out of the
 * reply for both responses. Several responses also count certain errors as success, so `IsSuccess`
 * alone doesn't prove that `_error` is 0.
 */
using System.Text;
using System.Text.Json;
using Orvick;

namespace K.HTTP;

public partial class ShopDailyRefreshResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        ShopManager.Instance.Parse_ResponseShopDaily(shopDailys);
    }
}

public partial class ShopDailyBuyResponse
{
    public override string ErrorMessageStringKey(string json) => "ERR_TXT_BUY";

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        ShopManager.Instance.Parse_ResponseShopDaily(shopDaily);
    }
}

public partial class ShopDailyResetResponse
{
    public List<Item>? modifyItems { get; private set; }

    /// <summary>
    /// Reaching the reset limit counts as success too. A caller that must know whether a reset took
    /// place has to look at `_error`.
    /// </summary>
    public override bool IsSuccess() => _error is 0 or (int)Result.RESET_HIT_MAX;

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        modifyItems = Player.Parse_ResponseItemWithReturn(items, true);
        ShopManager.Instance.Parse_ResponseShopDaily(shopDailys);
        CountLogins();
    }
}

public partial class ShopPackageListResponse
{
    public override void process(string serverResponse)
    {
        // The server time is set before the lists are parsed, so code that reads the clock during
        // parsing sees the time of this reply.
        KServerTime.SetServerTime(_now);
        ShopManager.Instance.Parse_ResponseShopPackageList(shopPackageList);
        ShopManager.Instance.Parse_ResponseSpotGoods(spotGoods);
        // `BillingInitializeRequest` reads both hashes back from `ShopManager` and sends them with
        // a purchase.
        ShopManager.Instance.SetShopPackageHash(shopPackageHash);
        ShopManager.Instance.SetRewardGroupHash(rewardGroupHash);
    }
}

public partial class ShopPackageBuyResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.SHOP_LIST_CHANGED;

    public override string ErrorMessageStringKey(string json) => "ERR_TXT_BUY";

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        KServerTime.SetServerTime(_now);
        ShopManager.Instance.Parse_ResponseShopPackages(shopPackages);
        ShopManager.Instance.Parse_ResponseSpotGoods(spotGoods);
    }
}

/// <summary>Extracts the record of a purchase from a reply, as text. The store's SDK gets it unchanged.</summary>
internal static class StoreAnswer
{
    /// <returns>null if the reply contains none.</returns>
    public static string? Of(string reply)
    {
        // Empty text is not valid JSON. Returning here gives the same null as the `catch` below,
        // without the cost of an exception.
        if (reply.Length == 0)
            return null;
        try
        {
            using JsonDocument document = JsonDocument.Parse(reply);
            // `GetRawText` keeps spacing and number formats: `{"vlresponse":{"a":1.0}}` gives
            // `{"a":1.0}`. A string keeps its quotes, and a JSON null gives the text `null`, not a
            // null reference. The text is a string of its own, so it outlives the disposed
            // document.
            return document.RootElement.TryGetProperty("vlresponse", out JsonElement answer) ? answer.GetRawText() : null;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            // `JsonException` means malformed text. `InvalidOperationException` comes from
            // `TryGetProperty` if the root is not an object, as in `[]`.
            return null;
        }
    }
}

public partial class BillingInitializeRequest
{
    public BillingInitializeRequest(string itemId, int shopId, int buyLimitLevel)
        : this()
    {
        this.itemId = itemId;
        this.shopId = shopId;
        userLevel = buyLimitLevel;
        storeType = Place.Store;
        region = countryCode = Place.Region;
        shopPackageHash = ShopManager.Instance.GetShopPackageHash(false);
        rewardGroupHash = ShopManager.Instance.GetRewardGroupHash();
    }
}

public partial class BillingInitializeResponse
{
    /// <summary>The part of `vlresponse` with the reason for a refused purchase.</summary>
    private sealed class Refusal
    {
        public int resCode = 0;
    }

    public override bool IsSuccess() => _error is 0 or (int)Result.SHOP_LIST_CHANGED;

    /// <summary>
    /// `ErrorMessageStringKey` fills in the code of a refused purchase, so ask for the message key
    /// first.
    /// </summary>
    public override int DetailErrorCode() => detailErrorCode;

    /// <summary>
    /// Besides choosing the text, this updates `vlresponse` and `detailErrorCode`. With a `resCode`
    /// of 12 it looks for `TXT_BILLING_VLSDK_12`. If the string table lacks that key, the general
    /// text is used, but `detailErrorCode` is still 12.
    /// </summary>
    public override string ErrorMessageStringKey(string json)
    {
        // If the reply has no `vlresponse`, the value already held is kept.
        vlresponse = StoreAnswer.Of(json) ?? vlresponse;
        if (_error == (int)Result.BILLING_INITIALIZE_FAIL && Logic.JsonFields.FromJson<Refusal>(vlresponse) is { } refusal)
        {
            detailErrorCode = refusal.resCode;
            string key = $"TXT_BILLING_VLSDK_{refusal.resCode}";
            if (StringTable.ContainKey(key))
                return key;
        }
        return "ERR_TXT_BUY";
    }

    public override void process(string serverResponse) => vlresponse = StoreAnswer.Of(serverResponse) ?? vlresponse;
}

public partial class BillingVerifyPURequest
{
    /// <param name="purchase">The store's record of the purchase, as text.</param>
    public BillingVerifyPURequest(string purchase)
        : this()
    {
        purchases = purchase;
        storeType = Place.Store;
        region = countryCode = Place.Region;
        timeZone = Place.TimeZone;
    }
}

public partial class BillingVerifyPUResponse
{
    public List<Item>? modifyItems { get; private set; }

    /// <summary>True if the purchased goods come by mail. Always false with the home server, which never sets `message`.</summary>
    public bool IsRewardToMessage() => message is { sn: not 0 };

    public override bool IsSuccess() => _error is 0 or (int)Result.BILLING_VERIFY_FAIL;

    public override string ErrorMessageStringKey(string json) => "ERR_TXT_BUY";

    public override void process(string serverResponse)
    {
        // The base step needs a reply without error. The steps below also run for
        // `BILLING_VERIFY_FAIL`, so the shop data and `vlresponse` are taken from such a reply as
        // well.
        if (_error == 0)
            base.process(serverResponse);
        modifyItems = Player.Parse_ResponseItemWithReturn(items, true);
        ShopManager.Instance.Parse_ResponseShopPackages(shopPackages);
        ShopManager.Instance.Parse_ResponseSpotGoods(spotGoods);
        Player.Parse_ResponseQuest(quests, _now, false);
        Player.Parse_ResponseMessage(message);
        vlresponse = StoreAnswer.Of(serverResponse) ?? vlresponse;
        CountLogins();
    }
}

public partial class BillingVerifyRMRequest
{
    partial void Locate()
    {
        storeType = Place.Store;
        timeZone = Place.TimeZone;
        // One value fills all four fields, so they can't disagree within a request.
        region = pushNation = pushNationJoin = countryCode = Place.Region;
        facebookToken = VelmoraSDK.GetFaceBookAccessToken();
    }
}

public partial class BillingVerifyRMResponse
{
    private const int MostTitles = 3;

    public bool HasPayedItem() => messages is { Length: > 0 };

    public override void process(string serverResponse) => Player.Parse_ResponseMessage(messages);

    /// <summary>Names the first three mails, and says how many others there are.</summary>
    public string GetPopupDescString()
    {
        // The colour opened in brackets here lasts until the `[-]` that is appended at the end.
        StringBuilder text = new($"{StringTable.Get("TXT_REWARD_TOMAIL")}\n\n[{OutGameConfigration.configData.MAIL_REWARD_TEXT_COLOR}]");
        Messages[] mails = messages ?? [];
        for (int i = 0; i < mails.Length; i++)
        {
            if (mails[i] == null)
                continue;
            // With five mails, indexes 0 to 2 give titles, and index 3 adds the text for 5 - 3 = 2
            // others and ends the loop. Null entries get no title but still count in the index and
            // the total.
            if (i >= MostTitles)
            {
                text.Append(StringTable.GetFormat("TXT_MAIL_AND_OTHER", mails.Length - MostTitles));
                break;
            }
            text.Append(StringTable.Get($"TXT_MAIL_TITLE_{mails[i].mailId}"));
            // Every title but one at the last index ends its line, so the text about the other
            // mails starts on a new line.
            if (i < mails.Length - 1)
                text.Append('\n');
        }
        return text.Append("[-]").ToString();
    }
}
