/*
 * Shows one shop category as a shelf in a popup. Open sets the category and fills the shelf from
 * the lists that ShopManager holds, while onShow asks for the package list. Follow ties the popup
 * to ShopManager's events, so a purchase or a new list fills the shelf again.
 */
using K.Shop;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupShopCategory() : PopupShell("ui/popup/PopupShopCategory");

/// <summary>Sells gold or gems in a popup, so that the player need not leave his window for the shop.</summary>
public sealed class PopupShopCategory : GUIWindowBase
{
    public UILabel? titleLabel;
    public ShopShelf? reuseScrollView;

    private CATEGORY_TYPE shown;

    /// <param name="closed">Runs when the popup closes, whether the player has bought something or not.</param>
    public static void Open(CATEGORY_TYPE type, Action? closed) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupShopCategory>(window =>
        {
            if (window.GetUI<PopupShopCategory>() is not { } view)
                return;
            view.closeFunc = closed;
            // Must precede Fill, which looks up the products by this category.
            view.shown = type;
            view.titleLabel.Say($"TXT_SHOP_CATEGORY{(int)type}");
            // A newly opened category starts at the top. Later refreshes keep the scroll position,
            // so the player doesn't lose his place after buying.
            view.Fill(GUIScrollViewScrollType.Top);
        });

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        ShopManager.Instance.SendShopPackageList();
    }

    public override void onEnable()
    {
        base.onEnable();
        GoodsBar.Show(this);
    }

    public override void onVisible()
    {
        base.onVisible();
        // The bar is shared, so another window may have taken it in the meantime. This claims it
        // again.
        GoodsBar.Show(this);
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
        {
            ShopManager.Instance.BuyPacketSucc += Refresh;
            ShopManager.Instance.ListPacketSucc += OnList;
        }
        else
        {
            // Removes the same methods that were added. Otherwise ShopManager would go on calling
            // a popup that no longer follows it.
            ShopManager.Instance.BuyPacketSucc -= Refresh;
            ShopManager.Instance.ListPacketSucc -= OnList;
        }
    }

    private void OnList(bool isNew)
    {
        // An unchanged list needs no new rows.
        if (isNew)
            Refresh();
    }

    private void Refresh() => Fill(GUIScrollViewScrollType.Stay);

    private void Fill(GUIScrollViewScrollType scroll) =>
        reuseScrollView.OrNone()?.Fill(ShopManager.Instance.GetShopDataList(shown), scroll: scroll);
}
