using System.Diagnostics;
using Gantry;
using Gantry.Device;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures how long each frame takes while a recorded battle is watched, with and without drawing, at normal speed and four times as fast.
/// Without a display the program ends. If the window can't be opened for another reason, nothing is drawn.
/// </summary>
internal static class ReplayTimes
{
    /// <summary>Seconds of a frame.</summary>
    private const double Frame = 1 / 60.0;

    /// <summary>Seconds of the battle that are watched at each speed. Only the second half of them is drawn.</summary>
    private const int BattleSeconds = 40;

    public static int Run()
    {
        Folders.Assets = Repository.Find("packed")!;
        Log.ToConsole = false;
        using GameWindow? window = GameWindow.Open("replay times", 1600, 900, out _);
        window?.Poll();
        using SceneRenderer renderer = new(window?.MakeDevice() ?? new BlindDevice());
        using SceneRenderer nothing = new(new BlindDevice());
        Engine.Renderer = renderer;
        Demos.Find("PlaybackDemos.Middle")!();
        ReplayInGameUI controls = SceneGame.Instance!.inGameUI!.replayInGameUI!;
        Console.WriteLine($"{"milliseconds a frame", 26}{"median", 9}{"1 of 100", 10}{"longest", 9}");
        foreach (float speed in (ReadOnlySpan<float>)[1, 4])
        {
            controls.SetGameSpeed(speed);
            foreach (bool isDrawn in (ReadOnlySpan<bool>)[false, true])
            {
                Engine.Renderer = isDrawn ? renderer : nothing;
                Measure($"x{speed}{(isDrawn && window != null ? ", drawn" : "")}", speed);
            }
        }
        return 0;
    }

    private static void Measure(string what, float speed)
    {
        double[] times = new double[(int)(BattleSeconds / 2 / speed / Frame)];
        int firstFrame = MainSystem.GameMain.Simulator_.CurrentFrameCount;
        for (int i = 0; i < times.Length; i++)
        {
            long start = Stopwatch.GetTimestamp();
            Engine.Step(Frame);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        int played = MainSystem.GameMain.Simulator_.CurrentFrameCount - firstFrame;
        Console.WriteLine(
            $"{what, 26}{times.Percentile(50), 9:0.0}{times.Percentile(99), 10:0.0}{times[^1], 9:0.0}   "
                + $"{(double)played / GameConfig.FramesPerSecond:0.0} s of battle in {times.Length * Frame:0.0} s"
        );
    }
}
