/*
 * Asks for a payment and runs one of two callbacks. Begin stores the price and the callbacks and
 * draws the window, and onVisible draws the bar and the price again. Confirm, cancel and back all
 * end in Answer, which runs the chosen callback and then closes the window.
 */
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupGoodsOk() : PopupShell("ui/popup/Popup_GoodsOk");

/// <summary>Asks whether the player wants to pay a price. Stays open if he can't.</summary>
public sealed class PopupGoodsOk : GUIWindowBase
{
    public UILabel? Label_Title;
    public UILabel? Label_Desc;
    public ShopPriceButton? price;

    private (int Item, int Amount) goods;
    private Action? confirm;
    private Action? cancel;

    /// <param name="closeAct">Runs last, whatever the answer was.</param>
    public void Begin(string title, string desc, int goodsId, int amount, Action? confirmAct, Action? cancelAct, Action? closeAct)
    {
        Label_Title.Write(title);
        Label_Desc.Write(desc);
        goods = (goodsId, amount);
        (confirm, cancel, _closeFunc) = (confirmAct, cancelAct, closeAct);
        // Comes after the price is stored, because onVisible reads it.
        onVisible();
    }

    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this);
        price.OrNone()?.SetPrice(goods.Item, goods.Amount);
    }

    [TrellisEventHandler]
    public void OnClick_Confirm()
    {
        // With a price of 500 and 300 owned, ItemCode tells the player about the missing 200 and
        // returns false, so the callbacks stay in place for another try.
        if (CheckPrice.ItemCode(goods.Item, goods.Amount))
            Answer(confirm);
    }

    [TrellisEventHandler]
    public void OnClick_Cancel() => Answer(cancel);

    public override bool onBack()
    {
        OnClick_Cancel();
        return false;
    }

    private void Answer(Action? then)
    {
        // Both are cleared before the call, so a second press can't run a callback again. The
        // chosen one lives on in the parameter.
        confirm = cancel = null;
        then?.Invoke();
        CloseWindow(true);
    }
}
