using System.Collections;
using System.IO;
using System.Net.Http;
using System.Threading.Tasks;
using K.Utils;

namespace RuneClash.Net;

// Gets three documents from the server. The entry names the version of the current content, and says whether there is maintenance. The
// manifest contains addresses and settings. The list of all content files is left out if all content was installed with the game.
public static partial class BundleManager
{
    internal const string Platform = "android";

    private const string PackageFile = "package.bin";

    internal static readonly HttpClient Http = new(SealedLine.MakeHandler(TimeSpan.FromSeconds(30)))
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
    };

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    private static Task<Documents?>? ahead;

    /// <summary>Address of the content files. It can change, because a server that was started again may use another port.</summary>
    internal static string BundleAddress => $"{MainSystem.HomeServer?.ContentAddress}/{MainSystem.Manifest_.bundle.target}/{Platform}";

    /// <summary>Adds the time to the address, so that no cache returns an old copy.</summary>
    internal static string Fresh(string address) => $"{address}?t={K.Utils.Time.GetCurrentTimestampMilliseconds()}";

    /// <summary>Begins to fetch the documents when the program starts, before the title screen needs them.</summary>
    internal static void FetchAhead() => ahead = Task.Run(Fetch);

    /// <summary>Fetches all documents. <see cref="package"/> is null afterwards if that failed.</summary>
    private static IEnumerator FetchDocuments()
    {
        package = null;
        MainSystem.Entry = null;
        Task<Documents?> fetch = ahead is { IsCompleted: false } or { IsCompletedSuccessfully: true, Result: not null }
            ? ahead
            : Task.Run(Fetch);
        ahead = null;
        while (!fetch.IsCompleted)
            yield return null;
        if (!fetch.IsCompletedSuccessfully)
            Debug.LogErrorFormat("[Bundle] {0}", fetch.Exception?.GetBaseException().Message ?? "time-out");
        else if (fetch.Result is { } found)
        {
            MainSystem.Entry = found.Entry;
            MainSystem.Manifest_ = found.Manifest;
            package = found.Package;
        }
    }

    private static async Task<Documents?> Fetch()
    {
        if (!await MainSystem.FindHomeServer().ConfigureAwait(false) || MainSystem.HomeServer is not { } server)
            return null;
        string build = $"{server.ContentAddress}/{server.BuildTarget}";
        string name = $"v{SysInfo.Version}_{Platform}.json";
        AppEntry entry = Parse<AppEntry>(await Get($"{build}/entry/{name}").ConfigureAwait(false));
        byte[] sealedManifest = await Get($"{build}/manifest/{name}").ConfigureAwait(false);
        AppManifest manifest = Parse<AppManifest>(new BundleCrypto(SysInfo.Version).Decrypt(sealedManifest));
        if (entry.bundle.version.Length == 0)
            throw new InvalidDataException("The entry names no version of the content.");
        if (!IsEnabled)
            return new(
                entry,
                manifest,
                new BundlePackage { bundleVersion = entry.bundle.version, dataVersion = ContentVersion.Of(Gantry.Folders.Assets) }
            );

        byte[] list = await Get($"{server.ContentAddress}/{manifest.bundle.target}/package/r{entry.bundle.version}_{Platform}.bin")
            .ConfigureAwait(false);
        BundlePackage found =
            ReadPackage(list, server.BundlePassword) ?? throw new InvalidDataException("The list of files can't be read.");
        KeepPackage(list, found, server.BundlePassword);
        return new(entry, manifest, found);
    }

    private sealed record Documents(AppEntry Entry, AppManifest Manifest, BundlePackage Package);

    private static async Task<byte[]> Get(string address)
    {
        using System.Threading.CancellationTokenSource patience = new(Patience);
        return await Http.GetByteArrayAsync(Fresh(address), patience.Token).ConfigureAwait(false);
    }

    private static T Parse<T>(byte[]? document) =>
        (document == null ? default : JsonFields.FromJson<T>(BundleCrypto.GetString(document)))
        ?? throw new InvalidDataException($"{typeof(T).Name} can't be read.");

    private static BundlePackage? ReadPackage(byte[] list, string password) =>
        new BundleCrypto(password).Decrypt(list) is { } packed && BundleCrypto.Decompress(packed) is { } text
            ? BundlePackage.Parse(BundleCrypto.GetString(text))
            : null;

    /// <summary>Saves the new list of files. Deletes outdated files first, because they are found with the old list.</summary>
    private static void KeepPackage(byte[] list, BundlePackage found, string password)
    {
        Directory.CreateDirectory(BundleFolder);
        string file = Path.Combine(BundleFolder, PackageFile);
        if (File.Exists(file) && ReadPackage(File.ReadAllBytes(file), password) is { } former)
            DropOutdated(former, found);
        File.WriteAllBytes(file, list);
    }
}
