/*
 * Turns the sketches in the levels folder below the content folder into JSON level files and
 * prints the path of each file written; a ContentFault ends the run with exit code 1.
 */
using System.ComponentModel;
using System.IO;
using System.Threading;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Levels;

[Description("Writes the level files from the sketches beside them.")]
public sealed class LevelsCommand : Command<ContentSettings>
{
    public override int Execute(CommandContext context, ContentSettings settings, CancellationToken cancellation)
    {
        try
        {
            foreach ((LevelSketch sketch, string levelFile) in LevelSketch.InFolder(Path.Combine(settings.Folder, "levels")))
            {
                File.WriteAllText(levelFile, sketch.ToJson());
                AnsiConsole.WriteLine(levelFile);
            }
        }
        catch (ContentFault fault)
        {
            // Escapes the message, so square brackets in it are not read as markup.
            AnsiConsole.MarkupLineInterpolated($"[red]{fault.Message}[/]");
            return 1;
        }
        return 0;
    }
}
