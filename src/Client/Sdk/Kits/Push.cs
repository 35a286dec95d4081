/*
 * Passes the game's calls about notifications to the publisher's platform through one shared Kit
 * and turns the answers into typed values. A method that takes a callback hands it to Kit.Await
 * together with a converter, and the number which that returns goes to the platform as the last
 * argument. The converter then gives the callback the Result and any further values of the reply.
 * Methods without a callback return the platform's value directly, or nothing. Lists and extras
 * are sent as JSON text.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>The player's choice for one kind of notifications.</summary>
public enum AllowPushNotification
{
    /// <summary>
    /// The numbers 0, 1 and 2 follow from the order of these members. They are sent to the platform
    /// and read back by casts, so reordering or inserting a member changes the meaning of the
    /// numbers exchanged.
    /// </summary>
    None,
    On,
    Off,
}

/// <summary>The player's settings for notifications in one world, for games that have several. Rune Clash doesn't use worlds.</summary>
public sealed record WorldAllowPushNotification(
    string? WorldID,
    AllowPushNotification Notice,
    AllowPushNotification Game,
    AllowPushNotification NightNotice
)
{
    /// <summary>
    /// The casts don't check the range: a number such as 7 gives a value that has no name in the
    /// enum.
    /// </summary>
    public static WorldAllowPushNotification From(IDictionary<string, object?> values) =>
        new(
            values.GetString("worldId"),
            (AllowPushNotification)values.GetInt("notice"),
            (AllowPushNotification)values.GetInt("game"),
            (AllowPushNotification)values.GetInt("nightNotice")
        );

    public override string ToString() =>
        $"[WorldAllowPushNotification] worldId({WorldID}), notice({Notice}), game({Game}), nightNotice({NightNotice})";

    /// <summary>
    /// Returns the values for a request to the platform. Their keys begin with capital letters, unlike those in the platform's answers,
    /// which <see cref="From"/> reads.
    /// </summary>
    internal Dictionary<string, object?> ToDictionary() =>
        new()
        {
            ["WorldID"] = WorldID,
            ["Notice"] = Notice,
            ["Game"] = Game,
            ["NightNotice"] = NightNotice,
        };
}

/// <summary>
/// Notifications for the time when the player is not playing, and his settings for them. <see cref="RuneClash.Sdk.HomePlatform"/> can't
/// show any.
/// </summary>
public static class Push
{
    public delegate void SendPushNotificationDelegate(Result result);

    public delegate void SetUsePushNotificationDelegate(Result result);

    public delegate void GetUsePushNotificationDelegate(Result result, bool use);

    public delegate void SetAllowPushNotificationDelegate(Result result);

    public delegate void GetAllowPushNotificationDelegate(
        Result result,
        AllowPushNotification notice,
        AllowPushNotification game,
        AllowPushNotification nightNotice
    );

    public delegate void SetWorldsAllowPushNotificationDelegate(Result result);

    /// <summary>
    /// The list may be null, so a callback has to check it before use, even if it has looked at the
    /// result.
    /// </summary>
    public delegate void GetWorldsAllowPushNotificationDelegate(
        Result result,
        List<WorldAllowPushNotification>? worldAllowPushNotificationList
    );

    private static readonly Kit Kit = new("Push", "com.velmora.gantry.VLGPushGantry");

    /// <summary>
    /// The player ids travel as one JSON text. The platform function differs from that of the
    /// overload with a notification id, but both wait for the same callback through AwaitSent.
    /// </summary>
    public static void SendPushNotification(string message, List<string>? playerIdList, SendPushNotificationDelegate? callback) =>
        Kit.Do(
            $"SendPushNotification message:{message}",
            "vlg_push_sendPushNotification",
            message,
            Utils.ToJson(playerIdList),
            AwaitSent(callback)
        );

    public static void SendPushNotification(
        string message,
        int notificationId,
        List<string>? playerIdList,
        SendPushNotificationDelegate? callback
    ) =>
        Kit.Do(
            $"SendPushNotification message:{message} , notificationId : {notificationId}",
            "vlg_push_sendPushNotificationWithNotificationId",
            message,
            notificationId,
            Utils.ToJson(playerIdList),
            AwaitSent(callback)
        );

    /// <summary>
    /// The converter is static and captures nothing: it gets the callback as its first argument and
    /// the reply as its second.
    /// </summary>
    public static void SetUseLocalPushNotification(bool use, int notificationId, SetUsePushNotificationDelegate? callback) =>
        Kit.Do(
            $"SetUseLocalPushNotification use:{use} , notificationId : {notificationId}",
            "vlg_push_setUseLocalPushNotification",
            use,
            notificationId,
            Kit.Await("SetUsePushNotificationCallback", callback, static (call, reply) => call(reply.GetResult()))
        );

    /// <summary>
    /// Despite its name, the callback gets a single flag, "use", and no list.
    /// </summary>
    public static void GetUseLocalPushNotificationList(GetUsePushNotificationDelegate? callback) =>
        Kit.Do(
            "GetUseLocalPushNotificationList",
            "vlg_push_getUseLocalPushNotificationList",
            Kit.Await("GetUsePushNotificationCallback", callback, static (call, reply) => call(reply.GetResult(), reply.GetBool("use")))
        );

    /// <param name="sec">Seconds from now.</param>
    /// <returns>The id by which the notification can be cancelled.</returns>
    public static int SetLocalNotification(
        int sec,
        string message,
        int notificationId,
        string? soundFileName,
        Dictionary<string, object?>? extras
    ) =>
        Kit.Get<int>(
            "SetLocalNotification",
            "vlg_push_setLocalNotification",
            sec,
            message,
            notificationId,
            soundFileName,
            Utils.ToJson(extras)
        );

    /// <summary>
    /// Takes the number that SetLocalNotification returned, which need not be the notification id
    /// that was passed to it.
    /// </summary>
    public static bool CancelLocalNotification(int localPushId) =>
        Kit.Get<bool>("CancelLocalNotification", "vlg_push_cancelLocalNotification", localPushId);

    public static void DeleteAllNotification() => Kit.Do("DeleteAllNotification", "vlg_push_deleteAllNotification");

    /// <summary>
    /// The choices appear by name in the descriptive text but go to the platform as numbers, in the
    /// order notice, game, night notice.
    /// </summary>
    public static void SetAllowPushNotification(
        AllowPushNotification notice,
        AllowPushNotification game,
        AllowPushNotification nightNotice,
        SetAllowPushNotificationDelegate? callback
    ) =>
        Kit.Do(
            $"SetAllowPushNotification  notice : {notice} game : {game} nightNotice : {nightNotice}",
            "vlg_push_setAllowPushNotification",
            (int)notice,
            (int)game,
            (int)nightNotice,
            Kit.Await("SetAllowPushNotificationCallback", callback, static (call, reply) => call(reply.GetResult()))
        );

    /// <summary>
    /// Reads the three choices from the reply under the same lower-case keys as
    /// WorldAllowPushNotification.From, also by unchecked casts.
    /// </summary>
    public static void GetAllowPushNotification(GetAllowPushNotificationDelegate? callback) =>
        Kit.Do(
            "GetAllowPushNotification",
            "vlg_push_getAllowPushNotification",
            Kit.Await(
                "GetAllowPushNotificationCallback",
                callback,
                static (call, reply) =>
                    call(
                        reply.GetResult(),
                        (AllowPushNotification)reply.GetInt("notice"),
                        (AllowPushNotification)reply.GetInt("game"),
                        (AllowPushNotification)reply.GetInt("nightNotice")
                    )
            )
        );

    /// <summary>
    /// Each world is first turned into a table, because the request needs keys with capital
    /// letters. A null list stays null and an empty one stays empty up to the conversion to JSON.
    /// </summary>
    public static void SetWorldsAllowPushNotification(
        List<WorldAllowPushNotification>? worlds,
        SetWorldsAllowPushNotificationDelegate? callback
    ) =>
        Kit.Do(
            "setWorldsAllowPushNotification",
            "vlg_push_setWorldsAllowPushNotification",
            Utils.ToJson(worlds?.ConvertAll(static world => world.ToDictionary())),
            Kit.Await("SetWorldsAllowPushNotificationCallback", callback, static (call, reply) => call(reply.GetResult()))
        );

    /// <summary>
    /// From is handed over as the reader for one record, so the list's entries are read by the
    /// answer's lower-case keys and not by those which ToDictionary writes.
    /// </summary>
    public static void GetWorldsAllowPushNotification(GetWorldsAllowPushNotificationDelegate? callback) =>
        Kit.Do(
            "getWorldsAllowPushNotification",
            "vlg_push_getWorldsAllowPushNotification",
            Kit.Await(
                "GetWorldsAllowPushNotificationCallback",
                callback,
                static (call, reply) =>
                    call(reply.GetResult(), reply.GetRecords("worldAllowPushNotificationList", WorldAllowPushNotification.From))
            )
        );

    /// <summary>
    /// Shared by both overloads of SendPushNotification, so the callback name and the reading of
    /// the reply stay the same for them. The number returned has to be passed on as the last
    /// argument of the platform call.
    /// </summary>
    private static int AwaitSent(SendPushNotificationDelegate? callback) =>
        Kit.Await("SendPushNotificationCallback", callback, static (call, reply) => call(reply.GetResult()));
}
