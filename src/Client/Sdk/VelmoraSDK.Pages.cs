using VelmoraS;

namespace Orvick;

// Opens pages of the platform, and handles links into the game.
public partial class VelmoraSDK
{
    /// <summary>
    /// Pages of the guide. <c>AppManifest</c>, the settings from the server, contains the links to them. Without a link only
    /// <see cref="MainPage"/> can be opened.
    /// </summary>
    public enum VelmoraGuidePages
    {
        None,
        RankInfo,
        Shop,
        LumenPass,
        Team,
        TeamShop,
        TeamMission,
        CardDeck,
        Herald,
        Guardian,
        CardInfo,
        Trainning,
        VictoryReward,
        EventMatch,
        Replay,
        Ranking,
        Emoticon,
        PlayGuide,
        MainPage,
    }

    /// <summary>What a link asks for. <see cref="Set"/> passes it to the current scene and clears it.</summary>
    public sealed class DeepLinkCommand
    {
        public enum Cmd
        {
            None,
            verifyRM,
            move_to_shop,
        }

        public Cmd cmd { get; private set; }

        /// <summary>The rank whose offer the shop has to show. Only for <see cref="Cmd.move_to_shop"/>.</summary>
        public string param { get; private set; } = "";

        /// <summary>Links come from outside, so only two paths are accepted. All others do nothing.</summary>
        public void Set(string path, string query)
        {
            cmd = path switch
            {
                "/reward" => Cmd.verifyRM,
                "/move" when ShareLink.QueryParam(query, "scene=") == "shop" => Cmd.move_to_shop,
                _ => Cmd.None,
            };
            if (cmd == Cmd.None)
                return;
            if (cmd == Cmd.move_to_shop)
                param = ShareLink.QueryParam(query, "param=");
            MainSystem.SceneBase_?.OnDeepLinkProcess_VelmoraSDK();
            Clear();
        }

        public void Clear() => cmd = Cmd.None;
    }

    private const string PagesVariable = "RUNECLASH_PAGES";

    private const int NoticePromotion = 5;

    /// <summary>Called with the answer to <see cref="getBuyLimitLevel"/>.</summary>
    private Action<int>? recvBuyLimitLevel;

    public DeepLinkCommand DeepLinkCmd { get; } = new();

    /// <summary>0 or higher if the player has allowed purchases. -1 if he has not, or if the platform has not answered yet.</summary>
    public int TermsOfService_buyLimitLevel { get; private set; } = -1;

    public int TermsOfService_coppaStatus { get; private set; }

    /// <summary>Address of the publisher's own web pages. Null if there are none.</summary>
    private static string? PublisherPages => Environment.GetEnvironmentVariable(PagesVariable);

    public static void ShowTermsOfService(UIView.UIViewDelegate? viewDelegate) =>
        UIView.Show(
            TermsOfService.TERMS_OF_SERVICE,
            state =>
            {
                if (state != UIViewState.OPENED)
                    viewDelegate?.Invoke(state);
            }
        );

    public static void showTermsOfServiceCOPPA(UIView.UIViewDelegate? viewDelegate) => UIView.Show(TermsOfService.COPPA, viewDelegate);

    public static void showTermsOfServiceBuyLimit(UIView.UIViewDelegate? viewDelegate) =>
        UIView.Show(TermsOfService.BUY_LIMIT, viewDelegate);

    /// <param name="location">Below 0 for the general page of the guide.</param>
    public static void ShowGameGuide(int location, UIView.UIViewDelegate? viewDelegate) =>
        UIView.Show(location < 0 ? GameGuide.GAME_GUIDE : location, viewDelegate);

    public static void ShowGameGuideWithPage(string menuID, UIView.UIViewDelegate? viewDelegate) => GameGuide.Show(menuID, viewDelegate);

    public static void ShowReview(UIView.UIViewDelegate? viewDelegate) => UIView.Show(Review.REVIEW, viewDelegate);

    public static void ShowCoupon(UIView.UIViewDelegate? viewDelegate) => UIView.Show(Coupon.COUPON, viewDelegate);

    public static void ShowCustomerSupport(UIView.UIViewDelegate? viewDelegate) => UIView.Show(CustomerSupport.HOME, viewDelegate);

    public static void ShowPromotionView(int location, UIView.UIViewDelegate? viewDelegate) => UIView.Show(location, viewDelegate);

