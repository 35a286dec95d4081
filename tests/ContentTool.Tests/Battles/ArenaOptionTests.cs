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
}
