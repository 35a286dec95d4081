using System.Diagnostics;
using Gantry;
using Gantry.Device;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;
using Trellis;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures what the interface of a running battle costs in each frame. Series of frames with and without it take turns. Drawing by the
/// graphics chip is not included.
/// </summary>
internal static class HudTimes
{
    private const int Frames = 60;

    /// <summary>Frames to wait after the interface was shown or hidden, before the next measurement.</summary>
    private const int Settling = 6;
    private const int Rounds = 15;
    private const int Seed = 3;

    private static SceneObject Hud => SceneGame.Instance!.inGameUI!.Obj;

    public static int Run()
    {
        Folders.Assets = Repository.Find("packed")!;
        using SceneRenderer renderer = new(new BlindDevice());
        Engine.Renderer = renderer;
        MainSystem.Begin = static () =>
        {
            AiBattle.Choose(enumDifficulty.BEGINNER, Seed);
            AiBattle.Start();
        };
        MainSystem.LoadMain();
        while (SceneGame.Instance is not { IsPlayingGame: true })
            Engine.Step(1 / 60.0);
        Step(300);

        Console.WriteLine($"{"", 12}{"ms a frame", 14}{"without", 10}{"interface", 12}{"frames that allocate", 24}{"without", 10}");
        Measure("idle");
        GameHandCard card = SceneGame.Instance.bottomCardMgr!.handGrid!.Obj.All<GameHandCard>()[0];
        Feed.Move(Finger.PlaceOf(card.Obj));
        Feed.Press();
        Step(2);
        Feed.Move(new Vec2(Display.Width * 0.35f, Display.Height * 0.6f));
        Step(2);
        Measure("dragging", keepsHud: true);
        return 0;
    }

    /// <param name="keepsHud">Measures only with the interface. Hiding it would end the dragging of a card.</param>
    private static void Measure(string what, bool keepsHud = false)
    {
        double[] with = new double[Rounds];
        double[] without = new double[Rounds];
        double[] allocatingWith = new double[Rounds];
        double[] allocatingWithout = new double[Rounds];
        for (int i = 0; i < Rounds; i++)
        {
            (with[i], allocatingWith[i]) = Time();
            if (keepsHud)
                continue;
            Hud.SetActive(false);
            Step(Settling);
            (without[i], allocatingWithout[i]) = Time();
            Hud.SetActive(true);
            Step(Settling);
        }
        Console.WriteLine(
            $"{what, 12}{Median(with), 14:0.00}{Compared(Median(without), "0.00"), 10}"
                + $"{Compared(Median(with) - Median(without), "0.00"), 12}"
                + $"{Median(allocatingWith), 24:0%}{Compared(Median(allocatingWithout), "0%"), 10}"
        );

        string Compared(double value, string format) => keepsHud ? "-" : value.ToString(format);
    }

    private static double Median(double[] values) => values.Order().ElementAt(Rounds / 2);

    /// <returns>Average time of a frame, and the share of the frames that allocate memory.</returns>
    private static (double Milliseconds, double Allocating) Time()
    {
        int allocating = 0;
        long start = Stopwatch.GetTimestamp();
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < Frames; i++)
        {
            Engine.Step(1 / 60.0);
            long now = GC.GetAllocatedBytesForCurrentThread();
            if (now != bytes)
                allocating++;
            bytes = now;
        }
        return (Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames, (double)allocating / Frames);
    }

    private static void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            Engine.Step(1 / 60.0);
    }
}