    public static void ShowPromotionView_Notice(UIView.UIViewDelegate? viewDelegate) => UIView.Show(NoticePromotion, viewDelegate);

    /// <param name="location">0 means that there is no such page. It counts as closed.</param>
    public static void ShowNoticeView(int location, UIView.UIViewDelegate? viewDelegate)
    {
        if (location == 0)
            viewDelegate?.Invoke(UIViewState.CLOSED);
        else
            UIView.Show(location, viewDelegate);
    }

    public static void ShowNoticeView_Intro(UIView.UIViewDelegate? viewDelegate) => ShowNoticeView(Notice.INTRO, viewDelegate);

    public static void ShowNoticeView_InGame(UIView.UIViewDelegate? viewDelegate) => ShowNoticeView(Notice.INGAME, viewDelegate);

    public static void ShowChannelConnect_Reward(UIView.UIViewDelegate? viewDelegate) => UIView.Show(ChannelConnect.LINK, viewDelegate);

    public static void ShowForum(UIView.UIViewDelegate? viewDelegate) => ForumUIView.ShowForumWebView(viewDelegate);

    /// <summary>
    /// Asks whether to quit. The page reports <see cref="UIViewState.CLOSED"/> only if the player confirms. Does nothing before the player
    /// has signed in.
    /// </summary>
    public static void ShowExit()
    {
        if (!Instance.IsSignIn)
            return;
        UIView.Show(
            Exit.EXIT,
            static state =>
            {
                if (state == UIViewState.CLOSED)
                    Gantry.Engine.Quit();
            }
        );
    }

    public static void ShowCommonWebView(string? url)
    {
        if (!string.IsNullOrEmpty(url))
            CommonWebView.Show(url, static _ => { });
    }

    public static void ShowTermsOfServiceUrlType() => ShowPublisherPage("terms");

    public static void ShowPrivacyPolicy() => ShowPublisherPage("privacy");

    /// <summary>Opens a page of the guide, or a web address.</summary>
    public static void ShowGameTip(string link)
    {
        if (!link.Contains("://", StringComparison.Ordinal))
            ShowGameGuideWithPage(link, null);
        else
            ShowCommonWebView(
                Configuration.GetLanguage() switch
                {
                    Language.Korean => link + "?locale=ko",
                    Language.Japanese => link + "?locale=ja",
                    Language.English => link + "?locale=en",
                    _ => link,
                }
            );
    }

    private static void ShowPublisherPage(string name)
    {
        if (PublisherPages is not { Length: > 0 } pages)
        {
            UIView.Show(TermsOfService.TERMS_OF_SERVICE, null);
            return;
        }
        string language = Configuration.GetLanguage() switch
        {
            Language.Korean => "ko",
            Language.Japanese => "ja",
            _ => "en",
        };
        ShowCommonWebView($"{pages.TrimEnd('/')}/{name}-{language}");
    }

    /// <summary>Asks for the purchase limit. The answer comes to <see cref="OnTermsOfService"/>.</summary>
    private void getBuyLimitLevel(Action<int> receiver)
    {
        recvBuyLimitLevel = receiver;
        TermsOfService.Execute(TermsOfService.Action.BUY_LIMIT_LEVEL, []);
    }

    private void OnTermsOfService(int response, Dictionary<string, object?> answer)
    {
        if (response == TermsOfService.Response.GET_COPPA_STATUS)
        {
            TermsOfService_coppaStatus = answer.GetValueOrDefault("coppaStatus") as int? ?? 0;
            return;
        }
        TermsOfService_buyLimitLevel = answer.GetValueOrDefault("buyLimitLevel") as int? ?? 0;
        // clear the callback, because a second answer must not start a second purchase
        Action<int>? receiver = recvBuyLimitLevel;
        recvBuyLimitLevel = null;
        receiver?.Invoke(TermsOfService_buyLimitLevel);
    }

    /// <summary>Does the same as a link that asks for rewards.</summary>
    private void OnAppEventRewarded() => DeepLinkCmd.Set("/reward", "");

    private void OnDeepLinkDelegate(Uri? uri)
    {
        if (uri is { AbsolutePath.Length: > 0 })
            DeepLinkCmd.Set(uri.AbsolutePath, uri.Query);
    }
}
