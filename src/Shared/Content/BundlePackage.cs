namespace RuneClash.Shared;

/// <summary>How the files of a <see cref="BundlePackage"/> are compressed. The home server offers only uncompressed ones.</summary>
public enum BundleCompressEnum
{
    Uncompressed = 1,
    LZMA = 2,
    LZ4 = 3,
}

/// <summary>
/// A version of the content, with the list of its bundles (<see cref="ContentBundle"/>). If all content was installed with the game, the
/// client's list is empty.
/// </summary>
public sealed class BundlePackage
{
    public int compressType;
    public string packageName = "";
    public string bundleVersion = "";
    public string dataVersion = "";
    public BundleFile[] fileList = [];

    private readonly Dictionary<string, BundleFile> fileTable = new(StringComparer.Ordinal);

    /// <summary>Reads the list from JSON. Returns null if the text can't be read as such a list.</summary>
    public static BundlePackage? Parse(string text)
    {
        if (JsonFields.FromJson<BundlePackage>(text) is not { } package)
            return null;
        foreach (BundleFile file in package.fileList)
            package.fileTable[file.name] = file;
        return package;
    }

    /// <summary>Finds a file by its name. If several files have this name, returns the last one. Returns null if there is none.</summary>
    public BundleFile? GetFile(string _bundleName) => fileTable.GetValueOrDefault(_bundleName);
}

public sealed class BundleFile : IComparable<BundleFile>
{
    public string name = "";
    public long length;

    /// <summary>
    /// Checksum of the beginning of the file, see <see cref="Crc32"/>. It is also part of the file's name on the server and in the cache.
    /// </summary>
    public uint crc;

    /// <summary>Files with lower numbers are downloaded first.</summary>
    public int priority;

    /// <summary>The file is complete on this computer. Only the client uses this.</summary>
    public bool isCached;

    public int CompareTo(BundleFile? other)
    {
        int order = priority.CompareTo(other?.priority ?? int.MinValue);
        return order != 0 ? order : string.CompareOrdinal(name, other?.name);
    }
}
