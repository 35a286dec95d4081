extern alias home;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading.Tasks;
using K.Logic;
using K.NetworkPackets;
using RuneClash.ContentTool.Host;
using HomeSettings = home::RuneClash.HomeServer.HomeSettings;

namespace RuneClash.Tests.Live;

/// <summary>Runs in the arena, from the lobby to the last box, by touches only.</summary>
[Collection("engine")]
public sealed class ArenaRunTests
{
    private const int Haste = 10;

    /// <summary>On this Friday all arenas are open but the rehearsal, which is two weeks before.</summary>
    private static readonly DateTimeOffset Friday = new(2031, 3, 28, 12, 0, 0, TimeSpan.Zero);

    /// <summary>A whole run takes a quarter of an hour; usually the first battle decides.</summary>
    private static readonly bool IsWhole = Environment.GetEnvironmentVariable("WHOLE_RUNS") == "1";

    /// <param name="players">One meets the computer, two each other.</param>
    [Theory]
    [InlineData(GAME_TYPE.Arena_sealed, 1)]
    public async Task From_the_lobby_to_the_box_at_the_end_of_a_run(GAME_TYPE mode, int players)
    {
        string folder = Directory.CreateTempSubdirectory("arena-").FullName, packed = Repository.Find("packed")!;
        HomeSettings settings = HomeSettings.Load(folder);
        (settings.httpPort, settings.tcpPort, settings.opponentWait) = (FreePort(), FreePort(), players > 1 ? 600 : 1);
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));
        Environment.SetEnvironmentVariable("RUNECLASH_HOME", folder);
        long now = (Friday - (mode == GAME_TYPE.Arena_sealed_trial ? TimeSpan.FromDays(14) : TimeSpan.Zero)).ToUnixTimeSeconds();
        await using home::RuneClash.HomeServer.HomeServer server = new(settings, folder, packed, static () => Environment.TickCount64 * Haste, () => now);
        await server.Start();
        string[] names = [.. Enumerable.Range(0, players).Select(static i => $"gladiator-{i}")];
        Dictionary<string, long>[] outcomes = [.. names.Select(static _ => new Dictionary<string, long>())];
        Task runs = Task.WhenAll(names.Select((name, i) => Task.Factory.StartNew(() => OwnWorld.Run(typeof(ArenaGame), nameof(ArenaGame.Run), name, packed, (int)mode, Haste, outcomes[i]), TaskCreationOptions.LongRunning)));
        while (!runs.IsCompleted)
        {
            await Task.Delay(100);
            if (!IsWhole)
                server.Api.Do(() => Array.ForEach(names, name => Shorten(server.Api.Accounts.Find(name), mode)));
        }
        await runs;
        foreach ((string name, Dictionary<string, long> outcome) in names.Zip(outcomes))
        {
            home::K.HTTP.Modes run = server.Api.Accounts.Find(name)!.modes.Single();
            Assert.Equal(((long)run.win, (long)run.lose), (outcome["wins"], outcome["defeats"]));
            Assert.NotEqual(0, run.rewardTimestamp);
            Console.WriteLine($"{mode} {name}: {string.Join(", ", outcome.Select(static known => $"{known.Key} {known.Value}"))}");
        }
        Directory.Delete(folder, true);
    }

    /// <summary>One more victory or defeat ends it.</summary>
    private static void Shorten(home::RuneClash.HomeServer.Account? account, GAME_TYPE mode)
    {
        if (account?.modes.Find(run => run.id == (int)mode) is { win: 0, lose: 0 } run)
            (run.win, run.lose) = (mode == GAME_TYPE.Arena_sealed ? 8 : 6, 2);
    }

    private static int FreePort()
    {
        using TcpListener listener = new(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
