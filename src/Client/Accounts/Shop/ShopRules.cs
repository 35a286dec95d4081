namespace K.HTTP;

// What the client can say of products by themselves.

public partial class ShopDaily
{
    public bool isPurchased => rewardPurchased > 0;
}

public partial class RewardBase
{
    public bool IsActive() => rewardType != REWARD_TYPE.NONE && rewardValue > 0;

    public void Reset() => Set(REWARD_TYPE.NONE, 0, 0);

    public void Set(REWARD_TYPE type, int id, int amount) => (rewardType, rewardValue, rewardCount) = (type, id, amount);
}

public partial class ShopPackageList
{
    private const int Minute = 60;

    /// <summary>In the store; empty for what is paid in gold or gems.</summary>
    public string itemID => googleId;

    public bool isIAP => googleId.Length > 0;

    public bool isSpot => spotType != 0;

    public bool isRelay => relayBaseID != 0;

    public bool isLimitCount => purchaseMaxCount > 0;

    public long SpecificPeriodSec => specificPeriod * Minute;

    /// <summary>The limit begins anew after each period.</summary>
    public bool isSpecificPeriod => isLimitCount && SpecificPeriodSec > 0;

    public bool isPurchasedDisplay => purchasedDisplay > 0;

    public bool isRewardItem(REWARD_TYPE type, int id) =>
        (rewardType == type && rewardValue == id)
        || Array.Exists(pack ?? [], own => own != null && own.rewardType == type && own.rewardValue == id);

    public List<Reward> GetRewardList() =>
        pack == null
            ? [Good(rewardType, rewardValue, rewardCount)]
            : [.. Array.ConvertAll(pack, static own => Good(own.rewardType, own.rewardValue, own.rewardCount))];

    /// <returns>When the period began that runs at that time; 0 = now. 0 for products without periods.</returns>
    public long GetStartTime_SpecificPeriod(long now)
    {
        if (!isSpecificPeriod)
            return 0;
        long time = now == 0 ? KServerTime.GetTime() : now;
        return startTimestamp + (time - startTimestamp) / SpecificPeriodSec * SpecificPeriodSec;
    }

    public void BuyCount(ref int buyCount, long lastBuyTime, long now)
    {
        if (isSpecificPeriod && lastBuyTime < GetStartTime_SpecificPeriod(now))
            buyCount = 0;
    }

    /// <summary>Nobody has a use for a second emoticon or portrait.</summary>
    private static Reward Good(REWARD_TYPE type, int id, int amount) =>
        new()
        {
            type = type,
            id = id,
            amount = amount,
            checkAlreadyOwn = type is REWARD_TYPE.EMOTICON or REWARD_TYPE.PLAYER_ICON,
        };
}

public partial class SpotGoods
{
    /// <param name="now">Below 1: the time now.</param>
    public bool IsActive(long now)
    {
        long time = now < 1 ? KServerTime.GetTime() : now;
        return ShopManager.Instance.GetShopPackageList(id) != null && startTimestamp <= time && time < endTimestamp;
    }

    public override string ToString() => $"SpotGoods : id={id}, spotType={spotType}, start={startTimestamp}, end={endTimestamp}";
}
