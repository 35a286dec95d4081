using System.Collections;
using K.HTTP;
using Orvick;
using Quillet;

namespace RuneClash.App;

/// <summary>
/// The hub: the one object that lives from start to quit, where the client's long-lived services meet. Its accessors are all static;
/// those of things that stand in its scene answer none before <see cref="wasCreated"/>.
/// </summary>
public sealed partial class MainSystem : Component
{
    private static MainSystem? instance;

    // what stands in the hub's scene
    public UICamera? uiCamera_;
    public GUIMgr? uiMgr;
    public Panel? systemPanel;
    public SceneObject? loadingIndicator;
    public SceneObject? loadingIndicatorIcon;
    public FpsCounter? fpsCounter;

    private Client? httpClient;
    private PingTester? pingTester;

    /// <summary>None before the start and after the end.</summary>
    public static MainSystem? Instance => instance.OrNone();

    public static bool wasCreated => instance.IsAlive();

    /// <summary>The player; there as soon as the hub is. Whoever signs in after somebody else is a new one.</summary>
    public static UserData userData { get; private set; } = new();

    /// <summary>Key of the session: bodies of messages are enciphered with it.</summary>
    public static byte[]? EncryptionPassword { get; set; }

    /// <summary>None before the first one arrives.</summary>
    public static Config? configByServer { get; set; }

    /// <summary>The one match of the whole run: each battle sets it up anew.</summary>
    public static GameMainForGantry GameMain { get; } = new();

    /// <summary>Of the next battle: whoever prepares it sets it.</summary>
    public static enumGameMode gameMode { get; private set; }

    /// <summary>Starts battles against an AI player.</summary>
    public static TrainingAI trainingAI { get; } = new();

    public static AtlasManager AtlasManager { get; } = new();

    public static TextureManager TextureManager { get; } = new();

    public static MaterialManager MaterialManager_ { get; } = new();

    public static VelmoraSDK.LogManager LogManager { get; } = new();

    public static HrMasteryManager HrMasteryManager_ { get; } = new();

    public static ShopRankupPromotionView PromotionViewShop { get; } = new();

    public static NetworkClientForGame NetClientForGame_ { get; } = new();

    public static NetworkClientForObserve NetClientForObserve_ { get; } = new();

    public static NetworkClientForMatch NetClientForMatch_ { get; } = new();

    public static RankPointRewardManager RankPointRewardManager_ { get; } = new();

    /// <summary>There as long as the hub is.</summary>
    public static PingTester PingTester_ => Instance?.pingTester!;

    /// <summary>There as long as the hub is.</summary>
    public static GUIMgr GUIMgr => Instance?.uiMgr!;

    public static Client? HttpClient => Instance?.httpClient.OrNone();

    /// <summary>What the content server says of this version.</summary>
    public static AppManifest Manifest_ { get; internal set; } =
        new()
        {
            velmora = { use_log = NativePlugin.instance.CheckBuildTargetIsDevelop(), linkPage = AppManifest.VLGuideLink.Own },
            quality = AppManifest.Quality.Free,
        };

    /// <summary>None before the content server has answered.</summary>
    public static AppEntry? Entry { get; internal set; }

    /// <summary>None while the content lacks it.</summary>
    public static GameConfigAsset? ConfigAsset { get; private set; }

    /// <summary>All zero without the asset.</summary>
    public static GameConfigAsset.Colors ConfigColor => ConfigAsset?.Colors_ ?? default;

    public static GameConfigAsset.Tcp ConfigTcp => ConfigAsset?.tcp_ ?? new();

    /// <summary>Of the hub, or of whatever interface stands alone.</summary>
    public static UICamera? uiCamera => Instance?.uiCamera_.OrNone() ?? (UICamera.list.Count > 0 ? UICamera.list[0] : null);

    /// <summary>Before the login the one whose match it is.</summary>
    public static long userId => userData.userId >= 1 ? userData.userId : GameMain.MainUserId;

    public static string sId => userData.sid;

    public static void SetGameMode(enumGameMode mode) => gameMode = mode;

    /// <summary>What the game begins with in place of its logo.</summary>
    public static Action? Begin { get; set; }

    public static void Initialize_GameConfigAsset() =>
        ConfigAsset = K.ResourceManager.Load<GameConfigAsset>("game/GameConfiguration.asset") ?? ConfigAsset;

    public static string GetDisplayAppVersion() => K.Utils.SysInfo.Version;

    /// <summary>Reads what the start needs, on a thread of its own while nobody else uses the engine.</summary>
    /// <param name="first">Comes after the hub's scene.</param>
    internal static void ReadAhead(SceneEnum first)
    {
        Initialize_LogicMain();
        StringTable.InitializeFirst();
        Assets.Load<Blueprint>(SceneEnum.Main.Scene);
        // covers the screen while the battle makes ready
        if (SceneEnum.IsGameScene(first))
            K.ResourceManager.Load<Blueprint>(LoadingPath);
        Assets.Load<Blueprint>(first.Scene);
    }

    protected override void HookCreated()
    {
        instance = this;
        QuilletSDK.Init();
        CurScene = null;
        SceneChanging = false;
        frameDropFlag = enumFrameDropFlag.Enabled;
        AtlasManager.Clear();
        uiMgr?.RootPanel = Obj.Get<UiRoot>();
        GameCameraSetting.Init(uiCamera_?.cachedCamera);
        VelmoraSDK.CrashReport.Initialize();
        LocalPush.OnApplicationStarted();
        if (LogicMain.ResourceLoader == null)
            Initialize_LogicMain();
        if (StringTable.StringTable_ == null)
            StringTable.InitializeFirst();
        Initialize_GameConfigAsset();
        userData.SetupUser();
        InitDeviceScreen();
        Display.Resized += FollowWindow;
        Display.Returned += TakeLink;
        if (UserData.Option_Quality_Exist)
        {
            SetQuality((enumQuality)UserData.Option_Quality);
            SetFrameRate((enumQuality)UserData.Option_FrameRate);
        }
        httpClient = Obj.Add<Client>();
        Engine.New("tcp", Transform).Add<K.Network.TcpClients>();
        pingTester = Obj.Add<PingTester>();
        BindConditions();
    }

    protected override IEnumerator? HookFirstRun()
    {
        AudioManager.Install();
        Engine.Keep(Obj);
        if (Begin is { } begin)
            begin();
        else
            ChangeScene(SceneEnum.Logo, LoadingUI.None);
        ShowFps(true);
        return null;
    }

    protected override void HookDestroyed()
    {
        Display.Resized -= FollowWindow;
        Display.Returned -= TakeLink;
        if (instance != this)
            return;
        instance = null;
        CurScene = null;
        SceneChanging = false;
    }
}
