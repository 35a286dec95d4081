using Orvick;

namespace RuneClash.Lobby;

/// <summary>Who plays which version, and the publisher's pages.</summary>
public sealed class PopupSettingInfoView : Component
{
    public UILabel? pidLabel, versionLabel;

    [TrellisEventHandler]
    public void OnClick_CopyPid()
    {
        NativePlugin.instance.CopyClipboard(VelmoraSDK.PlayerId);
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

    protected override void HookEnabled()
    {
        Pictures.Write(pidLabel, VelmoraSDK.PlayerId);
        Pictures.Write(versionLabel, $"{MainSystem.GetDisplayAppVersion()} / {BundleManager.GetDisplayVersion()} / {K.Logic.Version.GetVersion()}");
    }
}
