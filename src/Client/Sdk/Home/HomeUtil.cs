namespace RuneClash.Sdk;

internal sealed class HomeUtil(HomePlatform home)
{
    /// <summary>As "Asia/Seoul", also where the system names it otherwise.</summary>
    public string vlg_util_getTimeZone() =>
        TimeZoneInfo.TryConvertWindowsIdToIanaId(TimeZoneInfo.Local.Id, out string? name) ? name : TimeZoneInfo.Local.Id;

    public string vlg_util_getVLDeviceKey() => home.State.DeviceKey;
}
