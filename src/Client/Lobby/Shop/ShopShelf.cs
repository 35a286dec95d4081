using K.Shop;

namespace RuneClash.Lobby;

/// <summary>Products side by side, in the middle when they are few.</summary>
public sealed class ShopShelf : Component
{
    public UIReuseScrollView? list;

    /// <summary>As wide as the shelf may be.</summary>
    public UIWidget? place;

    /// <summary>Says that no money changes hands.</summary>
    public SceneObject? testStore;

    private int widest;

    /// <param name="then">What else a row is to know.</param>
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
