namespace RuneClash.App;

// Toasts, popups, the goods bar and other things that many screens need.
public sealed partial class MainSystem
{
    private const float ToastTime = 2;

    public Toast? toast;
    public UICustomCameraTween? uiObjCameraTween;

    private UITopBar? topBar;

    private static Toast? Toasts => Instance?.toast.OrNone();

    /// <param name="attachMouseY">
    /// Not used, because only messages in the centre of the screen can appear at the height of the mouse.
    /// </param>
    /// <param name="close">Runs when the toast has disappeared.</param>
    public static void ShowTopToast(string msg, bool attachMouseY = false, float _duration = ToastTime, Action? close = null) =>
        Toasts?.ShowTop(msg, attachMouseY, _duration, close);

    public static void ShowCenterToast(string msg, bool attachMouseY = false, float _duration = ToastTime, Action? close = null) =>
        Toasts?.ShowCenter(msg, attachMouseY, _duration, close);

    /// <summary>Shows a message that stays until it is closed. A touch closes it if <paramref name="touch"/> is true.</summary>
    /// <param name="_duration">Seconds for fading in, not the time for which the message stays.</param>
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

    /// <summary>The bar with the player's gold and gems. Windows outside of battles share it. Created when it is first needed.</summary>
    public static UITopBar? GetTopbar()
    {
        if (Instance is not { } hub)
            return null;
        if (!hub.topBar.IsAlive())
            hub.topBar = K.ResourceManager.Load<Blueprint>("ui/common/goods_bar") is { } layout
                ? UiTree.Add(hub.Transform, layout).Get<UITopBar>()
                : null;
        return hub.topBar;
    }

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

    /// <summary>True: the interface has a background of one colour. False: it is drawn over the pictures of other cameras.</summary>
    public static void SetCameraUiMode(bool solidColor)
    {
        if (uiCamera is { } camera)
            camera.cachedCamera.ClearsColor = solidColor;
    }

    /// <summary>Moves the camera for the lobby's figures. It zooms out if <paramref name="toFrom"/> is true, otherwise in.</summary>
    public static void SetUiObjCameraTween(bool toFrom, bool immediately) =>
        Instance?.uiObjCameraTween.OrNone()?.Begin(toFrom, immediately);

    /// <summary>
    /// Switches the glow of the lobby's figures on or off. Without a graphics chip it stays off, because it would be too slow.
    /// </summary>
    private static void EnableBloom(bool enable) =>
        Instance?.uiObjCameraTween.OrNone()?.Obj.Get<Bloom>()?.Enabled = enable && !Display.IsDrawnByProcessor;

    /// <summary>Does nothing, because a desktop computer can't vibrate.</summary>
    public static void Vibrate() { }
}
