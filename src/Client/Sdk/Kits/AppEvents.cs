using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// Reports links that open the game, and rewards for the player. <see cref="RuneClash.Sdk.HomePlatform"/> reports at most one link, and no
/// rewards.
/// </summary>
public static class AppEvents
{
    /// <summary><paramref name="uri"/> is null if the link is invalid.</summary>
    public delegate void DeepLinkDelegate(Uri? uri);

    public delegate void RewardDelegate();

    private static readonly Kit Kit = new("AppEvents", "com.velmora.gantry.VLGAppEventsGantry");

    public static void SetDeepLinkDelegate(DeepLinkDelegate? callback) =>
        Kit.Do(
            "SetDeepLinkDelegate",
            "vlg_appEvents_setDeepLinkDelegate",
            Kit.Await(
                "DeepLinkCallback",
                callback,
                static (call, reply) => call(Uri.TryCreate(reply.GetString("uri"), UriKind.Absolute, out Uri? uri) ? uri : null)
            )
        );

    public static void SetRewardDelegate(RewardDelegate? callback) =>
        Kit.Do("SetRewardDelegate", "vlg_appEvents_setRewardDelegate", Kit.Await("RewardCallback", callback, static (call, _) => call()));
}
