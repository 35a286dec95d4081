using System.Diagnostics;
using System.Runtime.InteropServices;
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>
/// Shows which drawing passes take most of a frame when the processor draws. The scene is a battle of 60 units with its interface, or the
/// lobby, alone or behind a reward box or the mailbox. Frames are first drawn as in the game, then with a wait after each pass, which shows
/// what the pass costs. Needs a display, Linux and packed content.
/// </summary>
internal static partial class PassTimes
{
    private const int Figures = 60;

    /// <summary>Number of measurements. Before each one in a battle, new units replace those that have died.</summary>
    private const int Moments = 4;
    private const int Frames = 60;

    /// <summary>Number of frames in each measurement that are drawn with a wait after each pass.</summary>
    private const int Halting = 20;

    // Clocks of clock_gettime: processor time of the calling thread, and of all threads of this program.
    private const int ThisThread = 3;
    private const int AllThreads = 2;

    public static int Run(string what)
    {
        Folders.Assets = Repository.Find("packed")!;
        using GameWindow? window = MeasuredWindow.Open("pass times");
        if (window == null)
            return 1;
        window.Poll();
        PassMeter meter = new(window.MakeDevice());
        using SceneRenderer renderer = new(meter) { Oversize = what == "battle" ? 1 : 0 };
        Engine.Renderer = renderer;
        if (what == "battle")
            BattleOfMany.Begin(Figures, withHand: true);
        else
            RewardTimes.Begin(what);
        List<double> wall = [];
        List<double> own = [];
        List<double> all = [];
        for (int moment = 0; moment < Moments; moment++)
        {
            // Replaces units that have died.
            if (what == "battle")
                BattleOfMany.Begin(Figures, withHand: true);
            // While `Clock.IsLive` is true, as in the game, the renderer leaves out some work. It is false for the single passes, so that
            // this work is measured, too.
            Clock.IsLive = true;
            for (int i = 0; i < Frames; i++)
            {
                long start = Stopwatch.GetTimestamp();
                double ownBefore = TimeOf(ThisThread);
                double allBefore = TimeOf(AllThreads);
                Engine.Step(1 / 60.0);
                wall.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                own.Add(TimeOf(ThisThread) - ownBefore);
                all.Add(TimeOf(AllThreads) - allBefore);
            }
            Clock.IsLive = false;
            meter.Begin(halts: true);
            for (int i = 0; i < Halting; i++)
                Engine.Step(1 / 60.0);
            meter.Begin(halts: false);
        }
        wall.Sort();
        own.Sort();
        all.Sort();
        Console.WriteLine(
            $"{Display.Width} × {Display.Height}, milliseconds a frame: {wall.Percentile(50):0.0} "
                + $"({wall.Percentile(10):0.0} for the fastest tenth), processor time {all.Percentile(50):0.0}, "
                + $"{own.Percentile(50):0.0} of it on the main thread"
        );
        // `all` is the processor time of all threads, `least` that of the cheapest single run of the pass, and `main` that of the main
        // thread.
        Console.WriteLine($"{"all", 8}{"least", 8}{"main", 8}{"calls", 6}{"triangles", 11}  pass (milliseconds of processor time a frame)");
        foreach ((string pass, PassMeter.Sum sum) in meter.Sums.OrderByDescending(static pass => pass.Value.All))
            Console.WriteLine(
                $"{sum.All / Halting / Moments, 8:0.00}{sum.Least, 8:0.00}{sum.Own / Halting / Moments, 8:0.00}"
                    + $"{sum.Draws / Halting / Moments, 6}{sum.Triangles / Halting / Moments, 11}  {pass}"
            );
        return 0;
    }

    /// <returns>Processor time in milliseconds.</returns>
    internal static double TimeOf(bool allThreads) => TimeOf(allThreads ? AllThreads : ThisThread);

    private static double TimeOf(int clock)
    {
        _ = GetTime(clock, out TimeSpec time);
        return time.Seconds * 1000.0 + time.Nanoseconds / 1e6;
    }

    private readonly record struct TimeSpec(long Seconds, long Nanoseconds);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out TimeSpec time);
}
