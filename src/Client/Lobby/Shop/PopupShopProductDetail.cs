/*
 * Describes one product or one reward in the same window. Both public ways in pass through the
 * private Open, which shows the window and lets Show fill it. Show then decides by the product:
 * with one, the price button appears and the purchase runs through the base class; without one,
 * the custom button appears and OnClick_Custom runs the given action.
 */
using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupShopProductDetail() : PopupShell("ui/popup/PopupShopProductDetail");

/// <summary>Describes a product or a reward. A product gets a button with its price, a reward gets one with another text.</summary>
public sealed class PopupShopProductDetail : ShopProductPopup
{
    public CommonRewardItem? _item;
    public UILabel? _descLabel;
    public UILabel? _btnLabel;
    public UIButton? _btnObj;

    private Action? confirm;

    /// <summary>
    /// The description comes from the reward's type and id, not from the product's own text. The
    /// custom button is hidden for a product, so its text, state and action are left empty.
    /// </summary>
    public static void Open(ShopDataBase product)
    {
        CommonReward.GetNameAndDesc(product.rewardType, product.rewardId, out _, out string desc);
        Open(view =>
            view.Show(
                CommonReward.GetData(product.rewardType, product.rewardId, product.rewardAmount, false),
                enumPrevUIType.shop,
                product,
                desc,
                buttonText: null,
                isOn: false,
                ok: null
            )
        );
    }

    /// <param name="buttonText">null = "OK".</param>
    /// <param name="isOn">Whether the button can be pressed.</param>
    public static void OpenByReward(Reward reward, string desc, string? buttonText, bool isOn, Action? ok) =>
        Open(view => view.Show(reward, enumPrevUIType.reward, null, desc, buttonText, isOn, ok));

    [TrellisEventHandler]
    public void OnClick_Custom()
    {
        // Taken out before the window closes, so a second press finds null and runs nothing. The
        // action runs after the close and can thus open another window without this one being
        // closed on top of it.
        Action? then = confirm;
        confirm = null;
        CloseWindow(true);
        then?.Invoke();
    }

    private static void Open(Action<PopupShopProductDetail> fill) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupShopProductDetail>(window =>
        {
            if (window.GetUI<PopupShopProductDetail>() is { } view)
                fill(view);
        });

    private void Show(Reward reward, enumPrevUIType from, ShopDataBase? product, string desc, string? buttonText, bool isOn, Action? ok)
    {
        _item.OrNone()?.SetData(from, reward);
        _descLabel.Write(desc);
        confirm = ok;
        // Exactly one of the two buttons is shown, depending on whether there is a product.
        _shopPrice.Show(product != null);
        _btnObj.Show(product == null);
        _btnObj.OrNone()?.isEnabled = isOn;
        _btnLabel.Write(Parts.Or(buttonText, "BTN_OK"));
        Offer(product);
    }
}
