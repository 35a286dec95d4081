using System.Threading.Tasks;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

public sealed class RefereeTests : ServerTest
{
    /// <summary>Each Herald against each, twice: few battles last until a card that copies or turns others has come and paid off.</summary>
    [Fact]
    public void Nobody_is_punished_for_his_line()
    {
        HonestBattle[] battles = new HonestBattle[50];
        Parallel.For(0, battles.Length, new ParallelOptions { MaxDegreeOfParallelism = 3 }, i => battles[i] = new HonestBattle(i));
        Assert.All(battles, static battle => Assert.Equal((0, 0, true), (battle.Fouls[0], battle.Fouls[1], battle.IsSame)));
        Assert.InRange(battles.Sum(static battle => battle.OddCards), 11, int.MaxValue);
    }
}
