using Gantry;

namespace Trellis.Tests;

public sealed class AnchorTests : EngineTest
{
    private readonly Transform stage;

    public AnchorTests() => stage = UiRoot.NewStage();

    [Fact]
    public void Edges_follow_the_screen()
    {
        UIWidget bar = Widget("bar", stage);
        (bar.leftAnchor, bar.rightAnchor, bar.topAnchor) = (new(), new() { relative = 1, absolute = -10 }, new() { relative = 1 });
        Steps(1);
        Assert.Equal((1590, 100), (bar.width, bar.height));
        Assert.Equal(new Vec3(-5, 400, 0), bar.Transform.LocalPosition);

        Feed.Resize(1800, 900);
        Steps(1);
        Assert.Equal(1790, bar.width);
    }

    [Fact]
    public void Anchors_hold_after_a_change_of_parent_and_after_a_movement()
    {
        UIWidget frame = Widget("frame", stage);
        UIWidget corner = Widget("corner", frame.Transform);
        (corner.rightAnchor, corner.topAnchor) = (new() { target = frame.Obj, relative = 1 }, new() { target = frame.Obj, relative = 1 });
        frame.Resize(400, 300);
        UiRect.AnchorAll(frame.Transform);
        Assert.Equal(new Vec3(150, 100, 0), corner.Transform.LocalPosition);

        // After a change of parent, `corner` still follows its target.
        SceneObject other = UiTree.Add(stage, "other");
        other.Transform.LocalPosition = new(-100, 0, 0);
        corner.Transform.SetParent(other.Transform, keepPlace: false);
        Steps(1);
        Assert.Equal(new Vec3(150, 100, 0), corner.Transform.Position);

        PositionTween.Begin(corner.Obj, 0.1f, corner.Transform.LocalPosition + new Vec3(0, 50, 0));
        Steps(10);
        corner.UpdateAnchors();
        Assert.Equal(150, corner.Transform.Position.Y, 0.01f);

        Engine.DestroyNow(frame.Obj);
        corner.UpdateAnchors();
        Assert.Equal((100, 150f), (corner.width, corner.Transform.Position.X));
    }

    [Fact]
    public void A_widget_below_a_parent_of_scale_0_gets_its_size_when_the_parent_grows()
    {
        UIWidget plate = Widget("plate", stage);
        UIWidget text = Widget("text", plate.Transform);
        plate.Resize(400, 80);
        (text.leftAnchor, text.rightAnchor) = (
            new() { target = plate.Obj, absolute = 20 },
            new()
            {
                target = plate.Obj,
                relative = 1,
                absolute = -20,
            }
        );
        plate.Obj.SetActive(false);
        plate.Transform.LocalScale = default;
        plate.Obj.SetActive(true);
        Steps(1);
        plate.Transform.LocalScale = Vec3.One;
        Steps(1);
        Assert.Equal(360, text.width);
    }

    [Fact]
    public void Only_panels_and_widgets_that_ask_for_it_stay_in_the_safe_area()
    {
        Display.CutOut = new(128, 72, 0, 0);
        UIWidget free = Widget("free", stage);
        UIWidget safe = Widget("safe", stage);
        (safe.mApplySafeArea_, safe.mBottomSafeAreaOffset) = (true, 36);
        Panel panel = UiTree.Add(stage, "panel").Add<Panel>();
        panel.clips = true;
        foreach (UiRect rect in (UiRect[])[free, safe, panel])
        {
            (rect.leftAnchor, rect.bottomAnchor, rect.rightAnchor, rect.topAnchor) = (
                new(),
                new(),
                new() { relative = 1 },
                new() { relative = 1 }
            );
            rect.UpdateAnchors();
        }
        Assert.Equal((-800f, -450f), Corner(free));
        Assert.Equal((-640f, -315f), Corner(safe));
        Assert.Equal((-640f, -360f), Corner(panel));

        static (float, float) Corner(UiRect rect) => (rect.worldCorners[0].X, rect.worldCorners[0].Y);
    }

    private static UIWidget Widget(string name, Transform parent) => UiTree.Add(parent, name).Add<UIWidget>();
}
