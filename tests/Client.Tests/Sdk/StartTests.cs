using System.Diagnostics;
using System.IO;
using System.Threading;
using Gantry;
using K.HTTP;
using K.Logic;
using Orvick;
using RuneClash.Net;
using RuneClash.Sdk;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>Starts the whole game with its platform.</summary>
public sealed class StartTests : ScreenTest, IDisposable
{
    private readonly HomeRun home = new();
    private readonly List<LogEntry> written = [];
    private readonly Listener listener;

    public StartTests()
    {
        listener = new Listener(home.Platform);
        ClassLoader.Outside = listener;
        MainSystem.HomeServer = new HomeServerLink(HomeRun.MakeServerFolder());
        Log.Written += Keep;
    }

    void IDisposable.Dispose()
    {
        Log.Written -= Keep;
        HomePages.HasReader = null;
        MainSystem.HomeServer?.Dispose();
        MainSystem.HomeServer = null;
        home.Dispose();
        Dispose();
    }

    /// <summary>
    /// Players may send their logs and reports to others to ask for help. So these must contain nothing that opens the player's account.
    /// </summary>
    [Fact]
    public void Logs_and_reports_contain_nothing_that_opens_the_account()
    {
        listener.IsTalkative = true;
        Start();
        Assert.Equal(VelmoraSDK.IAP.Result.Success, Buy(static () => { }));
        MainSystem.Instance!.RunRoutine(Fail());
        Steps(3);
        home.Platform.GameLog.Finish();

        string[] texts =
        [
            .. written.Select(static entry => $"{entry.Message}\n{entry.Stack}"),
            .. Directory.GetFiles(Folders.Data, "*.txt", SearchOption.AllDirectories).Select(File.ReadAllText),
            File.ReadAllText(HomeLog.FileName),
        ];
        Assert.Contains(texts, static text => text.Contains("[IAPCallback] SetPurchaseCallback"));
        Assert.Contains(texts, static text => text.StartsWith("{\"time\"", StringComparison.Ordinal));
        byte[] key = MainSystem.EncryptionPassword!;
        (string Name, string Value)[] secrets =
        [
            ("session", MainSystem.userData.sid!),
            ("key", Convert.ToBase64String(key)),
            ("key", Convert.ToHexString(key)),
            ("player", home.Platform.State.PlayerId),
            ("device", home.Platform.State.DeviceKey),
        ];
        Assert.Empty(
            from secret in secrets
            from text in texts
            where text.Contains(secret.Value, StringComparison.OrdinalIgnoreCase)
            select $"{secret.Name}: {text}"
        );

        static System.Collections.IEnumerator Fail()
        {
            yield return null;
            throw new InvalidOperationException("the lamp broke");
        }
    }

