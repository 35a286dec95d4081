using System.IO;

namespace RuneClash.Basics;

public static class Repository
{
    /// <summary>A folder of this checkout, looked for from the program and from here upwards: started from within another one, the program still keeps to its own.</summary>
    /// <returns>None for a game that brings its content with it, wherever it lies.</returns>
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
