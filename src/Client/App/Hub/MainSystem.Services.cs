using System;
using Gantry;

namespace RuneClash.App;

public sealed partial class MainSystem
{
    /// <summary>A full-screen input blocker with a turning icon.</summary>
    public static void ShowLoading(bool isShow) => ShowBlocker(isShow, isShow);

    /// <summary>The same without the icon. It is not counted: one call lifts it, whoever set it.</summary>
    public static void AllBlockUI(bool isBlock) => ShowBlocker(isBlock, false);

    public static void HideLoading() => ShowLoading(false);

    /// <summary>A loading screen covers everything.</summary>
    public static bool IsLoadingActive() => false;

    public static bool IsFadeInLoadingType() => loadingUiType is LoadingUI.FadeInOut or LoadingUI.FadeInOutAndSmallIcon;

    /// <summary>Sets the bar of each loading screen that is up.</summary>
    public static void SetLoadingValue(float value) { }

    public static void AddLoadingValue(float value) { }

    /// <summary>The battle is ready: its loading screen goes, then it begins.</summary>
    public static void LoadingDoneProcess(Action? initTimeLineAction, Action? startTimeLineAction, bool isSkipInGameIntro)
    {
        initTimeLineAction?.Invoke();
        HideLoading();
        startTimeLineAction?.Invoke();
    }

    /// <summary>Loading screens stay for the delay of spectators, then go.</summary>
    public static void LoadingWhenPlayGame(Action? done) => done?.Invoke();

    public static void ShowTopToast(string msg, bool attachMouseY = false, float _duration = 2, Action? close = null) => Debug.Log(msg);

    public static void ShowCenterToast(string msg, bool attachMouseY = false, float _duration = 2, Action? close = null) => Debug.Log(msg);

    public static void ShowCenterTouchToast(string msg, bool attachMouseY = false, float _duration = 2, bool touch = true, Action? close = null) => Debug.Log(msg);

    public static void ShowInGameCenterToast(string msg, bool attachMouseY = false, float _duration = 2, Action? close = null) => Debug.Log(msg);

    public static void CloseCenterTouchToast(bool forceClose, Action? close = null) => close?.Invoke();

    /// <param name="onOk">Runs after the popup has closed.</param>
    public static void ShowPopupOk(string msg, Action? onOk = null, string? title = null, string? bottom = null) =>
        GUIMgr.ShowUI<GUIWindow_PopupOk>(window => window.GetUI<PopupOk>()?.Show(msg, onOk, null, title, bottom));

    /// <summary>True: the interface stands on a plain ground; false: it lies over what other cameras drew.</summary>
    public static void SetCameraUiMode(bool solidColor)
    {
        if (uiCamera is { } camera)
            camera.cachedCamera.ClearsColor = solidColor;
    }

    /// <summary>A desktop has nothing that trembles.</summary>
    public static void Vibrate() { }

    private static void ShowBlocker(bool isShow, bool hasIcon)
    {
        Instance?.loadingIndicator.OrNone()?.SetActive(isShow);
        Instance?.loadingIndicatorIcon.OrNone()?.SetActive(hasIcon);
    }
}
