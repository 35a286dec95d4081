using System.Collections;
using System.Globalization;
using K.HTTP;
using K.Utils;
using VelmoraS;
using Result = VelmoraS.Result;

namespace Orvick;

// Links the player's account with accounts at other services, called channels. The game offers only the channel `Email`. It sends no
// e-mails, but stands for the home server: with it, the player can use his account on several computers.
public partial class VelmoraSDK
{
    /// <summary>The kinds of channels, as flags. <see cref="ConnectedChannels"/> always contains `Guest`.</summary>
    [Flags]
    public enum Channels
    {
        Guest = 1,
        Google = 2,
        GameCenter = 4,
        Facebook = 8,
        Twitter = 16,
        Email = 32,
        Apple = 64,
    }

    /// <summary>Only the two values with `NeedRestart` are used. They select the message after a successful link.</summary>
    public enum ChannelConnectResult
    {
        Success,
        Failed,
        NeedRestart_loadUsedAccount,
        NeedRestart_createAccount,
    }

    private const string LocalDomain = "VL_ORVICK";

    private const int MostRetries = 1;
    private const int PlayServicesInternal = 8;
    private const int PlayServicesFailed = 13;
    private const int RefusedByService = -2021004;

    private static readonly (Channels Flag, int Code)[] ChannelCodes =
    [
        (Channels.Google, Google.CHANNEL_CODE),
        (Channels.GameCenter, GameCenter.CHANNEL_CODE),
        (Channels.Facebook, Facebook.CHANNEL_CODE),
        (Channels.Twitter, Twitter.CHANNEL_CODE),
        (Channels.Email, EmailAuth.CHANNEL_CODE),
        (Channels.Apple, SignInWithApple.CHANNEL_CODE),
    ];

    private Routine? channelConnectRoutine_;
    private int autoConnectRetryCount;

    /// <summary>Raised when an attempt to link a channel has ended, unless the game restarts because of it.</summary>
    public event Action? callbackChannelConnectCompleted;

    public event Action? callbackChannelDisconnectCompleted;

    /// <summary>Raised when the linked channels may have changed.</summary>
    public event Action? callbackChannelUpdated;

    /// <summary>Whether the game has offered to link an account. Nothing sets or reads this.</summary>
    public static bool IsTriedChannelConnnect
    {
        get => Prefs.GetBool("channelconnect_tried", false);
        set => Prefs.SetBool("channelconnect_tried", value);
    }

    /// <summary>The linked channels at the last update.</summary>
    public Channels ConnectedChannels { get; private set; } = Channels.Guest;

    public static bool IsChannelConnected(int channelCode) => !string.IsNullOrEmpty(Session.GetInstance()?.GetChannelID(channelCode));

    public static bool IsConnectedChannel(Channels channel) =>
        Array.Exists(ChannelCodes, known => known.Flag == channel && IsChannelConnected(known.Code));

    public static Channels GetConnectedChannels() =>
        ChannelCodes.Aggregate(
            Channels.Guest,
            static (linked, channel) => IsChannelConnected(channel.Code) ? linked | channel.Flag : linked
        );

    public static ChannelConnectOption? GetChannelConnectOptionWithType(List<ChannelConnectOption>? list, ChannelConnectOptionType type) =>
        list?.Find(option => option.Type == type);

    public static string GetFaceBookAccessToken()
    {
        if (!IsConnectedChannel(Channels.Facebook))
            return "";
        string token = NativePlugin.instance.GetFacebookAccessToken();
        if (token.Length > 0)
            return token;
        NativePlugin.instance.ReauthorizeFacebookDataAccess();
        return NativePlugin.instance.GetFacebookAccessToken();
    }

    /// <summary>
    /// Links a channel. An earlier attempt that still waits for its answer ends without an event, unless it is for
    /// <see cref="Channels.GameCenter"/>.
    /// </summary>
    /// <param name="alertWhenCancel">Whether <see cref="CanceledConnectToChannel"/> asks once more.</param>
    public void ConnectChannel(int channelCode, bool alertWhenCancel, bool showFailErrorPopup)
    {
        EndRoutine(channelConnectRoutine_);
        if (channelCode == GameCenter.CHANNEL_CODE)
            GameCenterAuthenticate(_ => RunRoutine(ConnectChannelRoutine(channelCode, alertWhenCancel, showFailErrorPopup)));
        else
            channelConnectRoutine_ = RunRoutine(ConnectChannelRoutine(channelCode, alertWhenCancel, showFailErrorPopup));
    }

    /// <summary>Always succeeds. The attempt to link then fails, because this platform does not have the service.</summary>
    public static void GameCenterAuthenticate(Action<bool>? callback) => callback?.Invoke(true);

