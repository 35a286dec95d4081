using K.HTTP;

namespace RuneClash.Accounts;

// Gold, gems and other items with an amount. The login contains all of them, so replies only change amounts.
public sealed partial class UserData
{
    public const int GoldItemId = KnownItems.Gold;
    public const int GemItemId = KnownItems.Gems;
    public const int PassPointItemId = KnownItems.PassPoints;
    public const int RankPointItemId = 119901;

    public const int ResetCoinId = KnownItems.ResetCoin;
    public const int ReplayShareId = KnownItems.ReplayShare;
    public const int DailyQuestId = KnownItems.DailyQuest;
    public const int CardDonationId = KnownItems.CardDonation;

    public Item goldItem_Bef = new();
    public Item gemItem_Bef = new();
    public Item paidGemItem_Bef = new();
    public Item freeGemItem_Bef = new();
    public Item lumenPassPointItem_Bef = new();

    /// <summary>null before the login.</summary>
    public Item[]? items;

    public OrderedDictionary<int, LocalChargedItem> chargedItemTable = [];

    /// <summary>The player's coins for the team's shop. As rewards they have the type <see cref="REWARD_TYPE.EXCHANGE_TICKET"/>.</summary>
    public OrderedDictionary<int, AccumulateItems> m_AccumulateItems = [];

    /// <summary>An item that the server refills over time. Between replies, <see cref="GetRemainTime"/> adds the refills.</summary>
    public sealed class LocalChargedItem : ChargedItems
    {
        public KRealTimer timer = new();

        /// <returns>Seconds until the next refill, rounded up. 0 while <see cref="timer"/> doesn't run.</returns>
        public int GetRemainTime(int oneCount, int maxCount, float cooltime) =>
            timer.GetRemainTime(ref count, oneCount, maxCount, cooltime);
    }

    public int gold => GetItemCount(GoldItemId, 0);

    public int gem => GetItemCount(GemItemId, 0);

    public int gold_Bef => goldItem_Bef.count;

    public int gem_Bef => gemItem_Bef.count;

    public int paidGem_Bef => paidGemItem_Bef.count;

    public int freeGem_Bef => freeGemItem_Bef.count;

    public OrderedDictionary<int, AccumulateItems> AccumulateItems => m_AccumulateItems;

    public int GetItemCount(int itemID, int defaultCount) => FindItem(itemID)?.count ?? defaultCount;

    public static bool isGameResultItem(int itemId) => itemId == RankPointItemId;

    public int GetCount(REWARD_TYPE type, int id, int defaultCount) =>
        type switch
        {
            REWARD_TYPE.ITEM => GetItemCount(id, defaultCount),
            REWARD_TYPE.EXCHANGE_TICKET => GetAccumulateItem(id)?.count ?? defaultCount,
            _ => defaultCount,
        };

    public AccumulateItems? GetAccumulateItem(int accumlateId) => m_AccumulateItems.GetValueOrDefault(accumlateId);

    public LocalChargedItem? FindChargedItem(int id) => chargedItemTable.GetValueOrDefault(id);

    public int GetChargedItemCount(int id, int defaultCount) => FindChargedItem(id)?.count ?? defaultCount;

    public int GetRESETCOIN() => GetChargedItemCount(ResetCoinId, 0);

    /// <summary>
    /// Seconds until the next refill of an item. 0 if the item is full, or if the client must wait for the server's next reply. -1 if there
    /// is no such item.
    /// </summary>
    public int GetChargedItemRemainTime(int id) =>
        FindChargedItem(id) is { } held && DB_OutGame.Instance.FindChargedItemProperty(id) is { } row
            ? held.GetRemainTime(row.CHARGE_VALUE, row.CHARGE_MAX, row.CHARGE_PER_SEC)
            : -1;

    /// <summary>Stores the amounts of gold, gems and pass points that a reply is about to change.</summary>
    public void Before_ParseItem(Item[]? serverItems)
    {
        if (serverItems == null)
            return;
        prevGoodsDataClear();
        foreach (Item server in serverItems.Where(static item => item != null))
        {
            Item? before = server.itemId switch
            {
                PassPointItemId => lumenPassPointItem_Bef,
                GemItemId => gemItem_Bef,
                GoldItemId => goldItem_Bef,
                _ => null,
            };
            if (before != null && FindItem(server.itemId) is { } held)
                before.count = held.count;
        }
    }

    public void Parse_ResponseItem(Item[]? serverItems, bool topbarRefresh)
    {
        Before_ParseItem(serverItems);
        if (serverItems == null || items == null)
            return;
        foreach (Item server in serverItems.Where(static item => item != null))
        {
            if (FindItem(server.itemId) is { } held)
                held.count = server.count;
        }
        if (topbarRefresh)
            News.TellGoods();
    }

    /// <returns>The change in each amount. If an id occurs twice, only its first entry counts.</returns>
    public List<Item> Parse_ResponseItemWithReturn(Item[]? serverItems, bool topbarRefresh)
    {
        Before_ParseItem(serverItems);
        List<Item> changes = [];
        if (serverItems == null || items == null)
            return changes;
        foreach (Item server in serverItems.Where(static item => item != null))
        {
            if (FindItem(server.itemId) is not { } held || changes.Exists(change => change.itemId == server.itemId))
                continue;
            changes.Add(new Item { itemId = server.itemId, count = server.count - held.count });
            held.count = server.count;
        }
        if (topbarRefresh)
            News.TellGoods();
        return changes;
    }

    /// <returns>The change in each amount, or null if <paramref name="withReturn"/> is false.</returns>
    public List<ChargedItems>? Parse_ResponseChargedItem(ChargedItems[]? serverChargedItems, long now, bool withReturn)
    {
        List<ChargedItems>? changes = withReturn ? [] : null;
        foreach (ChargedItems server in (serverChargedItems ?? []).Where(static item => item != null))
        {
            if (FindChargedItem(server.chargerId) is { } held)
                changes?.Add(
                    new ChargedItems
                    {
                        chargerId = server.chargerId,
                        chargeTimestamp = server.chargeTimestamp,
                        count = server.count - held.count,
                    }
                );
            LocalChargedItem local = new()
            {
                chargerId = server.chargerId,
                chargeTimestamp = server.chargeTimestamp,
                count = server.count,
            };
            if (DB_OutGame.Instance.FindChargedItemProperty(server.chargerId) is { } row && local.count < row.CHARGE_MAX)
            {
                // If the next refill is already due, add it. The timer then shows 0 until the next reply, which also adds any further
                // refills.
                long next = server.chargeTimestamp + row.CHARGE_PER_SEC;
                if (next <= now)
                    local.count += row.CHARGE_VALUE;
                local.timer.Start(now, next, null);
            }
            chargedItemTable[server.chargerId] = local;
        }
        return changes;
    }

    public void prevGoodsDataClear() =>
        goldItem_Bef.count = gemItem_Bef.count = lumenPassPointItem_Bef.count = VLLOG_MONEY_BEFORE_INITIALIZE;

    public void prevGemDataClear() => paidGemItem_Bef.count = freeGemItem_Bef.count = VLLOG_MONEY_BEFORE_INITIALIZE;

    private Item? FindItem(int id) => Array.Find(items ?? [], item => item != null && item.itemId == id);
}
