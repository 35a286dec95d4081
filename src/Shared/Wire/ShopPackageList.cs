namespace K.HTTP;

public sealed class ShopPackageList
{
    public int id;
    public int priceItemTableItemCode;
    public int priceValue;
    public K.Shop.CATEGORY_TYPE categoryType;
    public string name = "";
    public string desc = "";
    public string atlas = "";
    public string image = "";
    public K.Shop.CONTENT_PRODUCT_TYPE productType;
    public int resetSequence;
    public REWARD_TYPE rewardType;
    public int rewardValue;
    public int rewardCount;
    public RewardBase[]? pack;
    public int badgeHot;
    public int displayOrder;
    public int purchasedDisplay;
    public int badgeBonus;
    public int originalPrice;
    public int spotType;
    public int moneyBonusAmount;
    public int relayChart;
    public int relayBaseID;
    public int rankCondition;
    public long specificPeriod;
    public int purchaseMaxCount;
    public long dueTimestamp;
    public long startTimestamp;
    public long endTimestamp;
    public string googleId = "";
    public string appleId = "";
    public string dispamount = "";
}

public sealed class RewardBase
{
    public REWARD_TYPE rewardType;
    public int rewardValue;
    public int rewardCount;
}
