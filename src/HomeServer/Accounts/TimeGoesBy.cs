using K.HTTP;
using RuneClash.Economy;

namespace RuneClash.HomeServer;

/// <summary>
/// Brings an account up to date before anything is done with it: new days, new quests, new seasons. A clock that went back deals nothing.
/// </summary>
public static class TimeGoesBy
{
    /// <summary>So long a letter lies here after its time, in case the clock was wrong.</summary>
    private const int LettersKept = 400;

    /// <summary>So many days back a clock may jump without bringing gifts again.</summary>
    private const int DaysKnown = 60;

    public static void Update(Account account, long now)
    {
        if (!account.isInSeasons)
            OldMonths.Leave(account, now);
        ModeCommands.Settle(account, now);
        Season season = Season.At(now);
        ReturnToSeason(account, season.Key);
        ReturnFromFuture(account, now);
        EnterRankSeason(account, season.Key);
        bool isNewPass = EnterPassSeason(account, season.Key);
        BeginDay(account, now);
        DealQuests(account, now, isNewPass);
        Letters.Write(account, now);
        account.mail.RemoveAll(letter => letter.keepTimestamp + (LettersKept * Days.Seconds) <= now);
    }

    public static void DealShop(Account account, long now)
    {
        account.shopOfTheDay = [.. ServerTables.Rewards.DailyShop.Select(place =>
        {
            ShopPackageList product = ServerTables.Product(place.SHOP_ID);
            int card = ServerTables.Draw.Pick(place.CARD_RARITY, account.pvp.topRank);
            return new ShopDaily
            {
                slotNo = place.SLOT_NO,
                dailyShopId = product.id,
                rewardType = product.rewardType,
                rewardId = card > 0 ? card : product.rewardValue,
                rewardAmount = product.rewardCount,
            };
        }).Where(static place => place.rewardId > 0)];
        account.user.lastShopDailyRefreshTimestamp = now;
    }

    private static void ReturnToSeason(Account account, int season)
    {
        int left = account.pvp.seasonKey;
        if (left == 0 || left == season)
            return;
        PastSeason before = new() { key = left, pvp = Copy(account.pvp), pass = Copy(account.pass), points = account.ItemOf(Prize.PassPoints).count };
        account.seasons.RemoveAll(past => past.key == left);
        account.seasons.Add(before);
        if (account.seasons.Find(past => past.key == season) is { } known)
        {
            foreach (System.Reflection.FieldInfo field in typeof(PvpInfo).GetFields().Where(static field => field.Name.StartsWith("season", StringComparison.Ordinal) || field.Name.StartsWith("prevSeason", StringComparison.Ordinal)))
                field.SetValue(account.pvp, field.GetValue(known.pvp));
            account.pass = known.pass;
            account.ItemOf(Prize.PassPoints).count = known.points;
            account.seasons.Remove(known);
        }
        if (account.seasons.Count > 3)
            account.seasons.RemoveAt(0);

        static T Copy<T>(T one)
            where T : class => JsonFields.FromJson<T>(JsonFields.ToJson(one))!;
    }

    /// <summary>The clock was far ahead once and is right again. Today deals nothing more, but nobody waits a year for tomorrow.</summary>
    private static void ReturnFromFuture(Account account, long now)
    {
        long today = Days.Of(now);
        if (account.day <= today + 1)
            return;
        account.day = today;
        account.created = Math.Min(account.created, now);
        account.returned = account.returned > now ? 0 : account.returned;
        account.user.nextShopDailyRefreshTimestamp = Days.StartOf(today + 1);
        foreach (ChargedItems counter in account.chargedItems)
            counter.chargeTimestamp = Math.Min(counter.chargeTimestamp, now);
        foreach (ShopPackages bought in account.bought)
            bought.lastBuyTimestamp = Math.Min(bought.lastBuyTimestamp, now);
        foreach (Quest quest in account.quests)
            quest.timestamp = Math.Min(quest.timestamp, now);
        foreach (LumenPassResets resets in account.questResets)
            resets.resetTimestamp = Math.Min(resets.resetTimestamp, now);
        account.pass.dailyPassPointTimestamp = Math.Min(account.pass.dailyPassPointTimestamp, now);

        int season = Season.At(now).Key;
        account.pvp.seasonKey = Math.Min(account.pvp.seasonKey, season);
        LumenPass pass = account.pass;
        if (pass.buyPassSeasonId == pass.joinSeasonId)
            pass.buyPassSeasonId = Math.Min(pass.buyPassSeasonId, season);
        pass.joinSeasonId = Math.Min(pass.joinSeasonId, season);
    }

