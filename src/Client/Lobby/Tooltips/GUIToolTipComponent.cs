namespace RuneClash.Lobby;

/// <summary>Makes a part of a window explain itself when it is touched.</summary>
public sealed class GUIToolTipComponent : Component
{
    /// <summary>From the middle of the part to the note.</summary>
    public int offsetX;
    public int offsetY;

    /// <summary>The point of the note that comes to lie there.</summary>
    public UIWidget.Pivot anchor;

    /// <summary>A text or its key.</summary>
    public string msg = "";

    private string title = "";

    public void Initialize(string title, string msg) => (this.title, this.msg) = (title, msg);

    [TrellisEventHandler]
    public void OnClick() => PopupTooltip.Show(Transform, title, StringTable.Get(msg), new(offsetX, offsetY), anchor);
}
