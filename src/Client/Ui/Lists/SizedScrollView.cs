namespace RuneClash.Ui;

/// <summary>Scrolls content of which only a part is there at any time: whoever keeps the list says how far it reaches.</summary>
public class SizedScrollView : ScrollView
{
    /// <summary>In this object's space.</summary>
    public Box Content { get; set; }

    public override Box bounds => Content;
}
