using System.Globalization;

/// <summary>
/// Reports events for marketing statistics, such as "login" or "shop_enter". Here they are only written to the log, and only if the log of
/// the platform is on.
/// </summary>
public static class MarketingSDK
{
    private static string userId = "";

    public static void SetCustomUserId(string id) => userId = RuneClash.Sdk.Secrets.Shorten(id);

    public static void MeasureEvent(string eventName) => VelmoraS.Log.Debug($"[Marketing] {eventName} ({userId})");

    public static void MeasureEvent_Level(string eventName, int level) =>
        MeasureEvent(string.Create(CultureInfo.InvariantCulture, $"{eventName} level={level}"));

    public static void MeasureEvent_Tutorial(bool isSkipped) => MeasureEvent($"tutorial_complete value={(isSkipped ? 1 : 0)}");
}
