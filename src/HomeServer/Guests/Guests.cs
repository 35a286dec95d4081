using System.Globalization;
using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.HomeServer;

/// <summary>
/// The guests are AI players of this server, defined in the table house_player. They play at fixed hours, climb the rankings in each
/// season, and become opponents of players for whom no other opponent is found. Nothing of them is stored, because their points are
/// calculated from the time.
/// </summary>
internal static class Guests
{
    /// <summary>Points with which guests begin a season, as a percentage of `BEST_POINT`, which they reach at its end.</summary>
    private const int StartPercent = 90;

    /// <summary>Highest number of points with which a guest begins a season.</summary>
    private const int HighestStart = 2500;

    /// <summary>Largest random deviation of a guest's points, up or down.</summary>
    private const int Luck = 18;

    /// <summary>Number of guests from which an opponent is chosen at random.</summary>
    private const int Nearest = 4;

    /// <summary>Guests who play at this hour are preferred if their points differ from the player's by no more than this.</summary>
    private const int Reach = 400;

    private const int HoursInDay = 24;
    private const int BestLevel = 10;

    /// <summary>Mastery points of a guest with his Herald, as a percentage of `BEST_POINT`.</summary>
    private const int MasteryPercent = 40;

    /// <summary>Seconds after which the accounts of the guests are calculated anew.</summary>
    private const int CacheSeconds = 600;

    private static Snapshot cached = new(-1, []);

    /// <summary>The accounts of all guests as other players see them at that time.</summary>
    public static IReadOnlyList<Account> At(long now)
    {
        Snapshot snapshot = cached;
        long time = now / CacheSeconds;
        if (snapshot.Time != time)
        {
            snapshot = new Snapshot(time, [.. ServerTables.Rewards.Guests.Select(guest => AccountOf(guest, time * CacheSeconds))]);
            cached = snapshot;
        }
        return snapshot.Accounts;
    }

    public static Account? Find(long uid, long now) => At(now).FirstOrDefault(guest => guest.user.uid == uid);

    /// <summary>Points at the end of a season, for the guests who fought enough battles.</summary>
    public static IEnumerable<int> PointsAfter(Season season, int least) =>
        ServerTables
            .Rewards.Guests.Select(guest => StandingOf(guest, season, season.End))
            .Where(end => end.Battles >= least)
            .Select(static end => end.Points);

    /// <summary>
    /// Chooses an opponent for the player: a guest who plays at this hour, has about the same points, and has another portrait than the
    /// player. If there are few such guests, others are added, so that the player doesn't meet the same one each evening.
    /// </summary>
    /// <remarks>
    /// The guest's rank differs from the player's by at most one if possible, because the AI plays as the player's rank demands.
    /// </remarks>
    /// <param name="last">Opponents in the player's last battles. They are chosen only when there are no others.</param>
    public static Account OpponentOf(Account? player, long now, params long[] last)
    {
        int points = player?.pvp.seasonPoint ?? 0;
        int rank = Ranks.Of(points)?.ID ?? 1;
        Account[] all =
        [
            .. At(now).Where(guest => guest.user.iconId != player?.user.iconId).OrderBy(guest => Math.Abs(guest.pvp.seasonPoint - points)),
        ];
        Account[] rested = Array.FindAll(all, guest => !last.Contains(guest.user.uid));
        Account[] others = Array.FindAll(rested, guest => Math.Abs(guest.pvp.seasonRank - rank) <= 1);
        // If no rested guest has a suitable rank, ignore the rank. If no guest is rested, choose a recent opponent.
        if (others.Length == 0)
            others = rested.Length > 0 ? rested : all;
        IEnumerable<Account> atHome = others.Where(guest =>
            Math.Abs(guest.pvp.seasonPoint - points) <= Reach && IsAtHome(guest.user.uid, now)
        );
        Account[] near = [.. atHome.Take(Nearest).Union(others.Take(Nearest)).Take(Nearest)];
        return near[System.Random.Shared.Next(near.Length)];
    }

    /// <summary>
    /// Whether the guest plays at that time. His hours are in the local time of the server, which is also that of its players.
    /// </summary>
    public static bool IsAtHome(long uid, long now)
    {
        DateTimeOffset here = DateTimeOffset.FromUnixTimeSeconds(now).ToLocalTime();
        return Array.Exists(
            ServerTables.Rewards.Guests,
            guest =>
                guest.ID == uid
                && PlaysOn(guest, Days.Of(DateOnly.FromDateTime(here.DateTime)))
                && here.Hour >= guest.HOUR_FROM
                && here.Hour < guest.HOUR_TO
        );
    }

    private static bool PlaysOn(HousePlayerProperty guest, long day) =>
        guest.DAYS.Contains(Days.WeekdayOf(day).ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal);

    /// <summary>
    /// Battles since the season began. A guest fights the same number on each of his days, spread over his hours. Unlike in <see
    /// cref="IsAtHome"/>, days and hours are those of <see cref="Days"/>, which are the same for all servers.
    /// </summary>
    private static int BattlesUntil(HousePlayerProperty guest, Season season, long now)
    {
        int battles = 0;
        for (long day = Days.Of(season.Start); Days.StartOf(day) < now; day++)
        {
            if (!PlaysOn(guest, day))
                continue;
            double hours = Math.Min(HoursInDay, (now - Days.StartOf(day)) / 3600.0);
            battles += (int)(guest.BATTLES * Math.Clamp((hours - guest.HOUR_FROM) / (guest.HOUR_TO - guest.HOUR_FROM), 0, 1));
        }
        return battles;
    }

