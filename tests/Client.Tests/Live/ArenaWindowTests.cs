extern alias home;
using System.Threading.Tasks;
using K.NetworkPackets;
using RuneClash.Tests.TestBridge;
using Run = home::K.HTTP.Modes;
using Server = home::RuneClash.HomeServer.HomeServer;

namespace RuneClash.Tests.Live;

/// <summary>Plays whole runs of the arena in real windows with the mouse. Each takes minutes, so the tests run only on request.</summary>
[Collection("engine")]
public sealed class ArenaWindowTests
{
    /// <summary>The arena is open from this rank on.</summary>
    private const int RankOfArena = 3;

    /// <summary>With this number of victories, a run in any arena brings a bonus, such as gems.</summary>
    private const int EnoughVictories = 3;

    /// <summary>Speed of battles, as a factor. The game can keep up with it even without a graphics chip.</summary>
    private const int Haste = 4;

    [PatientTheory]
    [InlineData(GAME_TYPE.Arena_standard)]
    [InlineData(GAME_TYPE.Arena_sealed_trial)]
    [InlineData(GAME_TYPE.Arena_sealed)]
    [InlineData(GAME_TYPE.Arena_draft)]
    public async Task A_run_can_be_played_from_the_lobby_to_the_box_at_its_end(GAME_TYPE mode)
    {
        await using TestHouse house = new(mode, Haste, new HomeSettings().opponentWait);
        Server server = await house.Open();
        Console.WriteLine(Play(server, house, "one", mode, run => mode != GAME_TYPE.Arena_sealed_trial && run.win >= EnoughVictories));
    }

    /// <summary>
    /// A player who has lost a battle or won enough of them plays no more cards, so that his run ends. The other player then continues
    /// against AI players.
    /// </summary>
    [PatientFact]
    public async Task Two_windows_draft_against_each_other()
    {
        await using TestHouse house = new(GAME_TYPE.Arena_draft, Haste, 600);
        Server server = await house.Open();
        string[] runs = await Task.WhenAll(
            ((string[])["one", "other"]).Select(name =>
                Task.Run(() => Play(server, house, name, GAME_TYPE.Arena_draft, static run => run.lose > 0 || run.win >= EnoughVictories))
            )
        );
        Console.WriteLine(string.Join('\n', runs));
    }

    /// <param name="hasEnough">Whether to play no more cards, so that the run ends.</param>
    /// <returns>Summary of the run.</returns>
    private static string Play(Server server, TestHouse house, string name, GAME_TYPE mode, Func<Run, bool> hasEnough)
    {
        house.Hold(name, true);
        using OwnWindow window = new(
            server,
            house.Folder,
            name,
            static account => account.pvp.topRank = account.pvp.seasonTopRank = RankOfArena
        );
        Gladiator player = new(window.Display, window.Tester, mode)
        {
            HasEnough = () => hasEnough(Own()),
            IsBusy = isBusy => house.Hold(name, isBusy),
        };
        player.Play(() => Own().rewardTimestamp > 0);
        if (mode == GAME_TYPE.Arena_draft)
            SeeDraftAgain(window.Walker);
        house.Hold(name, false);
        window.CheckSaid();
        return $"{mode}, {name}: {Own().win} victories, {Own().lose} defeats, prizes up to {Own().winReward}; from \"Battle\" to the "
            + $"board {string.Join(", ", player.Waits.Select(static wait => $"{wait:0.0}"))} s";

        Run Own() => server.Api.Accounts.Find(name)!.modes.Find(run => run.id == (int)mode) ?? new();
    }

    /// <summary>Opens the replay of the player's last battle from the menu. It begins with the draft.</summary>
    private static void SeeDraftAgain(Walker walker)
    {
        walker.HearNews();
        walker.Press("more", static screen => screen.Names.Contains("GUIWindow_MainUIPopupMenu"));
        walker.Press("replay", static screen => screen.Names.Contains("GUIWindow_Replay"));
        walker.Press("play", static screen => screen.Names.Contains("GUIWindow_Draft"));
        walker.Press("normal speed", static screen => Walker.ButtonOf(screen.Windows[^1], "fast speed") != null);
        walker.Until("the battle after its draft", static screen => screen is { Scene: "game", Windows.Length: 0 });
    }
}
