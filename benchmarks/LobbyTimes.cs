using System.Diagnostics;
using Gantry;
using RuneClash.App;
using RuneClash.Lobby;
using RuneClash.Ui;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures how fast the lobby and its windows open, how fast long lists scroll, and what the lobby costs in each frame. Needs no display,
/// and doesn't measure drawing.
/// </summary>
internal static class LobbyTimes
{
    private const int Openings = 20;
    private const int Frames = 600;

    /// <summary>Longest allowed result of <see cref="Open{T}"/>, in milliseconds.</summary>
    private const double Due = 50;

    /// <summary>Longest allowed result of <see cref="OpenRanking"/>, in milliseconds.</summary>
    private const double DueOfRanking = 100;

    private const int Rankers = 1000;

    /// <summary>Units by which a list is scrolled in each frame.</summary>
    private const int Step = 60;

    public static int Run()
    {
        Folders.Assets = ContentFolder.FindRepositoryFolder("packed");
        Log.ToConsole = false;
        long start = Stopwatch.GetTimestamp();
        ShopDemos.Enter(static () => { });
        while (MainUI.Shown == null)
            Frame();
        Console.WriteLine($"the lobby is open after {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms, tables included");
        // Waits until the Herald has arrived and greeted the player.
        for (int i = 0; i < 120; i++)
            Frame();

        double longest = new[]
        {
            Open<GUIWindow_MainUIPopupMenu>(),
            Open<GUIWindow_PopupSelectTraning>(),
            Open<GUIWindow_PopupEventList>(),
            Open<GUIWindow_LumenTV>(),
            Open<GUIWindow_PopupSetting>(),
            Open<GUIWindow_PopupSimpleDeckSelect>(),
            Open<GUIWindow_PopupMastery>(),
            Open<GUIWindow_Challenge>(),
            Open<GUIWindow_PopupNickInput>(),
            Open<GUIWindow_PopupOkCancel>(),
            Open<GUIWindow_Shop>(),
        }.Max();
        Console.WriteLine($"the slowest: {longest:0.0} ms of {Due:0}");

        RunThroughPass();
        double ranking = OpenRanking();
        start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Frames; i++)
            Frame();
        Console.WriteLine($"the lobby at rest: {Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames:0.000} ms a frame");
        return longest <= Due && ranking <= DueOfRanking ? 0 : 1;
    }

    /// <returns>Milliseconds of the longest frame while the window opened for the first time.</returns>
    private static double Open<T>()
        where T : GUIWindow, new()
    {
        double[] times = new double[Openings];
        for (int i = 0; i < Openings; i++)
        {
            times[i] = LongestFrame(static () => MainSystem.GUIMgr.ShowUI<T>());
            MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<T>());
            for (int wait = 0; wait < 20; wait++)
                Frame();
        }
        Console.WriteLine($"{typeof(T).Name}: {times[0]:0.0} ms the first time, then {MedianOfLater(times):0.0}");
        return times[0];
    }

    /// <summary>Measures scrolling through the season pass.</summary>
    private static void RunThroughPass()
    {
        PassDemos.ShowAll();
        for (int i = 0; i < 60; i++)
            Frame();
        Scroll("the pass", MainSystem.GUIMgr.GetUI<GUIWindow_LumenPass>()!.GetUI<LumenPassWindow>()!.rowScroll!, new(-Step, 0, 0));
        MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_LumenPass>());
        for (int i = 0; i < 60; i++)
            Frame();
    }

    /// <returns>Milliseconds of the longest frame while the ranking opened for the first time.</returns>
    private static double OpenRanking()
    {
        K.HTTP.RankInfo[] rankers = [.. SeasonDemos.Rankers(Rankers)];
        double[] times = new double[Openings];
        for (int i = 0; i < Openings; i++)
        {
            times[i] = LongestFrame(() => SeasonDemos.ShowRanking(50, 8, rankers));
            if (i == Openings - 1)
                Scroll(
                    "the ranking",
                    MainSystem.GUIMgr.GetUI<GUIWindow_RankInfo>()!.GetUI<GUIRankInfo>()!.Obj_RankInfo!.ScrollView_Rank!,
                    new(0, Step, 0)
                );
            MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_RankInfo>());
            for (int wait = 0; wait < 20; wait++)
                Frame();
        }
        Console.WriteLine($"a ranking of {Rankers}: {times[0]:0.0} ms of {DueOfRanking:0} the first time, then {MedianOfLater(times):0.0}");
        return times[0];
    }

    /// <summary>Scrolls a list by the length of all its rows.</summary>
    private static void Scroll(string what, UIReuseScrollView list, Vec3 step)
    {
        float rowSize = step.X == 0 ? list.ScaledCellHeight : list.ScaledCellWidth;
        double[] times = new double[(int)(list.ItemCount * rowSize / Step)];
        for (int i = 0; i < times.Length; i++)
        {
            long start = Stopwatch.GetTimestamp();
            list.MoveRelative(step);
            Frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        Console.WriteLine(
            $"{what}, {list.ItemCount} rows, scrolled by {Step} units a frame: {times.Percentile(50):0.00} ms a frame, "
                + $"99 of 100 below {times.Percentile(99):0.00}, the longest {times[^1]:0.00}"
        );
    }

    private static double MedianOfLater(double[] times) => times.Skip(1).Order().ToArray().Percentile(50);

    /// <summary>Opens a window and lets its animation run.</summary>
    private static double LongestFrame(Action open)
    {
        double longest = 0;
        long start = Stopwatch.GetTimestamp();
        open();
        for (int i = 0; i < 20; i++)
        {
            Frame();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            start = Stopwatch.GetTimestamp();
        }
        return longest;
    }

    private static void Frame() => Engine.Step(1 / 60.0);
}
