using System;
using System.Collections;
using Gantry;

namespace RuneClash.App;

public sealed partial class MainSystem
{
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
    }

    /// <summary>Nothing happens when the scene is the current one. While a change runs, a second one is dropped.</summary>
    /// <param name="preloadPathList">Loaded before the new scene is.</param>
    /// <param name="onProcessEnd">Runs when the new scene stands.</param>
    public static void ChangeScene(SceneEnum next, LoadingUI type, string[]? preloadPathList = null, Action? onProcessEnd = null)
    {
        if (next == CurScene || Instance is not { } hub)
            return;
        Debug.LogFormatAndBreadCrumb("[MainSystem] [ChangeScene] next: {0}, type: {1}", next.Name, type);
        if (!SceneChanging)
            hub.RunRoutine(hub.ChangeSceneRoutine(next, type, onProcessEnd));
    }

    /// <summary>Tears the client down and begins anew.</summary>
    public static void Restart()
    {
        AudioManager.StopBGM(true);
        userData.OnRestart();
        HideLoading();
        ChangeScene(SceneEnum.Logo, LoadingUI.None);
    }

    private IEnumerator ChangeSceneRoutine(SceneEnum next, LoadingUI type, Action? onProcessEnd)
    {
        loadingUiType = type;
        SceneChanging = true;
        SceneEnum? old = CurScene;
        SceneBase_?.OnClear(true);
        CurScene = next;
        if (old != null)
            yield return Engine.Scenes.Unload(old.Scene);
        yield return Engine.Scenes.Load(next.Scene);
        yield return null;
        SceneBase_?.OnLoadCompleted();
        SceneChanging = false;
        onProcessEnd?.Invoke();
    }
}
