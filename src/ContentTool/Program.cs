using RuneClash.ContentTool.Levels;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

internal static class Program
{
    private static int Main(string[] args)
    {
        System.Globalization.CultureInfo.DefaultThreadCurrentCulture = System.Globalization.CultureInfo.CurrentCulture = System
            .Globalization
            .CultureInfo
            .InvariantCulture;
        // A file or a pipe has no width of its own; narrow tables would wrap there.
        if (System.Console.IsOutputRedirected)
            Spectre.Console.AnsiConsole.Profile.Width = 200;
        CommandApp app = new();
        app.Configure(config =>
        {
            config.SetApplicationName("content");
            // a misspelt option would be passed over, and the run mean something else
            config.UseStrictParsing();
            config.AddCommand<CheckCommand>("check");
            config.AddCommand<PackCommand>("pack");
            config.AddCommand<BuiltInCommand>("built-in");
            config.AddCommand<LevelsCommand>("levels");
            config.AddCommand<Arena.BattleCommand>("battle");
            config.AddCommand<Arena.BalanceCommand>("balance");
            config.AddCommand<Arena.LadderCommand>("ladder");
            config.AddCommand<Arena.DraftsCommand>("drafts");
            config.AddCommand<Arena.RulesCommand>("rules");
            config.AddCommand<Arena.HabitsCommand>("habits");
            config.AddCommand<TracksCommand>("tracks");
            config.AddCommand<Economy.EconomyCommand>("economy");
            config.AddCommand<Sounds.SoundCommand>("sound");
        });
        return app.Run(args);
    }
}
