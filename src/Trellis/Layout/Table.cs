using Gantry;

namespace Trellis;

/// <summary>
/// Lays out its children in rows and columns that follow the size of their content. Does so only when <see cref="Reposition"/> is called.
/// For nested tables the caller has to call the inner ones first.
/// </summary>
public class Table : UIWidgetContainer
{
    public enum Direction
    {
        Down,
        Up,
    }

    /// <summary>Number of columns. 0 = all children in one row.</summary>
    public int columns;

    public Direction direction;

    /// <summary>
    /// Which point of the table is at the origin of this object. The table can be misplaced if the rows go up or the last row is not full.
    /// </summary>
    public UIWidget.Pivot pivot;

    /// <summary>Position of a child in its cell.</summary>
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
