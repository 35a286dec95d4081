/*
 * Lets the player sign in to Google through the publisher's platform, and gets his profile and his
 * friends. Each request registers its callback with `Kit.Await` and passes the number to the
 * platform. When the reply comes, a lambda reads the `Result` and builds profiles with
 * `GoogleProfile.From`. The scope setting is written and read directly, without a callback.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>The profile of the player or a friend at <see cref="Google"/>.</summary>
public sealed record GoogleProfile(string? PlayerID, string? GoogleID, string? Nickname, string? ProfileImageUrl)
{
    public override string ToString() =>
        $"[GoogleProfile] PlayerId({PlayerID}), GoogleId({GoogleID}), Nickname({Nickname}), ProfileImageUrl({ProfileImageUrl})";

    /// <summary>
    /// Used for the player and for both lists of friends, so a changed key affects all three.
    /// </summary>
    internal static GoogleProfile From(IDictionary<string, object?> values) =>
        new(values.GetString("playerId"), values.GetString("googleId"), values.GetString("nickname"), values.GetString("profileImageUrl"));
}

/// <summary>The player's account at this service, and his friends there.</summary>
public static class Google
{
    public delegate void AuthenticateDelegate(Result result);

    public delegate void RequestMyProfileDelegate(Result result, GoogleProfile? googleProfile);

    /// <summary>
    /// The platform sends both lists in one reply, so this runs once for the two. Either list can
    /// be null, so test each before use.
    /// </summary>
    public delegate void RequestFriendsDelegate(
        Result result,
        List<GoogleProfile>? appFriendProfileList,
        List<GoogleProfile>? nonAppFriendProfileList
    );

    public const int CHANNEL_CODE = 5;

    /// <summary>
    /// Shared by `Kit` and `IsThere`, so that the check is made for the same class that the calls
    /// go to.
    /// </summary>
    private const string ClassName = "com.velmora.gantry.VLGGoogleGantry";

    private static readonly Kit Kit = new("Google", ClassName, "1.2.0.4000");

    /// <summary>Whether the platform has this service.</summary>
    public static bool IsThere => ClassLoader.ContainsKit(ClassName);

    /// <summary>
    /// Returns nothing from the platform. `GetAddPlusScope` reads the setting back.
    /// </summary>
    public static void SetAddPlusScope(bool add) => Kit.Do("SetAddPlusScope", "vlg_google_setAddPlusScope", add);

    public static bool GetAddPlusScope() => Kit.Get<bool>("GetAddPlusScope", "vlg_google_getAddPlusScope");

    public static void Authenticate(AuthenticateDelegate? callback) =>
        Kit.Do(
            "Authenticate",
            "vlg_google_authenticate",
            Kit.Await("AuthenticateCalblack", callback, static (call, reply) => call(reply.GetResult()))
        );

    public static void RequestMyProfile(RequestMyProfileDelegate? callback) =>
        Kit.Do(
            "RequestMyProfile",
            "vlg_google_requestMyProfile",
            Kit.Await(
                "RequestMyProfileCalblack",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetRecord("googleProfile", GoogleProfile.From))
            )
        );

    /// <summary>
    /// `GetRecords` is called once for each list, with a different key but the same reader, so
    /// friends in both lists have the same form.
    /// </summary>
    public static void RequestFriends(RequestFriendsDelegate? callback) =>
        Kit.Do(
            "RequestFriends",
            "vlg_google_requestFriends",
            Kit.Await(
                "RequestFriendsCallback",
                callback,
                static (call, reply) =>
                    call(
                        reply.GetResult(),
                        reply.GetRecords("appFriendProfileList", GoogleProfile.From),
                        reply.GetRecords("nonAppFriendProfileList", GoogleProfile.From)
                    )
            )
        );
}
