/*
 * Tests widgets that many windows share: tweens, a colour filter, a name field, toasts, grey
 * buttons, the goods bar, tips, the zoom button and effects. A test builds its widget from bare
 * objects or loads a layout through Put, then acts on it and lets time pass with Steps. Callbacks
 * write words into heard, so the order and number of calls can be compared as a list. Where time
 * matters, a test checks once before and once after the expected moment.
 */
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Tests;

public sealed class SharedWidgetTests : ScreenTest
{
    /// <summary>
    /// The test framework creates a new instance for each test and each row of data, so this list
    /// starts empty.
    /// </summary>
    private readonly List<string> heard = [];

    /// <summary>
    /// Neither the layout nor the component is checked here. With a wrong path, or a layout without
    /// a T, the test fails on a null.
    /// </summary>
    private static T Put<T>(string layout)
        where T : Component
    {
        WindowDemo.Speak();
        return UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>(layout)!).Get<T>()!;
    }

    [Fact]
    public void A_group_of_tweens_reports_once_when_all_have_ended()
    {
        Transform stage = UiRoot.NewStage();
        TweenPlayerSelector group = UiTree.Add(stage, "group").Add<TweenPlayerSelector>();
        group.tweeners =
        [
            .. Enumerable
                .Range(1, 3)
                .Select(i =>
                {
                    // The durations are 0.1, 0.2 and 0.3. The tweens start disabled, so they wait
                    // for the group.
                    PositionTween tween = UiTree.Add(stage, $"{i}").Add<PositionTween>();
                    (tween.to, tween.duration, tween.Enabled) = (new(100, 0, 0), i * 0.1f, false);
                    return tween;
                }),
        ];
        // A tween on an inactive object must not keep the group from reporting.
        group.tweeners[2]!.Obj.SetActive(false);
        group.OnPlay(0, true, () => heard.Add("there"), 0.1f);
        Steps(8);
        Assert.Empty(heard);
        Steps(4);
        Assert.Equal(["there"], heard);

        group.OnPlay(0, false, () => heard.Add("back"));
        // this call replaces the one before it, whose callback runs at once
        group.OnPlay(0, true, () => heard.Add("again"));
        // No step has passed since "back" was requested, so the replacement itself must have set
        // off its callback.
        Assert.Equal(["there", "back"], heard);
        group.tweeners[0]!.Obj.SetActive(false);
        group.tweeners[1]!.Obj.SetActive(false);
        group.OnPlay(0, true, () => heard.Add("nobody moves"));
        // With no active object left the callback comes at once, without a step. The last entry
        // alone is compared, because the replaced "again" may be reported first.
        Assert.Equal("nobody moves", heard[^1]);
    }

    /// <summary>
    /// The taps are indexes of buttons: 0 for all colours, 1 to 5 for one colour each, and 6 for colourless cards. Only a tap on 0 can
    /// switch off everything.
    /// </summary>
    [Theory]
    [InlineData(new[] { 2 }, "BLUE COLORLESS")]
    [InlineData(new[] { 2, 1 }, "WHITE BLUE COLORLESS")]
    [InlineData(new[] { 2, 2, 6 }, "ALL WHITE BLUE BLACK RED GREEN COLORLESS")]
    [InlineData(new[] { 0 }, "")]
    [InlineData(new[] { 2, 1, 3, 4, 5 }, "ALL WHITE BLUE BLACK RED GREEN COLORLESS")]
    public void A_filter_never_stays_empty_by_single_taps(int[] taps, string expected)
    {
        // Everything is switched on at the start. The first tap on a colour then leaves this
        // colour and the colourless cards, and further taps add colours. Once all five are chosen,
        // button 0 is on as well.
        FilterCardUI filter = UiTree.Add(UiRoot.NewStage(), "filter").Add<FilterCardUI>();
        List<UIButtonSwitch?> slots = [.. Enumerable.Range(0, 7).Select(i => UiTree.Add(filter.Transform, $"{i}").Add<UIButtonSwitch>())];
        // The filter changes this dictionary in place, and the result is read from it below.
        Dictionary<int, bool> colors = Enumerable.Range(0, 7).ToDictionary(FilterCard.GetCardColorByIndex, _ => true);
        filter.OnInit(slots, 31, 0, colors, FilterCard.GetCardColorByIndex, FilterCard.GetIndexByCardColor, _ => heard.Add("told"));
        foreach (int tap in taps)
            filter.OnSelectFilterSlot(slots[tap]!.Obj);
        Assert.Equal(
            expected,
            string.Join(
                ' ',
                Enumerable
                    .Range(0, 7)
                    .Select(FilterCard.GetCardColorByIndex)
                    .Where(color => colors[color])
                    .Select(color => (enumCardColor)color)
            )
        );
        // The callback runs once for each tap and not during OnInit.
        Assert.Equal(taps.Length, heard.Count);
    }

    /// <summary>The field has room for 10 bytes. Characters above U+00FF count as two. Spaces and signs are left out.</summary>
    [Theory]
    [InlineData("Tinder 7!", "Tinder7")]
    [InlineData("ABCDEFGHIJKL", "ABCDEFGHIJ")]
    [InlineData("가나다라마바사", "가나다라마")]
    [InlineData("ab가나다라마", "ab가나다라")]
    [InlineData("é★é", "éé")]
    public void A_name_takes_letters_of_all_scripts_up_to_its_bytes(string typed, string taken)
    {
        // In "ab가나다라마" the two letters take 2 bytes and four syllables take 8, which makes 10. The
        // fifth syllable would need 12 and is dropped. "é" is U+00E9 and counts as one.
        CustomInput field = Put<CustomInput>("ui/common/field_name");
        field.byteLimit = 10;
        field.SetOnSelectDelegate(isOn => heard.Add($"{isOn}"));
        field.SetOnEndEditDelegate(status => heard.Add($"{status}"));
        Steps(1);
        Tap("field_name");
        Type(typed);
        Assert.Equal(taken, field.value);
        Feed.KeyDown(Key.Escape);
        Steps(1);
        Feed.KeyUp(Key.Escape);
        Steps(2);
        // Escape first ends the edit as cancelled, and after that the field loses its selection.
        Assert.Equal(["True", "Canceled", "False"], heard);
    }

    [Fact]
    public void Toasts_replace_each_other_and_the_same_one_does_not_start_again()
    {
        Toast toast = Put<Toast>("ui/common/toasts");
        toast.ShowCenter("Not enough gold");
        Steps(5);
        // The factor tells how far the fade has come after five steps. An equal value after the
        // second call shows that the same text did not start it again.
        float shown = toast.msgCenterToast!.tweenAlpha!.factor;
        toast.ShowCenter("Not enough gold");
        Assert.Equal(shown, toast.msgCenterToast.tweenAlpha.factor);
        // The two places exclude each other, so the message in the centre disappears at once.
        toast.ShowTop("Welcome back", duration: 1, close: () => heard.Add("top"));
        Assert.False(toast.msgCenterToast.Obj.Active);
        Steps(40);
        Assert.Equal(["top"], heard);

        toast.ShowCenterTouch("Touch to go on", duration: 0.1f, close: () => heard.Add("touched"));
        Steps(10);
        // The duration of 0.1 does not close this toast. It waits for a touch, so heard still
        // holds just "top".
        Assert.Single(heard);
        // The touch is near a corner and need not hit the toast.
        Feed.Move(new Vec2(30, 30));
        Feed.Press();
        Feed.Release();
        Steps(5);
        Assert.Equal("touched", heard[^1]);

        // a long text is shown for a longer time
        toast.ShowCenter("Make somebody else master first, then you can go.");
        Steps(90);
        Assert.True(toast.msgCenterToast.isVisible);

        // the second message replaces the first one, whose callback still runs, two seconds later
        toast.ShowCenter("An opponent is found", close: () => heard.Add("found"));
        toast.ShowTop("Not enough gold");
        Steps(70);
        Assert.Equal("found", heard[^1]);

        // after a restart of the game, these callbacks must not run
        toast.ShowCenter("An opponent is found", close: () => heard.Add("lost"));
        toast.ShowTop("Not enough gold", close: () => heard.Add("lost"));
        // Both callbacks are still waiting here. Forget has to drop them, and the 90 steps give
        // them time to run if it did not.
        toast.Forget();
        Steps(90);
        Assert.Equal("found", heard[^1]);

        toast.ShowProgress("Win", 10, 10, 3);
        Steps(2);
        // The last argument is the gain: the count starts at 10 - 3 = 7 and rises to 10, where
        // "Done!" takes its place.
        Assert.Equal("7/10", toast.progressToast!.progressLabel!.text);
        Steps(60);
        Assert.Equal("Done!", toast.progressToast.progressLabel.text);
        toast.ShowFriendlyMatch(enumFriendlyMatchToastType.Response, "Maud", 0, 7);
        Steps(1);
        Assert.True(toast.IsOnBack());
        Assert.Empty(Complaints);
    }

    /// <summary>
    /// While a toast shows the invitation that the player has sent, it blocks touches on the rest of the screen. So its "cancel" button
    /// must stay visible.
    /// </summary>
    [Fact]
    public void An_invitation_can_be_withdrawn_in_a_window_that_has_become_wide()
    {
        // The toast is laid out in a square window and has come in before the window widens, so
        // its button must move with the new shape.
        Feed.Resize(720, 720);
        Steps(1);
        Toast toast = Put<Toast>("ui/common/toasts");
        toast.ShowFriendlyMatch(enumFriendlyMatchToastType.Request_Personal, "Maud", 1, 7);
        Steps(40);
        Feed.Resize(1280, 720);
        Steps(1);
        Assert.InRange(Finger.PlaceOf(Find("cancel")).Y, 0, Gantry.Display.Height);
    }

    [Fact]
    public void Grey_parts_get_their_former_look_back()
    {
        SceneObject button = Put<UIButton>("ui/common/button_primary").Obj;
        GrayButtonController gray = button.Add<GrayButtonController>();
        UILabel label = DemoStage.LabelOf(button)!;
        (Color color, Material? look) = (label.color, button.Get<UISprite>()!.material);
        gray.SetTrigger(true, true);
        // The area that takes clicks is switched off, so the button looks grey and also ignores
        // touches.
        Assert.False(button.Get<BoxArea>()!.Enabled);
        Assert.NotEqual(look, button.Get<UISprite>()!.material);
        gray.SetTrigger(false, true);
        Assert.Equal((color, look, true), (label.color, button.Get<UISprite>()!.material, button.Get<BoxArea>()!.Enabled));

        // Reopening the page must not make the grey button usable. The end of the grey state must not enable a button that is disabled for
        // another reason.
        gray.SetTrigger(true, true);
        button.SetActive(false);
        button.SetActive(true);
        Assert.False(button.Get<BoxArea>()!.Enabled);
        // This happens during the grey state. Ending that state must therefore not simply restore
        // the area as it was before.
        button.Get<UIButton>()!.isEnabled = false;
        gray.SetTrigger(false, true);
        Assert.False(button.Get<BoxArea>()!.Enabled);
    }

    [Fact]
    public void The_goods_bar_follows_its_window_and_restores_its_former_state()
    {
        UITopBar bar = Put<UITopBar>("ui/common/goods_bar");
        UIWidget anchor = UiTree.Add(bar.Transform.Parent!, "anchor").Add<UIWidget>();
        bar.Initialize(1005, anchor, true, false, false);
        // AddBinding keeps the present state under the anchor's object. It must come before the
        // second Initialize, which overwrites depth and visible goods.
        bar.AddBinding(anchor.Obj);
        anchor.Transform.LocalPosition = new(300, 100, 0);
        Steps(1);
        // World positions are compared because the bar and the anchor need not have the same
        // parent.
        Assert.Equal(anchor.Transform.Position, bar.topbarObj!.Transform.Position);
        Assert.False(bar.Gold!.TopObject!.Active);

        bar.Initialize(1205, null, true, true, false);
        bar.SetCategoryDetail(UITopBar.TopbarCategory.Gold, UITopBar.TopbarOpenType.Popup, customAct: () => heard.Add("shop"));
        // The custom action takes the place of what the plus button does otherwise.
        bar.OnClick_Gold_Plus();
        Assert.Equal(["shop"], heard);
        bar.Binding(anchor.Obj);
        // Binding with the same object brings back depth 1005 and hides the gold again.
        Assert.Equal((1005, false), (bar.panel!.depth, bar.Gold.TopObject.Active));
    }

    [Fact]
    public void The_first_tip_is_random()
    {
        WindowDemo.Speak();
        MainSystem.Load_LogicMain();
        GameTipItem tip = UiTree.Add(UiRoot.NewStage(), "tip").Add<GameTipItem>();
        tip.tipLabel = tip.Obj.Add<UILabel>();
        HashSet<string> first = [];
        for (int i = 0; i < 50; i++)
        {
            tip.InitForDefault(100);
            first.Add(tip.tipLabel.text);
        }
        // Even with just two equally likely tips, fifty equal draws have a chance of 1 in 2^49.
        Assert.True(first.Count > 1);
    }

    [Fact]
    public void The_zoom_button_switches_between_three_views()
    {
        ZoomBtn zoom = UiTree.Add(UiRoot.NewStage(), "zoom").Add<ZoomBtn>();
        zoom.gameCameraZoom = Engine.New("camera").Add<GameCameraZoom>();
        zoom.OnZoomIn(1);
        Steps(15);
        // After 15 steps the zoom is on its way, so a jump straight to 1 would fail here.
        Assert.InRange(zoom.gameCameraZoom.ZOOM_VALUE, 0.3f, 0.7f);
        Steps(20);
        // The button's type names what comes next: at full zoom it offers the way out.
        Assert.Equal((1, ZoomBtn.enumZoomType.ZoomOut), (zoom.gameCameraZoom.ZOOM_VALUE, zoom.zoomBtnType));
        zoom.OnZoomOut(0.5f);
        Steps(20);
        Assert.Equal((0, ZoomBtn.enumZoomType.TopView), (zoom.gameCameraZoom.ZOOM_VALUE, zoom.zoomBtnType));
        Assert.True(CameraManager.Instance.IsLock);
        // The zoom has locked a shared instance, so the lock is released for whatever uses the
        // camera afterwards.
        CameraManager.Instance.IsLock = false;
    }

    /// <summary>The player's rank has rays behind it. In layout units they are as large in a narrow window as in a wide one.</summary>
    [Fact]
    public void Effects_keep_the_size_of_their_widgets_in_a_narrow_window()
    {
        float[] wide = SizesAt(1280, 720);

        // Two empty lists would be equal, so there must be at least one playing effect.
        Assert.NotEmpty(wide);
        Assert.Equal(wide, SizesAt(960, 900));

        static float[] SizesAt(int width, int height)
        {
            // A fresh screen keeps effects of the first measurement out of the second one.
            Reopen();
            Feed.Resize(width, height);
            SeasonDemos.HighRank();
            Steps(30);
            return
            [
                .. Engine.FindAll<FX>().Where(static effect => effect.IsPlaying).Select(static effect => effect.Transform.WorldScale.X),
            ];
        }
    }
}
