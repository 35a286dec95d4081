/*
 * Tests a scroll list that has rows for the entries near the view and refills them as it moves.
 * Open builds a list with cells of 100 by 100 and a callback that notes filled indexes in filled,
 * while ends collects what the list reports about having reached its end. Most tests check fixed
 * cases with worked places, and one drives lists at random to look for visible entries without a
 * row. Shown gives the entries that have a row at the moment, in the order of mList.
 */
using CsCheck;
using Gantry;
using Trellis;

namespace RuneClash.Tests;

public sealed class ReuseScrollViewTests : ScreenTest
{
    private readonly List<int> filled = [];
    private readonly List<bool> ends = [];

    /// <summary>
    /// A horizontal list changes movement, arrangement and pivot together, and all of this is set
    /// before Init lays out the rows. Calls of the callback during the start are dropped from
    /// filled, but ends keeps its reports.
    /// </summary>
    private UIReuseScrollView Open(int count, int lines = 1, float height = 350, bool isHorizontal = false)
    {
        SceneObject obj = UiTree.Add(UiRoot.NewStage(), "list");
        Panel panel = obj.Add<Panel>();
        (panel.clips, panel.clipRegion) = (true, new(0, 0, 400, height));
        UIReuseScrollView list = obj.Add<UIReuseScrollView>();
        (list.CellWidth, list.CellHeight, list.LineCount, list.contentPivot) = (100, 100, lines, UIWidget.Pivot.Top);
        if (isHorizontal)
            (list.movement, list.Arrangement, list.contentPivot) = (
                ScrollMovement.Horizontal,
                UIReuseScrollView.EArrangement.Horizontal,
                UIWidget.Pivot.Left
            );
        list.TemplatePrefab = Engine.New("row");
        list.TemplatePrefab.Add<UIWidget>();
        list.TemplatePrefab.Add<cUIScrollListBase>();
        list.Init(
            count,
            (item, index) =>
            {
                // The row must already carry its new index when the callback runs.
                Assert.Equal(index, item.Index);
                filled.Add(index);
            },
            ends.Add
        );
        Steps(2);
        filled.Clear();
        return list;
    }

    /// <summary>Moves and resizes lists at random. There must always be a row for each visible entry.</summary>
    [Fact]
    public void There_is_a_row_for_each_visible_entry_of_a_list() =>
        Gen.Int[0, int.MaxValue]
            .Sample(
                seed =>
                {
                    // All choices come from this seed, so a failing seed repeats the same moves.
                    System.Random random = new(seed);
                    bool isHorizontal = random.Next(2) == 0;
                    UIReuseScrollView list = Open(random.Next(1, 60), random.Next(1, 4), random.Next(100, 900), isHorizontal);
                    for (int i = 0; i < 12; i++)
                    {
                        float far = random.Next(-2500, 2500);
                        string done = random.Next(6) switch
                        {
                            0 => Do("drag", () => list.MoveRelative(isHorizontal ? new(far, 0, 0) : new(0, far, 0))),
                            1 => Do("reset", list.ResetPosition),
                            2 => Do("jump", () => list.MoveByIndex(random.Next(list.ItemCount), true)),
                            3 => Do("glide", () => list.MoveToIndex(random.Next(list.ItemCount), random.Next(2) == 0)),
                            4 => Do("end", list.MoveToLastIndex),
                            _ => Do(
                                "resize",
                                () =>
                                    list.panel!.clipRegion = isHorizontal
                                        ? new(0, 0, random.Next(100, 900), 400)
                                        : new(0, 0, 400, random.Next(100, 900))
                            ),
                        };
                        // One to eight steps may pass before a glide has ended, so rows are also
                        // checked in the middle of a movement.
                        Steps(random.Next(1, 9));
                        // A drag of up to 2500 units can leave the list far outside its range. It
                        // is brought back first, and the next step lets the rows follow.
                        list.RestrictToView(true);
                        Steps(1);
                        Vec4 view = list.panel!.clipRegion;
                        // An entry counts as visible if its centre is closer than this to the centre of the view. Then more than 1 of its
                        // 100 units is visible.
                        float seen = ((isHorizontal ? view.Z : view.W) + 100) / 2 - 1;
                        // With a view of 350, seen is (350 + 100) / 2 - 1 = 224. An entry at 224
                        // would reach from 174 to 274, just 1 unit inside the edge at 175. Surplus
                        // rows are allowed, as this looks for missing ones alone.
                        int[] missing =
                        [
                            .. Enumerable
                                .Range(0, list.ItemCount)
                                .Where(index =>
                                    MathF.Abs(isHorizontal ? list.GetObjectOffset(index).X : list.GetObjectOffset(index).Y) < seen
                                )
                                .Except(Shown(list)),
                        ];
                        Assert.True(missing.Length == 0, $"after {done}: no row for {string.Join(' ', missing)}");
                    }
                    // The next seed opens its own list on the stage, so this one has to go first.
                    Engine.DestroyNow(list.Obj);

                    // Runs the deed at once and returns its name, so the switch both acts and
                    // supplies the text for the failure message.
                    static string Do(string name, Action deed)
                    {
                        deed();
                        return name;
                    }
                },
                iter: 300,
                threads: 1
            );

