/*
 * Sends requests about players, characters, guilds and articles to the publisher's forum through
 * one Kit and hands the answer to a callback. A public method passes Kit.Do its own name, a
 * vlg_forum_ name, the arguments in a fixed order and, last, the int that Await returned for the
 * callback. When the answer comes, an adapter reads the values by key from the reply and calls the
 * delegate. Parameter objects travel as JSON text, and answers about a player or character are
 * built back into such objects. Nothing is returned, so the outcome shows only in the callback's
 * Result.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// Registers the game's players and teams in the publisher's forum. Not supported by <see cref="RuneClash.Sdk.HomePlatform"/>.
/// </summary>
public static class ForumGuild
{
    public delegate void IsNewsDelegate(Result result, int count, bool isNews);

    /// <summary>
    /// Both ids are long, so two swapped arguments in the adapter would still compile. The order is
    /// article first, then bbs.
    /// </summary>
    public delegate void CreateArticleDelegate(Result result, long articleId, long bbsId);

    /// <summary>
    /// Carries only a result, as several delegates here do. Its own type keeps a stored callback
    /// for another operation from being passed by mistake.
    /// </summary>
    public delegate void CreateGamePlayerDelegate(Result result);

    public delegate void UpdateGamePlayerDelegate(Result result);

    /// <summary>
    /// The player may be null, so a callback must check it as well as the result.
    /// </summary>
    public delegate void RequestGamePlayerDelegate(Result result, ForumPlayerParameter? player);

    public delegate void CreateGuildMemberDelegate(Result result);

    public delegate void WithdrawUserDelegate(Result result);

    public delegate void CheckGuildExistenceDelegate(Result result, bool isGuild);

    public delegate void CreateGuildDelegate(Result result);

    public delegate void UpdateGuildInfoDelegate(Result result);

    public delegate void CloseGuildDelegate(Result result);

    public delegate void CreateGameCharacterDelegate(Result result);

    public delegate void UpdateGameCharacterDelegate(Result result);

    public delegate void DeleteGameCharacterDelegate(Result result);

    public delegate void RequestGameCharacterDelegate(Result result, ForumCharacterParameter? character);

    public delegate void OfficialCafeIdDelegate(Result result, string? cafeId);

    /// <summary>
    /// One instance serves the whole class. The field has the same name as its type, so the
    /// compiler decides from the member called whether Kit means the field or the type.
    /// </summary>
    private static readonly Kit Kit = new("ForumGuild", "com.velmora.gantry.VLGForumGantry", "1.4.1.4100.1") { Answering = "Forum" };

    /// <summary>
    /// The enum goes out as its number: Official as 0 and Guild as 1. A reply with count 3 and
    /// isNews true reaches the callback as (result, 3, true).
    /// </summary>
    public static void IsNews(ForumCommunityType forumCommunityType, string characterId, IsNewsDelegate? callback) =>
        Kit.Do(
            "IsNews",
            "vlg_forum_isNews",
            (int)forumCommunityType,
            characterId,
            Kit.Await(
                "SetIsNesDelegate",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetInt("count"), reply.GetBool("isNews"))
            )
        );

    /// <summary>
    /// Arguments are evaluated from left to right, so the article becomes JSON before Await
    /// registers the callback. A null parameter object therefore throws before anything is
    /// registered or sent. Changes to the object after the call don't reach this request.
    /// </summary>
    public static void CreateGuildArticle(string guildId, ForumArticleParameter forumArticleParameter, CreateArticleDelegate? callback) =>
        Kit.Do(
            "CreateGuildArticle",
            "vlg_forum_createGuildArticle",
            guildId,
            forumArticleParameter.ToJsonString(),
            Kit.Await(
                "SetCreateArticleDelegate",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetLong("articleId"), reply.GetLong("bbsId"))
            )
        );

    /// <summary>
    /// The small adapter is needed because Await knows the callback only as some Delegate type,
    /// which can't be called directly with a typed argument.
    /// </summary>
    public static void CreateGamePlayer(ForumPlayerParameter forumPlayerParameter, CreateGamePlayerDelegate? callback) =>
        Kit.Do(
            "CreateGamePlayer",
            "vlg_forum_createGamePlayer",
            forumPlayerParameter.ToJsonString(),
            Await("SetCreateGamePlayerDelegate", callback, static (call, result) => call(result))
        );

    /// <summary>
    /// Takes the same parameter type as CreateGamePlayer. An object from RequestGamePlayer can be
    /// changed and sent back here, which keeps the values that the caller did not touch.
    /// </summary>
    public static void UpdateGamePlayer(ForumPlayerParameter forumPlayerParameter, UpdateGamePlayerDelegate? callback) =>
        Kit.Do(
            "UpdateGamePlayer",
            "vlg_forum_updateGamePlayer",
            forumPlayerParameter.ToJsonString(),
            Await("SetUpdateGamePlayerDelegate", callback, static (call, result) => call(result))
        );

    /// <summary>
    /// Sends nothing that names a player. GetRecord gives the values under player to the
    /// constructor of ForumPlayerParameter, which reads its listed keys and ignores others.
    /// </summary>
    public static void RequestGamePlayer(RequestGamePlayerDelegate? callback) =>
        Kit.Do(
            "RequestGamePlayer",
            "vlg_forum_requestGamePlayer",
            Kit.Await(
                "SetRequestGamePlayerDelegate",
                callback,
                static (call, reply) =>
                    call(reply.GetResult(), reply.GetRecord("player", static values => new ForumPlayerParameter(values)))
            )
        );

    /// <summary>
    /// The member count is a separate number after the JSON text, because ForumCharacterParameter
    /// has no member for it. In CreateGuild the count is inside the JSON instead.
    /// </summary>
    public static void CreateGuildMember(
        ForumCharacterParameter forumCharacterParameter,
        int guildMemberCount,
        CreateGuildMemberDelegate? callback
    ) =>
        Kit.Do(
            "CreateGuildMember",
            "vlg_forum_createGuildMember",
            forumCharacterParameter.ToJsonString(),
            guildMemberCount,
            Await("SetCreateGuildMemberDelegate", callback, static (call, result) => call(result))
        );

    /// <summary>
    /// Guild id comes before character id, and swapping the two texts would still compile. The
    /// delegate and the name given to Await speak of a user, not of a guild member.
    /// </summary>
    public static void WithdrawGuildMember(string guildId, string characterId, int guildMemberCount, WithdrawUserDelegate? callback) =>
        Kit.Do(
            "WithdrawGuildMember",
            "vlg_forum_withdrawGuildMember",
            guildId,
            characterId,
            guildMemberCount,
            Await("SetWithdrawUserDelegate", callback, static (call, result) => call(result))
        );

    public static void CheckGuildExistence(string guildId, CheckGuildExistenceDelegate? callback) =>
        Kit.Do(
            "CheckGuildExistence",
            "vlg_forum_checkGuildExistence",
            guildId,
            Kit.Await("SetCheckGuildExistenceDelegate", callback, static (call, reply) => call(reply.GetResult(), reply.GetBool("isGuild")))
        );

    public static void CreateGuild(ForumGuildParameter forumGuildParameter, CreateGuildDelegate? callback) =>
        Kit.Do(
            "CreateGuild",
            "vlg_forum_createGuild",
            forumGuildParameter.ToJsonString(),
            Await("SetCreateGuildDelegate", callback, static (call, result) => call(result))
        );

    /// <summary>
    /// The delegate and the name given to Await say GuildInfo, but the request takes the full
    /// ForumGuildParameter, as CreateGuild does.
    /// </summary>
    public static void UpdateGuild(ForumGuildParameter forumGuildParameter, UpdateGuildInfoDelegate? callback) =>
        Kit.Do(
            "UpdateGuild",
            "vlg_forum_updateGuild",
            forumGuildParameter.ToJsonString(),
            Await("SetUpdateGuildInfoDelegate", callback, static (call, result) => call(result))
        );

    /// <summary>
    /// Needs a character id besides the guild id, unlike CheckGuildExistence, which sends the guild
    /// id alone.
    /// </summary>
    public static void CloseGuild(string guildId, string characterId, CloseGuildDelegate? callback) =>
        Kit.Do(
            "CloseGuild",
            "vlg_forum_closeGuild",
            guildId,
            characterId,
            Await("SetCloseGuildDelegate", callback, static (call, result) => call(result))
        );

    public static void CreateGameCharacter(ForumCharacterParameter forumCharacterParameter, CreateGameCharacterDelegate? callback) =>
        Kit.Do(
            "CreateGameCharacter",
            "vlg_forum_createGameCharacter",
            forumCharacterParameter.ToJsonString(),
            Await("SetCreateGameCharacterDelegate", callback, static (call, result) => call(result))
        );

    /// <summary>
    /// Hands over all members, also those left empty. To keep the present values, start from an
    /// object that RequestGameCharacter delivered.
    /// </summary>
    public static void UpdateGameCharacter(ForumCharacterParameter forumCharacterParameter, UpdateGameCharacterDelegate? callback) =>
        Kit.Do(
            "UpdateGameCharacter",
            "vlg_forum_updateGameCharacter",
            forumCharacterParameter.ToJsonString(),
            Await("SetUpdateGameCharacterDelegate", callback, static (call, result) => call(result))
        );

    public static void DeleteGameCharacter(string characterId, DeleteGameCharacterDelegate? callback) =>
        Kit.Do(
            "DeleteGameCharacter",
            "vlg_forum_deleteGameCharacter",
            characterId,
            Await("SetDeleteGameCharacterDelegate", callback, static (call, result) => call(result))
        );

    /// <summary>
    /// Needs the id of the character, unlike RequestGamePlayer. The character in the callback may
    /// be null.
    /// </summary>
    public static void RequestGameCharacter(string characterID, RequestGameCharacterDelegate? callback) =>
        Kit.Do(
            "RequestGameCharacter",
            "vlg_forum_requestGameCharacter",
            characterID,
            Kit.Await(
                "SetRequestGameCharacterDelegate",
                callback,
                static (call, reply) =>
                    call(reply.GetResult(), reply.GetRecord("character", static values => new ForumCharacterParameter(values)))
            )
        );

    public static void OfficialCafeId(OfficialCafeIdDelegate? callback) =>
        Kit.Do(
            "OfficialCafeId",
            "vlg_forum_officialCafeId",
            Kit.Await("SetOfficialCafeIdDelegate", callback, static (call, reply) => call(reply.GetResult(), reply.GetString("cafeId")))
        );

    /// <summary>Registers a callback for an answer that contains only a result.</summary>
    private static int Await<T>(string called, T? callback, Action<T, Result> tell)
        where T : Delegate => Kit.Await(called, callback, (call, reply) => tell(call, reply.GetResult()));
}
