using K.Logic;
using RuneClash.ContentTool.Arena;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

public sealed class BeginnerTests
{
    /// <summary>
    /// A new player should win his first battles with the starting deck of any Herald, even if he plays like a child. One defeat in ten
    /// battles is allowed.
    /// </summary>
    [Fact]
    public void A_simulated_child_beats_AI_players_for_beginners()
    {
        _ = RealContent.Host;
        int[] heralds = Contender.HeraldIds();
        int won = Enumerable
            .Range(0, 10)
            .Count(i =>
            {
                // In each round the child plays every Herald once. In the next round, each of them meets another opponent.
                (int round, int herald) = Math.DivRem(i, heralds.Length);
                Contender child = SimplePlayer.With(heralds[herald]);
                int opponent = (herald + 1 + round) % heralds.Length;
                Contender beginner = Contender.FromTraining(heralds[opponent], enumDifficulty.BEGINNER);
                return BalanceRun.Play(child, beginner, seed: i + 1).Winner == enumTeam.Blue;
            });
        Assert.True(won >= 9, $"He won {won} of 10 battles.");
    }

    /// <summary>A new player first looks at the board and reads his cards.</summary>
    [Fact]
    public void A_player_who_plays_no_card_loses_no_tower_in_the_first_minute()
    {
        _ = RealContent.Host;
        foreach (int herald in Contender.HeraldIds())
        {
            Contender idle = Contender.FromTraining(herald, enumDifficulty.BEGINNER) with { HasAi = false };
            using HeadlessMatch match = Duel.Start(idle, Contender.FromTraining(herald, enumDifficulty.BEGINNER), seed: herald);
            while (match.Frame < 60 * GameConfig.FramesPerSecond)
            {
                match.Step();
                Assert.True(match.Frame >= 35 * GameConfig.FramesPerSecond || match.Commands.Length == 0, "The beginner did not wait.");
            }
            match.Main.UnitManager_.GetTowerCount(enumTeam.Blue, out int main, out int side);
            Assert.Equal((1, 2), (main, side));
        }
    }
}
