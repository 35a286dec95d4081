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

public sealed partial class AppManifest
{
    public VersionCheckResultEnum CheckVersion() => CheckVersion(SysInfo.VersionToInt);

    internal VersionCheckResultEnum CheckVersion(int own)
    {
        int require = SysInfo.GetVersionToInt(version.require);
        return own < require ? VersionCheckResultEnum.Require
            : own < int.Max(require, SysInfo.GetVersionToInt(version.optional)) ? VersionCheckResultEnum.Optional
            : VersionCheckResultEnum.None;
    }

    /// <summary>Players of the server's own version would see other battles.</summary>
    public bool IsServerOlder => SysInfo.GetVersionToInt(web_svr.version) < SysInfo.VersionToInt;

    /// <summary>Where newer versions are to be had.</summary>
    public void OpenMarket()
    {
        if (market_google.Length > 0)
            Browser.Open(market_google);
    }

    public sealed partial class Velmora
    {
        /// <returns>The guide's page for a screen.</returns>
        public VLGuideLink? FindLinkPage(int page) => Array.Find(linkPage ?? [], link => link.page == page);
    }
}