    /// <summary>The player minimizes the game after the connection was lost, and then returns.</summary>
    [Fact]
    public void An_interrupted_purchase_is_completed_when_the_player_returns()
    {
        Start();
        int gems = MainSystem.userData.gem;
        string server = MainSystem.Manifest_.web_svr.url;
        Assert.Equal(VelmoraSDK.IAP.Result.Fail_Verify, Buy(() => MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/"));
        MainSystem.Manifest_.web_svr.url = server;
        Assert.Equal(gems, MainSystem.userData.gem);

        // Notices are shown one at a time. The question for a new player's name would stay open, and the notice that completes purchases
        // would never begin.
        NoticeManager.Instance.RemoveAll();
        Feed.Pause(true);
        Steps(2);
        Feed.Pause(false);
        Until(() => home.Platform.State.Purchases.Count == 0);
        Assert.Equal(gems + 100, MainSystem.userData.gem);
        // the purchase is shown to the player
        Until(static () => Engine.FindAll<Trellis.UILabel>().Exists(static label => label.text == "From an earlier purchase"));
    }

    [Fact]
    public void The_platform_is_called_in_the_right_order_and_takes_hardly_any_time()
    {
        Start();

        string[] wanted =
        [
            "vlg_configuration_setLanguage",
            "initialize",
            "vlg_configuration_setGameCode",
            "vlg_configuration_setZone",
            "vlg_configuration_setUseLog",
            "vlg_configuration_setUseFixedPlayerId",
            "vlg_session_createSession",
            "vlg_session_setChannelSignIn",
            "vlg_terms_of_service_setTermsOfServiceListener",
            "vlg_session_getPlayerId",
            "setUserKey",
            "vlg_iap_createIAP",
            "vlg_appEvents_setRewardDelegate",
            "vlg_appEvents_setDeepLinkDelegate",
            "vlg_uiview_show",
            "vlg_iap_skuList",
            "vlg_session_signIn",
            "vlg_push_getAllowPushNotification",
            "vlg_profile_setCharacterID",
            "vlg_uiview_show",
            "GetOpenUrl",
        ];
        Assert.Equal(wanted, listener.Calls.Where(wanted.Contains));
        // Players must not notice the time that all calls take together. It is usually far below this limit, but a busy machine needs
        // longer.
        Assert.InRange(listener.Time.ElapsedMilliseconds, 0, 200);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_player_whose_account_file_is_held_reads_that_his_progress_will_be_lost()
    {
        home.Platform.Save();
        string file = Path.Combine(Folders.Data, "platform.json");
        File.Delete(file + ".old");
        using (new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            ClassLoader.Outside = new HomePlatform();
            MainSystem.Begin = null;
            MainSystem.ReadAhead(SceneEnum.Logo);
            MainSystem.LoadMain();
            Until(static () => Engine.FindAll<Trellis.UILabel>().Exists(static label => label.text == StringTable.Get("ACCOUNT_NOT_KEPT")));
        }
        // Read the file again. Until then the platform can't save it, not even in later tests.
        home.Restart();
        _ = home.Platform.State;
        Assert.False(HomePlatform.IsAccountClosed);
    }

    /// <summary>For example because the disk is full. Here a folder has the name of the new file instead.</summary>
    [Fact]
    public void A_new_player_whose_account_cannot_be_saved_reads_that_his_progress_will_be_lost()
    {
        home.Platform.Finish();
        string file = Path.Combine(Folders.Data, "platform.json");
        File.Delete(file);
        File.Delete(file + ".old");
        DirectoryInfo inTheWay = Directory.CreateDirectory(file + ".new");
        HomePlatform platform = new();
        ClassLoader.Outside = platform;
        _ = platform.State;
        platform.Finish();
        MainSystem.Begin = null;
        MainSystem.ReadAhead(SceneEnum.Logo);
        MainSystem.LoadMain();
        Until(static () => Engine.FindAll<Trellis.UILabel>().Exists(static label => label.text == StringTable.Get("ACCOUNT_NOT_KEPT")));

        // after all attempts have failed, there is room again before the game ends
        platform.Finish();
        inTheWay.Delete();
        platform.Finish();
        Assert.True(File.Exists(file));
    }

    [Fact]
    public void The_account_is_kept_if_the_data_folder_is_deleted_during_the_game()
    {
        string player = home.Platform.State.PlayerId;
        home.Platform.Finish();
        Directory.Delete(Folders.Data, true);
        home.Platform.Finish();
        Assert.Equal(player, new HomePlatform().State.PlayerId);
    }

    /// <param name="atStore">Called when the store asks whether to buy.</param>
    private VelmoraSDK.IAP.Result Buy(Action atStore)
    {
        HomePages.HasReader = true;
        home.Platform.State.BuyLimitLevel = 0;
        VelmoraSDK.IAP.Result? end = null;
        ShopPackageList product = ShopManager.Instance.GetShopPackageListByItemID("gems_100")!;
        VelmoraSDK.Instance.IAP_.StartPurchase(product.itemID, product.id, false, result => end = result);
        Until(IsAsked);
        Steps(12);
        atStore();
        Tap("popup_okcancel/ok");
        Steps(12);
        Until(() => end != null || IsAsked());
        Steps(12);
        if (end == null)
            Tap("popup_okcancel/cancel");
        Until(() => end != null);
        return end!.Value;

        static bool IsAsked() =>
            MainSystem.GUIMgr.GetLastWindow()?.m_PrefabPath.EndsWith("popup_okcancel", StringComparison.Ordinal) == true;
    }

    private void Keep(LogEntry entry)
    {
        lock (written)
            written.Add(entry);
    }

    /// <summary>Starts the game as on a new computer and goes to the lobby.</summary>
    private static void Start()
    {
        MainSystem.Begin = null;
        StringTable.Language_ = StringTable.enumLanguage.none;
        MainSystem.ReadAhead(SceneEnum.Logo);
        MainSystem.LoadMain();
        Until(() => MainSystem.SceneBase_ is SceneTitle { IsReady: true });
        Steps(12);
        // Enter starts the game. Alt+Enter must not, because it belongs to the desktop.
        foreach (bool isChord in (ReadOnlySpan<bool>)[true, false])
        {
            if (isChord)
                Feed.KeyDown(Key.LeftAlt);
            Feed.KeyDown(Key.Return);
            Steps(1);
            Assert.Equal(!isChord, MainSystem.userData.TutorialClearDic.Count > 0);
            Feed.KeyUp(Key.Return);
            Feed.KeyUp(Key.LeftAlt);
            Steps(1);
        }
        Until(() => MainSystem.IsLobby && !MainSystem.SceneChanging);
    }

    private static void Until(Func<bool> isSo)
    {
        for (int i = 0; i < 6000 && !isSo(); i++)
        {
            Steps(1);
            Thread.Sleep(5);
        }
        Assert.True(isSo(), string.Join('\n', Log.Recent.TakeLast(12)));
    }

    /// <summary>Records all calls to the platform.</summary>
    private sealed class Listener(IOutside own) : IOutside
    {
        public List<string> Calls { get; } = [];

        public Stopwatch Time { get; } = new();

        /// <summary>Whether to log everything, whatever the game has set.</summary>
        public bool IsTalkative { get; set; }

        public IOutsideObject? Open(string className) => own.Open(className) is { } found ? new Heard(this, found) : null;

        private sealed class Heard(Listener listener, IOutsideObject own) : IOutsideObject
        {
            public IOutsideObject New() => new Heard(listener, own.New());

            public object? Field(string name) => own.Field(name);

            public object? Call(string method, params object?[] arguments)
            {
                lock (listener.Calls)
                    listener.Calls.Add(method);
                listener.Time.Start();
                try
                {
                    return own.Call(method, listener.IsTalkative && method == "vlg_configuration_setUseLog" ? [true] : arguments);
                }
                finally
                {
                    listener.Time.Stop();
                }
            }
        }
    }
}
