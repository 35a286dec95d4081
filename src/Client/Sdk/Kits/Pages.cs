/*
 * Gives the game the numbers of the platform's pages and sends the platform the settings for
 * showing them. Most classes hold one `Kit` whose list of method names is matched by position:
 * `Location(1)` asks the second method in the list. Game guide, web view and forum can also be
 * opened directly, with the callback passed through `UIView.Await`. `Exit` works differently,
 * because it reads its number from a field of a platform class.
 */
using VelmoraS.Internal;

namespace VelmoraS;

// A kit is the game's access to one service of the publisher's platform. Arguments of `Kit`: a name for the log, a class of the platform, a
// version for the log, and methods of the class. Each method returns the number of a page, and `UIView.Show` opens the page by that number.
// `Location(0)` is the number from the first method.

public static class Notice
{
    /// <summary>
    /// The two names at the end are the pages, in the order that `INTRO` (0) and `INGAME` (1) rely
    /// on.
    /// </summary>
    private static readonly Kit Kit = new(
        "Notice",
        "com.velmora.gantry.VLGNoticeGantry",
        "1.4.1.4100.1",
        "vlg_notice_get_intro",
        "vlg_notice_get_ingame"
    );

    public static int INTRO => Kit.Location(0);

    public static int INGAME => Kit.Location(1);

    public static void SetViewConfiguration(NoticeViewConfiguration configuration) =>
        Kit.Configure("vlg_notice_setViewConfiguration", configuration);
}

public static class Promotion
{
    /// <summary>
    /// Six page methods, numbered 0 to 5. Add a new one at the end, because one put in the middle
    /// shifts those after it, and `EVENT` could then open another page without an error.
    /// </summary>
    private static readonly Kit Kit = new(
        "Promotion",
        "com.velmora.gantry.VLGPromotionGantry",
        "2.1.3.4000.1",
        "vlg_promotion_get_base",
        "vlg_promotion_get_upper",
        "vlg_promotion_get_main",
        "vlg_promotion_get_event",
        "vlg_promotion_get_etc",
        "vlg_promotion_get_monitoring"
    );

    /// <summary>
    /// This and the other page numbers are properties, not constants, because the number comes from
    /// the platform at run time. They can't be used as `case` labels.
    /// </summary>
    public static int BASE => Kit.Location(0);

    public static int UPPER => Kit.Location(1);

    public static int MAIN => Kit.Location(2);

    public static int EVENT => Kit.Location(3);

    public static int ETC => Kit.Location(4);

    public static int MONITORING => Kit.Location(5);

    public static void SetViewConfiguration(PromotionViewConfiguration configuration) =>
        Kit.Configure("vlg_promotion_setViewConfiguration", configuration);
}

public static class CustomerSupport
{
    /// <summary>
    /// `Opened` turns the platform's orientation setting off for this kit. It uses the kit that it
    /// is given and not the field, so it doesn't depend on the field being assigned already.
    /// </summary>
    private static readonly Kit Kit = new(
        "CustomerSupport",
        "com.velmora.gantry.VLGCustomerSupportGantry",
        "1.4.1.4000.1",
        "vlg_cs_get_home",
        "vlg_cs_get_faq",
        "vlg_cs_get_inquiry",
        "vlg_cs_get_guide",
        "vlg_cs_get_inquiryHistory"
    )
    {
        Opened = static kit => kit.Ask<object>("vlg_cs_setUseOrientation", false),
    };

    public static int HOME => Kit.Location(0);

    public static int FAQ => Kit.Location(1);

    public static int INQUIRY => Kit.Location(2);

    public static int GUIDE => Kit.Location(3);

    /// <summary>
    /// The index is the place of `vlg_cs_get_inquiryHistory` in the list above, which is the fifth.
    /// </summary>
    public static int INQUIRY_HISTORY => Kit.Location(4);

    public static void SetViewConfiguration(CustomerSupportViewConfiguration configuration) =>
        Kit.Configure("vlg_cs_setViewConfiguration", configuration);
}

public static class Coupon
{
    /// <summary>
    /// With one page method, only `Location(0)` is valid.
    /// </summary>
    private static readonly Kit Kit = new("Coupon", "com.velmora.gantry.VLGCouponGantry", "1.4.1.4000.1", "vlg_coupon_get_location");

    public static int COUPON => Kit.Location(0);

    public static void SetViewConfiguration(CouponViewConfiguration configuration) =>
        Kit.Configure("vlg_coupon_setViewConfiguration", configuration);
}

public static class Review
{
    private static readonly Kit Kit = new("Review", "com.velmora.gantry.VLGReviewGantry", "1.4.1.4000.1", "vlg_review_getLocation");

    public static int REVIEW => Kit.Location(0);

    public static void SetViewConfiguration(ReviewViewConfiguration configuration) =>
        Kit.Configure("vlg_review_setViewConfiguration", configuration);
}

