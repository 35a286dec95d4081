/*
 * Init stores the label text and the click callback, and Active then switches the look and touch
 * areas of the listed parts without touching that callback.
 */
namespace RuneClash.Ui;

/// <summary>A button that consists of several parts, which are enabled and dimmed together.</summary>
public class ActionButton : Component
{
    public List<UIButton> uibutton = [];
    public List<UIWidget> widget = [];
    public List<BoxArea> coll2D = [];
    public UILabel? textLabel;

    private Action? action;

    /// <summary>
    /// Calling it again replaces the earlier action, and null makes clicks do nothing.
    /// </summary>
    public void Init(string msg, Action? action)
    {
        textLabel.Write(msg);
        this.action = action;
    }

    public void Active(bool active)
    {
        foreach (UIButton button in uibutton)
            if (button.IsAlive())
                button.ShowState(UIButton.State.Normal, true);
        // Inactive parts get alpha 0.5, and entries no longer alive are skipped.
        foreach (UIWidget part in widget)
            if (part.IsAlive())
                part.alpha = active ? 1 : 0.5f;
        foreach (BoxArea area in coll2D)
            if (area.IsAlive())
                area.Enabled = active;
    }

    [TrellisEventHandler]
    public void OnClick() => action?.Invoke();
}
