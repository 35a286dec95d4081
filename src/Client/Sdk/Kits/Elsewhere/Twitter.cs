/*
 * Asks the publisher's platform for the player's Twitter profile and hands it to the game.
 * `RequestMyProfile` registers the callback with `Kit.Await` and passes the resulting number to
 * the platform's method. The reply later goes through the lambda, which reads the `Result` and
 * lets `TwitterProfile.From` build the profile. `GetValues` needs no callback, because its answer
 * is the return value.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>The player's profile at <see cref="Twitter"/>.</summary>
public sealed record TwitterProfile(
    string? PlayerID,
    string? TwitterID,
    string? Nickname,
    string? ProfileImageURL,
    string? FormattedScreenName
)
{
    public override string ToString() =>
        $"[TwitterProfile] PlayerID({PlayerID}), TwitterID({TwitterID}), Nickname({Nickname}), "
        + $"ProfileImageURL({ProfileImageURL}), formattedScreenName({FormattedScreenName})";

    /// <summary>
    /// The keys must match the names in the platform's reply, which differ from the property names
    /// in case: `playerId` fills `PlayerID`.
    /// </summary>
    internal static TwitterProfile From(IDictionary<string, object?> values) =>
        new(
            values.GetString("playerId"),
            values.GetString("twitterId"),
            values.GetString("nickname"),
            values.GetString("profileImageURL"),
            values.GetString("formattedScreenName")
        );
}

/// <summary>Gets the player's profile from this service. Not supported by <see cref="RuneClash.Sdk.HomePlatform"/>.</summary>
public static class Twitter
{
    public delegate void RequestMyProfileDelegate(Result result, TwitterProfile? twitterProfile);

    public const int CHANNEL_CODE = 12;

    private static readonly Kit Kit = new("Twitter", "com.velmora.gantry.VLGTwitterGantry", "2.0.0.4300.1");

    public static void RequestMyProfile(RequestMyProfileDelegate? callback) =>
        Kit.Do(
            "RequestMyProfile",
            "vlg_twitter_requestMyProfile",
            Kit.Await(
                "RequestMyProfileCallback",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetRecord("twitterProfile", TwitterProfile.From))
            )
        );

    /// <summary>
    /// Both directions are JSON text. If the answer can't be turned into an object, the caller gets
    /// an empty dictionary and not null.
    /// </summary>
    public static IDictionary<string, object?> GetValues(ISet<string> keys) =>
        JsonTree.ParseObject(Kit.Get<string>("GetValues", "vlg_twitter_getValues", Utils.ToJson(keys))) ?? [];
}
