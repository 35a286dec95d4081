using K.HTTP;
using Orvick;
using VelmoraS;

namespace RuneClash.Lobby;

/// <summary>Who plays which version, and the publisher's pages.</summary>
public sealed class PopupSettingInfoView : Component
{
    public UILabel? pidLabel;
    public UILabel? versionLabel;

    /// <summary>His number, and coupons: before he is in, the server knows nobody to whom it could give anything.</summary>
    public SceneObject? ownPart;

    /// <summary>The number by which others know him. With the platform's id alone nobody signs in, but it is nobody's business either.</summary>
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

    /// <summary>What a coupon brings waits in the mailbox.</summary>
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
                        return true;
                    },
                    static _ => { }
                );
        });

    /// <summary>The film that a newcomer sees.</summary>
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
