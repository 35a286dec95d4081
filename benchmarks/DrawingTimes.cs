/*
 * Compares the cost of whole engine frames with that of their bare graphics calls, and prints a
 * row for each scene. Run puts a CallRecorder between the renderer and the window's device, then
 * builds fields of figures and later battles, and passes each scene to Measure. Measure records
 * one frame and times the engine, the replayed calls and the engine with a blind device in turn.
 * The scene and Engine.Renderer are shared state, so each scene must be complete before it is
 * measured.
 */
using System.Diagnostics;
using System.Globalization;
using System.IO;
using Gantry;
using Gantry.Device;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures frame times of a crowd on the board. To compare, it also measures a loop that only repeats the same graphics calls. Needs a
/// display and packed content.
/// </summary>
internal static class DrawingTimes
{
    private const int Frames = 30;
    private const int Rounds = 5;

    public static int Run()
    {
        Folders.Assets = Repository.Find("packed")!;
        using GameWindow? window = MeasuredWindow.Open("drawing times");
        if (window == null)
            return 1;
        window.Poll();
        CallRecorder recorder = new(window.MakeDevice());
        using SceneRenderer renderer = new(recorder) { Oversize = 1 };
        Engine.Renderer = renderer;
        string drawnBy = recorder.IsSoftware ? "the processor" : "a graphics chip";
        Console.WriteLine($"{Display.Width} × {Display.Height}, drawn by {drawnBy}, milliseconds a frame, medians of {Rounds} rounds");
        Console.WriteLine(
            $"{"figures", 12}{"calls", 8}{"triangles", 11}{"engine", 9}{"only calls", 12}{"ratio", 8}"
                + $"{"engine without drawing", 25}{"processor time", 17}"
        );
        // The field with 0 figures shows what the board alone costs, as a base for the other rows.
        foreach (int count in (ReadOnlySpan<int>)[0, 30, 60, 100])
        {
            MakeField(count);
            Measure(count.ToString(CultureInfo.InvariantCulture), recorder, renderer);
        }
        // Removes the last crowd, which would otherwise be drawn and measured along with the
        // battles.
        Engine.DestroyNow(field);
        // The counts must ascend: BattleOfMany keeps the running battle and only adds units up to
        // the given number, so 300 builds on the 60 before.
        foreach (int count in (ReadOnlySpan<int>)[60, 300])
        {
            BattleOfMany.Begin(count);
            Measure($"battle {count}", recorder, renderer);
        }
        return 0;
    }

    private static void Measure(string what, CallRecorder recorder, SceneRenderer renderer)
    {
        // The result is dropped. These frames let the new scene settle before a frame is recorded.
        Time(Frames, () => Engine.Step(1 / 60.0));
        // The recorder also counted the draws of the warm-up frames, so without this the printed
        // calls and triangles would cover more than one frame.
        recorder.Forget();
        recorder.IsRecording = true;
        Engine.Step(1 / 60.0);
        recorder.IsRecording = false;
        (int draws, int triangles) = (recorder.Draws, recorder.Triangles);

        // The kinds of measurement take turns, so that other programs on this computer slow them all alike. The processor time of all
        // threads shows what a frame costs even on a busy computer.
        double[] engine = new double[Rounds];
        double[] processorTime = new double[Rounds];
        double[] onlyCalls = new double[Rounds];
        double[] withoutDrawing = new double[Rounds];
        using SceneRenderer nothing = new(new BlindDevice { IsSoftware = recorder.IsSoftware });
        for (int i = 0; i < Rounds; i++)
        {
            double before = Process.GetCurrentProcess().TotalProcessorTime.TotalMilliseconds;
            // This is set in the game, too. Without a graphics chip, the renderer may then draw figures in the interface only in every
            // second frame.
            Clock.IsLive = true;
            engine[i] = Time(Frames, () => Engine.Step(1 / 60.0));
            Clock.IsLive = false;
            // Sums up the time of all threads, so it can exceed the elapsed time in `engine`. The
            // division gives a value for one frame, as Time does.
            processorTime[i] = (Process.GetCurrentProcess().TotalProcessorTime.TotalMilliseconds - before) / Frames;
            // Repeats the one recorded frame 30 times, while the engine's series goes on through
            // 30 successive frames.
            onlyCalls[i] = Time(Frames, recorder.Replay);
            Engine.Renderer = nothing;
            withoutDrawing[i] = Time(Frames, () => Engine.Step(1 / 60.0));
            // The next round must draw to the window again, and `nothing` is disposed when this
            // method ends, so the engine must not keep it.
            Engine.Renderer = renderer;
        }
        // With 5 rounds this takes index 2 of the sorted times, the middle one. An even number of
        // rounds would give the upper of the two middle values.
        double MedianOf(double[] times) => times.Order().ElementAt(Rounds / 2);
        Console.WriteLine(
            $"{what, 12}{draws, 8}{triangles, 11}{MedianOf(engine), 9:0.00}{MedianOf(onlyCalls), 12:0.00}"
                + $"{MedianOf(engine) / MedianOf(onlyCalls), 8:0.00}{MedianOf(withoutDrawing), 25:0.00}{MedianOf(processorTime), 17:0.00}"
        );
    }

    private static double Time(int frames, Action frame)
    {
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < frames; i++)
            frame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames;
    }

    /// <summary>
    /// Root of the current scene, with the camera, board and figures below it, so that destroying
    /// it removes them together.
    /// </summary>
    private static SceneObject? field;

    private static void MakeField(int count)
    {
        Engine.DestroyNow(field);
        field = Engine.New("field");
        SceneCamera camera = Engine.New("camera", field.Transform).Add<SceneCamera>();
        camera.FieldOfView = 30;
        camera.Near = 14;
        camera.Far = 600;
        camera.Transform.Euler = new Vec3(46, -90, 0);
        Vec3 lookedAt = new(2.1f, 0, 0);
        // Steps back from the point looked at along the view direction, so that this point lies
        // 55.4 units ahead in the middle of the picture. The angles must be set before, as Forward
        // depends on them.
        camera.Transform.Position = lookedAt - camera.Transform.Forward * 55.4f;
        Engine.Copy(Assets.Load<Blueprint>("maps/saucer-green")!, field.Transform);

        // Templates of animated figures.
        Blueprint[] templates = Directory
            .GetFiles(Path.Combine(Folders.Assets, "models"))
            .Select(f => Assets.Load<Blueprint>("models/" + Path.GetFileNameWithoutExtension(f))!)
            .Where(t => t.Root.Get<ClipPlayer>() != null && t.Root.Named("body") != null)
            .ToArray();
        for (int i = 0; i < count; i++)
        {
            SceneObject figure = Engine.Copy(templates[i % templates.Length], field.Transform);
            // Rows of nine: figure 20 gets column 2 and row 2, and so stands at x = -9 + 4.4 =
            // -4.6 and z = -18 + 6.4 = -11.6.
            int column = i % 9;
            int row = i / 9;
            figure.Transform.LocalPosition = new Vec3(-9 + column * 2.2f, 0, -18 + row * 3.2f);
            figure.Transform.LocalScale = new Vec3(1.2f);
            figure.Get<MeshView>()!.Side = i % 2 == 0 ? Side.Own : Side.Enemy;
            figure.Get<ClipPlayer>()!.Play("run");
        }
    }
}
