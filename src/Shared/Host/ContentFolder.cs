using System.IO;

namespace RuneClash.Shared;

/// <summary>
/// Finds the game's assets in a folder. That is either the source folder `content/`, whose subfolders have short names, or the packed
/// content, in which each file lies at its asset path. Upper and lower case are the same.
/// </summary>
public sealed class ContentFolder
{
    private static readonly (string Room, string AssetPath)[] Rooms =
    [
        ("tables", "logics/table"),
        ("curves", "logics/curve"),
        ("levels", "logics/levels"),
        ("trees", "logics/ai"),
        ("lessons", "tutorial/Senario"),
        ("signals", "logics/unit"),
        ("strings", "string"),
        ("sounds", "sound"),
    ];

    private readonly Dictionary<string, string> files = new(StringComparer.OrdinalIgnoreCase);

    public ContentFolder(string root)
    {
        Root = Path.GetFullPath(root);
        if (!Directory.Exists(Root))
            throw new DirectoryNotFoundException($"No content folder at {Root}.");
        foreach (string file in Directory.EnumerateFiles(Root, "*", SearchOption.AllDirectories))
            files.TryAdd(ToAssetPath(Path.GetRelativePath(Root, file).Replace('\\', '/')), file);
    }

    public string Root { get; }

    /// <summary>Paths of all files, by asset path.</summary>
    public IReadOnlyDictionary<string, string> Files => files;

    /// <summary>Path of a folder in this repository. Throws an exception if <see cref="Repository.Find"/> returns null.</summary>
    public static string FindRepositoryFolder(string path) =>
        Repository.Find(path) ?? throw new DirectoryNotFoundException($"No repository above {AppContext.BaseDirectory}.");

    public string? ReadText(string assetPath) => files.TryGetValue(assetPath, out string? file) ? File.ReadAllText(file) : null;

    private static string ToAssetPath(string file)
    {
        foreach ((string room, string assetPath) in Rooms)
        {
            if (file.StartsWith(room + "/", StringComparison.OrdinalIgnoreCase))
                return assetPath + file[room.Length..];
        }
        return file;
    }
}
