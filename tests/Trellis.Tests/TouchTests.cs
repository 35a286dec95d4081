/*
 * Checks which events UICamera sends for presses, drags, clicks and lost touches, in which order
 * and to which object. Tests feed pointer input through Finger and Feed, and Steps then runs the
 * frames that turn it into events. Each Witness writes the events of its object to one static
 * list, and the listeners from the constructor add the global ones with the prefix "all:". That
 * list, the listeners, the gate and eventsOff are static, so the constructor and Dispose have to
 * reset them around each test.
 */
using Gantry;

namespace Trellis.Tests;

/// <summary>Records the events of its object, except OnOver.</summary>
internal sealed class Witness
    : Component,
        IOnPress,
        IOnClick,
        IOnSelect,
        IOnDragStart,
        IOnDrag,
        IOnDragOver,
        IOnDragOut,
        IOnDragEnd,
        IOnScroll
{
    /// <summary>
    /// Shared by all witnesses, so the entries show the order of events across different objects.
    /// </summary>
    public static List<string> Heard { get; } = [];

    /// <summary>
    /// Runs after the event is recorded and within its handler, so a test can interfere while
    /// UICamera is still sending. It gets the event without the object's name, such as "drag 20,0".
    /// </summary>
    public Action<string>? Then { get; set; }

    public void OnPress(bool pressed) => Hear($"press {pressed}");

    public void OnClick() => Hear("click");

    public void OnSelect(bool selected) => Hear($"select {selected}");

    public void OnDragStart() => Hear("drag start");

    public void OnDrag(Vec2 delta) => Hear($"drag {delta.X},{delta.Y}");

    public void OnDragOver(SceneObject? dragged) => Hear($"over by {dragged?.Name}");

    public void OnDragOut(SceneObject? dragged) => Hear($"out by {dragged?.Name}");

    public void OnDragEnd() => Hear("drag end");

    public void OnScroll(float steps) => Hear($"scroll {steps}");

    private void Hear(string what)
    {
        Heard.Add($"{Obj.Name}.{what}");
        Then?.Invoke(what);
    }
}

public sealed class TouchTests : EngineTest, IDisposable
{
    private readonly Transform stage;
    private readonly SceneObject left;
    private readonly SceneObject right;

    public TouchTests()
    {
        Witness.Heard.Clear();
        // Must come before the calls of Area, which use this stage as the default parent.
        stage = UiRoot.NewStage();
        left = Area("left", -200);
        right = Area("right", 200);
        UICamera.onPress.Add((pressed, down) => Witness.Heard.Add($"all: press {pressed?.Name} {down}"));
        UICamera.onClick.Add(clicked => Witness.Heard.Add($"all: click {clicked?.Name}"));
        UICamera.onDragStart.Add(dragged => Witness.Heard.Add($"all: drag start {dragged?.Name}"));
    }

    void IDisposable.Dispose()
    {
        // These members are static and would otherwise act on the next test too.
        UICamera.onPress.Clear();
        UICamera.onClick.Clear();
        UICamera.onDragStart.Clear();
        UICamera.Gate = null;
        UICamera.eventsOff = false;
        Dispose();
    }

    [Fact]
    public void A_button_on_which_a_drag_ends_knows_that_the_pointer_is_on_it()
    {
        SceneObject obj = UiTree.Add(UiRoot.NewStage(), "button");
        obj.Add<BoxArea>().size = new(100, 100);
        UIButton button = obj.Add<UIButton>();
        Steps(1);
        Finger.Press(obj);
        Steps(1);
        // Leaves the button while it is held, so that the pointer comes back to it as part of a
        // drag.
        Feed.Move(Finger.PlaceOf(obj) + new Vec2(300, 0));
        Steps(1);
        Finger.Move(obj);
        Steps(1);
        Feed.Release();
        Steps(2);
        // Without an update on the way back, the button would look normal after the release
        // although the pointer is on it.
        Assert.Equal(UIButton.State.Over, button.state);
    }

