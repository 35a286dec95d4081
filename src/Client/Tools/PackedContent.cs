using System.Diagnostics;
using System.Globalization;
using System.IO;

namespace RuneClash.App;

/// <summary>The folder with the packed content. In a checkout it is brought up to date first; an installed game has only the folder.</summary>
internal static class PackedContent
{
    private const string Name = "packed";
    private const string Ledger = ".ledger";

    /// <summary>The folder of the sources, when the game runs from one.</summary>
    public static string? Checkout { get; } = Repository.Find("");

    /// <summary>A game that was installed with only what its title needs fetches the rest.</summary>
    public static bool IsWhole(string folder) => File.Exists(Path.Combine(folder, Ledger));

    /// <summary>Files that a broken copy left shorter than they were packed, or not at all.</summary>
    public static int Damaged { get; private set; }

    public static bool BringUpToDate(out string folder)
    {
        string? root = Checkout;
        folder = Path.Combine(root ?? AppContext.BaseDirectory, Name);
        if (root == null)
        {
            if (Directory.Exists(folder))
            {
                Damaged = CountDamaged(folder);
                if (Damaged > 0)
                    Console.Error.WriteLine($"{Damaged} files in {folder} are damaged or missing; install the game again.");
                return true;
            }
            Gantry.Device.GameWindow.TellLast($"The folder {folder} with the game's content is missing; install the game again.");
            return false;
        }
        // the start script packs before it starts the game and says so
        if (Environment.GetEnvironmentVariable("RUNECLASH_PACKED") == "1" && CountDamaged(folder) == 0)
            return true;

        // the packer knows what is stale
        using Process? tool = Process.Start(
            new ProcessStartInfo("dotnet", ["run", "-c", "Release", "--project", Path.Combine(root, "src", "ContentTool"), "--", "pack"])
            {
                UseShellExecute = false,
            }
        );
        tool?.WaitForExit();
        if (tool?.ExitCode == 0)
            return true;
        Console.Error.WriteLine("The content could not be packed; what is above says why.");
        return File.Exists(Path.Combine(folder, Ledger));
    }

    /// <summary>The packer notes after each name how long the file is.</summary>
    private static int CountDamaged(string folder) =>
        !IsWhole(folder)
            ? 0
            : File.ReadLines(Path.Combine(folder, Ledger))
                .Count(line =>
                    line.Split('\t', ' ') is [var name, var length, ..]
                    && !(
                        new FileInfo(Path.Combine(folder, name)) is { Exists: true } file
                        && file.Length.ToString(CultureInfo.InvariantCulture) == length
                    )
                );
}
