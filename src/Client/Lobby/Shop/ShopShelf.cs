using K.Shop;

namespace RuneClash.Lobby;

/// <summary>A row of products, centred if they are few.</summary>
public sealed class ShopShelf : Component
{
    public UIReuseScrollView? list;

    /// <summary>The area of the row. It gets narrower if there are few products.</summary>
    public UIWidget? place;

    /// <summary>Tells that purchases cost no real money.</summary>
    public SceneObject? testStore;

    private int widest;

    /// <param name="then">Called with each slot and its index after the slot has got its product.</param>
    public void Fill(
        IReadOnlyList<ShopDataBase> products,
        Action<ShopSlotBase, int>? then = null,
        GUIScrollViewScrollType scroll = GUIScrollViewScrollType.Top
    )
    {
        testStore.Show(products.Any(static product => product.isIAP));
        if (!list.IsAlive() || !place.IsAlive())
            return;
        widest = widest == 0 ? place.width : widest;
        place.width = Math.Min(widest, (int)list.CellWidth * Math.Max(1, products.Count));
        UiRect.AnchorAll(place.Transform);
        list.Init(
            products.Count,
            (item, index) =>
            {
                if (index >= products.Count || item.GetContent<ShopSlotBase>() is not { } slot)
                    return;
                slot.SetData(products[index]);
                slot.OnPlay();
                then?.Invoke(slot, index);
            },
            scrollType: scroll
        );
    }
}
