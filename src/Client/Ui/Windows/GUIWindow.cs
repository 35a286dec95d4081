namespace RuneClash.Ui;

/// <summary>
/// The shell of a window: it loads the layout, knows the views in it and bears the flags that the window manager goes by.
/// Subclasses set path and flags in <see cref="onCreate"/> before they call the base, and must not open a window by themselves:
/// that is <see cref="GUIMgr.ShowUI{T}"/>'s.
/// </summary>
public abstract class GUIWindow : Component
{
    /// <summary>The switches as the class made them: a shell that is used again starts with them.</summary>
    private readonly record struct Switches(bool Destroy, bool Close, bool First, bool Outside, bool Blur);

    private readonly List<GUIWindowBase> views = [];
    private readonly List<Panel> panels = [];
    private readonly List<BoxArea> areas = [];
    private Action<SceneObject?>? clickOverride;
    private SceneObject? layout;
    private Switches? created;
    private int depth;
    private int maxDepth;

    /// <summary>Path of the layout.</summary>
    public string m_PrefabPath = "";

    public bool m_SceneChangeDestroy = true;
    public bool m_SceneChangeClose = true;

    /// <summary>Hears the back key before all others.</summary>
    public bool m_IsBackHighPriority;

    /// <summary>Hides all windows below and fades in and out; off: a popup.</summary>
    public bool m_AllHide = true;

    /// <summary>A popup closes when the player clicks beside it.</summary>
    public bool m_OutsideClose = true;

    /// <summary>A popup dims what lies below.</summary>
    public bool m_IsUseBlur = true;

    /// <summary>A popup keeps touches from what lies below.</summary>
    public bool m_IsAutoBoxCollider = true;

    /// <summary>Added to all depths; above 0 no full-screen window hides it.</summary>
    public int m_CustomDepth;

    public bool IsSceneChangeDestroy => m_SceneChangeDestroy;

    public bool IsSceneChangeClose => m_SceneChangeClose;

    public bool IsAllHide => m_AllHide;

    public bool IsUseBlur => m_IsUseBlur;

    public bool IsAutoBoxCollider => m_IsAutoBoxCollider;

    public bool IsOutSideClose
    {
        get => m_OutsideClose;
        set => m_OutsideClose = value;
    }

    /// <summary>Tells several windows of one class apart.</summary>
    public int StackId_ { get; set; }

    /// <summary>Several may be open at once.</summary>
    public virtual bool Stackable_ => false;

    /// <summary>Was active once, so all its parts are ready.</summary>
    public bool IsInit { get; private set; }

    /// <summary>Between shell and layout; a popup's catches the clicks beside its content.</summary>
    public SceneObject? RootCollider { get; private set; }

    internal GUIMgr? Manager { get; set; }

    /// <summary>Is closed, and fades away.</summary>
    internal bool IsLeaving { get; private set; }

    internal bool HasLayout => layout.IsAlive();

    public virtual T? GetUI<T>()
        where T : class => Obj.Below<T>();

    public List<GUIWindowBase> GetChilds() => views;

    /// <summary>Screens of the lobby choose the room behind them here.</summary>
    public virtual void SetOutGameBackGround() { }

    public virtual void RestoreOutGameBackGround() { }

    public int GetDepth() => depth;

    public int GetMaxDepth() => maxDepth;

    public int GetDepthWithoutCustom() => depth - m_CustomDepth;

    public int GetMaxDepthWithoutCustom() => maxDepth - m_CustomDepth;

    public bool IsVisible() => this.IsAlive() && Obj.Active && IsInit && !IsLeaving;

    public void CloseWindow() => Manager?.CloseUI(this);

    /// <summary>Gets each click beside the content in place of the usual handling.</summary>
    public void SetOverrideOnClickUI(Action<SceneObject?>? act) => clickOverride = act;

    public void NotifyMsg(SceneObject? go, string funcName, object? obj)
    {
        if (funcName == GUIMgr.OnClick_String)
            onClickUI(go);
    }

    /// <summary>All panels stand above the window's depth as far as they were authored.</summary>
    public void SetPanelDepth(int depth)
    {
        maxDepth = depth;
        this.depth = depth + m_CustomDepth;
        Obj.All(panels, true);
        foreach (Panel panel in panels)
        {
            panel.KeepOriginDepth();
            panel.depth = this.depth + panel.OriginDepth;
            maxDepth = Math.Max(maxDepth, panel.depth);
        }
        Tell(static view => view.OnRefreshWindowDepth());
    }

    /// <summary>After panels came or went.</summary>
    public void SetRefreshChildPanelDepth() => SetPanelDepth(depth - m_CustomDepth);

    public void InitUIPanelOriginDepth()
    {
        Obj.All(panels, true);
        foreach (Panel panel in panels)
            panel.KeepOriginDepth();
    }

