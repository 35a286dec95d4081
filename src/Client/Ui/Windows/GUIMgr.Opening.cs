namespace RuneClash.Ui;

// A popup usually opens in the frame in which it is requested. A new one is not ready before its `HookFirstRun`, so HookLate checks the
// waiting windows again. If the screen is fading out, as it does when one full-screen window replaces another, or if a window is closing,
// windows open as soon as that is over.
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

    /// <summary>
    /// Ignores all requests to open a window. Set while the client handles a reply that came after the player had left the lobby.
    /// </summary>
    public bool OpensNothing { get; set; }

    /// <param name="func">Runs when the window is shown, and passes the data to it.</param>
    /// <param name="stackId">
    /// A number other than 0 identifies the window: the next call with the same number uses it again. Without a number, each call opens
    /// another window if the class is <see cref="GUIWindow.Stackable_"/>.
    /// </param>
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
        // The first window of a scene needs no fade, because there is nothing to cover.
        if (window.IsAllHide && open.Count > 0)
            SetTweenFade(true);
        Opening opening = new(window, param ?? [], func);
        openings.Add(opening);
        Advance(opening);
    }

    protected override void HookFrame()
    {
        keyboard.Advance(openings.Count > 0 || m_IsFadeTweening ? null : GetLastWindowWithoutPopupTutorial());
        keyboard.ShowPlace(keyboardMark.OrNone());
        AdvanceLeaving();
        AdvanceClosings();
        AdvanceOpenings();
    }

    protected override void HookLate()
    {
        AdvanceOpenings();
        // Fade in again, even if the window for which the screen has faded out was not shown.
        if (openings.Count == 0 && closings.Count == 0 && Spr_Fade is { IsLive: false, Obj.Active: true })
            SetTweenFade(false);
        DimBelowPopups();
    }

    /// <summary>
    /// Dims the screen behind the front popup. Popups without <see cref="GUIWindow.m_IsUseBlur"/> don't count. Keeps it dark while the next
    /// window opens, so that it doesn't flash between two messages.
    /// </summary>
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
        // The callbacks may open and close other windows, so start again.
        for (int i = 0; i < openings.Count; i++)
            if (Advance(openings[i]))
                i = -1;
    }

    /// <returns>Whether the window is no longer waiting.</returns>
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
        // Activate the window again if a full-screen window that was opened meanwhile has hidden it.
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
            // The window may already be open with other content. If the player is pressing one of its buttons, or clicks it a second time,
            // he doesn't mean the new content. `Refill` ignores such clicks.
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

    /// <summary>Puts the window in front of all windows without a custom depth. A full-screen window hides them.</summary>
    private void Place(GUIWindow window)
    {
        UICamera.ExpectDoubleClick();
        if (window.IsAllHide)
            HideOthers(window);
        int depth = SetDepth(window);
        open.Remove(window);
        // Windows with a higher custom depth stay in front.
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

    /// <summary>Returns a closed window of this class, or creates one.</summary>
    private GUIWindow LoadUI<T>()
        where T : GUIWindow, new()
    {
        // Don't use a window that is only hidden or still waiting, because it has another message in it.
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

    /// <summary>Whether the window is open or waits to open.</summary>
    internal bool IsInUse(GUIWindow? window) => window.IsAlive() && !IsFree(window);

    private bool IsFree(GUIWindow window) =>
        (!window.Obj.Active || window.IsLeaving) && !open.Contains(window) && !openings.Exists(opening => opening.Window == window);

    private static Panel PanelOf(GUIWindow window) => window.Obj.Get<Panel>() ?? window.Obj.Add<Panel>();
}
