/*
 * Checks scrolling through 10,000 rows that are shown by only eight row objects, which the wrap
 * list moves and numbers anew as the view passes over them. The constructor builds the area that
 * takes the pointer, the clipped view and the list, and lets it settle. Tests then queue pointer
 * input and step the engine, since input takes effect in a step. They measure how far the view has
 * moved from its start and check that the rows in the window are the right ones.
 */
using Gantry;

namespace Trellis.Tests;

/// <summary>Tests a list with rows of 100 units in a view of 500 units. On this screen a pixel is 1.25 units.</summary>
public sealed class ScrollTests : EngineTest
{
    private const int Count = 10_000;

    private readonly SceneObject area;
    private readonly ScrollView view;
    private readonly WrapList list;
    /// <summary>
    /// Holds the latest row number of each row object. A row that is used again overwrites its
    /// entry, so old numbers don't stay behind.
    /// </summary>
    private readonly Dictionary<SceneObject, int> shown = [];
    private int reports;

    public ScrollTests()
    {
        Transform stage = UiRoot.NewStage();
        area = UiTree.Add(stage, "area");
        area.Add<UIWidget>().Resize(600, 500);
        area.Add<BoxArea>();
        SceneObject window = UiTree.Add(stage, "view");
        Panel panel = window.Add<Panel>();
        panel.clips = true;
        panel.clipRegion = new(0, 0, 600, 500);
        view = window.Add<ScrollView>();
        view.contentPivot = UIWidget.Pivot.Top;
        area.Add<DragScroll>().scrollView = view;
        SceneObject rows = UiTree.Add(window.Transform, "rows");
        for (int i = 0; i < 8; i++)
            UiTree.Add(rows.Transform, $"{i}").Add<UIWidget>().Resize(500, 100);
        // The list counts downwards from 0 to -9999, so the sign is turned to get row numbers from
        // 0 to 9999. The callback has to be set before SortByPosition, or the first numbers could
        // be missed.
        list = rows.Add<WrapList>();
        (list.minIndex, list.maxIndex) = (1 - Count, 0);
        list.onInitializeItem = (row, _, index) =>
        {
            shown[row] = -index;
            reports++;
        };
        list.SortByPosition();
        // Row 0 is centred at 0, so its upper edge is at 50, while the window's is at 250.
        // Aligning them at the top puts the view at 200.
        view.ResetPosition();
        Steps(2);
    }

    /// <summary>Units by which the list has scrolled. At the beginning of the list, the view is at 200.</summary>
    private float Scrolled => view.Transform.LocalPosition.Y - 200;

    [Fact]
    public void A_drag_moves_the_content_with_the_pointer_and_shows_new_rows()
    {
        Drag(pixels: 160);
        Assert.Equal(200, Scrolled, 0.01);
        AssertFilled();
        // Each of the eight rows reports once at the start, and scrolling by 200 units sends at
        // most two of them to the other end.
        Assert.InRange(reports, 8, 10);
    }

    /// <param name="seconds">Length of the first frame after the release.</param>
    [Theory]
    [InlineData(0.02)]
    [InlineData(2)]
    public void After_a_fast_drag_the_content_moves_on_and_comes_to_rest(double seconds)
    {
        Fling(20);
        // The view has already made its first step after the release here, so the range below
        // covers just the movement that follows.
        float atRelease = Scrolled;
        Steps(1, seconds);
        Steps(30);
        Assert.InRange(Scrolled, atRelease + 100, atRelease + 2000);
        Steps(600);
        float rest = Scrolled;
        Steps(30);
        // The content must have come to a full stop, so the comparison has no tolerance.
        Assert.Equal(rest, Scrolled);
        AssertFilled();
    }

