extern alias home;
using System.Collections.Concurrent;
using System.Threading.Tasks;
using K.NetworkPackets;

namespace RuneClash.Tests.Live;

/// <summary>Two players of a team act at the same time. Neither may be left in a window where nothing happens.</summary>
[Collection("engine")]
public sealed class CrossingTests : IAsyncLifetime
{
    private const int Haste = 10;

    private static readonly string[] players = [TeamEvening.Host, TeamEvening.Asker];

    private readonly TestHouse house = new(GAME_TYPE.pvp, Haste, 600);
    private readonly ConcurrentDictionary<string, string> board = [];

    public async Task InitializeAsync()
    {
        home::RuneClash.HomeServer.HomeServer server = await house.Open();
        server.Api.Do(() => SharedBattle.Seat(server.Api, players));
    }

    public Task DisposeAsync() => house.DisposeAsync().AsTask();

    /// <param name="hears">Whether the player who opens the replay already knows that the other one has accepted his match.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Opening_a_replay_as_a_guest_accepts_a_match_keeps_nobody_waiting(bool hears)
    {
        house.Hold("both", true);
        Task both = Task.WhenAll(
            players.Select(player =>
                Task.Factory.StartNew(
                    () => OwnWorld.Run(typeof(TeamEvening), nameof(TeamEvening.Cross), player, ScreenTest.PackedContent, board, hears),
                    TaskCreationOptions.LongRunning
                )
            )
        );
        while (!both.IsCompleted)
        {
            // One player waits for the battle, but the other one watches a replay and doesn't come. The clock runs fast until the first one
            // is told that there is no battle.
            bool isWaiting = !hears && board.ContainsKey("found" + TeamEvening.Asker) && !board.ContainsKey("told" + TeamEvening.Asker);
            house.Hold("both", isBusy: !isWaiting);
            await Task.Delay(10);
        }
        await both;
    }
}
