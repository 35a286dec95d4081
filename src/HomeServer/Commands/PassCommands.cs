using K.HTTP;
using K.Shop;

namespace RuneClash.HomeServer;

/// <summary>
/// The season's pass. Its points unlock rewards on three tracks, of which the Lumen track is only for players who bought the pass.
/// </summary>
[Commands]
public static class PassCommands
{
    /// <summary>The three tracks, as requests number them.</summary>
    private const int Free = 1;
    private const int Lumen = 2;
    private const int Bonus = 3;

    public static Response Refresh(Call call, LumenPassSeasonRefreshRequest request) =>
        new LumenPassSeasonRefreshResponse
        {
            user = call.Account.user,
            lumenPass = call.Account.pass,
            items = [call.Account.ItemOf(Prize.PassPoints)],
            quests = [.. call.Account.quests],
        };

    public static Response Buy(Call call, LumenPassBuyPassRequest request)
    {
        Account account = call.Account;
        if (HasPass(account))
            throw new Refusal(Result.ALREADY_RECEIVE);
        // A request that is repeated after a lost connection can arrive in the next season. The player wanted the rewards of the old one.
        if (request.seasonId != 0 && request.seasonId != account.pass.joinSeasonId)
            throw new Refusal(Result.NO_SEASON);
        Bag bag = new(call);
        bag.Pay(ServerTables.Product(TermsOf(account.pass.joinSeasonId).upgradeShopId));
        account.pass.buyPassSeasonId = account.pass.joinSeasonId;
        account.passBought = call.Now;
        return new LumenPassBuyPassResponse
        {
            user = account.user,
            lumenPass = account.pass,
            items = bag.Items,
        };
    }

    /// <summary>
    /// Sells pass points in portions of <c>rewardCount</c>. A player who has bought the pass can buy them while he has fewer points than
    /// the season's limit, so the last portion may exceed it.
    /// </summary>
    public static Response BuyPoints(Call call, LumenPassBuyPointRequest request)
    {
        Account account = call.Account;
        LumenPassSchedule terms = TermsOf(account.pass.joinSeasonId);
        ShopPackageList unit = ServerTables.Product(terms.pointShopId);
        if (
            !HasPass(account)
            || request.amount <= 0
            || request.amount % unit.rewardCount != 0
            || account.ItemOf(Prize.PassPoints).count + (long)request.amount >= terms.buyPointLimit + unit.rewardCount
        )
            throw new Refusal(Result.NEED_REFRESH);
        Bag bag = new(call);
        bag.Pay(unit, request.amount / unit.rewardCount);
        bag.Add(REWARD_TYPE.ITEM, Prize.PassPoints, request.amount);
        return new LumenPassBuyPointResponse { user = account.user, items = bag.Items };
    }

    public static Response TakeReward(Call call, LumenPassRewardRequest request)
    {
        Bag bag = new(call);
        (REWARD_TYPE type, int id, int count) =
            Track.Current(call.Account).Next(request.passRewardType) ?? throw new Refusal(Result.ALREADY_RECEIVE);
        return bag.Tell(new LumenPassRewardResponse { lumenPass = call.Account.pass }, bag.Add(type, id, count));
    }

    public static Response TakeAll(Call call, LumenPassRewardAllRequest request)
    {
        Bag bag = new(call);
        Track track = request.isCurrentSeasonReward ? Track.Current(call.Account) : Track.Previous(call.Account);
        Goods[] all = [.. track.Rest().Select(prize => bag.Add(prize.Type, prize.Id, prize.Count))];
        LumenPassRewardAllResponse reply = bag.Tell(new LumenPassRewardAllResponse { lumenPass = call.Account.pass });
        reply.goodsList = all;
        return reply;
    }

    /// <summary>
    /// Sends letters with the rewards that are still open in the previous season's pass. Called when the current season ends, because no
    /// window offers them after that. Rewards of one kind come in one letter. Tickets are different: <see cref="Bag"/> sends a letter for
    /// each of them.
    /// </summary>
    internal static void MailRest(Account account, long now)
    {
        ILookup<(REWARD_TYPE Type, int Id), int> rest = Track
            .Previous(account)
            .Rest()
            .ToLookup(static prize => (prize.Type, prize.Id), static prize => prize.Count);
        foreach (IGrouping<(REWARD_TYPE Type, int Id), int> counts in rest)
        {
            (REWARD_TYPE type, int id) = counts.Key;
            int count = counts.Sum();
            if (type == REWARD_TYPE.SELECT_TICKET)
                new Bag(account, now).Add(type, id, count);
            else
                Mailbox.Post(account, now, Mailbox.Season, type, id, count);
        }
    }

    internal static bool HasPass(Account account) =>
        account.pass.joinSeasonId != 0 && account.pass.buyPassSeasonId == account.pass.joinSeasonId;

