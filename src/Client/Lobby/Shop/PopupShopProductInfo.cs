/*
 * Confirms either the purchase of a product or a plain question with a price. For a product,
 * m_base is set and the base class handles the button and the price. Without one, whenOk and goods
 * take over, and a countdown may disable the button. Each public Open sets the fields of both
 * modes, so nothing from an earlier use of the window remains in effect.
 */
using System.Collections;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupShopProductInfo() : PopupShell("ui/popup/PopupShopProductInfo");

/// <summary>Asks the player to confirm a purchase.</summary>
public sealed class PopupShopProductInfo : ShopProductPopup
{
    private const float BelowIcon = -70;

    public UILabel? _titleLabel;
    public UILabel? _descLabel;
    public UISprite? _iconSprite;

    private Action? whenBought;

    /// <summary>Runs when the player confirms a question without a product. null disables the button.</summary>
    private Action? whenOk;

    /// <summary>The price in a question without a product.</summary>
    private (int Item, int Amount) goods;

    /// <summary>
    /// The running countdown, kept so that Ask can stop it when the window gets a new question.
    /// </summary>
    private Routine? countDown;

    /// <param name="bought">Runs when the player has bought the product.</param>
    public static void Open(ShopDataBase product, Action? bought) =>
        Open(view =>
        {
            string name = StringTable.Get(product.name);
            string amount = product.rewardAmount.ToCommaString();
            // Chosen by what is given and what is paid. Gold paid with gems and gems paid with
            // gold have texts that name both amounts. Every other pair, such as a costume for
            // gems, falls to the last text, with the name and the amount but no price.
            string question = (product.rewardId, product.priceId) switch
            {
                (UserData.GoldItemId, UserData.GemItemId) => StringTable.GetFormat(
                    "TXT_POPUP_SHOP_GOLD_PRODUCT_INFO_DESC",
                    amount,
                    product.priceAmount.ToCommaString()
                ),
                (UserData.GemItemId, UserData.GoldItemId) => StringTable.GetFormat(
                    "TXT_POPUP_SHOP_GEM_PRODUCT_INFO_DESC",
                    amount,
                    product.priceAmount.ToCommaString()
                ),
                _ => StringTable.GetFormat("TXT_POPUP_SHOP_SKIN_PRODUCT_INFO_DESC", name, amount),
            };
            // Comes first, because it also stops a countdown left from an earlier question.
            view.Ask(name, question);
            (view.whenBought, view.whenOk) = (bought, null);
            view.ShowIcon(true);
            if (product.atlas == "")
                Pictures.ShowReward(view._iconSprite, null, product.rewardType, product.rewardId, product.rewardAmount);
            else
                Pictures.Show(view._iconSprite, product.atlas, product.image);
            view.Offer(product);
        });

    /// <param name="seconds">Seconds until the button is disabled. 0 = never.</param>
    public static void Open(string title, string message, int priceID, int price, int seconds, Action ok) =>
        Open(view =>
        {
            view.Ask(title, message);
            (view.whenBought, view.whenOk, view.goods) = (null, ok, (priceID, price));
            view.ShowIcon(false);
            // Follows the assignment of whenOk and goods, because ShowPrice reads them when there
            // is no product.
            view.Offer(null);
            // With 0 no routine starts and whenOk stays until the player presses the button.
            if (seconds > 0)
                view.countDown = view.RunPatiently(view.TimerRoutine(seconds));
        });

    public override void OnClick_Ok()
    {
        if (m_base != null)
        {
            base.OnClick_Ok();
            return;
        }
        // Null here means that the time has run out or the button was pressed before. The press
        // then does nothing, and the window stays as it is.
        Action? then = whenOk;
        whenOk = null;
        if (then == null)
            return;
        // Closes before the action runs, so that a window opened by the action is not affected by
        // this close.
        CloseWindow(true);
        then();
    }

    protected override void OnBought()
    {
        // Runs the caller's action before the base class does its own work after a purchase.
        whenBought?.Invoke();
        base.OnBought();
    }

    /// <summary>
    /// Without a product, the button is enabled as long as whenOk is set. The countdown relies on
    /// this: it clears whenOk and calls this method again.
    /// </summary>
    protected override void ShowPrice()
    {
        if (m_base != null)
            base.ShowPrice();
        else
            _shopPrice.OrNone()?.SetPrice(goods.Item, goods.Amount, whenOk != null);
    }

    private static void Open(Action<PopupShopProductInfo> fill) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupShopProductInfo>(window =>
        {
            if (window.GetUI<PopupShopProductInfo>() is { } view)
                fill(view);
        });

    /// <summary>Shows or hides the icon. Without it, the text stands in the middle.</summary>
    private void ShowIcon(bool isShown)
    {
        _iconSprite.Show(isShown);
        // The text moves down to -70 to leave room for the icon, and back to 0 without it. Both
        // cases set the position, because the window may have shown the other kind before.
        if (_descLabel.IsAlive())
            _descLabel.Transform.LocalPosition = new(0, isShown ? BelowIcon : 0, 0);
    }

    private void Ask(string title, string message)
    {
        // A countdown of 30 seconds from the former question would otherwise go on and clear the
        // whenOk of the new one.
        EndRoutine(countDown);
        _titleLabel.Write(title);
        _descLabel.Write(message);
    }

    private IEnumerator TimerRoutine(int seconds)
    {
        yield return Wait.Seconds(seconds);
        // Must be cleared before ShowPrice, which derives the state of the button from it. The
        // window itself stays open.
        whenOk = null;
        ShowPrice();
    }
}
