namespace RuneClash.Ui;

/// <summary>All widgets of a row with their original depths and colours.</summary>
internal sealed class RowWidgets
{
    private readonly List<(UIWidget Widget, int Depth, Color Color)> all = [];

    public RowWidgets(SceneObject row)
    {
        foreach (UIWidget widget in row.All<UIWidget>(true))
            all.Add((widget, widget.depth, widget.color));
    }

    /// <summary>
    /// Colours all widgets except those with <see cref="UIWidget.mExceptBound"/>, and gives them their original alpha. White restores the
    /// original colours.
    /// </summary>
    public void Tint(Color color)
    {
        foreach ((UIWidget widget, _, Color own) in all)
            if (widget is { mExceptBound: false } && widget.IsAlive())
                widget.color = color == Color.White ? own : color with { A = own.A };
    }

    public void Lift(int depth)
    {
        foreach ((UIWidget widget, int own, _) in all)
            if (widget.IsAlive())
                widget.depth = depth + own;
    }
}