    private static void BeginDay(Account account, long now)
    {
        long today = Days.Of(now);
        if (today <= account.day)
            return;
        long away = account.day == 0 ? 0 : today - account.day;
        account.streak = away == 1 ? account.streak + 1 : 1;
        account.day = today;
        account.user.shopDailyResetCount = 0;
        account.user.nextShopDailyRefreshTimestamp = Days.StartOf(today + 1);
        if (account.days.Contains(today))
            return;
        account.days.Add(today);
        if (account.days.Count > DaysKnown)
            account.days.RemoveAt(0);
        if (away >= GiftCalendars.LongAway)
        {
            account.returned = now;
            Letters.WelcomeBack(account, now, away);
        }
        DealShop(account, now);
        GiftCalendars.BeginDay(account, now);
    }

    /// <summary>A place without a quest gets one as soon as the counter has one to give. The third one has the week's.</summary>
    private static void DealQuests(Account account, long now, bool isNewSeason)
    {
        if (isNewSeason)
            account.quests.Clear();
        for (int slot = 1; slot <= ServerTables.Rewards.Config.pass_daily_common_quest_count_max; slot++)
        {
            if (account.quests.Find(quest => quest.slotNo == slot) is not { received: false } && Charger.TryTake(account, Charger.Quest, now))
                Wishes.Deal(account, slot, now);
        }
        Wishes.DealForWeek(account, now);
    }

    /// <summary>What the last season left open can still be taken; points begin anew.</summary>
    private static bool EnterPassSeason(Account account, int season)
    {
        if (season <= account.pass.joinSeasonId)
            return false;
        LumenPass old = account.pass;
        Item points = account.ItemOf(Prize.PassPoints);
        account.pass = new LumenPass
        {
            joinSeasonId = season,
            prevJoinSeasonId = old.joinSeasonId,
            prevPassPoint = points.count,
            prevBuyPass = old.buyPassSeasonId == old.joinSeasonId ? 1 : 0,
            prevFreeReward = old.freeReward,
            prevLumenReward = old.lumenReward,
            prevBonusReward = old.bonusReward,
        };
        points.count = 0;
        account.questResets.Clear();
        return true;
    }

    private static void EnterRankSeason(Account account, int season)
    {
        PvpInfo pvp = account.pvp;
        if (season <= pvp.seasonKey)
            return;
        if (pvp.seasonKey > 0)
        {
            pvp.prevSeasonKey = pvp.seasonKey;
            pvp.prevSeasonRegion = pvp.seasonRegion;
            pvp.prevSeasonPlayCount = pvp.seasonPlayCount;
            pvp.prevSeasonPoint = pvp.seasonPoint;
            pvp.prevSeasonRank = pvp.seasonRank;
            pvp.prevSeasonTopPoint = pvp.seasonTopPoint;
            pvp.prevSeasonTopRank = pvp.seasonTopRank;
            pvp.prevSeasonTier = pvp.seasonTier;
            pvp.prevSeasonHrId = account.CurrentDeck.hrId;
            // who played too little has nothing to take
            pvp.seasonRewardKey = pvp.prevSeasonPlayCount < ServerTables.Rewards.Config.ranking_regist_play_count ? pvp.prevSeasonKey : 0;
            if (DB.Instance.FindTierRankProperty(pvp.seasonRank) is { SEASON_RESET_POINT: > 0 } rank)
                pvp.seasonPoint = Math.Min(pvp.seasonPoint, rank.SEASON_RESET_POINT);
            account.isSeasonNew = true;
        }
        pvp.seasonKey = pvp.lastUpdateSeasonKey = season;
        pvp.seasonPlayCount = pvp.seasonWinCount = pvp.seasonLoseCount = 0;
        Ranks.Place(pvp);
        (pvp.seasonTopPoint, pvp.seasonTopRank) = (pvp.seasonPoint, pvp.seasonRank);
    }
}
