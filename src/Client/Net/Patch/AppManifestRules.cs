using K.Utils;

namespace RuneClash.Net;

/// <summary>Result of comparing this version of the game with those in the manifest.</summary>
public enum VersionCheckResultEnum
{
    None = 0,

    /// <summary>This version is too old to play.</summary>
    Require = 1,

    /// <summary>There is a newer version, but this one can still be used.</summary>
    Optional = 2,
}

/// <summary>Evaluates <see cref="AppManifest"/>, the document with the addresses and settings for this version of the game.</summary>
public static class AppManifestRules
{
    public static VersionCheckResultEnum CheckVersion(this AppManifest manifest) => manifest.CheckVersion(SysInfo.VersionToInt);

    internal static VersionCheckResultEnum CheckVersion(this AppManifest manifest, int own)
    {
        int require = SysInfo.GetVersionToInt(manifest.version.require);
        return own < require ? VersionCheckResultEnum.Require
            : own < int.Max(require, SysInfo.GetVersionToInt(manifest.version.optional)) ? VersionCheckResultEnum.Optional
            : VersionCheckResultEnum.None;
    }

    /// <summary>Whether the server belongs to an older version of the game.</summary>
    public static bool IsServerOlder(this AppManifest manifest) => SysInfo.GetVersionToInt(manifest.web_svr.version) < SysInfo.VersionToInt;

    /// <summary>
    /// Whether the server belongs to another version of the game. Battles may then run differently there than on this client.
    /// </summary>
    public static bool IsServerDifferent(this AppManifest manifest) =>
        SysInfo.GetVersionToInt(manifest.web_svr.version) != SysInfo.VersionToInt;

    /// <summary>Opens the page on which newer versions are offered, if the manifest names one.</summary>
    public static void OpenMarket(this AppManifest manifest)
    {
        if (manifest.market_google.Length > 0)
            Browser.Open(manifest.market_google);
    }

    /// <returns>The link to that page of the guide (see <c>VelmoraGuidePages</c>). Null if there is none.</returns>
    public static AppManifest.VLGuideLink? FindLinkPage(this AppManifest.Velmora velmora, int page) =>
        Array.Find(velmora.linkPage ?? [], link => link.page == page);
}
