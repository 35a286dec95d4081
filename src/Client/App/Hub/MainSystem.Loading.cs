using System;
using System.Collections;
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.App;

// What covers the screen while something makes ready.
public sealed partial class MainSystem
{
    private const float ShortFade = 0.3f, LongFade = 0.5f;

    private const string LoadingPath = "ui/loading/loading_bg";

    private const string TipPath = "ui/loading_tip/loading_tip";

    private LoadingBg? loadingLayer;
    private LoadingTip.LoadingTip? loadingTip;

    /// <summary>Made when it is first shown: its pictures are large.</summary>
    public static LoadingBg? loadingScene => Instance is { } hub ? hub.loadingLayer.OrNone() ?? hub.MakeLoading() : null;

    private static LoadingBg? MadeLoading => Instance?.loadingLayer.OrNone();

    /// <summary>A loading screen covers everything.</summary>
    public static bool IsLoadingActive() => MadeLoading?.IsLoading() == true;

    public static bool IsFadeInLoadingType() => loadingUiType is LoadingUI.FadeInOut or LoadingUI.FadeInOutAndSmallIcon;

    private static LoadingTip.LoadingTip? MadeTip => Instance?.loadingTip.OrNone();

    /// <summary>The content is being fetched, and there is nothing to read meanwhile.</summary>
    public static bool IsSimpleLoadingTipVisible => MadeTip is { } tip && !tip.IsTipVisible();

    /// <summary>From now on it hears how the download goes.</summary>
    public static LoadingTip.LoadingTip? CreateLoadingTip()
    {
        if (Instance is not { } hub || MadeTip is not null)
            return MadeTip;
        hub.loadingTip = K.ResourceManager.Load<Blueprint>(TipPath) is { } layout ? UiTree.Add(hub.Transform, layout).Get<LoadingTip.LoadingTip>() : null;
        if (MadeTip is { } made)
            BundleManager.SetPatchEventListener(made);
        return MadeTip;
    }

    public static void RemoveLoadingTip()
    {
        if (MadeTip is { } tip)
        {
            BundleManager.DropPatchEventListener(tip);
            Engine.Destroy(tip.Obj);
        }
    }

    /// <summary>A full-screen input blocker with a turning icon.</summary>
    public static void ShowLoading(bool isShow) => ShowBlocker(isShow, isShow);

    /// <summary>The same without the icon. It is not counted: one call lifts it, whoever set it.</summary>
    public static void AllBlockUI(bool isBlock) => ShowBlocker(isBlock, false);

    public static void HideLoading()
    {
        HideLoading(null, false);
        ShowLoading(false);
    }

    public static void HideLoading(Action? startTimeLineAction, bool isSkipInGameIntro)
    {
        MadeLoading?.ShowLegacy(false);
        MadeLoading?.ShowVersusBgFade(false, null);
        startTimeLineAction?.Invoke();
    }

    /// <summary>Sets the bar of each loading screen that is up.</summary>
    public static void SetLoadingValue(float value)
    {
        if (IsLoadingActive())
            MadeLoading!.SetLoadingValue(value);
    }

    public static void AddLoadingValue(float value)
    {
        if (IsLoadingActive())
            MadeLoading!.AddLoadingValue(value);
    }

    /// <summary>The battle is ready: its loading screen goes, then it begins.</summary>
    public static void LoadingDoneProcess(Action? initTimeLineAction, Action? startTimeLineAction, bool isSkipInGameIntro)
    {
        initTimeLineAction?.Invoke();
        HideLoading(startTimeLineAction, false);
    }

    /// <summary>Loading screens stay for the delay of spectators, then go.</summary>
    public static void LoadingWhenPlayGame(Action? done) =>
        Instance?.RunRoutine(BeginPlay(GameMain.IsObserve ? DB.Instance.ConfigData.GetObserveDelayMS() / 1000f : 0, done));

    private static IEnumerator BeginPlay(float delay, Action? done)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        if (IsLoadingActive())
            MadeLoading!.ShowLegacy(false);
        done?.Invoke();
    }

    private static void SetLoading_BeforeSceneLoad(LoadingUI type, SceneEnum next)
    {
        switch (type)
        {
            case LoadingUI.SmallIcon or LoadingUI.LoadingChallenge:
                ShowLoading(SceneBase_ != null);
                break;
            case LoadingUI.LoadingImage:
                loadingScene?.ShowLegacy(true);
                break;
            case LoadingUI.FadeInOut:
                SceneBase_?.BeginFade(false, ShortFade);
                break;
            case LoadingUI.FadeInOutAndSmallIcon:
                MadeLoading?.ShowLegacy(false);
                MadeLoading?.ActiveVersusBgFade(false);
                ShowLoading(SceneBase_ != null);
                SceneBase_?.BeginFade(false, LongFade);
                break;
            case LoadingUI.LoadingVersus_Pvp or LoadingUI.LoadingVersus_Arena:
                loadingScene?.SetVersusLoadingType(type);
                loadingScene?.ShowVersusBgFadeImmediately();
                loadingScene?.SetLumenTv(userData.GetRoom(GameMain.IsObserve).isLumenTV);
                break;
            case LoadingUI.LoadingTutorial or LoadingUI.LoadingTutorialWithFake or LoadingUI.LoadingFirstTutorial:
                MadeLoading?.ShowLegacy(false);
                break;
        }
    }

    /// <summary>Screens of tutorials come up here.</summary>
    private static IEnumerator SetLoading_DuringSceneLoad(LoadingUI type)
    {
        yield break;
    }

    private static void SetLoading_AfterSceneLoad(LoadingUI type, SceneEnum next)
    {
        switch (type)
        {
            case LoadingUI.SmallIcon or LoadingUI.LoadingChallenge:
                ShowLoading(false);
                break;
            // the battle goes on filling the bar
            case LoadingUI.LoadingImage when !SceneEnum.IsGameScene(next):
                MadeLoading?.ShowLegacy(false);
                break;
            case LoadingUI.FadeInOut:
                SceneBase_?.BeginFade(true, ShortFade);
                break;
            case LoadingUI.FadeInOutAndSmallIcon:
                ShowLoading(false);
                SceneBase_?.BeginFade(true, LongFade);
                break;
        }
    }

    private LoadingBg? MakeLoading()
    {
        loadingLayer = K.ResourceManager.Load<Blueprint>(LoadingPath) is { } layout ? UiTree.Add(Transform, layout).Get<LoadingBg>() : null;
        loadingLayer?.OnInit();
        return loadingLayer;
    }

    private static void ShowBlocker(bool isShow, bool hasIcon)
    {
        Instance?.loadingIndicator.OrNone()?.SetActive(isShow);
        Instance?.loadingIndicatorIcon.OrNone()?.SetActive(hasIcon);
    }
}
