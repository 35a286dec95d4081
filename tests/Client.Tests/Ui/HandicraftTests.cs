/*
 * Checks small interactive parts: checkboxes, a row that closes its gaps, a draggable strip, an
 * inserted entry, an animation and two coupled lists. The constructor builds the demo scene before
 * each test, and the tests find their parts in it by type. Input goes through simulated touches,
 * followed by frames in which the parts can react.
 */
using Gantry;
using Trellis;

namespace RuneClash.Tests;

public sealed class HandicraftTests : ScreenTest
{
    public HandicraftTests()
    {
        HandicraftDemo.Handicraft();
        Steps(3);
    }

    [Fact]
    public void One_of_three_is_ticked_and_a_tick_locks_the_button()
    {
        // Sorted from top to bottom and then from left to right, so that the indices follow the
        // places on the screen.
        UICustomCheckbox[] boxes =
        [
            .. Engine
                .FindAll<UICustomCheckbox>()
                .OrderByDescending(static box => box.Transform.LocalPosition.Y)
                .ThenBy(static box => box.Transform.LocalPosition.X),
        ];
        // The second touch must not remove the tick, because one of the three has to stay chosen.
        // The fourth box is ticked from the beginning.
        Touch(boxes[2]);
        Touch(boxes[2]);
        Assert.Equal([false, false, true, true], boxes.Select(static box => box.isChecked && box.checkObject!.Active));

        ActionButton button = Engine.Find<ActionButton>()!;
        Touch(button);
        // This removes the tick of the fourth box and locks the button. The next touch must not
        // count, so the label stays at 1 and the button is half transparent.
        Touch(boxes[3]);
        Touch(button);
        Assert.Equal(("1", 0.5f), (button.textLabel!.text, button.widget[0].alpha));
    }

    [Fact]
    public void Removing_an_entry_closes_the_gap()
    {
        UIReposition row = Engine.Find<UIReposition>()!;
        // Copied before the touch, because the entries move afterwards.
        Vec3[] places = [.. row._list.Select(static face => face.Transform.LocalPosition)];
        Touch(row._list[1]);
        // The removed entry stays in the list, so the indices don't shift: the third entry now
        // stands at the second place.
        Assert.Equal(places[1], row._list[2].Transform.LocalPosition);
        Assert.Equal(places[2], row._list[3].Transform.LocalPosition);
    }

    [Fact]
    public void Dragging_by_one_cell_moves_one_step()
    {
        SceneObject face = Engine.Find<ScrollLeftRight>()!.Obj;
        Finger.Press(face);
        Steps(2);
        // Read once, because the face may move with the finger. The finger then travels 12 * 9 =
        // 108 units to the left.
        Vec2 from = Finger.PlaceOf(face);
        for (int i = 1; i <= 12; i++)
        {
            Feed.Move(from - new Vec2(i * 9, 0));
            Steps(1);
        }
        Feed.Release();
        Steps(1);
        Assert.Contains("1", face.Transform.Parent!.Parent!.Obj.All<UILabel>().Select(static label => label.text));
    }

    [Fact]
    public void Nothing_can_be_pressed_until_a_new_entry_has_arrived()
    {
        WrapList guests = Engine.Find<WrapList>()!;
        Vec3[] places = [.. guests.children.Select(static face => face.LocalPosition)];
        Engine.Find<UIInsertTweenComponent>()!.onPlay(1);
        Steps(5);
        Assert.True(UICamera.eventsOff);
        Steps(60);
        // Equal counts show that no temporary object is left under the list.
        Assert.Equal((false, guests.children.Count), (UICamera.eventsOff, guests.Transform.Count));
        Assert.Equal(places, guests.children.Select(static face => face.LocalPosition));
    }

    [Fact]
    public void An_animation_starts_with_a_click_and_reports_its_end()
    {
        SceneObject sheet = Engine.Find<AnimationClick>()!.Transform.Parent!.Obj;
        Touch(sheet.All<UIButton>().Single());
        Steps(30);
        Assert.Contains("1", sheet.All<UILabel>().Select(static label => label.text));
    }

    [Fact]
    public void Two_lists_scroll_together_when_their_common_strip_is_dragged()
    {
        // The scene from the constructor has to go first, because this test uses another demo.
        Engine.Reset();
        ListDemo.Twins();
        Steps(3);
        SceneObject strip = Engine.Find<UIDragScrollViewList>()!.Obj;
        Finger.Press(strip);
        Steps(2);
        for (int i = 1; i <= 6; i++)
        {
            Feed.Move(Finger.PlaceOf(strip) + new Vec2(0, i * 30));
            Steps(1);
        }
        // Read while the finger still holds the strip, so movement after the release plays no
        // part.
        float[] places = [.. Engine.FindAll<UIReuseScrollView>().Select(static list => list.Transform.LocalPosition.Y)];
        Feed.Release();
        Assert.True(places[0] > 50 && places[0] == places[1], string.Join(' ', places));
    }

    private static void Touch(Component part)
    {
        Finger.Tap(part.Obj);
        Steps(3);
    }
}
