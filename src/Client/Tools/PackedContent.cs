using System.Diagnostics;
using System.Globalization;
using System.IO;

namespace RuneClash.App;

/// <summary>
/// The folder with the packed content. In a checkout, content that has changed is packed first. An installed game only has this folder.
/// </summary>
internal static class PackedContent
{
    private const string Name = "packed";
    private const string Ledger = ".ledger";

    /// <summary>The folder of the scenes, below the packed content.</summary>
    private const string Scenes = "_Scenes/";

    /// <summary>Root folder of the checkout. null in an installed game.</summary>
    public static string? Checkout { get; } = Repository.Find("");

    /// <summary>
    /// False if the game was installed with only the content for the title screen and the first lesson. It downloads the rest then.
    /// </summary>
    public static bool IsWhole(string folder) => File.Exists(Path.Combine(folder, Ledger));

    /// <summary>
    /// Number of files that are missing, or whose length has changed since they were packed. Always 0 in a checkout, and if
    /// <see cref="IsWhole"/> is false.
    /// </summary>
    public static int Damaged { get; private set; }

    public static bool BringUpToDate(out string folder)
    {
        string? root = Checkout;
        folder = Path.Combine(root ?? AppContext.BaseDirectory, Name);
        if (root == null)
        {
            if (Directory.Exists(folder))
                return CanStart(folder);
            Gantry.Device.GameWindow.TellLast($"The folder {folder} with the game's content is missing; install the game again.");
            return false;
        }
        // the start script has already packed the content, and sets this variable
        if (Environment.GetEnvironmentVariable("RUNECLASH_PACKED") == "1" && FindDamaged(folder).Length == 0)
            return true;

        // the tool only packs what has changed
        using Process? tool = Process.Start(
            new ProcessStartInfo("dotnet", ["run", "-c", "Release", "--project", Path.Combine(root, "src", "ContentTool"), "--", "pack"])
            {
                UseShellExecute = false,
            }
        );
        tool?.WaitForExit();
        if (tool?.ExitCode == 0)
            return true;
        Console.Error.WriteLine("The content could not be packed. The reason is above.");
        return File.Exists(Path.Combine(folder, Ledger));
    }

    /// <summary>
    /// Counts the damaged files. The title tells the player about them. If a scene is among them, the player is told at once, because the
    /// window could stay dark and never show the title.
    /// </summary>
    /// <returns>False if the game can't start.</returns>
    internal static bool CanStart(string folder)
    {
        string[] damaged = FindDamaged(folder);
        Damaged = damaged.Length;
        string message = $"{Damaged} files in {folder} are damaged or missing; install the game again.";
        if (Array.Exists(damaged, static name => name.StartsWith(Scenes, StringComparison.Ordinal)))
        {
            Gantry.Device.GameWindow.TellLast(message);
            return false;
        }
        if (Damaged > 0)
            Console.Error.WriteLine(message);
        return true;
    }

    /// <summary>Compares the files with the list of names and lengths that the content tool has written.</summary>
    /// <returns>The names of the damaged and the missing files.</returns>
    private static string[] FindDamaged(string folder)
    {
        return IsWhole(folder)
            ?
            [
                .. File.ReadLines(Path.Combine(folder, Ledger))
                    .Select(static line => line.Split('\t', ' '))
                    .Where(IsDamaged)
                    .Select(static words => words[0]),
            ]
            : [];

        bool IsDamaged(string[] words)
        {
            if (words is not [var name, var length, ..])
                return false;
            FileInfo file = new(Path.Combine(folder, name));
            return !file.Exists || file.Length.ToString(CultureInfo.InvariantCulture) != length;
        }
    }
}
