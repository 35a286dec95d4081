using Orvick;
using VelmoraS;

namespace RuneClash.Lobby;

/// <summary>
/// Lets the player use his account on several computers. An account for which this is switched on is called linked. The platform stores
/// that, so the page asks the platform each time. Some names contain "email", because the platform treats this like a link with an e-mail
/// account.
/// </summary>
public sealed class PopupSettingAccountView : Component
{
    public Toggle? email;

    /// <summary>Shown if the account is linked and the player has signed in.</summary>
    public SceneObject? emailsettingBtn;

    private static bool IsLinked => VelmoraSDK.IsConnectedChannel(VelmoraSDK.Channels.Email);

    [TrellisEventHandler]
    public void OnToggleChanged_Email()
    {
        if (email == null || email.value == IsLinked)
            return;
        if (email.value)
            VelmoraSDK.Instance.ConnectChannel(EmailAuth.CHANNEL_CODE, false, true);
        else
            VelmoraSDK.Instance.DisconnectChannel(EmailAuth.CHANNEL_CODE);
    }

    [TrellisEventHandler]
    public void OnClick_EmailSetting()
    {
        if (IsLinked)
            VelmoraSDK.ShowEmailAccountSetting();
    }

    public void RefreshChannelConnect()
    {
        email.OrNone()?.Set(IsLinked, false);
        emailsettingBtn.Show(IsLinked && MainSystem.userData.IsLogined);
    }

    protected override void HookCreated()
    {
        VelmoraSDK sdk = VelmoraSDK.Instance;
        sdk.callbackChannelUpdated += RefreshChannelConnect;
        sdk.callbackChannelConnectCompleted += RefreshChannelConnect;
        sdk.callbackChannelDisconnectCompleted += RefreshChannelConnect;
    }

    protected override void HookEnabled() => RefreshChannelConnect();

    protected override void HookDestroyed()
    {
        if (!VelmoraSDK.wasCreated)
            return;
        VelmoraSDK sdk = VelmoraSDK.Instance;
        sdk.callbackChannelUpdated -= RefreshChannelConnect;
        sdk.callbackChannelConnectCompleted -= RefreshChannelConnect;
        sdk.callbackChannelDisconnectCompleted -= RefreshChannelConnect;
    }
}
