extern alias home;
using System.IO;
using System.Threading.Tasks;
using K.NetworkPackets;

namespace RuneClash.Tests.Live;

/// <summary>A home server for tests. A certain mode is open there, and battles run faster than real time.</summary>
/// <param name="haste">Speed of battles, as a factor, while no player is busy. See <see cref="Hold"/>.</param>
/// <param name="opponentWait">
/// Seconds until the computer takes the place of an opponent, by the clock of the battles. The server waits only an eighth of them if
/// nobody is online who could become the opponent.
/// </param>
/// <param name="mode">The mode that has to be open.</param>
internal sealed class TestHouse(GAME_TYPE mode, int haste, float opponentWait) : IAsyncDisposable
{
    /// <summary>On this Friday all arenas are open except for the trial mode, which is open two weeks before.</summary>
    private static readonly DateTimeOffset Friday = new(2031, 3, 28, 12, 0, 0, TimeSpan.Zero);

    /// <summary>Players who do something that needs the normal speed of the clock.</summary>
    private readonly HashSet<string> busy = [];

    private home::RuneClash.HomeServer.HomeServer? server;
    private long time;
    private long lastTick = Environment.TickCount64;

    /// <summary>Stops the clock of battles.</summary>
    public bool StandsStill
    {
        get;
        set
        {
            Time();
            field = value;
        }
    }

    public string Folder { get; } = HomeRun.MakeServerFolder(opponentWait);

    public async Task<home::RuneClash.HomeServer.HomeServer> Open()
    {
        long now = (Friday - (mode == GAME_TYPE.Arena_sealed_trial ? TimeSpan.FromDays(14) : TimeSpan.Zero)).ToUnixTimeSeconds();
        long begun = Environment.TickCount64;
        server = new(
            HomeSettings.Load(Folder),
            Folder,
            ScreenTest.PackedContent,
            Time,
            () => now + ((Environment.TickCount64 - begun) / 1000)
        );
        await server.Start();
        return server;
    }

    /// <summary>Battles run faster than real time only while no player is busy.</summary>
    public void Hold(string player, bool isBusy)
    {
        lock (busy)
        {
            Time();
            if (isBusy)
                busy.Add(player);
            else
                busy.Remove(player);
        }
    }

    public async ValueTask DisposeAsync()
    {
        if (server != null)
            await server.DisposeAsync();
        Directory.Delete(Folder, true);
        // Some tests have changed the game's tables. Load them again.
        PlainHost.Start(ScreenTest.PackedContent);
    }

    private long Time()
    {
        lock (busy)
        {
            long now = Environment.TickCount64;
            if (!StandsStill)
                time += (now - lastTick) * (busy.Count > 0 ? 1 : haste);
            lastTick = now;
            return time;
        }
    }
}
