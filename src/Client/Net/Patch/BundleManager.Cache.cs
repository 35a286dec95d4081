using System.Collections;
using System.IO;

namespace RuneClash.Net;

// The cache: content files that were downloaded, or created from the installed content.
public static partial class BundleManager
{
    /// <summary>Seconds of a frame that checking files may take.</summary>
    private const double FrameTime = 1 / 60.0;

    private static readonly List<ContentBundle> opened = [];

    internal static string BundleFolder => Path.Combine(Folders.Data, "bundle");

    internal static string GetFilePath(BundleFile _file) => Path.Combine(BundleFolder, $"bundle_{_file.crc:x8}");

    /// <summary>Adds the cached files to the content that <see cref="Assets"/> can load.</summary>
    public static void LoadManifest()
    {
        if (!IsEnabled || package == null)
            return;
        Unload();
        foreach (BundleFile file in package.fileList)
        {
            // The file named `packageName` only tells which files need each other. The game doesn't use it.
            if (file.isCached && file.name != package.packageName && TryOpen(file) is { } bundle)
                opened.Add(bundle);
        }
        Assets.Mount(opened);
    }

    /// <summary>Closes all files, so that they can be replaced.</summary>
    public static void Unload()
    {
        if (opened.Count == 0)
            return;
        Assets.Mount([]);
        opened.ForEach(static bundle => bundle.Dispose());
        opened.Clear();
    }

    /// <summary>
    /// Opens a cached file. If that fails although the file has passed its checks, deletes it, so that the next update replaces it.
    /// </summary>
    private static ContentBundle? TryOpen(BundleFile file)
    {
        try
        {
            return ContentBundle.Open(GetFilePath(file));
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Debug.LogErrorFormat("[Bundle] {0} can't be opened: {1}", file.name, e.Message);
            file.isCached = false;
            Delete(file, "damaged");
            return null;
        }
    }

    private static void DropOutdated(BundlePackage former, BundlePackage current)
    {
        foreach (BundleFile file in former.fileList)
        {
            if (current.GetFile(file.name) is not { } now || now.length != file.length || now.crc != file.crc)
                Delete(file, "outdated");
        }
    }

    /// <summary>
    /// Finds missing and damaged files, and deletes the damaged ones. Checks only the length and the beginning of each file.
    /// </summary>
    private static IEnumerator CheckCache(BundlePackage list, List<BundleFile> missing)
    {
        byte[] start = new byte[Crc32.Span];
        double begin = Clock.Real;
        for (int i = 0; i < list.fileList.Length; i++)
        {
            BundleFile file = list.fileList[i];
            file.isCached = IsWhole(file, start);
            if (!file.isCached)
            {
                Delete(file, "damaged");
                missing.Add(file);
            }
            patchEventListener?.OnCheckingProgressUpdate((i + 1f) / list.fileList.Length);
            if (Clock.Real - begin < FrameTime)
                continue;
            yield return null;
            begin = Clock.Real;
        }
        missing.Sort();
    }

    /// <summary>Creates missing files from the content that was installed with the game, so that they need not be downloaded.</summary>
    private static void CopyInstalled(List<BundleFile> missing)
    {
        byte[] start = new byte[Crc32.Span];
        try
        {
            Directory.CreateDirectory(BundleFolder);
            foreach ((string name, (string, string)[] files) in ContentBundle.Divide(Gantry.Folders.Assets))
            {
                if (missing.Find(file => file.name == name) is not { } wanted)
                    continue;
                ContentBundle.Write(GetFilePath(wanted), files);
                wanted.isCached = IsWhole(wanted, start);
                if (!wanted.isCached)
                    File.Delete(GetFilePath(wanted));
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // the files that are still missing are downloaded instead
            Debug.LogWarningFormat("[Bundle] {0}", e.Message);
        }
        missing.RemoveAll(static file => file.isCached);
    }

    private static bool IsWhole(BundleFile file, byte[] start)
    {
        string path = GetFilePath(file);
        if (!File.Exists(path))
            return false;
        try
        {
            using FileStream content = File.OpenRead(path);
            if (content.Length != file.length)
                return false;
            Crc32 checksum = new(Crc32.Span);
            checksum.Calculate(start, 0, content.ReadAtLeast(start, start.Length, throwOnEndOfStream: false));
            return checksum.GetValue() == file.crc;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogWarningFormat("[Bundle] {0} can't be read: {1}", file.name, e.Message);
            return false;
        }
    }

    private static void Delete(BundleFile file, string why)
    {
        string path = GetFilePath(file);
        if (!File.Exists(path))
            return;
        Debug.LogWarningFormat("[Bundle] {0} is deleted, because it is {1}", file.name, why);
        File.Delete(path);
    }
}
