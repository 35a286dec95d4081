using System.ComponentModel;
using System.IO;
using System.Threading;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

[Description("Makes the folder with which ./play --built-in begins: title and first lesson. The rest comes from the server meanwhile.")]
public sealed class BuiltInCommand : Command<BuiltInCommand.Settings>
{
    /// <summary>Beginnings of paths below the packed content. What is missing here a newcomer would miss in his first battle.</summary>
    private static readonly string[] Parts =
    [
        "_Scenes/",
        "SpawnAreaTile/",
        "effects/",
        "films/opening",
        "films/velmora",
        "fonts/",
        "fx/",
        "game/",
        "logics/",
        "maps/level",
        "maps/opening",
        "maps/plane_1",
        "maps/table",
        "maps/saucer-green",
        "models/",
        "sound/",
        "string/",
        "tutorial/",
        "ui/",
        "unit/",
    ];

    public sealed class Settings : ContentSettings
    {
        [CommandOption("--out <FOLDER>", isRequired: true), Description("A folder of its own; what lies there goes.")]
        public string Out { get; init; } = "";
    }

    /// <param name="name">Below the packed content, with strokes.</param>
    public static bool IsPart(string name) => Array.Exists(Parts, part => name.StartsWith(part, StringComparison.OrdinalIgnoreCase));

    /// <param name="packed">All of the content.</param>
    /// <returns>How many bytes it is.</returns>
    public static long Copy(string packed, string target)
    {
        long length = 0;
        foreach (string file in Directory.EnumerateFiles(packed, "*", SearchOption.AllDirectories))
        {
            string name = Path.GetRelativePath(packed, file);
            if (!IsPart(name.Replace('\\', '/')))
                continue;
            string copy = Path.Combine(target, name);
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
            length += new FileInfo(copy).Length;
        }
        return length;
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        const double megabyte = 1 << 20;
        string packed = Path.Combine(Path.GetDirectoryName(Path.GetFullPath(settings.Folder))!, "packed");
        if (
            Directory.Exists(settings.Out)
            && Directory.EnumerateFileSystemEntries(settings.Out).Any()
            && !Directory.Exists(Path.Combine(settings.Out, "_Scenes"))
        )
        {
            AnsiConsole.WriteLine($"Something else lies in {settings.Out}; take an empty folder.");
            return 1;
        }
        if (Directory.Exists(settings.Out))
            Directory.Delete(settings.Out, recursive: true);
        long length = Copy(packed, settings.Out);
        AnsiConsole.WriteLine(
            length == 0
                ? "Nothing is packed yet: run the command 'pack' first."
                : $"{length / megabyte:0} MB in {settings.Out}. Begin with: ./play --built-in {settings.Out}"
        );
        return length == 0 ? 1 : 0;
    }
}
