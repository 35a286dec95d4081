namespace RuneClash.Lobby;

/// <summary>
/// Lets the player drag a card between his deck and the list, or within the deck. A copy follows the pointer, while the card's own slot
/// stays empty. The editor decides what happens when he drops it. This component belongs to the object of the <see cref="OutGameCard"/>.
/// </summary>
public sealed class OutGameEditorCard : DragItem
{
    /// <summary>How far the dragged card is moved up.</summary>
    private const float Lift = 24;

    /// <summary>Largest tilt of the dragged card, in degrees.</summary>
    private const float MostTilt = 7;

    /// <summary>How fast the card returns to its upright position.</summary>
    private const float Swing = 10;

    public OutGameCard? card;
    public SimpleDeckEditor? editor;
    public bool isDeck;

    /// <summary>Highlights an empty slot while a card is being dragged.</summary>
    public SceneObject? room;

    /// <summary>Smoothed horizontal speed of the pointer. It tilts the card.</summary>
    private float speed;

    /// <summary>The index in the deck or in the list.</summary>
    public int CardIndex { get; private set; } = -1;

    public OutGameCardData? Data => card.OrNone()?.outGameCardData;

    public void SetData(SimpleDeckEditor editor, int index, bool isDeck)
    {
        this.editor = editor;
        CardIndex = index;
        this.isDeck = isDeck;
        (dragRoot, cloneOnDrag) = (editor.dragRoot, true);
        // a horizontal drag scrolls the list
        restriction = isDeck ? Restriction.None : Restriction.Vertical;
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (Data is { } data)
            editor.OrNone()?.ShowInfo(data);
        else if (isDeck)
            editor.OrNone()?.EmptySlotClick();
    }

    /// <summary>
    /// A horizontal drag scrolls the list at first. When the pointer reaches the deck, this method starts to drag the card instead.
    /// </summary>
    public override void OnDrag(Vec2 delta)
    {
        base.OnDrag(delta);
        if (isDragging || isDeck || touch == null || touch != UICamera.activeTouch || Beneath() is not { isDeck: true })
            return;
        StartDragging();
        if (draggedItems is [.., OutGameEditorCard carried])
            carried.Transform.Position = UICamera.PointerInWorld(Obj.Layer) + new Vec3(0, Lift, 0);
    }

    public override void StartDragging()
    {
        if (Data is not { state: CardDataState.Own } || !editor.IsAlive() || !editor.SelectCard(this))
            return;
        base.StartDragging();
        card.OrNone()?.Show(false);
    }

    protected override void OnDragDropStart()
    {
        base.OnDragDropStart();
        card.OrNone()?.OnFrameSelect();
        // the name of a card from the list is dark, and can only be read on the paper background of the list
        card.OrNone()?.nameLabel.Show(false);
        Transform.Position += new Vec3(0, Lift, 0);
    }

    protected override void OnDragDropMove(Vec2 delta)
    {
        base.OnDragDropMove(delta);
        speed += delta.X;
        editor.OrNone()?.Hover(Beneath());
    }

    /// <summary>Runs only for the copy that follows the pointer.</summary>
    protected override void OnDragDropRelease(SceneObject? surface)
    {
        draggedItems.Remove(this);
        OutGameEditorCard? target = surface.IsAlive() ? Beneath() : null;
        Engine.Destroy(Obj);
        editor.OrNone()?.Drop(target);
    }

    protected override void HookFrame()
    {
        if (!isDragging)
            return;
        speed = float.Lerp(speed, 0, Math.Min(1, Swing * Clock.Delta));
        Transform.LocalRotation = Quat.CreateFromAxisAngle(Vec3.UnitZ, float.DegreesToRadians(Math.Clamp(-speed / 8, -MostTilt, MostTilt)));
    }

    /// <summary>The card or empty slot below the pointer, or null.</summary>
    private OutGameEditorCard? Beneath()
    {
        foreach (BoxArea area in UICamera.AllAreasAt(UICamera.PointerInWorld(Obj.Layer)))
            if (area.Obj.Above<OutGameEditorCard>() is { } found && found != this)
                return found;
        return null;
    }
}
