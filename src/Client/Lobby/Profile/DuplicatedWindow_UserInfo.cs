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
    /// Returns how many pages are open in the window from which this profile was opened. null or 0 = there is no way back.
    /// </summary>
    public Func<int>? PreviousDataCountFunc;
}
