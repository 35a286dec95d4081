using System.Collections;
using RuneClash.Lobby;

namespace RuneClash.App;

// From one scene to the next.
public sealed partial class MainSystem
{
    /// <summary>Share of a loading bar that the load of a scene fills; what the battle prepares itself gets the rest.</summary>
    public const float SceneLoadingValue = 0.4f;
    public const float PreLoadingValue = 0.6f;

    private readonly Stack<SceneEnum> stackScene = new();
    private SceneBase? sceneBase_;
    private Routine? delayedUnloadUnusedAsset;
    private bool wantsRestart;

    /// <summary>During a change already the new one.</summary>
    public static SceneEnum? CurScene { get; private set; }

    /// <summary>Top of the current scene; none while scenes change.</summary>
    public static SceneBase? SceneBase_ => Instance?.sceneBase_.OrNone();

    public static bool IsGame => SceneBase_ is SceneGame;

    /// <summary>Who is on his way out has left.</summary>
    public static bool IsLobby => SceneBase_ is SceneLobby && SceneEnum.IsLobbyScene(CurScene);

    /// <summary>The next lobby opens without its main window.</summary>
    public static bool MainUINotLoad { get; set; }

    public static bool SceneChanging { get; private set; }

    /// <summary>Of the running or the last change.</summary>
    public static LoadingUI loadingUiType { get; private set; } = LoadingUI.None;

    /// <summary>A scene that is opened alone brings the hub with it.</summary>
    public static void LoadMain()
    {
        if (!wasCreated && Engine.Scenes.Find(SceneEnum.Main.Name) == null)
            Engine.Scenes.Load(SceneEnum.Main.Scene);
    }

    /// <summary>Each scene's root tells that it is there.</summary>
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

    /// <summary>Nothing happens when the scene is the current one. While a change runs, a second one is dropped.</summary>
    /// <param name="preloadPathList">Loaded before the new scene is.</param>
    /// <param name="onProcessEnd">Runs when the new scene stands.</param>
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

    /// <summary>Leaves the current scene without another; whoever calls brings in the next. While scenes change nothing happens.</summary>
    public static void UnLoadScene(Action? callBack = null)
    {
        if (SceneChanging || Instance is not { } hub)
            return;
        ClearPictures();
        hub.CloseWindowsOfScene();
        hub.RunRoutine(hub.UnLoadSceneRoutine(callBack));
    }

    /// <summary>Tears the client down and begins anew. During a change of scenes that comes after its end.</summary>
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
        // what the windows still had to tell is not the next player's
        NoticeManager.Instance.RemoveAll();
        RemoveLoadingTip();
        HideLoading();
        RevertFrameRate();
        hub.wantsRestart = SceneChanging;
        SceneLogo.WasSeen = true;
        ChangeScene(SceneEnum.Logo, LoadingUI.None);
    }

    /// <summary>Lets go of what nobody uses, after so many seconds. A later wish takes the place of the former.</summary>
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

    /// <summary>Empties all that is kept for speed, before the game begins anew.</summary>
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
        // else the end of one would open the next over the scene that comes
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
        // whatever may end the game in the next scene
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
            // who gives up when the line is lost would wait for an answer that never comes, and the next scene needs it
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
        // what it turned for is seen from this frame on
        loadingIndicatorIcon.Show(false);
        // in these frames the new scene tells that it is there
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
        // once more as a whole: the new scene may have covered the screen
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

    /// <summary>A step of its own: whatever fails in it, the change comes to its end.</summary>
    private static IEnumerator Leave()
    {
        SceneBase_?.OnClear(true);
        while (SceneBase_ is { IsRunningFade: true })
            yield return Wait.FrameEnd;
    }
}
