/*
 * Checks when a tween moves, ends and calls its finish handlers. The constructor prepares a
 * disabled PositionTween from 0 to 100 that lasts 0.1 seconds, so a test starts it by playing it
 * and reads the place from X. Steps advances the time, and arrivals counts the calls of the finish
 * handler.
 */
using Gantry;

namespace Trellis.Tests;

public sealed class TweenTests : EngineTest
{
    private readonly PositionTween tween;
    private int arrivals;

    public TweenTests()
    {
        tween = Engine.New("card").Add<PositionTween>();
        tween.to = new(100, 0, 0);
        tween.duration = 0.1f;
        tween.Enabled = false;
        tween.onFinished.Add(Count);
    }

    private float X => tween.Transform.LocalPosition.X;

    [Fact]
    public void Beginning_and_end_follow_the_direction()
    {
        tween.PlayReverse();
        tween.ResetToBeginning();
        // In reverse the beginning is the end value, 100, so ResetToEnd then gives 0.
        Assert.Equal(100, X);
        tween.ResetToEnd();
        Assert.Equal(0, X);

        // A tween that plays in reverse from its start value has nowhere to go, so it ends in the next frame.
        tween.PlayForward();
        tween.ResetToBeginning();
        tween.PlayReverse();
        Steps(1);
        Assert.Equal(0, X);
        Assert.Equal((1, false), (arrivals, tween.Enabled));
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(0.001f)]
    public void Even_without_duration_no_handler_runs_within_the_starting_call(float duration)
    {
        tween.duration = duration;
        tween.PlayForward();
        tween.ResetToBeginning();
        // The starting calls only set the first value. Both the arrival and the handler wait for
        // the next frame, and later frames must not repeat them.
        Assert.Equal((0, 0f), (arrivals, X));
        Steps(1);
        Assert.Equal((1, 100f), (arrivals, X));
        Steps(3);
        Assert.Equal(1, arrivals);
    }

    [Fact]
    public void A_tween_that_is_created_late_in_a_frame_shows_its_first_value()
    {
        ScaleTween? grows = null;
        tween.RunRoutine(Come());
        Steps(1);
        Assert.Equal(0.3f, grows!.Transform.LocalScale.X);

        System.Collections.IEnumerator Come()
        {
            // Puts off the creation until the routine continues within the next frame. The scale
            // must be right in that same frame, not one later.
            yield return null;
            grows = Engine.New("gain").Add<ScaleTween>();
            grows.from = new(0.3f);
        }
    }

    [Fact]
    public void A_started_tween_without_duration_ends_without_running_handlers()
    {
        // Begin takes the tween that the object already has. With duration 0 it sets the target
        // value at once and disables the tween.
        PositionTween begun = PositionTween.Begin(tween.Obj, 0, new(7, 0, 0));
        Assert.Same(tween, begun);
        Assert.Equal((7f, false), (X, begun.Enabled));
        Steps(2);
        Assert.Equal(0, arrivals);
    }

    [Fact]
    public void A_finish_handler_may_send_the_tween_back()
    {
        List<TweenDirection> heard = [];
        tween.onFinished.Set(() =>
        {
            heard.Add(tween.direction);
            // Turns back only after the first arrival, otherwise the tween would run to and fro
            // without end.
            if (heard.Count == 1)
                tween.PlayReverse();
        });
        tween.PlayForward();
        Steps(20);
        Assert.Equal([TweenDirection.Forward, TweenDirection.Reverse], heard);
        Assert.Equal((0f, false), (X, tween.Enabled));
    }

    [Fact]
    public void Hiding_the_object_pauses_the_tween_and_restarts_its_delay()
    {
        tween.delay = 0.05f;
        tween.PlayForward();
        Steps(2, 0.02);
        tween.Obj.SetActive(false);
        Steps(20);
        Assert.Equal((0f, true), (X, tween.Enabled));
        tween.Obj.SetActive(true);
        Steps(2, 0.02);
        // Two steps make 0.04 seconds, less than the delay of 0.05. Had the 0.04 from before the
        // pause counted, the tween would already be moving.
        Assert.Equal(0, X);
        Steps(1, 0.02);
        // After 0.06 seconds the delay is exceeded by 0.01, a tenth of the duration, which gives
        // 10.
        Assert.Equal(10, X, 3);
    }

    [Fact]
    public void Without_the_keep_flag_the_reached_value_becomes_both_ends()
    {
        tween.keepToAndFromValue_WhenFinished = false;
        tween.PlayForward();
        Steps(1, 0.05);
        tween.Enabled = false;
        // Stopped halfway at 50, and disabling it writes this value to both ends.
        Assert.Equal((50f, 50f), (tween.from.X, tween.to.X));
    }

    [Theory]
    [InlineData(TweenStyle.Loop, 0.25, 25)]
    [InlineData(TweenStyle.PingPong, 0.15, 50)]
    [InlineData(TweenStyle.PingPong, 0.25, 50)]
    [InlineData(TweenStyle.PingPong, 0.19, 10)]
    public void Loops_continue_with_the_time_beyond_the_end(TweenStyle style, double seconds, float place)
    {
        tween.style = style;
        // One step covers the whole time. Loop: 0.25 / 0.2 is 1.25 rounds, so it is at 25 again.
        // PingPong: 0.15 / 0.1 is 1.5, halfway back at 50, and 0.19 gives 1.9, almost back at 10.
        tween.duration = style == TweenStyle.Loop ? 0.2f : 0.1f;
        tween.PlayForward();
        Steps(1, seconds);
        Assert.Equal(place, X, 2);
        Steps(50);
        Assert.True(tween.Enabled);
    }

    [Fact]
    public void Unscaled_tweens_run_while_the_game_is_paused()
    {
        Clock.Scale = 0;
        Steps(1);
        PositionTween game = Engine.New("game").Add<PositionTween>();
        // Only this tween follows the scaled clock, so it must stay at 0 while the other one
        // arrives.
        game.unscaled = false;
        game.to = new(100, 0, 0);
        tween.PlayForward();
        Steps(10);
        Assert.Equal((100f, 0f), (X, game.Transform.LocalPosition.X));
    }

    private void Count() => arrivals++;
}
