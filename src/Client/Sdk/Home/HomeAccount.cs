using K.HTTP;
using Orvick;
using RuneClash.Lobby;
using VelmoraS;
using Result = VelmoraS.Result;

namespace RuneClash.Sdk;

/// <summary>
/// Lets a player use one account on several computers. The home server issues a code for the account, and the player enters it on another
/// computer. <see cref="PlatformState"/> keeps the current player id and the computer's own one.
/// </summary>
internal sealed class HomeAccount(HomePlatform home)
{
    /// <summary>
    /// Number of the channel that stands for the home server. Channels are services whose accounts can be linked with the player's account.
    /// This is the number for e-mail accounts, which the game does not have.
    /// </summary>
    public const int Channel = EmailAuth.CHANNEL_CODE;

    /// <summary>Stored as the id of the linked channel.</summary>
    private const string House = "house";

    private PlatformState State => home.State;

    /// <summary>
    /// Asks the player for a code. With a code from another computer, he can use that computer's account here. If he enters none, his
    /// account is only linked with <see cref="Channel"/>, and he can get a code for other computers.
    /// </summary>
    public void Connect(int handler) =>
        Engine.Post(() =>
        {
            MainSystem.ShowLoading(false);
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupHouseCode>(window =>
            {
                if (window.GetUI<PopupHouseCode>() is { } page)
                    page.Show(
                        code => Look(page, code, handler),
                        () => home.Fail(handler, Result.USER_CANCELED, "The player did not link it.")
                    );
            });
        });

    /// <summary>Called when the player has confirmed that he wants to use the account of this code.</summary>
    public void Load(string player, string code, int handler) =>
        Ask<HouseCodeUseResponse>(
            new HouseCodeUseRequest(code, State.DeviceKey),
            reply =>
            {
                if (reply?.pid != player)
                {
                    home.Fail(handler, Result.SERVICE, "The code is no longer good.");
                    return;
                }
                if (State.OwnPlayerId.Length == 0)
                    State.OwnPlayerId = State.PlayerId;
                State.PlayerId = player;
                Link(handler);
            }
        );

    /// <summary>
    /// Ends the link, if the player confirms it. If he has used the account of another computer, the game restarts with this computer's own
    /// one.
    /// </summary>
    public void Disconnect(int handler)
    {
        bool usesOtherAccount = State.OwnPlayerId.Length > 0;
        Engine.Post(() =>
        {
            MainSystem.ShowLoading(false);
            if (!MainSystem.userData.IsLogined)
                MainSystem.ShowPopupOk(StringTable.Get("HOUSE_CODE_LATER"), Keep);
            else
                MainSystem.GUIMgr.ShowPopupOkCancel(
                    StringTable.Get(usesOtherAccount ? "HOUSE_CODE_LEAVE" : "HOUSE_CODE_END"),
                    End,
                    Keep,
                    StringTable.Get("HOUSE_CODE_TITLE")
                );
        });

        void Keep() => home.Fail(handler, Result.USER_CANCELED, "The player keeps it.");

        void End()
        {
            if (!usesOtherAccount)
            {
                Leave();
                return;
            }
            // Give the player what he has paid. Once he has left the other account, its purchases can't be completed here.
            VelmoraSDK.Instance.IAP_.CheckRemainTrasactions(() =>
            {
                // a battle may have begun while the player read what he got, and leaving restarts the game
                if (MainSystem.IsLobby)
                    Leave();
                else
                    Keep();
            });
        }

        void Leave() =>
            Ask<HouseCodeEndResponse>(
                new HouseCodeEndRequest(State.DeviceKey),
                reply =>
                {
                    if (reply == null)
                    {
                        Keep();
                        return;
                    }
                    if (!ComeBack())
                    {
                        State.Links.Remove(Channel);
                        home.Save();
                    }
                    home.Succeed(handler);
                    if (usesOtherAccount)
                        MainSystem.Restart();
                }
            );
    }

    /// <summary>Returns from the account of another computer to this computer's own one.</summary>
    /// <returns>False if the own account is in use already.</returns>
    public bool ComeBack()
    {
        if (State.OwnPlayerId.Length == 0)
            return false;
        State.Links.Remove(Channel);
        State.PlayerId = State.OwnPlayerId;
        State.OwnPlayerId = "";
        home.Save();
        return true;
    }

    /// <summary>Replaces the player id by a new one, so the player gets a new account at the next sign-in.</summary>
    public void BeginAnew()
    {
        State.Links.Remove(Channel);
        State.PlayerId = PlatformState.NewId();
        home.Save();
    }

    /// <summary>Shows a code that the player can enter on another computer.</summary>
    public void ShowCode() =>
        Ask<HouseCodeResponse>(
            new HouseCodeRequest(),
            reply =>
            {
                if (reply == null)
                    return;
                string code = reply.code.Insert(reply.code.Length / 2, "-");
                MainSystem.GUIMgr.ShowUI<GUIWindow_PlatformPage>(window =>
                    window
                        .GetUI<PlatformPage>()
                        ?.Show(
                            StringTable.Get("HOUSE_CODE_TITLE"),
                            StringTable.GetFormat("HOUSE_CODE_TEXT", code, reply.minutes),
                            static () => { },
                            StringTable.Get("SETTING_COPY"),
                            () => NativePlugin.instance.CopyClipboard(code)
                        )
                );
            }
        );

    private void Look(PopupHouseCode page, string code, int handler)
    {
        if (code.Length == 0)
        {
            page.Leave();
            Link(handler);
            return;
        }
        Ask<HouseCodeUseResponse>(
            new HouseCodeUseRequest(code),
            reply =>
            {
                if (reply == null)
                    return;
                if (reply.pid.Length == 0)
                {
                    page.Refuse();
                    return;
                }
                page.Leave();
                if (reply.pid == State.PlayerId)
                {
                    Link(handler);
                    return;
                }
                Dictionary<string, object?> option = new()
                {
                    ["type"] = (int)ChannelConnectOptionType.LoadChannelConnection,
                    ["playerId"] = reply.pid,
                    ["channelCode"] = Channel,
                    ["channelId"] = code,
                    ["region"] = "",
                };
                (string Key, object? Value) options = ("channelConnectOptionList", new object[] { option });
                // The game then asks the player whether to use the other account, and calls `Load` if he agrees.
                home.Fail(handler, Result.CONNECT_CHANNEL_OPTION_USED_CHANNELID, "The code opens another game.", options);
            }
        );
    }

    private void Link(int handler)
    {
        State.Links[Channel] = House;
        // save at once, so that the account is the same after a crash
        home.Save();
        home.Succeed(handler);
    }

    /// <param name="then">Gets null if the request failed and the player gave up.</param>
    private static void Ask<T>(Request request, Action<T?> then)
        where T : Response, new() =>
        MainSystem.HttpClient?.send<T>(
            request,
            reply =>
            {
                then(reply);
                return true;
            },
            _ => then(null)
        );
}
