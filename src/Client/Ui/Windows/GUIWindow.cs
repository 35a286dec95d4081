namespace RuneClash.Ui;

/// <summary>
/// The outer part of a window. Loads the layout, calls the <see cref="GUIWindowBase"/> components in it ("views"), and has the flags for
/// the window manager. Subclasses set path and flags in their constructor, or in <see cref="onCreate"/> before they call the base method.
/// Windows are opened only by <see cref="GUIMgr.ShowUI{T}"/>.
/// </summary>
public abstract class GUIWindow : Component
{
    /// <summary>The flags that a caller can change. They are restored before the window is used again.</summary>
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

    /// <summary>Whether the window gets the back key before all others.</summary>
    public bool m_IsBackHighPriority;

    /// <summary>true: a full-screen window, which hides the windows behind it and fades in and out. false: a popup.</summary>
    public bool m_AllHide = true;

    /// <summary>Whether a click beside the popup does the same as the back key.</summary>
    public bool m_OutsideClose = true;

    /// <summary>Whether the popup dims what is behind it.</summary>
    public bool m_IsUseBlur = true;

    /// <summary>Whether the popup blocks touches on what is behind it.</summary>
    public bool m_IsAutoBoxCollider = true;

    /// <summary>Added to the depth of all panels. If it is above 0, full-screen windows don't hide this one.</summary>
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

    /// <summary>Identifies the window if there are several of its class.</summary>
    public int StackId_ { get; set; }

    /// <summary>Whether several windows of this class can be open at once.</summary>
    public virtual bool Stackable_ => false;

    /// <summary>Whether <see cref="HookFirstRun"/> has run. The window is not shown before that.</summary>
    public bool IsInit { get; private set; }

    /// <summary>
    /// The object between the window and its layout. In a popup that blocks touches, it receives the clicks beside the content.
    /// </summary>
    public SceneObject? RootCollider { get; private set; }

    internal GUIMgr? Manager { get; set; }

    /// <summary>Whether the window is closed, but still visible because of its closing animation.</summary>
    internal bool IsLeaving { get; private set; }

    internal bool HasLayout => layout.IsAlive();

    public virtual T? GetUI<T>()
        where T : class => Obj.Below<T>();

    public List<GUIWindowBase> GetChilds() => views;

    /// <summary>Windows of the lobby choose their background here.</summary>
    public virtual void SetOutGameBackGround() { }

    public virtual void RestoreOutGameBackGround() { }

    public int GetDepth() => depth;

    public int GetMaxDepth() => maxDepth;

    public int GetDepthWithoutCustom() => depth - m_CustomDepth;

    public int GetMaxDepthWithoutCustom() => maxDepth - m_CustomDepth;

    public bool IsVisible() => this.IsAlive() && Obj.Active && IsInit && !IsLeaving;

    public void CloseWindow() => Manager?.CloseUI(this);

    /// <summary>Sets a method that handles the clicks beside the content of a popup, instead of <see cref="onBack"/>.</summary>
    public void SetOverrideOnClickUI(Action<SceneObject?>? act) => clickOverride = act;

    public void NotifyMsg(SceneObject? go, string funcName, object? obj)
    {
        if (funcName == GUIMgr.OnClick_String)
            onClickUI(go);
    }

    /// <summary>Sets the depth of the window. Its panels keep their own depths relative to that.</summary>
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
        ForEachView(static view => view.OnRefreshWindowDepth());
    }

    /// <summary>Sets the depths again. Call it after panels were added or removed.</summary>
    public void SetRefreshChildPanelDepth() => SetPanelDepth(depth - m_CustomDepth);

    public void InitUIPanelOriginDepth()
    {
        Obj.All(panels, true);
        foreach (Panel panel in panels)
            panel.KeepOriginDepth();
    }

    /// <summary>Loads the layout and collects its views.</summary>
    protected virtual void onCreate()
    {
        if (m_PrefabPath == "" || Assets.Load<Blueprint>(m_PrefabPath) is not { } template)
            return;
        RootCollider = Engine.New("RootCollider", Transform);
        if (!m_AllHide)
            CoverScreen(RootCollider);
        layout = UiTree.Add(RootCollider.Transform, template);
        layout.All(views, true);
        ForEachView(view =>
        {
            view._owner = this;
            view.onCreate();
        });
    }

    protected virtual void onStart() => IsInit = true;

    protected virtual void OnInitialize() { }

    protected virtual void onLoad() { }

    /// <summary>Called before the callback of <see cref="GUIMgr.ShowUI{T}"/>, which passes the data to the window.</summary>
    public virtual void onShow(object?[] param) =>
        ForEachView(view =>
        {
            view.SetFollowing(true);
            view.onShow(param);
        });

    public virtual void onClose()
    {
        ForEachView(static view =>
        {
            view.SetFollowing(false);
            view.onClose();
        });
        RestoreOutGameBackGround();
    }

    public virtual void onEnable() => ForEachView(static view => view.onEnable());

    public virtual void onVisible() => ForEachView(static view => view.onVisible());

    public virtual void onInvisible() => ForEachView(static view => view.onInvisible());

    public void onQuit() => ForEachView(static view => view.onQuit());

    /// <summary>Never called. Leave it here all the same: <c>src/README.md</c> explains why unused names stay.</summary>
    public virtual void update() { }

    /// <returns>false if a view has handled the key.</returns>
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

    /// <summary>Destroys the window. Called only by the manager.</summary>
    public virtual void onDestroy()
    {
        ForEachView(view =>
        {
            view.SetFollowing(false);
            if (view.Obj.Active && IsInit)
                view.onClose();
            view.onDestroy();
        });
        Obj.SetActive(false);
        Engine.Destroy(Obj);
    }

    /// <summary>Stores the flags before a caller can change them.</summary>
    internal void NoteSwitches() =>
        created ??= new(m_SceneChangeDestroy, m_SceneChangeClose, m_IsBackHighPriority, m_OutsideClose, m_IsUseBlur);

    /// <summary>Restores what the last caller of <see cref="GUIMgr.ShowUI{T}"/> may have changed.</summary>
    internal void ForgetLastCaller()
    {
        if (created is { } flags)
            (m_SceneChangeDestroy, m_SceneChangeClose, m_IsBackHighPriority, m_OutsideClose, m_IsUseBlur) = flags;
        clickOverride = null;
    }

    /// <summary>
    /// Starts the closing animation of a popup that has an <see cref="Entrance"/>. Touches go through the popup from now on.
    /// </summary>
    /// <returns>false if there is no such animation.</returns>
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

    /// <returns>Whether the closing animation has ended.</returns>
    internal bool HasLeft() => layout is not { OwnActive: true };

    /// <summary>Prepares the window for the next time.</summary>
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

    /// <summary>Calls a method of each view. An error in one view doesn't stop the others.</summary>
    private void ForEachView(Action<GUIWindowBase> step)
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
