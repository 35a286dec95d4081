using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Who stands where, this season and last.</summary>
[Commands]
public static class RankingCommands
{
    private const int MostRankers = 100;

    public static Response List(Call call, RankerListRequest request)
    {
        Ladder ladder = Ladder.Of(call, request.isPrev == 1);
        return new RankerListResponse
        {
            isZone = request.isZone,
            totalRanking = Math.Max(1, ladder.Players.Count),
            currentRanking = ladder.PlaceOf(call.Account),
            pvp = call.Account.pvp,
            rankers = [.. ladder.Players.Take(MostRankers).Select(player => RankerOf(call, player, ladder.PointsOf(player)))],
            newSeason = TellNewSeason(call.Account),
            seasonSchedule = Schedule(call.Now),
            isReward = IsRewardOpen(call) ? 1 : 0,
        };
    }

    public static Response OwnRank(Call call, RankerRankRequest request)
    {
        Ladder ladder = Ladder.Of(call, request.isPrev == 1);
        return new RankerRankResponse { totalRanking = Math.Max(1, ladder.Players.Count), currentRanking = ladder.PlaceOf(call.Account), pvp = call.Account.pvp };
    }

    /// <summary>Who has won most with a Herald.</summary>
    public static Response HeraldList(Call call, RankerHrListRequest request) => new RankerHrListResponse
    {
        rankers = [.. Everybody(call)
            .Select(player => (Player: player, Wins: player.cards.Find(card => card.cardBaseId == request.hrId)?.winCount ?? 0))
            .Where(static ranked => ranked.Wins > 0)
            .OrderByDescending(static ranked => ranked.Wins)
            .Take(MostRankers)
            .Select(ranked =>
            {
                RankInfo info = RankerOf(call, ranked.Player, ranked.Player.pvp.seasonPoint);
                Card herald = ranked.Player.cards.Find(card => card.cardBaseId == request.hrId)!;
                (info.hrId, info.hrSkinId, info.hrMasteryPoint, info.win) = (request.hrId, herald.skinId, herald.masteryPoint, ranked.Wins);
                return info;
            })],
    };

    public static Response TakeSeasonReward(Call call, RankerRewardRequest request)
    {
        PvpInfo pvp = call.Account.pvp;
        int place = Ladder.Of(call, true).PlaceOf(call.Account);
        if (!IsRewardOpen(call) || DB.Instance.GetCurrentRankRewardTable(place, pvp.prevSeasonTopRank) is not { } row)
            throw new Refusal(Result.ALREADY_RECEIVE);
        if (place > 0 && (pvp.topRanking == 0 || place < pvp.topRanking))
            pvp.topRanking = place;
        Bag bag = new(call);
        Goods goods = bag.Add(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT);
        pvp.seasonRewardKey = pvp.prevSeasonKey;
        return bag.Tell(new RankerRewardResponse { newSeason = TellNewSeason(call.Account), seasonSchedule = Schedule(call.Now), pvp = pvp }, goods);
    }

    /// <summary>Whether a season has begun of which the player has not heard yet.</summary>
    internal static bool TellNewSeason(Account account)
    {
        bool isNew = account.isSeasonNew;
        account.isSeasonNew = false;
        return isNew;
    }

    internal static RankSeasonSchedule Schedule(long now)
    {
        Season season = Season.At(now);
        return new RankSeasonSchedule { prevSeasonKey = season.Before.Key, curSeasonKey = season.Key, nextSeasonKey = (int)season.End, _serverTime = now };
    }

    internal static IEnumerable<Account> AllPlayers(Call call) => call.Accounts.AllUids.ToArray().Select(call.Accounts.Find).OfType<Account>();

    /// <summary>With the guests of the house, who are in no list of players but in all rankings.</summary>
    private static IEnumerable<Account> Everybody(Call call) => AllPlayers(call).Concat(Guests.At(call.Now));

    private static bool IsRewardOpen(Call call)
    {
        PvpInfo pvp = call.Account.pvp;
        return pvp.seasonRewardKey == 0 && pvp.prevSeasonKey == Schedule(call.Now).prevSeasonKey;
    }

    private static RankInfo RankerOf(Call call, Account account, int points) => new()
    {
        nick = account.user.nick,
        uid = account.user.uid,
        tier = account.pvp.seasonTier,
        rank = account.pvp.seasonRank,
        point = points,
        teamName = call.Accounts.Teams.Find(account.teamId)?.team.name ?? "",
        iconId = account.user.iconId,
        hrId = account.CurrentDeck.hrId,
        hrSkinId = account.CurrentDeck.hrSkinId,
        hrMasteryPoint = account.MasteryOf(account.CurrentDeck.hrId),
        win = account.pvp.seasonWinCount,
        seasonTopRank = account.pvp.seasonTopRank,
        seasonTopPoint = account.pvp.seasonTopPoint,
    };

    /// <summary>All who have played often enough in a season to be counted, best first.</summary>
    private sealed class Ladder(Call call, int season)
    {
        public IReadOnlyList<Account> Players { get; } =
            [.. Everybody(call).Where(player => PlaysIn(player, season) >= ServerTables.Rewards.Config.ranking_regist_play_count).OrderByDescending(player => PointsIn(player, season))];

        public static Ladder Of(Call call, bool isPrevious) => new(call, isPrevious ? Schedule(call.Now).prevSeasonKey : Schedule(call.Now).curSeasonKey);

        /// <summary>0 = not on the ladder. Equal points share a place.</summary>
        public int PlaceOf(Account account) => Players.Contains(account) ? Players.Count(other => PointsOf(other) > PointsOf(account)) + 1 : 0;

        public int PointsOf(Account player) => PointsIn(player, season);

        // an account enters a new season when its player comes back, so last season's numbers stand in one of two places
        private static int PointsIn(Account player, int season) => player.pvp.seasonKey == season ? player.pvp.seasonPoint : player.pvp.prevSeasonPoint;

        private static int PlaysIn(Account player, int season) => player.pvp.seasonKey == season ? player.pvp.seasonPlayCount : player.pvp.prevSeasonKey == season ? player.pvp.prevSeasonPlayCount : 0;
    }
}
