/*
 * Checks that windows can be used with Tab and Enter alone. A test opens a demo window, waits for
 * its animations, presses keys and looks at the keyboard mark, the selected text field or a
 * counter on a button. Press lets two frames pass after a key, so that its effect can be seen by
 * the next line.
 */
using Gantry;
using RuneClash.Tests.Live;
using Trellis;

namespace RuneClash.Tests.Ui;

public sealed class KeyboardWalkTests : ScreenTest
{
    /// <summary>Frames to wait until animations have ended.</summary>
    private const int Arrival = 60;

    private static UISprite Mark => MainSystem.GUIMgr.keyboardMark!;

    /// <summary>The window has a text field, two toggles, lists that unfold, and buttons.</summary>
    [Fact]
    public void Tab_leads_to_all_that_can_be_used_and_shows_where_it_is()
    {
        TeamDemos.Found();
        Steps(Arrival);
        // The set holds an object once, even if it has several of these components.
        HashSet<SceneObject> left =
        [
            .. MainSystem
                .GUIMgr.GetLastWindow()!
                .Obj.All<UIWidgetContainer>()
                .Where(static own => own is UIButton or Toggle or FoldOut or InputField)
                .Select(static own => own.Obj)
                .Where(UICamera.IsWithinReach),
        ];
        // The number of presses is fixed at the start, while the set shrinks. A Tab that reaches
        // nothing new would therefore leave something over.
        for (int i = left.Count; i > 0; i--)
        {
            Press(Key.Tab);
            Assert.True(Mark.Obj.Active);
            Vec3 place = Mark.Transform.Position;
            // The mark is matched by place: the centre of the area that can be touched, converted
            // to world coordinates, must be within one unit of it.
            left.RemoveWhere(own => Vec3.Distance(Vec3.Transform(own.Get<BoxArea>()!.bounds.Center, own.Transform.Matrix), place) < 1);
            if (InputField.selection is { } field)
            {
                Type("Lamps");
                Assert.Equal("Lamps", field.value);
            }
        }
        Assert.Empty(left);
    }

    [Fact]
    public void Enter_presses_nothing_if_the_selected_button_has_left_the_screen()
    {
        TeamDemos.Info();
        Steps(Arrival);
        ScrollView members = MainSystem.GUIMgr.GetLastWindow()!.Obj.Below<ScrollView>()!;
        int asked = 0;
        // Enter can press a main button without a selection. The counter shows whether it falls
        // back to this one after the selected row has scrolled away.
        Find("join").Get<UIButton>()!.onClick.Set(() => asked++);
        while (!members.Obj.All<UIButton>().Exists(static row => row.state == UIButton.State.Over))
            Press(Key.Tab);
        members.Scroll(-4);
        Steps(Arrival);
        Press(Key.Return);
        Assert.Equal(0, asked);
    }

    [Fact]
    public void Enter_presses_the_only_button_of_a_window()
    {
        SeasonDemos.NewSeason();
        Steps(Arrival);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RankNewSeasonPopup>());
        // No Tab comes before, so Enter has to find the button without a selection.
        Press(Key.Return);
        Steps(Arrival);
        Assert.False(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RankNewSeasonPopup>());
    }

    [Fact]
    public void Keys_of_the_desktop_press_nothing()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        int begun = 0;
        Find("battle").Get<UIButton>()!.onClick.Set(() => begun++);
        // Alt has to stay down during Enter, so it is not sent with Press.
        Feed.KeyDown(Key.LeftAlt);
        Press(Key.Return);
        Assert.Equal(0, begun);
        Feed.KeyUp(Key.LeftAlt);
        // The same key without Alt counts, which proves that the button was ready and that Alt
        // made the difference.
        Press(Key.Return);
        Assert.Equal(1, begun);
    }

    [Fact]
    public void Enter_ends_a_text_and_then_presses_the_main_button()
    {
        TeamDemos.Found();
        Steps(Arrival);
        int founded = 0;
        MainSystem
            .GUIMgr.GetLastWindow()!
            .Obj.All<UIButton>()
            .Single(static own => own.normalSprite == "btn_primary_nor")
            .onClick.Set(() => founded++);
        while (InputField.selection == null)
            Press(Key.Tab);
        Type("Lamps");
        Press(Key.Return);
        // The first Enter only leaves the text field. Founding needs a second one.
        Assert.Equal((true, 0), (InputField.selection == null, founded));
        Steps(Arrival);
        Press(Key.Return);
        Assert.Equal((true, 1), (InputField.selection == null, founded));
    }

    private static void Press(Key key)
    {
        Visitor.Press(key);
        Steps(2);
    }
}
