using K.Utils;

namespace RuneClash.Net;

/// <summary>What the newest version means for this one.</summary>
public enum VersionCheckResultEnum
{
    None = 0,

    /// <summary>Too old to play.</summary>
    Require = 1,

    /// <summary>There is a newer one.</summary>
    Optional = 2,
}

/// <summary>What the manifest means for this version of the game.</summary>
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

    /// <summary>Players of the server's own version would see other battles.</summary>
    public static bool IsServerOlder(this AppManifest manifest) => SysInfo.GetVersionToInt(manifest.web_svr.version) < SysInfo.VersionToInt;

    /// <summary>Where newer versions are to be had.</summary>
    public static void OpenMarket(this AppManifest manifest)
    {
        if (manifest.market_google.Length > 0)
            Browser.Open(manifest.market_google);
    }

    /// <returns>The guide's page for a screen.</returns>
    public static AppManifest.VLGuideLink? FindLinkPage(this AppManifest.Velmora velmora, int page) =>
        Array.Find(velmora.linkPage ?? [], link => link.page == page);
}
