using Gantry;

namespace Trellis;

/// <summary>
/// Lays out its children by their real size: each column as wide, each row as high as its largest cell.
/// Acts only when <see cref="Reposition"/> is called; a table within a table is laid out first by the caller.
/// </summary>
public class Table : UIWidgetContainer
{
    public enum Direction
    {
        Down,
        Up,
    }

    /// <summary>0 = all in one row.</summary>
    public int columns;

    public Direction direction;

    /// <summary>Where the origin lies in the whole block.</summary>
    public UIWidget.Pivot pivot;

    /// <summary>Where a child lies in its cell.</summary>
    public UIWidget.Pivot alignInCell;

    /// <summary>Half the gap between cells.</summary>
    public Vec2 padding;

    /// <summary>Inactive children take no cell.</summary>
    public bool skipInactive = true;

    public HandlerList onLaidOut = new();

    public List<Transform> GetChildList() => ChildList.Of(Transform, skipInactive);

    [TrellisEventHandler]
    public void Reposition()
    {
        List<Transform> children = GetChildList();
        Box[] sizes = new Box[children.Count];
        for (int i = 0; i < sizes.Length; i++)
            sizes[i] = UiBounds.Of(children[i], children[i], !skipInactive).Scaled(children[i].LocalScale);
        TableCells.Place(children, sizes, columns, direction, pivot, alignInCell, padding);
        onLaidOut.Run(this);
    }
}
