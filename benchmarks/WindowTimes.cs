using System.Diagnostics;
using System.IO;
using Gantry;
using Gantry.Drawing;
using RuneClash.Ui;
using Trellis;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures how fast windows open and a long chat scrolls, and what an open window costs while nothing happens. Needs no display, and
/// doesn't measure drawing.
/// </summary>
internal static class WindowTimes
{
    private const int Messages = 1000;
    private const int Frames = 600;

    public static int Run()
    {
        Folders.Assets = ContentFolder.FindRepositoryFolder("packed");
        Log.ToConsole = false;
        Opening();
        Chat();
        return 0;
    }

    private static void Opening()
    {
        Engine.Reset();
        GUIMgr manager = GUIMgr.New(UiRoot.NewStage());
        // Opens a small window first, which loads pictures and types that all windows use. A player has these before he opens a window.
        manager.ShowUI<GUIWindow_PopupOk>();
        Frame();
        manager.CloseUI<GUIWindow_PopupOk>();

        double first = Open(manager);
        int widgets = manager.GetLastWindow()!.Obj.All<UIWidget>(true).Count;
        double[] later =
        [
            .. Enumerable
                .Range(0, 20)
                .Select(_ =>
                {
                    manager.CloseUI<GUIWindow_Crowded>();
                    Frame();
                    return Open(manager);
                }),
        ];
        double median = later.Order().ElementAt(later.Length / 2);
        Console.WriteLine(
            $"a window of {widgets} widgets: {first:0.0} ms the first time, then {median:0.00} ms (at most {later.Max():0.00})"
        );

        for (int i = 0; i < 60; i++)
            Frame();
        long before = GC.GetAllocatedBytesForCurrentThread();
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Frames; i++)
            Frame();
        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        Console.WriteLine(
            $"open and at rest: {time:0.000} ms and {(GC.GetAllocatedBytesForCurrentThread() - before) / Frames} bytes a frame"
        );
    }

    /// <summary>Opens a window. Returns the milliseconds from the call to the end of the frame that shows it.</summary>
    private static double Open(GUIMgr manager)
    {
        long start = Stopwatch.GetTimestamp();
        manager.ShowUI<GUIWindow_Crowded>();
        Frame();
        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        return manager.IsShow<GUIWindow_Crowded>() ? time : throw new InvalidDataException("the window did not open");
    }

    private static void Chat()
    {
        Engine.Reset();
        long start = Stopwatch.GetTimestamp();
        GUIMultipleScrollView chat = ChatDemo.NewChat(UiRoot.NewStage(), Messages);
        Frame();
        Console.WriteLine($"a chat of {Messages} messages: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms to open");
        double[] times = new double[Frames];
        for (int i = 0; i < Frames; i++)
        {
            start = Stopwatch.GetTimestamp();
            chat.m_ScrollView!.MoveRelative(new(0, -60, 0));
            Frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        Console.WriteLine(
            $"scrolled by 60 units a frame: {times.Percentile(50):0.00} ms a frame, "
                + $"99 of 100 below {times.Percentile(99):0.00}, the longest {times[^1]:0.00}"
        );
    }

    private static void Frame() => Engine.Step(1 / 60.0);
}
