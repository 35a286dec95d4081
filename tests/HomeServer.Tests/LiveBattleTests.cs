using System;
using System.IO;
using System.Linq;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using RuneClash.ContentTool.Host;

namespace RuneClash.HomeServer.Tests;

public sealed class LiveBattleTests : IAsyncLifetime
{
    /// <summary>A battle of minutes takes seconds.</summary>
    private const int Haste = 20;

    private readonly string folder = Directory.CreateTempSubdirectory("home-server-").FullName;
    private HomeServer server = null!;

    public Task InitializeAsync()
    {
        HomeSettings settings = HomeSettings.Load(folder);
        (settings.httpPort, settings.tcpPort) = (0, 0);
        server = new HomeServer(settings, folder, ContentFolder.FindRepositoryFolder("content"), () => Environment.TickCount64 * Haste);
        return Task.CompletedTask;
    }

    public async Task DisposeAsync()
    {
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData(int.MaxValue)]
    [InlineData(40_000)]
    public async Task Two_players_see_the_same_battle_in_every_frame(int leaveAt)
    {
        using ScriptedClient one = new(server, "player-1"), other = new(server, "player-2");
        one.SignIn();
        other.SignIn();
        await Task.WhenAll(one.Fight(), other.Fight(leaveAt));

        int frames = Math.Min(one.Hashes.Count, other.Hashes.Count);
        Assert.True(frames > 1000, $"only {frames} frames");
        Assert.Equal(one.Hashes.Take(frames), other.Hashes.Take(frames));
        Assert.True(one.Played > 5 && other.Played > 0, $"{one.Played} and {other.Played} cards");
        Assert.Equal(one.End!.result, other.End!.result);
        PvpEndResponse[] ends = [one.Ask<PvpEndResponse>(new PvpEndRequest()), other.Ask<PvpEndResponse>(new PvpEndRequest())];
        Assert.All(ends, end => Assert.Equal(1, end.pvp!.totalPlayCount));
        Assert.Equal(one.End.result == (int)enumGameResult.Draw ? 0 : 1, ends.Sum(end => end.pvp!.totalWinCount));
    }
}
