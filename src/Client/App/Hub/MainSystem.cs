using System.Collections;
using K.HTTP;
using Orvick;
using Quillet;

namespace RuneClash.App;

/// <summary>
/// The hub of the client. This object lives from the start of the game to its end and holds the services that all parts use. Most accessors
/// are static. Those for objects of its scene return null before <see cref="wasCreated"/> is true.
/// </summary>
public sealed partial class MainSystem : Component
{
    private static MainSystem? instance;

    // set by the layout of the main scene
    public UICamera? uiCamera_;
    public GUIMgr? uiMgr;
    public Panel? systemPanel;
    public SceneObject? loadingIndicator;
    public SceneObject? loadingIndicatorIcon;
    public FpsCounter? fpsCounter;

    private Client? httpClient;
    private PingTester? pingTester;

    /// <summary>Null before this object is created and after it is destroyed.</summary>
    public static MainSystem? Instance => instance.OrNone();

    public static bool wasCreated => instance.IsAlive();

    /// <summary>The player's data, never null. Replaced when another player signs in.</summary>
    public static UserData userData { get; private set; } = new();

    /// <summary>Key of the session, which encrypts the bodies of messages. Null if there is no session.</summary>
    public static byte[]? EncryptionPassword { get; set; }

    /// <summary>Settings from the server. Null until the server has sent them.</summary>
    public static Config? configByServer { get; set; }

    /// <summary>The only battle object of the client. Each battle initialises it again.</summary>
    public static GameMainForGantry GameMain { get; } = new();

    /// <summary>Mode of the next battle. Set by the code that prepares the battle.</summary>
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

    /// <summary>Never null while the main scene exists.</summary>
    public static PingTester PingTester_ => Instance?.pingTester!;

    /// <summary>Never null while the main scene exists.</summary>
    public static GUIMgr GUIMgr => Instance?.uiMgr!;

    public static Client? HttpClient => Instance?.httpClient.OrNone();

    /// <summary>
    /// Settings for this version of the game from the content server, a part of the home server. Default settings until it has answered.
    /// </summary>
    public static AppManifest Manifest_ { get; internal set; } =
        new()
        {
            velmora = { use_log = NativePlugin.instance.CheckBuildTargetIsDevelop(), linkPage = AppManifest.VLGuideLink.Own },
            quality = AppManifest.Quality.Free,
        };

    /// <summary>Null until the content server has answered.</summary>
    public static AppEntry? Entry { get; internal set; }

    /// <summary>Settings from the content of the game. Null until <see cref="Initialize_GameConfigAsset"/> has loaded them.</summary>
    public static GameConfigAsset? ConfigAsset { get; private set; }

    /// <summary>All colours are zero if <see cref="ConfigAsset"/> is null.</summary>
    public static GameConfigAsset.Colors ConfigColor => ConfigAsset?.Colors_ ?? default;

    public static GameConfigAsset.Tcp ConfigTcp => ConfigAsset?.tcp_ ?? new();

    /// <summary>The interface camera of the main scene. If only a demo is shown, the first interface camera there.</summary>
    public static UICamera? uiCamera => Instance?.uiCamera_.OrNone() ?? (UICamera.list.Count > 0 ? UICamera.list[0] : null);

    /// <summary>The player's user id. Before the login, his id in the current battle.</summary>
    public static long userId => userData.userId >= 1 ? userData.userId : GameMain.MainUserId;

    public static string sId => userData.sid;

    public static void SetGameMode(enumGameMode mode) => gameMode = mode;

    /// <summary>Runs at the start instead of the change to the logo scene.</summary>
    public static Action? Begin { get; set; }

    public static void Initialize_GameConfigAsset() =>
        ConfigAsset = K.ResourceManager.Load<GameConfigAsset>("game/GameConfiguration.asset") ?? ConfigAsset;

    public static string GetDisplayAppVersion() => K.Utils.SysInfo.Version;

    /// <summary>Loads what the start needs. Runs on another thread while the main thread opens the window.</summary>
    /// <param name="first">The scene that follows the main scene.</param>
    internal static void ReadAhead(SceneEnum first)
    {
        Initialize_LogicMain();
        StringTable.InitializeFirst();
        Assets.Load<Blueprint>(SceneEnum.Main.Scene);
        // the loading screen of the battle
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
