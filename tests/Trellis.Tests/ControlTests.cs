using System.Collections.Generic;
using Gantry;
using Gantry.Tests;

namespace Trellis.Tests;

public sealed class ControlTests : EngineTest
{
    private readonly Transform stage;
    private readonly List<string> heard = [];

    public ControlTests() => stage = UiRoot.NewStage();

    [Fact]
    public void In_a_group_all_stand_right_before_anyone_is_told()
    {
        Toggle[] tabs = [Tab("a", 1), Tab("b", 1), Tab("c", 1), Tab("other", 2)];
        tabs[0].Set(true, false);
        tabs[3].Set(true, false);
        foreach (Toggle tab in tabs)
        {
            tab.onChange.Add(() => heard.Add($"{tab.Obj.Name} {tab.value}, a {tabs[0].value} b {tabs[1].value}"));
            tab.onChecked.Add(() => heard.Add($"{tab.Obj.Name} chosen"));
        }
        Finger.Tap(tabs[1].Obj);
        Steps(3);
        Assert.Equal(["a False, a False b True", "b True, a False b True", "b chosen"], heard);

        // The chosen one stays, another group is another matter.
        heard.Clear();
        Finger.Tap(tabs[1].Obj);
        Steps(3);
        Assert.Empty(heard);
        Assert.True(tabs[3].value);
    }

    [Fact]
    public void Set_tells_always_or_never()
    {
        Toggle toggle = Tab("switch", 0);
        toggle.onChange.Add(() => heard.Add("change"));
        toggle.value = false;
        toggle.Set(true, false);
        Assert.Empty(heard);
        toggle.Set(true, true);
        toggle.value = false;
        Assert.Equal(["change", "change"], heard);

        toggle.isEnabled = false;
        Finger.Tap(toggle.Obj);
        Steps(3);
        Assert.False(toggle.value);
    }

    [Fact]
    public void The_groups_of_two_windows_do_not_meet()
    {
        Toggle below = Tab("below", 1);
        below.Set(true, false);
        SceneObject window = UiTree.Add(stage, "window");
        window.Add<Panel>();
        Toggle above = Tab("above", 1, window.Transform);
        above.value = true;
        Assert.True(below.value);
    }

    [Fact]
    public void A_slider_follows_the_finger_in_its_steps()
    {
        Slider slider = Bar<Slider>(300);
        slider.steps = 11;
        slider.onChange.Add(() => heard.Add($"{slider.value:0.0}"));
        slider.onDragDone.Add(() => heard.Add("done"));
        Finger.Press(slider.Obj);
        Steps(1);
        Vec2 middle = Finger.PlaceOf(slider.Obj);
        foreach (float x in (float[])[20, 25, 500])
        {
            Feed.Move(middle + new Vec2(x, 0));
            Steps(1);
        }
        Feed.Release();
        Steps(1);
        Assert.Equal(["0.5", "0.6", "1.0", "done"], heard);
        Assert.Equal(150, slider.thumb!.Transform.LocalPosition.X, 0.01f);
    }

    [Theory]
    [InlineData(float.NaN, 0)]
    [InlineData(-3, 0)]
    [InlineData(1.2f, 1)]
    public void Bars_take_any_number(float given, float shown)
    {
        ProgressBar bar = Bar<ProgressBar>(100);
        bar.value = given;
        Assert.Equal(shown, bar.value);
    }

    private Toggle Tab(string name, int group, Transform? parent = null)
    {
        SceneObject obj = UiTree.Add(parent ?? stage, name);
        obj.Transform.LocalPosition = new(stage.Count * 100 - 400, 0, 0);
        obj.Add<BoxArea>().size = new(80, 60);
        Toggle toggle = obj.Add<Toggle>();
        toggle.group = group;
        return toggle;
    }

    private T Bar<T>(int length) where T : ProgressBar, new()
    {
        SceneObject obj = UiTree.Add(stage, "bar");
        obj.Add<UIWidget>().Resize(length, 30);
        obj.Add<BoxArea>();
        T bar = obj.Add<T>();
        if (bar is Slider slider)
            slider.thumb = UiTree.Add(obj.Transform, "thumb").Add<UIWidget>();
        return bar;
    }
}
