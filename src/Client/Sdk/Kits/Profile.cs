using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// Tells the platform the player's user id in the game. The other methods set and read tags of the player. The game doesn't use them, and
/// <see cref="RuneClash.Sdk.HomePlatform"/> doesn't support them.
/// </summary>
public static class Profile
{
    public delegate void SetTagDelegate(Result result);

    public delegate void RequestMyTagDelegate(Result result, List<string>? tagList);

    private static readonly Kit Kit = new("Profile", "com.velmora.gantry.VLGProfileGantry", "1.0.0.4000");

    public static void SetCharacterID(string characterID) => Kit.Do("SetCharacterID", "vlg_profile_setCharacterID", characterID);

    public static void SetTag(string tag, SetTagDelegate? callback) => Kit.Do("SetTag", "vlg_profile_setPlayerIDTag", tag, Await(callback));

    public static void SetTag(string tag, string characterID, SetTagDelegate? callback) =>
        Kit.Do("SetTag", "vlg_profile_setCharacterIDTag", tag, characterID, Await(callback));

    public static void RequestMyTag(RequestMyTagDelegate? callback) =>
        Kit.Do("RequestMyTag", "vlg_profile_requestMyPlayerIDTag", Await(callback));

    public static void RequestMyTag(string characterID, RequestMyTagDelegate? callback) =>
        Kit.Do("RequestMyTag", "vlg_profile_requestMyCharacterIDTag", characterID, Await(callback));

    private static int Await(SetTagDelegate? callback) =>
        Kit.Await("SetTagCalblack", callback, static (call, reply) => call(reply.GetResult()));

    private static int Await(RequestMyTagDelegate? callback) =>
        Kit.Await(
            "RequestMyTagCallback",
            callback,
            static (call, reply) => call(reply.GetResult(), reply.GetList("tagList")?.Select(JsonTree.ToText).ToList())
        );
}
