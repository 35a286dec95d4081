using K.HTTP;
using K.Shop;

namespace RuneClash.Lobby;

/// <summary>
/// Marks a product that belongs to a chain, and opens the list of the chain. The products in it can only be bought one after the other. In
/// the list, the button shows whether its product is bought, for sale or locked.
/// </summary>
public sealed class ShopRelayButton : Component
{
    public SceneObject? _btnObj;
    public SceneObject? _checkObj;
    public SceneObject? _nowObj;
    public SceneObject? _lockObj;

    private ShopData? chained;

    /// <param name="selectID">Id of the product of the chain that can be bought now. 0 = this is not the list of a chain.</param>
    public void SetState(ShopData? data, int selectID)
    {
        chained = data;
        bool isInChain = selectID != 0;
        bool isBought = data?.GetSaleStatus() == Shop_SaleButtonStatus.FULL_BUY_COUNT;
        _btnObj.Show(!isInChain && data?.isRelay == true);
        _checkObj.Show(isInChain && isBought);
        _nowObj.Show(isInChain && !isBought && data?.id == selectID);
        _lockObj.Show(isInChain && !isBought && data?.id != selectID);
    }

    [TrellisEventHandler]
    public void OnClickRelay()
    {
        if (chained is { } product)
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupShopRelay>(window => window.GetUI<PopupShopRelay>()?.Show(product));
    }
}

public sealed class GUIWindow_PopupShopRelay() : PopupShell("ui/popup/PopupShopRelay");

/// <summary>Shows a chain of products. The player can buy them only in this order.</summary>
public sealed class PopupShopRelay : GUIWindowBase
{
    public ShopShelf? _scrollView;

    /// <param name="chosen">The product of the chain that can be bought now. The shop lists no other one.</param>
    public void Show(ShopDataBase chosen)
    {
        List<ShopData> chain =
        [
            .. (ShopManager.Instance.GetRelayList(chosen.relayBaseID) ?? []).Select(ShopManager.Instance.GetShopData).OfType<ShopData>(),
        ];
        _scrollView
            .OrNone()
            ?.Fill(chain, (slot, index) => ((ShopPackageSlot)slot).SetRelayData(chosen.id, () => PopupShopRelayPackage.Open(chain[index])));
        _scrollView.OrNone()?.list.OrNone()?.MoveToIndex(chain.FindIndex(product => product.id == chosen.id), true);
    }
}

public sealed class GUIWindow_PopupShopRelayPackage() : PopupShell("ui/popup/PopupShopRelayPackage");

/// <summary>Shows the contents of one package of the chain.</summary>
public sealed class PopupShopRelayPackage : GUIWindowBase
{
    public UILabel? _titleLabel;
    public RewardShelf? _shelf;

    public static void Open(ShopDataBase product) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupShopRelayPackage>(window =>
        {
            if (window.GetUI<PopupShopRelayPackage>() is not { } view)
                return;
            view._titleLabel.Say(product.name);
            view._shelf.OrNone()?.Fill(product.Rewards, enumPrevUIType.shop);
        });
}
