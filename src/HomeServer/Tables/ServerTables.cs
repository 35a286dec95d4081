using K.HTTP;
using K.Shop;

namespace RuneClash.HomeServer;

/// <summary>
/// The server's tables, for example prices, rewards and forbidden words. They are loaded after the tables of the battle logic.
/// </summary>
public static class ServerTables
{
    private static readonly string[] Languages = ["KR", "EN", "JA", "TW", "IT", "FR", "ES", "DE", "PT", "RU", "TR", "TH", "ID", "CN"];

    public static RewardTables Rewards { get; private set; } = null!;

    public static PrizeDraw Draw { get; private set; } = null!;

    /// <summary>Whether and when each Herald is released.</summary>
    public static HrSchedulerProperty[] Heralds { get; private set; } = [];

    /// <summary>
    /// Forbidden words of all languages, because players of all languages read each other's names. In the chat the server masks only the
    /// words of <see cref="BanWordType.Chat_LogicA"/>, which are forbidden even as a part of other words. Clients mask the rest by their
    /// own language, because a word can be harmless in another language.
    /// </summary>
    public static BannedWords Words { get; private set; } = new();

    public static ShopPackageList Product(int id) => Rewards.Shop.First(product => product.id == id);

    /// <summary>Price of a service, such as a new name for the team; null = it can't be bought that often.</summary>
    /// <param name="sequence">1 = the first purchase of the day, 2 = the second one; 0 = the price is always the same.</param>
    public static ShopPackageList? PriceOf(CONTENT_PRODUCT_TYPE type, int sequence = 0) =>
        Rewards.Shop.FirstOrDefault(product => product.productType == type && (sequence == 0 || product.resetSequence == sequence));

    public static void Load()
    {
        Rewards = new RewardTables();
        Words = ReadWords();
        Draw = new PrizeDraw(Rewards, System.Random.Shared);
        SerializeTable.Load(TableType.hr_scheduler, out OrderedDictionary<int, HrSchedulerProperty> heralds, out _);
        Heralds = [.. heralds.Values];
        foreach (ShopPackageList product in Rewards.Shop)
        {
            RewardBase[] pack =
            [
                .. Rewards
                    .ShopPackages[product.id]
                    .Select(item => new RewardBase
                    {
                        rewardType = item.REWARD_TYPE,
                        rewardValue = item.REWARD_VALUE,
                        rewardCount = item.REWARD_COUNT,
                    }),
            ];
            if (pack.Length > 0)
                product.pack = pack;
            // a Herald can't be bought before his release
            if (product.rewardType == REWARD_TYPE.CARD && heralds.TryGetValue(product.rewardValue, out HrSchedulerProperty? herald))
            {
                product.rankCondition = Math.Max(product.rankCondition, herald.RANK_CONDITION);
                product.startTimestamp = Math.Max(product.startTimestamp, herald.USE_ABLE ? herald.GetStartDate() : int.MaxValue);
            }
        }
    }

    private static BannedWords ReadWords()
    {
        BannedWords words = new();
        foreach (string language in Languages)
        {
            Read(BanWordType.Id, "ID_LogicA");
            Read(BanWordType.Chat_LogicA, "CHAT_LogicA");
            Read(BanWordType.Chat_LogicB, "CHAT_LogicB");

            void Read(BanWordType type, string list) =>
                words.AddWords(type, LogicMain.ResourceLoader.LoadAssetText($"string/bad_ids/{list}_{language}.csv", false));
        }
        return words;
    }
}
