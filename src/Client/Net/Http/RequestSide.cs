using System.Globalization;
using K.Utils;
using Orvick;

namespace K.HTTP;

/// <summary>The player's store, region and time zone, as requests contain them.</summary>
internal static class Place
{
    public const string Store = VelmoraSDK.IAP.StoreTypeName;

    public static string Region => VelmoraSDK.Instance.Region;

    public static string TimeZone => VelmoraSDK.Instance.TimeZone;
}

// Members of the requests and replies that only the game needs. The fields that are sent are in src/Records.
public abstract partial class Request
{
    public void PostProcessSend() => GenerateCkey();

    /// <summary>
    /// Creates the key by which the server recognises a repeated request. A request that is sent again because its reply was lost keeps its
    /// key, so the server carries it out only once.
    /// </summary>
    public void GenerateCkey() => _ckey = lastKey = MathF.Max((float)Clock.Real, MathF.BitIncrement(lastKey));

    /// <summary>
    /// The key of the last request. Each new request needs a higher one, but after the game has run for some days, the time as a
    /// <c>float</c> changes only in large steps.
    /// </summary>
    private static float lastKey;

    /// <summary>
    /// True for requests that never use the session key. They are encrypted with <see cref="AESCipher.PROMISED_PASSWORD"/>, which all
    /// clients have.
    /// </summary>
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

    /// <summary>False holds back the next request until the player has seen what this reply brought.</summary>
    public virtual bool IsComplete() => true;

    /// <summary>
    /// Whether the message about an error offers to send the request again. That would be useless if the server refuses a name, a list is
    /// full, a season is over, or other players have changed the team meanwhile.
    /// </summary>
    public virtual bool CanTryAgain() =>
        (Result)_error
            is not (
                Result.NAME_REFUSED
                or Result.TEAM_NAME_TAKEN
                or Result.FRIEND_LIST_FULL
                or Result.NO_SEASON
                or Result.TEAM_WRONG_TAG
                or Result.MEMBER_NOT_FOUND
                or Result.MEMBER_NOT_AUTHORIZED
                or Result.MEMBER_ALREADY
                or Result.TEAM_NOT_MEMBER
                or Result.NOT_EXISTS_CARD_TRADE
            );

    public virtual int DetailErrorCode() => 0;

    public virtual string ErrorMessageStringKey(string json) => "";
}

public partial class BlockInfo
{
    /// <summary>Value of <see cref="blockMsgNo"/> for players who are blocked for ever.</summary>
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
        hour = deviceTime.Hour;
        minute = deviceTime.Minute;
        this.platform = platform;
        bundleVersion = BundleManager.GetBundleVersion();
        dataVersion = BundleManager.GetDataVersion();
        logicVersion = Logic.Version.GetVersion();
        region = country = pushNationJoin = Place.Region;
        timeZone = Place.TimeZone;
        storeType = Place.Store;
        lang = StringTable.culture.Name;
        formerDeviceId = VelmoraSDK.Instance.FormerDeviceId;
        deviceId = VelmoraSDK.Instance.DeviceId;
        signIn = Guid.NewGuid().ToString("N");
    }

    public override bool IsStaticEncryptKey() => true;
}

public partial class FirstLoginRequest
{
    public FirstLoginRequest(string platform)
        : this()
    {
        this.platform = platform;
        country = Place.Region;
        lang = StringTable.culture.Name;
        formerDeviceId = VelmoraSDK.Instance.FormerDeviceId;
        deviceId = VelmoraSDK.Instance.DeviceId;
        signIn = Guid.NewGuid().ToString("N");
    }
}
