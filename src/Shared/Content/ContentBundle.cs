using System.IO;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.Shared;

/// <summary>
/// A file that contains a part of the packed content, usually one folder. It is a ZIP archive without compression. Its first entry is a
/// hash of all other entries. Clients check only the beginning of a file, so this hash shows them every change.
/// </summary>
public sealed class ContentBundle : IFilePack, IDisposable
{
    public const string Scenes = "_scenes";

    private const string Digest = ".digest";

    private static readonly string[] Apart = ["maps/", "films/"];

    /// <summary>A fixed date for all entries, so that the same files always make the same bundle.</summary>
    private static readonly DateTimeOffset Always = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly ZipArchive archive;
    private readonly Dictionary<string, ZipArchiveEntry> entries = new(StringComparer.OrdinalIgnoreCase);

    private ContentBundle(ZipArchive archive)
    {
        this.archive = archive;
        foreach (ZipArchiveEntry entry in archive.Entries)
            entries.TryAdd(entry.FullName, entry);
        entries.Remove(Digest);
    }

    /// <summary>Paths within the packed content, with extension.</summary>
    public IEnumerable<string> Names => entries.Keys;

    /// <summary>Throws an exception if the file can't be read or is no ZIP archive.</summary>
    public static ContentBundle Open(string path) => new(ZipFile.OpenRead(path));

    /// <param name="content">Folder with the packed content. It may contain only some of the files.</param>
    /// <returns>
    /// The name of each bundle and its files. `Name` is the path of a file within the content, `Source` its path on this computer.
    /// </returns>
    public static IEnumerable<(string Name, (string Name, string Source)[] Files)> Divide(string content) =>
        Directory
            .EnumerateFiles(content, "*", SearchOption.AllDirectories)
            .Select(source => (Name: Path.GetRelativePath(content, source).Replace('\\', '/'), Source: source))
            .Where(static file => file.Name[0] != '.') // hidden files belong to the content tool
            .OrderBy(static file => file.Name, StringComparer.Ordinal)
            .GroupBy(static file => BundleOf(file.Name))
            .Select(static bundle => (bundle.Key, bundle.ToArray()));

    /// <param name="files">`Name` is the path of a file within the content, `Source` its path on this computer.</param>
    public static void Write(string path, IReadOnlyList<(string Name, string Source)> files)
    {
        using IncrementalHash digest = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach ((string name, string source) in files)
        {
            digest.AppendData(Encoding.UTF8.GetBytes(name));
            digest.AppendData(SHA256.HashData(File.ReadAllBytes(source)));
        }
        using FileStream target = File.Create(path);
        using ZipArchive archive = new(target, ZipArchiveMode.Create);
        using (Stream first = Add(archive, Digest))
            first.Write(digest.GetHashAndReset());
        foreach ((string name, string source) in files)
        {
            using Stream entry = Add(archive, name);
            using FileStream content = File.OpenRead(source);
            content.CopyTo(entry);
        }
    }

    /// <summary>Null if the bundle does not contain the file.</summary>
    public byte[]? Read(string name)
    {
        if (!entries.TryGetValue(name, out ZipArchiveEntry? entry))
            return null;
        byte[] content = new byte[entry.Length];
        // an archive can read only one entry at a time
        lock (archive)
        {
            using Stream stream = entry.Open();
            stream.ReadExactly(content);
        }
        return content;
    }

    public void Dispose() => archive.Dispose();

    /// <summary>
    /// Name of the bundle for a file. Usually a folder is a bundle. Scenes, boards and films are divided further, so that clients don't
    /// download all of them again when one has changed.
    /// </summary>
    private static string BundleOf(string name)
    {
        string path = name.ToLowerInvariant();
        int cut = path.LastIndexOf('/');
        if (path.StartsWith(Scenes, StringComparison.Ordinal))
            return $"assets/{Path.ChangeExtension(path, ".bin")}";
        if (Array.Exists(Apart, part => path.StartsWith(part, StringComparison.Ordinal)))
            return $"assets/bundles/{Path.ChangeExtension(path, ".bin")}";
        return cut < 0 ? "assets/bundles.bin" : $"assets/bundles/{path[..cut]}.bin";
    }

    private static Stream Add(ZipArchive archive, string name)
    {
        // Pictures and sounds are compressed already, and the server usually runs on the same computer.
        ZipArchiveEntry entry = archive.CreateEntry(name, CompressionLevel.NoCompression);
        entry.LastWriteTime = Always;
        return entry.Open();
    }
}
