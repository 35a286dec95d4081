namespace RuneClash.Ui;

/// <summary>
/// A scroll view whose content exists only partly. So it can't be measured, and the owner of the list has to set its size.
/// </summary>
public class SizedScrollView : ScrollView
{
    /// <summary>Bounds of the whole content in the space of this object.</summary>
    public Box Content { get; set; }

    public override Box bounds => Content;
}
