namespace RuneClash.Ui;

/// <summary>
/// Manages all windows. Creates them when they are needed, and keeps closed ones for the next time. Sets their depths, hides windows behind
/// a full-screen one, and dims the screen behind popups. Sends the back key and clicks beside a popup to the right window.
/// </summary>
[Order(frame: 100)]
public partial class GUIMgr : Component, IEventGate
{
    public const string OnClick_String = "OnClick";

    private const int M_LAYER_DEPTH_OFFSET = 1000;
    private const int M_COUNT_DEPTH_OFFSET = 200;

    private readonly List<GUIWindow> open = [];
    private readonly Dictionary<Type, List<GUIWindow>> windows = [];
    private readonly List<Blueprint?> preloaded = [];
    private readonly KeyboardWalk keyboard = new();

    /// <summary>The interface with all windows. The depths of the windows begin above the depth of the interface's own panel.</summary>
    public UiRoot? RootPanel;

    public SceneObject? VisibleRoot;

    /// <summary>Parent of the windows that are closed or hidden by a full-screen one.</summary>
    public SceneObject? InvisibleRoot;

    public Transform? bottomAnchor;

    /// <summary>Dims the screen behind the front popup.</summary>
    public PopupGround? popupBg;

    /// <summary>Dims the screen behind the popup that was in front before. Can also be fading out or hidden.</summary>
    public PopupGround? otherPopupBg;

    /// <summary>Covers the whole screen: 0 = invisible, 1 = opaque.</summary>
    public AlphaTween? Spr_Fade;

    /// <summary>Frame around the control that was selected by keyboard.</summary>
    public UISprite? keyboardMark;

    /// <summary>Layouts that <see cref="Preload"/> reads.</summary>
    public string[] preloadPaths = [];

    public string LastUIPath { get; private set; } = "";

    public UiRoot? GetRoot => RootPanel;

    public Transform? BottomAnchor => bottomAnchor;

    /// <summary>Opens the main window of the lobby. Runs when the last window has closed. null outside of the lobby.</summary>
    public Action? ShowMainWindow { get; set; }

    /// <summary>The tutorial manager, which can block touches.</summary>
    public IEventGate? Tutorial { get; set; }

    /// <summary>Creates a window manager below an interface.</summary>
    public static GUIMgr New(Transform root) => UiTree.Add(root, Assets.Load<Blueprint>("ui/common/windows")!).Get<GUIMgr>()!;

    /// <summary>The window of this class that was created last, whatever its state.</summary>
    public T? GetUI<T>()
        where T : GUIWindow => Latest<T>(static _ => true);

    public T? GetUI<T>(int stackId)
        where T : GUIWindow => Latest<T>(window => window.StackId_ == stackId);

    /// <summary>Of the closed or hidden windows of this class, the one that was created last.</summary>
    public T? GetUI_Invisible<T>()
        where T : GUIWindow => Latest<T>(static window => !window.Obj.Active || window.IsLeaving);

    public bool IsShow<T>()
        where T : GUIWindow => GetUI<T>()?.IsVisible() == true;

    /// <summary>Whether the front window has exactly this class.</summary>
    public bool IsTopWindow<T>()
        where T : GUIWindow => open.Count > 0 && open[^1].GetType() == typeof(T);

    public bool HasVisibleUI() => GetLastWindow() is not null;

    /// <summary>The front window. null = no window is visible.</summary>
    public GUIWindow? GetLastWindow() => open.FindLast(static window => window.IsVisible());

    public GUIWindow? GetLastWindowWithoutPopupTutorial() =>
        open.FindLast(static window => window.IsVisible() && window is not GUIWindow_PopupTutorial);

    public bool IsClosed(GUIWindow? window) => !window.IsAlive() || window.IsLeaving || window.Transform.Parent == InvisibleRoot?.Transform;

    /// <summary>Sends the back key to the front window that has this priority.</summary>
    /// <returns>Whether the key was handled.</returns>
    public bool OnBack(bool _isHighPriority)
    {
        // A text field in use or an open list takes the key first. While the screen fades out, the key does nothing.
        if (m_IsFadeTweening || InputField.takesBackKey || FoldOut.TakeBackKey())
            return true;
        // The overlay window of a tutorial doesn't count, even if it is in front.
        GUIWindow? asked = open.FindLast(window =>
            window.IsVisible() && window.m_IsBackHighPriority == _isHighPriority && window is not GUIWindow_PopupTutorial
        );
        // `GUIWindow.onBack` returns false if it has handled the key.
        return asked is not null && !asked.onBack();
    }

