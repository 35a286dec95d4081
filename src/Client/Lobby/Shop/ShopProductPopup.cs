using K.Shop;

namespace RuneClash.Lobby;

/// <summary>A popup that sells one product: it closes when the product is bought, or is no longer what the player saw.</summary>
public abstract class ShopProductPopup : GUIWindowBase
{
    public ShopPriceButton? _shopPrice;

    /// <summary>None where something else than a product is shown.</summary>
    protected ShopDataBase? m_base { get; private set; }

    [TrellisEventHandler]
    public virtual void OnClick_Ok() => ShopManager.Instance.BuyIfOnSale(m_base, OnBought, () => CloseWindow(true));

    public override void onEnable()
    {
        base.onEnable();
        GoodsBar.Show(this);
    }

    /// <summary>Gold may have come meanwhile.</summary>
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

    private void ShowPrice()
    {
        if (m_base != null)
            _shopPrice.OrNone()?.SetButtonState(m_base);
    }
}
