namespace RuneClash.Shared;

/// <summary>
/// Settings that the game loads from the content server, a part of the home server. The names of the fields are the keys in the document.
/// </summary>
public sealed class AppManifest
{
    public VersionInfo version = new();
    public WebServer web_svr = new();
    public Bundle bundle = new();
    public Velmora velmora = new();
    public Quality quality = new();
    public Content content = new();
    public Marketing marketing = new();
    public Development development = new();
    public SwipeGesture swipe_gesture = new();
    public int match_pingtimeout_ms = 7000;
    public int chat_pingtimeout_ms = 7000;
    public string share_link = "";
    public bool is_apple_svr;
    public string market_google = "";
    public string market_apple = "";

    public sealed class VersionInfo
    {
        public string require = "0.0.0";
        public string optional = "0.0.0";
    }

    public sealed class WebServer
    {
        public string name = "";
        public string url = "";

        /// <summary>Version of the game to which the server belongs. 0.0.0 if the server doesn't send it.</summary>
        public string version = "0.0.0";
        public bool keepalive;
        public bool disableretry;
    }

    public sealed class Bundle
    {
        public string target = "";
        public float download_timeout_s = 30;
        public bool skip_download_popup;
        public bool use_background = true;
        public int worker_count = 4;
    }

    /// <summary>Settings for the publisher's platform.</summary>
    public sealed class Velmora
    {
        public string zone = "dev";
        public bool use_log = true;
        public float channel_gamecenter_timeoutsec = 7;
        public int maintenanceLocation;
        public int guideid = -1;
        public bool enable_facebook;
        public bool enable_twitter;
        public bool enable_channelreward;
        public int webview_etc;
        public int webview_research;
        public VLGuideLink[]? linkPage;
        public string buylimiturl_ja = "";
    }

    /// <summary>Tells which page of the guide a button opens.</summary>
    public sealed class VLGuideLink
    {
        /// <summary>Links to the guide that comes with the game.</summary>
        public static VLGuideLink[] Own =>
            [
                new() { page = 1, linkId = "RANKS" },
                new() { page = 8, linkId = "HERALDS" },
                new() { page = 10, linkId = "CARDS" },
                new() { page = 11, linkId = "CHALLENGES" },
                new() { page = 12, linkId = "BOXES" },
                new() { page = 14, linkId = "WATCHING" },
                new() { page = 17, linkId = "BATTLES" },
            ];

        /// <summary>Number from <c>VelmoraGuidePages</c>, by which the button asks for its page.</summary>
        public int page;

        /// <summary>Name of the page in the guide.</summary>
        public string linkId = "";
    }

    /// <summary>What a device must have for each level of quality.</summary>
    public sealed class Quality
    {
        public Android[] android = [];
        public iOS[] ios = [];

        /// <summary>
        /// Allows the highest quality on every device. Its only rule is for type 0, the highest quality, and requires nothing.
        /// </summary>
        public static Quality Free => new() { android = [new()] };

        public sealed class Android
        {
            public int type;
            public int cpu_cnt;
            public int memory;
            public int graphic_memory;
            public int shader_level;
        }

        public sealed class iOS
        {
            public int type;
            public int[] device_list = [];
        }
    }

    public sealed class Content
    {
        public bool chat = true;
        public bool lumen_pass = true;
    }

    public sealed class Marketing
    {
        public int tutorial_completeid = 110;
    }

    public sealed class Development
    {
        public bool is_dev_svr;
        public bool is_show_latencyms;
        public bool is_unlockContents;
        public int findsvrmode;
        public int[] is_tuto_skip_hide = [];
    }

    public sealed class SwipeGesture
    {
        public float dpi = 300;
        public float time = 0.5f;
        public float threshold = 0.5f;
    }
}
