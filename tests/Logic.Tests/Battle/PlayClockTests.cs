/*
 * Checks how real time becomes frames of 33 1/3 ms and how far the clock may run. `Start` makes a
 * match read its time from the field `now`, and `UpdateAt` sets that field and runs one update, so
 * a test decides the time of each call.
 */
using K.Logic;
using Result = K.Logic.GameSimulator.UpdateResult;

namespace RuneClash.Logic.Tests.Battle;

public class PlayClockTests
{
    private long now;

    [Theory]
    [InlineData(0, 0)]
    [InlineData(33, 0)]
    [InlineData(34, 1)]
    [InlineData(999, 29)]
    [InlineData(1000, 30)]
    [InlineData(16299, 488)]
    public void Milliseconds_become_frames(int ms, int frame) => Assert.Equal(frame, GameFrameController.ConvertTimeMsToFrameCount(ms));

    /// <summary>
    /// The two conversions are not exact inverses: frame 489 starts at 16300 ms by calculation, but
    /// the result is 16299, which converts back to frame 488.
    /// </summary>
    [Theory]
    [InlineData(1, 33)]
    [InlineData(3, 100)]
    [InlineData(489, 16299)]
    public void Frames_become_milliseconds(int frame, int ms) => Assert.Equal(ms, GameFrameController.ConvertToTimeMs(frame));

    [Fact]
    public void A_long_gap_is_caught_up_nine_frames_at_a_time()
    {
        using TestBattle battle = Start(enumPlayMode.Training);

        Assert.Equal((Result.Skipped, 0), UpdateAt(battle, 33));
        Assert.Equal((Result.Ok, 1), UpdateAt(battle, 34));
        // 1000 ms are worth frame 30, but one update goes from 1 to 10 at most. At 1010, just 10
        // ms have passed since this update, so nothing runs despite the backlog.
        Assert.Equal((Result.Busy, 10), UpdateAt(battle, 1000));
        Assert.Equal((Result.Skipped, 10), UpdateAt(battle, 1010));
        Assert.Equal((Result.Busy, 19), UpdateAt(battle, 1040));
    }

    [Fact]
    public void A_paused_clock_goes_on_without_a_jump()
    {
        using TestBattle battle = Start(enumPlayMode.Training);
        UpdateAt(battle, 34);
        battle.Main.Simulator_.GameSpeed = 0;
        // This update during the pause uses up the paused time. The next one then sees 34 ms,
        // which is one frame.
        UpdateAt(battle, 60_000);
        battle.Main.Simulator_.GameSpeed = 1;

        Assert.Equal((Result.Ok, 2), UpdateAt(battle, 60_034));
    }

    [Theory]
    [InlineData(enumPlayMode.Multi, 10_000, 10_450)]
    [InlineData(enumPlayMode.Observe, 9_000, 9_450)]
    public void A_networked_match_keeps_close_to_its_server(enumPlayMode mode, long least, long most)
    {
        using TestBattle battle = Start(mode);
        GameFrameController clock = battle.Main.Simulator_.FrameController;
        clock.SetServerPlayTime(10_000);

        UpdateAt(battle, 50);
        // `Multi` jumps to the server's time, while `Observe` stays one second behind it.
        Assert.Equal(least, clock.RealPlayTimeMs);

        UpdateAt(battle, 500);
        // 50 + 450 = 500 is the same time as in the call before. The clock has gone 450 ms without
        // news from the server and stops there; further time is collected in `DelayGameTime`.
        Result result = UpdateAt(battle, 50 + (int)(most - least)).Result;
        Assert.Equal((Result.TimeLimit, most), (result, clock.RealPlayTimeMs + clock.DelayGameTime));
        int frames = battle.Main.Simulator_.CurrentFrameCount;
        UpdateAt(battle, 5000);
        Assert.True(clock.RealPlayTimeMs <= most);
        Assert.True(clock.DelayGameTime > 4000);
        Assert.Equal(frames, battle.Main.Simulator_.CurrentFrameCount);
    }

    private TestBattle Start(enumPlayMode mode)
    {
        TestBattle battle = new();
        // The function reads the field anew on each call. xUnit makes a new object for each test
        // case, so the match starts at 0.
        battle.Main.ClockMs = () => now;
        battle.Main.SetPlayMode(mode);
        battle.Main.PlayGame(0, 0);
        return battle;
    }

    private (Result Result, int Frame) UpdateAt(TestBattle battle, long now)
    {
        this.now = now;
        return (battle.Main.OnUpdate(), battle.Main.Simulator_.CurrentFrameCount);
    }
}
