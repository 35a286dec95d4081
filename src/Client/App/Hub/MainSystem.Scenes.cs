using System.Collections;
using RuneClash.Lobby;

namespace RuneClash.App;

// Changes from one scene to the next.
public sealed partial class MainSystem
{
    /// <summary>Share of the loading bar for loading the scene.</summary>
    public const float SceneLoadingValue = 0.4f;

    /// <summary>Share of the loading bar for the preparation of the battle.</summary>
    public const float PreLoadingValue = 0.6f;

    private readonly Stack<SceneEnum> stackScene = new();
    private SceneBase? sceneBase_;
    private Routine? delayedUnloadUnusedAsset;
    private bool wantsRestart;

    /// <summary>The current scene. During a change, this is already the new scene.</summary>
    public static SceneEnum? CurScene { get; private set; }

    /// <summary>Root component of the current scene. Null from the end of one scene until the next one starts.</summary>
    public static SceneBase? SceneBase_ => Instance?.sceneBase_.OrNone();

    public static bool IsGame => SceneBase_ is SceneGame;

    /// <summary>False as soon as the player is leaving the lobby.</summary>
    public static bool IsLobby => SceneBase_ is SceneLobby && SceneEnum.IsLobbyScene(CurScene);

    /// <summary>The next lobby opens without its main window.</summary>
    public static bool MainUINotLoad { get; set; }

    public static bool SceneChanging { get; private set; }

    /// <summary>Loading screen of the running change of scenes, or of the last one.</summary>
    public static LoadingUI loadingUiType { get; private set; } = LoadingUI.None;

    /// <summary>Loads the main scene if it is not there yet.</summary>
    public static void LoadMain()
    {
        if (!wasCreated && Engine.Scenes.Find(SceneEnum.Main.Name) == null)
            Engine.Scenes.Load(SceneEnum.Main.Scene);
    }

    /// <summary>Called by the root component of each scene when it starts.</summary>
    public static void OnActiveScene(SceneBase root)
    {
        if (Instance is not { } hub)
            return;
        CurScene ??= SceneEnum.FindSceneEnum(Engine.Scenes.Active);
        hub.sceneBase_ = root;
        EnableBloom(IsLobby);
        if (!root.EnableFrameDrop)
            RevertFrameRate();
    }

    /// <summary>
    /// Changes to another scene. Does nothing if <paramref name="next"/> is the current one. A call during another change only closes the
    /// windows.
    /// </summary>
    /// <param name="preloadPathList">Layouts to load before the new scene.</param>
    /// <param name="onProcessEnd">Runs when the new scene is loaded and has faded in.</param>
    public static void ChangeScene(SceneEnum next, LoadingUI type, string[]? preloadPathList = null, Action? onProcessEnd = null)
    {
        if (next == CurScene || Instance is not { } hub)
            return;
        Debug.LogFormatAndBreadCrumb("[MainSystem] [ChangeScene] next: {0}, type: {1}", next.Name, type);
        SetShowTopbar(false);
        if (Engine.Scenes.Active?.Name == next.Name)
            return;
        hub.CloseWindowsOfScene();
        ResetDelayedUnloadUnusedAssetsCoroutine();
        if (!SceneChanging)
            hub.RunRoutine(hub.ChangeSceneRoutine(next, type, preloadPathList ?? [], onProcessEnd));
    }

    /// <summary>Unloads the current scene and doesn't load another one. Does nothing while scenes change.</summary>
    public static void UnLoadScene(Action? callBack = null)
    {
        if (SceneChanging || Instance is not { } hub)
            return;
        ClearPictures();
        hub.CloseWindowsOfScene();
        hub.RunRoutine(hub.UnLoadSceneRoutine(callBack));
    }

    /// <summary>
    /// Resets the client and goes back to the logo scene. If scenes are already changing, the logo scene comes after the new scene, or
    /// instead of it.
    /// </summary>
    public static void Restart()
    {
        if (Instance is not { } hub)
            return;
        AudioManager.StopBGM(true);
        HttpClient?.Clear();
        BundleManager.AbortPatch();
        TalkSystem.Instance.Restart();
        TeamChatManager.Instance.Clear(true);
        NetClientForMatch_.GiveWay();
        if (K.Network.TcpClients.WasCreated)
            K.Network.TcpClients.Instance.OnRestart();
        userData.OnRestart();
        NoticeManager.Instance.RemoveAll();
        Toasts?.Forget();
        GUIMgr.DestroyAll(true);
        // closing the windows may have added notices, which are not for the next player
        NoticeManager.Instance.RemoveAll();
        RemoveLoadingTip();
        HideLoading();
        RevertFrameRate();
        hub.wantsRestart = SceneChanging;
        SceneLogo.WasSeen = true;
        ChangeScene(SceneEnum.Logo, LoadingUI.None);
    }

    /// <summary>Releases unused assets after <paramref name="waitTime"/> seconds. Each call replaces the one before.</summary>
    public static void ReserveUnloadUnusedAssets(float waitTime)
    {
        ResetDelayedUnloadUnusedAssetsCoroutine();
        if (Instance is { } hub)
            hub.delayedUnloadUnusedAsset = hub.RunRoutine(DelayedUnloadUnusedAssets(waitTime));
    }

