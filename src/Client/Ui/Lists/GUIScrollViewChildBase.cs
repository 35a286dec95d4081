using System.Collections;

namespace RuneClash.Ui;

/// <summary>Base of a slot in curved lists and of a row in lists of several kinds. It knows how large it is, and its widget and touch area follow.</summary>
public class GUIScrollViewChildBase : DragItem, IOnClick
{
    /// <summary>Off: as large as the two numbers say.</summary>
    public bool useCalcWidgetBounds = true;

    public float manualBoundsX;
    public float manualBoundsY;

    /// <summary>The touch area is as large as the slot.</summary>
    public bool autoBoxCollider = true;

    private RowWidgets? widgets;
    private UIWidget widget = null!;

    /// <summary>A pull moves the list. Slots that can be dragged themselves say so.</summary>
    public GUIScrollViewChildBase() => interactable = false;

    /// <summary>In this object's space.</summary>
    public Box Bounds { get; set; }

    public float Width => Bounds.Size.X;

    public float Height => Bounds.Size.Y;

    /// <summary>The entry that the slot shows.</summary>
    public int Index { get; set; }

    public bool IsUsingSlot { get; set; }

    public bool EnableCollider => collider2D is { Enabled: true };

    protected bool bCollider { get; private set; }

    public virtual void OnShow() { }

    public virtual void OnClose() { }

    /// <summary>The slot is about to be destroyed.</summary>
    public virtual void OnDispose() { }

    public virtual void OnClick() { }

    public virtual void SetCollider(bool isEnable)
    {
        collider2D ??= Obj.Get<BoxArea>() ?? Obj.Add<BoxArea>();
        collider2D.Enabled = bCollider = isEnable;
    }

    /// <summary>After its content changed.</summary>
    public void UpdateBounds()
    {
        widget ??= Obj.Get<UIWidget>() ?? Obj.Add<UIWidget>();
        // The slot's own widget must not count: it still has the old size.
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

    /// <summary>Touch area and widget take the slot's size.</summary>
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

    /// <param name="offsetDepth">Ten for each step.</param>
    public void OnSetDepth(int offsetDepth) => Widgets.Lift(offsetDepth * 10);

    /// <summary>White gives back the authored colours.</summary>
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
