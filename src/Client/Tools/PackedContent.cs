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
            {
                Damaged = CountDamaged(folder);
                if (Damaged > 0)
                    Console.Error.WriteLine($"{Damaged} files in {folder} are damaged or missing; install the game again.");
                return true;
            }
            Gantry.Device.GameWindow.TellLast($"The folder {folder} with the game's content is missing; install the game again.");
            return false;
        }
        // the start script has already packed the content, and sets this variable
        if (Environment.GetEnvironmentVariable("RUNECLASH_PACKED") == "1" && CountDamaged(folder) == 0)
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

    /// <summary>Compares the files with the list of names and lengths that the content tool has written.</summary>
    private static int CountDamaged(string folder)
    {
        return IsWhole(folder) ? File.ReadLines(Path.Combine(folder, Ledger)).Count(IsDamaged) : 0;

        bool IsDamaged(string line)
        {
            if (line.Split('\t', ' ') is not [var name, var length, ..])
                return false;
            FileInfo file = new(Path.Combine(folder, name));
            return !file.Exists || file.Length.ToString(CultureInfo.InvariantCulture) != length;
        }
    }
}
