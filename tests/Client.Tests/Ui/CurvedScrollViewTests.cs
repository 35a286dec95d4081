/*
 * Checks lists whose slots lie on a curve or in flat lines, using demo lists on the test screen. A
 * test moves or scrolls a list, lets frames pass where the movement needs time, and compares
 * positions of slots. Both helpers skip inactive slots, so a test sees just the entries that are
 * on show.
 */
using Gantry;
using Trellis;

namespace RuneClash.Tests;

public sealed class CurvedScrollViewTests : ScreenTest
{
    private static int[] Shown(GUICurvedScrollView list) =>
        [.. list.GetAllSlot().Where(slot => slot.Obj.Active).Select(slot => slot.Index).Order()];

    /// <summary>
    /// Fails if the index is not on show or if two active slots carry it.
    /// </summary>
    private static GUIScrollViewChildBase Slot(GUICurvedScrollView list, int index) =>
        list.GetAllSlot().Single(slot => slot.Obj.Active && slot.Index == index);

    [Fact]
    public void The_card_in_the_middle_stands_upright_and_the_others_rise_beside_it()
    {
        GUICurvedScrollView list = FanDemo.NewList(new(), isCurved: true, x: 800, y: 300, width: 1480, height: 500);
        list.MoveToIndex(20, true);
        Steps(2);
        Vec3 middle = Slot(list, 20).Transform.Position;
        Vec3 left = Slot(list, 18).Transform.Position;
        Vec3 right = Slot(list, 22).Transform.Position;
        // the list is at (0, 150), not in the middle of the screen
        Assert.Equal((0, 150), (middle.X, middle.Y));
        Assert.True(left.Y > middle.Y);
        Assert.Equal(left.Y, right.Y, 0.01f);
        Assert.Equal(-left.X, right.X, 0.01f);
        Assert.InRange(Shown(list).Length, 7, 20);

        // Without the second argument the list travels to its target, so the test gives it 120
        // frames.
        list.MoveToIndex(39);
        Steps(120);
        Assert.Equal(0, Slot(list, 39).Transform.Position.X, 0.5f);
        // The list stands at entry 39 when it is filled again with three, so it must return to the
        // start.
        list.BeginScrollView(3, static (_, _) => { });
        Assert.Equal([0, 1, 2], Shown(list));
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_wheel_leaves_no_card_between_two_places()
    {
        GUICurvedScrollView list = FanDemo.NewList(new(), isCurved: true, x: 800, y: 300, width: 1480, height: 500);
        // A fraction of a step would leave the list between two cards. After 90 frames, one must
        // be within a unit of the middle.
        list.m_ScrollView!.Scroll(-1.7f);
        Steps(90);
        Assert.Contains(list.GetAllSlot(), slot => slot.Obj.Active && System.MathF.Abs(slot.Transform.Position.X) < 1);
    }

    [Fact]
    public void Flat_lists_fill_lines_from_edge_to_edge_and_end_with_the_last_one()
    {
        GUICurvedScrollView list = FanDemo.NewList(new(), isCurved: false, x: 800, y: 450, width: 1480, height: 780);
        Vec3 first = Slot(list, 0).Transform.Position;
        Vec3 second = Slot(list, 1).Transform.Position;
        // Entry 8 has to start a later line, so the number of entries in a line must divide 8.
        Vec3 below = Slot(list, 8).Transform.Position;
        Assert.True(second.X > first.X && second.Y == first.Y && below.X == first.X && below.Y < first.Y);
        list.MoveToIndex(39, true);
        Assert.Equal(39, Shown(list)[^1]);
        // The list is 780 high around y = 0, so its lower edge is at -390. The last slot's centre
        // lies half a slot above it.
        Assert.Equal(-390 + list.SlotHeight / 2f, Slot(list, 39).Transform.Position.Y, 1f);
    }
}
