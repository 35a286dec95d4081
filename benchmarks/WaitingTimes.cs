/*
 * Times two waits with the real game. Run first starts the game repeatedly as a separate process,
 * and Start watches its error output for the line about the first picture. Then Run opens a window
 * in this process, where the coroutine GoToAndFro switches between title and lobby, and Change
 * times each switch. Tell turns each series into a median with its range.
 */
using System.Collections;
using System.Diagnostics;
using System.IO;
using Gantry;
using Gantry.Device;
using RuneClash.App;
using RuneClash.Lobby;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures how long a player waits from <c>./play</c> to the first picture, and for a change of scenes without its fades. Needs a display.
/// </summary>
internal static class WaitingTimes
{
    private const int Starts = 5;
    private const int Changes = 5;

    public static int Run()
    {
        string root = Repository.Find("")!;
        string data = Directory.CreateTempSubdirectory("player-").FullName;
        // Ignores the first start, because the game may have to be built for it.
        double[] starts = [.. Enumerable.Range(0, Starts + 1).Select(_ => Start(root, data)).Skip(1)];
        Console.WriteLine($"./play to the first picture: {Tell(starts)}");
        Directory.Delete(data, true);

        MainSystem.Begin = static () =>
        {
            DemoPlayer.SignIn();
            MainSystem.Instance!.RunRoutine(GoToAndFro());
        };
        return MeasuredWindow.Play("waiting times") ? 0 : 1;
    }

    /// <returns>Milliseconds.</returns>
    private static double Start(string root, string data)
    {
        // Taken before the process is created, so launching the script counts, too.
        long start = Stopwatch.GetTimestamp();
        using Process game = Process.Start(
            new ProcessStartInfo(Path.Combine(root, "play"), ["--data", data])
            {
                RedirectStandardError = true,
                RedirectStandardOutput = true,
            }
        )!;
        // ReadLine blocks until a line arrives and returns null once the stream ends, which leads
        // to the exception below.
        while (game.StandardError.ReadLine() is { } line)
        {
            if (!line.Contains("first picture", StringComparison.Ordinal))
                continue;
            double passed = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // Kills child processes as well, since the script may run the game as one. The time
            // was taken before, so shutting down isn't counted.
            game.Kill(true);
            game.WaitForExit();
            return passed;
        }
        throw new InvalidOperationException("The game ended before its first picture.");
    }

    private static IEnumerator GoToAndFro()
    {
        List<double> toLobby = [];
        List<double> toTitle = [];
        // Only reaches a known starting scene; its time goes into a list that nobody reads.
        yield return Change(SceneEnum.Title, []);
        // A player can't leave the title before it is ready.
        while (MainSystem.SceneBase_ is SceneTitle { IsReady: false })
            yield return null;
        // Runs Changes + 1 = 6 rounds. Index 0 is reported as the first time, which leaves 5
        // values for the median.
        for (int i = 0; i <= Changes; i++)
        {
            yield return Change(SceneEnum.Lobby, toLobby);
            yield return Change(SceneEnum.Title, toTitle);
        }
        Console.WriteLine($"title to lobby, beyond the fades: {toLobby[0]:0} ms the first time, then {Tell(toLobby.Skip(1))}");
        Console.WriteLine($"lobby to title, beyond the fades: {toTitle[0]:0} ms the first time, then {Tell(toTitle.Skip(1))}");
        Engine.Quit();
    }

    private static IEnumerator Change(SceneEnum next, List<double> times)
    {
        double waited = 0;
        long last = Stopwatch.GetTimestamp();
        MainSystem.ChangeScene(next, LoadingUI.FadeInOut);
        while (MainSystem.SceneChanging)
        {
            // Read before the yield, because the time measured after it belongs to the frame that
            // starts here.
            bool isFading = MainSystem.SceneBase_ is { IsRunningFade: true };
            yield return null;
            long now = Stopwatch.GetTimestamp();
            if (!isFading)
                waited += Stopwatch.GetElapsedTime(last, now).TotalMilliseconds;
            // Moves on after fading frames, too, or their time would be added to the next frame
            // that counts. A 16 ms fading frame followed by a 40 ms one without fade adds 40.
            last = now;
        }
        times.Add(waited);
        yield return Wait.Seconds(2);
    }

    private static string Tell(IEnumerable<double> times)
    {
        // The middle of the sorted values is the median: 300, 200, 250, 400, 220 gives "250 ms
        // (200 to 400)". Needs at least one value.
        double[] sorted = [.. times.Order()];
        return $"{sorted[sorted.Length / 2]:0} ms ({sorted[0]:0} to {sorted[^1]:0})";
    }
}
