namespace K.HTTP;

// Members that the client adds to the records of products.

public partial class ShopDaily
{
    public bool isPurchased => rewardPurchased > 0;
}

public static class RewardBaseRules
{
    extension(RewardBase reward)
    {
        public bool IsActive() => reward.rewardType != REWARD_TYPE.NONE && reward.rewardValue > 0;

        public void Reset() => reward.Set(REWARD_TYPE.NONE, 0, 0);

        public void Set(REWARD_TYPE type, int id, int amount) =>
            (reward.rewardType, reward.rewardValue, reward.rewardCount) = (type, id, amount);
    }
}

public static class ShopPackageRules
{
    private const int SecondsPerMinute = 60;

    extension(ShopPackageList product)
    {
        /// <summary>Id of the product in the store. Empty for products that are free or cost gold or gems.</summary>
        public string itemID => product.googleId;

        public bool isIAP => product.googleId.Length > 0;

        public bool isSpot => product.spotType != 0;

        public bool isRelay => product.relayBaseID != 0;

        public bool isLimitCount => product.purchaseMaxCount > 0;

        public long SpecificPeriodSec => product.specificPeriod * SecondsPerMinute;

        /// <summary>The number of purchases is limited for each period, and counted anew in the next one.</summary>
        public bool isSpecificPeriod => product.isLimitCount && product.SpecificPeriodSec > 0;

        public bool isPurchasedDisplay => product.purchasedDisplay > 0;

        public bool isRewardItem(REWARD_TYPE type, int id) =>
            (product.rewardType == type && product.rewardValue == id)
            || Array.Exists(product.pack ?? [], own => own != null && own.rewardType == type && own.rewardValue == id);

        public List<Reward> GetRewardList() =>
            product.pack == null
                ? [Good(product.rewardType, product.rewardValue, product.rewardCount)]
                : [.. Array.ConvertAll(product.pack, static own => Good(own.rewardType, own.rewardValue, own.rewardCount))];

        /// <param name="now">0: the time of the server now.</param>
        /// <returns>Start of the period in which that time lies. 0 for products without periods.</returns>
        public long GetStartTime_SpecificPeriod(long now)
        {
            if (!product.isSpecificPeriod)
                return 0;
            long time = now == 0 ? KServerTime.GetTime() : now;
            return product.startTimestamp + (time - product.startTimestamp) / product.SpecificPeriodSec * product.SpecificPeriodSec;
        }

        public void BuyCount(ref int buyCount, long lastBuyTime, long now)
        {
            if (product.isSpecificPeriod && lastBuyTime < product.GetStartTime_SpecificPeriod(now))
                buyCount = 0;
        }
    }

    /// <summary>Creates a reward. `checkAlreadyOwn` puts a check mark on emoticons and portraits that the player already owns.</summary>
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
