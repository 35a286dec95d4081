using Orvick;
using RuneClash.Lobby;
using VelmoraS;

namespace RuneClash.Sdk;

/// <summary>Shows the windows that replace the pages of the publisher's platform.</summary>
internal static class PageDemo
{
    [Demo]
    public static void PageToAnswer() => Show("TERMS", "PLATFORM_AGREE");

    [Demo]
    public static void PageToRead() => Show("GUIDE_BATTLES", null);

    [Demo]
    public static void PageOfOffer() =>
        UiTree
            .Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/popup/platform_page")!)
            .Get<PlatformPage>()!
            .Show(
                StringTable.Get("PLATFORM_OFFER_TITLE"),
                StringTable.GetFormat("PLATFORM_OFFER_TEXT", StringTable.Get("SHOP_NAME_RANK_3")),
                onLeft: static () => { },
                StringTable.Get("PLATFORM_OFFER_GO")
            );

    [Demo]
    public static void PageToWriteOn()
    {
        PlatformPage page = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/popup/platform_page")!).Get<PlatformPage>()!;
        page.Ask(
            StringTable.Get("PLATFORM_COUPON_TITLE"),
            StringTable.Get("PLATFORM_COUPON_TEXT"),
            onLeft: static () => { },
            StringTable.Get("PLATFORM_COUPON_REDEEM"),
            _ => page.Complain(StringTable.Get("PLATFORM_COUPON_WAIT"))
        );
        page.field!.value = "COLD SAUCER";
        page.Answer();
    }

    /// <summary>Shows pages of the platform in the lobby, one after the other.</summary>
    [Demo]
    public static void Pages()
    {
        MainSystem.Begin = static () =>
        {
            DemoPlayer.SignIn();
            VelmoraSDK.Instance.Initialize(new());
            VelmoraSDK.Instance.IsSignIn = true;
            // BillingVerifyRM is the request for new mail. Put it off, because a demo has no server.
            VelmoraSDK.Instance.SetNextBillingVerifyRM();
            Engine.Scenes.Load(SceneEnum.Lobby.Scene);
            Next(0);
        };
        MainSystem.LoadMain();
    }

    private static void Next(int index)
    {
        Action<UIView.UIViewDelegate>[] pages =
        [
            VelmoraSDK.ShowTermsOfService,
            VelmoraSDK.showTermsOfServiceBuyLimit,
            Welcome,
            VelmoraSDK.ShowNoticeView_InGame,
            static then => VelmoraSDK.ShowGameGuide(-1, then),
            VelmoraSDK.ShowCustomerSupport,
            VelmoraSDK.ShowCoupon,
            VelmoraSDK.ShowReview,
            VelmoraSDK.ShowForum,
            VelmoraSDK.ShowChannelConnect_Reward,
            static then => CommonWebView.Show("https://example.org/tips?locale=en", then),
            Buy,
        ];
        if (index < pages.Length)
            pages[index]
                (state =>
                {
                    if (state != UIViewState.OPENED)
                        Next(index + 1);
                });
        else
            VelmoraSDK.ShowExit();
    }

    private static void Buy(UIView.UIViewDelegate then) =>
        VelmoraS.IAP.purchase("""{"transactionId":"demo","productId":"gems_100"}""", (_, _) => then(UIViewState.CLOSED));

    /// <summary>Shows the tip of the day, as if the player had last played on an earlier day.</summary>
    private static void Welcome(UIView.UIViewDelegate then)
    {
        ((HomePlatform)VelmoraS.Internal.ClassLoader.Outside).State.WelcomedOn = 1;
        VelmoraSDK.ShowPromotionView(Promotion.MAIN, then);
    }

    private static void Show(string texts, string? answer) =>
        UiTree
            .Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/popup/platform_page")!)
            .Get<PlatformPage>()!
            .Show(
                StringTable.Get($"PLATFORM_{texts}_TITLE"),
                StringTable.Get($"PLATFORM_{texts}_TEXT"),
                onLeft: static () => { },
                answer == null ? null : StringTable.Get(answer)
            );
}
