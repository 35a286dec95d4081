namespace RuneClash.Ui;

/// <summary>
/// Base class for the rows of a <see cref="UIReuseScrollView"/> and for cards. The list uses a row again for other entries, so the row must
/// not keep anything of the former entry. Dragging a row scrolls the list, so <see cref="OnDragStart"/> does nothing.
/// </summary>
public class cUIScrollListBase : DragItem
{
    private RowWidgets? widgets;

    public UIListItem? ListItem { get; internal set; }

    /// <summary>The last value that <see cref="SetCollider"/> got.</summary>
    protected bool bCollider { get; private set; }

    public override void OnDragStart() { }

    public virtual void Select(bool on, UIReuseScrollView.SelectFrom from) { }

    /// <summary>
    /// Called after scrolling and some other changes have placed the rows anew. Tells whether the row's index has changed since the last
    /// call.
    /// </summary>
    public virtual void OnLateChangeIndex(bool isIndexChanged) { }

    /// <summary>
    /// Tells the row whether it is in view. The view is rounded up to whole lines, so a row just behind its end may count, too. Called only
    /// if <see cref="UIReuseScrollView.updateShowState"/> is set.
    /// </summary>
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
