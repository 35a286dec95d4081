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
        [CommandOption("--matches <NUMBER>"), Description("Battles for each pair of Heralds, on each side. 80 make 2,000 in all, 400 make 10,000 (figures to within 2 %)."), DefaultValue(80)]
        public int Matches { get; init; }

        [CommandOption("--list <FILE>"), Description("Also writes each battle as a line: result for Blue, Heralds, decks.")]
        public string? List { get; init; }
    }

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        BalanceRun run = new(settings.Seed, Math.Max(1, settings.Matches));
        Stopwatch watch = Stopwatch.StartNew();
        MatchReport[] reports = [];
        if (AnsiConsole.Profile.Capabilities.Interactive)
        {
            AnsiConsole.Progress().AutoClear(true).Start(progress =>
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
            File.WriteAllLines(settings.List, reports.Select(Line).Prepend("WINNER,SECONDS,END,BLUE_HERALD,RED_HERALD,BLUE_DECK,RED_DECK"));
        new BalanceTable(reports, NameOf).Write(AnsiConsole.Console);
        AnsiConsole.WriteLine($"{reports.Length} battles with seed {settings.Seed} in {watch.Elapsed.TotalSeconds:0} s");
        return true;
    }

    private static string Line(MatchReport report) => string.Create(
        CultureInfo.InvariantCulture,
        $"{report.Winner},{report.Seconds:0},{report.End},{report.Blue.HeraldId},{report.Red.HeraldId},{string.Join('-', report.BluePlays.Keys)},{string.Join('-', report.RedPlays.Keys)}");
}
