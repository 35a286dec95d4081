using System.Globalization;
using K.HTTP;
using SimpleDeckSlot = K.NetworkPackets.SimpleDeckSlot;

namespace RuneClash.HomeServer;

/// <summary>
/// The guests of the house: computer's players with hours of their own, who climb the rankings through each season and sit down with who
/// finds nobody else. Nothing of them is stored: where one stands follows from the time.
/// </summary>
internal static class Guests
{
    /// <summary>Of his last points a guest begins a season with so many hundredths, but like everybody never higher than this.</summary>
    private const int Kept = 90;
    private const int HighestStart = 2500;

    /// <summary>So far luck carries them off their way, up or down.</summary>
    private const int Luck = 18;

    /// <summary>Who plays against a guest meets one of the nearest, and none who stands further off than this.</summary>
    private const int Nearest = 4;
    private const int Reach = 400;

    private const int HoursInDay = 24;
    private const int BestLevel = 10;
    private const int MasteryInHundredths = 40;

    /// <summary>Their accounts are worked out anew after so many seconds.</summary>
    private const int Fresh = 600;

    private static Look known = new(-1, []);

    /// <summary>As everybody sees them at that time.</summary>
    public static IReadOnlyList<Account> At(long now)
    {
        Look look = known;
        if (look.Time != now / Fresh)
            known = look = new Look(now / Fresh, [.. ServerTables.Rewards.Guests.Select(guest => AccountOf(guest, now / Fresh * Fresh))]);
        return look.Accounts;
    }

    public static Account? Find(long uid, long now) => At(now).FirstOrDefault(guest => guest.user.uid == uid);

    /// <summary>Those of all who played often enough, when it ended.</summary>
    public static IEnumerable<int> PointsAfter(Season season, int least) =>
        ServerTables
            .Rewards.Guests.Select(guest => StandingOf(guest, season, season.End))
            .Where(end => end.Battles >= least)
            .Select(static end => end.Points);

    /// <summary>One who is at home, about as good as the player, and can't be taken for him. When few are, others get up: nobody meets the same one each evening.</summary>
    /// <remarks>Nobody reads of his opponent that he stands more than one rank above him: he would not play like that.</remarks>
    /// <param name="last">Sat there the last times, and let others go first.</param>
    public static Account OpponentOf(Account? player, long now, params long[] last)
    {
        int points = player?.pvp.seasonPoint ?? 0;
        int highest = (Ranks.Of(points)?.ID ?? 1) + 1;
        Account[] all =
        [
            .. At(now).Where(guest => guest.user.iconId != player?.user.iconId).OrderBy(guest => Math.Abs(guest.pvp.seasonPoint - points)),
        ];
        Account[] rested = Array.FindAll(all, guest => !last.Contains(guest.user.uid));
        Account[] others = Array.FindAll(rested, guest => guest.pvp.seasonRank <= highest);
        // in a house of masters, or of very few, somebody sits down all the same
        if (others.Length == 0)
            others = rested.Length > 0 ? rested : all;
        Account[] near =
        [
            .. others
                .Where(guest => Math.Abs(guest.pvp.seasonPoint - points) <= Reach && IsAtHome(guest.user.uid, now))
                .Take(Nearest)
                .Union(others.Take(Nearest))
                .Take(Nearest),
        ];
        return near[System.Random.Shared.Next(near.Length)];
    }

    /// <summary>By the clock on the wall, for the house stands where its server does.</summary>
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

    /// <summary>Battles since the season began: as many on each of his days, spread over his hours.</summary>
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

    /// <summary>Up to his best on the last day, and a little beside the straight way.</summary>
    private static (int Points, int Battles, int Wins) StandingOf(HousePlayerProperty guest, Season season, long now)
    {
        int start = Math.Min(HighestStart, guest.BEST_POINT * Kept / 100);
        int battles = BattlesUntil(guest, season, now);
        int all = Math.Max(1, BattlesUntil(guest, season, season.End));
        int luck =
            battles == 0 || battles == all
                ? 0
                : (int)(((uint)((guest.ID * 7919) + (season.Key * 31) + (battles * 40503)) >> 4) % ((2 * Luck) + 1)) - Luck;
        int points = Math.Max(0, start + ((guest.BEST_POINT - start) * battles / all) + luck);
        int gain = ServerTables.Rewards.Battles.TryGetValue(Ranks.Of(points)?.ID ?? 1, out BattleRewardProperty? row)
            ? Math.Max(1, row.WIN_POINT)
            : 1;
        return (points, battles, Math.Clamp((battles / 2) + ((points - start) / (2 * gain)), 0, battles));
    }

    private static Account AccountOf(HousePlayerProperty guest, long now)
    {
        Season season = Season.At(now);
        Season last = season.Before;
        (int points, int battles, int wins) = StandingOf(guest, season, now);
        (int lastPoints, int lastBattles, _) = StandingOf(guest, last, last.End);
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
        (pvp.prevSeasonRank, pvp.prevSeasonTopRank, pvp.prevSeasonTier) = (pvp.seasonRank, pvp.seasonRank, pvp.seasonTier);
        (pvp.seasonKey, pvp.lastUpdateSeasonKey, pvp.seasonPoint, pvp.seasonTopPoint, pvp.seasonTopRank) = (
            season.Key,
            season.Key,
            points,
            points,
            0
        );
        (pvp.seasonPlayCount, pvp.seasonWinCount, pvp.seasonLoseCount) = (battles, wins, battles - wins);
        (pvp.totalPlayCount, pvp.totalWinCount, pvp.totalLoseCount) = (
            lastBattles + battles,
            (lastBattles / 2) + wins,
            lastBattles - (lastBattles / 2) + battles - wins
        );
        Ranks.Place(pvp);

        int level = Math.Min(BestLevel, pvp.topRank);
        AI_INFO_TRAINING? deck = DB.Instance.GetTrainingInfoList(1, guest.HR_ID, guest.DIFFICULTY)?.FirstOrDefault();
        int[] cards = [.. (deck?.GetDeckSlot() ?? []).OfType<K.NetworkPackets.DeckSlot>().Select(static slot => slot.cardBaseId)];
        IEnumerable<int> others = DB
            .Instance.CardTable.Values.Where(card =>
                card is { USE_ABLE: true, CARD_TYPE: not enumCardType.HERALD }
                && card.CARD_ID == card.CARD_BASE_ID
                && card.UNLOCK_RANK <= pvp.topRank
            )
            .Select(static card => card.CARD_ID)
            .Except(cards);
        return new Account
        {
            // every other victory is a main tower's fall
            user = new User
            {
                uid = guest.ID,
                nick = guest.NAME,
                iconId = guest.ICON_ID,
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
                            state = 1,
                            winCount = wins / (place + 1),
                        }
                ),
                .. others.Select(id => new Card
                {
                    cardBaseId = id,
                    level = level,
                    state = 1,
                }),
                new Card
                {
                    cardBaseId = guest.HR_ID,
                    level = 1,
                    skinId = guest.HR_SKIN_ID,
                    state = 1,
                    winCount = pvp.totalWinCount,
                    masteryPoint = guest.BEST_POINT * MasteryInHundredths / 100,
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

    private sealed record Look(long Time, IReadOnlyList<Account> Accounts);
}
