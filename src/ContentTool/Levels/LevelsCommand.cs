using System.ComponentModel;
using System.IO;
using System.Threading;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Levels;

[Description("Writes the level files from the sketches beside them.")]
public sealed class LevelsCommand : Command<LevelsCommand.Settings>
{
    public sealed class Settings : CommandSettings
    {
        [CommandOption("--content <FOLDER>"), Description("Where the texts lie; by default content/ of this checkout.")]
        public string? Content { get; init; }
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        string? levels = settings.Content is { } content ? Path.Combine(content, "levels") : Repository.Find("content/levels");
        if (levels == null || !Directory.Exists(levels))
        {
            AnsiConsole.MarkupLine("[red]No content folder here; name one with --content.[/]");
            return 2;
        }
        try
        {
            foreach ((LevelSketch sketch, string levelFile) in LevelSketch.InFolder(levels))
            {
                File.WriteAllText(levelFile, sketch.ToJson());
                AnsiConsole.WriteLine(levelFile);
            }
        }
        catch (ContentFault fault)
        {
            AnsiConsole.MarkupLineInterpolated($"[red]{fault.Message}[/]");
            return 1;
        }
        return 0;
    }
}
