using System.Globalization;
using K.HTTP;
using Orvick;
using VelmoraS;

namespace RuneClash.Sdk;

/// <summary>
/// Shows the pages of the platform as windows of the game. Pages of services that this computer does not have say so, or are skipped.
/// </summary>
internal sealed class HomePages(HomePlatform home)
{
    public const string VERSION = "home";

    private const string Terms = "TERMS";
    private const string Limit = "LIMIT";
    private const string Exit = "EXIT";
    private const string Promotion = "PROMOTION";
    private const string Coupon = "COUPON";

    /// <summary>
    /// Number of the first entry in <see cref="Pages"/>. Lower numbers belong to the pages with offers in <see cref="OutGameConfig"/>.
    /// </summary>
    private const int FirstLocation = 1001;

    /// <summary>
    /// The pages of the platform. The game opens a page by its number. It gets this number by calling the method, or reading the field,
    /// with the name <c>Question</c>. <c>Texts</c> is the key of the page's texts. If it is empty, the page is skipped.
    /// </summary>
    private static readonly (string Question, string Texts)[] Pages =
    [
        ("vlg_terms_of_service_get_terms_of_service", Terms),
        ("vlg_terms_of_service_get_buy_limit", Limit),
        ("EXIT", Exit),
        ("vlg_terms_of_service_get_location_info", ""),
        ("vlg_terms_of_service_get_coppa", ""),
        ("vlg_notice_get_intro", ""),
        ("vlg_notice_get_ingame", "NEWS"),
        ("vlg_promotion_get_base", ""),
        ("vlg_promotion_get_upper", ""),
        ("vlg_promotion_get_main", Promotion),
        ("vlg_promotion_get_event", ""),
        ("vlg_promotion_get_etc", ""),
        ("vlg_promotion_get_monitoring", ""),
        ("vlg_cs_get_home", "SUPPORT"),
        ("vlg_cs_get_faq", "SUPPORT"),
        ("vlg_cs_get_inquiry", "SUPPORT"),
        ("vlg_cs_get_guide", "GUIDE"),
        ("vlg_cs_get_inquiryHistory", "SUPPORT"),
        ("vlg_coupon_get_location", Coupon),
        ("vlg_review_getLocation", ""),
        ("vlg_gameGuide_get_location", "GUIDE"),
        ("vlg_commonWebView_getLocation", ""),
        ("vlg_channel_connect_get_default_popup", "LINK"),
        ("vlg_channel_connect_get_guest_popup", "LINK"),
        ("vlg_channel_connect_get_link_popup", "LINK"),
        ("FORUM_WEBVIEW", "FORUM"),
    ];

    private int termsListener;

    /// <summary>Whether a player can read pages. If not, they close by themselves. Null: he can if there is a window.</summary>
    public static bool? HasReader { get; set; }

    public static bool IsRead => MainSystem.wasCreated && (HasReader ?? Engine.Renderer != null);

    /// <summary>
    /// Answers when the game calls a method or reads a field that this class does not have. The answer is the number of a page, or an empty
    /// text for settings of its look. Those have no effect, because all pages look like the game.
    /// </summary>
    /// <returns>Null for all other names.</returns>
    public static object? Answer(string question)
    {
        int index = Array.FindIndex(Pages, page => page.Question == question);
        if (index >= 0)
            return FirstLocation + index;
        bool isAboutLook =
            question.EndsWith("ViewConfiguration", StringComparison.Ordinal)
            || question.EndsWith("getDefaultValue", StringComparison.Ordinal);
        return isAboutLook ? "" : null;
    }

    public bool vlg_channel_connect_getGmc2Rotation() => false;

    public bool containsKit(string className) => home.Open(className) is not (null or HomeAbsent);

    public void vlg_terms_of_service_setTermsOfServiceListener(int handler) => termsListener = handler;

    /// <summary>Answers only the question about the player's purchase limit.</summary>
    public int vlg_terms_of_service_execute(int action, string? dictionary)
    {
        if (action == TermsOfService.Action.BUY_LIMIT_LEVEL)
            home.Answer(
                termsListener,
                ("responseType", action),
                ("responseDictionary", new Dictionary<string, object?> { ["buyLimitLevel"] = home.State.BuyLimitLevel })
            );
        return 0;
    }

    public void vlg_cs_setUseOrientation(bool use) { }

    public void vlg_forum_setUseOrientation(bool use) { }

    public void vlg_uiview_show(int location, int handler)
    {
        int index = location - FirstLocation;
        string texts = index >= 0 && index < Pages.Length ? Pages[index].Texts : "";
        OutGameConfig config = OutGameConfigration.configData;
        if (
            config.GetPromotionRank(location) is > 0 and int rank
            && ShopManager.Instance.GetShopPackageList(config.GetPromotionShopItemID(rank)) is { } offer
        )
        {
            Open(
                handler,
                "OFFER",
                StringTable.GetFormat("PLATFORM_OFFER_TEXT", StringTable.Get(offer.name)),
                UIViewState.CLOSED,
                "PLATFORM_OFFER_GO",
                () => VelmoraSDK.Instance.DeepLinkCmd.Set("/move", string.Create(CultureInfo.InvariantCulture, $"?scene=shop&param={rank}"))
            );
            return;
        }
        switch (texts)
        {
            case Exit:
                MainSystem.GUIMgr.ShowUI<GUIWindow_PopupQuit>(window =>
                    window
                        .GetUI<PopupOkCancel>()
                        ?.Show(
                            StringTable.Get("QUIT_TITLE"),
                            StringTable.Get("QUIT_DESC"),
                            () => Tell(handler, UIViewState.CLOSED),
                            _OnCancel: null,
                            StringTable.Get("QUIT_BTN")
                        )
                );
                break;
            case Limit:
                Open(handler, texts, UIViewState.CLOSED, "PLATFORM_ALLOW", () => home.State.BuyLimitLevel = 0);
                break;
            // without a handler the player only wants to read the terms again
            case Terms when handler != 0 && !home.State.HasAgreed:
                Open(handler, texts, UIViewState.FAILED, "PLATFORM_AGREE", () => home.State.HasAgreed = true);
                break;
            case Promotion when TipOfToday() is { } tip:
                Open(handler, texts, StringTable.GetFormat("PLATFORM_PROMOTION_TEXT", tip), UIViewState.CLOSED);
                break;
            case Coupon when IsRead:
                AskForCoupon(handler);
                break;
            case Terms when handler != 0:
            case Promotion or "":
                Skip(handler);
                break;
            default:
                Open(handler, texts, UIViewState.CLOSED);
                break;
        }
    }

