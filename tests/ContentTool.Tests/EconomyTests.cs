/*
 * Plays simulated players through the reward tables, one day after another, and checks that
 * rewards keep coming. Each player is built from the tables, a play style and a seed, and PlayDay
 * changes its running totals, so days must be played in rising order. Both tests touch
 * RealContent.Host before they create the tables, because that loads the game's content.
 */
using RuneClash.ContentTool.Economy;

namespace RuneClash.ContentTool.Tests;

/// <summary>Players with different habits and different luck get rewards often enough.</summary>
public sealed class EconomyTests
{
    [Fact]
    public void The_first_evening_and_each_week_bring_boxes_and_raised_cards()
    {
        _ = RealContent.Host;
        RewardTables tables = new();
        for (int seed = 1; seed <= 20; seed++)
        {
            foreach (PlayStyle style in (PlayStyle[])[EconomyCommand.Diligent, EconomyCommand.Idle])
            {
                SimulatedPlayer player = new(tables, style, seed);
                int day = 0;
                // Some days may pass without a battle. When the loop ends, day is the first day
                // not yet played, so the weeks below go on from there.
                while (player.Battles == 0)
                    player.PlayDay(day++);
                Assert.True(
                    player is { Boxes: >= 3, Raised: >= 3 },
                    $"{style.Name} {seed}: {player.Boxes} boxes and {player.Raised} raised cards after an evening"
                );
                for (int week = 1; week <= 4; week++)
                {
                    (int boxes, int raised) = (player.Boxes, player.Raised);
                    // Week 1 ends before day 7, week 2 before day 14. If the first battle was on
                    // day 0, week 1 plays days 1 to 6.
                    for (; day < week * 7; day++)
                        player.PlayDay(day);
                    Assert.True(
                        player.Boxes > boxes && player.Raised > raised && player.Lost == 0,
                        $"{style.Name} {seed} in week {week}: {player.Boxes - boxes} boxes, {player.Raised - raised} raised, "
                            + $"{player.Lost} lost"
                    );
                }
            }
        }
    }

    /// <summary>Each player fights three battles an evening.</summary>
    [Fact]
    public void Nearly_every_evening_of_the_first_week_brings_something_new_to_play()
    {
        _ = RealContent.Host;
        RewardTables tables = new();
        SimulatedPlayer[] players = [.. Enumerable.Range(1, 20).Select(seed => new SimulatedPlayer(tables, EconomyCommand.Newcomer, seed))];
        for (int day = 0; day < 7; day++)
        {
            foreach (SimulatedPlayer player in players)
                player.PlayDay(day);
            int empty = players.Count(static player => player.News.Count == 0);
            // With 20 players the division gives 4, so up to four may get nothing on the same
            // evening.
            Assert.True(empty <= players.Length / 5, $"{empty} of {players.Length} got nothing new to play on evening {day + 1}");
        }
    }
}
