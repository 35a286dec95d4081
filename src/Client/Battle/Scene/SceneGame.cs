/*
 * Holds the references, state flags and life cycle of the battle scene. `HookCreated` publishes
 * the component as `Instance` and resets the flags of the last battle, and `HookDestroyed`
 * withdraws it and clears what is left of the match. The match itself belongs to
 * `MainSystem.GameMain`, which is set up before the scene, so the properties here ask it anew on
 * each read. Code such as `KestrelTrack` reaches the scene through `Instance` and must cope with
 * null.
 */
namespace RuneClash.Battle;

/// <summary>
/// The main component of the battle scene. It runs a battle from loading to the way back. The mode and the players are set before the scene
/// is loaded.
/// </summary>
public sealed partial class SceneGame : SceneBase
{
    private static SceneGame? instance;

    public SoundClip? gameEnd_bgm;
    /// <summary>
    /// `KestrelTrack` reads `InitDoneTimeLine` from it and takes the opening as begun when there is
    /// no UI.
    /// </summary>
    public InGameUI? inGameUI;
    public Transform? bottomCardMgr_DefaultParent;
    public Transform? bottomCardMgr_ReplayParent;
    public GameCardManager? bottomCardMgr;
    /// <summary>
    /// Don't keep a copy of this across `ShowTopHand`, which destroys its object and stores another
    /// manager when the battle is watched.
    /// </summary>
    public GameCardManager? topCardMgr;
    public List<ColorObjectsContainor?> runeclashColorObjectsContainor = [];
    public List<ColorObjectsContainor?> extraTimeColorObjectsContainor = [];
    public Table? topleftTable;
    public InGameTcpLatency? latency;
    public InGameObserve? observeUI;
    public Transform? mainCameraPivot;
    public SceneCamera? mainCamera;
    public Transform? gameObjectRoot;
    public KfxUnitTerrainEffectManager? terrainEffectMgr;
    public SceneObject? mapRootObj;
    public SceneObject? baseRootObj;
    public Transform? dropGrid;
    public SceneObject? useCostEffect;
    public Transform? BGObjectRoot;
    public Transform? MapObjectRoot;
    public Transform? introRoot;
    public MapFxPlayer? mapFxPlayer;
    public Transform? topViewTarget;
    public float topViewTime = 1;
    public KeyCurve? posDefaultCurve;
    public KeyCurve? rotDefaultCurve;
    public KeyCurve? posTopViewCurve;
    public KeyCurve? rotTopViewCurve;
    public SceneObject? emoticonBtn;
    public float HUD_RetouchPosMaxX = 1;
    public float HUD_RetouchPosY_Add;
    public float HUD_RetouchPosY_Multi = 1;
    public float HUD_RetouchPosY_Pow = 1;
    public InGameGuide? ingameGuide;
    public List<SceneObject?> uiRootList = [];

    private bool preloaded;
    /// <summary>
    /// Lets a repeated `HookDestroyed` return early, so that the match and the pool are cleared
    /// once for each creation.
    /// </summary>
    private bool bAlreadyDestroyed;

    /// <summary>
    /// In `LoadCompleted` neither `EnableTouchPoint` nor `IsPlayingGame` is true: the first needs
    /// `None`, the second `PlayGame`.
    /// </summary>
    public enum LoadingState
    {
        None = 0,
        LoadCompleted = 1,
        PlayGame = 2,
    }

    public enum PostionType
    {
        Dimension3 = 0,
        Dimension2 = 1,
    }

    /// <summary>null outside a battle.</summary>
    public static SceneGame? Instance => instance.OrNone();

    /// <summary>null outside the training of a card, even if an earlier training has left its trainer behind.</summary>
    public static ITrainer? Trainer
    {
        get => MainSystem.GameMain.IsPlayMode(enumPlayMode.CardTraining) ? field : null;
        set;
    }

    public LoadingState loadingState { get; private set; }

    public bool IsPlayingGame => loadingState == LoadingState.PlayGame;

    public SoundClip? GameEndBGM => gameEnd_bgm.OrNone();

    public GameMainForGantry GameMain_ => MainSystem.GameMain;

    /// <summary>True when the viewer is on the red side.</summary>
    public bool isReverseMap => GameMain_.UserManager_.BottomTeam == enumTeam.Red;

    public SceneCamera? mainUICamera => MainSystem.uiCamera?.cachedCamera;

    /// <summary>
    /// One of the three cases is enough. `gameRoom` is read only in a multiplayer match that isn't
    /// observed. A tutorial with the toggle at 1 keeps its intro, one with 0 skips it.
    /// </summary>
    public bool isSkipInGameIntro =>
        GameMain_.IsObserve
        || (GameMain_.IsMulti && User.gameRoom.isReconnect)
        || GameMain_ is { IsTutorial: true, TutorialConfig.UI_BATTLE_START_TOGGLE: 0 };

    public bool isSkipInGameResult => GameMain_ is { IsTutorial: true, TutorialConfig.UI_BATTLE_RESULT_TOGGLE: 0 };

    public override bool EnableFrameDrop => false;

    public override bool EnableTouchPoint => loadingState == LoadingState.None;

    public override bool IsUseBackKey => false;

    public override void PlayBgmWhenSceneStart() => PreLoadBGM();

    public void EmoticionBtnActive(bool active) => emoticonBtn.Show(active);

    public void UIRootActive(bool active)
    {
        foreach (SceneObject? root in uiRootList)
            root.Show(active);
    }

    /// <summary>Creates an empty object below <see cref="gameObjectRoot"/>.</summary>
    public Transform CreateGameObject(string name) => Engine.New(name, gameObjectRoot.OrNone()).Transform;

    /// <summary>
    /// Compares teams, not seats: for a viewer on the red side, Red gives the bottom manager. The
    /// result is null when neither manager exists with this team.
    /// </summary>
    public GameCardManager? GetGameCardMgr(enumTeam team)
    {
        if (bottomCardMgr.OrNone() is { } bottom && bottom.TEAM == team)
            return bottom;
        return topCardMgr.OrNone() is { } top && top.TEAM == team ? top : null;
    }

    protected override void HookCreated()
    {
        // All state is set before `base.HookCreated`, so code called from there already finds
        // `Instance` and no results of an earlier battle.
        loadingState = LoadingState.None;
        instance = this;
        preloaded = false;
        bAlreadyDestroyed = false;
        isEndShown = isTutorialSaved = isTutorialSeen = isTutorialSkip = false;
        tutorialEnd = TutorialEnd.Playing;
        gameOverResponse = null;
        IsOverruled = false;
        baseWebResult = null;
        base.HookCreated();
    }

    protected override void HookDestroyed()
    {
        base.HookDestroyed();
        if (bAlreadyDestroyed)
            return;
        bAlreadyDestroyed = true;
        // If another scene has been created meanwhile, `instance` is already that one. Clearing it
        // here would take `Instance` from the new battle and let the display sleep.
        if (instance == this)
        {
            instance = null;
            Display.StaysAwake = false;
        }
        // `OnClear` has usually done this already, but `Engine.Reset` destroys the scene without calling it.
        if (GameMain_.PlayMode_ != enumPlayMode.Max)
        {
            // Skipped when the mode is `Max`, because then the match has already been cleared.
            GameMain_.Clear(true, true);
            GameMain_.Release();
        }
        GameObjectPool.Clear(true);
    }
}
