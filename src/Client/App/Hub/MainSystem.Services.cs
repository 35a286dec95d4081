namespace RuneClash.App;

// Small things that any screen may want.
public sealed partial class MainSystem
{
    private const float ToastTime = 2;

    public Toast? toast;
    public UICustomCameraTween? uiObjCameraTween;

    private UITopBar? topBar;

    private static Toast? Toasts => Instance?.toast.OrNone();

    /// <param name="attachMouseY">At the height of the touch.</param>
    /// <param name="close">Runs when it has gone.</param>
    public static void ShowTopToast(string msg, bool attachMouseY = false, float _duration = ToastTime, Action? close = null) =>
        Toasts?.ShowTop(msg, attachMouseY, _duration, close);

    public static void ShowCenterToast(string msg, bool attachMouseY = false, float _duration = ToastTime, Action? close = null) =>
        Toasts?.ShowCenter(msg, attachMouseY, _duration, close);

    /// <summary>Stays until it is tapped or closed.</summary>
    public static void ShowCenterTouchToast(
        string msg,
        bool attachMouseY = false,
        float _duration = ToastTime,
        bool touch = true,
        Action? close = null
    ) => Toasts?.ShowCenterTouch(msg, attachMouseY, _duration, touch, close);

    public static void ShowInGameCenterToast(string msg, bool attachMouseY = false, float _duration = ToastTime, Action? close = null) =>
        Toasts?.ShowInGameCenter(msg, attachMouseY, _duration, close);

    public static void ShowProgressToast(string msg, int cur, int max, int add, Action? btnClick = null, Action? close = null) =>
        Toasts?.ShowProgress(msg, cur, max, add, btnClick, close);

    public static void ShowFriendlyMatchToast(
        enumFriendlyMatchToastType type,
        string name = "",
        int level = 0,
        long uId = 0,
        Action? close = null
    ) => Toasts?.ShowFriendlyMatch(type, name, level, uId, close);

    public static void CloseCenterTouchToast(bool forceClose, Action? close = null)
    {
        if (Toasts is { } toasts)
            toasts.CloseCenterTouch(forceClose, close);
        else
            close?.Invoke();
    }

    /// <summary>What the player has, over the lobby's screens. Made when it is first asked for.</summary>
    public static UITopBar? GetTopbar() =>
        Instance is { } hub
            ? hub.topBar.OrNone()
                ?? (
                    hub.topBar = K.ResourceManager.Load<Blueprint>("ui/common/goods_bar") is { } layout
                        ? UiTree.Add(hub.Transform, layout).Get<UITopBar>()
                        : null
                )
            : null;

    public static UITopBar? SetShowTopbar(bool isActive)
    {
        UITopBar? bar = isActive ? GetTopbar() : Instance?.topBar.OrNone();
        bar?.SetShow(isActive);
        return bar;
    }

    public static void RefreshTopbar() => Instance?.topBar.OrNone()?.OnRefresh(true);

    /// <param name="onOk">Runs after the popup has closed.</param>
    public static void ShowPopupOk(string msg, Action? onOk = null, string? title = null, string? bottom = null) =>
        GUIMgr.ShowUI<GUIWindow_PopupOk>(window => window.GetUI<PopupOk>()?.Show(msg, onOk, null, title, bottom));

    /// <summary>True: the interface stands on a plain ground; false: it lies over what other cameras drew.</summary>
    public static void SetCameraUiMode(bool solidColor)
    {
        if (uiCamera is { } camera)
            camera.cachedCamera.ClearsColor = solidColor;
    }

    /// <summary>Leads the eye on the lobby's figures to its first place, or to the second one, close to the Herald.</summary>
    public static void SetUiObjCameraTween(bool toFrom, bool immediately) =>
        Instance?.uiObjCameraTween.OrNone()?.Begin(toFrom, immediately);

    /// <summary>Lets the lobby's figures shine, at high quality only. Drawn by the processor that would cost more frames than it is worth.</summary>
    private static void EnableBloom(bool enable) =>
        Instance?.uiObjCameraTween.OrNone()?.Obj.Get<Bloom>()?.Enabled = enable && !Display.IsDrawnByProcessor;

    /// <summary>A desktop has nothing that trembles.</summary>
    public static void Vibrate() { }
}
