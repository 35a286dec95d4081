using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Brings an account up to date before commands and after battles: new days, quests and seasons. When the clock has gone back to an earlier
/// day, the gifts of that day are not given a second time.
/// </summary>
public static class TimeGoesBy
{
    /// <summary>An expired letter stays stored for at least this number of days, in case the clock was wrong.</summary>
    private const int LettersKept = 400;

    /// <summary>
    /// When <see cref="LettersKept"/> has passed, an expired letter is deleted as soon as the player was active on this number of later
    /// days. So a clock that is wrong for one evening deletes nothing.
    /// </summary>
    private const int DaysToBeSure = 7;

    /// <summary>Number of days that are remembered, so that their gifts are not given again when the clock goes back.</summary>
    private const int DaysKnown = 60;

    private const int ShopsKept = 3;

    public static void Update(Account account, long now)
    {
        if (!account.isInSeasons)
            OldMonths.Leave(account, now);
        ModeCommands.Settle(account, now);
        if (now < account.seen)
        {
            ModeCommands.GoOn(account, now);
            SeasonBook.GoOn(account, now);
        }
        if (account.born == 0)
            Remember(account);
        account.created = account.born <= now ? account.born : Math.Min(account.created, now);
        if (now < account.seen)
            WaitFromNow(account, now);
        if (account.days.Count < 2)
            Mailbox.KeepWelcome(account, now);
        Mailbox.KeepUnseen(account, now);
        Mailbox.KeepTickets(account, now);
        account.seen = now;
        account.latest = Math.Max(now, account.latest);
        SeasonBook.TurnTo(account, Season.At(now).Key);
        TurnToDay(account, now);
        DealQuests(account, now);
        Letters.Write(account, now);
        account.mail.RemoveAll(IsOutdated);

        bool IsOutdated(Messages letter)
        {
            long end = letter.keepTimestamp + (LettersKept * Days.Seconds);
            return end <= now && account.days.Count(day => Days.StartOf(day) >= end) >= DaysToBeSure;
        }
    }

    public static void DealShop(Account account, long now)
    {
        // offer no card twice, none from the last offer if possible, and none whose copies would only be turned into a little gold
        int[] last =
        [
            .. account.shopOfTheDay.Where(static place => place.rewardType == REWARD_TYPE.CARD).Select(static place => place.rewardId),
        ];
        HashSet<int> full = [.. account.cards.Where(Growth.IsFull).Select(static card => card.cardBaseId)];
        Dictionary<enumCardRarity, Queue<int>> cards = [];
        foreach (enumCardRarity rarity in ServerTables.Rewards.DailyShop.Select(static place => place.CARD_RARITY).Distinct())
        {
            int[] available = ServerTables.Draw.Pick(rarity, account.pvp.topRank, int.MaxValue, last);
            cards[rarity] = new Queue<int>(available.Where(card => !full.Contains(card)));
        }
        account.shopOfTheDay =
        [
            .. ServerTables
                .Rewards.DailyShop.Select(place =>
                {
                    ShopPackageList product = ServerTables.Product(place.SHOP_ID);
                    cards[place.CARD_RARITY].TryDequeue(out int card);
                    return new ShopDaily
                    {
                        slotNo = place.SLOT_NO,
                        dailyShopId = product.id,
                        rewardType = product.rewardType,
                        rewardId = card > 0 ? card : product.rewardValue,
                        rewardAmount = product.rewardCount,
                    };
                })
                .Where(static place => place.rewardId > 0),
        ];
        // a new offer on the same day must not bring a second free product
        bool isGiftDue = GiftCalendars.IsDue(account, account.freebies, Days.Of(now));
        foreach (ShopDaily place in account.shopOfTheDay)
            if (!isGiftDue && ServerTables.Product(place.dailyShopId).priceValue == 0)
                place.rewardPurchased = 1;
        account.user.lastShopDailyRefreshTimestamp = now;
    }

    /// <summary>
    /// Sets the fields that are missing in new accounts and in those of older versions. Older versions stored only the days on which the
    /// player was active. He may have taken the gifts of these days, so they count as taken.
    /// </summary>
    private static void Remember(Account account)
    {
        account.born = account.created;
        account.gifts = [.. account.days];
        account.welcomes = [.. account.days];
        account.freebies = [.. account.days];
    }

