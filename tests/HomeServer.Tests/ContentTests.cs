/*
 * Checks the game's content from packing to download. The first test walks the chain that a client
 * follows over HTTP: the entry gives the version of the package list, the manifest gives the build
 * target, and the list gives the checksums under which the bundles are fetched. The second test
 * needs no running server: it builds shelves from a folder and compares their packages before and
 * after a change.
 */
using System.IO;
using System.Net.Http;
using System.Threading.Tasks;
using K.Logic;
using RuneClash.Net;

namespace RuneClash.HomeServer.Tests;

/// <summary>Tests the bundles with the game's content, which clients download if they were installed without it.</summary>
public sealed class ContentTests : ServerTest
{
    /// <summary>
    /// Stands in the addresses of the entry and the manifest and is also the password of the
    /// manifest, so the two uses must agree.
    /// </summary>
    private const string Version = "1.2.3";

    [Fact]
    public async Task The_content_can_be_downloaded_and_its_checksums_are_right()
    {
        await Server.Start();
        using HttpClient client = new() { BaseAddress = new Uri(Server.Address) };
        HomeSettings settings = HomeSettings.Load(Folder);
        string root = $"/lumenk/{settings.buildTarget}";

        AppEntry entry = JsonFields.FromJson<AppEntry>(await client.GetStringAsync($"{root}/entry/v{Version}_android.json?t=1"))!;
        byte[] sealedManifest = await client.GetByteArrayAsync($"{root}/manifest/v{Version}_android.json");
        AppManifest manifest = JsonFields.FromJson<AppManifest>(
            BundleCrypto.GetString(new BundleCrypto(Version).Decrypt(sealedManifest)!)
        )!;
        // With the password of another version, decryption gives null instead of unreadable bytes.
        Assert.Null(new BundleCrypto("1.2.4").Decrypt(sealedManifest));
        byte[] list = await client.GetByteArrayAsync($"/lumenk/{manifest.bundle.target}/package/r{entry.bundle.version}_android.bin");
        // The list uses the password from the settings, not the version, and is compressed before
        // encryption. So it has to be decrypted first and decompressed second.
        BundlePackage package = BundlePackage.Parse(
            BundleCrypto.GetString(BundleCrypto.Decompress(new BundleCrypto(settings.bundlePassword).Decrypt(list)!)!)
        )!;

        Assert.StartsWith(Server.Address, manifest.web_svr.url, StringComparison.Ordinal);
        Assert.Contains("assetbundlemanifest.json", await Fetch(package.GetFile(package.packageName)!));
        Assert.Contains("logics/table/card.csv", await Fetch(package.GetFile("assets/bundles/logics/table.bin")!));
        // A name that climbs out of the bundle folder must be answered with 404.
        Assert.Equal(System.Net.HttpStatusCode.NotFound, (await client.GetAsync($"{root}/android/bundle_../home-server.json")).StatusCode);

        async Task<string[]> Fetch(BundleFile file)
        {
            // The address holds the checksum as eight hexadecimal digits with leading zeros, so
            // 255 becomes 000000ff.
            byte[] bytes = await client.GetByteArrayAsync($"/lumenk/{manifest.bundle.target}/android/bundle_{file.crc:x8}");
            Crc32 sum = new(Crc32.Span);
            sum.Calculate(bytes, 0, bytes.Length);
            Assert.Equal((file.length, file.crc), (bytes.Length, sum.GetValue()));
            // Replacing the slashes keeps the file directly in the test folder, so no subfolders
            // have to be created.
            string path = Path.Combine(Folder, file.name.Replace('/', '-'));
            await File.WriteAllBytesAsync(path, bytes);
            using ContentBundle bundle = ContentBundle.Open(path);
            Assert.All(bundle.Names, name => Assert.NotNull(bundle.Read(name)));
            return [.. bundle.Names];
        }
    }

    /// <summary>
    /// The checksum of a bundle covers only its beginning. So a bundle begins with a hash of all its files, which shows each change.
    /// </summary>
    [Fact]
    public void A_change_deep_in_a_file_makes_another_bundle_and_leaves_the_others()
    {
        string content = Path.Combine(Folder, "packed");
        string shelf = Path.Combine(Folder, "shelf");
        byte[] picture = new byte[50_000];
        foreach (string place in (string[])["ui/a.png", "ui/b.png", "sound/a.qoa"])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(content, place))!);
            File.WriteAllBytes(Path.Combine(content, place), picture);
        }
        File.WriteAllText(Path.Combine(content, ".ledger"), "");
        BundlePackage before = new ContentShelf(content, shelf).Package;
        // A second shelf over unchanged content must arrive at the same version.
        Assert.Equal(before.bundleVersion, new ContentShelf(content, shelf).Package.bundleVersion);

        // Changes only the last of 50,000 bytes, far behind the beginning that the checksum
        // covers.
        picture[^1] = 1;
        File.WriteAllBytes(Path.Combine(content, "ui/b.png"), picture);
        // The writes follow each other within moments, so the time is moved on explicitly to make
        // the ledger clearly newer.
        File.SetLastWriteTimeUtc(Path.Combine(content, ".ledger"), DateTime.UtcNow.AddMinutes(1));
        ContentShelf changed = new(content, shelf);

        Assert.NotEqual(before.bundleVersion, changed.Package.bundleVersion);
        Assert.NotEqual(before.GetFile("assets/bundles/ui.bin")!.crc, changed.Package.GetFile("assets/bundles/ui.bin")!.crc);
        Assert.Equal(before.GetFile("assets/bundles/sound.bin")!.crc, changed.Package.GetFile("assets/bundles/sound.bin")!.crc);
        Assert.All(changed.Package.fileList, file => Assert.NotNull(changed.FindFile(file.crc)));
        // The replaced bundle can no longer be found under its old checksum.
        Assert.Null(changed.FindFile(before.GetFile("assets/bundles/ui.bin")!.crc));
    }
}
