extern alias home;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using K.Logic;

namespace RuneClash.Tests.Live;

/// <summary>
/// Copies of the game, without windows, play over the real server. Those that show the same battle must have the same state in every frame,
/// and the same result.
/// </summary>
[Collection("engine")]
public sealed class LiveBattleTests : IAsyncLifetime
{
    /// <summary>Speed of the server's clock and of the games, as a factor. The games of <see cref="TeamEvening"/> are slower.</summary>
    private const int Haste = 10;

    private readonly string packed = Repository.Find("packed")!;
    private readonly Stopwatch clock = Stopwatch.StartNew();
    private string folder = "";
    private home::RuneClash.HomeServer.HomeServer server = null!;

    /// <summary>
    /// An AI player takes the place of an opponent only after a long time. Otherwise the first player could get him as his opponent while
    /// the other game still starts.
    /// </summary>
    public Task InitializeAsync() => Open(opponentWait: 8000);

    private async Task Open(float opponentWait)
    {
        folder = HomeRun.MakeServerFolder(opponentWait);
        server = new home::RuneClash.HomeServer.HomeServer(
            HomeSettings.Load(folder),
            folder,
            packed,
            () => clock.ElapsedMilliseconds * Haste
        );
        await server.Start();
    }

    public async Task DisposeAsync()
    {
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The packets of one player take about 0.2 seconds each way. Once, none arrives for ten seconds. His game gives up only after a longer
    /// time.
    /// </summary>
    [Fact]
    public Task A_bad_connection_delays_the_battle_and_changes_nothing() => FightByBadLine(10, false);

    [Fact]
    public Task Both_players_return_to_the_same_battle_after_a_long_loss_of_the_connection() => FightByBadLine(25, true);

    private async Task FightByBadLine(int seconds, bool forBoth)
    {
        using BadLine line = new(server.RealTimePort, delay: 200 / Haste, jitter: 50 / Haste);
        Game one = new("one");
        Game other = new("other");
        Task battle = Task.WhenAll(
            one.Play(packed, (PlayOption.Port, forBoth ? line.Port : 0)),
            other.Play(packed, forBoth ? [(PlayOption.Port, line.Port), (PlayOption.Miss, 1)] : [(PlayOption.Port, line.Port)])
        );
        // Cut the connection early. The game needs time to reconnect, and the battle must not be over before.
        while (!battle.IsCompleted && other.Hashes.Count < 1000)
            await Task.Delay(10);
        line.Cut(seconds * 1000 / Haste);
        await battle;
        Compare(one, other);
    }

    [Fact]
    public async Task A_player_returns_to_his_battle_after_a_crash_and_a_spectator_sees_the_same_one()
    {
        Game one = new("one");
        Game other = new("other");
        Game third = new("third");
        // A spectator who comes too late would wait for the next battle. So the clock stands still until he is there.
        bool isSeen = false;
        bool isBack = true;
        Task watched = third.Play(packed, name => Watch(name == "caught up"), (PlayOption.Watch, 1));
        while (server.Api.Accounts.Find("third") == null)
            await Task.Delay(10);
        Task battle = one.Play(packed, _ => Watch(false));
        await other.Play(packed, (PlayOption.LeaveAt, 60));
        other.Outcome["cards"] = 0;
        // The clock also stands still until the player is back, however long the game takes to start. He must have time to play cards.
        isBack = false;
        await Task.WhenAll(battle, other.Play(packed, name => Return(name == "caught up")), watched);
        Compare(one, other);
        Assert.Equal(one.Hashes, third.Hashes);
        Assert.Equal(one.Outcome["result"], third.Outcome["result"]);
        await Task.WhenAll(one.SeeAgain(packed), other.SeeAgain(packed));

        void Return(bool hasCome)
        {
            isBack |= hasCome;
            Watch(false);
        }

        void Watch(bool hasCome)
        {
            lock (clock)
            {
                isSeen |= hasCome;
                if (isSeen && isBack)
                    clock.Start();
                else
                    clock.Stop();
            }
        }
    }

    [Fact]
    public Task Game_and_server_have_the_same_result_of_a_battle_against_the_computer() => FightAlone(int.MaxValue);

    /// <summary>The server plays the computer's side, even while the player is away.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(110)]
    public Task A_player_returns_to_the_same_battle_against_the_computer(int leaveAt) => FightAlone(leaveAt);

    private async Task FightAlone(int leaveAt)
    {
        await DisposeAsync();
        await Open(opponentWait: 1);
        Game alone = new("alone");
        await alone.Play(packed, (PlayOption.LeaveAt, leaveAt), (PlayOption.Share, 1));
        if (!alone.Outcome.ContainsKey("result"))
        {
            // The battle goes on without the player for ten seconds. Then the clock stands still while the game starts again.
            await Task.Delay(10_000 / Haste);
            clock.Stop();
            if (server.Api.Accounts.Find("alone")!.pvp.totalPlayCount is > 0 and int counted)
            {
                // The battle ended while the player was away.
                Assert.Equal(1, counted);
                return;
            }
            // The clock goes on when the player is back, or after 20 seconds. It can't wait for him longer: if the battle has just ended,
            // the game looks for another one, which needs the clock.
            using Timer patience = new(_ => clock.Start(), null, TimeSpan.FromSeconds(20), Timeout.InfiniteTimeSpan);
            await alone.Play(packed, _ => clock.Start(), (PlayOption.Share, 1));
        }

        home::RuneClash.HomeServer.Account account = server.Api.Accounts.Find("alone")!;
        home::K.HTTP.PvpInfo stored = account.pvp;
        (int won, int lost) = (enumGameResult)alone.Outcome["result"] switch
        {
            enumGameResult.BlueWin => (1, 0),
            enumGameResult.RedWin => (0, 1),
            _ => (0, 0),
        };
        Assert.Equal((1, won, lost), (stored.totalPlayCount, stored.totalWinCount, stored.totalLoseCount));
        Assert.Equal(home::RuneClash.HomeServer.ReplayKeeper.Of(server.Api.Accounts, account).Single().gameId, alone.Outcome["shared"]);
        await alone.SeeAgain(packed);
    }

    [Fact]
    public async Task An_invitation_in_the_teams_chat_starts_a_friendly_match()
    {
        Game host = new("host");
        Game guest = new("guest");
        await Task.WhenAll(host.Play(packed, (PlayOption.Invite, 1)), guest.Play(packed, (PlayOption.Accept, 1)));
        // Friendly matches don't count in the statistics.
        Compare(host, guest, counted: 0);
        await Task.WhenAll(host.SeeAgain(packed, 0), guest.SeeAgain(packed, 0));
    }

    /// <summary>
    /// One player founds a team and three join. They talk, one gives a card to another, and two fight while the others watch. Later a
    /// member is removed.
    /// </summary>
    [Fact]
    public async Task Four_players_spend_an_evening_in_their_team()
    {
        const int card = 2101;
        const int copies = 20;
        string[] players = [TeamEvening.Host, TeamEvening.Asker, TeamEvening.Giver, TeamEvening.Fighter];
        Seat(
            players,
            static (player, account) =>
                account.cards.Find(static own => own.cardBaseId == card)!.count = player == TeamEvening.Giver ? copies : 0
        );
        ConcurrentDictionary<string, string> board = [];
        Task meeting = Task.WhenAll(players.Select(player => Visit(nameof(TeamEvening.Meet), player, packed, board, card)));
        // Stop the server's clock when both players are in the battle. On a slow machine it would be over before the spectators have found
        // it. The meeting ends when all four have seen the battle begin.
        while (
            !meeting.IsCompleted && !(board.ContainsKey("battle" + TeamEvening.Fighter) && board.ContainsKey("battle" + TeamEvening.Giver))
        )
            await Task.Delay(10);
        clock.Stop();
        await meeting;
        clock.Start();
        Assert.All(players, player => Assert.Equal(board["talk" + TeamEvening.Host], board["talk" + player]));
        Assert.Equal((copies, -copies), (int.Parse(board["cards" + TeamEvening.Asker]), int.Parse(board["cards" + TeamEvening.Giver])));
        await Task.WhenAll(players[..2].Select(player => Visit(nameof(TeamEvening.Part), player, packed, board)));
    }

    [Fact]
    public async Task A_player_who_is_accepted_into_a_team_is_told_and_gets_its_chat()
    {
        string[] players = [TeamEvening.Host, TeamEvening.Asker];
        long host = 0;
        Seat(
            players,
            (player, account) =>
            {
                if (player == TeamEvening.Host)
                {
                    host = account.user.uid;
                    account.ItemOf(UserData.GemItemId).count = 5000;
                    return;
                }
                account.friends.Add(host);
                server.Api.Accounts.Change(host)!.friends.Add(account.user.uid);
            }
        );
        ConcurrentDictionary<string, string> board = [];
        await Task.WhenAll(players.Select(player => Visit(nameof(TeamEvening.LetIn), player, packed, board)));
        Assert.Equal($"{TeamEvening.Host}: Welcome!\n{TeamEvening.Asker}: Thank you.", board["talk" + TeamEvening.Asker]);
        Assert.Equal(board["talk" + TeamEvening.Asker], board["talk" + TeamEvening.Host]);
    }

    private static Task Visit(string method, params object[] arguments) =>
        Task.Factory.StartNew(() => OwnWorld.Run(typeof(TeamEvening), method, arguments), TaskCreationOptions.LongRunning);

    /// <summary>Creates accounts that have names and have played through all lessons.</summary>
    private void Seat(string[] players, Action<string, home::RuneClash.HomeServer.Account> equip) =>
        server.Api.Do(() =>
        {
            foreach (string player in players)
            {
                home::RuneClash.HomeServer.Account account = server.Api.Accounts.Create(player);
                home::RuneClash.HomeServer.StartingAccount.Fill(account, server.Api.Now);
                home::RuneClash.HomeServer.StartingAccount.KnowEverything(account);
                account.user.nick = player;
                equip(player, account);
            }
        });

    /// <summary>The clock of one game is too fast. That of the other is too slow, and this game also freezes for some time.</summary>
    [Fact]
    public async Task Games_with_wrong_clocks_see_the_same_battle_and_both_players_can_fight_again()
    {
        Game one = new("one");
        Game other = new("other");
        await Task.WhenAll(
            one.Play(packed, (PlayOption.Clock, 130), (PlayOption.Again, 1)),
            other.Play(packed, (PlayOption.Clock, 80), (PlayOption.FreezeAt, 40), (PlayOption.FreezeFor, 30), (PlayOption.Again, 1))
        );
        Compare(one, other);
        Assert.Equal((1, 1), (one.Outcome["again"], other.Outcome["again"]));
    }

    [Fact]
    public async Task A_player_who_plays_cards_that_he_does_not_hold_has_lost_in_both_games()
    {
        Game honest = new("honest");
        Game cheat = new("cheat");
        await Task.WhenAll(honest.Play(packed), cheat.Play(packed, (PlayOption.Cheat, 1)));
        Assert.Equal(honest.Hashes, cheat.Hashes);
        Assert.Equal(honest.Outcome["told"], cheat.Outcome["told"]);
        Assert.Equal(0, server.Api.Accounts.Find("cheat")!.pvp.totalWinCount);
        Assert.Equal(1, server.Api.Accounts.Find("honest")!.pvp.totalWinCount);
    }

    /// <summary>The server's battle lasts longer than the one that the player sees, or less long.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(int.MaxValue)]
    public async Task With_another_version_the_player_gets_the_result_of_the_server_and_no_towers_that_contradict_it(int wonAt)
    {
        await DisposeAsync();
        await Open(opponentWait: 1);
        Game alone = new("alone");
        await alone.Play(packed, (PlayOption.Differ, wonAt));
        Assert.Equal(((long)enumGameResult.RedWin, 0L), (alone.Outcome["told"], alone.Outcome["score"]));
        Assert.Equal(alone.Outcome["told"], alone.Outcome["result"]);
        Assert.Equal((1, 0), (server.Api.Accounts.Find("alone")!.pvp.totalPlayCount, server.Api.Accounts.Find("alone")!.pvp.totalWinCount));
        // without the server's word, the second battle would go on until the time is up
        Assert.Equal(1, alone.Outcome["early"]);
    }

    private static void Compare(Game one, Game other, int counted = 1)
    {
        Assert.True(!one.Outcome.ContainsKey("lobby") && !other.Outcome.ContainsKey("lobby"), "A player lost his battle.");
        Assert.True(one.Hashes.Count > 1000, $"only {one.Hashes.Count} frames");
        Assert.Equal(one.Hashes, other.Hashes);
        Assert.True(one.Outcome["cards"] > 0 && other.Outcome["cards"] > 0, "Somebody played no card.");
        Assert.Equal(one.Outcome["result"], other.Outcome["result"]);
        Assert.Equal((counted, counted), (one.Outcome["battles"], other.Outcome["battles"]));
    }

    private sealed class Game(string player)
    {
        public List<ulong> Hashes { get; } = [];

        public Dictionary<string, long> Outcome { get; } = [];

        /// <summary>
        /// Watches the replay from the server. It must show the same battle and bring no rewards. Afterwards the game must have forgotten
        /// it, so that a later battle doesn't return to the list of replays.
        /// </summary>
        public async Task SeeAgain(string packed, long counted = 1)
        {
            List<ulong> hashes = [];
            Dictionary<string, long> outcome = [];
            await Start(nameof(WindowlessGame.SeeAgain), player, packed, hashes, outcome);
            Assert.Equal(Hashes, hashes);
            Assert.Equal(
                (Outcome["result"], counted, 0L, 0L),
                (outcome["result"], outcome["battles"], outcome["gains"], outcome["remembered"])
            );
        }

        public Task Play(string packed, params (string Name, long Value)[] options) => Play(packed, static _ => { }, options);

        /// <param name="tell">Called with the name of each event. <see cref="WindowlessGame.Run"/> lists them.</param>
        public Task Play(string packed, Action<string> tell, params (string Name, long Value)[] options)
        {
            Dictionary<string, long> all = options.ToDictionary(static option => option.Name, static option => option.Value);
            all[PlayOption.Speed] = Haste;
            return Start(nameof(WindowlessGame.Run), player, packed, all, Hashes, Outcome, (Action<string, long>)((name, _) => tell(name)));
        }

        private static Task Start(string method, params object[] arguments) =>
            Task.Factory.StartNew(() => OwnWorld.Run(typeof(WindowlessGame), method, arguments), TaskCreationOptions.LongRunning);
    }
}
