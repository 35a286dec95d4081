/*
 * Checks where grids and tables put their children and how the extent of a tree of widgets is
 * measured. xUnit makes a new instance for each test case, so each one starts with a fresh parent,
 * to which the test adds a layout and children. No test here steps the engine: Reposition and
 * UiBounds.Of have to deliver their results within the call.
 */
using Gantry;

namespace Trellis.Tests;

public sealed class LayoutTests : EngineTest
{
    private readonly SceneObject parent;

    public LayoutTests() => parent = Engine.New("parent");

    /// <summary>
    /// Of seven children one is inactive and one destroyed, so five take cells without gaps. A
    /// limit of 0 gives a single line. The pivot shifts the whole block: five cells in one line
    /// span 4 * 10 = 40 units, so Center starts at -20.
    /// </summary>
    [Theory]
    [InlineData(Grid.Arrangement.Horizontal, 3, UIWidget.Pivot.TopLeft, "0,0 10,0 20,0 0,-20 10,-20")]
    [InlineData(Grid.Arrangement.Vertical, 3, UIWidget.Pivot.TopLeft, "0,0 0,-20 0,-40 10,0 10,-20")]
    [InlineData(Grid.Arrangement.Horizontal, 0, UIWidget.Pivot.Center, "-20,0 -10,0 0,0 10,0 20,0")]
    [InlineData(Grid.Arrangement.Horizontal, 2, UIWidget.Pivot.BottomRight, "-10,40 0,40 -10,20 0,20 -10,0")]
    public void A_grid_places_its_active_children_in_cells(Grid.Arrangement arrangement, int perLine, UIWidget.Pivot pivot, string expected)
    {
        Grid grid = parent.Add<Grid>();
        (grid.cellWidth, grid.cellHeight, grid.arrangement, grid.maxPerLine, grid.pivot) = (10, 20, arrangement, perLine, pivot);
        for (int i = 0; i < 7; i++)
            Engine.New($"{i}", parent.Transform);
        parent.Transform[1].Obj.SetActive(false);
        Engine.Destroy(parent.Transform[3].Obj);
        int told = 0;
        grid.onLaidOut.Add(() => told++);

        grid.Reposition();

        Assert.Equal(expected, string.Join(' ', grid.GetChildList().Select(child => $"{child.LocalPosition.X},{child.LocalPosition.Y}")));
        Assert.Equal(1, told);
    }

    /// <summary>
    /// A cell is the widget plus the padding on both sides, 5 + 100 + 5 = 110 units, and positions
    /// are those of widget centres: 55, 165, 275. Pivot Top shifts the 330 units by half: 55 - 165
    /// = -110.
    /// </summary>
    [Theory]
    [InlineData(0, UIWidget.Pivot.TopLeft, UIWidget.Pivot.TopLeft, "55,-20 165,-20 275,-20")]
    [InlineData(2, UIWidget.Pivot.TopLeft, UIWidget.Pivot.TopLeft, "55,-20 165,-20 55,-60")]
    [InlineData(0, UIWidget.Pivot.Top, UIWidget.Pivot.TopLeft, "-110,-20 0,-20 110,-20")]
    public void Table_cells_have_the_size_of_their_content(int columns, UIWidget.Pivot pivot, UIWidget.Pivot align, string expected)
    {
        Table table = parent.Add<Table>();
        (table.columns, table.pivot, table.alignInCell, table.padding) = (columns, pivot, align, new(5, 0));
        for (int i = 0; i < 3; i++)
            Widget(100, 40);

        table.Reposition();

        Assert.Equal(expected, string.Join(' ', table.GetChildList().Select(child => $"{child.LocalPosition.X},{child.LocalPosition.Y}")));
    }

    [Fact]
    public void Small_children_of_a_table_are_aligned_in_their_cells()
    {
        Table table = parent.Add<Table>();
        (table.columns, table.alignInCell) = (1, UIWidget.Pivot.Right);
        Widget(100, 40);
        UIWidget small = Widget(20, 10);
        table.Reposition();
        // The column is 100 wide, so the centre is at 100 - 10 = 90. The second row runs from -40
        // to -50.
        Assert.Equal(new Vec3(90, -45, 0), small.Transform.LocalPosition);
    }

    [Fact]
    public void The_size_of_a_hidden_window_counts_only_children_that_are_not_hidden_themselves()
    {
        UIWidget wide = Widget(200, 10);
        UIWidget tall = Widget(10, 200);
        tall.Obj.SetActive(false);
        Widget(1000, 1000).mExceptBound = true;
        parent.Transform.LocalPosition = new(50, 0, 0);
        parent.SetActive(false);

        Assert.Equal(new Vec3(200, 10, 0), UiBounds.Of(parent.Transform, parent.Transform).Size);
        Assert.Equal(new Vec3(200, 200, 0), UiBounds.Of(parent.Transform, parent.Transform, true).Size);
        // Without a second argument the parent's offset counts: 50 - 200 / 2 = -50.
        Assert.Equal(-50, UiBounds.Of(wide.Transform).Min.X);
        Assert.True(UiBounds.Of(Engine.New("empty").Transform).IsEmpty);
    }

    private UIWidget Widget(int width, int height)
    {
        UIWidget widget = Engine.New("widget", parent.Transform).Add<UIWidget>();
        (widget.width, widget.height) = (width, height);
        return widget;
    }
}
