using Gantry;

namespace RuneClash.Tests;

/// <summary>
/// Tests timers and the server time. Times of the server must stay exact for weeks, and must not depend on the computer's clock.
/// </summary>
public sealed class ClockTests : ScreenTest
{
    private const int Week = 7 * 86400;

    [Fact]
    public void The_servers_clock_goes_on_by_itself()
    {
        Steps(1);
        KServerTime.SetServerTime(1000);
        Engine.Step(2.9);
        Assert.Equal(1002, KServerTime.GetTime());
        // the time changes only between frames
        KServerTime.SetServerTime(5000);
        Assert.Equal(1002, KServerTime.GetTime());
        Engine.Step(1);
        Assert.Equal(5001, KServerTime.GetTime());
    }

    [Fact]
    public void A_week_ends_at_its_very_second()
    {
        int ended = 0;
        KRealTimer timer = new();
        timer.Start(1, 1 + Week, () => ended++);
        for (int day = 0; day < 7; day++)
        {
            Engine.Step(86399);
            for (int i = 0; i < 60; i++)
            {
                Assert.Equal(0, ended);
                timer.Update();
                Engine.Step(1 / 60.0);
            }
        }
        Assert.Equal(0, ended);
        Assert.InRange(timer.GetRemainTime(), 0, 1);
        Engine.Step(0.5);
        timer.Update();
        timer.Update();
        Assert.Equal(1, ended);
    }

    /// <summary>
    /// The first charge comes after 5 seconds, and then one every 10 seconds, until there are <paramref name="most"/>.
    /// <paramref name="before"/> and <paramref name="after"/> are numbers of charges, and <paramref name="left"/> are the seconds until the
    /// next one.
    /// </summary>
    [Theory]
    [InlineData(26, 0, 10, 3, 9)]
    [InlineData(4, 0, 10, 0, 1)]
    [InlineData(26, 0, 2, 2, 0)] // the limit of 2 is reached, so no countdown runs
    public void Charges_are_earned_while_nobody_looks(int seconds, int before, int most, int after, int left)
    {
        KRealTimer timer = new();
        timer.Start(5, null);
        Engine.Step(seconds);
        int count = before;

        Assert.Equal((left, after), (timer.GetRemainTime(ref count, 1, most, 10), count));
    }

    [Fact]
    public void A_countdown_runs_out_once_and_one_of_play_waits_with_the_play()
    {
        List<string> ended = [];
        KTimer real = new();
        KTimer play = new();
        real.Start(1, () => ended.Add("real"));
        play.StartByScaleTime(1, () => ended.Add("play"));
        Clock.Scale = 0;
        for (int i = 0; i < 4; i++)
        {
            Engine.Step(0.5);
            real.Update();
            play.Update();
        }
        Assert.Equal(["real"], ended);
        Assert.True(real.IsFinish() && play.IsRunning());
    }
}