    public void DisconnectChannel(int channelCode)
    {
        MainSystem.ShowLoading(true);
        Session
            .GetInstance()
            ?.DisconnectFromChannel(
                channelCode,
                _ =>
                {
                    MainSystem.ShowLoading(false);
                    callbackChannelDisconnectCompleted?.Invoke();
                    Callback_UpdatedChannelConnect();
                }
            );
    }

    public void DisconnectChannelAfterCheckConnect(int channelCode)
    {
        if (IsChannelConnected(channelCode))
            DisconnectChannel(channelCode);
    }

    /// <summary>
    /// Like <see cref="DisconnectChannelAfterCheckConnect"/>, but shows no loading icon and does not raise
    /// <see cref="callbackChannelDisconnectCompleted"/>.
    /// </summary>
    public void DisconnectFromChannel(int channelCode)
    {
        if (IsChannelConnected(channelCode))
            Session.GetInstance()?.DisconnectFromChannel(channelCode, _ => Callback_UpdatedChannelConnect());
    }

    public static void ShowEmailAccountSetting() =>
        EmailAuth.Execute(new EmailAuthRequest { Action = EmailAuth.ACCOUNT_SETTING, Callback = static _ => { } });

    public static string GetChannelConnectErrorMessage(Result result, int channelCode) =>
        $"{StringTable.Get("VLS_CHANNEL_FAIL")}\n{GetChannelConnectErrorMessage(result)}";

    /// <summary>Example: "V0x10002, 5". The parts are the first letter of the domain, the code and the detail code.</summary>
    public static string GetChannelConnectErrorMessage(Result result) =>
        string.Create(CultureInfo.InvariantCulture, $"{result.Domain?.FirstOrDefault()}0x{result.Code:X}, {result.DetailCode}");

    /// <summary>If the player uses the account of another computer, returns to this computer's own one.</summary>
    /// <returns>False if this computer's own account is in use already.</returns>
    public static bool LeaveLostGame() =>
        VelmoraS.Internal.ClassLoader.Outside is RuneClash.Sdk.HomePlatform home && home.Account.ComeBack();

    /// <summary>Makes the next start begin with a new account.</summary>
    public static void LeaveOwnGame() => (VelmoraS.Internal.ClassLoader.Outside as RuneClash.Sdk.HomePlatform)?.Account.BeginAnew();

    private void Callback_UpdatedChannelConnect()
    {
        ConnectedChannels = GetConnectedChannels();
        callbackChannelUpdated?.Invoke();
    }

    private void CallbackChannelConnectCompleted()
    {
        autoConnectRetryCount = 0;
        callbackChannelConnectCompleted?.Invoke();
    }

    private IEnumerator ConnectChannelRoutine(int channelCode, bool alertWhenCancel, bool showFailErrorPopup)
    {
        Result? result = null;
        List<ChannelConnectOption>? options = null;
        float patience = channelCode == GameCenter.CHANNEL_CODE ? MainSystem.Manifest_.velmora.channel_gamecenter_timeoutsec : 0;
        double end = patience > 0 ? Clock.Real + patience : double.MaxValue;
        MainSystem.ShowLoading(true);
        try
        {
            Session
                .GetInstance()
                ?.ConnectToChannel(
                    channelCode,
                    (answer, list) =>
                    {
                        result = answer;
                        options = list;
                    }
                );
            while (result == null)
            {
                if (Clock.Real > end)
                    result = new Result(LocalDomain, Result.NOT_AUTHENTICATED, "Timeout");
                else
                    yield return null;
            }
        }
        finally
        {
            MainSystem.ShowLoading(false);
        }

        if (result.IsSuccess())
        {
            Callback_UpdatedChannelConnect();
            CallbackChannelConnectCompleted();
            yield break;
        }
        void Cancel() => CanceledConnectToChannel(channelCode, alertWhenCancel);
        switch (result.Code, result.Domain)
        {
            case (Result.NETWORK_UNAVAILABLE or Result.TIMEOUT, _):
                MainSystem.ShowPopupOk(StringTable.GetFormat("VLS_NETWORK_ERROR", result.Code, result.DetailCode), Cancel);
                break;
            case (Result.NOT_AUTHENTICATED, _):
                MainSystem.ShowPopupOk(StringTable.Get("VLS_GAMECENER_FAIL"), Cancel);
                break;
            case (Result.CONNECT_CHANNEL_OPTION_USED_CHANNELID, _):
                ChooseAccount(channelCode, GetChannelConnectOptionWithType(options, ChannelConnectOptionType.LoadChannelConnection));
                break;
            case (Result.CONNECT_CHANNEL_OPTION_NEW_CHANNELID, _):
                ConfirmNewLink(channelCode, GetChannelConnectOptionWithType(options, ChannelConnectOptionType.CreateChannelConnection));
                break;
            case (PlayServicesInternal, Result.GOOGLEPLUS_DOMAIN) when autoConnectRetryCount < MostRetries:
                autoConnectRetryCount++;
                ConnectChannel(channelCode, false, true);
                break;
            case (Result.USER_CANCELED, _) or (PlayServicesInternal or PlayServicesFailed, Result.GOOGLEPLUS_DOMAIN):
            case (Result.SERVICE, Result.VELMORAS_DOMAIN) when result.DetailCode == RefusedByService:
                Cancel();
                break;
            default:
                if (showFailErrorPopup)
                    MainSystem.ShowPopupOk(GetChannelConnectErrorMessage(result, channelCode), Cancel);
                else
                    Cancel();
                break;
        }
    }

