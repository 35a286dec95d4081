using System;
using Gantry;
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The player's profile and somebody else's, without a server.</summary>
internal static class ProfileDemos
{
    [Demo]
    public static void OwnProfile() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    [Demo]
    public static void OwnBattles() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BattleInfo);

    [Demo]
    public static void OwnIcons() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.PlayerIcon);

    /// <summary>Whoever was deleted meanwhile.</summary>
    [Demo]
    public static void NoProfile() => Show(static () => new(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    private static void Show(Func<UserInfoResponse> reply, OutGameUserInfoUI_Popup.UserInfoUIWindows page) => LobbyDemos.Enter(_ =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(window => window.GetUI<OutGameUserInfoUI_Popup>()!.Begin(reply(), page, null, null)));
}
