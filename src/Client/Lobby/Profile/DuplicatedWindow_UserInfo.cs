using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A profile that <see cref="OutGameUserInfoUI_Popup"/> shows, or will show again when the windows above it are closed.</summary>
public sealed class DuplicatedWindow_UserInfo
{
    public UserInfoResponse? Data;

    /// <summary>The page that is open.</summary>
    public OutGameUserInfoUI_Popup.UserInfoUIWindows Page;

    /// <summary>Runs when the player goes back from this profile. It shows the window again from which the profile was opened.</summary>
    public Action? CloseAct;

    /// <summary>
    /// Returns how many profiles or teams the window still keeps from which this profile was opened. If it is null or returns 0, the button
    /// back to that window is hidden.
    /// </summary>
    public Func<int>? PreviousDataCountFunc;
}
