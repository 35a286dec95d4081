namespace RuneClash.Shared;

public enum BundleCompressEnum
{
    Uncompressed = 1,
    LZMA = 2,
    LZ4 = 3,
}

/// <summary>All files of one version of the content.</summary>
public sealed class BundlePackage
{
    public int compressType;
    public string packageName = "";
    public string bundleVersion = "";
    public string dataVersion = "";
    public BundleFile[] fileList = [];

    private readonly Dictionary<string, BundleFile> fileTable = new(StringComparer.Ordinal);

    /// <summary>None when the text is no package list.</summary>
    public static BundlePackage? Parse(string text)
    {
        if (JsonFields.FromJson<BundlePackage>(text) is not { } package)
            return null;
        foreach (BundleFile file in package.fileList)
            package.fileTable[file.name] = file;
        return package;
    }

    /// <summary>A later file of the same name counts.</summary>
    public BundleFile? GetFile(string _bundleName) => fileTable.GetValueOrDefault(_bundleName);
}

public sealed class BundleFile : IComparable<BundleFile>
{
    public string name = "";
    public long length;

    /// <summary>See <see cref="Crc32"/>; it also names the file on the server and in the cache.</summary>
    public uint crc;

    /// <summary>Lower ones are fetched first.</summary>
    public int priority;

    /// <summary>Set by the client alone.</summary>
    public bool isCached;

    public int CompareTo(BundleFile? other)
    {
        int order = priority.CompareTo(other?.priority ?? int.MinValue);
        return order != 0 ? order : string.CompareOrdinal(name, other?.name);
    }
}
