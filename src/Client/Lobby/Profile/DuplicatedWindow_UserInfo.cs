using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A profile that <see cref="OutGameUserInfoUI_Popup"/> shows, or will show again when the player goes back to it.</summary>
public sealed class DuplicatedWindow_UserInfo
{
    public UserInfoResponse? Data;

    public OutGameUserInfoUI_Popup.UserInfoUIWindows Page;

    /// <summary>Shows the window again from which the profile was opened.</summary>
    public Action? CloseAct;

    /// <summary>
    /// Returns how many profiles or teams the previous window can show again. If there are none, or if this is null, the back button is
    /// hidden.
    /// </summary>
    public Func<int>? PreviousDataCountFunc;
}