    /// <summary>
    /// Called when the channel is linked with another account of the game. The player can load that one instead of his own.
    /// </summary>
    private void ChooseAccount(int channelCode, ChannelConnectOption? option)
    {
        if (option == null)
        {
            CallbackChannelConnectCompleted();
            return;
        }
        void Keep() => GiveUpLink(channelCode);
        MainSystem.HttpClient!.send<ChannelAccountInfoResponse>(
            new ChannelAccountInfoRequest(option.PlayerID ?? ""),
            account =>
            {
                MainSystem.GUIMgr.ShowUI<GUIWindow_SelectAccount>(window =>
                    window
                        .GetUI<PopupSelectAccount>()
                        ?.Show(
                            account,
                            () => SelectConnectChannelWithChannelOption(option, ChannelConnectResult.NeedRestart_loadUsedAccount),
                            Keep
                        )
                );
                return true;
            },
            _ => Keep()
        );
    }

    private void ConfirmNewLink(int channelCode, ChannelConnectOption? option)
    {
        if (option == null)
            CallbackChannelConnectCompleted();
        else
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.Get("TXT_ACCOUNT_LINK_POPUP_DATA_3"),
                () => SelectConnectChannelWithChannelOption(option, ChannelConnectResult.NeedRestart_createAccount),
                () => GiveUpLink(channelCode),
                StringTable.Get("TXT_ACCOUNT_LINK_POPUP_TITLE")
            );
    }

    private void GiveUpLink(int channelCode)
    {
        DisconnectChannelAfterCheckConnect(channelCode);
        CallbackChannelConnectCompleted();
    }

    private void SelectConnectChannelWithChannelOption(ChannelConnectOption option, ChannelConnectResult resultWhenSuccess)
    {
        MainSystem.ShowLoading(true);
        Session
            .GetInstance()
            ?.SelectChannelConnectOption(
                option,
                result =>
                {
                    MainSystem.ShowLoading(false);
                    string? restartMessage = resultWhenSuccess switch
                    {
                        ChannelConnectResult.NeedRestart_createAccount => "TXT_ACCOUNT_LINK_POPUP_SUCCESS_DESC_2",
                        ChannelConnectResult.NeedRestart_loadUsedAccount => "TXT_ACCOUNT_LINK_POPUP_SUCCESS_DESC_1",
                        _ => null,
                    };
                    if (!result.IsSuccess())
                        MainSystem.ShowPopupOk(GetChannelConnectErrorMessage(result, option.ChannelCode), CallbackChannelConnectCompleted);
                    else if (restartMessage != null)
                        MainSystem.ShowPopupOk(
                            StringTable.Get(restartMessage),
                            MainSystem.Restart,
                            StringTable.Get("TXT_ACCOUNT_LINK_POPUP_TITLE")
                        );
                    else
                        CallbackChannelConnectCompleted();
                    Callback_UpdatedChannelConnect();
                }
            );
    }

    /// <summary>Called when the player has cancelled the link or it has failed.</summary>
    private void CanceledConnectToChannel(int channelCode, bool alertWhenCancel)
    {
        if (alertWhenCancel)
        {
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.Get("TXT_ACCOUNT_LINK_POPUP_DESC_CANCEL"),
                () => ConnectChannel(channelCode, false, true),
                () => GiveUpLink(channelCode),
                StringTable.Get("TXT_ACCOUNT_LINK_POPUP_TITLE"),
                StringTable.Get("BTN_ACCOUNT_LINK")
            );
            return;
        }
        Callback_UpdatedChannelConnect();
        CallbackChannelConnectCompleted();
    }
}
