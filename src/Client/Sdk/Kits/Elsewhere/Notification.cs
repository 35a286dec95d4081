using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// The number of new notifications in a service of the publisher. Not supported by <see cref="RuneClash.Sdk.HomePlatform"/>.
/// </summary>
public static class Notification
{
    private static readonly Kit Kit = new("Notification", "com.velmora.gantry.VLGNotificationGantry", "1.0.0.4100");

    public static int GetNewNotificationCount(string serviceCode) =>
        Kit.Get<int>("GetNewNotificationCount", "vlg_notification_getNewNotificationCount", serviceCode);
}
