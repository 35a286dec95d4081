/*
 * Checks how widgets become draw calls: which quads share a call, in which order they are drawn,
 * and when a widget has to build its quad again. Tests change cards and panels, step the engine,
 * and then read the quad sheet of the main camera, which shows a change only after a step. Cards
 * are 100 units wide and high unless a test resizes them. The two materials are shared by the
 * tests, and quads are told apart in the results by the material's name.
 */
using Gantry;

namespace Trellis.Tests;

/// <summary>A widget that draws one quad. <see cref="Fills"/> counts the calls of <see cref="OnFill"/> of all cards.</summary>
internal sealed class Card : UIWidget
{
    public static int Fills { get; set; }

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        Fills++;
        foreach (Vec3 corner in localCorners)
        {
            vertices.Add(corner);
            uvs.Add(default);
            colors.Add(Tint);
        }
    }
}

public sealed class PanelTests : EngineTest
{
    private static readonly Material Wood = new(Shader.Find("Extend/UI")) { Name = "wood" };
    private static readonly Material Ink = new(Shader.Find("Extend/UI")) { Name = "ink" };

    private readonly Transform stage;

    public PanelTests()
    {
        stage = UiRoot.NewStage();
        // The counter is static and outlives a test, so it has to start from zero each time.
        Card.Fills = 0;
    }

    private static QuadSheet Sheet => UICamera.mainCamera!.Quads!;

    /// <summary>
    /// Lists the draw calls from back to front, each as the material's name and its number of
    /// quads, such as "wood50 ink50".
    /// </summary>
    private static string Runs => string.Join(' ', Sheet.Runs.Select(run => $"{run.Material.Name}{run.Count}"));

    [Fact]
    public void A_page_of_buttons_takes_two_calls_and_what_covers_others_stays_in_front()
    {
        for (int i = 0; i < 50; i++)
        {
            Card button = Add(Wood, -700 + i % 10 * 150, -300 + i / 10 * 150);
            Add(Ink, 0, 0, button.Transform);
        }
        // Cards of 100 units stand 150 apart, so no button overlaps another. All wood can
        // therefore be drawn before all ink, although the two alternate in the tree.
        Steps(1);
        Assert.Equal("wood50 ink50", Runs);

        // A badge that covers no label can join the first draw call. One that covers a label can't.
        Add(Wood, 700, 420);
        Add(Wood, -700, -300);
        Steps(1);
        Assert.Equal("wood51 ink50 wood1", Runs);
    }

    [Fact]
    public void Depths_of_widgets_count_only_within_their_panel()
    {
        SceneObject front = Engine.New("front", stage);
        front.Add<Panel>().depth = 1;
        Card low = Add(Wood, 0, 0, front.Transform);
        Card high = Add(Ink, 0, 0);
        // A depth of 100 ranks the card only among the widgets of the stage's own panel, so the
        // front panel still covers it. Once the other card moves to the stage, the two depths are
        // compared directly, 101 against 100.
        high.depth = 100;
        Steps(1);
        Assert.Equal("ink1 wood1", Runs);
        front.Get<Panel>()!.depth = -1;
        Steps(1);
        Assert.Equal("wood1 ink1", Runs);
        low.Transform.SetParent(stage, false);
        low.depth = 101;
        Steps(1);
        Assert.Equal("ink1 wood1", Runs);
    }

    [Fact]
    public void A_widget_with_onRender_gets_a_draw_call_between_its_neighbours()
    {
        List<string> told = [];
        Add(Wood, -300, 0);
        Card proxy = Add(new Material(Ink) { Name = "effect" }, 0, 0);
        proxy.onRender = material => told.Add($"{material.Name} {proxy.drawCall!.renderQueue}");
        Add(Wood, 300, 0);
        // The two wood cards don't overlap the effect or each other and could share a call, but
        // the card with onRender has to keep its place between them.
        Steps(1);
        Assert.Equal("wood1 effect1 wood1", Runs);
        Assert.Equal("effect 3001", Assert.Single(told));
    }

