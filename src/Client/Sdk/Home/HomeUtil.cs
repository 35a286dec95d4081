namespace RuneClash.Sdk;

/// <summary>Tells the game the time zone of this computer, and the device key with which it opens its accounts on the server.</summary>
internal sealed class HomeUtil(HomePlatform home)
{
    /// <summary>A name like "Asia/Seoul", also on Windows, which uses other names.</summary>
    public string vlg_util_getTimeZone() =>
        TimeZoneInfo.TryConvertWindowsIdToIanaId(TimeZoneInfo.Local.Id, out string? name) ? name : TimeZoneInfo.Local.Id;

    public string vlg_util_getVLDeviceKey() => home.State.DeviceKey;

    /// <summary>
    /// Replaces the device key when the game uses TLS for the first time, because the old key may have been sent without it. The new key is
    /// used only if it can be saved.
    /// </summary>
    /// <returns>The device key before the replacement. Empty if it was never replaced.</returns>
    public string vlg_util_renewVLDeviceKey()
    {
        PlatformState state = home.State;
        if (state.FormerDeviceKey.Length > 0 || SealedLine.Expected.Length == 0)
            return state.FormerDeviceKey;
        state.FormerDeviceKey = state.DeviceKey;
        state.DeviceKey = PlatformState.NewId();
        if (!home.Save())
        {
            state.DeviceKey = state.FormerDeviceKey;
            state.FormerDeviceKey = "";
        }
        return state.FormerDeviceKey;
    }
}
