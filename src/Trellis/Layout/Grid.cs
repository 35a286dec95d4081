using Gantry;

namespace Trellis;

/// <summary>Lays out its children in cells of equal size. Does so only when <see cref="Reposition"/> is called.</summary>
public class Grid : UIWidgetContainer
{
    public enum Arrangement
    {
        /// <summary>Fills a row, then the next below.</summary>
        Horizontal,

        /// <summary>Fills a column, then the next to the right.</summary>
        Vertical,
    }

    public float cellWidth = 200;
    public float cellHeight = 200;
    public Arrangement arrangement;

    /// <summary>
    /// Number of cells in a row, or in a column if <see cref="arrangement"/> is vertical. 0 = all cells in one row or column.
    /// </summary>
    public int maxPerLine;

    /// <summary>
    /// Which point of the grid is at the origin of this object. The edges of the grid run through the centres of its outer cells.
    /// </summary>
    public UIWidget.Pivot pivot;

    /// <summary>Inactive children take no cell.</summary>
    public bool skipInactive = true;

    public HandlerList onLaidOut = new();

    public List<Transform> GetChildList() => ChildList.Of(Transform, skipInactive);

    [TrellisEventHandler]
    public void Reposition()
    {
        List<Transform> children = GetChildList();
        int perLine = maxPerLine > 0 ? Math.Min(maxPerLine, children.Count) : children.Count;
        int lines = perLine > 0 ? (children.Count + perLine - 1) / perLine : 0;
        (int columns, int rows) = arrangement == Arrangement.Horizontal ? (perLine, lines) : (lines, perLine);
        Vec2 offset = UIWidget.OffsetOf(pivot);
        Vec2 first = new(-offset.X * (columns - 1) * cellWidth, (1 - offset.Y) * (rows - 1) * cellHeight);
        for (int i = 0; i < children.Count; i++)
        {
            (int column, int row) = arrangement == Arrangement.Horizontal ? (i % perLine, i / perLine) : (i / perLine, i % perLine);
            children[i].LocalPosition = new(first.X + column * cellWidth, first.Y - row * cellHeight, children[i].LocalPosition.Z);
        }
        onLaidOut.Run(this);
    }
}
