namespace RuneClash.Ui;

/// <summary>
/// The one manager of all windows: makes them when they are first asked for, keeps closed ones for the next time, gives them
/// their depth, hides what a full-screen window covers, dims what lies below a popup, and leads the back key and the clicks
/// beside a popup to the window that they are for.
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

    /// <summary>Its panel is the base of all depths.</summary>
    public UiRoot? RootPanel;

    public SceneObject? VisibleRoot;

    /// <summary>A window that hangs below it is closed, or hidden by a full-screen one.</summary>
    public SceneObject? InvisibleRoot;

    public Transform? bottomAnchor;

    /// <summary>Dims what lies below the popup in front; the other one stays below a popup that was there before, or fades out.</summary>
    public PopupGround? popupBg;
    public PopupGround? otherPopupBg;

    /// <summary>Covers the screen at 1.</summary>
    public AlphaTween? Spr_Fade;

    /// <summary>Around what was chosen by keys.</summary>
    public UISprite? keyboardMark;

    /// <summary>Layouts that <see cref="Preload"/> reads.</summary>
    public string[] preloadPaths = [];

    public string LastUIPath { get; private set; } = "";

    public UiRoot? GetRoot => RootPanel;

    public Transform? BottomAnchor => bottomAnchor;

    /// <summary>Opens the main window of a lobby that would be left without any; the lobby sets and clears it.</summary>
    public Action? ShowMainWindow { get; set; }

    /// <summary>What a running tutorial says to touches.</summary>
    public IEventGate? Tutorial { get; set; }

    /// <summary>A manager with its dimmed ground and its cover, below the panel of an interface.</summary>
    public static GUIMgr New(Transform root) => UiTree.Add(root, Assets.Load<Blueprint>("ui/common/windows")!).Get<GUIMgr>()!;

    /// <summary>The latest made of that class, whatever its state.</summary>
    public T? GetUI<T>()
        where T : GUIWindow => Latest<T>(static _ => true);

    public T? GetUI<T>(int stackId)
        where T : GUIWindow => Latest<T>(window => window.StackId_ == stackId);

    /// <summary>The latest made of that class that is not shown.</summary>
    public T? GetUI_Invisible<T>()
        where T : GUIWindow => Latest<T>(static window => !window.Obj.Active || window.IsLeaving);

    public bool IsShow<T>()
        where T : GUIWindow => GetUI<T>()?.IsVisible() == true;

    /// <summary>A subclass does not count.</summary>
    public bool IsTopWindow<T>()
        where T : GUIWindow => open.Count > 0 && open[^1].GetType() == typeof(T);

    public bool HasVisibleUI() => GetLastWindow() is not null;

    /// <summary>The one in front.</summary>
    public GUIWindow? GetLastWindow() => open.FindLast(static window => window.IsVisible());

    public GUIWindow? GetLastWindowWithoutPopupTutorial() =>
        open.FindLast(static window => window.IsVisible() && window is not GUIWindow_PopupTutorial);

    public bool IsClosed(GUIWindow? window) => !window.IsAlive() || window.IsLeaving || window.Transform.Parent == InvisibleRoot?.Transform;

    /// <summary>The window in front whose priority it is gets the back key.</summary>
    /// <returns>Whether the key is used up.</returns>
    public bool OnBack(bool _isHighPriority)
    {
        // A text field is left first; and while the screen changes, what the player sees can't be meant any more.
        if (m_IsFadeTweening || InputField.takesBackKey || FoldOut.TakeBackKey())
            return true;
        // what a lesson says lies in front of the window that is meant
        GUIWindow? asked = open.FindLast(window =>
            window.IsVisible() && window.m_IsBackHighPriority == _isHighPriority && window is not GUIWindow_PopupTutorial
        );
        return asked is not null && !asked.onBack();
    }

    /// <summary>Where the goods bar belongs now, and above which depth.</summary>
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

    /// <summary>Dims all that lies below that depth. What was in front gets dark below the next popup as gently, and light again.</summary>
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

    /// <summary>For a window that goes in front of all there are.</summary>
    public int GetDepth() => GetRootPanelDepth() + M_LAYER_DEPTH_OFFSET + M_COUNT_DEPTH_OFFSET * open.Count;

    public int GetRootPanelDepth() => RootPanel.OrNone()?.Obj.Get<Panel>()?.depth ?? 0;

    public int SetDepth(GUIWindow window)
    {
        bool isTop = open.Count > 0 && open[^1] == window;
        int depth = isTop ? window.GetDepthWithoutCustom() : GetDepth();
        // a message above all may stand lower than what was opened below it
        foreach (GUIWindow other in open)
            if (other != window && other.GetDepthWithoutCustom() >= depth)
                depth = other.GetDepthWithoutCustom() + M_COUNT_DEPTH_OFFSET;
        return depth;
    }

    public void RefreshDepth<T>()
        where T : GUIWindow => GetUI<T>()?.SetRefreshChildPanelDepth();

    public void SetLayer(int layer, SceneObject? obj) => obj.OrNone()?.SetLayerDeep(layer);

    /// <summary>In layout units.</summary>
    public Vec2 GetRealScreenSize() => RootPanel is { } root ? new(root.activeHeight * Display.Aspect, root.activeHeight) : default;

    /// <summary>Reads layouts before they are needed, one after the other: what moves meanwhile goes on.</summary>
    public void Preload()
    {
        if (preloaded.Count > 0)
            return;
        foreach (string path in preloadPaths)
            RunRoutine(K.ResourceManager.LoadAsync<Blueprint>(path, preloaded.Add));
    }

    /// <summary>Lets go of what was read ahead.</summary>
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

    private T? Latest<T>(Predicate<GUIWindow> fits)
        where T : GUIWindow =>
        windows.TryGetValue(typeof(T), out List<GUIWindow>? all) ? (T?)all.FindLast(window => window.IsAlive() && fits(window)) : null;
}
