using System.Globalization;
using K.HTTP;
using Orvick;
using VelmoraS;

namespace RuneClash.Sdk;

/// <summary>
/// The platform's pages as panels of the game. Of what this machine has not, they say so; nothing is ever told to have been sent or given.
/// </summary>
internal sealed class HomePages(HomePlatform home)
{
    public const string VERSION = "home";

    private const string Terms = "TERMS";
    private const string Limit = "LIMIT";
    private const string Exit = "EXIT";
    private const string Promotion = "PROMOTION";
    private const string Coupon = "COUPON";

    /// <summary>Far from the numbers that the game's server gives to pages.</summary>
    private const int FirstLocation = 1001;

    /// <summary>What asks for the number of a page, and which texts are on it. Without texts there is nothing to show.</summary>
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

    /// <summary>None = as long as there is a window. With nobody to read them pages close by themselves.</summary>
    public static bool? HasReader { get; set; }

    public static bool IsRead => MainSystem.wasCreated && (HasReader ?? Engine.Renderer != null);

    /// <summary>Numbers of pages. How pages are wished to look is heard and changes nothing: they look like the game.</summary>
    /// <returns>None for a question that is about no page.</returns>
    public static object? Answer(string question) =>
        Array.FindIndex(Pages, page => page.Question == question) is >= 0 and int index ? FirstLocation + index
        : question.EndsWith("ViewConfiguration", StringComparison.Ordinal) || question.EndsWith("getDefaultValue", StringComparison.Ordinal)
            ? ""
        : null;

    public bool vlg_channel_connect_getGmc2Rotation() => false;

    public bool containsKit(string className) => home.Open(className) is not (null or HomeAbsent);

    public void vlg_terms_of_service_setTermsOfServiceListener(int handler) => termsListener = handler;

    /// <summary>Only the limit of purchases is known here; whoever has set none is asked for it.</summary>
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
                            null,
                            StringTable.Get("QUIT_BTN")
                        )
                );
                break;
            case Limit:
                Open(handler, texts, UIViewState.CLOSED, "PLATFORM_ALLOW", () => home.State.BuyLimitLevel = 0);
                break;
            // with nobody who waits the player only wants to read them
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
                Pass(handler);
                break;
            default:
                Open(handler, texts, UIViewState.CLOSED);
                break;
        }
    }

    /// <summary>What has no page of its own is part of the general one.</summary>
    public void vlg_gameGuide_show(string menu, int handler) =>
        Open(handler, StringTable.ContainKey($"PLATFORM_GUIDE_{menu}_TEXT") ? "GUIDE_" + menu : "GUIDE", UIViewState.CLOSED);

    public void vlg_forum_showForumWebView(int handler) => Open(handler, "FORUM", UIViewState.CLOSED);

    public void vlg_forum_showForumWebViewWithGuildId(string guild, int handler) => vlg_forum_showForumWebView(handler);

    /// <summary>The game shows no pages of the web itself.</summary>
    public void vlg_commonWebView_show(string address, int handler)
    {
        if (Browser.CanOpen(address))
            Open(handler, "WEB", address, UIViewState.CLOSED, "PLATFORM_BROWSER", () => Browser.Open(address));
        else
            Tell(handler, UIViewState.FAILED);
    }

    public void vlg_commonWebView_show(string address, string look, int handler) => vlg_commonWebView_show(address, handler);

    /// <summary>There is nothing to advertise here, so a player who comes back is welcomed with a good thought, once a day. The first day has enough to read.</summary>
    private string? TipOfToday()
    {
        (int today, int former) = (DateOnly.FromDateTime(DateTime.Now).DayNumber, home.State.WelcomedOn);
        if (!IsRead || today == former)
            return null;
        home.State.WelcomedOn = today;
        home.Keep();
        List<GameTipProperty> tips = DB_OutGame.Instance.FindGameTipDataList(MainSystem.userData.matchPoint);
        return former == 0 || tips.Count == 0 ? null : StringTable.Get(tips[today % tips.Count].TIP_TEXT);
    }

    private void Open(int handler, string texts, UIViewState whenLeft, string? answer = null, Action? act = null) =>
        Open(handler, texts, StringTable.Get($"PLATFORM_{texts}_TEXT"), whenLeft, answer, act);

    /// <param name="whenLeft">When the player closes it without an answer.</param>
    private void Open(int handler, string texts, string text, UIViewState whenLeft, string? answer = null, Action? act = null)
    {
        if (!IsRead)
        {
            Pass(handler);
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
            // whoever asked may have covered the screen until the answer comes
            MainSystem.ShowLoading(false);
            MainSystem.GUIMgr.ShowUI<GUIWindow_PlatformPage>(window =>
            {
                // a question is not answered by a slip of the hand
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

    /// <summary>Coupons are the home server's: who has none at hand can still read what they are.</summary>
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
                    code =>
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
                        )
                );
            })
        );
    }

    private void Pass(int handler)
    {
        Tell(handler, UIViewState.OPENED);
        Tell(handler, UIViewState.CLOSED);
    }

    private void Tell(int handler, UIViewState state) => home.Answer(handler, ("uiviewState", (int)state));
}
