/*
 * Opens the platform's pages over a bare main system, taps their buttons by path and checks which
 * states the caller is told. The constructor prepares the screen on a fresh HomeRun, so no test
 * begins with terms already accepted or a welcome already given. Pages open and close over several
 * frames, which is why Steps stands between an action and its check. The last tests cover
 * addresses that may be opened outside the game and links that lead into it.
 */
using Gantry;
using Orvick;
using RuneClash.Sdk;
using Trellis;
using VelmoraS;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>The platform's pages, which open above the game.</summary>
public sealed class PageTests : ScreenTest, IDisposable
{
    /// <summary>
    /// A field initializer runs before the constructors, including that of the base class, so the
    /// fresh platform is in place before anything on the screen is built.
    /// </summary>
    private readonly HomeRun home = new();
    /// <summary>
    /// Receives the states from the pages' callbacks. Tests mostly compare the whole list, so a
    /// state reported twice is noticed as well as a missing one.
    /// </summary>
    private readonly List<UIViewState> states = [];

    public PageTests()
    {
        HomePages.HasReader = true;
        // Replaced before LoadMain, so that the main system is loaded without the usual beginning
        // of the game.
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(3);
    }

    /// <summary>
    /// Takes back the static setting from the constructor, which would otherwise reach into later
    /// tests.
    /// </summary>
    void IDisposable.Dispose()
    {
        HomePages.HasReader = null;
        home.Dispose();
        Dispose();
    }

    /// <summary>The page must be usable although the loading indicator was shown while it was requested.</summary>
    [Fact]
    public void The_terms_are_shown_until_the_player_agrees_and_then_never_again()
    {
        MainSystem.ShowLoading(true);
        VelmoraSDK.ShowTermsOfService(states.Add);
        Steps(20);
        Assert.Contains("No money", TextOf("platform_page/text"));
        // The page has to switch off the indicator that was turned on above, or it would stay in
        // the way of the player's taps.
        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);

        Tap("platform_page/row/close");
        // Closing without an answer counts as FAILED, so the next request must show the terms
        // again. Only the answer button gives CLOSED.
        Assert.Equal([UIViewState.FAILED], states);
        VelmoraSDK.ShowTermsOfService(states.Add);
        Steps(20);
        Tap("platform_page/row/answer");
        Assert.Equal(UIViewState.CLOSED, states[^1]);
        Steps(20);

