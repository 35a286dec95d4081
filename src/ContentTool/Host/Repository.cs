using System.IO;

namespace RuneClash.ContentTool.Host;

internal static class Repository
{
    /// <summary>A folder of this checkout, looked for from here and from the program upwards.</summary>
    public static string? Find(string folder)
    {
        foreach (string start in (ReadOnlySpan<string>)[Environment.CurrentDirectory, AppContext.BaseDirectory])
            for (DirectoryInfo? at = new(start); at != null; at = at.Parent)
                if (File.Exists(Path.Combine(at.FullName, "RuneClash.slnx")))
                    return Path.Combine(at.FullName, folder);
        return null;
    }
}
