/*
 * Simulates battles between Heralds and prints how they and their cards fare. ArenaCommand.Execute
 * starts the game host and then calls Fight, which lets a BalanceRun play all battles, writes them
 * to a file if wanted, and gives the reports to BalanceTable. Fight returns true once the battles
 * are played, but Execute still reports a failure if the battle logic has logged an error.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.IO;
using System.Threading;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Plays thousands of battles on all cores and shows which Heralds and cards are too strong or too weak.")]
public sealed class BalanceCommand : ArenaCommand<BalanceCommand.Settings>
{
    public sealed class Settings : ArenaSettings
    {
        /// <summary>
        /// The totals in the description stand for 25 pairings: 80 * 25 = 2,000 and 400 * 25 =
        /// 10,000. They must change with the number of pairings.
        /// </summary>
        [
            CommandOption("--matches <NUMBER>"),
            Description(
                "Battles for each pair of Heralds, on each side. 80 make 2,000 in all, 400 make 10,000, with results that are exact to 2 %."
            ),
            DefaultValue(80),
            AtLeastOne
        ]
        public int Matches { get; init; }

        [CommandOption("--level <NUMBER>"), Description("The level of all cards, Heralds and towers."), DefaultValue(1)]
        public int Level { get; init; }

        [
            CommandOption("--list <FILE>"),
            Description(
                "Also writes each battle as a line: result, Heralds, decks, and a hash of its last frame. If a change only "
                    + "makes the rules faster, all lines stay the same."
            )
        ]
        public string? List { get; init; }
    }

    /// <summary>
    /// The default of 80 already counts as long, so Execute repeats the command in a
    /// LearningProcess. With 79 it stays in this process.
    /// </summary>
    protected override bool IsLong(Settings settings) => settings.Matches >= 80;

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        // The highest level comes from the game's tables, so this check has to wait until Execute
        // has started the host. IsLevel has already printed the reason.
        if (!IsLevel(settings.Level))
            return false;
        BalanceRun run = new(settings.Seed, settings.Matches, settings.Level);
        Stopwatch watch = Stopwatch.StartNew();
        // CPU time of the whole process, summed over its threads. It can exceed the elapsed time:
        // 80 s of CPU time for 2,000 battles give 40.0 ms each, even if only 10 s have passed.
        TimeSpan worked = Environment.CpuUsage.TotalTime;
        // Needs a value here, because the compiler doesn't count an assignment inside the lambda
        // below.
        MatchReport[] reports = [];
        if (AnsiConsole.Profile.Capabilities.Interactive)
        {
            AnsiConsole
                .Progress()
                .AutoClear(true)
                .Start(progress =>
                {
                    ProgressTask bar = progress.AddTask("Playing", maxValue: run.Count);
                    reports = run.Play(() => bar.Increment(1), cancellation);
                });
        }
        else
        {
            reports = run.Play(null, cancellation);
        }
        if (settings.List != null)
            File.WriteAllLines(
                settings.List,
                reports.Select(Line).Prepend("WINNER,SECONDS,END,BLUE_HERALD,RED_HERALD,BLUE_DECK,RED_DECK,LAST_FRAME")
            );
        new BalanceTable(reports, NameOf).Write(AnsiConsole.Console);
        worked = Environment.CpuUsage.TotalTime - worked;
        AnsiConsole.WriteLine(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{reports.Length} battles with seed {settings.Seed} in {watch.Elapsed.TotalSeconds:0} s, "
                    + $"{worked.TotalMilliseconds / reports.Length:0.0} ms of CPU time each"
            )
        );
        return true;
    }

    /// <summary>
    /// The order of the fields must match the header in Fight. Decks are joined with '-', because a
    /// comma would begin a new field. Seconds are rounded to whole numbers, and the hash is padded
    /// to 16 hex digits, so 255 becomes 00000000000000ff.
    /// </summary>
    private static string Line(MatchReport report) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"{report.Winner},{report.Seconds:0},{report.End},{report.Blue.HeraldId},{report.Red.HeraldId},"
                + $"{string.Join('-', report.BluePlays.Keys)},{string.Join('-', report.RedPlays.Keys)},{report.LastFrame:x16}"
        );
}