    [Fact]
    public void Only_a_new_size_or_colour_fills_a_widget_again()
    {
        Card card = Add(Wood, 0, 0);
        Steps(3);
        card.Transform.LocalPosition = new(5, 5, 0);
        card.Transform.LocalScale = new(2);
        card.alpha = 0.5f;
        card.depth = 3;
        Steps(2);
        // Position, scale, alpha and depth changed, yet the quad was filled just once, at the
        // start. The corner has moved to 5 - 50 * 2 = -95, and the alpha of 0.5 scales all four
        // colour bytes: 0.5 * 255 = 127.5, cut to 0x7f.
        Assert.Equal(1, Card.Fills);
        Assert.Equal(0x7f7f7f7fu, Sheet.Corners[0].Color);
        Assert.Equal(new Vec3(-95, -95, 0), Sheet.Corners[0].Position);
        card.width = 10;
        card.color = new(1, 0, 0);
        Steps(2);
        // Size and colour changed before the same step, so they cost one fill together.
        Assert.Equal(2, Card.Fills);
        Assert.Equal(0xff0000ff, Sheet.Corners[0].Color);
    }

    [Fact]
    public void Alphas_multiply_down_the_tree_and_hidden_objects_are_not_drawn()
    {
        stage.Obj.Get<Panel>()!.alpha = 0.5f;
        SceneObject middle = Engine.New("middle", stage);
        middle.Add<Panel>().alpha = 0.5f;
        Card card = Add(Wood, 0, 0, middle.Transform);
        Card below = Add(Wood, 0, 0, card.Transform);
        card.alpha = 0.5f;
        // Two panels and the card's parent each give 0.5, so 0.125 remains, and it can be read
        // before a step. In the sheet that is 0.125 * 255 = 31.9, cut to 0x1f. Corner 4 is the
        // first one of the second quad.
        Assert.Equal(0.125f, below.shownAlpha);
        Steps(1);
        Assert.Equal(0x1f1f1f1fu, Sheet.Corners[4].Color);
        middle.SetActive(false);
        Steps(1);
        Assert.Empty(Sheet.Runs);
        middle.SetActive(true);
        middle.Get<Panel>()!.Enabled = false;
        Steps(1);
        Assert.Empty(Sheet.Runs);
    }

    [Fact]
    public void An_error_in_one_widget_does_not_affect_the_others()
    {
        Add(Wood, 0, 0).onPostFill = (_, _, _, _) => throw new InvalidOperationException("torn");
        Add(Ink, 200, 0);
        Steps(3);
        // The handler throws after the quad has been filled, so the card is still drawn. Three
        // steps ran, but the complaint may appear only once.
        Assert.Equal("wood1 ink1", Runs);
        Assert.Single(Complaints, "interface/card, Card.OnFill: InvalidOperationException: torn");
    }

    [Fact]
    public void Clipped_widgets_get_the_clip_region_of_their_list_and_those_outside_are_not_drawn()
    {
        SceneObject list = Engine.New("list", stage);
        list.Transform.LocalPosition = new(100, 50, 0);
        Panel panel = list.Add<Panel>();
        (panel.clips, panel.clipRegion, panel.clipSoftness) = (true, new(10, 0, 200, 400), new(0, 20));
        SceneObject inner = Engine.New("inner", list.Transform);
        inner.Add<Panel>();
        Add(Wood, 0, 0, inner.Transform);
        Add(Wood, 0, 300, inner.Transform);
        Steps(1);
        // The inner panel doesn't clip by itself and takes over the region of the list. That
        // region reaches 200 units up and down from its centre, so the card at 300, which begins
        // at 250, is left out.
        QuadRun run = Assert.Single(Sheet.Runs);
        Assert.Equal(1, run.Count);
        // The centre is at 100 + 10 = 110 and 50, stored negated, followed by one over half the
        // width and half the height. ClipArgs holds half the size divided by the softness, 200 /
        // 20 = 10, and 1000 where the softness is 0.
        Assert.Equal(new Vec4(-110, -50, 1 / 100f, 1 / 200f), run.ClipRange);
        Assert.Equal(new Vec2(1000, 10), run.ClipArgs);
    }

    private Card Add(Material material, float x, float y, Transform? parent = null)
    {
        Card card = Engine.New("card", parent ?? stage).Add<Card>();
        card.Transform.LocalPosition = new(x, y, 0);
        card.material = material;
        return card;
    }
}
