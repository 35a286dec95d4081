/*
 * Checks bars, a clock hand, a number made of sprites and a mark that follows a bar. A test puts a
 * layout or a bare component on a new stage, sets a value and reads widths, fill values or
 * positions, partly at once and partly after some frames. The frame counts matter: some checks
 * must fall into a delay or the middle of a movement, others after its end.
 */
using Gantry;
using Trellis;

namespace RuneClash.Tests;

public sealed class GaugeTests : ScreenTest
{
    /// <summary>
    /// The component must sit on the root object of the layout, because Get doesn't search the
    /// children here.
    /// </summary>
    private static T Put<T>(string layout)
        where T : Component
    {
        WindowDemo.Speak();
        return UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>(layout)!).Get<T>()!;
    }

    private static int Length(GUIGauge gauge, string part) => gauge.Transform.Find(part)!.Obj.Get<UISprite>()!.width;

    /// <summary>
    /// A part can be hidden in two ways, by its object or by its sprite, so both must be on.
    /// </summary>
    private static bool IsSeen(GUIGauge gauge, string part) =>
        gauge.Transform.Find(part)!.Obj is { Active: true } obj && obj.Get<UISprite>()!.Enabled;

    /// <summary>
    /// The bar is 320 wide when full, so 7 of 10 gives 0.7 * 320 = 224. Amounts above the maximum
    /// stop at 320. With 0 of 0 the gauge counts as empty, not as full.
    /// </summary>
    [Theory]
    [InlineData(7, 10, "7/10", 224, false)]
    [InlineData(12, 10, "12/10", 320, true)]
    [InlineData(10, 10, "10/10", 320, true)]
    [InlineData(0, 10, "0/10", 0, false)]
    [InlineData(0, 0, "0/0", 0, false)]
    public void A_gauge_can_show_an_amount_at_once(int amount, int max, string text, int length, bool isFull)
    {
        GUIGauge gauge = Put<GUIGauge>("ui/common/gauge_count");
        gauge.SetImmediately(amount, max, amount, max);
        Assert.Equal(text, gauge.Label_Amount!.text);
        Assert.Equal(isFull, IsSeen(gauge, "high"));
        // an empty bar is hidden, because a sprite is at least one unit wide
        Assert.Equal(!isFull && length > 0, IsSeen(gauge, "low"));
        if (length > 0)
            Assert.Equal(length, Length(gauge, isFull ? "high" : "low"));
    }

    /// <summary>
    /// The value moves from 80 to 120 or back, past a step at 100. On the way up, the back bar is full until the value reaches the step. On
    /// the way down, the front bar is empty until then.
    /// </summary>
    [Theory]
    [InlineData(true, 80, 120, 0.8f, 1, 0.2f, 0.2f)]
    [InlineData(false, 120, 80, 0, 0.2f, 0.8f, 0.8f)]
    public void A_value_moves_through_its_steps(bool isAdding, int from, int to, float front, float back, float frontAtEnd, float backAtEnd)
    {
        ExtraValueGauge gauge = UiTree.Add(UiRoot.NewStage(), "gain").Add<ExtraValueGauge>();
        gauge.gauge = Put<ProgressBar>("ui/common/gauge");
        gauge.extraGauge = Put<ProgressBar>("ui/common/gauge");
        gauge.SetData(ExtraValueGauge.SlotType.Guage, isAdding, from, to, [100, 200], "", "", null);
        // Up: 80 of the first 100 gives 0.8 in front. Down: 120 is 20 past the step at 100, and
        // the next step is 100 further, which gives 0.2 at the back.
        Assert.Equal((front, back), (gauge.gauge.value, gauge.extraGauge.value));
        Steps(40);
        // Both bars end at the same value: 0.2 for 120, counted from the step at 100, and 0.8 for
        // 80, counted from zero.
        Assert.Equal((frontAtEnd, backAtEnd), (gauge.gauge.value, gauge.extraGauge.value));
    }

    /// <summary>The hand is at the top while nothing is filled. It moves clockwise if <c>isInverted</c>.</summary>
    [Theory]
    [InlineData(0, true, 0, 1)]
    [InlineData(0.25f, true, 1, 0)]
    [InlineData(0.25f, false, -1, 0)]
    [InlineData(0.75f, true, -1, 0)]
    public void The_hand_points_at_the_end_of_a_round_filling(float filled, bool isInverted, float x, float y)
    {
        SceneObject timer = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/ingame/summon_timer")!);
        UIClockArrow hand = Assert.Single(timer.All<UIClockArrow>());
        (hand.radialSprite!.fillAmount, hand.radialSprite.inverted) = (filled, isInverted);
        Steps(1);
        // The hand points up when it isn't rotated, so its rotation applied to the Y axis gives
        // its direction. A quarter clockwise is (1, 0).
        Vec3 tip = Vec3.Transform(Vec3.UnitY, hand.Transform.Rotation);
        Assert.InRange(Vec3.Distance(tip, new(x, y, 0)), 0, 1e-4f);
    }

    [Fact]
    public void A_gauge_moves_to_its_value_reports_once_and_can_go_on()
    {
        List<string> heard = [];
        GUIGauge gauge = Put<GUIGauge>("ui/common/gauge_count");
        gauge.Begin(
            new(0, 100, 100),
            new(0, 100, 100),
            _time: 0.5f,
            _delay: 0.2f,
            () =>
            {
                heard.Add(gauge.Label_Amount!.text);
                // Starting again inside the callback must work: the gauge may not overwrite the
                // new movement when it finishes the old one.
                gauge.Begin(new(0, 50, 200), new(0, 50, 200), 0.5f, 0, () => heard.Add("second"));
            }
        );
        // These frames lie within the delay, so the text still shows the start value.
        Steps(5);
        Assert.Equal("0/100", gauge.Label_Amount!.text);
        Steps(8);
        Assert.InRange(gauge.GetCurValuePercent, 40, 60);
        Steps(10);
        // One entry means that the first end was reported once and the second movement is still
        // running.
        Assert.Single(heard);
        Steps(20);
        Assert.Equal("second", heard[^1]);
        // 50 of 200 is 25 percent.
        Assert.Equal(25, gauge.GetCurValuePercent);

        // after the loss of a rank, the bar is full at first and then falls
        gauge.Begin(new(100, 60, 100), new(100, 60, 100), 0.2f, 0);
        Steps(15);
        Assert.Equal((false, true), (IsSeen(gauge, "high"), IsSeen(gauge, "low")));
        // 60 of 100 on a bar that is 320 wide gives 192.
        Assert.Equal(192, Length(gauge, "low"));
    }

    [Fact]
    public void A_gain_is_shown_at_once_and_a_loss_shrinks()
    {
        GUIGauge_Update gauge = Put<GUIGauge_Update>("ui/common/gauge_trail");
        gauge.Begin(new(100, 400, 520), new(100, 400, 520), 1, 0);
        Steps(2);
        Assert.True(IsSeen(gauge, "gain") && IsSeen(gauge, "low") && gauge.gainObj!.Active);
        // The maximum equals the width of this bar, 520, so lengths can be read as amounts. The
        // gain is at 400 at once, while the low bar still grows from 100.
        Assert.Equal(400, Length(gauge, "gain"));
        Assert.InRange(Length(gauge, "low"), 100, 200);

        gauge.Begin(new(400, 100, 520), new(400, 100, 520), 1, 0);
        Steps(2);
        Assert.True(IsSeen(gauge, "loss") && gauge.lossObj!.Active && !gauge.gainObj!.Active);
        // The roles are swapped for a loss: the low bar drops to 100 at once, and the loss bar
        // shrinks from 400 towards it.
        Assert.Equal(100, Length(gauge, "low"));
        Assert.InRange(Length(gauge, "loss"), 300, 400);
    }

    [Fact]
    public void Digits_are_drawn_once_a_frame_and_kept()
    {
        SceneObject obj = UiTree.Add(UiRoot.NewStage(), "number");
        UINumericLabel number = obj.Add<UINumericLabel>();
        number.SetNumber(12345);
        // No frame passes between the two calls, so only the second number may appear.
        number.SetNumber(-70);
        Steps(1);
        // There is no sprite for the minus sign, so the first name is empty.
        Assert.Equal(
            ["", "number_7", "number_0"],
            number.numSprites.FindAll(digit => digit.Obj.Active).ConvertAll(digit => digit.spriteName)
        );
        // No frame follows here, so the second argument must make the digit appear immediately.
        number.SetNumber(7, true);
        Assert.Single(number.numSprites, digit => digit.Obj.Active);
        // Sprites that a shorter number doesn't need are switched off but stay in the list.
        Assert.Equal(5, number.numSprites.Count);
    }

    [Fact]
    public void A_mark_follows_the_end_of_a_bar_and_keeps_its_first_target()
    {
        Transform stage = UiRoot.NewStage();
        UISprite bar = UiTree.Add(stage, "bar").Add<UISprite>();
        bar.Resize(200, 20);
        TrackingPosWithRatio mark = bar.Obj.Add<TrackingPosWithRatio>();
        (mark.direction, mark.ratioMoveTarget) = (TrackingPosWithRatio.TrackingPosDirection.Horizontal, UiTree.Add(stage, "mark"));
        mark.OnInit(bar);
        // The bar is 200 wide around x = 0, so it runs from -100 to 100 and the mark begins at its
        // left end.
        Assert.Equal(-100, mark.ratioMoveTarget.Transform.LocalPosition.X);
        mark.UpdateRatio(0.75f, false);
        // This call comes while the mark is still on its way and must not divert it. The mark ends
        // at -100 + 0.75 * 200 = 50, not at -80.
        mark.UpdateRatio(0.1f, false);
        Steps(10);
        Assert.Equal(50, mark.ratioMoveTarget.Transform.LocalPosition.X, 0.01f);
        // Ratios above 1 stop at the end of the bar, and with true the mark jumps there without a
        // frame.
        mark.UpdateRatio(1.3f, true);
        Assert.Equal(100, mark.ratioMoveTarget.Transform.LocalPosition.X);
    }
}
