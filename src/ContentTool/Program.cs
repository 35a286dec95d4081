using RuneClash.ContentTool.Levels;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

internal static class Program
{
    private static int Main(string[] args)
    {
        System.Globalization.CultureInfo.DefaultThreadCurrentCulture = System.Globalization.CultureInfo.CurrentCulture = System.Globalization.CultureInfo.InvariantCulture;
        var app = new CommandApp();
        app.Configure(config =>
        {
            config.SetApplicationName("content");
            config.AddCommand<CheckCommand>("check");
            config.AddCommand<PackCommand>("pack");
            config.AddCommand<LevelsCommand>("levels");
            config.AddCommand<Arena.BattleCommand>("battle");
            config.AddCommand<Arena.BalanceCommand>("balance");
            config.AddCommand<Arena.LadderCommand>("ladder");
            config.AddCommand<TracksCommand>("tracks");
        });
        return app.Run(args);
    }
}