    /// <summary>
    /// After the clock has gone back, the times of counters and daily limits may lie in the future. Sets them to now, because otherwise
    /// counters would refill too late, and limits would end too late.
    /// </summary>
    private static void WaitFromNow(Account account, long now)
    {
        foreach (ChargedItems counter in account.chargedItems)
            counter.chargeTimestamp = Math.Min(counter.chargeTimestamp, now);
        foreach (LumenPassResets resets in account.questResets)
            resets.resetTimestamp = Math.Min(resets.resetTimestamp, now);
        account.pass.dailyPassPointTimestamp = Math.Min(account.pass.dailyPassPointTimestamp, now);
        account.leftTeamTime = Math.Min(account.leftTeamTime, now);
        account.user.nextCardRequestTime = (int)Math.Min(account.user.nextCardRequestTime, now + ExchangeCommands.LongestPause);
    }

    private static void TurnToDay(Account account, long now)
    {
        long today = Days.Of(now);
        if (today == account.day)
            return;
        bool isKnown = account.days.Contains(today);
        long last = LastDayBefore(account, today);
        if (last != today - 1)
            account.streak = 1;
        else
            account.streak = account.day == last ? account.streak + 1 : DaysInARow(account, today);
        if (!isKnown)
            Note(account.days, today);
        TurnShop(account, today, now);
        account.day = today;
        if (last > 0 && today - last >= GiftCalendars.LongAway && !isKnown && account.days.TrueForAll(day => day <= today))
        {
            account.returnedBefore = account.returned;
            account.returned = now;
            Letters.WelcomeBack(account, now, today - last);
        }
        GiftCalendars.TurnToDay(account, now);
    }

    /// <summary>The last day before today on which the player was active; 0 = none is known.</summary>
    private static long LastDayBefore(Account account, long today)
    {
        List<long> earlier = account.days.FindAll(day => day < today);
        if (earlier.Count > 0)
            return earlier.Max();
        return account.day < today ? account.day : 0;
    }

    private static int DaysInARow(Account account, long today)
    {
        int count = 1;
        while (account.days.Contains(today - count))
            count++;
        return count;
    }

    /// <summary>
    /// Replaces the daily shop. When the clock returns to a day whose shop is known, that shop comes back with its purchases.
    /// </summary>
    private static void TurnShop(Account account, long today, long now)
    {
        User user = account.user;
        if (account.shopOfTheDay.Count > 0)
            account.shops.Add(
                new ShopOfDay
                {
                    day = account.day,
                    resets = user.shopDailyResetCount,
                    goods = account.shopOfTheDay,
                }
            );
        user.nextShopDailyRefreshTimestamp = Days.StartOf(today + 1);
        if (account.shops.Find(shop => shop.day == today) is { } before)
        {
            user.shopDailyResetCount = before.resets;
            account.shopOfTheDay = before.goods;
            account.shops.Remove(before);
        }
        else
        {
            user.shopDailyResetCount = 0;
            DealShop(account, now);
        }
        // forget a day without paid purchases first, because paid products must stay bought when the clock jumps
        if (account.shops.Count > ShopsKept)
            account.shops.RemoveAt(Math.Max(0, account.shops.FindIndex(static shop => !IsPaid(shop))));
    }

    private static bool IsPaid(ShopOfDay shop) =>
        shop.resets > 0
        || shop.goods.Exists(static place => place.rewardPurchased > 0 && ServerTables.Product(place.dailyShopId).priceValue > 0);

    internal static void Note(List<long> days, long day)
    {
        days.Add(day);
        if (days.Count > DaysKnown)
            days.RemoveAt(0);
    }

    /// <summary>
    /// Puts new quests into empty slots, as many as the counter <see cref="Charger.Quest"/> allows. This counter refills with time. The
    /// weekly quest has a slot of its own after these.
    /// </summary>
    private static void DealQuests(Account account, long now)
    {
        for (int slot = 1; slot <= ServerTables.Rewards.Config.pass_daily_common_quest_count_max; slot++)
        {
            bool isEmpty = account.quests.Find(quest => quest.slotNo == slot) is not { received: false };
            if (isEmpty && Charger.TryTake(account, Charger.Quest, now))
                QuestDealer.Deal(account, slot, now);
        }
        QuestDealer.DealForWeek(account, now);
    }
}
