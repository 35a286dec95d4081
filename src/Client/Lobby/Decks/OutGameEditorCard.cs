namespace RuneClash.Lobby;

/// <summary>
/// Makes a card one that the player carries between his deck and the list: a copy hangs at the pointer, the card's own place stays
/// bare, and the editor decides what the drop means. Stands beside the <see cref="OutGameCard"/> that is seen.
/// </summary>
public sealed class OutGameEditorCard : DragItem
{
    /// <summary>Units above the pointer, degrees at full speed, and how soon the card swings back.</summary>
    private const float Lift = 24;
    private const float MostTilt = 7;
    private const float Swing = 10;

    public OutGameCard? card;
    public SimpleDeckEditor? editor;
    public bool isDeck;

    /// <summary>Round a place that waits for a card.</summary>
    public SceneObject? room;

    private float speed;

    /// <summary>In the deck or in the list.</summary>
    public int CardIndex { get; private set; } = -1;

    public OutGameCardData? Data => card.OrNone()?.outGameCardData;

    public void SetData(SimpleDeckEditor editor, int index, bool isDeck)
    {
        (this.editor, CardIndex, this.isDeck) = (editor, index, isDeck);
        (dragRoot, cloneOnDrag) = (editor.dragRoot, true);
        // along the list scrolls it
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

    /// <summary>Whoever began sideways scrolls the list, until he comes to the deck: then he means to carry the card there.</summary>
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
        // its ink is made for paper
        card.OrNone()?.nameLabel.Show(false);
        Transform.Position += new Vec3(0, Lift, 0);
    }

    protected override void OnDragDropMove(Vec2 delta)
    {
        base.OnDragDropMove(delta);
        speed += delta.X;
        editor.OrNone()?.Hover(Beneath());
    }

    /// <summary>Only the copy ever gets here.</summary>
    protected override void OnDragDropRelease(SceneObject? surface)
    {
        draggedItems.Remove(this);
        OutGameEditorCard? target = Beneath();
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

    /// <summary>The card under the pointer.</summary>
    private OutGameEditorCard? Beneath()
    {
        foreach (BoxArea area in UICamera.AllAreasAt(UICamera.PointerInWorld(Obj.Layer)))
            if (area.Obj.Above<OutGameEditorCard>() is { } found && found != this)
                return found;
        return null;
    }
}
