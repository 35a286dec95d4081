extern alias home;
using System.IO;
using System.Threading.Tasks;
using K.NetworkPackets;

namespace RuneClash.Tests.Live;

/// <summary>A server on whose clock the battles of tests go faster, and in whose house a table of the arena is set.</summary>
/// <param name="haste">So many times faster its battles go, unless somebody has to touch something.</param>
/// <param name="opponentWait">Seconds until the computer sits down with who is not alone.</param>
internal sealed class TestHouse(GAME_TYPE mode, int haste, float opponentWait) : IAsyncDisposable
{
    /// <summary>On this Friday all arenas are open but the rehearsal, which is two weeks before.</summary>
    private static readonly DateTimeOffset Friday = new(2031, 3, 28, 12, 0, 0, TimeSpan.Zero);

    /// <summary>Who is busy with something that no clock should hurry.</summary>
    private readonly HashSet<string> busy = [];

    private home::RuneClash.HomeServer.HomeServer? server;
    private long time;
    private long lastTick = Environment.TickCount64;

    /// <summary>No battle goes on.</summary>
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

    /// <summary>Time flies only while everybody has nothing to do but to wait or to fight.</summary>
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
        // some tests change the rules of their house
        PlainHost.Start(ScreenTest.PackedContent);
    }

    private long Time()
    {
        lock (busy)
        {
            long now = Environment.TickCount64;
            time +=
                (now - lastTick)
                * (
                    StandsStill ? 0
                    : busy.Count > 0 ? 1
                    : haste
                );
            lastTick = now;
            return time;
        }
    }
}
