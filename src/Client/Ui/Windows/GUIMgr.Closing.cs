namespace RuneClash.Ui;

public partial class GUIMgr
{
    private readonly List<(GUIWindow Window, bool IsDestroy)> closings = [];
    private readonly List<GUIWindow> leaving = [];
    private int closing;
    private bool isFadingOut;

    /// <summary>
    /// Whether the screen is fading out. Also checks the tween, because <see cref="isFadingOut"/> stays true if the tween was stopped.
    /// </summary>
    private bool m_IsFadeTweening => isFadingOut && Spr_Fade is { IsLive: true, value: < 1 };

    private bool m_IsDoingCloseProcess => closing > 0;

    /// <summary>Closes a window. If it is a visible full-screen window, the screen fades out first.</summary>
    /// <param name="isDestroy">true: the lobby doesn't open its main window, even if this was the last open window.</param>
    public void CloseUI(GUIWindow? window, bool isDestroy = false)
    {
        if (!window.IsAlive() || closings.Exists(waiting => waiting.Window == window))
            return;
        // If the window was not shown yet, don't show it any more.
        openings.RemoveAll(opening => opening.Window == window);
        if (!window.IsAllHide || !window.IsVisible())
        {
            CloseUIProcess(window, isDestroy);
            return;
        }
        SetTweenFade(true);
        closings.Add((window, isDestroy));
        if (!m_IsFadeTweening)
            AdvanceClosings();
    }

    /// <summary>Closes the window of this class that was created last, without a fade.</summary>
    public void CloseUI<T>()
        where T : GUIWindow
    {
        if (GetUI<T>() is not { } window)
            return;
        openings.RemoveAll(opening => opening.Window == window);
        CloseUIProcess(window, false);
    }

    /// <summary>
    /// Destroys, closes or keeps each window, depending on its flags. Called at the end of a scene, and before the game starts again.
    /// </summary>
    /// <param name="force">Destroys all windows.</param>
    public void DestroyAll(bool force)
    {
        foreach (GUIWindow window in Obj.All<GUIWindow>(true))
        {
            if (force || window.IsSceneChangeDestroy)
                DestroyUI(window);
            else if (window.IsSceneChangeClose)
                CloseUI(window, true);
        }
    }

    public void DestroyUI(GUIWindow? window, bool force = false)
    {
        if (!window.IsAlive() || window.Obj.IsLeaving)
            return;
        window.EndRoutines();
        windows.Remove(window.GetType());
        closings.RemoveAll(waiting => waiting.Window == window);
        openings.RemoveAll(opening => opening.Window == window);
        leaving.Remove(window);
        // Also call onClose for a window that a full-screen one hides, because it still listens to events.
        if (open.Remove(window) || window.IsVisible())
            window.onClose();
        window.onDestroy();
    }

    /// <param name="isFade">true: fades the screen out, and windows open only after that. false: fades it in.</param>
    public void SetTweenFade(bool isFade)
    {
        if (!Spr_Fade.IsAlive())
            return;
        isFadingOut = isFade;
        float now = Spr_Fade.value;
        // Block touches while the screen fades out, because what the player sees is about to disappear.
        if (Spr_Fade.Obj.Get<BoxArea>() is { } area)
            area.Enabled = isFade;
        Spr_Fade.Obj.SetActive(isFade || now > 0);
        (Spr_Fade.from, Spr_Fade.to) = (now, isFade ? 1 : 0);
        Spr_Fade.PlayForward();
        Spr_Fade.ResetToBeginning();
        Spr_Fade.onFinished.Set(EndFade);
    }

    /// <summary>Covers the screen at once, so that the next window fades in.</summary>
    public void CoverAtOnce()
    {
        if (!Spr_Fade.IsAlive())
            return;
        Spr_Fade.Obj.SetActive(true);
        Spr_Fade.value = 1;
        SetTweenFade(true);
    }

    private void EndFade()
    {
        isFadingOut = false;
        if (Spr_Fade is { value: 0 })
            Spr_Fade.Obj.SetActive(false);
    }

    private void AdvanceClosings()
    {
        while (closings.Count > 0 && !m_IsFadeTweening)
        {
            (GUIWindow window, bool isDestroy) = closings[0];
            closings.RemoveAt(0);
            SetTweenFade(false);
            CloseUIProcess(window, isDestroy);
        }
    }

    private void AdvanceLeaving()
    {
        for (int i = leaving.Count - 1; i >= 0; i--)
            if (leaving[i].HasLeft())
                EndLeaving(leaving[i]);
    }

    private void EndLeaving(GUIWindow window)
    {
        leaving.Remove(window);
        Retire(window);
        window.EndLeaving();
    }

    private void CloseUIProcess(GUIWindow window, bool isDestroy)
    {
        closings.RemoveAll(waiting => waiting.Window == window);
        if (!open.Remove(window) && IsClosed(window))
            return;
        closing++;
        UICamera.ExpectDoubleClick();
        try
        {
            window.onClose();
            if (window.IsVisible() && window.Leave())
                leaving.Add(window);
            else
                Retire(window);
            ShowRemaining();
            // Popups keep the background of the full-screen window behind them.
            open.FindLast(static window => window.IsVisible() && window.IsAllHide)?.SetOutGameBackGround();
        }
        finally
        {
            closing--;
        }
        if (!isDestroy && open.Count == 0 && openings.Count == 0)
            ShowMainWindow?.Invoke();
    }

    /// <summary>Hides a closed window. Stops its clips and routines, so that they don't continue the next time.</summary>
    private void Retire(GUIWindow window)
    {
        PutAway(window);
        window.Obj.EndRest();
    }

    /// <summary>
    /// Shows the open windows, beginning with the lowest. Those behind a full-screen window stay hidden. Calls
    /// <see cref="GUIWindow.onVisible"/> of the front window.
    /// </summary>
    private void ShowRemaining()
    {
        // The overlay window of a tutorial doesn't count, even if it is in front.
        GUIWindow? top = open.FindLast(static window => window is not GUIWindow_PopupTutorial);
        int page = open.FindLastIndex(static window => window.IsAllHide);
        foreach (GUIWindow window in open.Skip(page).ToArray())
        {
            // A handler of another window may have closed this one.
            if (!open.Contains(window))
                continue;
            window.Transform.SetParent(VisibleRoot?.Transform, false);
            if (!window.Obj.Active)
            {
                window.Obj.SetActive(true);
                window.onEnable();
                window.SetRefreshChildPanelDepth();
            }
            if (window == top)
                window.onVisible();
        }
    }
}
