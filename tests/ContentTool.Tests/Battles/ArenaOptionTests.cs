/*
 * Runs the arena's commands in this process through their command-line parser, with options that
 * contradict their purpose, and expects an exit code other than 0.
 */
using System.IO;
using RuneClash.ContentTool.Arena;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>Options that can't give a result are refused.</summary>
public sealed class ArenaOptionTests
{
    [Fact]
    public void Statistics_need_at_least_one_battle()
    {
        Assert.NotEqual(0, new CommandApp<HabitsCommand>().Run(["--matches", "0"]));
        Assert.NotEqual(0, new CommandApp<BalanceCommand>().Run(["--matches", "0"]));
    }

    [Fact]
    public void A_recorded_battle_is_not_overwritten_by_the_one_that_is_compared_with_it()
    {
        string file = Path.GetTempFileName();
        // The text is a marker: the exit code alone would not show whether the file had been
        // changed before the command gave up.
        File.WriteAllText(file, "recorded");
        Assert.NotEqual(0, new CommandApp<BattleCommand>().Run(["--record", file, "--compare", file]));
        Assert.Equal("recorded", File.ReadAllText(file));
        File.Delete(file);
    }
}
