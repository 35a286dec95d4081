/*
 * Plays the steps of a start one after another in one process and prints the milliseconds of each.
 * Measure times a plain call, and MeasureAnswer builds on it for calls that answer through a
 * callback. Both return their time, which Run adds to the total for the way to the lobby. The
 * order matters, since the later steps use the SDK that the title step initializes. A separate
 * loop then times the log, and no limit is checked, so the result is 0 however long the steps
 * take.
 */
using System.Diagnostics;
using System.IO;
using Gantry;
using Orvick;
using RuneClash.App;
using VelmoraS;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures how long a start waits for the publisher's platform, from <see cref="MainSystem.LoadMain"/> to the lobby, and how long a line
/// of the game's log takes.
/// </summary>
internal static class PlatformTimes
{
    private const int Lines = 1000;

    public static int Run()
    {
        Folders.Assets = ContentFolder.FindRepositoryFolder("packed");
        Folders.Data = Directory.CreateTempSubdirectory("player-").FullName;
        Gantry.Log.ToConsole = false;
        MainSystem.Begin = static () => { };
        double total = Measure("hub and crash reports", MainSystem.LoadMain);
        // This frame and the call after it run outside Measure, so their time is missing from the
        // total.
        Engine.Step(1 / 60.0);
        MainSystem.Load_LogicMain();

        VelmoraSDK sdk = VelmoraSDK.Instance;
        total += Measure("title", () => sdk.Initialize(new()));
        total += MeasureAnswer("terms and sign-in", done => VelmoraSDK.ShowTermsOfService(_ => sdk.SignIn(_ => done())));
        total += MeasureAnswer(
            "permission for notifications and linked accounts",
            done =>
                sdk.GetAllowPush(
                    (_, _, _, _) =>
                    {
                        VelmoraSDK.GetConnectedChannels();
                        done();
                    }
                )
        );
        // Reading the properties is the work measured here; the tuple only makes each getter run,
        // and its value is dropped.
        total += Measure(
            "data for the login",
            () => _ = (sdk.GameToken_, sdk.Region, sdk.Country, sdk.JoinedCountry, sdk.Lang, sdk.DeviceId, sdk.TimeZone)
        );
        total += MeasureAnswer(
            "promotion and unfinished purchases",
            done =>
                VelmoraSDK.ShowPromotionView(
                    Promotion.MAIN,
                    state =>
                    {
                        // OPENED only reports that the view is there, so the wait goes on. Any
                        // other state starts the check of purchases, whose callback ends the
                        // measurement.
                        if (state != UIViewState.OPENED)
                            sdk.IAP_.CheckRemainTrasactions(done);
                    }
                )
        );
        Console.WriteLine($"from the hub to the lobby: {total:0.0} ms");

        Configuration.SetUseLog(true);
        // One line goes out before the clock starts, so that the cost of a first call stays out of
        // the average.
        MainSystem.LogManager.SendLog_GameStart(101, 7);
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Lines; i++)
            MainSystem.LogManager.SendLog_GameStart(101, 7);
        Console.WriteLine($"the longest line of the game's log: {Stopwatch.GetElapsedTime(start).TotalMilliseconds / Lines:0.000} ms");
        return 0;
    }

    private static double Measure(string what, Action once)
    {
        long start = Stopwatch.GetTimestamp();
        once();
        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Console.WriteLine($"{what}: {time:0.0} ms");
        return time;
    }

    /// <summary>Measures the time until <paramref name="ask"/> runs its callback, and steps frames meanwhile.</summary>
    private static double MeasureAnswer(string what, Action<Action> ask) =>
        Measure(
            what,
            () =>
            {
                bool isDone = false;
                ask(() => isDone = true);
                // If the callback runs within ask itself, no frame is stepped. There is no time
                // limit, so ask must lead to the callback at some point.
                while (!isDone)
                    Engine.Step(1 / 60.0);
            }
        );
}
