using System;
using System.Linq;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;

namespace RuneClash.HomeServer.Tests;

public sealed class LiveBattleTests : ServerTest
{
    /// <summary>A battle of minutes takes seconds.</summary>
    private const int Haste = 20;

    protected override Func<long> BattleClock => static () => Environment.TickCount64 * Haste;

    [Theory]
    [InlineData(int.MaxValue)]
    [InlineData(40_000)]
    public async Task Two_players_see_the_same_battle_in_every_frame(int leaveAt)
    {
        using ScriptedClient one = new(Server, "player-1"), other = new(Server, "player-2");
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
