using K.HTTP;
using Orvick;
using VelmoraS;

namespace RuneClash.Lobby;

/// <summary>Shows the player's id, the versions of the game, and buttons, for example for the guide, the support and the terms.</summary>
public sealed class PopupSettingInfoView : Component
{
    public UILabel? pidLabel;
    public UILabel? versionLabel;

    /// <summary>The player's id, and the button for coupons. Hidden before the sign-in, because both need it.</summary>
    public SceneObject? ownPart;

    /// <summary>
    /// The player's id on the server. Don't show the platform's id here. Nobody can sign in with it alone, but it is private.
    /// </summary>
    private static string Number => MainSystem.userData.userId.ToString(System.Globalization.CultureInfo.InvariantCulture);

    [TrellisEventHandler]
    public void OnClick_CopyPid()
    {
        NativePlugin.instance.CopyClipboard(Number);
        MainSystem.ShowCenterToast(StringTable.Get("TXT_SETTING_INFO_COPY_USERID"));
    }

    [TrellisEventHandler]
    public void OnClick_CustomerSupport() => VelmoraSDK.ShowCustomerSupport(null);

    [TrellisEventHandler]
    public void OnClick_GameGuide()
    {
        if (MainSystem.Manifest_.velmora.FindLinkPage((int)VelmoraSDK.VelmoraGuidePages.MainPage) is { } link)
            VelmoraSDK.ShowGameGuideWithPage(link.linkId, null);
        else
            VelmoraSDK.ShowGameGuide(MainSystem.Manifest_.velmora.guideid, null);
    }

    [TrellisEventHandler]
    public void OnClick_TermsOf() => VelmoraSDK.ShowTermsOfServiceUrlType();

    [TrellisEventHandler]
    public void OnClick_PrivacyPolicy() => VelmoraSDK.ShowPrivacyPolicy();

    /// <summary>Opens the page for coupons. Their rewards arrive in the mailbox.</summary>
    [TrellisEventHandler]
    public void OnClick_Coupon() =>
        VelmoraSDK.ShowCoupon(static state =>
        {
            if (state == UIViewState.REWARDED)
                MainSystem.HttpClient?.send<BillingVerifyRMResponse>(
                    new BillingVerifyRMRequest(),
                    static reply =>
                    {
                        if (reply.HasPayedItem())
                            MainSystem.ShowCenterToast(StringTable.Get("TXT_REWARD_COUPON"));
                        // the player knows of this mail now, so the lobby must not announce it as well
                        MainSystem.userData.TakeUntold(reply.messages);
                        return true;
                    },
                    static _ => { }
                );
        });

    /// <summary>Plays the film that new players see.</summary>
    [TrellisEventHandler]
    public void OnClick_Worldview() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupFullscreenVideo>(static window =>
            window.GetUI<PopupFullscreenVideo>()?.Refresh(PopupFullscreenVideo.VideoEnum.Worldview, null)
        );

    protected override void HookEnabled()
    {
        ownPart.Show(MainSystem.userData.IsLogined);
        pidLabel.Write(Number);
        versionLabel.Write($"{MainSystem.GetDisplayAppVersion()} / {BundleManager.GetDisplayVersion()} / {K.Logic.Version.GetVersion()}");
    }
}
