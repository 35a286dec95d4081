using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Brings an account up to date before anything is done with it: new days, new quests, new seasons. A clock that went back deals nothing.
/// </summary>
public static class TimeGoesBy
{
    /// <summary>So long a letter lies here after its time, in case the clock was wrong.</summary>
    private const int LettersKept = 400;

    /// <summary>And until he has been here on so many days after that: a clock that is wrong for an evening takes nothing away.</summary>
    private const int DaysToBeSure = 7;

    /// <summary>So many days back a clock may jump without bringing gifts again.</summary>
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
        (account.seen, account.latest) = (now, Math.Max(now, account.latest));
        SeasonBook.TurnTo(account, Season.At(now).Key);
        TurnToDay(account, now);
        DealQuests(account, now);
        Letters.Write(account, now);
        account.mail.RemoveAll(letter =>
            letter.keepTimestamp + (LettersKept * Days.Seconds) is var end
            && end <= now
            && account.days.Count(day => Days.StartOf(day) >= end) >= DaysToBeSure
        );
    }

    public static void DealShop(Account account, long now)
    {
        // no card lies there twice, nor once more, and none that would only come back as a third of its price
        int[] last =
        [
            .. account.shopOfTheDay.Where(static place => place.rewardType == REWARD_TYPE.CARD).Select(static place => place.rewardId),
        ];
        HashSet<int> full = [.. account.cards.Where(Growth.IsFull).Select(static card => card.cardBaseId)];
        Dictionary<enumCardRarity, Queue<int>> cards = ServerTables
            .Rewards.DailyShop.Select(static place => place.CARD_RARITY)
            .Distinct()
            .ToDictionary(
                static rarity => rarity,
                rarity => new Queue<int>(
                    ServerTables.Draw.Pick(rarity, account.pvp.topRank, int.MaxValue, last).Where(card => !full.Contains(card))
                )
            );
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
        // other goods are no second gift
        bool isGiftDue = GiftCalendars.IsDue(account, account.freebies, Days.Of(now));
        foreach (
            ShopDaily place in account.shopOfTheDay.Where(place => !isGiftDue && ServerTables.Product(place.dailyShopId).priceValue == 0)
        )
            place.rewardPurchased = 1;
        account.user.lastShopDailyRefreshTimestamp = now;
    }

    /// <summary>Older accounts know on which days they had their gifts, and no more.</summary>
    private static void Remember(Account account)
    {
        account.born = account.created;
        (account.gifts, account.welcomes, account.freebies) = ([.. account.days], [.. account.days], [.. account.days]);
    }

    /// <summary>The clock has gone back. What fills up by itself does so from here, or it would stand still until then.</summary>
    private static void WaitFromNow(Account account, long now)
    {
        foreach (ChargedItems counter in account.chargedItems)
            counter.chargeTimestamp = Math.Min(counter.chargeTimestamp, now);
        foreach (LumenPassResets resets in account.questResets)
            resets.resetTimestamp = Math.Min(resets.resetTimestamp, now);
        account.pass.dailyPassPointTimestamp = Math.Min(account.pass.dailyPassPointTimestamp, now);
    }

    private static void TurnToDay(Account account, long now)
    {
        long today = Days.Of(now);
        if (today == account.day)
            return;
        bool isKnown = account.days.Contains(today);
        long last =
            account.days.FindAll(day => day < today) is { Count: > 0 } earlier ? earlier.Max()
            : account.day < today ? account.day
            : 0;
        account.streak =
            last != today - 1 ? 1
            : account.day == last ? account.streak + 1
            : DaysInARow(account, today);
        if (!isKnown)
            Note(account.days, today);
        TurnShop(account, today, now);
        account.day = today;
        if (last > 0 && today - last >= GiftCalendars.LongAway && !isKnown && account.days.TrueForAll(day => day <= today))
        {
            (account.returnedBefore, account.returned) = (account.returned, now);
            Letters.WelcomeBack(account, now, today - last);
        }
        GiftCalendars.TurnToDay(account, now);
    }

    private static int DaysInARow(Account account, long today)
    {
        int count = 1;
        while (account.days.Contains(today - count))
            count++;
        return count;
    }

    /// <summary>Each day has goods of its own, and they stay bought.</summary>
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
            (user.shopDailyResetCount, account.shopOfTheDay) = (before.resets, before.goods);
            account.shops.Remove(before);
        }
        else
        {
            user.shopDailyResetCount = 0;
            DealShop(account, now);
        }
        // a clock that jumps about must not push out the day on which something was paid for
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

    /// <summary>A place without a quest gets one as soon as the counter has one to give. The third one has the week's.</summary>
    private static void DealQuests(Account account, long now)
    {
        for (int slot = 1; slot <= ServerTables.Rewards.Config.pass_daily_common_quest_count_max; slot++)
        {
            if (
                account.quests.Find(quest => quest.slotNo == slot) is not { received: false }
                && Charger.TryTake(account, Charger.Quest, now)
            )
                Wishes.Deal(account, slot, now);
        }
        Wishes.DealForWeek(account, now);
    }
}
