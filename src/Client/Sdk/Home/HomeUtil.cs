namespace RuneClash.Sdk;

internal sealed class HomeUtil(HomePlatform home)
{
    /// <summary>As "Asia/Seoul", also where the system names it otherwise.</summary>
    public string vlg_util_getTimeZone() =>
        TimeZoneInfo.TryConvertWindowsIdToIanaId(TimeZoneInfo.Local.Id, out string? name) ? name : TimeZoneInfo.Local.Id;

    public string vlg_util_getVLDeviceKey() => home.State.DeviceKey;

    /// <summary>What went between machines before their lines were sealed may have been overheard: on the first sealed line there is a new key. It counts only when it is kept.</summary>
    /// <returns>The key before it; none when there was no other.</returns>
    public string vlg_util_renewVLDeviceKey()
    {
        PlatformState state = home.State;
        if (state.FormerDeviceKey.Length > 0 || SealedLine.Expected.Length == 0)
            return state.FormerDeviceKey;
        (state.FormerDeviceKey, state.DeviceKey) = (state.DeviceKey, PlatformState.NewId());
        if (!home.Save())
            (state.DeviceKey, state.FormerDeviceKey) = (state.FormerDeviceKey, "");
        return state.FormerDeviceKey;
    }
}
