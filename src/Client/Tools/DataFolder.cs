using System.IO;

namespace RuneClash.App;

/// <summary>
/// Where this copy of the game keeps settings. A second copy that runs beside the first gets a folder of its own, so that the two are
/// two players and never write over each other.
/// </summary>
internal sealed class DataFolder : IDisposable
{
    private const int MostCopies = 100;

    private readonly FileStream? mark;

    /// <summary>False when settings end with the game: the player is told.</summary>
    public static bool IsKept { get; internal set; } = true;

    private DataFolder(string path, FileStream? mark)
    {
        this.mark = mark;
        Folders.Data = path;
        Directory.SetCurrentDirectory(path);
    }

    /// <param name="wanted">None = the usual place.</param>
    /// <returns>None when nothing can be written anywhere; the player has been told.</returns>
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
                if (Take(Path.Combine(path, "in-use")) is { } mark)
                    return new(path, mark);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Console.Error.WriteLine($"Settings can't be kept in {first}: {e.Message} They last until the game ends.");
        }
        IsKept = false;
        try
        {
            return new(Directory.CreateTempSubdirectory("RuneClash-").FullName, null);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Gantry.Device.GameWindow.TellLast($"The game needs a folder to write to, and {Path.GetTempPath()} is none either: {e.Message}");
            return null;
        }
    }

    public void Dispose() => mark?.Dispose();

    /// <returns>None when another copy holds it. The system lets go of it even after a crash.</returns>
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

    /// <summary>The number for "somebody else has it" on Linux, macOS and Windows.</summary>
    private static bool IsHeld(IOException e) => e.HResult is 11 or 35 or unchecked((int)0x80070020);
}
