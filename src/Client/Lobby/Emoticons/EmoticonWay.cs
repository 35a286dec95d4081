using K.HTTP;
using K.Logic;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// How the player gets an emoticon that he doesn't own: from the shop, from the Lumen Pass, or in another way that its row describes.
/// </summary>
internal static class EmoticonWay
{
    /// <summary>
    /// Whether the emoticon is shown with a price. Emoticons of the current Lumen Pass never are, nor are those that belong to no pass and
    /// whose row names another way to get them.
    /// </summary>
    public static bool HasPrice(OutGameEmoticonData data, int currentPassGroup)
    {
        if (data.IsOwned || data.ShopData == null || data.PassGroup == currentPassGroup)
            return false;
        bool hasOtherWay = data.Table?.ACQUISITION != "";
        return data.PassGroup > 0 || !hasOtherWay;
    }

    /// <summary>A short text about how to get the emoticon. Empty if its row has none.</summary>
    public static string Name(EmoticonProperty row) =>
        row.ACQUISITION == "" ? "" : StringTable.GetFormat(row.ACQUISITION, row.LUMENPASS_GROUP_ID);

    /// <summary>
    /// Shows how the player can get the emoticon: opens the offer of the shop, or a window with a text. Does nothing if there is neither.
    /// </summary>
    /// <param name="editor">
    /// The emoticon editor from which the player comes. His changes are saved before he goes to the Lumen Pass.
    /// </param>
    public static void Show(OutGameEmoticonData data, GUIEmoticonUI? editor)
    {
        if (data.Table is not { } row)
            return;
        int running = MainSystem.userData.lumenPassGroupId;
        if (row.LUMENPASS_GROUP_ID == running && running != 0)
            Tell(row, row.ACQUISITION_POPUP, "TXT_EMOTICON_LUMENPASS", true, () => GoToPass(row.ID, editor));
        else if (HasPrice(data, running))
        {
            if (data.ShopData!.Product.startTimestamp <= KServerTime.GetTime())
                PopupShopProductDetail.Open(data.ShopData);
        }
        else if (row.ACQUISITION != "")
            Tell(row, row.ACQUISITION_POPUP, "BTN_OK", true, null);
        else if (row.LUMENPASS_GROUP_ID < running)
            Tell(row, "TXT_EMOTICON_LUMENPASS_REWARD_LABEL", "BTN_OK", K.Utils.ContentLock.IsOpen(eContentLockType.LumenPass), null);
    }

    private static void Tell(EmoticonProperty row, string text, string button, bool isOn, Action? ok) =>
        PopupShopProductDetail.OpenByReward(
            new Reward
            {
                type = REWARD_TYPE.EMOTICON,
                id = row.ID,
                amount = 1,
            },
            StringTable.GetFormat(text, row.LUMENPASS_GROUP_ID),
            StringTable.Get(button),
            isOn,
            ok
        );

    private static void GoToPass(int emoticon, GUIEmoticonUI? editor)
    {
        if (K.Utils.ContentLock.IsOpen(eContentLockType.LumenPass))
        {
            editor?.OnForceSave();
            SceneLobby.ShowLumenPassUI(LumenPassWindowOpenType.None, REWARD_TYPE.EMOTICON, emoticon);
        }
        else if (DB_OutGame.Instance.FindContentLockPropertyByType(eContentLockType.LumenPass) is { } row)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_LUMENPASS_LOCK_NOTICE", row.WIN));
    }
}