    /// <summary>
    /// A distance of 30 stays on the button and 300 leaves it. The other rows also move by 30, so
    /// only what happens meanwhile can cost them the click.
    /// </summary>
    [Theory]
    [InlineData(30, "", 1)]
    [InlineData(300, "", 0)]
    [InlineData(30, "drags it", 0)]
    [InlineData(30, "scrolls its list", 0)]
    [InlineData(30, "gets covered by a window", 0)]
    public void A_press_that_moves_a_little_still_clicks_unless_it_drags_something(float distance, string meanwhile, int expected)
    {
        Transform room = UiRoot.NewStage();
        // The list takes the place of the stage as parent, so the button lies inside something
        // that can scroll.
        if (meanwhile == "scrolls its list")
            (room = UiTree.Add(room, "list").Transform).Obj.Add<ScrollView>();
        SceneObject obj = UiTree.Add(room, "button");
        obj.Add<BoxArea>().size = new(100, 100);
        int clicks = 0;
        obj.Add<UIButton>().onClick.Add(() => clicks++);
        if (meanwhile == "drags it")
            obj.Add<DragScroll>();
        Steps(1);
        Finger.Press(obj);
        Steps(1);
        Feed.Move(Finger.PlaceOf(obj) + new Vec2(distance, 0));
        Steps(1);
        // The window appears between press and release, so the release no longer meets the button
        // as the front area.
        if (meanwhile == "gets covered by a window")
            UiTree.Add(UiRoot.NewStage(), "window").Add<BoxArea>().size = new(1000, 1000);
        Feed.Release();
        Steps(2);
        Assert.Equal(expected, clicks);
    }

    [Fact]
    public void A_tap_sends_its_events_in_the_right_order()
    {
        Finger.Tap(left);
        Steps(2);
        // Global listeners hear a press or click before the object does. No "select False" appears
        // here, as nothing was selected before. The second tap shows that the old object loses the
        // selection before the new one gets it.
        Expect(
            "all: press left True",
            "left.press True",
            "left.select True",
            "all: press left False",
            "left.press False",
            "all: click left",
            "left.click"
        );
        Finger.Tap(right);
        Steps(2);
        Expect(
            "all: press right True",
            "right.press True",
            "left.select False",
            "right.select True",
            "all: press right False",
            "right.press False",
            "all: click right",
            "right.click"
        );
        // Nothing lies at this corner. The global events still come, with null as object, which
        // leaves a gap in the text: "all: press  True". The press also takes the selection from
        // the right area.
        Feed.Move(new(5, 5));
        Feed.Press();
        Feed.Release();
        Steps(2);
        Expect("all: press  True", "right.select False", "all: press  False", "all: click ");
    }

    [Fact]
    public void A_drag_belongs_to_what_was_pressed()
    {
        Finger.Press(left);
        Steps(1);
        Witness.Heard.Clear();
        Vec2 place = Finger.PlaceOf(left);
        Feed.Move(place + new Vec2(4, 0));
        Steps(1);
        // A move by 4 is too short to start a drag, so nothing may be heard.
        Expect();
        Feed.Move(place + new Vec2(12, 0));
        Steps(1);
        // The first delta counts from the place of the press: it is 12, not the 8 since the last
        // move.
        Expect("all: drag start left", "left.drag start", "left.drag 12,0");
        Finger.Move(right);
        Steps(1);
        // The areas are 400 units apart, which is 320 on the screen: 12 were already reported, so
        // 308 remain. The drag events still go to the left area, while the right one only hears
        // that something is over it.
        Expect("left.out by left", "right.over by left", "left.drag 308,0");
        Feed.Release();
        Steps(1);
        // The release comes first, then the area below is left, and the end of the drag is last.
        // No click follows.
        Expect("all: press left False", "left.press False", "right.out by left", "left.drag end");
    }

