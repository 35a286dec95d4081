/*
 * Tests a scroll view whose rows differ in height, as in a chat. Open builds the view in a panel
 * 400 wide and 600 high, registers a row as slot type and passes on Fill as the callback that
 * supplies rows. Fill also notes the index in filled, which Open empties at its end, so a test
 * finds there what was filled after the start. The tests then scroll, drag, add or remove rows and
 * compare places in the list's own units, where y falls downwards.
 */
using Gantry;
using Trellis;

namespace RuneClash.Tests;

public sealed class MultipleScrollViewTests : ScreenTest
{
    /// <summary>Heights of the rows. They repeat after three rows.</summary>
    private static readonly int[] Heights = [40, 60, 30];

    private readonly List<int> filled = [];

    /// <summary>
    /// The slot type must be registered before BeginScrollView, because the callback takes its rows
    /// from there. Two steps let the list settle before filled is emptied.
    /// </summary>
    private GUIMultipleScrollView Open(int count, GUIScrollViewScrollType type = GUIScrollViewScrollType.Top)
    {
        SceneObject obj = UiTree.Add(UiRoot.NewStage(), "chat");
        Panel panel = obj.Add<Panel>();
        (panel.clips, panel.clipRegion) = (true, new(0, 0, 400, 600));
        GUIMultipleScrollView chat = obj.Add<GUIMultipleScrollView>();
        chat.Obj_NewDataNotice = UiTree.Add(obj.Transform.Parent!, "notice");
        chat.Initialize();
        SceneObject row = Engine.New("row");
        UIWidget size = UiTree.Add(row.Transform, "size").Add<UIWidget>();
        size.pivot = UIWidget.Pivot.Top;
        row.Add<GUIScrollViewChildBase>();
        chat.RegistSlot<GUIScrollViewChildBase>(row);
        chat.BeginScrollView(count, (index, atOnce, checks) => Fill(chat, index, checks), true, type);
        Steps(2);
        filled.Clear();
        return chat;
    }

    private void Fill(GUIMultipleScrollView chat, int index, bool checks = true)
    {
        GUIScrollViewChildBase row = chat.AllocSlot<GUIScrollViewChildBase>()!;
        // The height goes in before AddSlot, since the places of the rows follow from it. Index 4,
        // for example, gets Heights[1], which is 60.
        row.Transform.Find("size")!.Obj.Get<UIWidget>()!.height = Heights[index % 3];
        chat.AddSlot<GUIScrollViewChildBase>(row.Obj, index, true, checks);
        filled.Add(index);
    }

    private static float[] Tops(GUIMultipleScrollView chat) =>
        [.. chat.GetAllSlotsByType<GUIScrollViewChildBase>().Select(row => row.Transform.LocalPosition.Y)];

    [Fact]
    public void Rows_stand_below_each_other_by_their_height()
    {
        GUIMultipleScrollView chat = Open(3);
        // A gap of 10 follows a row: 0 - 40 - 10 = -50, then -50 - 60 - 10 = -120. The last row
        // ends at 120 + 30 + 10 = 160, with its gap.
        Assert.Equal([0, -50, -120], Tops(chat));
        Assert.Equal(160, chat.GetYPositionByIndex(2));
        // 300 is half the height of the view, so the first row begins at the upper edge.
        Assert.Equal(300, chat.Transform.LocalPosition.Y);
        chat.RemoveAt(1);
        Assert.Equal([0, -50], Tops(chat));
    }

    [Fact]
    public void A_long_list_keeps_only_the_rows_near_the_view()
    {
        GUIMultipleScrollView chat = Open(1000);
        Assert.Equal(chat.GetBottomYPos(), chat.Transform.LocalPosition.Y);
        int there = chat.GetAllSlotsByType<GUIScrollViewChildBase>().Count;
        // Three rows take 130 + 3 * 10 = 160 units, so about 11 fit into 600. The range leaves
        // room for spare rows.
        Assert.InRange(there, 10, 40);

        chat.MoveToTop();
        Assert.Contains(0, filled);
        Assert.Equal(0, Tops(chat)[0]);
        Assert.InRange(chat.GetComponentsMade(), there, 60);

        // the list must not scroll beyond its last or first row
        chat.MoveToIndex(999);
        Assert.Equal(chat.GetBottomYPos(), chat.Transform.LocalPosition.Y);
        chat.MoveToIndex(0);
        Assert.Equal(chat.GetTopYPos(), chat.Transform.LocalPosition.Y);
    }

    [Fact]
    public void Dragging_a_row_scrolls_the_list()
    {
        GUIMultipleScrollView chat = Open(60);
        float place = chat.Transform.LocalPosition.Y;
        SceneObject row = chat.GetAllSlotsByType<GUIScrollViewChildBase>()[^3].Obj;
        Vec3 home = row.Transform.LocalPosition;
        Finger.Press(row);
        Steps(1);
        for (int i = 1; i <= 10; i++)
        {
            // The finger aims 20 below the row's present place, so ten moves shift the list by
            // about 200 towards earlier rows.
            Feed.Move(Finger.PlaceOf(row) - new Vec2(0, 20));
            Steps(1);
        }
        Assert.InRange(chat.Transform.LocalPosition.Y, place - 300, place - 100);
        Assert.Equal(home, row.Transform.LocalPosition);
        Feed.Release();
        Steps(2);
    }

    [Fact]
    public void New_rows_are_followed_unless_the_reader_has_gone_back()
    {
        GUIMultipleScrollView chat = Open(60);
        Fill(chat, 60);
        Assert.Equal(chat.GetBottomYPos(), chat.Transform.LocalPosition.Y);
        Assert.False(chat.Obj_NewDataNotice!.OwnActive);

        // Goes back by one height of the view. This alone brings up the notice, before a new row
        // arrives.
        chat.m_ScrollView!.MoveRelative(new(0, -600, 0));
        float place = chat.Transform.LocalPosition.Y;
        Steps(1);
        Assert.True(chat.Obj_NewDataNotice.OwnActive);
        Fill(chat, 61);
        Steps(1);
        Assert.Equal(place, chat.Transform.LocalPosition.Y);
        Assert.True(chat.Obj_NewDataNotice.OwnActive);

        chat.MoveToBottom();
        Assert.False(chat.Obj_NewDataNotice.OwnActive);
    }

    /// <summary>The team's chat makes room for a button above the list.</summary>
    [Fact]
    public void A_new_row_ends_at_the_lower_edge_of_a_view_that_begins_further_down()
    {
        GUIMultipleScrollView chat = Open(60);
        chat.Panel!.clipRegion = new(0, -38, 400, 524);
        Fill(chat, 60);
        // The region's centre is at -38, so its lower edge is at -38 - 262 = -300. Adding
        // clipOffset turns this edge into the list's units.
        Assert.Equal(-chat.GetYPositionByIndex(60), chat.Panel.clipOffset.Y - 38 - 524 / 2);
    }
}

internal static class RowCount
{
    /// <summary>Number of objects that were created for rows so far.</summary>
    public static int GetComponentsMade(this GUIMultipleScrollView chat) => chat.Obj.All<GUIScrollViewChildBase>(true).Count;
}
