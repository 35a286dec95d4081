namespace RuneClash.Ui;

/// <summary>
/// Base class for popups that are part of another window's layout. No popup uses it now. Keep it anyway: <c>src/README.md</c> explains why
/// the names of the game are fixed.
/// </summary>
public class PopupBase : Component
{
    private readonly List<Panel> childPanels = [];
    private Panel? panel;

    public bool isOpen { get; private set; }

    public bool IsClosed => !isOpen;

    public Panel? UiPanel => panel;

    public int PanelCount { get; private set; }

    /// <summary>Called when the popup closes.</summary>
    public Action<PopupBase>? OnClosed { get; set; }

    public virtual bool IsCloseableByUser() => true;

    public virtual void onShow(object?[] parameters) { }

    public virtual void onClose() { }

    public virtual void OnCreated(Action<PopupBase>? onClosed, int panelDepth)
    {
        Obj.SetLayerDeep(Layers.Find("UI_Popup"));
        if (panel == null)
        {
            panel = Obj.Below<Panel>(true);
            Init_ChildPanel();
        }
        if (panel.IsAlive())
        {
            panel.depth = panelDepth;
            ChildPanelDepthRefresh();
        }
        isOpen = true;
        OnClosed = onClosed;
        PanelCount = (panel == null ? 0 : 1) + childPanels.Count;
        Obj.SetActive(true);
    }

    public virtual void ClosePopup()
    {
        if (!isOpen)
            return;
        isOpen = false;
        onClose();
        Obj.SetActive(false);
        OnClosed?.Invoke(this);
    }

    public virtual bool OnClickBackground()
    {
        ClosePopup();
        return false;
    }

    protected virtual void Init_ChildPanel()
    {
        Obj.All(childPanels, true);
        if (panel is not null)
            childPanels.Remove(panel);
    }

    /// <summary>Gives each panel a higher depth than the one before.</summary>
    protected virtual void ChildPanelDepthRefresh()
    {
        for (int i = 0; i < childPanels.Count; i++)
            if (childPanels[i].IsAlive())
                childPanels[i].depth = panel!.depth + i + 1;
    }
}
