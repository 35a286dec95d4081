using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMessagePackage() : PopupShell("ui/popup/PopupMessagePackage");

/// <summary>Shows the content of a package in the mailbox, before the player takes it.</summary>
public sealed class PopupMessagePackage : GUIWindowBase
{
    public UILabel? _titleLabel;
    public RewardShelf? shelf;

    private ShopPackageList? bought;
    private Action? ok;

    public void Show(ShopPackageList package, Action okFunc)
    {
        (bought, ok) = (package, okFunc);
        _titleLabel.Say(package.name);
        shelf.OrNone()?.Fill(package.GetRewardList(), enumPrevUIType.shop);
    }

    /// <summary>
    /// Takes the package. If it contains more of an item, such as gold, than the player can keep, he is asked first, and can leave it in
    /// the mailbox.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_Ok()
    {
        if (
            bought == null
            || !CheckMaxMoney.CheckOpenPopup(ShopManager.Instance.GetShopData(bought), "TXT_MESSAGE_EXCESS_CURRENCY_NOTICE", OnOk)
        )
            OnOk();
    }

    private void OnOk()
    {
        CloseWindow(true);
        ok?.Invoke();
    }
}
