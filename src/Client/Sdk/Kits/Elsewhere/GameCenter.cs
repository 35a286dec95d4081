/*
 * Answers calls to a player service without contacting it. GameCenter and GameCenterProfile write
 * two debug lines through Tell and then reply: callbacks with a Result get NoSuchChannel and null
 * for any data, and direct queries return false or null. Nothing is stored or waited for, so a
 * callback runs on the caller's thread before the method returns.
 */
using System.Globalization;

namespace VelmoraS;

/// <summary>Whether the player is signed in at <see cref="GameCenter"/>.</summary>
public enum GameCenterAuthStatus
{
    Signed,
    Changed,
    Logout,
}

/// <summary>A player of <see cref="GameCenter"/>. His pictures can't be loaded, because the game does not support this service.</summary>
public sealed record GameCenterProfile(string? PlayerID, string? GameCenterID, string? Nickname)
{
    public delegate void LoadProfileImageDelegate(Result result, Texture? profileImage);

    public delegate void LoadProfileThumbnailImageDelegate(Result result, Texture? profileThumbnailImage);

    /// <summary>
    /// Refuse is private to GameCenter, so this logs with Tell and calls the callback itself. A
    /// null callback is allowed.
    /// </summary>
    public void LoadProfileImage(LoadProfileImageDelegate? callback)
    {
        GameCenter.Tell("GameCenterProfile", "LoadProfileImage");
        callback?.Invoke(Result.NoSuchChannel, null);
    }

    public void LoadProfileThumbnailImage(LoadProfileThumbnailImageDelegate? callback)
    {
        GameCenter.Tell("GameCenterProfile", "LoadProfileThumbnailImage");
        callback?.Invoke(Result.NoSuchChannel, null);
    }

    /// <summary>
    /// Replaces the text that the compiler would generate for the record.
    /// </summary>
    public override string ToString() => $"[GameCenterProfile] PlayerId({PlayerID}), GameCenterId({GameCenterID}), nickname({Nickname})";
}

/// <summary>The player's profile and friends at another service. The game does not support it, so every call fails at once.</summary>
public static class GameCenter
{
    public delegate void RequestMyProfileDelegate(Result result, GameCenterProfile? gameCenterProfile);

    public delegate void RequestFriendsDelegate(
        Result result,
        List<GameCenterProfile>? appFriendProfileList,
        List<GameCenterProfile>? nonAppFriendProfileList
    );

    public delegate void AuthenticateDelegate(Result result);

    public delegate void ObserveAuthStatusDelegate(GameCenterAuthStatus authStatus);

    public const int CHANNEL_CODE = 6;

    public static void RequestMyProfile(RequestMyProfileDelegate? callback) =>
        Refuse("RequestMyProfile", () => callback?.Invoke(Result.NoSuchChannel, null));

    public static void RequestFriends(RequestFriendsDelegate? callback) =>
        Refuse("RequestFriends", () => callback?.Invoke(Result.NoSuchChannel, null, null));

    public static void Authenticate(AuthenticateDelegate? callback) => Refuse("Authenticate", () => callback?.Invoke(Result.NoSuchChannel));

    /// <summary>
    /// The delegate has no Result, so the refusal is told as Logout. The callback is called once
    /// and not kept for later changes.
    /// </summary>
    public static void ObserveAuthStatus(ObserveAuthStatusDelegate? callback) =>
        Refuse("ObserveAuthStatus", () => callback?.Invoke(GameCenterAuthStatus.Logout));

    public static bool IsAuthenticated()
    {
        Refuse("IsAuthenticated");
        return false;
    }

    public static string? PlayerID()
    {
        Refuse("PlayerID");
        return null;
    }

    public static void OpenGameCenterApp() => Refuse("OpenGameCenterApp");

    public static void ShowAuthenticationTryAlertView() => Refuse("ShowAuthenticationTryAlertView");

    /// <summary>
    /// The interval reaches only the log. The invariant culture writes 0.5 with a dot, whatever the
    /// language of the device.
    /// </summary>
    public static void SetIntervalTryAlertView(float interval) =>
        Refuse("SetIntervalTryAlertView" + interval.ToString(CultureInfo.InvariantCulture));

    public static void SetEnableAuthenticationView(bool enable) => Refuse("SetEnableAuthenticationView");

    /// <summary>
    /// Internal, so that GameCenterProfile can log in the same form under its own name.
    /// </summary>
    internal static void Tell(string who, string operation)
    {
        Log.Debug($"[{who}] {operation}");
        Log.Debug("[GameCenterAndroid] not supported API");
    }

    /// <summary>
    /// Logs first, so these lines stand ahead of what the callback logs. The callbacks have
    /// different parameters, so a caller wraps its own in an Action; operations without a callback
    /// leave it out.
    /// </summary>
    private static void Refuse(string operation, Action? answer = null)
    {
        Tell("GameCenter", operation);
        answer?.Invoke();
    }
}
