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
    /// Counts the profiles or teams in the window from which this profile was opened. If this is null or returns 0, the back button is
    /// hidden.
    /// </summary>
    public Func<int>? PreviousDataCountFunc;
}
