/*
 * Checks how GUIMgr opens, stacks, dims, closes and reuses pages and popups. Each test gets a
 * manager on a new stage from Start, asks it for windows, may then act as the player by clicks or
 * OnBack, and lets time pass with Steps before it looks at the result. Where a check follows a
 * call without Steps between them, the immediate effect is part of what is tested, so the step
 * counts can't be changed freely. Callbacks write to a shared list, whose order and length show
 * which of them ran and how often. Failures that don't reach the caller are looked for in
 * Complaints.
 */
using System.IO;
using CsCheck;
using Gantry;
using Trellis;

namespace RuneClash.Tests;

public sealed class WindowManagerTests : ScreenTest
{
    /// <summary>
    /// What the callbacks of a test reported, in order. xUnit makes a new instance of the class for
    /// each test, so the list starts empty and needs no clearing.
    /// </summary>
    private readonly List<string> heard = [];

    private GUIMgr Start()
    {
        WindowDemo.Speak();
        GUIMgr manager = GUIMgr.New(UiRoot.NewStage());
        Steps(1);
        return manager;
    }

    /// <summary>
    /// Looks up the last window anew at each call, so the result changes as popups open and close.
    /// The last window must hold a PopupOk, otherwise the test ends with an exception instead of a
    /// failed assertion.
    /// </summary>
    private static PopupOk Popup(GUIMgr manager) => manager.GetLastWindow()!.GetUI<PopupOk>()!;

    /// <summary>
    /// Clicks at a fixed point near a corner of the screen, away from the popups. No step passes in
    /// here, so two calls in a row put both clicks before the next step.
    /// </summary>
    private static void TapBeside()
    {
        Feed.Move(new Vec2(20, 20));
        Feed.Press();
        Feed.Release();
    }

    [Fact]
    public void A_popup_is_there_with_its_text_in_the_frame_in_which_it_is_asked_for()
    {
        GUIMgr manager = Start();
        manager.ShowPopupOk("First");
        Steps(1);
        Assert.True(manager.IsShow<GUIWindow_PopupOk>());
        Assert.Equal("First", TextOf("message"));
        Assert.Equal("OK", TextOf("ok/content/label"));
        manager.GetLastWindow()!.CloseWindow();

        // the popup exists already, so it opens at once
        manager.ShowPopupOk("Second");
        Assert.Equal("Second", Popup(manager).lb_msg!.text);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void Popups_close_from_the_top_by_button_by_a_click_beside_them_and_by_the_back_key()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        for (int i = 1; i <= 3; i++)
        {
            // A copy for each round, because the callback runs only when its popup closes. By then
            // the loop variable, which all rounds share, would be 4 for each of them.
            string name = $"{i}";
            manager.ShowPopupOk(name, () => heard.Add(name));
            Steps(3);
        }
        Assert.Equal("3", Popup(manager).lb_msg!.text);

        Finger.Tap(Popup(manager).Transform.Find("ok")!.Obj);
        Steps(3);
        Assert.Equal("2", Popup(manager).lb_msg!.text);

        TapBeside();
        Steps(3);
        Assert.Equal("1", Popup(manager).lb_msg!.text);

        Assert.True(manager.OnBack(false));
        Steps(8);
        Assert.IsType<GUIWindow_DemoPage>(manager.GetLastWindow());
        Assert.False(manager.popupBg!.Obj.Active);
        // Each of the three ways to close a popup must run its callback exactly once, from the top
        // popup down to the lowest.
        Assert.Equal(["3", "2", "1"], heard);

        Assert.True(manager.OnBack(false));
        Steps(15);
        Assert.False(manager.HasVisibleUI());
        // With nothing left to close, OnBack returns false, which tells the caller that the key
        // wasn't used.
        Assert.False(manager.OnBack(false));
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_double_click_closes_only_one_popup()
    {
        GUIMgr manager = Start();
        manager.ShowPopupOk("Below");
        manager.ShowPopupOk("Above");
        Steps(15);
        // Both clicks arrive before the next step. The first closes "Above", and the second must
        // not go through to "Below". After a pause, a single click closes "Below" as usual.
        TapBeside();
        TapBeside();
        Steps(4);
        Assert.Equal("Below", Popup(manager).lb_msg!.text);
        Steps(15);
        TapBeside();
        Steps(2);
        Assert.False(manager.HasVisibleUI());
    }

    /// <summary>
    /// Records each call of Follow: true when the window starts to listen, false when it stops.
    /// </summary>
    private sealed class Follower : GUIWindowBase
    {
        public List<bool> Heard { get; } = [];

        protected override void Follow(bool isOn) => Heard.Add(isOn);
    }

    /// <summary>A window that is shown again must not subscribe a second time, because it would then react twice to each event.</summary>
    [Fact]
    public void A_window_listens_to_news_once_and_only_while_it_is_open()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        GUIWindow page = manager.GetLastWindow()!;
        Follower follower = page.Obj.Add<Follower>();
        // The follower joins a page that is open already, so it has heard nothing yet. The first
        // repeated ShowUI below brings the one true, and the second must add nothing.
        page.GetChilds().Add(follower);
        for (int i = 0; i < 2; i++)
        {
            manager.ShowUI<GUIWindow_DemoPage>();
            Steps(15);
        }
        Assert.Equal([true], follower.Heard);
        page.CloseWindow();
        Steps(15);
        Assert.Equal([true, false], follower.Heard);
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        manager.DestroyAll(true);
        // No step comes after DestroyAll, so the window must stop listening within that call.
        Assert.Equal([true, false, true, false], follower.Heard);
    }

