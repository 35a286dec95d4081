using K.Shop;
using RuneClash.Accounts;
using RuneClash.App;
using RuneClash.Lobby;
using RuneClash.Ui;

namespace K.Utils;

/// <summary>Checks whether the player can pay. If not, tells him so, and offers gold or gems if he lacks those.</summary>
public static class CheckPrice
{
    /// <param name="msg">Key of the message if the player lacks something other than gold or gems. Empty = the usual message.</param>
    public static bool ItemCode(int itemCode, int price, string msg = "")
    {
        if (itemCode < 1)
            return false;
        int missing = price - MainSystem.userData.GetItemCount(itemCode, 0);
        if (missing <= 0)
            return true;
        switch (itemCode)
        {
            case UserData.GemItemId:
                Ask(
                    "TXT_LABEL_GEM_LACK_MAIN01",
                    StringTable.GetFormat("TXT_LABEL_GEM_LACK_SUB01", missing.ToCommaString()),
                    GoToShopByGem,
                    StringTable.Get("TXT_PURCHASE")
                );
                break;
            case UserData.GoldItemId:
                Ask("TXT_NOT_ENOUGH_GOLD_POPUP_TITLE", StringTable.Get("TXT_NOT_ENOUGH_GOLD_POPUP_LABEL"), OpenGoldPackagePopup);
                break;
            default:
                MainSystem.ShowPopupOk(StringTable.Get(msg == "" ? "ERR_2301" : msg));
                break;
        }
        return false;
    }

    public static void OpenGoldPackagePopup() => PopupShopCategory.Open(CATEGORY_TYPE.GOLD_PACKGE, null);

    public static void GoToShopByGem()
    {
        if (MainSystem.GetTopbar() is { } bar && bar.IsVisible())
            bar.OnClick_Gem_Plus();
        else
            PopupShopCategory.Open(CATEGORY_TYPE.GEM, null);
    }

    internal static void Ask(string title, string question, Action yes, string? yesText = null) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
            window.GetUI<PopupOkCancel>()?.Show(StringTable.Get(title), question, yes, null, yesText)
        );
}
