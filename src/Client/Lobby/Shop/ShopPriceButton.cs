using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Button with the price of a product, or with the reason why the player can't buy it. Unless it looks disabled, it is wooden for a price
/// in gold, and otherwise teal.
/// </summary>
public sealed class ShopPriceButton : Component
{
    private const string Teal = "btn_primary_nor";
    private const string Wood = "btn_second_nor";
    private const string Off = "btn_primary_off";

    public UIButton? button;
    public UILabel? label;
    public UISprite? icon;

    /// <summary>The former price, struck through.</summary>
    public SceneObject? former;

    public UILabel? formerLabel;

    /// <summary>Lays price and picture side by side.</summary>
    public Table? line;

    public Color ableColor = Color.White;
    public Color lackColor = Color.White;

    private ShopDataBase? offer;
    private Shop_SaleButtonStatus status;

    /// <summary>Server time of the last check of <see cref="status"/>.</summary>
    private long checkedAt;

    public void SetButtonState(ShopDataBase? product)
    {
        (offer, checkedAt) = (product, KServerTime.GetTime());
        status = product?.GetSaleStatus() ?? Shop_SaleButtonStatus.SELL_STOP;
        bool hasPrice = product?.GetSalePriceType(status) == true;
        string text =
            product == null ? ""
            : !hasPrice ? StringTable.Get(product.GetSaleStatusButtonString())
            : product is ShopData { isIAP: true } sold ? sold.GetDispAmount()
            : product.isFree ? StringTable.Get("BNT_FREE")
            : product.priceAmount.ToCommaString();
        int before = status == Shop_SaleButtonStatus.SELL ? product?.baseData?.originalPrice ?? 0 : 0;
        former.Show(before > 0);
        formerLabel.Write(before.ToCommaString());
        Show(text, hasPrice && !product!.isIAP ? product.priceId : 0, product?.priceAmount ?? 0, status == Shop_SaleButtonStatus.SELL);
    }

    /// <summary>Shows only a price, without checking whether a product is for sale.</summary>
    /// <param name="isOn">false = the button looks disabled, for example because the time for the purchase is over.</param>
    public void SetPrice(int itemID, long price, bool isOn = true)
    {
        offer = null;
        former.Show(false);
        Show(price < 1 ? StringTable.Get("BNT_FREE") : StringTable.GetNumber("N0", price), itemID, price, isOn);
    }

    /// <summary>Checks once a second whether <see cref="status"/> has changed, for example because a sale has ended.</summary>
    protected override void HookFrame()
    {
        if (offer == null || checkedAt == KServerTime.GetTime())
            return;
        checkedAt = KServerTime.GetTime();
        if (offer.GetSaleStatus() != status)
            SetButtonState(offer);
    }

    private void Show(string text, int itemID, long price, bool isOn)
    {
        ItemProperty? purse = price > 0 ? DB_OutGame.Instance.FindItemProperty(itemID) : null;
        string sprite =
            !isOn ? Off
            : itemID == UserData.GoldItemId && price > 0 ? Wood
            : Teal;
        button.OrNone()?.normalSprite = sprite;
        label.Write(text);
        label.OrNone()?.color = purse != null && isOn && MainSystem.userData.GetItemCount(itemID, 0) < price ? lackColor : ableColor;
        icon.Show(purse != null);
        Pictures.Show(icon, purse?.ITEM_ATLAS, purse?.ITEM_IMAGE);
        line.OrNone()?.Reposition();
    }
}
