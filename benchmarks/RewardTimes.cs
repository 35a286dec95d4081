using System.Diagnostics;
using System.IO;
using Gantry;
using Gantry.Device;
using K.HTTP;
using K.Logic;
using RuneClash.App;
using RuneClash.Lobby;
using RuneClash.Ui;

namespace RuneClash.Benchmarks;

/// <summary>Measures frames while a box of 40 rewards opens and while a mailbox of 500 letters scrolls. Needs a display.</summary>
internal static class RewardTimes
{
    private const int Letters = 500;

    /// <summary>Longest allowed time of a frame while a box opens, in milliseconds.</summary>
    private const double BoxDue = 33;

    /// <summary>Longest allowed time of a frame while the mailbox scrolls, in milliseconds.</summary>
    private const double MailDue = 1000 / 60.0;

    public static int Run()
    {
        Folders.Assets = ContentFolder.FindRepositoryFolder("packed");
        Log.ToConsole = false;
        using GameWindow? window = MeasuredWindow.Open("reward times");
        if (window == null)
            return 1;
        window.Poll();
        using SceneRenderer renderer = new(window.MakeDevice());
        foreach (bool isDrawn in (ReadOnlySpan<bool>)[false, true])
        {
            Engine.Renderer = isDrawn ? renderer : null;
            Console.WriteLine(isDrawn ? "with drawing:" : "without drawing:");
            Begin("lobby");
            // for comparison with the other windows
            List<double> lobbyFrames = [.. Enumerable.Range(0, 120).Select(static _ => Time(static () => { }))];
            Tell("the lobby alone", lobbyFrames, BoxDue);
            OpenBox();
            ScrollMail();
        }
        return 0;
    }

    /// <param name="what">"lobby" for the lobby alone, "box" or "mail" for the lobby behind that window.</param>
    public static void Begin(string what)
    {
        LobbyDemos.Lobby();
        while (MainUI.Shown == null)
            Frame();
        if (what == "box")
            ShowBox();
        if (what == "mail")
        {
            MailDemos.Fill(MailDemos.Many(Letters));
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>();
            MainSystem.HttpClient?.Clear();
        }
        for (int i = 0; i < 60; i++)
            Frame();
    }

    private static void ShowBox()
    {
        CardProperty[] cards = [.. DB.Instance.cardTable.Values.Where(static card => card.CARD_TYPE != enumCardType.HERALD).Take(39)];
        BoxDemos.OpenBox(
            grade: 5,
            [
                new()
                {
                    type = REWARD_TYPE.ITEM,
                    id = UserData.GoldItemId,
                    amount = 900,
                    receive = 900,
                },
                .. cards.Select(static card => new Reward
                {
                    type = REWARD_TYPE.CARD,
                    id = card.CARD_ID,
                    amount = 2,
                    receive = 2,
                }),
            ]
        );
    }

    private static void OpenBox()
    {
        // In the second round all pictures are loaded, as for a player who has opened a box before.
        for (int round = 0; round < 2; round++)
        {
            List<double> times = [];
            times.Add(Time(ShowBox));
            PopupRewardBox box = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;
            while (box.m_state != PopupRewardBox.State.Done)
                times.Add(Time(box.m_state == PopupRewardBox.State.Next ? box.OnClick_NextBtn : static () => { }));
            box.OnBack();
            Tell(round == 0 ? "a box of 40, the first time" : "a box of 40 once more", times, BoxDue);
        }
    }

    private static void ScrollMail()
    {
        MailDemos.Fill(MailDemos.Many(Letters));
        List<double> times = [Time(static () => MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>())];
        Console.WriteLine($"a mailbox of {Letters} letters opens in {times[0]:0.0} ms");
        MainSystem.HttpClient?.Clear();
        for (int i = 0; i < 30; i++)
            Frame();
        UIReuseScrollView list = MainSystem.GUIMgr.GetUI<GUIWindow_PopupMessage>()!.GetUI<PopupMessage>()!.messageListScrollView!;
        times.Clear();
        for (int i = 0; i < 600; i++)
            times.Add(Time(() => list.MoveRelative(new(0, 60, 0))));
        Tell("scrolled by 60 units a frame", times, MailDue);
        MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_PopupMessage>());
    }

    /// <summary>Runs the action and one frame.</summary>
    /// <returns>Processor time of all threads in milliseconds, at least 0.1, but at most the elapsed time.</returns>
    private static double Time(Action first)
    {
        TimeSpan before = Process.GetCurrentProcess().TotalProcessorTime;
        long start = Stopwatch.GetTimestamp();
        first();
        Frame();
        // Processor time hardly depends on what else the computer does. But on some systems its clock is too coarse for short frames, so
        // the elapsed time limits the result.
        double elapsed = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        double processorTime = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds;
        return Math.Min(elapsed, Math.Max(processorTime, 0.1));
    }

    private static void Tell(string what, List<double> times, double due)
    {
        double[] sorted = [.. times.Order()];
        Console.WriteLine(
            $"{what}: {sorted.Length} frames, median {sorted.Percentile(50):0.0} ms, 99 of 100 below {sorted.Percentile(99):0.0}, "
                + $"the longest {sorted[^1]:0.0}, {sorted.Count(time => time > due)} over {due:0.0}"
        );
    }

    private static void Frame() => Engine.Step(1 / 60.0);
}
