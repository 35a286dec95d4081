using System.IO;

namespace RuneClash.App;

/// <summary>
/// The folder in which this instance of the game stores its settings. A second instance that runs at the same time gets its own folder.
/// This makes it another player, and the two never overwrite each other's settings.
/// </summary>
internal sealed class DataFolder : IDisposable
{
    private const int MostCopies = 100;

    private readonly FileStream? lockFile;

    /// <summary>
    /// False if the settings are in a temporary folder, where the next start of the game won't find them. The title scene tells the player.
    /// </summary>
    public static bool IsKept { get; internal set; } = true;

    private DataFolder(string path, FileStream? lockFile)
    {
        this.lockFile = lockFile;
        Folders.Data = path;
        Directory.SetCurrentDirectory(path);
    }

    /// <param name="wanted">null for the usual folder.</param>
    /// <returns>null if no folder can be written. The player was told then.</returns>
    public static DataFolder? Enter(string? wanted)
    {
        string first =
            wanted
            ?? Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                "RuneClash"
            );
        try
        {
            for (int copy = 1; copy <= MostCopies; copy++)
            {
                string path = copy == 1 ? first : $"{first}-{copy}";
                Directory.CreateDirectory(path);
                if (Take(Path.Combine(path, "in-use")) is { } lockFile)
                    return new(path, lockFile);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Console.Error.WriteLine($"Settings can't be stored in {first}, so they will be lost when the game ends: {e.Message}");
        }
        IsKept = false;
        try
        {
            return new(Directory.CreateTempSubdirectory("RuneClash-").FullName, null);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Gantry.Device.GameWindow.TellLast(
                $"The game can write neither to {first} nor to {Path.GetTempPath()}, and needs one of them: {e.Message}"
            );
            return null;
        }
    }

    public void Dispose() => lockFile?.Dispose();

    /// <returns>null if another instance has locked the file. The operating system releases the lock even after a crash.</returns>
    internal static FileStream? Take(string file)
    {
        try
        {
            return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException e) when (IsHeld(e))
        {
            return null;
        }
    }

    /// <summary>Error codes for a locked file on Linux, macOS and Windows.</summary>
    private static bool IsHeld(IOException e) => e.HResult is 11 or 35 or unchecked((int)0x80070020);
}
