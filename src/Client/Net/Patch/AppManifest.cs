/*
 * Holds the settings that BundleManager parses from the decrypted manifest and puts in
 * MainSystem.Manifest_, where the downloader reads them.
 */
namespace RuneClash.Net;

/// <summary>What the content server says of this version of the game. Field names are the document's keys.</summary>
public sealed class AppManifest
{
    public VersionInfo version = new();
    public WebServer web_svr = new();
    public Bundle bundle = new();
    public Content content = new();
    public Development development = new();
    public int match_pingtimeout_ms = 7000;
    public int chat_pingtimeout_ms = 7000;

    public sealed class VersionInfo
    {
        public string require = "0.0.0";
        /// <summary>
        /// Has no effect below the required version, because CheckVersion compares with the larger
        /// of both.
        /// </summary>
        public string optional = "0.0.0";
    }

    public sealed class WebServer
    {
        public string name = "";
        public string url = "";
        public bool keepalive;
        public bool disableretry;
    }

    public sealed class Bundle
    {
        public string target = "";
        /// <summary>
        /// Limits each pause without data, not the whole download. Zero or less means 30.
        /// </summary>
        public int download_timeout_s = 30;
        /// <summary>
        /// Matters only for a new login: the question then waits until the player needs the
        /// content.
        /// </summary>
        public bool skip_download_popup;
        public bool use_background = true;
        public int worker_count = 4;
    }

    public sealed class Content
    {
        public bool chat = true;
        public bool lumen_pass = true;
    }

    public sealed class Development
    {
        public bool is_dev_svr;
        public bool is_show_latencyms;
        public bool is_unlockContents;
    }
}