    /// <summary>
    /// Returns the season before the current one and all later ones that begin within a year, because a game can run that long without a
    /// new sign-in. If the player's previous season is older, it comes first, because he may have left rewards in it.
    /// </summary>
    internal static IEnumerable<LumenPassSchedule> Seasons(Account account, long now)
    {
        Season last = Season.At(now).Before;
        Season left = last;
        while (left.Key > account.pass.prevJoinSeasonId && account.pass.prevJoinSeasonId > 0)
            left = left.Before;
        if (left.Key != last.Key)
            yield return Schedule(left);
        for (Season season = last; season.Start < now + (Days.InYear * Days.Seconds); season = season.Next)
            yield return Schedule(season);
    }

    /// <summary>Start of the pass's current day. Its days count from the start of the season.</summary>
    internal static long DayStart(long now)
    {
        long start = Season.At(now).Start;
        long day = Math.Max(1, ServerTables.Rewards.Config.pass_daily_interval);
        return start + ((now - start) / day * day);
    }

    /// <summary>Conditions of a season's pass. They are the same in each year.</summary>
    internal static LumenPassSchedule TermsOf(int season) =>
        Array.Find(ServerTables.Rewards.PassSeasons, row => row.id == season % 100) ?? ServerTables.Rewards.PassSeasons[0];

    private static LumenPassSchedule Schedule(Season season)
    {
        LumenPassSchedule row = TermsOf(season.Key);
        return new LumenPassSchedule
        {
            id = season.Key,
            rewardGroupId = row.rewardGroupId,
            startTimestamp = season.Start,
            endTimestamp = season.End,
            buyPointLimit = row.buyPointLimit,
            bonusMatchReward = row.bonusMatchReward,
            teamBonus = row.teamBonus,
            teamBonusItemId = row.teamBonusItemId,
            teamBonusItemCount = row.teamBonusItemCount,
            upgradeShopId = row.upgradeShopId,
            pointShopId = row.pointShopId,
        };
    }

    /// <summary>A player's progress in the pass of one season.</summary>
    private readonly struct Track(LumenPass pass, int points, bool isPaid, bool isPrevious)
    {
        public static Track Current(Account account) => new(account.pass, account.ItemOf(Prize.PassPoints).count, HasPass(account), false);

        public static Track Previous(Account account) => new(account.pass, account.pass.prevPassPoint, account.pass.prevBuyPass == 1, true);

        /// <summary>Returns all rewards that can be taken, and marks them as taken.</summary>
        public List<(REWARD_TYPE Type, int Id, int Count)> Rest()
        {
            List<(REWARD_TYPE Type, int Id, int Count)> all = [];
            foreach (int kind in (ReadOnlySpan<int>)[Free, Lumen, Bonus])
            {
                while (Next(kind) is { } prize)
                    all.Add(prize);
            }
            return all;
        }

        /// <summary>Returns the next reward that the points have reached, and marks it as taken. null when there is none.</summary>
        public (REWARD_TYPE Type, int Id, int Count)? Next(int kind)
        {
            if (kind is < Free or > Bonus || (kind == Lumen && !isPaid))
                return null;
            LumenPassSchedule terms = TermsOf(isPrevious ? pass.prevJoinSeasonId : pass.joinSeasonId);
            int group = (terms.rewardGroupId * 100) + (kind == Bonus ? 2 : 1);
            int taken = Taken(kind);
            int reached = points;
            IEnumerable<PassRewardProperty> steps = ServerTables
                .Rewards.PassSteps[group]
                .OrderBy(static step => step.POINT)
                .SkipWhile(step => step.POINT <= taken)
                .TakeWhile(step => step.POINT <= reached);
            foreach (PassRewardProperty step in steps)
            {
                (REWARD_TYPE type, int id, int count) = kind switch
                {
                    Free => (step.FREE_REWARD_TYPE, step.FREE_REWARD_VALUE, step.FREE_REWARD_COUNT),
                    Lumen => (step.LUMEN_REWARD_TYPE, step.LUMEN_REWARD_VALUE, step.LUMEN_REWARD_COUNT),
                    _ => (step.BONUS_REWARD_TYPE, step.BONUS_REWARD_VALUE, step.BONUS_REWARD_COUNT),
                };
                if (type == REWARD_TYPE.NONE)
                    continue;
                Taken(kind) = step.POINT;
                return (type, id, count);
            }
            return null;
        }

        private ref int Taken(int kind)
        {
            if (kind == Free)
                return ref isPrevious ? ref pass.prevFreeReward : ref pass.freeReward;
            if (kind == Lumen)
                return ref isPrevious ? ref pass.prevLumenReward : ref pass.lumenReward;
            return ref isPrevious ? ref pass.prevBonusReward : ref pass.bonusReward;
        }
    }
}
