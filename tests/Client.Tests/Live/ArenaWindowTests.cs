extern alias home;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using K.NetworkPackets;
using RuneClash.Tests.TestBridge;

namespace RuneClash.Tests.Live;

/// <summary>Whole runs of the arena in real windows, with the mouse and at the pace of people. Each takes up to half an hour, so they are played when asked for.</summary>
public sealed class ArenaWindowTests(VirtualDisplay display) : IClassFixture<VirtualDisplay>
{
    /// <summary>Enough for the first prize on the way of victories.</summary>
    private const int RankOfArena = 3, EnoughVictories = 3;

    [PatientTheory]
    [InlineData(GAME_TYPE.Arena_standard)]
    [InlineData(GAME_TYPE.Arena_sealed_trial)]
    [InlineData(GAME_TYPE.Arena_sealed)]
    [InlineData(GAME_TYPE.Arena_draft)]
    public async Task From_the_first_start_to_the_box_at_the_end_of_a_run(GAME_TYPE mode)
    {
        await using ArenaHouse house = new(mode, 1, new home::RuneClash.HomeServer.HomeSettings().opponentWait);
        home::RuneClash.HomeServer.HomeServer server = await house.Open();
        Console.WriteLine(Play(display, server, house, "one", mode));
    }

    [PatientFact]
    public async Task Two_windows_draft_against_each_other()
    {
        using VirtualDisplay second = new();
        await using ArenaHouse house = new(GAME_TYPE.Arena_draft, 1, 600);
        home::RuneClash.HomeServer.HomeServer server = await house.Open();
        string[] runs = await Task.WhenAll(Task.Run(() => Play(display, server, house, "one", GAME_TYPE.Arena_draft)), Task.Run(() => Play(second, server, house, "other", GAME_TYPE.Arena_draft)));
        Console.WriteLine(string.Join('\n', runs));
    }

    /// <returns>How it went.</returns>
    private static string Play(VirtualDisplay display, home::RuneClash.HomeServer.HomeServer server, ArenaHouse house, string name, GAME_TYPE mode)
    {
        long uid = 0;
        lock (house)
        {
            InWindow(display, house, name, static (walker, _) => walker.BecomePlayer());
            server.Api.Do(() =>
            {
                // the arena opens for whoever has climbed a little
                while (server.Api.Accounts.Find(home::K.HTTP.RankInfo.FirstPerson + uid) is { pvp.topRank: >= RankOfArena })
                    uid++;
                home::RuneClash.HomeServer.Account account = server.Api.Accounts.Change(uid += home::K.HTTP.RankInfo.FirstPerson)!;
                account.pvp.topRank = account.pvp.seasonTopRank = RankOfArena;
            });
        }
        IReadOnlyList<double> waits = [];
        InWindow(display, house, name, (walker, tester) =>
        {
            walker.Press("start", static screen => screen.Scene == "lobby");
            Gladiator player = new(display, tester, mode) { HasEnough = () => mode != GAME_TYPE.Arena_sealed_trial && Run().win >= EnoughVictories };
            player.Play(() => Run().rewardTimestamp > 0);
            waits = player.Waits;
            if (mode == GAME_TYPE.Arena_draft)
                SeeDraftAgain(walker);
        });
        return $"{mode}, {name}: {Run().win} victories, {Run().lose} defeats, prizes up to {Run().winReward}; from \"Battle\" to the board {string.Join(", ", waits.Select(static wait => $"{wait:0.0}"))} s";

        home::K.HTTP.Modes Run() => server.Api.Accounts.Find(uid)!.modes.Find(run => run.id == (int)mode) ?? new();
    }

    /// <summary>That of his last battle, from the list in the menu.</summary>
    private static void SeeDraftAgain(Walker walker)
    {
        walker.GoHome();
        walker.Press("more", static screen => screen.Names.Contains("GUIWindow_MainUIPopupMenu"));
        walker.Press("replay", static screen => screen.Names.Contains("GUIWindow_Replay"));
        walker.Press("play", static screen => screen.Names.Contains("GUIWindow_Draft"));
        walker.Press("normal speed", static screen => Walker.ButtonOf(screen.Windows[^1], "fast speed") != null);
        walker.Until("the battle after its draft", static screen => screen is { Scene: "game", Windows.Length: 0 });
    }

    private static void InWindow(VirtualDisplay display, ArenaHouse house, string player, Action<Walker, Tester> live)
    {
        string socket = Tester.NewPath();
        using Game game = new(display.Name, new DirectoryInfo(house.Folder), ["--agent", socket, "--data", Path.Combine(house.Folder, player)]);
        game.WaitFor("first picture");
        using Tester tester = new(socket, static () => Thread.Sleep(20));
        live(new Walker(display, tester), tester);
        Assert.DoesNotContain(game.Said().Split('\n'), static line => line.StartsWith("Error", StringComparison.Ordinal) || line.StartsWith("Exception", StringComparison.Ordinal));
    }
}
