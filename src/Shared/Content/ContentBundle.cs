using System.IO;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace RuneClash.Shared;

/// <summary>
/// One file that holds a folder of the packed content. It is a plain archive whose first entry is a digest of all others: only a
/// file's beginning is checked, and so every change shows there.
/// </summary>
public sealed class ContentBundle : IFilePack, IDisposable
{
    public const string Scenes = "_scenes";

    private const string Digest = ".digest";

    private static readonly string[] Apart = ["maps/", "films/"];

    /// <summary>The same files always make the same bundle.</summary>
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

    /// <summary>Paths from the root of the packed content, with extension.</summary>
    public IEnumerable<string> Names => entries.Keys;

    /// <summary>Throws when the file is no bundle.</summary>
    public static ContentBundle Open(string path) => new(ZipFile.OpenRead(path));

    /// <param name="content">The packed content, or a part of it.</param>
    /// <returns>What belongs into each bundle: the files' paths in the content, and where they lie now.</returns>
    public static IEnumerable<(string Name, (string Name, string Source)[] Files)> Divide(string content) =>
        Directory
            .EnumerateFiles(content, "*", SearchOption.AllDirectories)
            .Select(source => (Name: Path.GetRelativePath(content, source).Replace('\\', '/'), Source: source))
            .Where(static file => file.Name[0] != '.') // the packer's own notes
            .OrderBy(static file => file.Name, StringComparer.Ordinal)
            .GroupBy(static file => BundleOf(file.Name))
            .Select(static bundle => (bundle.Key, bundle.ToArray()));

    /// <param name="files">Each file's path in the content, and where it lies now.</param>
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

    /// <summary>None when the bundle has no such file.</summary>
    public byte[]? Read(string name)
    {
        if (!entries.TryGetValue(name, out ZipArchiveEntry? entry))
            return null;
        byte[] content = new byte[entry.Length];
        // an archive has one place where it reads
        lock (archive)
        {
            using Stream stream = entry.Open();
            stream.ReadExactly(content);
        }
        return content;
    }

    public void Dispose() => archive.Dispose();

    /// <summary>The folder of an asset, or the scene itself, and each board and film: a newcomer's game brings only some of them along.</summary>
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
        // pictures and sounds are compressed already, and the way is short
        ZipArchiveEntry entry = archive.CreateEntry(name, CompressionLevel.NoCompression);
        entry.LastWriteTime = Always;
        return entry.Open();
    }
}