public static class GameGuide
{
    private static readonly Kit Kit = new(
        "GameGuide",
        "com.velmora.gantry.VLGGameGuideGantry",
        "1.4.1.4000.1",
        "vlg_gameGuide_get_location"
    );

    public static int GAME_GUIDE => Kit.Location(0);

    /// <summary>
    /// Opens the guide at one menu entry. This calls the platform directly, without the page number
    /// in `GAME_GUIDE`, and the callback travels as the last argument.
    /// </summary>
    public static void Show(string menuID, UIView.UIViewDelegate? callback) =>
        Kit.Ask<object>("vlg_gameGuide_show", menuID, UIView.Await(callback));

    public static void SetViewConfiguration(GameGuideViewConfiguration configuration) =>
        Kit.Configure("vlg_gameGuide_setViewConfiguration", configuration);
}

public static class ChannelConnect
{
    /// <summary>
    /// The three popups are numbered 0 to 2 in this order, which `DEFAULT`, `GUEST` and `LINK`
    /// follow.
    /// </summary>
    private static readonly Kit Kit = new(
        "ChannelConnect",
        "com.velmora.gantry.VLGChannelConnectGantry",
        "1.0.0.4300.1",
        "vlg_channel_connect_get_default_popup",
        "vlg_channel_connect_get_guest_popup",
        "vlg_channel_connect_get_link_popup"
    );

    public static int DEFAULT => Kit.Location(0);

    public static int GUEST => Kit.Location(1);

    public static int LINK => Kit.Location(2);

    public static void SetViewConfiguration(ChannelConnectViewConfiguration configuration) =>
        Kit.Configure("vlg_channel_connect_setViewConfiguration", configuration);
}

/// <summary>Offers to open a web page in the browser.</summary>
public static class CommonWebView
{
    private static readonly Kit Kit = new(
        "CommonWebView",
        "com.velmora.gantry.VLGCommonWebViewGantry",
        "1.4.1.4000.1",
        "vlg_commonWebView_getLocation"
    );

    public static int COMMON_WEBVIEW => Kit.Location(0);

    /// <summary>
    /// Both overloads call the same platform method and differ only in the arguments. This one
    /// sends the address and the callback.
    /// </summary>
    public static void Show(string url, UIView.UIViewDelegate? callback) =>
        Kit.Do("Show", "vlg_commonWebView_show", url, UIView.Await(callback));

    /// <summary>
    /// The settings go as JSON between the address and the callback. Keep this order, since the
    /// arguments are passed to the platform by position.
    /// </summary>
    public static void Show(string url, CommonWebViewConfiguration configuration, UIView.UIViewDelegate? callback) =>
        Kit.Do("Show", "vlg_commonWebView_show", url, configuration.ToJsonString(), UIView.Await(callback));
}

/// <summary>The forum for players. This game has none, so the page only says that.</summary>
public static class ForumUIView
{
    /// <summary>
    /// Has no page methods, so there is no number for `UIView.Show`. The forum is opened with the
    /// methods below.
    /// </summary>
    private static readonly Kit Kit = new("ForumUIView", "com.velmora.gantry.VLGForumGantry")
    {
        Opened = static kit => kit.Ask<object>("vlg_forum_setUseOrientation", false),
    };

    public static void ShowForumWebView(UIView.UIViewDelegate? callback) =>
        Kit.Do("ShowForumWebView", "vlg_forum_showForumWebView", UIView.Await(callback));

    /// <summary>
    /// A guild's forum has its own platform method, with the guild's id before the callback.
    /// </summary>
    public static void ShowForumWebView(string guildId, UIView.UIViewDelegate? callback) =>
        Kit.Do("ShowForumWebView", "vlg_forum_showForumWebViewWithGuildId", guildId, UIView.Await(callback));

    /// <summary>
    /// Only writes a line to the log. The configuration isn't sent to the platform, so it has no
    /// effect on the page.
    /// </summary>
    public static void SetViewConfiguration(ForumViewConfiguration configuration) =>
        Log.Debug("[ForumUIView] SetViewConfiguration. deprecated since 1.4.0");
}

/// <summary>The page that asks whether to quit. Its number is 0 if the platform does not have it.</summary>
public static class Exit
{
    /// <summary>
    /// Used for the check and for opening the class, so both mean the same one.
    /// </summary>
    private const string ClassName = "com.velmora.uiview.Exit";

    /// <summary>
    /// Looked up once, when the class is initialized, and then kept. A 0 from that lookup stays
    /// until the program ends.
    /// </summary>
    public static int EXIT { get; } = Find();

    private static int Find()
    {
        // The class is opened only if the platform contains it. The `is int` test covers the rest:
        // if opening gives null, or the field isn't an `int`, the code goes on to the warning and
        // 0.
        if (ClassLoader.ContainsKit(ClassName) && ClassLoader.Outside.Open(ClassName)?.Field("EXIT") is int location)
            return location;
        Log.Warning("[ExitAndroid] Android ExitKit is not included");
        return 0;
    }
}
