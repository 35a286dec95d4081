using Orvick;
using RuneClash.Sdk;

namespace RuneClash.Tests;

/// <summary>Tests the whole way of a coupon: the button in the settings, the page for the code, and the gift in the mailbox.</summary>
public sealed class CouponTests : ServerTest
{
    [Fact]
    public void A_coupon_puts_a_gift_into_the_mailbox_and_a_wrong_one_shows_an_error()
    {
        Begin();
        GoToLobby();
        HomePages.HasReader = true;
        int had = Player.GetMessageList().Count;
        new PopupSettingInfoView().OnClick_Coupon();
        Write("NOBODY KNOWS");
        Until(static () => Page is { field.isWrong: true });
        Write("warm saucer");
        Until(() => Player.GetMessageList().Count == had + 1);
        Until(static () => !MainSystem.GUIMgr.IsShow<GUIWindow_PlatformPage>());
        Until(static () => MainSystem.Instance!.toast!.msgCenterToast!.label!.text == StringTable.Get("TXT_REWARD_COUPON"));
        // the lobby must not announce the gift again
        Assert.Empty(Player.TakeUntold([.. Player.GetMessageList()]));
    }

    private static PlatformPage? Page => MainSystem.GUIMgr.GetUI<GUIWindow_PlatformPage>()?.GetUI<PlatformPage>();

    private static void Write(string code)
    {
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PlatformPage>());
        Page!.field!.value = code;
        Page.Answer();
    }
}
