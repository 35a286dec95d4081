using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>What the publisher's platform knows about the device.</summary>
public static class Util
{
    private static readonly Kit Kit = new("Util", "com.velmora.gantry.VLGUtilGantry");

    public static string? GetTimeZone() => Kit.Ask<string>("vlg_util_getTimeZone");

    public static string? GetVLDeviceKey() => Kit.Ask<string>("vlg_util_getVLDeviceKey");

    /// <summary>
    /// Replaces the device key once the game uses TLS, because the old key may have been sent without it. This happens only once. Each call
    /// returns the old key, so that the server can replace it in the account, too. Empty if the key was never replaced.
    /// </summary>
    public static string? RenewVLDeviceKey() => Kit.Ask<string>("vlg_util_renewVLDeviceKey");

    /// <summary>Always null: the platform has no advertising id.</summary>
    public static string? GetPlatformADID()
    {
        Log.Debug("[UtilAndroid] not supported API");
        return null;
    }
}
