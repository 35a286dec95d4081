extern alias home;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using K.Logic;

namespace RuneClash.Tests.Live;

/// <summary>Two whole games meet over the real server: they must see the same battle in every frame and the same end.</summary>
[Collection("engine")]
public sealed class LiveBattleTests : IAsyncLifetime
{
    /// <summary>A battle of minutes takes a good part of one.</summary>
    private const int Haste = 10;

    private readonly string packed = Repository.Find("packed")!;
    private readonly Stopwatch clock = Stopwatch.StartNew();
    private string folder = "";
    private home::RuneClash.HomeServer.HomeServer server = null!;

    /// <summary>Who is signed in first must not meet the computer while the other one's game still starts.</summary>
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

    /// <summary>A fifth of a second each way, and once nothing, for as long as the games wait.</summary>
    [Fact]
    public Task A_bad_line_delays_the_battle_and_changes_nothing() => FightByBadLine(10, false);

    [Fact]
    public Task Whose_line_is_gone_for_longer_than_both_games_wait_come_back_to_the_same_battle() => FightByBadLine(25, true);

    private async Task FightByBadLine(int seconds, bool forBoth)
    {
        using BadLine line = new(server.RealTimePort, 200 / Haste, 50 / Haste);
        Game one = new("one");
        Game other = new("other");
        Task battle = Task.WhenAll(
            one.Play(packed, (PlayOption.Port, forBoth ? line.Port : 0)),
            other.Play(packed, forBoth ? [(PlayOption.Port, line.Port), (PlayOption.Miss, 1)] : [(PlayOption.Port, line.Port)])
        );
        // early, for the way back takes its time and the battle should not be over before
        while (!battle.IsCompleted && other.Hashes.Count < 1000)
            await Task.Delay(10);
        line.Cut(seconds * 1000 / Haste);
        await battle;
        Compare(one, other);
    }

    [Fact]
    public async Task Who_falls_out_of_a_battle_comes_back_to_the_same_one_and_a_third_sees_it_too()
    {
        Game one = new("one");
        Game other = new("other");
        Game third = new("third");
        // who comes late finds the battle over, and waits for the next: this one stands still until he is there
        bool isSeen = false;
        bool isBack = true;
        Task watched = third.Play(packed, name => Watch(name == "caught up"), (PlayOption.Watch, 1));
        while (server.Api.Accounts.Find("third") == null)
            await Task.Delay(10);
        Task battle = one.Play(packed, _ => Watch(false));
        await other.Play(packed, (PlayOption.LeaveAt, 60));
        other.Outcome["cards"] = 0;
        // he is to play cards, too, however long his game takes to start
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
    public Task Against_the_computer_game_and_server_come_to_the_same_end() => FightAlone(int.MaxValue);

    /// <summary>The computer's player stands still while the game that plays him is away, on the server as well.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(110)]
    public Task Who_leaves_the_computer_alone_comes_back_to_the_same_battle(int leaveAt) => FightAlone(leaveAt);

    private async Task FightAlone(int leaveAt)
    {
        await DisposeAsync();
        await Open(opponentWait: 1);
        Game alone = new("alone");
        await alone.Play(packed, (PlayOption.LeaveAt, leaveAt), (PlayOption.Share, 1));
        if (!alone.Outcome.ContainsKey("result"))
        {
            // the battle goes on without him for ten seconds of its own, and waits while his game starts, however long that takes here
            await Task.Delay(10_000 / Haste);
            clock.Stop();
            if (server.Api.Accounts.Find("alone")!.pvp.totalPlayCount is > 0 and int counted)
            {
                // it ended while he was away
                Assert.Equal(1, counted);
                return;
            }
            // what he comes back to may need time to end, or to begin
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

    /// <summary>The invitation comes through the chat of their team.</summary>
    [Fact]
    public async Task An_invitation_by_the_team_leads_both_into_a_friendly_match()
    {
        Game host = new("host");
        Game guest = new("guest");
        await Task.WhenAll(host.Play(packed, (PlayOption.Invite, 1)), guest.Play(packed, (PlayOption.Accept, 1)));
        // nothing is at stake
        Compare(host, guest, counted: 0);
        await Task.WhenAll(host.SeeAgain(packed, 0), guest.SeeAgain(packed, 0));
    }

    /// <summary>One founds a team and three join; they talk, one gives another a card, two fight while the others watch, and the next day somebody has to go.</summary>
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
        // on a slow machine the battle would be over before the other two have found it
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
    public async Task Who_is_let_into_a_team_hears_of_it_and_what_is_said_there()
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

    /// <summary>Players who know the whole game, and have names.</summary>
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

    /// <summary>One clock runs too fast; the other too slowly, and its game stands still for longer than it waits.</summary>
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
    public async Task Both_are_told_that_who_plays_cards_he_does_not_hold_has_lost()
    {
        Game honest = new("honest");
        Game cheat = new("cheat");
        await Task.WhenAll(honest.Play(packed), cheat.Play(packed, (PlayOption.Cheat, 1)));
        Assert.Equal(honest.Hashes, cheat.Hashes);
        Assert.Equal(honest.Outcome["told"], cheat.Outcome["told"]);
        Assert.Equal(0, server.Api.Accounts.Find("cheat")!.pvp.totalWinCount);
        Assert.Equal(1, server.Api.Accounts.Find("honest")!.pvp.totalWinCount);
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

        /// <summary>The same battle from the server's record, with nothing gained by it.</summary>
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

        /// <param name="tell">Hears what happens, by name.</param>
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
