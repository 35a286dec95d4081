using K.Shop;

namespace RuneClash.Lobby;

/// <summary>
/// Base of the popups that sell a single product. Usually closes after the purchase. Also closes when the server refuses the purchase
/// because the list of products has changed.
/// </summary>
public abstract class ShopProductPopup : GUIWindowBase
{
    public ShopPriceButton? _shopPrice;

    /// <summary>The product. null if the popup shows something else.</summary>
    protected ShopDataBase? m_base { get; private set; }

    [TrellisEventHandler]
    public virtual void OnClick_Ok() => ShopManager.Instance.BuyIfOnSale(m_base, OnBought, () => CloseWindow(true));

    public override void onEnable()
    {
        base.onEnable();
        GoodsBar.Show(this);
    }

    /// <summary>Updates the price, because the player may have more gold now.</summary>
    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        ShowPrice();
    }

    protected void Offer(ShopDataBase? product)
    {
        m_base = product;
        ShowPrice();
    }

    protected virtual void OnBought() => CloseWindow(true);

    protected virtual void ShowPrice()
    {
        if (m_base != null)
            _shopPrice.OrNone()?.SetButtonState(m_base);
    }
}
