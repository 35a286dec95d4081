namespace RuneClash.Ui;

/// <summary>
/// Base class for the rows of a <see cref="UIReuseScrollView"/>. A row shows one entry after the other, so it must not keep anything of the
/// last one. Dragging a row scrolls the list. Subclasses that can be dragged themselves override <see cref="OnDragStart"/>.
/// </summary>
public class cUIScrollListBase : DragItem
{
    private RowWidgets? widgets;

    public UIListItem? ListItem { get; internal set; }

    /// <summary>As last set by <see cref="SetCollider"/>.</summary>
    protected bool bCollider { get; private set; }

    public override void OnDragStart() { }

    public virtual void Select(bool on, UIReuseScrollView.SelectFrom from) { }

    /// <summary>Called after the list has placed its rows. Tells whether this row shows another entry now.</summary>
    public virtual void OnLateChangeIndex(bool isIndexChanged) { }

    /// <summary>Called when the row has come into view or left it.</summary>
    public virtual void OnChangedShowState(bool isShow) { }

    /// <summary>Index of the entry that the row shows, −1 = none.</summary>
    public virtual int GetIndex() => ListItem?.Index ?? -1;

    /// <summary>Sets whether the row receives touches.</summary>
    public virtual void SetCollider(bool isEnable)
    {
        bCollider = isEnable;
        collider2D = collider2D.OrNone() ?? Obj.Get<BoxArea>();
        if (collider2D is not null)
            collider2D.Enabled = isEnable;
    }

    public bool GetColliderStatus() => GetCollider2DStatus();

    public bool GetCollider2DStatus() => (collider2D.OrNone() ?? Obj.Get<BoxArea>())?.Enabled == true;

    /// <summary>Colours the widgets of the row. White restores the original colours.</summary>
    public void SetWidgetColor(Color _col) => (widgets ??= new(Obj)).Tint(_col);

    public void SortWidgets() => widgets = new(Obj);

    protected override void HookCreated()
    {
        base.HookCreated();
        SortWidgets();
    }
}
