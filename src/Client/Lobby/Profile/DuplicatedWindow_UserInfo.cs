using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>A profile that lies under others until they are closed.</summary>
public sealed class DuplicatedWindow_UserInfo
{
    public UserInfoResponse? Data;

    /// <summary>To which the player turned in it.</summary>
    public OutGameUserInfoUI_Popup.UserInfoUIWindows Page;

    /// <summary>Runs when the player goes back from this profile: it shows again what he came from.</summary>
    public Action? CloseAct;

    /// <summary>How much whoever opened this profile still has to show; none when there is no way back.</summary>
    public Func<int>? PreviousDataCountFunc;
}
