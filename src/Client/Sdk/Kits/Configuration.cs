using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Settings of the publisher's platform. This class keeps no copies of them.</summary>
public static class Configuration
{
    private const string VERSION = "4.4.1.1";

    private static readonly Kit Kit = new("Configuration", "com.velmora.gantry.VLGConfigurationGantry");

    public static string GetGantryPluginVersion() => VERSION;

    public static string GetNativePluginVersion() => Kit.Field("VERSION");

    public static string? GetSDKVersion() => Get<string>("SDKVersion");

    public static string? GetGameCode() => Get<string>("GameCode");

    public static void SetGameCode(string gameCode) => Set("GameCode", gameCode);

    public static string? GetZone() => Get<string>("Zone");

    public static void SetZone(string zone) => Set("Zone", zone);

    public static string? GetMarket() => Get<string>("Market");

    public static void SetMarket(string market) => Set("Market", market);

    /// <summary>
    /// Called by <see cref="Log"/>. Does not use <c>Get</c>, because writing to the log should not create <c>VelmoraGameObject</c>.
    /// </summary>
    public static bool GetUseLog() => Kit.Ask<bool>("vlg_configuration_getUseLog");

    public static void SetUseLog(bool use) => Set("UseLog", use);

    public static int GetHttpTimeOutSec() => Get<int>("HttpTimeOutSec");

    public static void SetHttpTimeOutSec(int sec) => Set("HttpTimeOutSec", sec);

    public static bool GetUseFacebookLoginViewInApp() => Unsupported(true);

    public static void SetUseFacebookLoginViewInApp(bool use) => Unsupported(use);

    public static Language GetLanguage() => (Language)Get<int>("Language");

    public static void SetLanguage(Language language) => Set("Language", (int)language);

    public static string? GetCustomLanguage() => Get<string>("CustomLanguage");

    public static void SetCustomLanguage(string customLanguage) => Set("CustomLanguage", customLanguage);

    public static bool GetUsePush() => Get<bool>("UsePush");

    public static void SetUsePush(bool use) => Set("UsePush", use);

    public static bool GetUseFixedPlayerID() => Get<bool>("UseFixedPlayerId");

    public static void SetUseFixedPlayerID(bool use) => Set("UseFixedPlayerId", use);

    public static int GetOTPLength() => Get<int>("OTPLength");

    public static void SetOTPLength(int otpLength) => Set("OTPLength", otpLength);

    public static int GetOTPLifeCycle() => Get<int>("OTPLifeCycle");

    public static void SetOTPLifeCycle(int otpLifeCycle) => Set("OTPLifeCycle", otpLifeCycle);

    public static int GetOTPHistoryPeriod() => Get<int>("OTPHistoryPeriod");

    public static void SetOTPHistoryPeriod(int otpHistoryPeriod) => Set("OTPHistoryPeriod", otpHistoryPeriod);

    public static bool GetIsHiddenNoticeTitleBar() => Get<bool>("IsHiddenNoticeTitleBar");

    public static void SetIsHiddenNoticeTitleBar(bool isHidden) => Set("IsHiddenNoticeTitleBar", isHidden);

    public static string? GetLocalizedLevel() => Get<string>("LocalizedLevel");

    public static void SetLocalizedLevel(string localizedLevel) => Set("LocalizedLevel", localizedLevel);

    public static bool GetIsInReview() => Unsupported(false);

    public static void SetIsInReview(bool isInReview) => Unsupported(isInReview);

    public static string? GetGMC2Url() => Get<string>("GMC2Url");

    public static void SetGMC2Url(string url) => Set("GMC2Url", url);

    internal static void TellVersion() =>
        Gantry.Log.Info($"[Core] VLGGantry Version : {GetGantryPluginVersion()}({GetNativePluginVersion()})");

    private static T? Get<T>(string name)
    {
        _ = CallbackManager.VelmoraGameObject;
        return Kit.Ask<T>("vlg_configuration_get" + name);
    }

    private static void Set(string name, object value)
    {
        _ = CallbackManager.VelmoraGameObject;
        Kit.Ask<object>("vlg_configuration_set" + name, value);
    }

    private static bool Unsupported(bool answer)
    {
        Log.Debug("[ConfigurationAndroid] not supported API");
        return answer;
    }
}
