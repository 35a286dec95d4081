using System.Globalization;
using VelmoraS;

namespace RuneClash.Sdk;

/// <summary>The player's account at the platform. It is created at the first start and stored in the data folder.</summary>
internal sealed class HomeSession(HomePlatform home)
{
    /// <summary>
    /// Country of the operating system. If that has none, the country of <see cref="StringTable.culture"/>, or else the United States.
    /// </summary>
    private static string Country
    {
        get
        {
            CultureInfo[] cultures = [CultureInfo.InstalledUICulture, StringTable.culture];
            CultureInfo? withCountry = Array.Find(cultures, static culture => culture is { IsNeutralCulture: false, Name.Length: > 0 });
            return new RegionInfo(withCountry?.Name ?? "en-US").TwoLetterISORegionName;
        }
    }

    private PlatformState State => home.State;

    public bool vlg_session_createSession(string receiver)
    {
        home.SendTo(receiver);
        return true;
    }

    public string vlg_session_getPlayerId() => State.PlayerId;

    /// <summary>Always empty, because the game's server identifies players by their player id and device key.</summary>
    public string vlg_session_getGameToken() => "";

    public string vlg_session_getRegion() => Country;

    public string vlg_session_getCountryCode() => Country;

    public string vlg_session_getJoinedCountryCode() => Country;

    public void vlg_session_signIn(int handler)
    {
        home.SaveAgain();
        home.Succeed(handler);
    }

    /// <summary>
    /// The callback is for the case that the platform itself signs the player in at another service. This platform never does, so the
    /// callback never runs.
    /// </summary>
    public void vlg_session_setChannelSignIn(int handler) { }

    public void vlg_session_resetSession()
    {
        State.PlayerId = PlatformState.NewId();
        State.OwnPlayerId = "";
        State.Links.Clear();
        home.Keep();
    }

    public string vlg_session_getChannelId(int channel) => State.Links.GetValueOrDefault(channel, "");

    /// <summary>
    /// Links the player's account with a channel, which is an account at another service. The game offers only the channel of
    /// <see cref="HomeAccount"/>, with which a player can use one account on several computers. The other channels have no service behind
    /// them: two always fail, and the rest only store an invented account id.
    /// </summary>
    public void vlg_session_connectToChannel(int channel, int handler)
    {
        if (channel is GameCenter.CHANNEL_CODE or SignInWithApple.CHANNEL_CODE)
            home.Fail(handler, Result.NOT_SUPPORTED, "Not supported channel");
        else if (!HomePages.IsRead)
            Cancel();
        else if (channel == HomeAccount.Channel)
            home.Account.Connect(handler);
        else
            Engine.Post(() =>
            {
                MainSystem.ShowLoading(false);
                MainSystem.GUIMgr.ShowPopupOkCancel(
                    StringTable.Get("PLATFORM_LINK_ASK"),
                    Link,
                    Cancel,
                    StringTable.Get("TXT_ACCOUNT_LINK_POPUP_TITLE"),
                    StringTable.Get("BTN_ACCOUNT_LINK")
                );
            });

        void Link()
        {
            State.Links[channel] = "test-" + PlatformState.NewId();
            home.Keep();
            home.Succeed(handler);
        }

        void Cancel() => home.Fail(handler, Result.USER_CANCELED, "The player did not link it.");
    }

    /// <summary>
    /// Loads the other account that belongs to the channel, or links the channel with the current account. `type` decides, except for the
    /// channel of <see cref="HomeAccount"/>, which always loads the other account.
    /// </summary>
    public void vlg_session_selectChannelConnectOption(int type, int channel, string player, string channelId, string region, int handler)
    {
        if (channel == HomeAccount.Channel)
        {
            home.Account.Load(player, channelId, handler);
            return;
        }
        if (type == (int)ChannelConnectOptionType.LoadChannelConnection)
            State.PlayerId = player;
        State.Links[channel] = channelId;
        home.Keep();
        home.Succeed(handler);
    }

    public void vlg_session_disconnectFromChannel(int channel, int handler)
    {
        if (channel == HomeAccount.Channel && State.Links.ContainsKey(channel))
        {
            home.Account.Disconnect(handler);
            return;
        }
        if (State.Links.Remove(channel))
            home.Keep();
        home.Succeed(handler);
    }
}
