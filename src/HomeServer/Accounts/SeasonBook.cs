using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// A player's state in a season. It is saved when the calendar leaves the season, because the season has ended or the clock was wrong.
/// </summary>
public sealed class PastSeason
{
    public int key;
    public PvpInfo pvp = new();
    public LumenPass pass = new();

    /// <summary>Points of the season's pass.</summary>
    public int points;

    /// <summary>Rank points at the beginning of the season; -1 = unknown.</summary>
    public int start = -1;

    public List<Quest> quests = [];
    public List<LumenPassResets> resets = [];

    /// <summary>How many new quests the player can get at once. It is the count of <see cref="Charger.Quest"/>.</summary>
    public int waiting;
}

/// <summary>
/// Ranking reward that was sent by mail, because its season had ended so long ago that no window offered the reward any more.
/// </summary>
public sealed class MailedPrize
{
    public int season;
    public long letter;

    /// <summary><see cref="PvpInfo.topRanking"/> before the place in this season counted; -1 = unknown, in older accounts.</summary>
    public int bestBefore = -1;
}

/// <summary>
/// Starts rankings and pass anew with each season. When the clock is wrong and put right again, the calendar can leave a season several
/// times. A player who returns to a season gets back his state from <see cref="Account.seasons"/>, and rewards that he took stay taken.
/// </summary>
internal static class SeasonBook
{
    private const int SeasonsKept = 4;

    /// <summary>Changes to another season. That is usually a new one, but with a wrong clock it can also be an earlier one.</summary>
    public static void TurnTo(Account account, int season)
    {
        PvpInfo pvp = account.pvp;
        int left = pvp.seasonKey;
        if (left == season)
            return;
        // When the clock was set back, the account's season got the key of an earlier one (see `Account.lentSeason`). Restore its own key.
        if (account.lentSeason > 0 && account.seasonLentTo == left)
            left = Rename(account, account.lentSeason);
        if (left == season)
            return;
        if (season > left)
            PassCommands.MailRest(account, account.seen);
        if (left > 0)
            Close(account);
        PastSeason? known = account.seasons.Find(past => past.key == season);
        if (season > left)
            Begin(account, season, known);
        else if (known != null)
            Open(account, known);
        else
        {
            Rename(account, season);
            account.lentSeason = left;
            account.seasonLentTo = season;
        }
        account.seasons.RemoveAll(past => past.key == season);
        if (account.seasons.Count > SeasonsKept)
            account.seasons.RemoveAt(0);
        if (known != null && account.chargedItems.Find(static counter => counter.chargerId == Charger.Quest) is { } counter)
            counter.count = Math.Max(counter.count, known.waiting);
        // clients offer the ranking reward of the previous season only while this is 0
        pvp.seasonRewardKey =
            account.paidSeasons.Contains(pvp.prevSeasonKey)
            || pvp.prevSeasonPlayCount < ServerTables.Rewards.Config.ranking_regist_play_count
                ? pvp.prevSeasonKey
                : 0;
    }

    /// <summary>
    /// The player's standing as others see it. If his account was not updated since the season began, it is the standing with which he will
    /// begin the season.
    /// </summary>
    public static PvpInfo StandingOf(Account account, long now)
    {
        int season = Season.At(now).Key;
        if (account.pvp.seasonKey >= season)
            return account.pvp;
        Account shown = new()
        {
            user = account.user,
            decks = account.decks,
            pvp = JsonFields.FromJson<PvpInfo>(JsonFields.ToJson(account.pvp))!,
        };
        BeginRanking(shown, season, account.seasons.Find(past => past.key == season));
        return shown.pvp;
    }

    /// <summary>
    /// The rank points that a player had at the end of the last season. If he was away during all of it, these are the points with which he
    /// would have begun it, and not those of the season before.
    /// </summary>
    /// <param name="standing">The result of <see cref="StandingOf"/>.</param>
    public static int LastPointsOf(PvpInfo standing, long now) =>
        standing.prevSeasonKey == Season.At(now).Before.Key
            ? standing.prevSeasonPoint
            : AfterReset(standing.prevSeasonPoint, standing.prevSeasonRank);

    /// <summary>
    /// Takes back ranking rewards that were mailed too early because the clock was wrong. The player gets them later, unless he has already
    /// opened the letter.
    /// </summary>
    public static void GoOn(Account account, long now)
    {
        int last = Season.At(now).Before.Key;
        // the newest first, so that `topRanking` ends with the value from before all of them
        foreach (MailedPrize prize in account.mailedPrizes.Where(prize => prize.season >= last).Reverse().ToArray())
        {
            if (account.mail.RemoveAll(letter => letter.sn == prize.letter) == 0)
                continue;
            account.paidSeasons.Remove(prize.season);
            account.mailedPrizes.Remove(prize);
            if (prize.bestBefore >= 0)
                account.pvp.topRanking = prize.bestBefore;
        }
    }

    /// <summary>
    /// Continues the current season under another key. That happens when the clock goes back to a season of which the account has no state,
    /// and again when the season gets back its own key.
    /// </summary>
    private static int Rename(Account account, int season)
    {
        LumenPass pass = account.pass;
        if (pass.buyPassSeasonId == pass.joinSeasonId)
            pass.buyPassSeasonId = season;
        pass.joinSeasonId = account.pvp.seasonKey = account.pvp.lastUpdateSeasonKey = season;
        account.lentSeason = account.seasonLentTo = 0;
        return season;
    }

