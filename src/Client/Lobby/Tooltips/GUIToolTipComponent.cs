namespace RuneClash.Lobby;

/// <summary>Opens a tooltip when its object is clicked.</summary>
public sealed class GUIToolTipComponent : Component
{
    /// <summary>Horizontal distance from the middle of the object to the tooltip.</summary>
    public int offsetX;

    /// <summary>Vertical distance from the middle of the object to the tooltip.</summary>
    public int offsetY;

    /// <summary>The point of the tooltip that is placed at this offset.</summary>
    public UIWidget.Pivot anchor;

    /// <summary>The text, or its key.</summary>
    public string msg = "";

    private string title = "";

    public void Initialize(string title, string msg) => (this.title, this.msg) = (title, msg);

    [TrellisEventHandler]
    public void OnClick() => PopupTooltip.Show(Transform, title, StringTable.Get(msg), new(offsetX, offsetY), anchor);
}
