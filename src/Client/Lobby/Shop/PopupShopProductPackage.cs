using K.HTTP;
using K.Shop;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupShopProductPackage() : PopupShell("ui/popup/PopupShopProductPackage");

/// <summary>
/// Shows the contents of a package and sells it. Can also list only boxes. Then a click on a box tells what it can contain.
/// </summary>
public sealed class PopupShopProductPackage : ShopProductPopup
{
    public UILabel? _titleLabel;
    public RewardShelf? _shelf;

    /// <summary>Tells the player that he can click the boxes.</summary>
    public SceneObject? _showNoticeObj;

    public static void Open(ShopDataBase product, bool percent) =>
        Open(StringTable.Get(product.name), product, percent, percent ? product.Rewards.FindAll(IsBox) : product.Rewards);

    /// <summary>Shows boxes that the player can win, and their possible contents after a click.</summary>
    public static void Open(string title, List<Reward> boxes) => Open(title, null, true, boxes);

    private static bool IsBox(Reward reward) => reward.type == REWARD_TYPE.RANDOM_BOX;

    private static void Open(string title, ShopDataBase? product, bool percent, List<Reward> rewards) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupShopProductPackage>(window =>
        {
            if (window.GetUI<PopupShopProductPackage>() is not { } view)
                return;
            view._titleLabel.Write(title);
            view._shopPrice.Show(!percent);
            view._showNoticeObj.Show(percent);
            view._shelf.OrNone()
                ?.Fill(
                    rewards,
                    percent ? enumPrevUIType.select : enumPrevUIType.shop,
                    percent ? item => PopupGachaPercent.Open(item.GetData()!.id, isWon: product == null) : null
                );
            view.Offer(percent ? null : product);
        });
}