    private static void Close(Account account)
    {
        LumenPass pass = account.pass;
        if (account.seasons.Find(past => past.key == pass.prevJoinSeasonId)?.pass is { } before)
        {
            before.freeReward = Math.Max(before.freeReward, pass.prevFreeReward);
            before.lumenReward = Math.Max(before.lumenReward, pass.prevLumenReward);
            before.bonusReward = Math.Max(before.bonusReward, pass.prevBonusReward);
        }
        account.seasons.RemoveAll(past => past.key == account.pvp.seasonKey);
        PastSeason past = new()
        {
            key = account.pvp.seasonKey,
            pvp = account.pvp,
            pass = pass,
            points = account.ItemOf(Prize.PassPoints).count,
            start = account.seasonStart,
            quests = account.quests,
            resets = account.questResets,
            waiting = account.chargedItems.Find(static counter => counter.chargerId == Charger.Quest)?.count ?? 0,
        };
        account.seasons.Add(JsonFields.FromJson<PastSeason>(JsonFields.ToJson(past))!);
    }

    private static void Open(Account account, PastSeason known)
    {
        PvpInfo pvp = account.pvp;
        PvpInfo was = known.pvp;
        pvp.seasonKey = pvp.lastUpdateSeasonKey = known.key;
        pvp.seasonRegion = was.seasonRegion;
        pvp.seasonPoint = was.seasonPoint;
        pvp.seasonTopPoint = was.seasonTopPoint;
        pvp.seasonTopRank = was.seasonTopRank;
        pvp.seasonPlayCount = was.seasonPlayCount;
        pvp.seasonWinCount = was.seasonWinCount;
        pvp.seasonLoseCount = was.seasonLoseCount;
        pvp.prevSeasonKey = was.prevSeasonKey;
        pvp.prevSeasonRegion = was.prevSeasonRegion;
        pvp.prevSeasonPlayCount = was.prevSeasonPlayCount;
        pvp.prevSeasonPoint = was.prevSeasonPoint;
        pvp.prevSeasonRank = was.prevSeasonRank;
        pvp.prevSeasonTopPoint = was.prevSeasonTopPoint;
        pvp.prevSeasonTopRank = was.prevSeasonTopRank;
        pvp.prevSeasonTier = was.prevSeasonTier;
        pvp.prevSeasonHrId = was.prevSeasonHrId;
        Ranks.Place(pvp);
        account.seasonStart = known.start;
        account.pass = known.pass;
        account.quests = known.quests;
        account.questResets = known.resets;
        account.ItemOf(Prize.PassPoints).count = known.points;
    }

    /// <param name="known">The player's state in the new season, if he was already there while the clock was wrong.</param>
    private static void Begin(Account account, int season, PastSeason? known)
    {
        BeginRanking(account, season, known);
        Item points = account.ItemOf(Prize.PassPoints);
        LumenPass old = account.pass;
        LumenPass pass = known?.pass ?? new LumenPass();
        bool isSame = pass.prevJoinSeasonId == old.joinSeasonId;
        List<Quest> open = account.quests.FindAll(static quest => !quest.received);
        long lastMoment = Season.At(account.seen).Start - 1;
        // The player can still take open rewards of the last season's pass. Quests that he completed count for it, even if he has not taken
        // their pass points.
        account.pass = new LumenPass
        {
            joinSeasonId = season,
            buyPassSeasonId = pass.buyPassSeasonId,
            freeReward = pass.freeReward,
            lumenReward = pass.lumenReward,
            bonusReward = pass.bonusReward,
            prevJoinSeasonId = old.joinSeasonId,
            prevPassPoint = points.count + open.Where(QuestDealer.IsDone).Sum(quest => QuestDealer.SparksOf(quest, lastMoment)),
            prevBuyPass = old.joinSeasonId > 0 && old.buyPassSeasonId == old.joinSeasonId ? 1 : 0,
            prevFreeReward = Math.Max(old.freeReward, isSame ? pass.prevFreeReward : 0),
            prevLumenReward = Math.Max(old.lumenReward, isSame ? pass.prevLumenReward : 0),
            prevBonusReward = Math.Max(old.bonusReward, isSame ? pass.prevBonusReward : 0),
        };
        points.count = known?.points ?? 0;
        account.quests = known?.quests ?? open.FindAll(static quest => !QuestDealer.IsDone(quest) && !QuestDealer.IsOfWeek(quest));
        account.questResets = known?.resets ?? [];
        if (known == null)
            // clients drop quests that are older than the season
            account.quests.ForEach(quest => quest.timestamp = account.seen);
    }

    /// <summary>The rank points that are left at the beginning of the next season.</summary>
    private static int AfterReset(int points, int rank) =>
        DB.Instance.FindTierRankProperty(rank) is { SEASON_RESET_POINT: > 0 and var most } ? Math.Min(points, most) : points;

    private static void BeginRanking(Account account, int season, PastSeason? known)
    {
        PvpInfo pvp = account.pvp;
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
            pvp.seasonPoint = AfterReset(pvp.seasonPoint, pvp.seasonRank);
            account.isSeasonNew = true;
        }
        account.seasonStart = pvp.seasonPoint;
        PvpInfo was = known?.pvp ?? new PvpInfo();
        // add the rank points that the player won or lost in this season while the clock was wrong
        int change = known is { start: >= 0 } ? was.seasonPoint - known.start : 0;
        pvp.seasonPoint = Math.Max(0, pvp.seasonPoint + change);
        pvp.seasonKey = pvp.lastUpdateSeasonKey = season;
        pvp.seasonPlayCount = was.seasonPlayCount;
        pvp.seasonWinCount = was.seasonWinCount;
        pvp.seasonLoseCount = was.seasonLoseCount;
        Ranks.Place(pvp);
        pvp.seasonTopPoint = Math.Max(pvp.seasonPoint, was.seasonTopPoint);
        pvp.seasonTopRank = Math.Max(pvp.seasonRank, was.seasonTopRank);
    }
}