    /// <summary>Opens the page of the guide with the id <paramref name="menu"/>, or the general page if there is none.</summary>
    public void vlg_gameGuide_show(string menu, int handler) =>
        Open(handler, StringTable.ContainKey($"PLATFORM_GUIDE_{menu}_TEXT") ? "GUIDE_" + menu : "GUIDE", UIViewState.CLOSED);

    public void vlg_forum_showForumWebView(int handler) => Open(handler, "FORUM", UIViewState.CLOSED);

    public void vlg_forum_showForumWebViewWithGuildId(string guild, int handler) => vlg_forum_showForumWebView(handler);

    /// <summary>Offers to open the address in the browser, because the game itself can't show web pages.</summary>
    public void vlg_commonWebView_show(string address, int handler)
    {
        if (Browser.CanOpen(address))
            Open(handler, "WEB", address, UIViewState.CLOSED, "PLATFORM_BROWSER", () => Browser.Open(address));
        else
            Tell(handler, UIViewState.FAILED);
    }

    public void vlg_commonWebView_show(string address, string look, int handler) => vlg_commonWebView_show(address, handler);

    /// <summary>
    /// A tip for the player, shown instead of advertisements, at most once a day. Null if there is none now. Also null on the player's
    /// first day, when he has enough to read.
    /// </summary>
    private string? TipOfToday()
    {
        int today = DateOnly.FromDateTime(DateTime.Now).DayNumber;
        int former = home.State.WelcomedOn;
        if (!IsRead || today == former)
            return null;
        home.State.WelcomedOn = today;
        home.Keep();
        List<GameTipProperty> tips = DB_OutGame.Instance.FindGameTipDataList(MainSystem.userData.matchPoint);
        return former == 0 || tips.Count == 0 ? null : StringTable.Get(tips[today % tips.Count].TIP_TEXT);
    }

    private void Open(int handler, string texts, UIViewState whenLeft, string? answer = null, Action? act = null) =>
        Open(handler, texts, StringTable.Get($"PLATFORM_{texts}_TEXT"), whenLeft, answer, act);

    /// <param name="whenLeft">The state to report if the player closes the page without an answer.</param>
    private void Open(int handler, string texts, string text, UIViewState whenLeft, string? answer = null, Action? act = null)
    {
        if (!IsRead)
        {
            Skip(handler);
            return;
        }
        void Answer()
        {
            act!();
            home.Keep();
            Tell(handler, UIViewState.CLOSED);
        }
        Tell(handler, UIViewState.OPENED);
        Engine.Post(() =>
        {
            // the caller may have blocked the screen until the answer comes
            MainSystem.ShowLoading(false);
            MainSystem.GUIMgr.ShowUI<GUIWindow_PlatformPage>(window =>
            {
                // a click beside a question must not close it
                window.IsOutSideClose = answer == null;
                window
                    .GetUI<PlatformPage>()
                    ?.Show(
                        StringTable.Get($"PLATFORM_{texts}_TITLE"),
                        text,
                        () => Tell(handler, whenLeft),
                        answer == null ? null : StringTable.Get(answer),
                        Answer
                    );
            });
        });
    }

    /// <summary>Asks the player for the code of a coupon, which the home server then checks.</summary>
    private void AskForCoupon(int handler)
    {
        Tell(handler, UIViewState.OPENED);
        Engine.Post(() =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PlatformPage>(window =>
            {
                PlatformPage page = window.GetUI<PlatformPage>()!;
                page.Ask(
                    StringTable.Get("PLATFORM_COUPON_TITLE"),
                    StringTable.Get("PLATFORM_COUPON_TEXT"),
                    () => Tell(handler, UIViewState.CLOSED),
                    StringTable.Get("PLATFORM_COUPON_REDEEM"),
                    code => Redeem(code, page, handler)
                );
            })
        );
    }

    private void Redeem(string code, PlatformPage page, int handler) =>
        MainSystem.HttpClient?.send<CouponUseResponse>(
            new CouponUseRequest(code),
            reply =>
            {
                if (reply.answer == CouponAnswer.Given)
                {
                    Tell(handler, UIViewState.REWARDED);
                    page.CloseWindow(false);
                }
                else
                {
                    page.Complain(StringTable.Get($"PLATFORM_COUPON_{reply.answer.ToString().ToUpperInvariant()}"));
                }
                return true;
            },
            static _ => { }
        );

    /// <summary>Reports that the page was opened and closed, without showing it.</summary>
    private void Skip(int handler)
    {
        Tell(handler, UIViewState.OPENED);
        Tell(handler, UIViewState.CLOSED);
    }

    private void Tell(int handler, UIViewState state) => home.Answer(handler, ("uiviewState", (int)state));
}
