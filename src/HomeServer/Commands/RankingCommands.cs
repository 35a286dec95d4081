using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Rankings of the current season and the last one, and of the victories with each Herald. Also gives the rewards after a season.
/// </summary>
[Commands]
public static class RankingCommands
{
    private const int MostRankers = 100;

    public static Response List(Call call, RankerListRequest request)
    {
        Ladder ladder = Ladder.Of(call, request.isPrev == 1, request.isZone == 1);
        return new RankerListResponse
        {
            isZone = request.isZone,
            totalRanking = ladder.Count,
            currentRanking = ladder.OwnPlace,
            pvp = call.Account.pvp,
            rankers = [.. ladder.Best(MostRankers).Select(ranked => RankerOf(call, ranked.Player, ranked.Points))],
            newSeason = TellNewSeason(call.Account),
            seasonSchedule = Schedule(call.Now),
            isReward = IsRewardOpen(call) ? 1 : 0,
        };
    }

    public static Response OwnRank(Call call, RankerRankRequest request)
    {
        Ladder ladder = Ladder.Of(call, request.isPrev == 1);
        return new RankerRankResponse
        {
            totalRanking = ladder.Count,
            currentRanking = ladder.OwnPlace,
            pvp = call.Account.pvp,
        };
    }

    /// <summary>The players with the most victories with a Herald.</summary>
    public static Response HeraldList(Call call, RankerHrListRequest request)
    {
        if (!DeckCommands.IsHerald(request.hrId))
            throw new Refusal(Result.UNUSEABLE_CARD);
        IEnumerable<(Account Player, int Points)> guests = (request.isZone == 1 ? [] : Guests.At(call.Now))
            .Select(guest => (guest, WinsOf(guest)))
            .Where(static ranked => ranked.Item2 > 0);
        return new RankerHrListResponse
        {
            rankers =
            [
                .. new Ladder(call.Accounts, call.Account.user.uid, request.hrId, guests)
                    .Best(MostRankers)
                    .Select(ranked =>
                    {
                        RankInfo info = RankerOf(call, ranked.Player, SeasonBook.StandingOf(ranked.Player, call.Now).seasonPoint);
                        Card herald = ranked.Player.cards.Find(card => card.cardBaseId == request.hrId)!;
                        info.hrId = request.hrId;
                        info.hrSkinId = herald.skinId;
                        info.hrMasteryPoint = herald.masteryPoint;
                        info.win = ranked.Points;
                        return info;
                    }),
            ],
        };

        int WinsOf(Account player) => player.cards.Find(card => card.cardBaseId == request.hrId)?.winCount ?? 0;
    }

    public static Response TakeSeasonReward(Call call, RankerRewardRequest request)
    {
        PvpInfo pvp = call.Account.pvp;
        int place = Ladder.Of(call, isPrevious: true).OwnPlace;
        if (!IsRewardOpen(call) || DB.Instance.GetCurrentRankRewardTable(place, pvp.prevSeasonTopRank) is not { } row)
            throw new Refusal(Result.ALREADY_RECEIVE);
        NotePlace(pvp, place);
        Bag bag = new(call);
        Goods goods = bag.Add(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT);
        pvp.seasonRewardKey = pvp.prevSeasonKey;
        call.Account.paidSeasons.Add(pvp.prevSeasonKey);
        return bag.Tell(
            new RankerRewardResponse
            {
                newSeason = TellNewSeason(call.Account),
                seasonSchedule = Schedule(call.Now),
                pvp = pvp,
            },
            goods
        );
    }

    /// <summary>Sends ranking rewards by mail for seasons that ended so long ago that no window offers them.</summary>
    internal static void Settle(Call call, Account account)
    {
        int least = ServerTables.Rewards.Config.ranking_regist_play_count;
        int oldest = account.seasons.Select(static past => past.key).DefaultIfEmpty(int.MaxValue).Min();
        for (Season season = Season.At(call.Now).Before.Before; season.Key >= oldest; season = season.Before)
        {
            if (
                account.paidSeasons.Contains(season.Key)
                || account.seasons.Find(past => past.key == season.Key) is not { } past
                || past.pvp.seasonPlayCount < least
            )
                continue;
            account.paidSeasons.Add(season.Key);
            int place = call.Accounts.Players.StandingOf(account.user.uid, season.Key) is { } own
                ? own.Place + Guests.PointsAfter(season, least).Count(points => points > own.Points)
                : 0;
            int bestBefore = account.pvp.topRanking;
            NotePlace(account.pvp, place);
            if (DB.Instance.GetCurrentRankRewardTable(place, past.pvp.seasonTopRank) is { } row)
                account.mailedPrizes.Add(
                    new MailedPrize
                    {
                        season = season.Key,
                        letter = Mailbox.Post(account, call.Now, Mailbox.Season, row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT).sn,
                        bestBefore = bestBefore,
                    }
                );
        }
    }

