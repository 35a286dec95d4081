using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Counters that refill over time, up to a maximum.</summary>
public static class Charger
{
    public const int ResetCoin = KnownItems.ResetCoin;
    public const int ReplayShare = KnownItems.ReplayShare;
    public const int Quest = KnownItems.DailyQuest;
    public const int Donation = KnownItems.CardDonation;

    /// <summary>Returns the counter as it stands now. A new counter is full.</summary>
    public static ChargedItems Of(Account account, int id, long now)
    {
        ChargedItemProperty row = ServerTables.Rewards.ChargedItems[id];
        ChargedItems? counter = account.chargedItems.Find(own => own.chargerId == id);
        if (counter == null)
        {
            counter = new ChargedItems
            {
                chargerId = id,
                count = row.CHARGE_MAX,
                chargeTimestamp = now,
            };
            account.chargedItems.Add(counter);
        }
        if (counter.count >= row.CHARGE_MAX || row.CHARGE_PER_SEC <= 0)
            return counter;
        long steps = Math.Max(0, now - counter.chargeTimestamp) / row.CHARGE_PER_SEC;
        counter.count = (int)Math.Min(row.CHARGE_MAX, counter.count + (steps * row.CHARGE_VALUE));
        counter.chargeTimestamp += steps * row.CHARGE_PER_SEC;
        return counter;
    }

    /// <returns>false when the counter is empty.</returns>
    public static bool TryTake(Account account, int id, long now)
    {
        ChargedItems counter = Of(account, id, now);
        if (counter.count < 1)
            return false;
        // a full counter doesn't refill, so the time until its next refill begins now
        if (counter.count >= ServerTables.Rewards.ChargedItems[id].CHARGE_MAX)
            counter.chargeTimestamp = now;
        counter.count--;
        return true;
    }
}