    public static void ResetDelayedUnloadUnusedAssetsCoroutine()
    {
        Instance?.EndRoutine(Instance.delayedUnloadUnusedAsset);
        Instance?.delayedUnloadUnusedAsset = null;
    }

    public static IEnumerator UnloadUnusedAssetsAsync()
    {
        yield return Assets.ReleaseUnused();
    }

    /// <summary>Empties the caches of pictures, sounds, effects and windows. Called when the title screen starts.</summary>
    public static IEnumerator ClearCachedAssetsAsync()
    {
        ClearPictures();
        AudioClipCache.Clear();
        RankEffectManager.Instance.Clear();
        GameObjectPool.Clear(true);
        K.Logic.LogicMain.SignalTrackMgr.Clear();
        GUIMgr.Clear();
        yield return UnloadUnusedAssetsAsync();
    }

    private static void ClearPictures()
    {
        MaterialManager_.Clear();
        TextureManager.Clear();
        AtlasManager.Clear();
    }

    private static IEnumerator DelayedUnloadUnusedAssets(float waitTime)
    {
        yield return Wait.Seconds(waitTime);
        yield return UnloadUnusedAssetsAsync();
    }

    private void CloseWindowsOfScene()
    {
        // hold back further notices, because closing a notice now would open the next one over the new scene
        NoticeManager.Instance.Suspend();
        UIFxManager.Instance.ClearFx();
        uiMgr?.DestroyAll(false);
        Orvick.VelmoraSDK.Instance.IAP_.GiveWay();
    }

    private IEnumerator ChangeSceneRoutine(SceneEnum next, LoadingUI type, string[] preloads, Action? onProcessEnd)
    {
        loadingUiType = type;
        SceneChanging = true;
        List<Routine> loads = [];
        foreach (string path in preloads)
            loads.Add(RunRoutine(K.ResourceManager.LoadAsync<Blueprint>(path, null, allowNotFound: true)));

        SetLoading_BeforeSceneLoad(type, next);
        SceneEnum? old = CurScene;
        CurScene = next;
        yield return Leave();
        // save now, in case the game ends unexpectedly in the next scene
        Store.Save();

        if (SceneEnum.IsGameScene(next) || SceneEnum.IsGameScene(old))
            ClearPictures();
        if (old != null)
        {
            stackScene.Push(old);
            yield return Engine.Scenes.Unload(old.Scene);
        }
        if (userData.isExpired)
        {
            userData.isExpired = false;
            Routine login = RunRoutine(userData.ReloginAsync());
            while (!login.Done && !wantsRestart)
                yield return null;
            // The game was restarted meanwhile, for example after a lost connection, so the login gets no answer. The next scene would need
            // its data, so load the logo scene instead.
            if (wantsRestart)
            {
                EndRoutine(login);
                wantsRestart = false;
                CurScene = next = SceneEnum.Logo;
                loadingUiType = type = LoadingUI.None;
                onProcessEnd = null;
            }
        }
        if (UIAtlasChanger.isInvalidated)
        {
            yield return UIAtlasChanger.ChangeLoadedAsync(true);
            UIAtlasChanger.isInvalidated = false;
        }
        yield return SetLoading_DuringSceneLoad(type);
        foreach (Routine load in loads)
            yield return load;

        Operation loading = Engine.Scenes.Load(next.Scene);
        while (!loading.IsDone)
        {
            SetLoadingValue(SceneLoadingValue * loading.Progress);
            yield return null;
        }
        SetLoadingValue(SceneLoadingValue);
        // the new scene is loaded, so the waiting icon can go
        loadingIndicatorIcon.Show(false);
        yield return UnloadUnusedAssetsAsync();
        if (SceneEnum.IsGameScene(next))
            stackScene.Clear();

        SetLoading_AfterSceneLoad(type, next);
        while (SceneBase_ is { IsRunningFade: true })
            yield return Wait.FrameEnd;
        SceneBase_?.EndFadeIn();
        SceneBase_?.OnLoadCompleted();
        SceneChanging = false;
        onProcessEnd?.Invoke();
        // `Restart` was called during this change, when no other scene could be loaded. Call it again, because the new scene may have
        // opened windows or a loading screen.
        if (wantsRestart)
            Restart();
    }

    private IEnumerator UnLoadSceneRoutine(Action? callBack)
    {
        SceneChanging = true;
        if (CurScene is { } left)
        {
            yield return Leave();
            stackScene.Push(left);
            yield return Engine.Scenes.Unload(left.Scene);
            if (SceneEnum.IsGameScene(left))
                stackScene.Clear();
        }
        yield return UnloadUnusedAssetsAsync();
        CurScene = null;
        SceneChanging = false;
        if (wantsRestart)
            Restart();
        else
            callBack?.Invoke();
    }

    /// <summary>
    /// Ends the current scene and waits until it has faded out. This is an enumerator of its own, because an exception ends only the
    /// innermost enumerator of a routine. So the change of scenes goes on after an exception here.
    /// </summary>
    private static IEnumerator Leave()
    {
        SceneBase_?.OnClear(true);
        while (SceneBase_ is { IsRunningFade: true })
            yield return Wait.FrameEnd;
    }
}
