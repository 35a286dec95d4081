extern alias home;
using System.Threading.Tasks;
using K.NetworkPackets;

namespace RuneClash.Tests.Live;

/// <summary>Plays runs in the arena by touching buttons. A run is a series of battles.</summary>
[Collection("engine")]
public sealed class ArenaRunTests
{
    private const int Haste = 10;
    private const string Player = "gladiator";

    /// <summary>Value of `leaveAt` for games that must not end early. No battle lasts this many seconds.</summary>
    private const int Never = int.MaxValue / 1000;

    /// <summary>
    /// Whether to play whole runs, which takes long. Otherwise a run is shortened, and usually ends with the first battle.
    /// </summary>
    private static readonly bool IsWhole = Patience.IsGiven;

    [Theory]
    [InlineData(GAME_TYPE.Arena_sealed)]
    [InlineData(GAME_TYPE.Arena_sealed_trial)]
    public async Task A_run_can_be_played_from_the_lobby_to_the_box_at_its_end(GAME_TYPE mode)
    {
        await using TestHouse house = new(mode, Haste, 1);
        home::RuneClash.HomeServer.HomeServer server = await house.Open();
        Dictionary<string, long> outcome = [];
        Task playing = Play(Player, mode, Haste, Never, outcome);
        while (!playing.IsCompleted)
        {
            await Task.Delay(100);
            if (!IsWhole)
                server.Api.Do(() => Shorten(server.Api.Accounts.Find(Player), mode));
        }
        await playing;
        home::K.HTTP.Modes run = server.Api.Accounts.Find(Player)!.modes.Single();
        Assert.Equal(((long)run.win, (long)run.lose), (outcome["wins"], outcome["defeats"]));
        Assert.True(run.rewardTimestamp != 0 || ArenaGame.IsEndless((int)mode));
        Console.WriteLine($"{mode}: {string.Join(", ", outcome.Select(static known => $"{known.Key} {known.Value}"))}");
    }

    /// <summary>The server plays the AI opponent, so the battle goes on while the player is away.</summary>
    [Fact]
    public async Task A_player_who_has_left_a_trial_battle_returns_to_it()
    {
        const int leaveAt = 30;
        await using TestHouse house = new(GAME_TYPE.Arena_sealed_trial, Haste, 1);
        home::RuneClash.HomeServer.HomeServer server = await house.Open();
        await Play(Player, GAME_TYPE.Arena_sealed_trial, Haste, leaveAt, []);
        // Use the normal speed, so that the battle isn't over before the player is back.
        house.Hold(Player, true);
        Dictionary<string, long> outcome = [];
        Task again = Play(Player, GAME_TYPE.Arena_sealed_trial, Haste, Never, outcome);
        while (!again.IsCompleted && !outcome.ContainsKey("back"))
            await Task.Delay(10);
        house.Hold(Player, false);
        await again;
        Assert.InRange(outcome["back"], leaveAt * 1000, int.MaxValue);
        home::K.HTTP.Modes run = server.Api.Accounts.Find(Player)!.modes.Single();
        Assert.Equal(((long)run.win, (long)run.lose), (outcome["wins"], outcome["defeats"]));
    }

    /// <summary>
    /// The player has already chosen in the draft. The clock stands still until he is back, so that the opponent is still choosing.
    /// </summary>
    [Fact]
    public async Task A_player_who_signs_in_on_another_machine_continues_his_draft()
    {
        await using TestHouse house = new(GAME_TYPE.Arena_draft, Haste, 1);
        home::RuneClash.HomeServer.HomeServer server = await house.Open();
        house.Hold(Player, true);
        Dictionary<string, long> outcome = [];
        Task run = Play(Player, GAME_TYPE.Arena_draft, 1, 0, outcome);
        await Until(() => outcome.ContainsKey("waits"));
        house.StandsStill = true;
        // Another computer signs in with the same account. The game must sign in again to continue.
        server.Api.Sessions.Open(home::RuneClash.HomeServer.Sessions.Make(server.Api.Accounts.Find(Player)!, "", null));
        await Until(() => outcome.ContainsKey("elsewhere"));
        outcome.Remove("waits");
        await Until(() => outcome.ContainsKey("waits"));
        house.StandsStill = false;
        // `ArenaGame.Run` ends with the first frame of the battle. It fails if the player can't choose, because it doesn't wait until the
        // server chooses for him.
        await run;
        Assert.True(outcome.ContainsKey("elsewhere") && outcome.ContainsKey("back"));

        async Task Until(Func<bool> isSo)
        {
            while (!run.IsCompleted && !isSo())
                await Task.Delay(10);
        }
    }

    /// <summary>
    /// Starts a game that plays by itself. <see cref="ArenaGame.Run"/> describes <paramref name="leaveAt"/> and <paramref name="outcome"/>.
    /// </summary>
    private static Task Play(string player, GAME_TYPE mode, int haste, int leaveAt, Dictionary<string, long> outcome)
    {
        object[] arguments = [player, Repository.Find("packed")!, (int)mode, haste, leaveAt, outcome];
        return Task.Factory.StartNew(
            () => OwnWorld.Run(typeof(ArenaGame), nameof(ArenaGame.Run), arguments),
            TaskCreationOptions.LongRunning
        );
    }

    /// <summary>Sets the run to one victory before its end. One defeat also ends it, except in the trial mode.</summary>
    private static void Shorten(home::RuneClash.HomeServer.Account? account, GAME_TYPE mode)
    {
        if (account?.modes.Find(run => run.id == (int)mode) is { win: 0, lose: 0 } run)
        {
            run.win = mode switch
            {
                GAME_TYPE.Arena_sealed => 8,
                GAME_TYPE.Arena_sealed_trial => 2,
                _ => 6,
            };
            run.lose = 2;
        }
    }
}