    [Fact]
    public void Messages_asked_for_while_the_screen_fades_are_all_shown()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        manager.ShowPopupOk("First");
        manager.ShowPopupOk("Second");
        // The popups wait for the page that was asked for before them, so nothing is visible yet.
        // After the fade, the one asked for last is on top.
        Assert.False(manager.HasVisibleUI());
        Steps(15);
        Assert.Equal("Second", Popup(manager).lb_msg!.text);
        manager.OnBack(false);
        Assert.Equal("First", Popup(manager).lb_msg!.text);
        manager.OnBack(false);
        Assert.Equal("demo/page", manager.GetLastWindow()!.m_PrefabPath);
    }

    /// <summary>If the picture contained the popup, the popup would still be visible there while it gets smaller or closes.</summary>
    [Fact]
    public void The_blurred_picture_behind_a_popup_does_not_contain_it()
    {
        GUIMgr manager = Start();
        manager.ShowPopupOk("In front");
        // Waits until the background is there, at most 20 steps, so that a background that never
        // appears leads to a failed assertion and not to an endless loop.
        for (int i = 0; i < 20 && !manager.popupBg!.Obj.Active; i++)
            Steps(1);
        // The blurred picture contains everything that is drawn before the widget that shows it. If this widget were not drawn in this
        // frame, the picture would also contain the popup.
        Assert.Contains(
            SceneCamera.Live.SelectMany(static camera => camera.Quads?.Runs ?? []),
            static run => run.Texture == Behind.Pictures[0]
        );
    }

    [Fact]
    public void The_blurred_picture_is_taken_again_when_the_window_gets_another_shape()
    {
        GUIMgr manager = Start();
        manager.ShowPopupOk("In front");
        Steps(10);
        // Forgets what opening the popup has asked for. Only then does the single entry expected
        // below prove that the new shape caused it, and that the picture is wanted just once.
        Behind.Wanted.Clear();
        Feed.Resize(720, 720);
        Steps(1);
        Assert.Equal([Behind.Pictures[0]], Behind.Wanted);
    }

    [Fact]
    public void Depths_rise_with_each_window_and_messages_stay_above_all()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_PopupOnlyText>();
        Steps(2);
        Assert.Equal(1000, manager.GetLastWindow()!.GetDepth());
        manager.ShowPopupOk("Above all");
        Steps(2);
        GUIWindow message = manager.GetLastWindow()!;
        Assert.Equal(101200, message.GetDepth());
        // A dimming lies one below its window: 101200 - 1 = 101199 here, and 1000 - 1 = 999 for
        // the popup below.
        Assert.Equal(101199, manager.popupBg!.depth);
        // both popups have a dimming behind them, and that of the new popup is still fading in
        Assert.Equal((true, 999, false), (manager.otherPopupBg!.Obj.Active, manager.otherPopupBg.depth, manager.popupBg.IsFull));

        // A page hides the ordinary popup that was open before it, but not the message. The popup
        // isn't lost: it is shown again as soon as the page closes.
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        Assert.False(manager.IsShow<GUIWindow_PopupOnlyText>());
        Assert.True(message.IsVisible());
        // the popup is in front, so the page behind it is dimmed and the back key closes the popup
        Assert.Equal((true, message.GetDepth() - 1), (manager.popupBg.Obj.Active, manager.popupBg.depth));
        Assert.True(manager.OnBack(false));
        Steps(10);
        Assert.False(message.IsVisible());
        Assert.True(manager.IsTopWindow<GUIWindow_DemoPage>());
        manager.CloseUI<GUIWindow_DemoPage>();
        Assert.True(manager.IsShow<GUIWindow_PopupOnlyText>());
    }

    /// <summary>
    /// Another page type with the same layout as GUIWindow_DemoPage, so only the type tells the two
    /// apart. The path is set first so that the base method already finds it.
    /// </summary>
    private sealed class GUIWindow_OtherPage : GUIWindow
    {
        protected override void onCreate()
        {
            m_PrefabPath = "demo/page";
            base.onCreate();
        }
    }

    /// <summary>The first page is requested again before any page is open.</summary>
    [Fact]
    public void The_page_that_was_requested_last_is_shown()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_PopupOnlyText>();
        Steps(3);
        manager.ShowUI<GUIWindow_DemoPage>();
        manager.ShowUI<GUIWindow_OtherPage>();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        Assert.IsType<GUIWindow_DemoPage>(manager.GetLastWindow());
    }

    /// <summary>
    /// Popups open and close in any order. A popup that opens must always be in front of all others, except for those with a higher custom
    /// depth.
    /// </summary>
    [Fact]
    public void Windows_are_always_drawn_in_the_right_order()
    {
        // One manager serves all samples. That is why each sample starts with DestroyAll and why
        // they must run on a single thread.
        GUIMgr manager = Start();
        // Calls that open a window and return it, or null if its place in front isn't to be
        // checked, as with Tell.
        Func<GUIWindow?>[] doors = [Open<GUIWindow_PopupOnlyText>, Open<GUIWindow_Crowded>, Open<GUIWindow_PopupQuit>, Tell];
        // Each deed is a number. 0 to 3 open one of the windows in `doors`, 4 closes the first open window, and 5 closes the last one.
        Gen.Int[0, doors.Length + 1]
            .Array[1, 14]
            .Sample(
                deeds =>
                {
                    manager.DestroyAll(true);
                    foreach (int deed in deeds)
                    {
                        GUIWindow? opened = null;
                        if (deed < doors.Length)
                            opened = doors[deed]();
                        else if (Shown() is { Length: > 0 } open)
                            manager.CloseUI(open[deed == doors.Length ? 0 : ^1]);
                        Steps(2);
                        GUIWindow[] shown = Shown();
                        Assert.Distinct(shown.Select(static window => window.GetDepth()));
                        // The window just opened must have the greatest depth among those whose
                        // custom depth isn't above its own. This also holds for a window that was
                        // open already: after the deeds 0, 1, 0, the first one must have come
                        // forward again.
                        if (opened != null)
                            Assert.Equal(
                                shown.Where(window => window.m_CustomDepth <= opened.m_CustomDepth).Max(static window => window.GetDepth()),
                                opened.GetDepth()
                            );
                    }
                },
                iter: 100,
                threads: 1
            );

        GUIWindow? Open<T>()
            where T : GUIWindow, new()
        {
            manager.ShowUI<T>();
            return manager.GetUI<T>();
        }

        GUIWindow? Tell()
        {
            manager.ShowPopupOk("Above all");
            return null;
        }

        GUIWindow[] Shown() => [.. manager.Obj.All<GUIWindow>().Where(static window => window.IsVisible())];
    }

    [Fact]
    public void Options_of_a_reused_popup_are_reset()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_PopupOk>(window =>
        {
            (window.m_IsBackHighPriority, window.IsOutSideClose, window.m_SceneChangeDestroy) = (true, false, false);
            window.GetUI<PopupOk>()!.Show("Only the button closes this");
        });
        Steps(2);
        TapBeside();
        Steps(2);
        Assert.False(manager.OnBack(false));
        Assert.True(manager.OnBack(true));
        manager.ShowPopupOk("An ordinary one");
        GUIWindow reused = manager.GetLastWindow()!;
        Assert.Equal((false, true, true), (reused.m_IsBackHighPriority, reused.IsOutSideClose, reused.m_SceneChangeDestroy));
    }

    /// <summary>
    /// Without a text no file is written, so the layout is missing. The other case writes JSON that
    /// ends in the middle of an object.
    /// </summary>
    [Theory]
    [InlineData("not_there", null)]
    [InlineData("cut_short", """{ "id": "me", "Panel": {}, "children": [ { "UISprite": """)]
    public void A_window_whose_layout_is_missing_or_broken_leaves_the_player_where_he_was(string layout, string? text)
    {
        string file = Path.Combine(Folders.Assets, "ui", "popup", layout + ".json");
        // Must be set before the window is created, because its constructor passes this value on
        // to the base class.
        WindowWithoutLayout.Layout = "ui/popup/" + layout;
        if (text != null)
            File.WriteAllText(file, text);
        try
        {
            ShowWithoutLayout(layout);
        }
        finally
        {
            // Runs even if an assertion fails, so that no broken layout stays among the assets.
            // File.Delete doesn't throw if the file was never written.
            File.Delete(file);
        }
    }

    private void ShowWithoutLayout(string layout)
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        // The callback must not run, because there is no window that it could set up.
        manager.ShowUI<WindowWithoutLayout>(_ => Assert.Fail("it can't be shown"));
        Steps(15);
        Assert.Contains(Complaints, said => said.Contains(layout));
        Assert.True(manager.IsTopWindow<GUIWindow_DemoPage>());
        // A fade left active would mean that the failed window stopped the change of pages
        // halfway.
        Assert.True(manager.Spr_Fade is { Obj.Active: false });
        manager.ShowPopupOk("And he can go on");
        Steps(2);
        Assert.True(manager.IsShow<GUIWindow_PopupOk>());
    }

    [Fact]
    public void A_view_that_fails_while_closing_blocks_no_later_window()
    {
        GUIMgr manager = Start();
        // The exception must come out neither of CloseWindow nor of Steps, as it would end the
        // test there. It is expected in Complaints instead, and the next popup opens normally.
        manager.ShowUI<GUIWindow_PopupOk>(window =>
            window.GetUI<PopupOk>()!._closeFunc = () => throw new System.InvalidOperationException("broken")
        );
        Steps(2);
        manager.GetLastWindow()!.CloseWindow();
        manager.ShowPopupOkCancel("Still here?", null, null);
        Steps(2);
        Assert.True(manager.IsShow<GUIWindow_PopupOkCancel>());
        Assert.Contains(Complaints, said => said.Contains("broken"));
    }

    [Fact]
    public void Presses_and_the_back_key_during_a_fade_close_a_page_once()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        manager.ShowMainWindow = () => heard.Add("main");
        // OnBack returns true during the fade although the page is closing already: the key counts
        // as used, but ShowMainWindow is called only once.
        for (int i = 0; i < 10; i++)
            Assert.True(manager.OnBack(false));
        Steps(2);
        Assert.True(manager.OnBack(false));
        Steps(15);
        Assert.False(manager.HasVisibleUI());
        Assert.Equal(["main"], heard);
    }

    [Fact]
    public void A_popup_that_fades_away_takes_no_touches_and_comes_back_whole()
    {
        GUIMgr manager = Start();
        manager.ShowPopupOk("First", () => heard.Add("ok"));
        Steps(10);
        // Kept for both taps, because the popup may no longer be the last window after the first
        // one.
        SceneObject ok = Popup(manager).Transform.Find("ok")!.Obj;
        for (int i = 0; i < 2; i++)
            Finger.Tap(ok);
        Steps(4);
        Assert.Equal(["ok"], heard);
        Assert.False(manager.IsShow<GUIWindow_PopupOk>());

        manager.ShowPopupOk("Second", () => heard.Add("again"));
        Steps(10);
        // Closing shrinks and fades the popup. As the same object is used again, its size and
        // opacity must be back to full.
        Assert.Equal(Vec3.One, Popup(manager).Transform.LocalScale);
        Assert.Equal(1, Popup(manager).Obj.Get<Panel>()!.shownAlpha);
        Tap("ok");
        Assert.Equal("again", heard[^1]);
        // Counts inactive objects too, so a second copy of the popup would be noticed even while
        // hidden.
        Assert.Single(manager.Obj.All<GUIWindow_PopupOk>(true));
    }

    [Fact]
    public void A_question_asked_while_a_message_closes_stands_alone_over_the_window()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        manager.ShowPopupOk("First", () => manager.ShowPopupOkCancel("Then this?", () => heard.Add("yes"), null));
        Steps(10);
        SceneObject ok = Popup(manager).Transform.Find("ok")!.Obj;
        // The first tap closes the message and asks the question. The others must neither answer
        // the question nor ask it a second time.
        for (int i = 0; i < 10; i++)
            Finger.Tap(ok);
        Steps(10);
        Assert.IsType<GUIWindow_PopupOkCancel>(manager.GetLastWindow());
        Assert.False(manager.IsShow<GUIWindow_PopupOk>());
        Assert.Single(manager.Obj.All<GUIWindow_PopupOkCancel>(true));
        Tap("popup_okcancel/ok");
        Steps(10);
        Assert.Equal(["yes"], heard);
        Assert.True(manager.IsTopWindow<GUIWindow_DemoPage>());
        Assert.Empty(Complaints);
    }

    [Fact]
    public void Escape_leaves_a_text_field_first()
    {
        GUIMgr manager = Start();
        manager.ShowPopupOk("What is your name?");
        Steps(2);
        InputField field = UiTree.Add(manager.GetLastWindow()!.Transform, Assets.Load<Blueprint>("ui/common/field")!).Get<InputField>()!;
        field.isSelected = true;
        Steps(1);
        Feed.KeyDown(Key.Escape);
        Steps(1);
        Feed.KeyUp(Key.Escape);
        Steps(1);
        Assert.False(field.isSelected);
        // The first call after leaving the field is used up without closing the popup. Only a call
        // after one more step closes it.
        Assert.True(manager.OnBack(false));
        Assert.True(manager.HasVisibleUI());
        Steps(1);
        manager.OnBack(false);
        Assert.False(manager.HasVisibleUI());
    }

    [Fact]
    public void A_page_opened_again_while_it_closes_stays_open()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        manager.GetLastWindow()!.CloseWindow();
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        Assert.True(manager.IsShow<GUIWindow_DemoPage>());
        Assert.True(manager.Spr_Fade is { Obj.Active: false });
    }

    [Fact]
    public void The_end_of_a_scene_clears_all_but_those_that_want_to_stay()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_DemoPage>();
        // A window outlives DestroyAll(false) here with both options off. DestroyAll(true) removes
        // it regardless of them.
        manager.ShowUI<GUIWindow_PopupOkCancel>(window => (window.m_SceneChangeDestroy, window.m_SceneChangeClose) = (false, false));
        Steps(15);
        manager.DestroyAll(false);
        Steps(1);
        Assert.Null(manager.GetUI<GUIWindow_DemoPage>());
        Assert.IsType<GUIWindow_PopupOkCancel>(manager.GetLastWindow());
        manager.DestroyAll(true);
        Steps(1);
        Assert.False(manager.HasVisibleUI());
    }

    [Fact]
    public void The_end_of_a_hidden_window_is_reported()
    {
        GUIMgr manager = Start();
        manager.ShowUI<GUIWindow_PopupOnlyText>(window => window.GetChilds()[0].closeFunc = () => heard.Add("closed"));
        Steps(1);
        manager.ShowUI<GUIWindow_DemoPage>();
        Steps(15);
        // Being hidden by a page doesn't count as closing, so the callback waits until the window
        // is destroyed, and then runs within DestroyAll.
        Assert.Empty(heard);
        manager.DestroyAll(false);
        Assert.Equal(["closed"], heard);
    }

    private sealed class WindowWithoutLayout() : PopupShell(Layout)
    {
        /// <summary>
        /// Static, because the base constructor needs the path before the instance has any state of
        /// its own.
        /// </summary>
        public static string Layout { get; set; } = "";
    }
}
