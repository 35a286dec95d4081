using System.Globalization;
using K.Template;
using K.Utils;
using VelmoraS;

namespace Orvick;

/// <summary>
/// The game's access to the publisher's platform: sign-in, linked accounts, purchases, reminders, and pages such as the guide. `Sdk/Home`
/// implements this platform with the home server.
/// </summary>
public partial class VelmoraSDK : SingletonHideInstance<VelmoraSDK>
{
    /// <summary>Settings of the platform, from the manifest of the game.</summary>
    public sealed class Config
    {
        public string zone = "dev";
        public bool useLog;

        public void Set(string zone, bool useLog) => (this.zone, this.useLog) = (zone, useLog);

        public void SetDefault() => Set("real", false);
    }

    private const string Missing = "-";

    private static string playerId = "";
    private static long logIndexCount;

    /// <summary>The publisher's name for this game.</summary>
    public static string GameCode => "runeclash";

    /// <summary>
    /// The player's id at the platform. Creates a session if necessary, so it can be read before <see cref="Initialize"/>.
    /// </summary>
    public static string PlayerId
    {
        get
        {
            if (playerId.Length == 0)
            {
                Session.CreateSession();
                playerId = CheckNullOrEmpty(Session.GetInstance()?.GetPlayerID());
            }
            return playerId;
        }
        internal set
        {
            playerId = value;
            // Initialize reads the id from the platform again, so it has to change there, too.
            if (VelmoraS.Internal.ClassLoader.Outside is RuneClash.Sdk.HomePlatform home)
                home.State.PlayerId = value;
        }
    }

    /// <summary>The settings of the last <see cref="Initialize"/>. Null before.</summary>
    public Config? Config_ { get; private set; }

    public bool IsSignIn { get; set; }

    public string PlayerId_ => PlayerId;

    public string CharacterId_ { get; private set; } = "";

    public string PlatformADID { get; private set; } = "";

    public string GameToken_ => CheckNullOrEmpty(Session.GetInstance()?.GetGameToken());

    public string Region => CheckNullOrEmpty(Session.GetInstance()?.GetRegion());

    public string Country => CheckNullOrEmpty(Session.GetInstance()?.GetCountryCode());

    public string JoinedCountry => CheckNullOrEmpty(Session.GetInstance()?.GetJoinedCountryCode());

    public string DeviceId => Util.GetVLDeviceKey() ?? "";

    /// <summary>
    /// The device id before the last change. Reading this property can replace the device id, so read <see cref="DeviceId"/> only
    /// afterwards.
    /// </summary>
    public string FormerDeviceId => Util.RenewVLDeviceKey() ?? "";

    public string TimeZone => Util.GetTimeZone() ?? "";

    public string Lang => Configuration.GetLanguage().ToString();

    /// <summary>Prepares the platform for the sign-in. A second call keeps the session.</summary>
    public bool Initialize(Config config)
    {
        IsSignIn = false;
        Config_ = config;
        autoConnectRetryCount = 0;
        DeepLinkCmd.Clear();
        Configuration.SetGameCode(GameCode);
        Configuration.SetZone(config.zone);
        Configuration.SetUseLog(config.useLog);
        Configuration.SetUseFixedPlayerID(false);
        Session.CreateSession();
        Session
            .GetInstance()
            ?.SetChannelSignInDelegate(
                (result, channelCode) =>
                {
                    if (result.IsSuccess())
                        Callback_UpdatedChannelConnect();
                    else if (result.Code == Result.USER_CANCELED)
                        DisconnectFromChannel(channelCode);
                }
            );
        TermsOfService.TermsOfServiceDelegate.GetInstance().Received = OnTermsOfService;
        playerId = CheckNullOrEmpty(Session.GetInstance()?.GetPlayerID());
        CrashReport.SetUserKey(playerId);
        IAP_.Initialize_IAP();
        AppEvents.SetRewardDelegate(OnAppEventRewarded);
        AppEvents.SetDeepLinkDelegate(OnDeepLinkDelegate);
        MarketingSDK.SetCustomUserId(playerId);
        return true;
    }

    /// <summary>Signs in. The caller has to handle errors.</summary>
    public void SignIn(Session.SignInDelegate? callback)
    {
        if (Session.GetInstance() is not { } session)
        {
            callback?.Invoke(Result.Fail(Result.NOT_AUTHENTICATED, "There is no session."));
            return;
        }
        session.SignIn(result =>
        {
            IsSignIn = result.IsSuccess();
            callback?.Invoke(result);
        });
    }

    public static void SetLanguage(Language lang) => Configuration.SetLanguage(lang);

    /// <summary>Tells the platform the player's user id in the game.</summary>
    public void SetCharacterId(string id)
    {
        CharacterId_ = id;
        Profile.SetCharacterID(id);
    }

    /// <summary>Sets an empty advertising id, because a desktop has none.</summary>
    public void RequestADIDAsync() => PlatformADID = "";

    public bool IsRefund(string joinedCountry) => JoinedCountry.ToLowerInvariant() == joinedCountry;

    public bool IsCountry_JP() => Country.Equals("jp", StringComparison.OrdinalIgnoreCase);

    public static bool EnableGoogleLogin() => true;

    public static bool EnableGameCenterLogin() => false;

    public static bool EnableSignInWithApple() => false;

    /// <summary>The server's time in the time zone of this computer.</summary>
    public static DateTime GetServerTime() => DateTimeOffset.FromUnixTimeSeconds(KServerTime.GetTime()).LocalDateTime;

    /// <summary>Key that connects several lines of the game's log. Each call returns another one.</summary>
    public static string GetMappingKey() => string.Create(CultureInfo.InvariantCulture, $"{GetServerTime().Ticks}_{logIndexCount++}");

    private static string CheckNullOrEmpty(string? text) => string.IsNullOrEmpty(text) ? Missing : text;
}
