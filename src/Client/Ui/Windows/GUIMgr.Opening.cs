namespace RuneClash.Ui;

// A window opens in the very frame in which it is asked for, unless the screen fades or another is closing: then as soon as
// that is over. What waits is looked at before and after the frame's first runs, so nobody sees a window without its data.
public partial class GUIMgr
{
    private sealed class Opening(GUIWindow window, object?[] param, Action<GUIWindow>? func)
    {
        public readonly GUIWindow Window = window;
        public readonly object?[] Param = param;
        public readonly Action<GUIWindow>? Func = func;
        public bool IsActivated;
    }

    private readonly List<Opening> openings = [];

    /// <summary>Whoever asks for a window now is too late.</summary>
    public bool OpensNothing { get; set; }

    /// <param name="func">Runs once the window is shown; it hands over the data.</param>
    /// <param name="stackId">Other than 0 where one class must be there several times, each known by its number.</param>
    public void ShowUI<T>(Action<GUIWindow>? func = null, int stackId = 0, object?[]? param = null)
        where T : GUIWindow, new()
    {
        if (OpensNothing)
            return;
        GUIWindow? window = GetUI<T>(stackId);
        if (window == null || stackId == 0 && window.Stackable_)
            window = LoadUI<T>();
        if (!window.HasLayout)
        {
            Log.Error($"[GUIMgr]LoadUI is failed, {typeof(T).Name}: there is no layout \"{window.m_PrefabPath}\"");
            DestroyUI(window);
            return;
        }
        if (IsFree(window))
            window.ForgetLastCaller();
        window.StackId_ = stackId;
        // the first of a scene arrives in an empty room: there is nothing to cover
        if (window.IsAllHide && open.Count > 0)
            SetTweenFade(true);
        Opening opening = new(window, param ?? [], func);
        openings.Add(opening);
        Advance(opening);
    }

    protected override void HookFrame()
    {
        keyboard.Advance(openings.Count > 0 || m_IsFadeTweening ? null : GetLastWindow());
        keyboard.ShowPlace(keyboardMark.OrNone());
        AdvanceLeaving();
        AdvanceClosings();
        AdvanceOpenings();
    }

    protected override void HookLate()
    {
        AdvanceOpenings();
        // Whatever became of the window for which the screen was covered, the player sees it again.
        if (openings.Count == 0 && closings.Count == 0 && Spr_Fade is { IsLive: false, Obj.Active: true })
            SetTweenFade(false);
        DimBelowPopups();
    }

    /// <summary>Between two messages the light does not flash up.</summary>
    private void DimBelowPopups()
    {
        GUIWindow? popup = null;
        for (int i = open.Count - 1; i >= 0 && popup == null && !open[i].IsAllHide; i--)
            if (open[i].IsUseBlur)
                popup = open[i];
        if (popup != null || openings.Count == 0)
            ShowPopupBg(popup != null, popup == null ? 0 : popup.GetDepth() - 1);
    }

    private void AdvanceOpenings()
    {
        // Callbacks open and close others.
        for (int i = 0; i < openings.Count; i++)
            if (Advance(openings[i]))
                i = -1;
    }

    /// <returns>Whether it is no longer waiting.</returns>
    private bool Advance(Opening opening)
    {
        GUIWindow window = opening.Window;
        if (!window.IsAlive())
        {
            openings.Remove(opening);
            Log.Error($"{window.GetType().Name} was destroyed before it could be shown.");
            SetTweenFade(false);
            return true;
        }
        if (m_IsFadeTweening || m_IsDoingCloseProcess)
            return false;
        // a page that came in between has put it away again
        if (!opening.IsActivated || !window.Obj.Active)
            Activate(opening);
        if (!window.IsInit)
            return false;
        openings.Remove(opening);
        Show(opening);
        return true;
    }

    private void Activate(Opening opening)
    {
        GUIWindow window = opening.Window;
        opening.IsActivated = true;
        if (window.IsLeaving)
            EndLeaving(window);
        LastUIPath = window.m_PrefabPath;
        if (IsClosed(window))
            window.Transform.SetParent(VisibleRoot?.Transform, false);
        if (!window.IsInit)
            PanelOf(window).alpha = 0;
        window.Obj.SetActive(true);
        window.SetOutGameBackGround();
    }

    private void Show(Opening opening)
    {
        GUIWindow window = opening.Window;
        try
        {
            Place(window);
            window.NoteSwitches();
            // whoever held a button of its last showing did not mean this one's
            UICamera.Refill(
                window.Transform,
                () =>
                {
                    window.onShow(opening.Param);
                    window.onEnable();
                    SetTweenFade(false);
                    opening.Func?.Invoke(window);
                }
            );
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{window.GetType().Name} is shown");
        }
    }

    /// <summary>In front of all others; those that a full-screen window covers go.</summary>
    private void Place(GUIWindow window)
    {
        UICamera.ExpectDoubleClick();
        if (window.IsAllHide)
            HideOthers(window);
        int depth = SetDepth(window);
        open.Remove(window);
        // a message that stays above all is what the player answers first
        int above = open.FindIndex(other => other.m_CustomDepth > window.m_CustomDepth && other.IsVisible());
        open.Insert(above < 0 ? open.Count : above, window);
        window.SetPanelDepth(depth);
        PanelOf(window).alpha = 1;
    }

    private void HideOthers(GUIWindow shown)
    {
        foreach (GUIWindow other in open.ToArray())
        {
            if (other == shown || other.m_CustomDepth > 0)
                continue;
            other.onInvisible();
            other.Obj.Rest();
            PutAway(other);
        }
    }

    private void PutAway(GUIWindow window)
    {
        window.Transform.SetParent(InvisibleRoot?.Transform, false);
        window.Obj.SetActive(false);
    }

    /// <summary>A closed one of that class, else a new one; inactive.</summary>
    private GUIWindow LoadUI<T>()
        where T : GUIWindow, new()
    {
        // One that is only hidden, or still waits for its turn, has somebody else's message in it.
        if (Latest<T>(IsFree) is { } free)
            return free;
        T window;
        UiSound.IsMuted = true;
        try
        {
            SceneObject obj = Engine.New(typeof(T).Name, VisibleRoot?.Transform);
            obj.Layer = RootPanel.OrNone()?.Obj.Layer ?? obj.Layer;
            window = obj.Add<T>();
            window.Manager = this;
            PanelOf(window);
            window.InitUIPanelOriginDepth();
            obj.SetActive(false);
        }
        finally
        {
            UiSound.IsMuted = false;
        }
        if (!windows.TryGetValue(typeof(T), out List<GUIWindow>? all))
            windows.Add(typeof(T), all = []);
        all.Add(window);
        return window;
    }

    private bool IsFree(GUIWindow window) =>
        (!window.Obj.Active || window.IsLeaving) && !open.Contains(window) && !openings.Exists(opening => opening.Window == window);

    private static Panel PanelOf(GUIWindow window) => window.Obj.Get<Panel>() ?? window.Obj.Add<Panel>();
}