        // The restart reads the platform's state from its file, so this also checks that the
        // consent was saved.
        home.Restart();
        VelmoraSDK.ShowTermsOfService(states.Add);
        Steps(3);
        // The third request reports CLOSED at once although no page was shown, so that the caller
        // can go on.
        Assert.Equal([UIViewState.FAILED, UIViewState.CLOSED, UIViewState.CLOSED], states);
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        Assert.Empty(Complaints);
    }

    [Fact]
    public void Every_page_opens_and_closes()
    {
        (string Title, Action Open)[] pages =
        [
            ("Help", () => VelmoraSDK.ShowCustomerSupport(states.Add)),
            ("Coupons", () => VelmoraSDK.ShowCoupon(states.Add)),
            ("How to play", () => VelmoraSDK.ShowGameGuide(-1, states.Add)),
            ("How to play", () => VelmoraSDK.ShowGameGuideWithPage("7", states.Add)),
            ("News", () => VelmoraSDK.ShowNoticeView_InGame(states.Add)),
            ("Forum", () => VelmoraSDK.ShowForum(states.Add)),
            ("Linked accounts", () => VelmoraSDK.ShowChannelConnect_Reward(states.Add)),
            ("A page of the web", () => CommonWebView.Show("https://example.org/tips?locale=en", states.Add)),
            ("Purchases", () => VelmoraSDK.showTermsOfServiceBuyLimit(states.Add)),
        ];
        foreach ((string title, Action open) in pages)
        {
            // Cleared for each page, so that the checks below see only the states of the page just
            // opened.
            states.Clear();
            open();
            Steps(20);
            // Exactly one state may have arrived by now. CLOSED has to wait for the tap on the
            // button.
            Assert.Equal((title, UIViewState.OPENED), (TextOf("platform_page/frame/title/label"), Assert.Single(states)));
            Tap("platform_page/frame/close");
            Steps(20);
            Assert.Equal([UIViewState.OPENED, UIViewState.CLOSED], states);
            Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        }
        Assert.Empty(Complaints);
    }

    /// <summary>A button whose page doesn't exist must open nothing.</summary>
    [Fact]
    public void Each_guide_button_opens_a_page_about_its_own_window()
    {
        // Hidden buttons and templates below "ui/common" need no page, because no player can press them.
        (string Layout, VelmoraGuideLinker Button)[] buttons =
        [
            .. from layout in Assets.Names
            where layout.StartsWith("ui/", StringComparison.Ordinal)
            let blueprint = Assets.Load<Blueprint>(layout, mayMiss: true)
            where blueprint != null
            from button in blueprint.Root.All<VelmoraGuideLinker>(true)
            where button.page != VelmoraSDK.VelmoraGuidePages.None || button.Obj.OwnActive && !layout.Contains("/common/")
            select (layout, button),
        ];
        // An empty search would let the loop below pass without checking a single button.
        Assert.InRange(buttons.Length, 6, 100);
        // The title of the general guide is in the set from the start, so Add returns false for a
        // button that leads only there. It does the same for two different pages with one title.
        HashSet<string> titles = ["How to play"];
        // several windows about cards may have the same page
        foreach ((string layout, VelmoraGuideLinker button) in buttons.DistinctBy(static one => one.Button.page))
        {
            button.OnClick();
            Steps(20);
            Assert.True(MainSystem.GUIMgr.HasVisibleUI(), layout);
            Assert.True(titles.Add(TextOf("platform_page/frame/title/label")), layout);
            Tap("platform_page/row/close");
            Steps(20);
        }
        Assert.Empty(Complaints);

        // A page without an entry must lead to one complaint and no window. The complaints were
        // empty just before, so the one found belongs to this click.
        new VelmoraGuideLinker { page = VelmoraSDK.VelmoraGuidePages.TeamShop }.OnClick();
        Steps(20);
        Assert.EndsWith("[Game Guide Link] TeamShop_page do not registed", Assert.Single(Complaints));
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
    }

    /// <summary>Without a session the server would refuse a coupon and give a wrong reason.</summary>
    [Fact]
    public void There_is_no_button_for_coupons_before_the_sign_in()
    {
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>(static window => window.GetUI<PopupSetting>()!.toggleTab[3].Set(true, true));
        Steps(20);
        Assert.DoesNotContain(Find("info").All<UIButton>(), static button => button.Obj.Name == "coupon");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Achievements_have_a_button_only_with_a_service_for_them_and_need_an_account(bool isKept)
    {
        // The phone must be in place before the session is created. HomeRun has already made a
        // session with the plain platform, so a new one is needed.
        if (isKept)
            ClassLoader.Outside = new Phone(home.Platform);
        Session.CreateSession();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>(static window => window.GetUI<PopupSetting>()!.toggleTab[3].Set(true, true));
        Steps(20);
        // The group of buttons exists in both cases, and only its Active flag tells whether the
        // service is there.
        SceneObject buttons = Find("info").Transform.Find("games")!.Obj;
        Assert.Equal(isKept, buttons.Active);
        if (!isKept)
            return;

        Tap("achievements");
        Steps(20);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        // The back button stands for cancelling the question. The loading indicator must be gone
        // afterwards too, as it could otherwise cover the game for good.
        MainSystem.ProcessBackButton();
        Steps(40);
        // a player who cancels is not asked again
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>() || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);
    }

    [Fact]
    public void The_welcome_page_is_shown_once_a_day()
    {
        MainSystem.Load_LogicMain();
        Show();
        // On the first day nothing is left open, yet the caller gets both states without a tap.
        Assert.Equal([UIViewState.OPENED, UIViewState.CLOSED], states);

        // Moves the last welcome back by one day, as if the player had returned on the following
        // day.
        home.Platform.State.WelcomedOn--;
        states.Clear();
        Show();
        Assert.Equal("Welcome back", TextOf("platform_page/frame/title/label"));
        Tap("platform_page/row/close");
        Steps(20);
        Show();
        // Two states come from the page that was opened and tapped away, and two from the last
        // call, which shows nothing because the welcome was given today.
        Assert.Equal(4, states.Count);
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());

        void Show()
        {
            VelmoraSDK.ShowPromotionView(Promotion.MAIN, states.Add);
            Steps(20);
        }
    }

    /// <summary>The caller must be told that a page has closed, even if there was none or if its scene has ended.</summary>
    [Fact]
    public void A_missing_page_counts_as_closed_and_the_end_of_a_scene_closes_its_pages()
    {
        VelmoraSDK.ShowPromotionView(Promotion.MAIN, states.Add);
        VelmoraSDK.ShowPromotionView(100, states.Add);
        VelmoraSDK.ShowNoticeView(0, states.Add);
        Steps(2);
        // Three requests without a page give three CLOSED, one for each, so no caller is left
        // waiting.
        Assert.Equal(3, states.FindAll(static state => state == UIViewState.CLOSED).Count);

        CommonWebView.Show("file:///etc/passwd", states.Add);
        Steps(2);
        // A refused address gives FAILED and not CLOSED, so the caller can tell it from a page
        // that is merely missing.
        Assert.Equal(UIViewState.FAILED, states[^1]);

        VelmoraSDK.ShowForum(states.Add);
        Steps(20);
        // Removes the forum's window without a tap. The state has to come from the end of the
        // window itself.
        MainSystem.GUIMgr.DestroyAll(true);
        Steps(3);
        Assert.Equal(UIViewState.CLOSED, states[^1]);
    }

    /// <summary>
    /// The port, the local host and the space in the path don't matter for the accepted rows. An
    /// empty address gives false and no exception.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/tips?locale=en", true)]
    [InlineData("http://localhost:80/a b", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("--help", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("", false)]
    public void Only_web_addresses_are_opened_outside_the_game(string address, bool canOpen) =>
        Assert.Equal(canOpen, Browser.CanOpen(address));

    /// <summary>
    /// The expected text is the command, a space and the parameter, so "verifyRM " ends with the
    /// space before an empty parameter. An empty text means that the scene was not called at all.
    /// </summary>
    [Theory]
    [InlineData("runeclash://go/move?scene=shop&param=gem", "move_to_shop gem")]
    [InlineData("runeclash://go/reward", "verifyRM ")]
    [InlineData("runeclash://go/move?scene=team", "")]
    [InlineData("runeclash://go/quit", "")]
    [InlineData("no link", "")]
    public void A_link_leads_to_the_shop_or_to_rewards_and_nowhere_else(string link, string expected)
    {
        // The scene must exist before Initialize, because it is the one that is told about the
        // link.
        Linked scene = Engine.New("scene").Add<Linked>();
        Steps(3);
        HomePlatform.Link = link;
        try
        {
            VelmoraSDK.Instance.Initialize(new());
            Steps(2);
        }
        finally
        {
            // Link is static, so it is cleared even if Initialize throws. Otherwise a later test
            // would follow this link.
            HomePlatform.Link = null;
        }
        Assert.Empty(Complaints);
        Assert.Equal(expected, scene.Heard);
        // The command is back at None afterwards, whether or not the link was understood, so it
        // can't be carried out twice.
        Assert.Equal(VelmoraSDK.DeepLinkCommand.Cmd.None, VelmoraSDK.Instance.DeepLinkCmd.cmd);
    }

    /// <summary>This computer's platform, but it claims to have all services.</summary>
    private sealed class Phone(IOutside home) : IOutside, IOutsideObject
    {
        /// <summary>
        /// Takes over only the class whose name ends in VLGGantryPlayer. The home platform still
        /// answers for the others.
        /// </summary>
        public IOutsideObject? Open(string className) =>
            className.EndsWith("VLGGantryPlayer", StringComparison.Ordinal) ? this : home.Open(className);

        public IOutsideObject New() => this;

        public object? Field(string name) => null;

        /// <summary>
        /// Says true to containsKit whatever kit is meant, and false to any other call.
        /// </summary>
        public object? Call(string method, params object?[] arguments) => method == "containsKit";
    }

    private sealed class Linked : SceneBase
    {
        public string Heard { get; private set; } = "";

        /// <summary>
        /// Reads the command while it is being handled, because it has been reset by the time the
        /// test looks.
        /// </summary>
        public override void OnDeepLinkProcess_VelmoraSDK() =>
            Heard = $"{VelmoraSDK.Instance.DeepLinkCmd.cmd} {VelmoraSDK.Instance.DeepLinkCmd.param}";
    }
}
