using System.Diagnostics;
using System.IO;
using System.Threading.Tasks;
using RuneClash.Net;
using RuneClash.Tests.Live;

namespace RuneClash.Benchmarks;

/// <summary>
/// Two whole games fight a battle over the real server, in real time. Measures the time from playing a card to its effect in the opponent's
/// game, and how long a player who left needs to catch up with the battle.
/// </summary>
internal static class LiveTimes
{
    /// <summary>Seconds of battle after which one of the players leaves. He comes back at once.</summary>
    private const int LeaveAt = 180;

    /// <summary>If a card is played again after more seconds than this, it was refused before, and its time starts anew.</summary>
    private const int LongestWait = 3;

    /// <summary>For each card that has had no effect yet, the time at which it was played.</summary>
    private static readonly Dictionary<long, long> pressed = [];

    /// <summary>Milliseconds from playing a card to its effect in the opponent's game.</summary>
    private static readonly List<double> delays = [];

    public static int Run()
    {
        string folder = Directory.CreateTempSubdirectory("home-").FullName;
        string packed = ContentFolder.FindRepositoryFolder("packed");
        Environment.SetEnvironmentVariable("RUNECLASH_HOME", folder);
        HomeSettings settings = HomeSettings.Load(folder);
        settings.lessons = false;
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), K.Logic.JsonFields.ToJson(settings));
        using HomeServerLink link = new(folder);
        if (!link.Open().GetAwaiter().GetResult())
            return 1;
        Task one = Play("one", int.MaxValue, TimeCard);
        Task other = Play("other", LeaveAt, TimeCard);
        other.Wait();
        List<double> measured = [.. delays.Order()];
        Console.WriteLine(
            $"from playing a card to its effect in the opponent's game: {measured.Percentile(50):0} ms, "
                + $"nine of ten within {measured.Percentile(90):0} ({measured.Count} cards, some of them refused at first; "
                + $"the rules themselves delay a card by {K.Logic.GameConfig.Instance.UnitCreateDelayMs} ms)"
        );
        Task returned = Play("other", int.MaxValue, TellCatchUp);
        returned.Wait();
        one.Wait();
        link.Server?.Kill();
        return 0;

        Task Play(string player, int leaveAt, Action<string, long> tell)
        {
            return Task.Factory.StartNew(RunGame, TaskCreationOptions.LongRunning);

            void RunGame() =>
                OwnWorld.Run(
                    typeof(WindowlessGame),
                    nameof(WindowlessGame.Run),
                    player,
                    packed,
                    new Dictionary<string, long> { [PlayOption.LeaveAt] = leaveAt },
                    // these two get hashes and the outcome of the battle, which are not needed here
                    new List<ulong>(),
                    new Dictionary<string, long>(),
                    tell
                );
        }
    }

    private static void TellCatchUp(string what, long milliseconds)
    {
        if (what == "caught up")
            Console.WriteLine($"the returned player catches up with {LeaveAt} seconds of battle in {milliseconds} ms");
    }

    private static void TimeCard(string what, long card)
    {
        lock (pressed)
        {
            // The match refuses a card when there is not enough mana. It has no effect then, and the player may play it again later.
            bool isWaiting = pressed.TryGetValue(card, out long before) && Stopwatch.GetElapsedTime(before).TotalSeconds <= LongestWait;
            if (what == "press" && !isWaiting)
                pressed[card] = Stopwatch.GetTimestamp();
            else if (what == "effect" && pressed.Remove(card, out long start))
                delays.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
    }
}
