using System.ComponentModel;
using System.IO;
using System.Threading;
using RuneClash.ContentTool.Packing;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool;

[Description(
    "Creates the folder for ./play --built-in, with the title and the first lesson. The game gets the rest from the server meanwhile."
)]
public sealed class BuiltInCommand : Command<BuiltInCommand.Settings>
{
    /// <summary>
    /// The packed files to copy, by the beginnings of their paths. They must include everything that a new player sees up to the end of the
    /// first battle.
    /// </summary>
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
        [CommandOption("--out <FOLDER>", isRequired: true), Description("The folder to create. If it exists, it is replaced.")]
        public string Out { get; init; } = "";
    }

    /// <param name="name">A path below the packed content, with <c>/</c> between the folders.</param>
    public static bool IsPart(string name) => Array.Exists(Parts, part => name.StartsWith(part, StringComparison.OrdinalIgnoreCase));

    /// <param name="packed">The folder with all packed content.</param>
    /// <returns>The number of bytes copied.</returns>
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
        if (!File.Exists(Path.Combine(packed, Packer.LedgerName)))
        {
            AnsiConsole.WriteLine("Nothing is packed yet: run the command 'pack' first.");
            return 1;
        }
        // Replace only a folder that this command has created: content/layouts has no "logics", and all packed content has a ledger.
        if (
            Directory.Exists(settings.Out)
            && Directory.EnumerateFileSystemEntries(settings.Out).Any()
            && (!Directory.Exists(Path.Combine(settings.Out, "logics")) || File.Exists(Path.Combine(settings.Out, Packer.LedgerName)))
        )
        {
            AnsiConsole.WriteLine($"{settings.Out} contains other files. Choose a new or an empty folder.");
            return 1;
        }
        if (Directory.Exists(settings.Out))
            Directory.Delete(settings.Out, recursive: true);
        long length = Copy(packed, settings.Out);
        AnsiConsole.WriteLine($"{length / megabyte:0} MB in {settings.Out}. Start it with: ./play --built-in {settings.Out}");
        return 0;
    }
}
