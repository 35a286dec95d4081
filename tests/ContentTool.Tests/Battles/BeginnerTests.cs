using K.Logic;
using RuneClash.ContentTool.Arena;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

[Collection(RealContent.Maps)]
public sealed class BeginnerTests
{
    /// <summary>With each Herald's starting deck: the first battles of a child should be won.</summary>
    [Fact]
    public void A_child_beats_the_beginner()
    {
        _ = RealContent.Host;
        int[] heralds = Contender.HeraldIds();
        int won = Enumerable.Range(0, 10).Count(i =>
        {
            Contender child = SimplePlayer.With(heralds[i % heralds.Length]);
            Contender beginner = Contender.FromTraining(heralds[(i + 1 + (i / heralds.Length)) % heralds.Length], enumDifficulty.BEGINNER);
            return BalanceRun.Play(child, beginner, seed: i + 1).Winner == enumTeam.Blue;
        });
        Assert.True(won >= 9, $"He won {won} of 10 battles.");
    }
}
