using System.Globalization;
using System.IO;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using RuneClash.Net;

namespace RuneClash.HomeServer;

/// <summary>The content server. It tells clients which content is current and where to play, and delivers the content.</summary>
public sealed class ContentPages(ContentShelf shelf, HomeSettings settings)
{
    // Clients on all systems use this name in the addresses.
    private const string Platform = "_android";

    /// <summary>
    /// Version of the game to which this server belongs. Clients compare it with theirs, and tell the player to update the older side.
    /// </summary>
    private static readonly string Version = typeof(ContentPages).Assembly.GetName().Version!.ToString(3);

    public void Map(IEndpointRouteBuilder site)
    {
        RouteGroupBuilder pages = site.MapGroup($"/lumenk/{settings.buildTarget}");
        pages.MapGet($"/entry/v{{version}}{Platform}.json", (string version) => Results.Text(JsonFields.ToJson(Entry), "application/json"));
        pages.MapGet($"/manifest/v{{version}}{Platform}.json", SendManifest);
        pages.MapGet($"/package/r{{version}}{Platform}.bin", SendPackage);
        pages.MapGet("/android/bundle_{crc}", SendBundle);
    }

    private IResult SendManifest(HttpRequest request, string version)
    {
        byte[] manifest = BundleCrypto.GetBytes(JsonFields.ToJson(ManifestFor(request)));
        return Results.Bytes(new BundleCrypto(version).Encrypt(BundlePasswordEnum.Prefix2, manifest));
    }

    private IResult SendPackage(string version)
    {
        if (version != shelf.Package.bundleVersion)
            return Results.NotFound();
        byte[] package = BundleCrypto.Compress(BundleCrypto.GetBytes(JsonFields.ToJson(shelf.Package)));
        return Results.Bytes(new BundleCrypto(settings.bundlePassword).Encrypt(BundlePasswordEnum.Prefix3, package));
    }

    private IResult SendBundle(string crc) =>
        uint.TryParse(crc, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint number)
        && shelf.FindFile(number) is { } file
            ? Results.File(file, "application/octet-stream", enableRangeProcessing: true)
            : Results.NotFound();

    private AppEntry Entry =>
        new()
        {
            bundle = { version = shelf.Version },
            maintenance =
            {
                is_enable = settings.closed.Length > 0,
                // the game passes the text to string.Format, which turns double braces into single ones
                text_list = [new AppEntry.Text { lang = "en", text = settings.closed.Replace("{", "{{").Replace("}", "}}") }],
            },
        };

    /// <summary>
    /// What a client needs to know to play here. The address of the game server is the one under which the client found this server.
    /// </summary>
    private AppManifest ManifestFor(HttpRequest request) =>
        new()
        {
            version = { optional = Version },
            web_svr =
            {
                name = "home",
                url = $"{request.Scheme}://{request.Host}/api",
                version = Version,
                keepalive = true,
            },
            bundle = { target = settings.buildTarget, use_background = false },
            velmora = { use_log = settings.buildTarget == "dev", linkPage = AppManifest.VLGuideLink.Own },
            quality = AppManifest.Quality.Free,
            development = { is_show_latencyms = settings.buildTarget == "dev" },
            share_link = "runeclash://home",
        };
}