    [Theory]
    [InlineData("press True")]
    [InlineData("select True")]
    [InlineData("drag start")]
    [InlineData("drag 20,0")]
    public void A_pressed_object_is_released_once_even_if_a_handler_clears_the_touch(string moment)
    {
        left.Get<Witness>()!.Then = what =>
        {
            // Clears the touch in the middle of sending. The release must still reach the object,
            // or it would stay pressed.
            if (what == moment)
                UICamera.activeTouch!.pressed = null;
        };
        Finger.Press(left);
        Steps(1);
        Feed.Move(Finger.PlaceOf(left) + new Vec2(20, 0));
        Steps(1);
        Feed.Release();
        Steps(1);
        Assert.Single(Witness.Heard, "left.press True");
        Assert.Single(Witness.Heard, "left.press False");
        Assert.DoesNotContain("left.click", Witness.Heard);
    }

    [Fact]
    public void Lost_focus_and_a_blocked_interface_end_a_touch_without_a_click()
    {
        Finger.Press(left);
        Steps(1);
        Feed.Focus(false);
        Steps(1);
        // As the last entry, the release also proves that no click came after it.
        Assert.Equal("left.press False", Witness.Heard[^1]);

        Witness.Heard.Clear();
        Feed.Focus(true);
        Finger.Press(right);
        Steps(1);
        // The finger is still down here, so blocking has to release the area by itself, before
        // Feed.Release.
        UICamera.eventsOff = true;
        Steps(1);
        Assert.Equal("right.press False", Witness.Heard[^1]);
        Feed.Release();
        Finger.Tap(left);
        Steps(3);
        Assert.DoesNotContain("left.press True", Witness.Heard);
    }

    [Fact]
    public void A_listener_that_is_removed_meanwhile_is_skipped_and_a_new_one_waits()
    {
        void Late(SceneObject? clicked) => Witness.Heard.Add("late");
        void Removed(SceneObject? clicked) => Witness.Heard.Add("removed");
        // This listener runs first and changes the list while UICamera is calling it: Removed
        // would be next and must be skipped, and Late must wait for a later click.
        UICamera.onClick.Set(_ =>
        {
            UICamera.onClick.Remove(Removed);
            UICamera.onClick.Add(Late);
        });
        UICamera.onClick.Add(Removed);
        Finger.Tap(left);
        Steps(2);
        Assert.DoesNotContain("late", Witness.Heard);
        Assert.DoesNotContain("removed", Witness.Heard);
    }

    [Fact]
    public void The_tutorial_can_block_each_event_but_nothing_stays_pressed()
    {
        Gate gate = new();
        UICamera.Gate = gate;
        gate.Allowed = "OnClick";
        Finger.Tap(left);
        Steps(2);
        // The lock works per event: the click passes although the press was held back. The release
        // is held back as well, since the object never heard of the press.
        Assert.Contains("left.click", Witness.Heard);
        Assert.DoesNotContain("left.press True", Witness.Heard);
        Assert.DoesNotContain("left.press False", Witness.Heard);

        gate.Allowed = null;
        Finger.Press(right);
        Steps(1);
        // The lock closes while the finger is down. The area has heard the press, so its release
        // must pass the lock.
        gate.Allowed = "OnClick";
        Feed.Release();
        Steps(1);
        Assert.Contains("right.press False", Witness.Heard);
        // One call for each of the two taps, on the left and on the right area.
        Assert.Equal(2, gate.Clicks);
        Assert.Equal("OnClick right", gate.Told[^1]);
    }

    [Fact]
    public void A_button_shows_its_press_when_a_lock_lets_only_presses_through()
    {
        UIButton button = left.Add<UIButton>();
        UICamera.Gate = new Gate { Allowed = "OnPress" };
        Finger.Press(left);
        Steps(1);
        Assert.Equal(UIButton.State.Pressed, button.state);
        Feed.Release();
        Steps(1);
        // It is Normal and not Over, although the pointer is still there, because the gate holds
        // back every event but OnPress.
        Assert.Equal(UIButton.State.Normal, button.state);

        // If the pointer leaves the pressed button, it looks normal. If the pointer comes back, it looks pressed again.
        UICamera.Gate = null;
        Finger.Press(left);
        Steps(1);
        Finger.Move(right);
        Steps(1);
        Assert.Equal(UIButton.State.Normal, button.state);
        Finger.Move(left);
        Steps(1);
        Assert.Equal(UIButton.State.Pressed, button.state);
    }

