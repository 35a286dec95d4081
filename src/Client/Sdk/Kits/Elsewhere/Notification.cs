using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>How much the player has not read yet in one of the publisher's services.</summary>
public static class Notification
{
    private static readonly Kit Kit = new("Notification", "com.velmora.gantry.VLGNotificationGantry", "1.0.0.4100");

    public static int GetNewNotificationCount(string serviceCode) =>
        Kit.Get<int>("GetNewNotificationCount", "vlg_notification_getNewNotificationCount", serviceCode);
}
