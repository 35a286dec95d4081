using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>What the player can do if a channel, an account at another service, can't simply be linked with his account.</summary>
public enum ChannelConnectOptionType
{
    Cancel,
    UpdateChannelConnection,
    LoadChannelConnection,
    CreateChannelConnection,
}

/// <summary>
/// One of the player's choices if a channel can't simply be linked, for example because it belongs to another account of the game.
/// </summary>
public sealed record ChannelConnectOption(
    ChannelConnectOptionType Type,
    string? PlayerID,
    int ChannelCode,
    string? ChannelID,
    string? Region
)
{
    public static ChannelConnectOption From(IDictionary<string, object?> values) =>
        new(
            (ChannelConnectOptionType)values.GetInt("type"),
            values.GetString("playerId"),
            values.GetInt("channelCode"),
            values.GetString("channelId"),
            values.GetString("region")
        );

    public override string ToString() =>
        $"[ChannelConnectOption] Type({Type}), PlayerId({PlayerID}), ChannelCode({ChannelCode}), ChannelId({ChannelID}), Region({Region})";
}

/// <summary>An earlier use of a one-time password.</summary>
public sealed record OTPAuthenticationHistory(string? GameCode, string? PlayerID, string? CreationData)
{
    public static OTPAuthenticationHistory From(IDictionary<string, object?> values) =>
        new(values.GetString("gameCode"), values.GetString("playerId"), values.GetString("creationDate"));

    public override string ToString() =>
        $"[OTPAuthenticationHistory] GameCode({GameCode}), PlayerId({PlayerID}), CreationDate({CreationData})";
}

/// <summary>The account to which a one-time password belongs. <see cref="ToString"/> does not contain the password.</summary>
public sealed record OTPInfo(string? OTP, string? PlayerID, string? Region, List<OTPAuthenticationHistory>? OTPAuthenticationHistoryList)
{
    public static OTPInfo From(IDictionary<string, object?> values)
    {
        List<OTPAuthenticationHistory>? history = null;
        if (values.TryGetValue("otpAuthenticationHistoryList", out object? value) && value is IList<object?> list)
        {
            history = [];
            foreach (object? entry in list)
                history.Add(OTPAuthenticationHistory.From(DicExtension.AsObject(entry, "otpAuthenticationHistoryList")));
        }
        return new(values.GetString("otp"), values.GetString("playerId"), values.GetString("region"), history);
    }

    public override string ToString() =>
        $"[OTPInfo] otp(***), PlayerId({PlayerID}), Region({Region}), "
        + $"otpAuthenticationHistoryList({string.Join(", ", OTPAuthenticationHistoryList ?? [])})";
}

/// <summary>How often a wrong password was entered, and from when on the player can try again.</summary>
public sealed record RestrictOTPInput(int FailCount, string? RetryDateTime)
{
    public static RestrictOTPInput From(IDictionary<string, object?> values) =>
        new(values.GetInt("failCount"), values.GetString("retryDateTime"));

    public override string ToString() => $"[RestrictOTPInput] FailCount({FailCount}), RetryDateTime({RetryDateTime})";
}