    // Two areas lie in the same place. If the numbers for their panels are equal, both are in one panel.
    [Theory]
    [InlineData(0, 0, 0, 0, "later")]
    [InlineData(0, 0, 3, 0, "first")]
    [InlineData(5, 0, 0, 9, "first")]
    [InlineData(0, 1, 0, 0, "later")]
    public void What_is_drawn_in_front_is_touched(int firstPanel, int laterPanel, int firstDepth, int laterDepth, string expected)
    {
        SceneObject first = Engine.New("panel", stage);
        SceneObject later = Engine.New("panel", stage);
        first.Add<Panel>().depth = firstPanel;
        later.Add<Panel>().depth = laterPanel;
        Area("first", 0, first.Transform).Get<UIWidget>()!.depth = firstDepth;
        // With equal panel numbers both areas share the first panel, and only their own depths
        // count. Otherwise the panel decides: in the row 5, 0, 0, 9 the first area wins with depth
        // 0 against 9.
        Area("later", 0, firstPanel == laterPanel ? first.Transform : later.Transform).Get<UIWidget>()!.depth = laterDepth;
        Feed.Move(new(640, 360));
        Feed.Press();
        Steps(1);
        Assert.Contains($"{expected}.press True", Witness.Heard);
    }

    [Fact]
    public void What_is_clipped_away_or_switched_off_is_not_touched()
    {
        SceneObject list = Engine.New("list", stage);
        Panel panel = list.Add<Panel>();
        (panel.clips, panel.clipRegion) = (true, new(0, 0, 60, 60));
        SceneObject row = Area("row", 0, list.Transform);
        Vec3 inside = new(20, 20, 0);
        Vec3 outside = new(40, 0, 0);
        Assert.Equal(row, Assert.Single(UICamera.AllAreasAt(inside)).Obj);
        // The clip region reaches 30 to each side of its centre, so 20 is inside and 40 is cut
        // off.
        Assert.Empty(UICamera.AllAreasAt(outside));
        // Scroll the list: the clip region stays in its place, and the row moves with the panel.
        panel.Transform.LocalPosition = new(0, 70, 0);
        panel.clipOffset = new(0, -70);
        // The row's centre is now at 70 and its lower edge at about 20. The region still ends at
        // 30, so only the strip between them can be touched.
        Assert.Empty(UICamera.AllAreasAt(new(0, 19, 0)));
        Assert.Single(UICamera.AllAreasAt(new(0, 21, 0)));
        row.Get<BoxArea>()!.Enabled = false;
        Assert.Empty(UICamera.AllAreasAt(new(0, 21, 0)));
    }

    /// <summary>
    /// Builds a touchable object: the widget carries the depth, the box takes the touch and the
    /// witness records it under the given name.
    /// </summary>
    private SceneObject Area(string name, float x, Transform? parent = null)
    {
        SceneObject area = Engine.New(name, parent ?? stage);
        area.Transform.LocalPosition = new(x, 0, 0);
        area.Add<UIWidget>();
        area.Add<BoxArea>();
        area.Add<Witness>();
        return area;
    }

    /// <summary>
    /// Compares the whole list and then empties it, so each call covers only the events since the
    /// last one. Without arguments it demands silence.
    /// </summary>
    private static void Expect(params string[] events)
    {
        Assert.Equal(events, Witness.Heard);
        Witness.Heard.Clear();
    }

    private sealed class Gate : IEventGate
    {
        public string? Allowed { get; set; }
        public int Clicks { get; private set; }
        public List<string> Told { get; } = [];

        public void Notify_DialogueQuickText(string funcName) => Clicks++;

        /// <summary>
        /// True means locked. If Allowed is "OnClick", "OnPress" is locked and "OnClick" passes. If
        /// it is null, nothing is locked.
        /// </summary>
        public bool CheckEventTutorialLock(SceneObject? go, string funcName) => Allowed is not null && funcName != Allowed;

        public void CameraNofity(SceneObject go, string funcName, object? obj) => Told.Add($"{funcName} {go.Name}");
    }
}
