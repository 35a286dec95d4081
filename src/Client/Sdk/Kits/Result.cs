/*
 * Describes how a platform call ended, as an immutable set of domain, code, detail code and
 * message. From reads it from a reply and ToDictionary writes it under the same four keys, so both
 * have to change together. Fail builds errors that arise on this side, and IsSuccess decides by
 * the main code alone.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Result of a call to the publisher's platform.</summary>
public sealed class Result(string? domain, int code, int detailCode, string? message)
{
    public const string VELMORAS_DOMAIN = "VELMORAS_DOMAIN";
    public const string KAKAO_DOMAIN = "KAKAO_DOMAIN";
    public const string GOOGLEPLUS_DOMAIN = "GOOGLEPLUS_DOMAIN";
    public const string FACEBOOK_DOMAIN = "FACEBOOK_DOMAIN";
    public const string NAVER_DOMAIN = "NAVER_DOMAIN";
    public const string MSDK_DOMAIN = "MSDK_DOMAIN";

    /// <summary>
    /// Constants are copied into assemblies that use them when those are built, so a changed value
    /// needs a rebuild of the callers too.
    /// </summary>
    public const int SUCCESS = 0;
    public const int UNKNOWN = 0x10001;
    public const int SERVICE = 0x10002;
    public const int NETWORK_UNAVAILABLE = 0x10003;
    public const int TIMEOUT = 0x10004;
    public const int USER_CANCELED = 0x20001;
    public const int INVALID_TOKEN = 0x20002;
    public const int NOT_AUTHENTICATED = 0x30001;
    public const int INVALID_PARAM = 0x30002;
    public const int NOT_SUPPORTED = 0x30003;
    public const int PERMISSION = 0x30004;
    public const int JSON_PARSING_FAIL = 0x30005;
    public const int IN_PROGRESS = 0x30006;
    public const int CONNECT_CHANNEL_OPTION_CHANNEL_CONNECTION_MODIFIED = 0x50001;
    public const int CONNECT_CHANNEL_OPTION_USED_CHANNELID = 0x50002;
    public const int CONNECT_CHANNEL_OPTION_NEW_CHANNELID = 0x50003;
    public const int OTP_IS_NOT_VALID = 0x60001;
    public const int OTP_WAS_EXPIRED = 0x60002;
    public const int OTP_INPUT_RESTRICT = 0x60003;
    /// <summary>
    /// Has the same number as its DETAIL counterpart, so it can be compared with either Code or
    /// DetailCode.
    /// </summary>
    public const int PLAYERID_MOVED = -101104;

    public const int DETAIL_PLAYERID_MOVED = -101104;
    public const int DETAIL_USED_CHANNELID = -102101;
    public const int DETAIL_NEW_CHANNELID = -102102;
    public const int DETAIL_OTP_WAS_EXPIREXD = -105100;
    public const int DETAIL_OTP_INPUT_RESTRICTED = -105101;
    public const int DETAIL_OTP_INVALID = -105102;

    /// <summary>
    /// Has code 0 and therefore counts as a success.
    /// </summary>
    public Result()
        : this(null, 0, 0, null) { }

    /// <summary>
    /// Derives the detail code: 0 stays 0, and any other code gives -1.
    /// </summary>
    public Result(string? domain, int code, string? message)
        : this(domain, code, code == 0 ? 0 : -1, message) { }

    /// <summary>Result for a service that this device does not support.</summary>
    public static Result NoSuchChannel => Fail(NOT_SUPPORTED, "Not supported channel");

    /// <summary>The service from which the result comes.</summary>
    public string? Domain { get; } = domain;

    public int Code { get; } = code;

    public int DetailCode { get; } = detailCode;

    public string? Message { get; } = message;

    public static Result From(IDictionary<string, object?> values) =>
        new(values.GetString("domain"), values.GetInt("code"), values.GetInt("detailCode"), values.GetString("message"));

    /// <summary>
    /// A failure needs a code other than 0, since with 0 IsSuccess would return true.
    /// </summary>
    public static Result Fail(int code, string message) => new(VELMORAS_DOMAIN, code, message);

    public bool IsSuccess() => Code == SUCCESS;

    public Dictionary<string, object?> ToDictionary() =>
        new()
        {
            ["domain"] = Domain,
            ["code"] = Code,
            ["detailCode"] = DetailCode,
            ["message"] = Message,
        };

    /// <summary>
    /// Writes the code with eight hexadecimal digits: USER_CANCELED appears as 0x00020001, and the
    /// negative PLAYERID_MOVED as 0xFFFE7510.
    /// </summary>
    public override string ToString() => $"[Result] Domain({Domain}), Code(0x{Code:X8}), DetailCode({DetailCode}), Message({Message})";
}