    /// <summary>Loads the layout and gets to know its views.</summary>
    protected virtual void onCreate()
    {
        if (m_PrefabPath == "" || Assets.Load<Blueprint>(m_PrefabPath) is not { } template)
            return;
        RootCollider = Engine.New("RootCollider", Transform);
        if (!m_AllHide)
            CoverScreen(RootCollider);
        layout = UiTree.Add(RootCollider.Transform, template);
        layout.All(views, true);
        Tell(view =>
        {
            view._owner = this;
            view.onCreate();
        });
    }

    protected virtual void onStart() => IsInit = true;

    protected virtual void OnInitialize() { }

    protected virtual void onLoad() { }

    /// <summary>Comes before the caller's callback, which only then hands over the data.</summary>
    public virtual void onShow(object?[] param) =>
        Tell(view =>
        {
            view.SetFollowing(true);
            view.onShow(param);
        });

    public virtual void onClose()
    {
        Tell(static view =>
        {
            view.SetFollowing(false);
            view.onClose();
        });
        RestoreOutGameBackGround();
    }

    public virtual void onEnable() => Tell(static view => view.onEnable());

    public virtual void onVisible() => Tell(static view => view.onVisible());

    public virtual void onInvisible() => Tell(static view => view.onInvisible());

    public virtual void update() { }

    /// <returns>false: a view has used the key.</returns>
    public virtual bool onBack()
    {
        for (int i = 0; i < views.Count; i++)
            if (views[i].IsAlive() && !views[i].onBack())
                return false;
        return true;
    }

    public virtual void onClickUI(SceneObject? go)
    {
        if (clickOverride is { } instead)
            instead(go);
        else if (go == RootCollider && !m_AllHide && m_OutsideClose)
            onBack();
    }

    /// <summary>The end of the window; only the manager calls it.</summary>
    public virtual void onDestroy()
    {
        Tell(view =>
        {
            view.SetFollowing(false);
            if (view.Obj.Active && IsInit)
                view.onClose();
            view.onDestroy();
        });
        Obj.SetActive(false);
        Engine.Destroy(Obj);
    }

    /// <summary>Before the first caller can change them; by then views have set what they want.</summary>
    internal void NoteSwitches() =>
        created ??= new(m_SceneChangeDestroy, m_SceneChangeClose, m_IsBackHighPriority, m_OutsideClose, m_IsUseBlur);

    /// <summary>The last caller may have changed them for its own message.</summary>
    internal void ForgetLastCaller()
    {
        if (created is { } flags)
            (m_SceneChangeDestroy, m_SceneChangeClose, m_IsBackHighPriority, m_OutsideClose, m_IsUseBlur) = flags;
        clickOverride = null;
    }

    /// <summary>Lets a popup that came with a movement go with one. Touches pass through it from now on.</summary>
    /// <returns>false: it has none.</returns>
    internal bool Leave()
    {
        if (m_AllHide || layout.OrNone()?.Get<Entrance>() is not { IsLive: true } entrance)
            return false;
        IsLeaving = true;
        Obj.All(areas);
        areas.RemoveAll(static area => !area.Enabled);
        foreach (BoxArea area in areas)
            area.Enabled = false;
        entrance.Leave();
        return true;
    }

    /// <returns>Whether it is gone.</returns>
    internal bool HasLeft() => layout is not { OwnActive: true };

    /// <summary>Ready for the next time.</summary>
    internal void EndLeaving()
    {
        IsLeaving = false;
        layout!.SetActive(true);
        foreach (BoxArea area in areas)
            if (area.IsAlive())
                area.Enabled = true;
        areas.Clear();
    }

    protected override void HookCreated()
    {
        onCreate();
        onLoad();
    }

    protected override System.Collections.IEnumerator? HookFirstRun()
    {
        onStart();
        OnInitialize();
        return null;
    }

    private void CoverScreen(SceneObject cover)
    {
        UIWidget widget = cover.Add<UIWidget>();
        widget.depth = -1;
        widget.leftAnchor = new();
        widget.bottomAnchor = new();
        widget.rightAnchor = new() { relative = 1 };
        widget.topAnchor = new() { relative = 1 };
        if (m_IsAutoBoxCollider)
            cover.Add<BoxArea>();
    }

    /// <summary>A view that fails must not keep the others from hearing.</summary>
    private void Tell(Action<GUIWindowBase> step)
    {
        for (int i = 0; i < views.Count; i++)
        {
            GUIWindowBase view = views[i];
            if (!view.IsAlive())
                continue;
            try
            {
                step(view);
            }
            catch (Exception error)
            {
                Log.Exception(error, $"{GetType().Name}, {view.GetType().Name}");
            }
        }
    }
}
