/*
 * Carries the shop: daily offers, packages, limited offers and purchases through a store. A client
 * asks for a list, buys an entry from it and gets back the changed parts. The two package hashes
 * are in the list reply and in the list, buy and BillingInitialize requests, so a client has to
 * keep them together with its list. BillingInitialize and BillingVerifyPU are the two steps around
 * a store purchase.
 */
namespace K.HTTP;

public partial class ShopDaily
{
    public int slotNo;
    /// <summary>
    /// An enum here but an int in ShopDailyBuyRequest, so it has to be cast when an offer is
    /// bought.
    /// </summary>
    public K.Logic.REWARD_TYPE rewardType;
    public int rewardId;
    public int rewardAmount;
    public int dailyShopId;
    public int rewardPurchased;
}

public partial class ShopPackages
{
    public int id;
    /// <summary>
    /// This type holds only how often and when a package was bought; the packages on offer come as
    /// ShopPackageList.
    /// </summary>
    public int buyCount;
    public long lastBuyTimestamp;
}

public partial class SpotGoods
{
    public int id;
    public int spotType;
    public long startTimestamp;
    public long endTimestamp;
}

public partial class ShopDailyRefreshRequest() : Request(enumCmd.shopDailyRefresh);

public partial class ShopDailyRefreshResponse : UserResponse
{
    public ShopDaily[]? shopDailys;
}

public partial class ShopDailyBuyRequest(
    int slot = 0,
    int rewardType = 0,
    int rewardId = 0,
    int priceId = 0,
    int priceAmount = 0,
    bool useGem = false
) : Request(enumCmd.shopDailyBuy)
{
    public int slot = slot;
    public int rewardType = rewardType;
    public int rewardId = rewardId;
    public int priceId = priceId;
    public int priceAmount = priceAmount;
    public bool useGem = useGem;
}

public partial class ShopDailyBuyResponse : RewardResponse
{
    /// <summary>
    /// Only one offer. A caller with the whole list has to put it in the place with the same
    /// slotNo.
    /// </summary>
    public ShopDaily? shopDaily;
}

public partial class ShopDailyResetRequest(int priceId = 0, int priceAmount = 0) : Request(enumCmd.shopDailyReset)
{
    public int priceId = priceId;
    public int priceAmount = priceAmount;
}

public partial class ShopDailyResetResponse : UserResponse
{
    public Item[]? items;
    public ShopDaily[]? shopDailys;
}

public partial class ShopPackageListRequest(long shopPackageHash = 0, long rewardGroupHash = 0) : Request(enumCmd.shopPackageList)
{
    /// <summary>
    /// 0 unless the caller passes the hash of a list it already has.
    /// </summary>
    public long shopPackageHash = shopPackageHash;
    public long rewardGroupHash = rewardGroupHash;
}

public partial class ShopPackageListResponse : Response
{
    public ShopPackageList[]? shopPackageList;
    public SpotGoods[]? spotGoods;
    public long shopPackageHash;
    public long rewardGroupHash;
}

public partial class ShopPackageBuyRequest(int shopId = 0, long shopPackageHash = 0, long rewardGroupHash = 0, bool useGem = false)
    : Request(enumCmd.shopPackageBuy)
{
    public int shopId = shopId;
    public long shopPackageHash = shopPackageHash;
    public long rewardGroupHash = rewardGroupHash;
    public bool useGem = useGem;
}

public partial class ShopPackageBuyResponse : RewardResponse
{
    public Goods? bonusGoods;
    public ShopPackages[]? shopPackages;
    public SpotGoods[]? spotGoods;
}

public partial class BillingInitializeRequest() : Request(enumCmd.BillingInitialize)
{
    /// <summary>
    /// The constructor takes no arguments, so the caller has to fill these fields after creating
    /// the request. What it leaves out is sent as empty text or 0.
    /// </summary>
    public string storeType = "";
    public string region = "";
    public string itemId = "";
    public int userLevel;
    public string countryCode = "";
    public int shopId;
    public long shopPackageHash;
    public long rewardGroupHash;
}

public partial class BillingInitializeResponse : Response
{
    public string vlresponse = "";
    public int detailErrorCode;
}

public partial class BillingVerifyPURequest() : Request(enumCmd.BillingVerifyPU)
{
    public string storeType = "";
    public string region = "";
    public string timeZone = "";
    public string purchases = "";
    public string countryCode = "";
}

public partial class BillingVerifyPUResponse : SequenceResponse
{
    /// <summary>
    /// Declared here because SequenceResponse has no lists. This reply isn't a RewardResponse, so
    /// code written for that type doesn't handle it.
    /// </summary>
    public Item[]? items;
    public Goods? goods;
    public Goods? bonusGoods;
    public ShopPackages[]? shopPackages;
    public SpotGoods[]? spotGoods;
    public string vlresponse = "";
    public Messages? message;
    public Quest[]? quests;
}

public partial class BillingVerifyRMRequest : Request
{
    public string storeType = "";
    public string region = "";
    public string timeZone = "";
    public string pushNation = "";
    public string pushNationJoin = "";
    public string countryCode = "";
    public string facebookToken = "";

    /// <summary>
    /// The order matters: the fields get their empty strings first, then the base constructor sets
    /// the command and calls Identify, and Locate comes last, so its values aren't overwritten.
    /// </summary>
    public BillingVerifyRMRequest()
        : base(enumCmd.BillingVerifyRM)
    {
        // Without an implementation the compiler drops this call and the fields stay empty until a
        // received request fills them.
        Locate();
    }

    /// <summary>Fills in all fields. Only the client implements this.</summary>
    partial void Locate();
}

public partial class BillingVerifyRMResponse : Response
{
    public Messages[]? messages;
}
