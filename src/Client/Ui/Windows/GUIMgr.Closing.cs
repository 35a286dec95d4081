namespace RuneClash.Ui;

public partial class GUIMgr
{
    private readonly List<(GUIWindow Window, bool IsDestroy)> closings = [];
    private readonly List<GUIWindow> leaving = [];
    private int closing;
    private bool isFadingOut;

    /// <summary>The screen is on its way to being covered. A tween that was stopped covers nothing: nobody waits for it.</summary>
    private bool m_IsFadeTweening => isFadingOut && Spr_Fade is { IsLive: true, value: < 1 };

    private bool m_IsDoingCloseProcess => closing > 0;

    /// <summary>A popup goes at once, a full-screen window when the screen is covered.</summary>
    /// <param name="isDestroy">The scene ends: the lobby need not open its main window again.</param>
    public void CloseUI(GUIWindow? window, bool isDestroy = false)
    {
        if (!window.IsAlive() || closings.Exists(waiting => waiting.Window == window))
            return;
        // Whoever closes a window before it was shown does not want to see it.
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

    /// <summary>At once, without a fade.</summary>
    public void CloseUI<T>()
        where T : GUIWindow
    {
        if (GetUI<T>() is not { } window)
            return;
        openings.RemoveAll(opening => opening.Window == window);
        CloseUIProcess(window, false);
    }

    /// <summary>The end of a scene: destroys or closes all windows, as each wants it.</summary>
    /// <param name="force">Destroys all.</param>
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
        // also one that a full-screen window hides: it listens to others until it hears that it is closed
        if (open.Remove(window) || window.IsVisible())
            window.onClose();
        window.onDestroy();
    }

    /// <param name="isFade">true: covers the screen, and every later window waits for it; false: uncovers it.</param>
    public void SetTweenFade(bool isFade)
    {
        if (!Spr_Fade.IsAlive())
            return;
        isFadingOut = isFade;
        float now = Spr_Fade.value;
        // Behind a cover that is on its way the player would press what is about to go.
        if (Spr_Fade.Obj.Get<BoxArea>() is { } area)
            area.Enabled = isFade;
        Spr_Fade.Obj.SetActive(isFade || now > 0);
        (Spr_Fade.from, Spr_Fade.to) = (now, isFade ? 1 : 0);
        Spr_Fade.PlayForward();
        Spr_Fade.ResetToBeginning();
        Spr_Fade.onFinished.Set(EndFade);
    }

    /// <summary>What opens next comes out of the dark.</summary>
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
            // a popup stands in the room of the page below it
            open.FindLast(static window => window.IsVisible() && window.IsAllHide)?.SetOutGameBackGround();
        }
        finally
        {
            closing--;
        }
        if (!isDestroy && open.Count == 0 && openings.Count == 0)
            ShowMainWindow?.Invoke();
    }

    /// <summary>What it was still showing to the player does not go on the next time.</summary>
    private void Retire(GUIWindow window)
    {
        PutAway(window);
        window.Obj.EndRest();
    }

    /// <summary>The full-screen window in front and all above it, from below: the goods bar ends where the one in front wants it.</summary>
    private void ShowRemaining()
    {
        // what a lesson says lies in front of the window that is meant
        GUIWindow? top = open.FindLast(static window => window is not GUIWindow_PopupTutorial);
        int page = open.FindLastIndex(static window => window.IsAllHide);
        foreach (GUIWindow window in open.Skip(page).ToArray())
        {
            // What another does when it hears of its return may close this one.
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
