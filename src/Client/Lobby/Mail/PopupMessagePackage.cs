using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMessagePackage() : PopupShell("ui/popup/PopupMessagePackage");

/// <summary>What lies in a package that was bought, before the player takes it out of the mail.</summary>
public sealed class PopupMessagePackage : GUIWindowBase
{
    public UILabel? _titleLabel;
    public RewardShelf? shelf;

    private Action? ok;

    public void Show(ShopPackageList package, Action okFunc)
    {
        ok = okFunc;
        Pictures.Write(_titleLabel, StringTable.Get(package.name));
        shelf.OrNone()?.Fill(package.GetRewardList(), enumPrevUIType.shop);
    }

    [TrellisEventHandler]
    public void OnClick_Ok()
    {
        CloseWindow(true);
        ok?.Invoke();
    }
}