    /// <summary>
    /// Points rise evenly with the number of battles and reach the guest's best at the end of the season. In between they deviate a little.
    /// </summary>
    private static (int Points, int Battles, int Wins) StandingOf(HousePlayerProperty guest, Season season, long now)
    {
        int start = Math.Min(HighestStart, guest.BEST_POINT * StartPercent / 100);
        int battles = BattlesUntil(guest, season, now);
        int all = Math.Max(1, BattlesUntil(guest, season, season.End));
        int luck = battles == 0 || battles == all ? 0 : LuckOf(guest.ID, season.Key, battles);
        int points = Math.Max(0, start + ((guest.BEST_POINT - start) * battles / all) + luck);
        int gain = ServerTables.Rewards.Battles.TryGetValue(Ranks.Of(points)?.ID ?? 1, out BattleRewardProperty? row)
            ? Math.Max(1, row.WIN_POINT)
            : 1;
        int wins = Math.Clamp((battles / 2) + ((points - start) / (2 * gain)), 0, battles);
        return (points, battles, wins);
    }

    /// <summary>Looks random, but is always the same for the same numbers.</summary>
    private static int LuckOf(int guest, int season, int battles)
    {
        uint hash = (uint)((guest * 7919) + (season * 31) + (battles * 40503)) >> 4;
        return (int)(hash % ((2 * Luck) + 1)) - Luck;
    }

    private static Account AccountOf(HousePlayerProperty guest, long now)
    {
        Season season = Season.At(now);
        Season last = season.Before;
        (int points, int battles, int wins) = StandingOf(guest, season, now);
        (int lastPoints, int lastBattles, _) = StandingOf(guest, last, last.End);
        // Ranks.Place calculates ranks from seasonPoint. Place last season's points first and this season's afterwards, so that the highest
        // rank counts both.
        PvpInfo pvp = new()
        {
            seasonPoint = lastPoints,
            prevSeasonKey = last.Key,
            prevSeasonPlayCount = lastBattles,
            prevSeasonPoint = lastPoints,
            prevSeasonTopPoint = lastPoints,
            prevSeasonHrId = guest.HR_ID,
        };
        Ranks.Place(pvp);
        pvp.prevSeasonRank = pvp.prevSeasonTopRank = pvp.seasonRank;
        pvp.prevSeasonTier = pvp.seasonTier;
        pvp.seasonKey = pvp.lastUpdateSeasonKey = season.Key;
        pvp.seasonPoint = pvp.seasonTopPoint = points;
        pvp.seasonTopRank = 0;
        pvp.seasonPlayCount = battles;
        pvp.seasonWinCount = wins;
        pvp.seasonLoseCount = battles - wins;
        pvp.totalPlayCount = lastBattles + battles;
        pvp.totalWinCount = (lastBattles / 2) + wins;
        pvp.totalLoseCount = pvp.totalPlayCount - pvp.totalWinCount;
        Ranks.Place(pvp);

        int level = Math.Min(BestLevel, pvp.topRank);
        AI_INFO_TRAINING? deck = DB.Instance.GetTrainingInfoList(1, guest.HR_ID, guest.DIFFICULTY)?.FirstOrDefault();
        int[] cards = [.. (deck?.GetDeckSlot() ?? []).OfType<K.NetworkPackets.DeckSlot>().Select(static slot => slot.cardBaseId)];
        IEnumerable<CardProperty> unlocked = DB.Instance.CardTable.Values.Where(card =>
            card is { USE_ABLE: true, CARD_TYPE: not enumCardType.HERALD }
            && card.CARD_ID == card.CARD_BASE_ID
            && card.UNLOCK_RANK <= pvp.topRank
        );
        IEnumerable<int> others = unlocked.Select(static card => card.CARD_ID).Except(cards);
        return new Account
        {
            user = new User
            {
                uid = guest.ID,
                nick = guest.NAME,
                iconId = guest.ICON_ID,
                // half of the victories are won by destroying the main tower
                winByDesTower = pvp.totalWinCount / 2,
                lastLoginTimestamp = Days.StartOf(Days.Of(now)) + (guest.HOUR_FROM * 3600),
            },
            pvp = pvp,
            cards =
            [
                .. cards.Select(
                    (id, place) =>
                        new Card
                        {
                            cardBaseId = id,
                            level = level,
                            state = (int)CardDataState.Own,
                            winCount = wins / (place + 1),
                        }
                ),
                .. others.Select(id => new Card
                {
                    cardBaseId = id,
                    level = level,
                    state = (int)CardDataState.Own,
                }),
                new Card
                {
                    cardBaseId = guest.HR_ID,
                    level = 1,
                    skinId = guest.HR_SKIN_ID,
                    state = (int)CardDataState.Own,
                    winCount = pvp.totalWinCount,
                    masteryPoint = guest.BEST_POINT * MasteryPercent / 100,
                },
            ],
            decks =
            [
                new SimpleDeck
                {
                    mapColor = deck?.MAP_COLOR ?? 0,
                    hrId = guest.HR_ID,
                    hrSkinId = guest.HR_SKIN_ID,
                    hrLevel = DB.Instance.FindTierRankProperty(pvp.seasonRank)?.HR_LEVEL ?? 1,
                    slots = [.. cards.Select(id => new SimpleDeckSlot(id, level))],
                },
            ],
        };
    }

    /// <param name="Time">In units of <see cref="CacheSeconds"/>.</param>
    private sealed record Snapshot(long Time, IReadOnlyList<Account> Accounts);
}
