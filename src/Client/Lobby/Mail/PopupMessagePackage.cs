using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMessagePackage() : PopupShell("ui/popup/PopupMessagePackage");

/// <summary>What lies in a package that was bought, before the player takes it out of the mail.</summary>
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

    /// <summary>What does not fit into the purse can still wait in the mail.</summary>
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
