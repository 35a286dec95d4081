using System.IO;
using Gantry;

namespace Trellis.Tests;

public sealed class ControlTests : EngineTest
{
    private readonly Transform stage;
    private readonly List<string> heard = [];

    public ControlTests() => stage = UiRoot.NewStage();

    [Fact]
    public void All_toggles_of_a_group_have_changed_before_any_handler_runs()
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

        // A click on the chosen toggle does nothing, and the other group has not changed.
        heard.Clear();
        Finger.Tap(tabs[1].Obj);
        Steps(3);
        Assert.Empty(heard);
        Assert.True(tabs[3].value);
    }

    [Fact]
    public void Toggle_Set_runs_the_handlers_always_or_never()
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

    [Theory]
    [InlineData("Toggle", "true")]
    [InlineData("ProgressBar", "0.5")]
    [InlineData("InputField", "\"name\", \"characterLimit\": 3")]
    [InlineData("FoldOut", "1, \"choices\": [\"a\", \"b\"]")]
    public void Values_from_a_layout_run_no_change_handlers(string name, string value)
    {
        File.WriteAllText(
            Path.Combine(Folders.Assets, "control.json"),
            $$"""{ "name": "control", "PositionTween": { "enabled": false }, "{{name}}": { "onChange": "PlayForward", "value": {{value}} } }"""
        );
        SceneObject template = Assets.Load<Blueprint>("control")!.Root;
        SceneObject made = UiTree.Add(stage, template);
        Assert.Equal((1, "nam"), (made.Get<FoldOut>()?.value ?? 1, made.Get<InputField>()?.value ?? "nam"));
        // The handler `PlayForward` would have enabled the tween.
        Assert.Equal((false, false), (template.Get<PositionTween>()!.Enabled, made.Get<PositionTween>()!.Enabled));
        Assert.Empty(Complaints);
    }

    [Fact]
    public void Toggle_groups_work_in_hidden_windows_too()
    {
        SceneObject window = UiTree.Add(stage, "window");
        window.SetActive(false);
        Toggle first = Tab("first", 1, window.Transform);
        Toggle second = Tab("second", 1, window.Transform);
        first.Set(true, false);
        second.Set(true, false);
        Assert.False(first.value);
    }

    [Fact]
    public void Toggle_groups_of_two_windows_are_independent()
    {
        Toggle below = Tab("below", 1);
        below.Set(true, false);
        SceneObject window = UiTree.Add(stage, "window");
        window.Add<Panel>();
        Toggle above = Tab("above", 1, window.Transform);
        above.value = true;
        Assert.True(below.value);
    }

    [Theory]
    [InlineData("drags")]
    [InlineData("hides the tab")]
    [InlineData("drags until another program gets the focus")]
    public void A_tab_looks_normal_again_when_the_pointer_has_left_it(string how)
    {
        Toggle tab = Tab("tab", 1);
        tab.sprite = tab.Obj.Add<UISprite>();
        (tab.offSprite, tab.overSprite) = ("off", "over");
        Finger.Move(tab.Obj);
        Steps(1);
        Assert.Equal("over", tab.sprite.spriteName);
        if (how == "hides the tab")
            tab.Obj.SetActive(false);
        else
            Feed.Press();
        Steps(1);
        if (how == "drags until another program gets the focus")
        {
            Feed.Move(Pointer.Position + new Vec2(15, 0));
            Steps(1);
            Feed.Focus(false);
            Steps(1);
        }
        Feed.Move(Vec2.Zero);
        Steps(1);
        Feed.Release();
        Steps(2);
        tab.Obj.SetActive(true);
        Assert.Equal("off", tab.sprite.spriteName);
    }

    [Fact]
    public void A_slider_follows_the_finger_in_its_steps()
    {
        Slider slider = Bar<Slider>(300);
        slider.steps = 11;
        slider.onChange.Add(() => heard.Add(FormattableString.Invariant($"{slider.value:0.0}")));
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

        // Its window is closed while the player holds it. The next press moves it again.
        Feed.Press();
        Steps(1);
        slider.Obj.SetActive(false);
        Feed.Release();
        Steps(1);
        slider.Obj.SetActive(true);
        Finger.Press(slider.Obj);
        Steps(1);
        Assert.Equal(0.5f, slider.value);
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

    [Fact]
    public void A_drop_down_list_closes_with_a_choice_or_a_press_outside()
    {
        FoldOut fold = Fold("One", "Two", "Three");
        SceneObject beside = UiTree.Add(stage, "beside");
        beside.Transform.LocalPosition = new(-500, 0, 0);
        beside.Add<BoxArea>().size = new(80, 60);
        beside.Add<UIButton>().onClick.Add(() => heard.Add("beside"));
        fold.onChange.Add(() => heard.Add(fold.choices[fold.value]));

        Finger.Tap(fold.Obj);
        Steps(3);
        Assert.True(fold.isOpen);
        Assert.Equal((3 * 60 + 24, 3), (fold.list!.height, fold.rows!.Transform.Count));
        Finger.Tap(fold.rows.Transform[2].Obj);
        Steps(3);
        Assert.False(fold.isOpen);
        Assert.Equal("Three", fold.label!.text);

        // The press that closes the list has no other effect.
        Finger.Tap(fold.Obj);
        Steps(3);
        Finger.Tap(beside);
        Steps(20);
        Assert.False(fold.isOpen);
        Finger.Tap(beside);
        Steps(3);
        Assert.Equal(["Three", "beside"], heard);

        // A message can appear in front of the list.
        Finger.Tap(fold.Obj);
        Steps(20);
        beside.Add<Panel>().depth = 1;
        Finger.Tap(beside);
        Steps(3);
        Assert.Equal((false, 3), (fold.isOpen, heard.Count));

        // by keyboard
        Steps(20);
        UICamera.ClickAt(fold.Obj);
        Steps(20);
        Assert.True(fold.isOpen);
        UICamera.ClickAt(beside);
        Assert.Equal((false, 4), (fold.isOpen, heard.Count));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(300)]
    public void A_drop_down_list_can_have_any_length(int count)
    {
        FoldOut fold = Fold([.. Enumerable.Range(0, count).Select(i => $"{i}")]);
        fold.value = 150;
        fold.Open();
        Steps(2);
        Assert.Equal(count > 0, fold.isOpen);
        string[] shown = [.. fold.rows!.Obj.All<UILabel>().Select(label => label.text)];
        // Six rows fit below the field. The list has two more for scrolling.
        Assert.Equal(Math.Min(count, 8), shown.Length);
        if (count > 8)
            Assert.Contains("150", shown);
        fold.Obj.SetActive(false);
        Assert.Equal(0, UICamera.onPress.Count);
    }

    [Fact]
    public void A_typewriter_shows_letter_by_letter_and_can_finish_early()
    {
        Folders.Assets = ContentFolder();
        UILabel label = UiTree.Add(stage, "text").Add<UILabel>();
        Typewriter writer = label.Obj.Add<Typewriter>();
        writer.charsPerSecond = 60;
        writer.onFinished.Add(() => heard.Add(label.text));
        Steps(3);
        label.text = "[ff0000]Welcome[-] back";
        Steps(5);
        Assert.InRange(label.shownCharacters, 4, 5);
        Steps(20);
        Assert.Equal((-1, 1), (label.shownCharacters, heard.Count));

        label.text = "Once more, and longer";
        Steps(3);
        Assert.InRange(label.shownCharacters, 2, 3);
        writer.Finish();
        writer.Finish();
        Assert.Equal((-1, "Once more, and longer", 2), (label.shownCharacters, heard[^1], heard.Count));
    }

    [Fact]
    public void Movements_end_where_they_began_however_often_they_are_made()
    {
        SceneObject obj = UiTree.Add(stage, "obj");
        obj.Transform.LocalPosition = new(10, 20, 0);
        obj.Add<UIWidget>();
        for (int i = 0; i < 5; i++)
        {
            Motion.Refuse(obj);
            Motion.Jump(obj);
            Steps(3);
            Motion.Hop(obj);
            Steps(2);
        }
        Assert.NotEqual(new Vec3(10, 20, 0), obj.Transform.LocalPosition);
        Steps(30);
        Assert.Equal((new Vec3(10, 20, 0), Vec3.One), (obj.Transform.LocalPosition, obj.Transform.LocalScale));

        // A popup that is hidden and shown during its animation still ends as in its layout.
        Entrance entrance = obj.Add<Entrance>();
        (entrance.scale, entrance.slide) = (0.5f, new(24, 0));
        for (int i = 0; i < 3; i++)
        {
            obj.SetActive(false);
            obj.SetActive(true);
            Assert.Equal((34f, 0.5f, 0f), (obj.Transform.LocalPosition.X, obj.Transform.LocalScale.X, obj.Get<UIWidget>()!.alpha));
            Steps(4);
        }
        Steps(30);
        Assert.Equal((10f, 1f, 1f), (obj.Transform.LocalPosition.X, obj.Transform.LocalScale.X, obj.Get<UIWidget>()!.alpha));

        // Close it twice quickly, and open it again before it has disappeared.
        entrance.Leave();
        Steps(3);
        entrance.Leave();
        Steps(3);
        Assert.True(obj.Active);
        entrance.scale = 1;
        obj.SetActive(false);
        obj.SetActive(true);
        Steps(30);
        Assert.Equal((true, 1f), (obj.Active, obj.Transform.LocalScale.X));
        entrance.Leave();
        Steps(30);
        Assert.False(obj.Active);
        Assert.Equal((10f, 1f, 1f), (obj.Transform.LocalPosition.X, obj.Transform.LocalScale.X, obj.Get<UIWidget>()!.alpha));
    }

    private FoldOut Fold(params string[] choices)
    {
        SceneObject obj = UiTree.Add(stage, "fold");
        obj.Add<UIWidget>().Resize(200, 60);
        obj.Add<BoxArea>();
        FoldOut fold = obj.Add<FoldOut>();
        fold.choices = [.. choices];
        fold.label = UiTree.Add(obj.Transform, "label").Add<UILabel>();
        SceneObject list = UiTree.Add(obj.Transform, "list");
        fold.list = list.Add<UIWidget>();
        SceneObject view = UiTree.Add(list.Transform, "view");
        view.Add<Panel>().clips = true;
        fold.view = view.Add<ScrollView>();
        fold.rows = UiTree.Add(view.Transform, "rows").Add<WrapList>();
        fold.rows.itemSize = 60;
        list.SetActive(false);
        fold.rowTemplate = new Blueprint("row");
        SceneObject row = fold.rowTemplate.Root;
        row.Add<UIWidget>().Resize(180, 50);
        row.Add<BoxArea>();
        row.Add<UIButton>();
        row.Add<UILabel>();
        return fold;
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

    private T Bar<T>(int length)
        where T : ProgressBar, new()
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
