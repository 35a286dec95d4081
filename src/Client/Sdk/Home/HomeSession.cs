using System.Globalization;
using VelmoraS;

namespace RuneClash.Sdk;

/// <summary>The player's account. It is made at the first start and belongs to this installation.</summary>
internal sealed class HomeSession(HomePlatform home)
{
    /// <summary>Of the machine. Some have none: there it is where most speak the player's language.</summary>
    private static string Country =>
        new RegionInfo(
            Array
                .Find(
                    [CultureInfo.InstalledUICulture, StringTable.culture],
                    static own => own is { IsNeutralCulture: false, Name.Length: > 0 }
                )
                ?.Name
                ?? "en-US"
        ).TwoLetterISORegionName;

    private PlatformState State => home.State;

    public bool vlg_session_createSession(string receiver)
    {
        home.SendTo(receiver);
        return true;
    }

    public string vlg_session_getPlayerId() => State.PlayerId;

    /// <summary>The game's own server knows the player by his id alone.</summary>
    public string vlg_session_getGameToken() => "";

    public string vlg_session_getRegion() => Country;

    public string vlg_session_getCountryCode() => Country;

    public string vlg_session_getJoinedCountryCode() => Country;

    public void vlg_session_signIn(int handler) => home.Succeed(handler);

    /// <summary>Nobody but the player links anything here, so it never answers.</summary>
    public void vlg_session_setChannelSignIn(int handler) { }

    public void vlg_session_resetSession()
    {
        (State.PlayerId, State.OwnPlayerId) = (PlatformState.NewId(), "");
        State.Links.Clear();
        home.Keep();
    }

    public string vlg_session_getChannelId(int channel) => State.Links.GetValueOrDefault(channel, "");

    /// <summary>The house has accounts of its own. Other services there are none: who agrees gets a test account that only this machine remembers.</summary>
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

    /// <summary>Another account of the game takes the place of this one, or this one is linked.</summary>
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