    /// <summary>The player's place in the ranking of the current season; 0 = he is not in it.</summary>
    internal static int PlaceOf(AccountStore accounts, long uid, long now) => Ladder.Of(accounts, uid, now, isPrevious: false).OwnPlace;

    /// <summary>Whether a season has begun since the client was last told. Resets the flag.</summary>
    internal static bool TellNewSeason(Account account)
    {
        bool isNew = account.isSeasonNew;
        account.isSeasonNew = false;
        return isNew;
    }

    internal static RankSeasonSchedule Schedule(long now)
    {
        Season season = Season.At(now);
        return new RankSeasonSchedule
        {
            prevSeasonKey = season.Before.Key,
            curSeasonKey = season.Key,
            // despite its name, this is the time at which the next season begins
            nextSeasonKey = (int)season.End,
            _serverTime = now,
        };
    }

    /// <summary>Stores the player's place in a season that has ended, if it is his best so far. The profile shows it.</summary>
    private static void NotePlace(PvpInfo pvp, int place)
    {
        if (place > 0 && (pvp.topRanking == 0 || place < pvp.topRanking))
            pvp.topRanking = place;
    }

    private static bool IsRewardOpen(Call call)
    {
        PvpInfo pvp = call.Account.pvp;
        return pvp.seasonRewardKey == 0 && pvp.prevSeasonKey == Schedule(call.Now).prevSeasonKey;
    }

    private static RankInfo RankerOf(Call call, Account account, int points) =>
        new()
        {
            nick = account.user.nick,
            uid = account.user.uid,
            // calculated from the points, because in a list of the last season the player's current rank would be wrong
            tier = Ranks.Of(points)?.TIER_ID ?? 1,
            rank = Ranks.Of(points)?.ID ?? 1,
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

    /// <summary>
    /// A ranking with the best player first. Besides the players it can contain the guests, who are AI players and not in
    /// <see cref="AccountStore.Players"/>.
    /// </summary>
    /// <param name="board">Key of a season, or id of a Herald.</param>
    private sealed class Ladder(AccountStore accounts, long uid, int board, IEnumerable<(Account Player, int Points)> visitors)
    {
        private readonly (Account Player, int Points)[] guests = [.. visitors];

        public int Count => Math.Max(1, accounts.Players.Count(board) + guests.Length);

        /// <summary>Place of the player with the id `uid`; 0 = he is not in this ranking. Players with equal points share a place.</summary>
        public int OwnPlace =>
            accounts.Players.StandingOf(uid, board) is { } own ? own.Place + guests.Count(guest => guest.Points > own.Points) : 0;

        /// <param name="isAtHome">True leaves out the guests.</param>
        public static Ladder Of(Call call, bool isPrevious, bool isAtHome = false) =>
            Of(call.Accounts, call.Account.user.uid, call.Now, isPrevious, isAtHome);

        public static Ladder Of(AccountStore accounts, long uid, long now, bool isPrevious, bool isAtHome = false)
        {
            IReadOnlyList<Account> guests = isAtHome ? [] : Guests.At(now);
            int least = ServerTables.Rewards.Config.ranking_regist_play_count;
            RankSeasonSchedule seasons = Schedule(now);
            if (isPrevious)
            {
                IEnumerable<Account> previous = guests.Where(guest => guest.pvp.prevSeasonPlayCount >= least);
                return new Ladder(
                    accounts,
                    uid,
                    seasons.prevSeasonKey,
                    previous.Select(static guest => (guest, guest.pvp.prevSeasonPoint))
                );
            }
            IEnumerable<Account> current = guests.Where(guest => guest.pvp.seasonPlayCount >= least);
            return new Ladder(accounts, uid, seasons.curSeasonKey, current.Select(static guest => (guest, guest.pvp.seasonPoint)));
        }

        public IEnumerable<(Account Player, int Points)> Best(int count)
        {
            IEnumerable<(Account Player, int Points)> players = accounts
                .Players.Best(board, count)
                .Select(best => (Player: accounts.Find(best.Uid)!, best.Points))
                .Where(static best => best.Player != null);
            return players.Concat(guests).OrderByDescending(static ranked => ranked.Points).Take(count);
        }
    }
}
