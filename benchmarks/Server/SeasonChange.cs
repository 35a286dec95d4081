using System.IO;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.HomeServer;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// Players of all kinds go through the end of a season on a real server. Prints each player's points and place before and after the end,
/// and his prize. The results of ordinary battles are random. Only the battle that runs when the season ends is really fought.
/// </summary>
internal static class SeasonChange
{
    private const int Length = 28;
    private const int Day = 86400;
    private const int Haste = 20;

    /// <summary>
    /// The last battle starts this many seconds before the end of the season. Later the clock jumps to as many seconds after that end.
    /// </summary>
    private const int SidesOfMidnight = 60;

    /// <summary>The player who was away comes back this many days after the season.</summary>
    private const int DaysAway = 90;

    private static readonly Climber[] Kinds =
    [
        new("2 battles a day", 2, 0.5),
        new("10 a day", 10, 0.5),
        new("30 a day, wins 60 %", 30, 0.6),
        new("twin", 10, 0.55) { Luck = 7 },
        new("his twin", 10, 0.55) { Luck = 7 },
        new("9 battles in all", 1, 1) { LastDay = 9 },
        new("stops on day 20, back after 3 months", 10, 0.6) { LastDay = 20, IsAway = true },
        new("begins on day 15", 20, 0.6) { FirstDay = 15 },
        new("in a battle at midnight", 10, 0.5) { IsLate = true },
        new("looks at the ranking at midnight", 10, 0.5) { IsLooking = true },
    ];

    /// <returns>Whether each player got exactly what he had won, once.</returns>
    public static async Task<bool> Run(string folder)
    {
        HomeSettings settings = HomeSettings.Load(folder);
        settings.httpPort = settings.tcpPort = 0;
        settings.opponentWait = 0;
        // the first Monday of the year in the server's time zone, on which a season begins
        long start = new DateTimeOffset(2027, 1, 4, 0, 0, 0, TimeSpan.FromHours(9)).ToUnixTimeSeconds();
        long now = start;
        await using HomeServer.HomeServer server = new(
            settings,
            folder,
            ContentFolder.FindRepositoryFolder("packed"),
            clock: static () => Environment.TickCount64 * Haste,
            calendar: () => now
        );
        await server.Start();
        foreach (Climber one in Kinds)
            one.Enter(server);
        for (int day = 1; day <= Length; day++)
        {
            now = start + ((day - 1) * Day) + (Day / 2);
            foreach (Climber one in Kinds.Where(one => day >= one.FirstDay && day <= one.LastDay))
                one.Live();
        }
        now = start + (Length * Day) - SidesOfMidnight;
        foreach (Climber one in Kinds)
            one.Before = one.Stand(isPrevious: false);
        Task battle = Kinds.Single(static one => one.IsLate).Fight();
        await Task.Delay(SidesOfMidnight * 1000 / Haste);
        now += 2 * SidesOfMidnight;
        Kinds.Single(static one => one.IsLooking).Stand(isPrevious: false);
        await battle;

        Console.WriteLine(
            $"{"", -38}{"battles", 8}{"points", 8}{"place", 7}{"best rank", 11}   "
                + $"{"prize", -16}{"once more", -12}{"points then", 11}{"place", 7}"
        );
        bool isRight = true;
        foreach (Climber one in Kinds.OrderBy(static one => one.IsAway))
        {
            now = start + ((Length + (one.IsAway ? DaysAway : 1)) * Day);
            isRight &= one.Return();
        }
        Console.WriteLine(isRight ? "Each got what was his, once." : "Somebody did not get what was his.");
        return isRight;
    }

    private sealed record Climber(string Name, int Battles, double WinRate)
    {
        private HomeServer.HomeServer server = null!;
        private ScriptedClient client = null!;
        private System.Random chance = null!;

        /// <summary>
        /// Seed of the random results. Players with the same seed and win rate win and lose the same battles. 0 = a seed that depends on
        /// the name.
        /// </summary>
        public int Luck { get; init; }

        public int FirstDay { get; init; } = 1;
        public int LastDay { get; init; } = Length;
        public bool IsAway { get; init; }
        public bool IsLate { get; init; }
        public bool IsLooking { get; init; }
        public (int Place, PvpInfo Pvp) Before { get; set; }

        private Account Own => server.Api.Accounts.Find(client.Uid)!;

        public void Enter(HomeServer.HomeServer house)
        {
            server = house;
            client = new ScriptedClient(ServerDoor.To(house), Name);
            chance = new System.Random(Luck > 0 ? Luck : Name.Sum(static letter => letter));
            client.SignIn();
        }

        public void Live()
        {
            client.SignIn();
            PlayerList.Player player = new()
            {
                uid = client.Uid,
                deck = new CardDeck { hr = new K.NetworkPackets.Card(Own.CurrentDeck.hrId, 1), cards = [] },
            };
            for (int i = 0; i < Battles; i++)
            {
                int outcome = chance.NextDouble() < WinRate ? 1 : -1;
                server.Api.Do(() => BattleResults.Apply(server.Api.Accounts, player, GAME_TYPE.pvp, outcome, new Deeds(), server.Api.Now));
            }
        }

        public Task Fight() => client.Fight();

        public (int Place, PvpInfo Pvp) Stand(bool isPrevious)
        {
            RankerListResponse ranking = client.Ask<RankerListResponse>(new RankerListRequest(0, isPrevious ? 1 : 0));
            return (ranking.currentRanking, JsonFields.FromJson<PvpInfo>(JsonFields.ToJson(ranking.pvp!))!);
        }

        /// <summary>The player signs in after the end of the season, takes his reward and asks for it again.</summary>
        public bool Return()
        {
            int letters = Own.mail.Count;
            client.SignIn();
            (int place, PvpInfo pvp) = Before;
            bool isCounted = pvp.seasonPlayCount >= ServerTables.Rewards.Config.ranking_regist_play_count;
            RankRewardProperty due = DB.Instance.GetCurrentRankRewardTable(place, pvp.seasonTopRank)!;
            RankerRewardResponse first = client.Ask<RankerRewardResponse>(new RankerRewardRequest());
            RankerRewardResponse second = client.Ask<RankerRewardResponse>(new RankerRewardRequest());
            Messages[] mail = [.. Own.mail.Skip(letters).Where(letter => letter.mailId == Mailbox.Battle)];
            (REWARD_TYPE type, int id, int count) = default((REWARD_TYPE, int, int));
            if (first.goods?.reward is { } reward)
                (type, id, count) = (reward.type, reward.id, reward.amount);
            else if (mail is [{ } letter])
                (type, id, count) = (letter.rewardType, letter.rewardId, letter.rewardQty);
            string kind = type == REWARD_TYPE.ITEM ? "gems" : $"box {id % 10}";
            string prize = count == 0 ? "none" : $"{count} {kind}{(first.goods == null ? ", mailed" : "")}";
            (int placeNow, PvpInfo then) = Stand(isPrevious: false);
            Console.WriteLine(
                $"{Name, -38}{pvp.seasonPlayCount, 8}{pvp.seasonPoint, 8}{(place == 0 ? "-" : place), 7}{pvp.seasonTopRank, 11}   "
                    + $"{prize, -16}{(second._error == 0 ? "paid" : "refused"), -12}"
                    + $"{then.seasonPoint, 11}{(placeNow == 0 ? "-" : placeNow), 7}"
            );
            return second._error != 0
                && (isCounted ? (type, id, count) == (due.REWARD_TYPE, due.REWARD_VALUE, due.REWARD_COUNT) : count == 0);
        }
    }
}
