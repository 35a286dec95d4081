using K.HTTP;
using K.Shop;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

/// <summary>What the server prices and rewards by. Loaded after the tables of the battle.</summary>
public static class ServerTables
{
    public static RewardTables Rewards { get; private set; } = null!;

    public static PrizeDraw Draw { get; private set; } = null!;

    /// <summary>Who may be played, and from when.</summary>
    public static HrSchedulerProperty[] Heralds { get; private set; } = [];

    public static ShopPackageList Product(int id) => Rewards.Shop.First(product => product.id == id);

    /// <summary>What something outside the shop costs, the so-manieth time; none = it can't be had so often.</summary>
    public static ShopPackageList? PriceOf(CONTENT_PRODUCT_TYPE type, int sequence = 0) => Rewards.Shop.FirstOrDefault(product => product.productType == type && (sequence == 0 || product.resetSequence == sequence));

    public static void Load()
    {
        Rewards = new RewardTables();
        Draw = new PrizeDraw(Rewards, System.Random.Shared);
        SerializeTable.Load(TableType.hr_scheduler, out OrderedDictionary<int, HrSchedulerProperty> heralds, out _);
        Heralds = [.. heralds.Values];
        foreach (ShopPackageList product in Rewards.Shop)
        {
            RewardBase[] pack = [.. Rewards.ShopPackages[product.id].Select(item => new RewardBase { rewardType = item.REWARD_TYPE, rewardValue = item.REWARD_VALUE, rewardCount = item.REWARD_COUNT })];
            if (pack.Length > 0)
                product.pack = pack;
        }
    }
}
