using System.IO;
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>The profile of the player or a friend at <see cref="Facebook"/>.</summary>
public sealed record FacebookProfile(string? PlayerID, string? FacebookID, string? Name)
{
    /// <summary>Address of the profile pictures at this service. It has to end with a slash.</summary>
    public static string PictureAddress { get; set; } = "";

    public string? ProfileImageURL => GetProfileImageURL(false);

    public string? ProfileThumbnailImageURL => GetProfileImageURL(true);

    public string? GetProfileImageURL(bool isThumbnail) =>
        FacebookID == null ? null : $"{PictureAddress}{Uri.EscapeDataString(FacebookID)}/picture?type={(isThumbnail ? "small" : "large")}";

    public override string ToString() => $"[FacebookProfile] PlayerId({PlayerID}), FacebookId({FacebookID}), Name({Name})";

    internal static FacebookProfile From(IDictionary<string, object?> values) =>
        new(values.GetString("playerId"), values.GetString("facebookId"), values.GetString("name"));
}

/// <summary>
/// The player's friends at this service, invitations, and posts. Not supported by <see cref="RuneClash.Sdk.HomePlatform"/>.
/// </summary>
public static class Facebook
{
    public delegate void RequestMyProfileDelegate(Result result, FacebookProfile? facebookProfile);

    public delegate void RequestFriendsDelegate(Result result, List<FacebookProfile>? facebookProfileList);

    public delegate void InviteFriendsDelegate(Result result, List<string>? facebookIdList);

    public delegate void RequestInvitersDelegate(Result result, List<FacebookProfile>? facebookProfileList);

    public delegate void DeleteInvitersDelegate(Result result);

    public delegate void PostPhotoDelegate(Result result);

    public delegate void PostStatusUpdateDelegate(Result result);

    public delegate void RequestProfilesDelegate(Result result, Dictionary<string, string>? profiles);

    public const int CHANNEL_CODE = 1;

    private static readonly Kit Kit = new("Facebook", "com.velmora.gantry.VLGFacebookGantry", "1.3.0.4000.2");

    /// <summary>File through which <see cref="PostPhoto"/> passes the picture to the platform. The next picture replaces it.</summary>
    private static string PhotoFile => Path.Combine(Folders.Data, "PostPhoto.png");

    public static void RequestMyProfile(RequestMyProfileDelegate? callback) =>
        Kit.Do(
            "RequestMyProfile",
            "vlg_facebook_requestMyProfile",
            Kit.Await(
                "RequestMyProfileCallback",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetRecord("facebookProfile", FacebookProfile.From))
            )
        );

    public static void RequestFriends(RequestFriendsDelegate? callback) =>
        Kit.Do(
            "RequestFriends",
            "vlg_facebook_requestFriends",
            Kit.Await(
                "RequestFriendsCallback",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetRecords("facebookProfileList", FacebookProfile.From))
            )
        );

    public static void InviteFriends(string message, string title, InviteFriendsDelegate? callback) =>
        Kit.Do(
            $"InviteFriends message:{message}, title:{title}",
            "vlg_facebook_inviteFriends",
            message,
            title,
            Kit.Await(
                "InviteFriendsCallback",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetList("facebookIdList")?.Select(JsonTree.ToText).ToList())
            )
        );

    public static void RequestInviters(RequestInvitersDelegate? callback) =>
        Kit.Do(
            "RequestInviters",
            "vlg_facebook_requestInviters",
            Kit.Await(
                "RequestInvitersCallback",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetRecords("facebookProfileList", FacebookProfile.From))
            )
        );

    public static void DeleteInviters(List<string>? facebookIdList, DeleteInvitersDelegate? callback) =>
        Kit.Do(
            "DeleteInviters",
            "vlg_facebook_deleteInviters",
            Utils.ToJson(facebookIdList),
            Kit.Await("DeleteInvitersCallback", callback, static (call, reply) => call(reply.GetResult()))
        );

    /// <param name="picture">A PNG file.</param>
    public static void PostPhoto(string message, byte[] picture, PostPhotoDelegate? callback)
    {
        File.WriteAllBytes(PhotoFile, picture);
        Kit.Do(
            $"PostPhoto [message:{message}]",
            "vlg_facebook_postPhoto",
            message,
            PhotoFile,
            Kit.Await("PostPhotoCallback", callback, static (call, reply) => call(reply.GetResult()))
        );
    }

    public static void PostStatusUpdate(
        string message,
        string name,
        string picture,
        string link,
        string caption,
        string description,
        PostStatusUpdateDelegate? callback
    ) =>
        Kit.Do(
            "PostStatusUpdate",
            "vlg_facebook_postStatusUpdateWithMessage",
            message,
            name,
            picture,
            link,
            caption,
            description,
            Await(callback)
        );

    public static void PostStatusUpdate(
        string name,
        string picture,
        string link,
        string caption,
        string description,
        Dictionary<string, string>? extras,
        PostStatusUpdateDelegate? callback
    ) =>
        Kit.Do(
            "PostStatusUpdate",
            "vlg_facebook_postStatusUpdate",
            name,
            picture,
            link,
            caption,
            description,
            Utils.ToJson(extras),
            Await(callback)
        );

    public static void AddPermissions(List<string>? permissions) =>
        Kit.Do("AddPermissions", "vlg_facebook_addPermissions", Utils.ToJson(permissions));

    public static void RequestProfiles(List<string>? profiles, RequestProfilesDelegate? callback) =>
        Kit.Do(
            "RequestProfiles",
            "vlg_facebook_requestProfiles",
            Utils.ToJson(profiles),
            Kit.Await(
                "RequestProfilesCallback",
                callback,
                static (call, reply) =>
                    call(
                        reply.GetResult(),
                        reply
                            .GetDictionary("profiles")
                            ?.ToDictionary(static entry => entry.Key, static entry => JsonTree.ToText(entry.Value))
                    )
            )
        );

    public static void SetAutoLogAppEventsEnabled(bool enabled) =>
        Kit.Do("SetAutoLogAppEventsEnabled", "vlg_facebook_setAutoLogAppEventsEnabled", enabled);

    public static void Initialize() => Kit.Do("Initialize", "vlg_facebook_initialize");

    public static void SetAdvertiserIDCollectionEnabled(bool enabled) =>
        Kit.Do("setAdvertiserIDCollectionEnabled", "vlg_facebook_setAdvertiserIDCollectionEnabled", enabled);

    private static int Await(PostStatusUpdateDelegate? callback) =>
        Kit.Await("PostStatusUpdateCallback", callback, static (call, reply) => call(reply.GetResult()));
}
