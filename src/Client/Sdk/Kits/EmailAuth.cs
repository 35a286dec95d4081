/*
 * Sends requests about e-mail accounts to the publisher's platform and reads the player's session
 * from it. `EmailAuth.Execute` sends the action and its parameters, and the answer reaches the
 * request's callback later as an `EmailAuthResponse`, through `ResponseOf` and `Read`. `GetToken`
 * and `GetValues` return their answers directly. An `EmailAuthToken` then judges by itself, from
 * its own values and the clock, whether the session can still be used.
 */
using System.Globalization;
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>A request to <see cref="EmailAuth"/>. The action is one of the constants there.</summary>
public sealed class EmailAuthRequest
{
    public delegate void ResponseDelegate(EmailAuthResponse response);

    public int Action { get; set; }

    /// <summary>
    /// `Execute` writes this as JSON at the time of the call, so it must be filled before.
    /// </summary>
    public Dictionary<string, object?> Param { get; set; } = [];

    public ResponseDelegate? Callback { get; set; }

    /// <summary>Contains no values of `Param`, because a password may be among them.</summary>
    public override string ToString() =>
        $"[EmailAuthRequest] Action({Action}), Param({string.Join(", ", Param.Keys)}), Callback({Callback?.Method.Name})";
}

public sealed record EmailAuthResponse(int ResultCode, string? ResultMessage, IDictionary<string, object?> ResultData)
{
    /// <summary>Used if the platform's answer contains no response.</summary>
    public EmailAuthResponse()
        : this(-1, "unknown", new Dictionary<string, object?>()) { }

    /// <summary>
    /// Prints the keys of `ResultData` without their values, so that these don't get into a log
    /// with this text.
    /// </summary>
    public override string ToString() =>
        $"[EmailAuthResponse] resultCode({ResultCode}), resultMessage({ResultMessage}), resultData({string.Join(", ", ResultData.Keys)})";
}

/// <summary>The player's session at <see cref="EmailAuth"/>.</summary>
/// <param name="ExpiresIn">Unix time in seconds at which the session ends.</param>
public sealed record EmailAuthToken(string AccessToken = "", double ExpiresIn = 0, string UserKey = "")
{
    private const int KeyLength = 32;

    /// <summary>
    /// The test of the length also rejects an empty key, for which `All` alone would be true.
    /// </summary>
    public bool isValidUserKey() => UserKey.Length == KeyLength && UserKey.All(char.IsAsciiLetterOrDigit);

    /// <summary>
    /// Both sides are seconds since 1970 in UTC, so the computer's time zone doesn't matter. With
    /// `ExpiresIn` 1000, the session is still good at 1000.0 and expired at 1000.5. The default 0
    /// counts as expired.
    /// </summary>
    public bool isExpired() => (DateTime.UtcNow - DateTime.UnixEpoch).TotalSeconds > ExpiresIn;

    /// <summary>
    /// Decided from the values held here, without asking the platform. A token made with the
    /// default values fails at the first condition.
    /// </summary>
    public bool isSessionValid() => AccessToken.Length > 0 && ExpiresIn > 0 && isValidUserKey() && !isExpired();
}

/// <summary>
/// Accounts with an e-mail address. <see cref="RuneClash.Sdk.HomePlatform"/> has none. Instead, each request shows the player a code with
/// which he can use his account on another computer.
/// </summary>
public static class EmailAuth
{
    public const int CHANNEL_CODE = 20;
    public const int SUCCESS = 0;
    public const int CANCELED = 4;
    public const string NONE = "NONE";
    public const string DONE = "DONE";
    public const string WAIT = "WAIT";
    public const string EXPIRED = "EXPIRED";

    public const int GET_USER = 11;
    public const int SIGN_IN = 12;
    public const int SEND_PASSWORD_CHANGE_EMAIL = 13;
    public const int GET_EMAIL_STATUS = 14;
    public const int GET_PROFILE = 15;
    public const int REFRESH_ACCESS_TOKEN = 16;
    public const int SIGN_UP = 17;
    public const int AUTHENTICATE = 21;
    public const int ACCOUNT_SETTING = 22;
    public const int SET_RECOVERY_EMAIL = 23;

    public const int MAIL_TYPE_REGISTRATION = 1;
    public const int MAIL_TYPE_MODIFICATION = 2;

    /// <summary>
    /// Returned by `Execute` if there is no request. It differs from the -1 of an empty
    /// `EmailAuthResponse`, so the two cases can be told apart.
    /// </summary>
    private const int NoRequest = -2;

    private static readonly Kit Kit = new("EmailAuth", "com.velmora.gantry.VLGEmailAuthGantry", "1.1.0.4101.1");

    /// <summary>
    /// The number returned is the platform's immediate answer to the call. The outcome of the
    /// action comes with the callback. For a null request the platform isn't called.
    /// </summary>
    public static int Execute(EmailAuthRequest? request)
    {
        if (request != null)
            return Kit.Get<int>(
                "Execute",
                "vlg_emailauth_execute",
                request.Action,
                Utils.ToJson(request.Param),
                Kit.Await("ExecuteCallback", request.Callback, static (call, reply) => call(ResponseOf(reply)))
            );
        Log.Debug("[EmailAuth] Execute");
        Log.Warning("execute: request is null");
        return NoRequest;
    }

    public static IDictionary<string, object?> GetValues(ISet<string> keys) =>
        ObjectOf(Kit.Get<string>("GetValues", "vlg_emailauth_getValues", Utils.ToJson(keys)));

    public static EmailAuthToken GetToken()
    {
        IDictionary<string, object?> values = ObjectOf(Kit.Get<string>("GetToken", "vlg_emailauth_getToken"));
        // On missing or unreadable text `expires` becomes 0, so `isSessionValid` is false and
        // nothing is thrown. The invariant culture keeps the point as decimal separator in each
        // language.
        double.TryParse(values.GetString("expiresIn"), NumberStyles.Float, CultureInfo.InvariantCulture, out double expires);
        return new(values.GetString("accessToken") ?? "", expires, values.GetString("userKey") ?? "");
    }

    private static IDictionary<string, object?> ObjectOf(string? json) => JsonTree.ParseObject(json) ?? [];

    private static EmailAuthResponse ResponseOf(CallbackMessage reply) => reply.GetRecord("response", Read) ?? new();

    /// <summary>
    /// If `resultData` is missing or isn't an object, the response gets an empty dictionary, so
    /// that `ToString` and callers can use `ResultData` without a test for null.
    /// </summary>
    private static EmailAuthResponse Read(IDictionary<string, object?> values)
    {
        IDictionary<string, object?>? data = values.TryGetValue("resultData", out object? value)
            ? value as IDictionary<string, object?>
            : null;
        return new(values.GetInt("resultCode"), values.GetString("resultMessage"), data ?? new Dictionary<string, object?>());
    }
}
