using System.IO;

namespace RuneClash.Basics;

public static class Repository
{
    /// <summary>
    /// Finds a folder of this repository. Searches upwards from the program first, and then from the current directory. A program thus uses
    /// its own checkout, even if it is started in the folder of another one.
    /// </summary>
    /// <returns>
    /// null when the program has its packed content beside it, as the distributed game has, or when there is no repository.
    /// </returns>
    public static string? Find(string folder)
    {
        if (Directory.Exists(Path.Combine(AppContext.BaseDirectory, "packed")))
            return null;
        foreach (string start in (ReadOnlySpan<string>)[AppContext.BaseDirectory, Environment.CurrentDirectory])
            for (DirectoryInfo? at = new(start); at != null; at = at.Parent)
                if (File.Exists(Path.Combine(at.FullName, "RuneClash.slnx")))
                    return Path.Combine(at.FullName, folder);
        return null;
    }
}
