using System.Globalization;
using System.IO;
using System.Security.Cryptography;
using System.Text;
using RuneClash.Net;

namespace RuneClash.HomeServer;

/// <summary>
/// The bundles that clients download, usually one for each folder of the packed content, and their list. They are created when a client
/// asks for them and there are none for the current content.
/// </summary>
/// <param name="content">Folder with the packed content.</param>
/// <param name="folder">Folder in which the bundles are stored.</param>
public sealed class ContentShelf(string content, string folder)
{
    private const string List = "package.json";

    /// <summary>The packer writes this file each time it has packed without a fault.</summary>
    internal const string Ledger = ".ledger";

    private const string Dependencies = "manifest";

    /// <summary>Priority of the files that clients download first. All others have 0.</summary>
    private const int First = -1;

    private static readonly string[] FirstFolders = ["logics", "string", "game", "fonts", ContentBundle.Scenes];

    private readonly object making = new();
    private BundlePackage? package;
    private DateTime made;

    /// <summary>
    /// Version of the content that is there now. Reading it creates no bundles, because clients that were installed with all content need
    /// none.
    /// </summary>
    public string Version => Stamp(Packed);

    private DateTime Packed => File.GetLastWriteTimeUtc(Path.Combine(content, Ledger));

    /// <summary>The list of the current bundles.</summary>
    public BundlePackage Package
    {
        get
        {
            lock (making)
            {
                DateTime packed = Packed;
                if (package == null || packed != made)
                {
                    package = Find(packed) ?? Make(packed);
                    made = packed;
                }
                return package;
            }
        }
    }

    /// <summary>Path of the bundle with that checksum. null = no current bundle has it.</summary>
    public string? FindFile(uint crc) => Array.Exists(Package.fileList, file => file.crc == crc) ? PathOf(crc) : null;

    private static string Stamp(DateTime packed) => packed.Ticks.ToString("x", CultureInfo.InvariantCulture);

    private string PathOf(uint crc) => Path.Combine(folder, $"bundle_{crc:x8}");

    /// <summary>Returns the list of an earlier run if it belongs to the same content and its bundles are complete.</summary>
    private BundlePackage? Find(DateTime packed)
    {
        string list = Path.Combine(folder, List);
        if (!File.Exists(list) || BundlePackage.Parse(File.ReadAllText(list)) is not { } found || found.bundleVersion != Stamp(packed))
            return null;
        return Array.TrueForAll(found.fileList, IsComplete) ? found : null;

        bool IsComplete(BundleFile file) => new FileInfo(PathOf(file.crc)) is { Exists: true } bundle && bundle.Length == file.length;
    }

    private BundlePackage Make(DateTime packed)
    {
        Directory.CreateDirectory(folder);
        List<BundleFile> files = [];
        foreach ((string name, (string, string)[] parts) in ContentBundle.Divide(content))
            files.Add(Put(name, parts));
        files.Add(PutDependencies(files));

        if (files.DistinctBy(static file => file.crc).Count() != files.Count)
            throw new InvalidDataException("Two bundles have the same checksum, so their files would overwrite each other.");
        BundlePackage made = new()
        {
            compressType = (int)BundleCompressEnum.Uncompressed,
            packageName = files[^1].name,
            bundleVersion = Stamp(packed),
            dataVersion = ContentVersion.Of(content),
            fileList = [.. files],
        };
        File.WriteAllText(Path.Combine(folder, List), JsonFields.ToJson(made));
        foreach (string old in Directory.EnumerateFiles(folder, "bundle_*").Where(old => !files.Exists(file => PathOf(file.crc) == old)))
            File.Delete(old);
        return BundlePackage.Parse(JsonFields.ToJson(made))!;
    }

    private BundleFile Put(string name, (string Name, string Source)[] files)
    {
        string part = Path.Combine(folder, "part");
        ContentBundle.Write(part, files);
        // Clients check only the beginning of a bundle. `ContentBundle.Write` puts a hash of all its files there, so the checksum changes
        // with each of them.
        byte[] start = new byte[Crc32.Span];
        using (FileStream bundle = File.OpenRead(part))
        {
            int length = bundle.ReadAtLeast(start, start.Length, throwOnEndOfStream: false);
            Crc32 checksum = new(Crc32.Span);
            checksum.Calculate(start, 0, length);
            BundleFile file = new()
            {
                name = name,
                length = bundle.Length,
                crc = checksum.GetValue(),
                priority = Array.Exists(FirstFolders, first => name.Contains($"/{first}")) ? First : 0,
            };
            bundle.Close();
            File.Move(part, PathOf(file.crc), overwrite: true);
            return file;
        }
    }

    /// <summary>
    /// Writes the bundle that <see cref="BundlePackage.packageName"/> names. It says that no bundle needs another one. The game doesn't
    /// open it.
    /// </summary>
    private BundleFile PutDependencies(List<BundleFile> files)
    {
        string text = Path.Combine(folder, "assetbundlemanifest.json");
        IEnumerable<string> entries = files.Select(static file => $"\"{file.name}\":[]");
        File.WriteAllText(text, $"{{{string.Join(',', entries)}}}");
        BundleFile made = Put(Dependencies, [("assetbundlemanifest.json", text)]);
        made.priority = First;
        File.Delete(text);
        return made;
    }
}
