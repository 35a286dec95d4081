using System.Globalization;
using K.Utils;
using Orvick;

namespace K.HTTP;

/// <summary>Where the player is and where he buys, as requests say it.</summary>
internal static class Place
{
    public const string Store = VelmoraSDK.IAP.StoreTypeName;

    public static string Region => VelmoraSDK.Instance.Region;

    public static string TimeZone => VelmoraSDK.Instance.TimeZone;
}

public abstract partial class Request
{
    public void PostProcessSend() => GenerateCkey();

    /// <summary>A repeat of a request whose reply was lost keeps its key, and the server carries it out once.</summary>
    public void GenerateCkey() => _ckey = lastKey = MathF.Max((float)Clock.Real, MathF.BitIncrement(lastKey));

    /// <summary>After days the clock is coarse, and no two requests may share a key.</summary>
    private static float lastKey;

    /// <summary>true: sent before there is a session.</summary>
    public virtual bool IsStaticEncryptKey() => false;

    partial void Identify()
    {
        _pid = VelmoraSDK.PlayerId;
        _sid = MainSystem.sId;
        _uid = MainSystem.userData.userId;
        _version = SysInfo.VersionToInt;
    }
}

public partial class Response
{
    /// <summary>Merges the reply into the player's state.</summary>
    public virtual void process(string serverResponse) { }

    public virtual bool IsSuccess() => _error == 0;

    /// <summary>false holds back the next request.</summary>
    public virtual bool IsComplete() => true;

    /// <summary>false when the same request would be refused again.</summary>
    public virtual bool CanTryAgain() => true;

    public virtual int DetailErrorCode() => 0;

    public virtual string ErrorMessageStringKey(string json) => "";
}

public partial class BlockInfo
{
    private const int Endless = -1;

    public bool IsInfinityBlockUser() => blockMsgNo == Endless;
}

public partial class ChannelAccountInfoRequest
{
    public override bool IsStaticEncryptKey() => true;
}

public partial class HouseCodeUseRequest
{
    public override bool IsStaticEncryptKey() => true;
}

public partial class GetBundleVersionRequest
{
    public override bool IsStaticEncryptKey() => true;
}

public partial class LoginPreRequest
{
    public override bool IsStaticEncryptKey() => true;
}

public partial class LoginRequest
{
    public LoginRequest(DateTime deviceTime, string platform)
        : this()
    {
        (hour, minute, this.platform) = (deviceTime.Hour, deviceTime.Minute, platform);
        (bundleVersion, dataVersion, logicVersion) = (
            BundleManager.GetBundleVersion(),
            BundleManager.GetDataVersion(),
            Logic.Version.GetVersion()
        );
        (region, country, pushNationJoin, timeZone) = (Place.Region, Place.Region, Place.Region, Place.TimeZone);
        (storeType, lang) = (Place.Store, StringTable.culture.Name);
        (formerDeviceId, deviceId, signIn) = (
            VelmoraSDK.Instance.FormerDeviceId,
            VelmoraSDK.Instance.DeviceId,
            Guid.NewGuid().ToString("N")
        );
    }

    public override bool IsStaticEncryptKey() => true;
}

public partial class FirstLoginRequest
{
    public FirstLoginRequest(string platform)
        : this()
    {
        this.platform = platform;
        (country, lang) = (Place.Region, StringTable.culture.Name);
        (formerDeviceId, deviceId, signIn) = (
            VelmoraSDK.Instance.FormerDeviceId,
            VelmoraSDK.Instance.DeviceId,
            Guid.NewGuid().ToString("N")
        );
    }
}
