using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>What the platform knows of the device.</summary>
public static class Util
{
    private static readonly Kit Kit = new("Util", "com.velmora.gantry.VLGUtilGantry");

    public static string? GetTimeZone() => Kit.Ask<string>("vlg_util_getTimeZone");

    public static string? GetVLDeviceKey() => Kit.Ask<string>("vlg_util_getVLDeviceKey");

    /// <summary>The key by which accounts knew this device before.</summary>
    public static string? RenewVLDeviceKey() => Kit.Ask<string>("vlg_util_renewVLDeviceKey");

    /// <summary>Nobody tells it.</summary>
    public static string? GetPlatformADID()
    {
        Log.Debug("[UtilAndroid] not supported API");
        return null;
    }
}
