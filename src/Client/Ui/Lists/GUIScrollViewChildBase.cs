using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// Base class for the slots of <see cref="GUICurvedScrollView"/> and the rows of <see cref="GUIMultipleScrollView"/>. Measures its content,
/// and adapts its widget and touch area to it.
/// </summary>
public class GUIScrollViewChildBase : DragItem, IOnClick
{
    /// <summary>Whether to measure the content. Otherwise the next two fields give the size.</summary>
    public bool useCalcWidgetBounds = true;

    public float manualBoundsX;
    public float manualBoundsY;

    /// <summary>Whether the touch area gets the size of the slot.</summary>
    public bool autoBoxCollider = true;

    private RowWidgets? widgets;
    private UIWidget widget = null!;

    /// <summary>Dragging a slot scrolls the list instead of moving the slot.</summary>
    public GUIScrollViewChildBase() => interactable = false;

    /// <summary>Bounds of the slot in the space of this object.</summary>
    public Box Bounds { get; set; }

    public float Width => Bounds.Size.X;

    public float Height => Bounds.Size.Y;

    /// <summary>Index of the entry that the slot shows. Only a <see cref="GUICurvedScrollView"/> sets it.</summary>
    public int Index { get; set; }

    public bool IsUsingSlot { get; set; }

    public bool EnableCollider => collider2D is { Enabled: true };

    protected bool bCollider { get; private set; }

    /// <summary>Never called, and neither is <see cref="OnClose"/>. `src/README.md` explains why unused names stay.</summary>
    public virtual void OnShow() { }

    public virtual void OnClose() { }

    /// <summary>Called when the <see cref="GUICurvedScrollView"/> of the slot is destroyed.</summary>
    public virtual void OnDispose() { }

    public virtual void OnClick() { }

    public virtual void SetCollider(bool isEnable)
    {
        collider2D ??= Obj.Get<BoxArea>() ?? Obj.Add<BoxArea>();
        collider2D.Enabled = bCollider = isEnable;
    }

    /// <summary>Measures the slot. <see cref="GUIMultipleScrollView"/> does this after a row was filled.</summary>
    public void UpdateBounds()
    {
        widget ??= Obj.Get<UIWidget>() ?? Obj.Add<UIWidget>();
        // Ignore the slot's own widget, because it still has the old size.
        bool wasExcepted = widget.mExceptBound;
        widget.mExceptBound = true;
        Box measured = UiBounds.Of(Transform, Transform, true);
        widget.mExceptBound = wasExcepted;
        if (!useCalcWidgetBounds)
        {
            Vec3 half = new(manualBoundsX / 2, manualBoundsY / 2, 0);
            measured = new(measured.Center - half, measured.Center + half);
        }
        Bounds = measured;
        RefreshWidgetBound();
    }

    /// <summary>Adapts the touch area and the widget to the size of the slot.</summary>
    public void RefreshWidgetBound()
    {
        if (autoBoxCollider && collider2D.IsAlive())
        {
            collider2D.size = new(Width, Height);
            collider2D.offset = new(
                ((int)widget.pivot % 3) switch
                {
                    0 => Width / 2,
                    2 => -Width / 2,
                    _ => Bounds.Center.X,
                },
                Bounds.Center.Y
            );
        }
        widget.Resize((int)Width, (int)Height);
    }

    /// <param name="offsetDepth">Raises all widgets of the slot by ten times this value above their original depths.</param>
    public void OnSetDepth(int offsetDepth) => Widgets.Lift(offsetDepth * 10);

    /// <summary>Colours the widgets of the slot. White restores the original colours.</summary>
    public void SetWidgetColor(Color _col) => Widgets.Tint(_col);

    public void OnHideObject(bool isHide) => widget.alpha = isHide ? 0 : 1;

    public void SetActive(bool isActive) => Obj.SetActive(isActive);

    private RowWidgets Widgets => widgets ??= new(Obj);

    protected override void HookCreated()
    {
        base.HookCreated();
        collider2D ??= Obj.Add<BoxArea>();
        UpdateBounds();
        widgets = new(Obj);
    }

    protected override IEnumerator? HookFirstRun()
    {
        dragScroll = Obj.Get<DragScroll>() ?? Obj.Add<DragScroll>();
        base.HookFirstRun();
        RefreshWidgetBound();
        if (widget.depth <= 9)
            widget.depth = 1;
        OnHideObject(false);
        return null;
    }
}
