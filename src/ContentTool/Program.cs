/*
 * Fixes the culture and the output width for the whole process, then registers the commands by
 * name and lets app.Run choose one from the arguments. The settings must come first, because the
 * commands format and print while Run is still working.
 */
using System.Globalization;
using RuneClash.ContentTool.Levels;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

internal static class Program
{
    private static int Main(string[] args)
    {
        // With the invariant culture, a half is written as 0.5 whatever the user's regional
        // settings are. The second assignment does the same for threads that start later.
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        // A file or a pipe has no width. Tables would wrap at the default width, which is narrow.
        if (Console.IsOutputRedirected)
            AnsiConsole.Profile.Width = 200;
        CommandApp app = new();
        app.Configure(config =>
        {
            config.SetApplicationName("content");
            // report misspelt options instead of ignoring them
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
            config.AddCommand<Arena.BehaviourCommand>("behaviour");
            config.AddCommand<TracksCommand>("tracks");
            config.AddCommand<Economy.EconomyCommand>("economy");
            config.AddCommand<Sounds.SoundCommand>("sound");
        });
        // The number that the chosen command returns becomes the exit code of the process.
        return app.Run(args);
    }
}
