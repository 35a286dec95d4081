namespace RuneClash.Ui;

/// <summary>
/// A scroll view for lists that create only the rows near the view. Their whole length can't be measured, so the list has to set
/// <see cref="Content"/>.
/// </summary>
public class SizedScrollView : ScrollView
{
    /// <summary>Bounds of the whole content in the space of this object.</summary>
    public Box Content { get; set; }

    public override Box bounds => Content;
}
