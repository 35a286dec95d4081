using System.Threading.Tasks;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

public sealed class RefereeTests : ServerTest
{
    /// <summary>
    /// Each Herald on the blue side fights each one on the red side twice, so that enough copied and transformed cards are played. Another
    /// card can replace such a card before a late command for it arrives. <see cref="Referee"/> must not count this command as a violation
    /// of the rules.
    /// </summary>
    [Fact]
    public void Slow_connections_do_not_count_as_breaking_the_rules()
    {
        HonestBattle[] battles = new HonestBattle[50];
        Parallel.For(0, battles.Length, new ParallelOptions { MaxDegreeOfParallelism = 3 }, i => battles[i] = new HonestBattle(i));
        Assert.All(battles, static battle => Assert.Equal((0, 0, true), (battle.Fouls[0], battle.Fouls[1], battle.IsSame)));
        Assert.InRange(battles.Sum(static battle => battle.OddCards), 11, int.MaxValue);
    }
}
