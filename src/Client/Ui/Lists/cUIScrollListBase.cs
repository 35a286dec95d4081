namespace RuneClash.Ui;

/// <summary>
/// Base of what a row of a long list shows. The same row is given ever new entries, so it must keep nothing of the last one.
/// A drag on it moves the list; a subclass that can be dragged itself overrides <see cref="OnDragStart"/> again.
/// </summary>
public class cUIScrollListBase : DragItem
{
    private RowWidgets? widgets;

    public UIListItem? ListItem { get; internal set; }

    /// <summary>As last set by <see cref="SetCollider"/>.</summary>
    protected bool bCollider { get; private set; }

    public override void OnDragStart() { }

    public virtual void Select(bool on, UIReuseScrollView.SelectFrom from) { }

    /// <summary>After a step of scrolling.</summary>
    public virtual void OnLateChangeIndex(bool isIndexChanged) { }

    /// <summary>The row came into view or left it.</summary>
    public virtual void OnChangedShowState(bool isShow) { }

    /// <summary>The entry that the row shows, −1 = none.</summary>
    public virtual int GetIndex() => ListItem?.Index ?? -1;

    /// <summary>Whether the row takes touches.</summary>
    public virtual void SetCollider(bool isEnable)
    {
        bCollider = isEnable;
        collider2D = collider2D.OrNone() ?? Obj.Get<BoxArea>();
        if (collider2D is not null)
            collider2D.Enabled = isEnable;
    }

    public bool GetColliderStatus() => GetCollider2DStatus();

    public bool GetCollider2DStatus() => (collider2D.OrNone() ?? Obj.Get<BoxArea>())?.Enabled == true;

    /// <summary>White gives back the authored colours.</summary>
    public void SetWidgetColor(Color _col) => (widgets ??= new(Obj)).Tint(_col);

    public void SortWidgets() => widgets = new(Obj);

    protected override void HookCreated()
    {
        base.HookCreated();
        SortWidgets();
    }
}
