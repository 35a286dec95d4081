using System.IO;

namespace Gantry;

/// <summary>Where files lie. The app sets them before anything is read; two clients on one machine need two data folders.</summary>
public static class Folders
{
    /// <summary>Packed content; each file lies at its asset path.</summary>
    public static string Assets { get; set; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>What the player keeps between runs.</summary>
    public static string Data { get; set; } = Directory.GetCurrentDirectory();
}