    private static int[] Shown(UIReuseScrollView list) => [.. list.mList.Select(item => item.Index)];

    [Fact]
    public void A_short_list_makes_a_row_for_each_entry_and_never_moves()
    {
        UIReuseScrollView list = Open(3);
        Assert.Equal([0, 1, 2], Shown(list));
        // Three entries take 300 of the 350 units, so there is nothing to scroll.
        list.RefreshShouldMove();
        Assert.False(list.shouldMoveNow);
    }

    [Fact]
    public void Rows_that_leave_the_view_come_back_with_the_next_entries()
    {
        UIReuseScrollView list = Open(40, 2);
        // A view of 350 can touch five lines at once, as in 25 + 3 * 100 + 25. Five lines of two
        // entries make ten rows.
        Assert.Equal(Enumerable.Range(0, 10), Shown(list));

        list.MoveRelative(new(0, 250, 0));
        Assert.Equal(Enumerable.Range(4, 10), Shown(list));
        // only the changed rows are filled, beginning with the last one
        Assert.Equal([13, 12, 11, 10], filled);
        Vec3 place = list.GetItem(10)!.Target!.Transform.LocalPosition;
        Assert.Equal(5 * -100, place.Y - 125, 0.01f);

        list.MoveRelative(new(0, -250, 0));
        Assert.Equal(Enumerable.Range(0, 10), Shown(list));
        Assert.False(ends[^1]);
    }

    [Fact]
    public void It_reaches_any_entry_and_both_ends()
    {
        UIReuseScrollView list = Open(1000);
        list.MoveByIndex(500, true);
        Assert.Contains(500, Shown(list));
        // Position 0 is the centre of the view, where an entry far from both ends can stand.
        Assert.Equal(0, list.GetItem(500)!.Target!.Transform.Position.Y, 0.01f);
        Assert.Equal(list.GetItem(501)!.Target!.Transform.Position, list.GetObjectOffset(501));

        list.MoveToIndex(999, true);
        Steps(60);
        // The last entry cannot reach the centre. It stops with its edge at the edge of the view,
        // so its centre is at -(175 - 50) = -125. The first one stops at 125 in the same way.
        Assert.Equal(-125, list.GetItem(999)!.Target!.Transform.Position.Y, 0.5f);
        Assert.True(ends[^1]);
        list.MoveToIndex(0, false);
        Steps(200);
        Assert.Equal(125, list.GetItem(0)!.Target!.Transform.Position.Y, 0.5f);
    }

    [Fact]
    public void The_scroll_bar_of_a_list_shows_its_new_length()
    {
        UIReuseScrollView list = Open(2);
        list.verticalBar = list.Obj.Add<ScrollBar>();
        // The bar was attached after Open had called Init, so the list is set up again. 20 entries
        // take 2000 units, of which 350 are visible.
        list.Init(20, static (_, _) => { }, null, GUIScrollViewScrollType.Stay);
        Assert.Equal(350 / 2000f, list.verticalBar.barSize, 0.01f);

        // A list can become higher with the window.
        list.panel!.clipRegion = new(0, 0, 400, 700);
        Steps(2);
        Assert.Equal(700 / 2000f, list.verticalBar.barSize, 0.01f);
    }

    [Fact]
    public void Entries_can_be_added_and_removed_one_by_one()
    {
        UIReuseScrollView list = Open(20);
        Assert.Equal(5, list.mList.Count);
        list.RemoveItem(list.GetItem(1));
        Assert.Equal((19, 5), (list.ItemCount, list.mList.Count));
        // The entries behind the removed one move up by one index, and five rows remain because 19
        // entries still overfill the view.
        Assert.Equal([0, 1, 2, 3, 4], Shown(list));

        list.RemoveAll();
        list.Init(1, (_, _) => { });
        // Removes the last entry there is. Adding to the empty list must start again at index 0.
        list.RemoveItem(list.Head);
        Assert.Empty(list.mList);
        Assert.Equal(0, list.AddItem((_, _) => { })!.Index);
        Assert.Equal(1, list.AddItem((_, _) => { })!.Index);
        Assert.Empty(Complaints);
    }
}
