/*
 * Manages the player's session and passes sign-in, channel, one-time password and world calls to
 * the publisher's platform. CreateSession comes first: it stores the one instance and names the
 * object that receives answers. After that, GetInstance returns the session as long as the same
 * platform object is in place. Methods with a callback register it through Kit.Await and send the
 * resulting number along, and the reply is turned into typed values for the callback. The simple
 * getters return the platform's value directly.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// The player's session at the publisher's platform. It lasts until the game is closed. Channels are accounts at other services, which can
/// be linked with the player's account.
/// </summary>
public sealed class Session
{
    public delegate void SignInDelegate(Result result);

    public delegate void ChannelSignInDelegate(Result result, int channelCode);

    /// <summary>
    /// The list holds options from which one can be passed on to SelectChannelConnectOption. It may
    /// be null.
    /// </summary>
    public delegate void ConnectToChannelDelegate(Result result, List<ChannelConnectOption>? channelConnectOptionList);

    public delegate void SelectChannelConnectOptionDelegate(Result result);

    public delegate void DisconnectFromChannelDelegate(Result result);

    public delegate void IssueOTPDelegate(Result result, string? otp, List<OTPAuthenticationHistory>? otpAuthenticationHistoryList);

    public delegate void RequestOTPInfoDelegate(Result result, OTPInfo? otpInfo, RestrictOTPInput? restrictOTPInput);

    public delegate void CopyPlayerIdWithOTPDelegate(Result result, RestrictOTPInput? restrictOTPInput);

    private static readonly Kit Kit = new("Session", "com.velmora.gantry.VLGSessionGantry")
    {
        Opened = static _ => Configuration.TellVersion(),
    };

    /// <summary>
    /// Static, so the session is shared by the whole process. Read it through GetInstance, which
    /// also checks the platform it belongs to.
    /// </summary>
    private static Session? instance;
    /// <summary>
    /// The platform object that was present when the session was created. If another one takes its
    /// place, GetInstance returns null, and CreateSession can then make a new session.
    /// </summary>
    private static IOutside? createdAt;

    private Session() { }

    /// <summary>
    /// Creates the session and tells the platform which object receives all answers. Call it before any method with a callback.
    /// </summary>
    /// <returns>False if there is already a session.</returns>
    public static bool CreateSession()
    {
        Gantry.Log.Info("[Session] CreateSession");
        if (GetInstance() != null)
            return false;
        // Both fields are set before the platform is asked, so GetInstance already finds the new
        // session while that call runs.
        instance = new Session();
        createdAt = ClassLoader.Outside;
        // The receiving object must exist by now, since its name is read without a null check.
        Kit.Ask<bool>("vlg_session_createSession", CallbackManager.VelmoraGameObject!.Obj.Name);
        return true;
    }

    /// <summary>
    /// The session that was created last. Null if there is none, or if it belongs to another platform than the present
    /// <see cref="ClassLoader.Outside"/>.
    /// </summary>
    public static Session? GetInstance() => createdAt == ClassLoader.Outside ? instance : null;

    /// <summary>
    /// The arguments are evaluated first, so the callback is handed to Await before the platform is
    /// called.
    /// </summary>
    public void SignIn(SignInDelegate? callback) =>
        Kit.Do("SignIn", "vlg_session_signIn", Kit.Await("SignInCallback", callback, static (call, reply) => call(reply.GetResult())));

    /// <summary>
    /// Sets a callback for channel sign-ins that the platform itself starts. <see cref="RuneClash.Sdk.HomePlatform"/> starts none.
    /// </summary>
    public void SetChannelSignInDelegate(ChannelSignInDelegate? callback) =>
        Kit.Do(
            "SetChannelSignIn",
            "vlg_session_setChannelSignIn",
            Kit.Await("ChannelSignInCallback", callback, static (call, reply) => call(reply.GetResult(), reply.GetInt("channelCode")))
        );

    /// <summary>
    /// The callback gets the result and the options read from the reply, one ChannelConnectOption
    /// for each record.
    /// </summary>
    public void ConnectToChannel(int channelCode, ConnectToChannelDelegate? callback) =>
        Kit.Do(
            "ConnectToChannel",
            "vlg_session_connectToChannel",
            channelCode,
            Kit.Await(
                "ConnectToChannelCallback",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetRecords("channelConnectOptionList", ChannelConnectOption.From))
            )
        );

    /// <summary>
    /// Sends the option back as five separate arguments, with its type as a number. Their order is
    /// part of the call and has to match what the platform function expects.
    /// </summary>
    public void SelectChannelConnectOption(ChannelConnectOption option, SelectChannelConnectOptionDelegate? callback) =>
        Kit.Do(
            "SelectChannelConnectOption",
            "vlg_session_selectChannelConnectOption",
            (int)option.Type,
            option.ChannelCode,
            option.PlayerID,
            option.ChannelID,
            option.Region,
            Kit.Await("SelectChannelConnectOptionCallback", callback, static (call, reply) => call(reply.GetResult()))
        );

    public void DisconnectFromChannel(int channelCode, DisconnectFromChannelDelegate? callback) =>
        Kit.Do(
            "DisconnectFromChannel",
            "vlg_session_disconnectFromChannel",
            channelCode,
            Kit.Await("DisconnectFromChannelCallback", callback, static (call, reply) => call(reply.GetResult()))
        );

    /// <summary>
    /// The callback gets the password itself and the history of its use. Either may be null, as the
    /// delegate's types say, so check the result first.
    /// </summary>
    public void IssueOTP(IssueOTPDelegate? callback) =>
        Kit.Do(
            "IssueOTP",
            "vlg_session_issueOTP",
            Kit.Await(
                "IssueOTPCallback",
                callback,
                static (call, reply) =>
                    call(
                        reply.GetResult(),
                        reply.GetString("otp"),
                        reply.GetRecords("otpAuthenticationHistoryList", OTPAuthenticationHistory.From)
                    )
            )
        );

    /// <summary>
    /// Reads two independent records from the same reply, one about the password and one about the
    /// limits on entering it. Either may be null.
    /// </summary>
    public void RequestOTPInfo(string otp, RequestOTPInfoDelegate? callback) =>
        Kit.Do(
            "RequestOTPInfo",
            "vlg_session_requestOTPInfo",
            otp,
            Kit.Await(
                "RequestOTPInfoCallback",
                callback,
                static (call, reply) =>
                    call(
                        reply.GetResult(),
                        reply.GetRecord("otpInfo", OTPInfo.From),
                        reply.GetRecord("restrictOTPInput", RestrictOTPInput.From)
                    )
            )
        );

    /// <summary>
    /// Gives the callback the result and the record about input limits, but not the copied player's
    /// id.
    /// </summary>
    public void CopyPlayerIDWithOTP(string otp, CopyPlayerIdWithOTPDelegate? callback) =>
        Kit.Do(
            "CopyPlayerIdWithOTP",
            "vlg_session_copyPlayerIdWithOTP",
            otp,
            Kit.Await(
                "CopyPlayerIdWithOTPCallback",
                callback,
                static (call, reply) => call(reply.GetResult(), reply.GetRecord("restrictOTPInput", RestrictOTPInput.From))
            )
        );

    public void ResetSession() => Kit.Do("ResetSession", "vlg_session_resetSession");

    public string? GetRegion() => Kit.Get<string>("GetRegion", "vlg_session_getRegion");

    public string? GetPlayerID() => Kit.Get<string>("GetPlayerID", "vlg_session_getPlayerId");

    public string? GetGameToken() => Kit.Get<string>("GetGameToken", "vlg_session_getGameToken");

    /// <summary>
    /// Null or empty text means no cipher and gives null. Other text is wrapped in a
    /// CallbackMessage, so that Cipher.From can read it as it would read a reply.
    /// </summary>
    public Cipher? GetCipherData(CipherType cipherType) =>
        Kit.Get<string>($"GetCipherData cipherType:{cipherType}", "vlg_session_getCipherData", (int)cipherType) is { Length: > 0 } text
            ? Cipher.From(new CallbackMessage(text))
            : null;

    /// <summary>
    /// The answer is nullable like that of the other text getters here, so callers have to handle
    /// null.
    /// </summary>
    public string? GetChannelID(int channelCode) =>
        Kit.Get<string>($"GetChannelID. channel:{channelCode}", "vlg_session_getChannelId", channelCode);

    public string? GetCountryCode() => Kit.Get<string>("GetCountryCode", "vlg_session_getCountryCode");

    public string? GetJoinedCountryCode() => Kit.Get<string>("GetJoinedCountryCode", "vlg_session_getJoinedCountryCode");

    public string? GetIPAddress() => Kit.Get<string>("GetIPAddress", "vlg_session_getIPAddress");

    /// <summary>
    /// The world is kept by the platform and not in this object: GetWorld asks for it again at each
    /// call.
    /// </summary>
    public void SetWorld(string worldId) => Kit.Do($"SetWorld worldId:{worldId}", "vlg_session_setWorld", worldId);

    public string? GetWorld() => Kit.Get<string>("GetWorld", "vlg_session_getWorld");

    public void RemoveWorld() => Kit.Do("RemoveWorld", "vlg_session_removeWorld");

    /// <summary>
    /// Returns the platform's text as it is, without reading it into records.
    /// </summary>
    public string? GetConnectedChannelsByAuthServer() =>
        Kit.Get<string>("GetConnectedChannelsByAuthServer", "vlg_session_getConnectedChannelsByAuthServer");
}
