using K.HTTP;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>
/// An emoticon in the editor. A click plays it, or tells how to get it if the player doesn't own it. The player can drag his emoticons from
/// the list to the equipped ones, but not in the other direction.
/// </summary>
public sealed class OutGameEmoticonSlot : DragItem
{
    /// <summary>How far the dragged emoticon is moved up.</summary>
    private const float Lift = 24;

    /// <summary>Scale of the dragged emoticon.</summary>
    private const float Held = 1.12f;

    /// <summary>How far an emoticon in the list is moved down if the player owns it, because it has no price below it.</summary>
    private const float Lower = 14;

    /// <summary>
    /// How far an emoticon with words is moved up if the player doesn't own it, so that the price or the way to get it fits below.
    /// </summary>
    private const float Higher = 14;

    /// <summary>
    /// A drag that rises by more than this share of its horizontal distance takes the emoticon to the equipped ones. All other drags scroll
    /// the list.
    /// </summary>
    private const float Rise = 0.15f;

    public GUIEmoticonUI? editor;

    /// <summary>The emoticon itself, without its background, its price and the mark for new ones.</summary>
    public SceneObject? Obj_Front;

    /// <summary>The parent of the emoticon's figure.</summary>
    public SceneObject? Obj_CreatePos;

    public UISprite? Spr_Icon;
    public SceneObject? newObj;
    public SceneObject? Obj_IsOwned;
    public SceneObject? Obj_ShopPrice;
    public UISprite? Spr_PriceIcon;
    public UILabel? Label_Price;
    public UILabel? Label_LumenPass;

    private readonly ShownEmoticon shown = new();

    public OutGameEmoticonData? Data { get; private set; }

    /// <summary>The slot of an equipped emoticon from 1 to 5, or −1 in the list.</summary>
    public int DeckIndex { get; private set; } = -1;

    private static UserData User => MainSystem.userData;

    public void SetInfo(GUIEmoticonUI editor, OutGameEmoticonData? data, int deckIndex)
    {
        this.editor = editor;
        Data = data;
        DeckIndex = deckIndex;
        dragRoot = editor.dragRoot;
        cloneOnDrag = true;
        interactable = deckIndex < 0 && data is { IsOwned: true };
        Refresh();
    }

    public void Refresh()
    {
        EmoticonProperty? row = Data?.Table;
        Obj_Front.Show(row != null);
        if (row != null)
            shown.Show(row, Obj_CreatePos, Spr_Icon, isSmall: DeckIndex > 0);
        if (DeckIndex < 0)
        {
            float height =
                Data is { IsOwned: true } ? -Lower
                : shown.HasWords ? Higher
                : 0;
            Obj_Front.OrNone()?.Transform.LocalPosition = new(0, height, 0);
        }
        newObj.Show(row != null && Data!.IsOwned && !User.GetCacheOwnEmoticonSeen(row.ID));
        bool isSold = row != null && EmoticonWay.HasPrice(Data!, User.lumenPassGroupId);
        Obj_IsOwned.Show(Data is { OwnState: EmoticonDataState.Own });
        Obj_ShopPrice.Show(isSold);
        if (isSold)
        {
            ItemProperty? purse = DB_OutGame.Instance.FindItemProperty(Data!.ShopData!.priceId);
            Pictures.Show(Spr_PriceIcon, purse?.ITEM_ATLAS, purse?.ITEM_IMAGE);
            Label_Price.Write(StringTable.GetNumber("N0", Data.ShopData.priceAmount));
        }
        Label_LumenPass.Write(row == null || Data!.IsOwned || isSold ? "" : EmoticonWay.Name(row));
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (Data is not { Table: { } row } data)
            return;
        if (data.IsOwned)
        {
            SetSeen();
            shown.Play(row, false);
            Motion.Hop(Obj_CreatePos.OrNone() ?? Obj);
        }
        else
            EmoticonWay.Show(data, editor.OrNone());
    }

    /// <summary>Shows or hides the emoticon. It is hidden while the player drags a copy of it.</summary>
    public void Show(bool isShown) => Obj_Front.Show(isShown);

    public override void OnDragStart()
    {
        // With `PressAndHold` the movement doesn't drag the emoticon, so it scrolls the list.
        restriction =
            touch is { } finger && finger.totalMoved.Y > MathF.Abs(finger.totalMoved.X) * Rise
                ? Restriction.None
                : Restriction.PressAndHold;
        base.OnDragStart();
    }

    public override void StartDragging()
    {
        if (!interactable || !editor.IsAlive() || !editor.SelectEmoticon(this))
            return;
        SetSeen();
        base.StartDragging();
        Show(false);
    }

    protected override void OnDragDropStart()
    {
        base.OnDragDropStart();
        Obj_IsOwned.Show(false);
        newObj.Show(false);
        Transform.LocalScale *= Held;
        Transform.Position += new Vec3(0, Lift, 0);
        ShownEmoticon.Greet(Obj);
    }

    protected override void OnDragDropMove(Vec2 delta)
    {
        base.OnDragDropMove(delta);
        editor.OrNone()?.Hover(Beneath());
    }

    /// <summary>Runs only for the copy that follows the pointer.</summary>
    protected override void OnDragDropRelease(SceneObject? surface)
    {
        draggedItems.Remove(this);
        OutGameEmoticonSlot? target = surface.IsAlive() ? Beneath() : null;
        Engine.Destroy(Obj);
        editor.OrNone()?.SetSwitchTarget(target);
    }

    protected override void HookDestroyed()
    {
        base.HookDestroyed();
        shown.Clear();
    }

    private void SetSeen()
    {
        if (Data is not { } data)
            return;
        UserData.SetOwnEmoticonSeen(data.EmoticonId, true);
        User.SetCacheEmoticonSeen(data.EmoticonId, true);
        newObj.Show(false);
    }

    private OutGameEmoticonSlot? Beneath()
    {
        foreach (BoxArea area in UICamera.AllAreasAt(UICamera.PointerInWorld(Obj.Layer)))
            if (area.Obj.Above<OutGameEmoticonSlot>() is { } found && found != this)
                return found;
        return null;
    }
}
