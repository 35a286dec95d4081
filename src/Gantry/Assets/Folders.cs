using System.IO;

namespace Gantry;

/// <summary>
/// Folders of the running program. To use others than these, set them before any file is read. Two clients on one computer need different
/// <see cref="Data"/> folders.
/// </summary>
public static class Folders
{
    /// <summary>The packed content. An asset is named by the path of its file below this folder, without the extension.</summary>
    public static string Assets { get; set; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>Settings and other files that are kept between runs.</summary>
    public static string Data { get; set; } = Directory.GetCurrentDirectory();
}