    /// <summary>The game stands still for half a second while the pointer moves by 160 pixels, which are 200 units.</summary>
    [Fact]
    public void A_long_frame_does_not_make_the_content_faster()
    {
        // The whole gesture is queued before one step of half a second. The speed is thus 200
        // units in 0.5 seconds, not in a normal frame, and the content may drift by at most
        // another 200 units.
        Feed.Move(new(640, 360));
        Feed.Press();
        Feed.Move(new(640, 520));
        Feed.Release();
        Steps(1, 0.5);
        Steps(600);
        Assert.InRange(Scrolled, 200, 400);
    }

    [Fact]
    public void A_press_stops_the_moving_content_and_is_no_click()
    {
        int clicks = 0;
        area.Add<UIButton>().onClick.Add(() => clicks++);
        Fling(20);
        Steps(3);
        Finger.Press(area);
        Steps(1);
        float held = Scrolled;
        Steps(10);
        Assert.Equal(held, Scrolled);
        Feed.Release();
        Steps(2);
        // The press that caught the moving list must not reach the button as a click. The tap on
        // the resting list shows that the button does work.
        Assert.Equal(0, clicks);
        Finger.Tap(area);
        Steps(2);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Beyond_the_beginning_the_content_resists_and_springs_back()
    {
        Drag(pixels: -160);
        // The pointer moves by 200 units, but the content follows by only 80 to 130.
        Assert.InRange(Scrolled, -130, -80);
        Feed.Release();
        Steps(120);
        Assert.Equal(0, Scrolled, 0.2);
        AssertFilled();
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(1f)]
    [InlineData(0.99995f)]
    public void A_jump_of_any_length_fills_the_window_in_one_pass(float share)
    {
        view.SetDragAmount(0, share, true);
        // The list can scroll by 1,000,000 - 500 = 999,500 units, so a share of 0.5 is 499,750.
        // The rows are checked before any step, since the jump itself has to place them, and again
        // later in case something moves them afterwards.
        Assert.Equal(share * (Count * 100 - 500), Scrolled, 1.5);
        AssertFilled();
        Steps(60);
        AssertFilled();
    }

    [Fact]
    public void The_wheel_stops_at_the_ends()
    {
        Finger.Move(area);
        Feed.Wheel(-2);
        Steps(120);
        Assert.Equal(2 * view.wheelStep, Scrolled, 0.1);
        // Seven notches back are five more than the list has room for, so it has to stop at 0.
        Feed.Wheel(7);
        Steps(120);
        Assert.Equal(0, Scrolled, 0.01);
    }

    [Fact]
    public void The_wheel_also_moves_a_list_that_is_pressed()
    {
        Feed.Move(new(640, 360));
        Feed.Press();
        Steps(1);
        Feed.Wheel(-2);
        Steps(30);
        Assert.Equal(240, Scrolled, 1);
        Feed.Release();
        Steps(30);
        Assert.Equal(240, Scrolled, 1);
    }

    [Fact]
    public void The_wheel_and_drags_move_a_list_from_the_buttons_in_its_rows_too()
    {
        // This row hangs directly under the view, so the wrap list doesn't move it. The button
        // lies in front and has no DragScroll, so wheel and drag have to reach the one on the row.
        SceneObject row = UiTree.Add(view.Transform, "row");
        row.Transform.LocalPosition = new(0, -300, 0);
        row.Add<UIWidget>();
        row.Add<BoxArea>();
        row.Add<DragScroll>();
        SceneObject button = UiTree.Add(row.Transform, "button");
        button.Add<UIWidget>().depth = 1;
        button.Add<BoxArea>();
        button.Add<UIButton>();
        Steps(1);
        Feed.Move(Finger.PlaceOf(button));
        Feed.Wheel(-1);
        Steps(30);
        Assert.Equal(120, Scrolled, 1);

        // The wheel has moved the button along with the list, so its place is asked for again. The
        // drag of 40 pixels adds 50 units to the 120 of the wheel.
        Feed.Move(Finger.PlaceOf(button));
        Feed.Press();
        Steps(1);
        Feed.Move(Finger.PlaceOf(button) + new Vec2(0, 40));
        Steps(1);
        Assert.Equal(170, Scrolled, 1);
    }

    [Fact]
    public void The_scroll_bar_moves_the_list_and_follows_it()
    {
        ScrollBar scrollBar = AddBar();
        SceneObject bar = scrollBar.Obj;
        // In proportion to the content the thumb would be 400 * 500 / 1,000,000 = 0.2 units high,
        // so a lower limit of 60 applies. Its centre therefore moves between 200 - 30 = 170 and
        // -170.
        Assert.Equal((0f, 60, 170f), (scrollBar.value, scrollBar.thumb!.height, scrollBar.thumb.Transform.LocalPosition.Y));

        // A press beside the thumb moves the thumb to the pointer.
        Finger.Press(bar);
        // The middle of the bar is pressed, which is half of the way.
        Steps(1);
        Assert.Equal(0.5f, scrollBar.value, 0.001f);
        Assert.Equal(0.5 * (Count * 100 - 500), Scrolled, 1);
        AssertFilled();

        view.SetDragAmount(0, 1, true);
        Assert.Equal((1f, -170f), (scrollBar.value, scrollBar.thumb.Transform.LocalPosition.Y));
    }

    [Fact]
    public void The_wheel_scrolls_the_list_while_the_pointer_is_on_the_scroll_bar()
    {
        Feed.Move(Finger.PlaceOf(AddBar().Obj));
        Feed.Wheel(-2);
        Steps(60);
        Assert.Equal(240, Scrolled, 1);
    }

    [Fact]
    public void Content_that_fits_does_not_move_and_a_disabled_view_is_locked()
    {
        view.Enabled = false;
        Drag(pixels: 160);
        Assert.Equal(0, Scrolled);
        Feed.Release();
        Steps(1);

        view.Enabled = true;
        // Three rows of 100 units remain, which fit into the window of 500. The range of the list
        // has to shrink too, or it would still offer 10,000 rows.
        for (int i = 3; i < 8; i++)
            list.Transform[i].Obj.SetActive(false);
        list.skipInactive = true;
        (list.minIndex, list.maxIndex) = (-2, 0);
        list.SortByPosition();
        Drag(pixels: 160);
        Assert.Equal(0, Scrolled);
    }

    [Fact]
    public void Of_two_springs_only_the_second_runs_its_callback()
    {
        List<string> heard = [];
        SpringPanel.Begin(view.Obj, view.Transform.LocalPosition + new Vec3(0, 900, 0), 13, () => heard.Add("first"));
        Steps(3);
        // Starting a second spring on the same object replaces the first while it is still moving.
        // The callback also checks that SpringPanel.current is set while it runs.
        SpringPanel.Begin(
            view.Obj,
            view.Transform.LocalPosition + new Vec3(0, 300, 0),
            35,
            () => heard.Add(SpringPanel.current == null ? "lost" : "second")
        );
        Steps(120);
        Assert.Equal(["second"], heard);
        AssertFilled();
        // The clip region has to move against the view by the same amount, so that the window
        // stays in place on the screen.
        Assert.Equal(view.panel!.clipOffset.Y, -view.Transform.LocalPosition.Y, 0.01f);
    }

    [Fact]
    public void SnapToChild_lets_the_list_rest_with_one_child_in_the_middle()
    {
        List<string> chosen = [];
        SnapToChild snap = list.Obj.Add<SnapToChild>();
        snap.onCenter = child => chosen.Add(child.Name);
        // Lets the first snapping end, so that the names collected below come from the drag alone.
        // The 110 pixels are 137.5 units, not a whole number of rows, so the list has to move on
        // after the release.
        Steps(90);
        chosen.Clear();
        Drag(pixels: 110);
        Steps(20); // a pause before the release, so that the content doesn't move on
        Feed.Release();
        Steps(120);
        SceneObject middle = Assert.Single(chosen.Select(name => list.Transform.Find(name)!.Obj));
        Assert.Equal(0, middle.Transform.Position.Y, 0.2);

        // The first child can be in the middle too, although there is nothing above it.
        Feed.Wheel(9);
        Steps(240);
        // With row 0 in the middle the list is 200 units before its normal beginning, and it must
        // not spring back from there.
        Assert.Equal(0, shown[snap.centeredObject!]);
        Assert.Equal(0, snap.centeredObject!.Transform.Position.Y, 0.2);
    }

    [Fact]
    public void A_still_screen_lays_out_nothing_and_allocates_nothing()
    {
        Folders.Assets = ContentFolder();
        int fills = 0;
        for (int i = 0; i < list.Transform.Count; i++)
        {
            UILabel label = UiTree.Add(list.Transform[i]).Add<UILabel>();
            label.text = $"Row {i}";
            label.onPostFill = (_, _, _, _) => fills++;
        }
        Fling(20);
        Steps(600);
        // Proves that the counter works, as a zero below would otherwise mean nothing. The 600
        // steps before it let the fling run out.
        Assert.NotEqual(0, fills);

        fills = 0;
        long before = GC.GetAllocatedBytesForCurrentThread();
        Steps(100);
        Assert.Equal((0, 0), (fills, GC.GetAllocatedBytesForCurrentThread() - before));
    }

    /// <summary>Adds a scroll bar beside the list.</summary>
    private ScrollBar AddBar()
    {
        SceneObject bar = UiTree.Add(area.Transform.Parent!, "bar");
        bar.Transform.LocalPosition = new(400, 0, 0);
        bar.Add<UIWidget>().Resize(20, 400);
        bar.Add<BoxArea>();
        ScrollBar scrollBar = bar.Add<ScrollBar>();
        scrollBar.fillDirection = ProgressBar.FillDirection.TopToBottom;
        scrollBar.thumb = UiTree.Add(bar.Transform, "thumb").Add<UIWidget>();
        view.verticalBar = scrollBar;
        // Switching the view off and on makes it start again with the bar already assigned.
        view.Enabled = false;
        view.Enabled = true;
        Steps(2);
        return scrollBar;
    }

    /// <summary>Presses and moves the pointer by this many pixels in eight steps, without a release.</summary>
    private void Drag(float pixels)
    {
        Feed.Move(new(640, 360));
        Feed.Press();
        // The press gets a frame of its own, so that the moves after it count as a drag.
        Steps(1);
        for (int i = 1; i <= 8; i++)
        {
            Feed.Move(new(640, 360 + pixels * i / 8));
            Steps(1);
        }
    }

    private void Fling(float pixelsPerFrame)
    {
        // The release follows the last move without a pause, so the content keeps its speed. At 20
        // pixels per frame that is 25 units per frame.
        Drag(pixelsPerFrame * 8);
        Feed.Release();
        Steps(1);
    }

    /// <summary>The first five visible rows must be in their places, each with its own index and only once.</summary>
    private void AssertFilled()
    {
        float top = -view.Transform.LocalPosition.Y + 250;
        // Finds the first row whose lower edge is below the top of the window. After scrolling by
        // 200, top is -150 and (150 - 50) / 100 = 1; the added 0.01 makes this 2, because row 1
        // only touches the edge. After 250 it is row 2 as well, half cut off.
        int first = Math.Clamp((int)MathF.Ceiling((0 - top - 50) / 100f + 0.01f), 0, Count - 1);
        int last = Math.Min(Count - 1, first + 4);
        // ToDictionary throws when two row objects hold the same number, and this is how
        // duplicates are found.
        Dictionary<int, SceneObject> byIndex = shown.ToDictionary(pair => pair.Value, pair => pair.Key);
        for (int index = first; index <= last; index++)
        {
            Assert.True(
                byIndex.TryGetValue(index, out SceneObject? row),
                $"row {index} of {first}–{last} is missing: {string.Join(' ', byIndex.Keys.Order())}"
            );
            Assert.Equal(-100f * index, row.Transform.LocalPosition.Y);
        }
    }
}