    /// <summary>
    /// Returns the place of the <see cref="UITopBar"/> in the visible window that was opened last, and the depth above which the bar
    /// belongs. null = this window doesn't show the bar.
    /// </summary>
    public UIWidget? GetTopbarAnchorByCurrentWindow(out int panelMaxDepth)
    {
        panelMaxDepth = 100;
        UIWidget? anchor = null;
        for (int i = open.Count - 1; i >= 0; i--)
        {
            GUIWindow window = open[i];
            if (!window.IsVisible() || window is GUIWindow_PopupTutorial)
                continue;
            foreach (GUIWindowBase view in window.GetChilds())
            {
                if (!view.IsAlive() || !view.Obj.Active)
                    continue;
                // `open` is sorted from back to front. A window with a custom depth is in front even if others were opened after it. The
                // depth without the custom one is greater for the window that was opened later.
                int depth = window.GetMaxDepthWithoutCustom();
                if (depth > panelMaxDepth)
                    (anchor, panelMaxDepth) = (view._topbar_Anchor, depth);
                else if (anchor is not null)
                    return anchor;
            }
        }
        return anchor;
    }

    public void ShowPopupOk(string msg, Action? okAct = null, string title = "") =>
        ShowUI<GUIWindow_PopupOk>(window => window.GetUI<PopupOk>()?.Show(msg, okAct, null, title));

    public void ShowPopupOkCancel(
        string msg,
        Action? ok,
        Action? cancel,
        string titleText = "",
        string? okBtnText = null,
        string? cancelBtnText = null
    ) =>
        ShowUI<GUIWindow_PopupOkCancel>(window =>
            window.GetUI<PopupOkCancel>()?.Show(titleText, msg, ok, cancel, okBtnText, cancelBtnText)
        );

    /// <summary>
    /// Dims everything behind this depth, or ends the dimming. Uses two backgrounds, so that the change between two popups is smooth.
    /// </summary>
    public void ShowPopupBg(bool _visible, int depth)
    {
        if (!popupBg.IsAlive() || !otherPopupBg.IsAlive())
            return;
        if (!_visible)
        {
            popupBg.Hide();
            otherPopupBg.Hide();
            return;
        }
        bool isOther = popupBg.Obj.OwnActive && depth != popupBg.depth;
        if (isOther)
            (popupBg, otherPopupBg) = (otherPopupBg, popupBg);
        bool isBelow = isOther && depth < otherPopupBg.depth;
        popupBg.Show(depth, isBelow && otherPopupBg.IsFull);
        if (isBelow)
            otherPopupBg.Hide();
    }

    /// <summary>The depth for a new window, calculated from the number of open windows.</summary>
    public int GetDepth() => GetRootPanelDepth() + M_LAYER_DEPTH_OFFSET + M_COUNT_DEPTH_OFFSET * open.Count;

    public int GetRootPanelDepth() => RootPanel.OrNone()?.Obj.Get<Panel>()?.depth ?? 0;

    public int SetDepth(GUIWindow window)
    {
        bool isTop = open.Count > 0 && open[^1] == window;
        int depth = isTop ? window.GetDepthWithoutCustom() : GetDepth();
        // `GetDepth` depends only on the number of open windows. After one of them was closed, another one can already have this depth.
        foreach (GUIWindow other in open)
            if (other != window && other.GetDepthWithoutCustom() >= depth)
                depth = other.GetDepthWithoutCustom() + M_COUNT_DEPTH_OFFSET;
        return depth;
    }

    public void RefreshDepth<T>()
        where T : GUIWindow => GetUI<T>()?.SetRefreshChildPanelDepth();

    public void SetLayer(int layer, SceneObject? obj) => obj.OrNone()?.SetLayerDeep(layer);

    /// <summary>The size of the screen in layout units.</summary>
    public Vec2 GetRealScreenSize() => RootPanel is { } root ? new(root.activeHeight * Display.Aspect, root.activeHeight) : default;

    /// <summary>Loads layouts in the next frames, before they are needed.</summary>
    public void Preload()
    {
        if (preloaded.Count > 0)
            return;
        foreach (string path in preloadPaths)
            RunRoutine(K.ResourceManager.LoadAsync<Blueprint>(path, preloaded.Add));
    }

    /// <summary>Releases the layouts that <see cref="Preload"/> has loaded.</summary>
    public void Clear() => preloaded.Clear();

    public void CameraNofity(SceneObject go, string funcName, object? obj)
    {
        if (funcName == OnClick_String && go.Transform.Parent?.Obj.Get<GUIWindow>() is { } window)
            window.NotifyMsg(go, funcName, obj);
    }

    public void Notify_DialogueQuickText(string funcName) => Tutorial?.Notify_DialogueQuickText(funcName);

    public bool CheckEventTutorialLock(SceneObject? go, string funcName) => Tutorial?.CheckEventTutorialLock(go, funcName) == true;

    protected override void HookCreated()
    {
        UICamera.Gate = this;
        K.HTTP.Client.Dialog = new FailureDialog(this);
        RootPanel ??= Obj.Above<UiRoot>();
    }

    protected override void HookDestroyed()
    {
        if (UICamera.Gate == this)
            UICamera.Gate = null;
    }

    protected override void HookQuit()
    {
        foreach (GUIWindow window in open)
            window.onQuit();
    }

    private T? Latest<T>(Predicate<GUIWindow> fits)
        where T : GUIWindow =>
        windows.TryGetValue(typeof(T), out List<GUIWindow>? all) ? (T?)all.FindLast(window => window.IsAlive() && fits(window)) : null;
}
