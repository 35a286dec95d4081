namespace RuneClash.Ui;

/// <summary>Lays out chosen widgets of the same parent like a table. Inactive widgets leave no gap.</summary>
public class UIReposition : Component
{
    public List<UIWidget> _list = [];
    public Table.Direction _direction;

    /// <summary>
    /// The point of the table that lies at the origin of the widgets' parent. The table can be misplaced if the rows go up or the last row
    /// is not full.
    /// </summary>
    public UIWidget.Pivot _pivot;

    /// <summary>Position of a widget in its cell.</summary>
    public UIWidget.Pivot _cellAlignment;

    /// <summary>Half the gap between cells.</summary>
    public Vec2 _padding;

    /// <summary>Number of columns. Below 1 = all widgets in one row.</summary>
    public int _columns;

    [TrellisEventHandler]
    public void Play() => Process();

    public void Process()
    {
        List<UIWidget> shown = [.. _list.Where(static widget => widget.IsAlive() && widget.IsLive)];
        if (shown.Count == 0)
            return;
        Box[] sizes = [.. shown.Select(static widget => UiBounds.Own(widget).Scaled(widget.Transform.LocalScale))];
        if (sizes.Any(static size => size.IsEmpty))
            Debug.LogErrorFormat("[UIReposition] Error!!   Bounds is zero!");
        TableCells.Place(
            [.. shown.Select(static widget => widget.Transform)],
            sizes,
            _columns,
            _direction,
            _pivot,
            _cellAlignment,
            _padding
        );
    }

    /// <param name="insert">Index in the list. Below 0 = at the end.</param>
    public void Add(UIWidget widget, int insert = -1)
    {
        if (!_list.Contains(widget))
            _list.Insert(insert < 0 ? _list.Count : insert, widget);
    }

    public void Remove(UIWidget widget) => _list.Remove(widget);

    public void Remove(int index)
    {
        if (index >= 0 && index < _list.Count)
            _list.RemoveAt(index);
    }
}
