/*
 * Measures what the battle's interface costs by running the same frames with its object active and
 * inactive and comparing the two. The time is compared while the battle runs, the allocated bytes
 * while it stands still. Both differences leave only the interface's own share, because the rest
 * of the game runs in either case.
 */
using System.Diagnostics;
using Gantry;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests.Hud;

/// <summary>Time and memory that the battle's interface needs in each frame.</summary>
public sealed class CostTests(ITestOutputHelper output) : PlayedBattle
{
    private const int Frames = 60;

    [Fact]
    public void The_interface_takes_less_than_2_ms_of_a_frame_and_no_memory_while_nothing_changes()
    {
        Begin(3);
        StepUntil(static () => Cards.Length == 4);
        Steps(30);

        // first measure the time while the battle goes on
        double with = double.MaxValue;
        double without = double.MaxValue;
        // Taking turns over eight rounds and keeping the smallest averages filters out pauses that
        // have nothing to do with the interface, since these only lengthen a round.
        for (int round = 0; round < 8; round++)
        {
            with = Math.Min(with, Time());
            Scene.inGameUI!.Obj.SetActive(false);
            Steps(2);
            without = Math.Min(without, Time());
            Scene.inGameUI.Obj.SetActive(true);
            Steps(2);
        }
        output.WriteLine($"{with:F3} ms with the interface, {without:F3} ms without");
        Assert.InRange(with - without, -1, 2);

        // At speed 0 nothing changes on the screen, and the 60 frames let running changes settle
        // before the bytes are counted.
        Match.Simulator_.GameSpeed = 0;
        Steps(60);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Steps(Frames);
        long own = GC.GetAllocatedBytesForCurrentThread() - before;
        Scene.inGameUI!.Obj.SetActive(false);
        Steps(10);
        before = GC.GetAllocatedBytesForCurrentThread();
        Steps(Frames);
        long rest = GC.GetAllocatedBytesForCurrentThread() - before;
        output.WriteLine($"{own} bytes in {Frames} frames, {rest} of them not the interface's");
        Assert.InRange(own - rest, long.MinValue, 0);
    }

    /// <summary>Average milliseconds of a frame.</summary>
    private static double Time()
    {
        long start = Stopwatch.GetTimestamp();
        Steps(Frames);
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
    }
}
