using System;
using System.ComponentModel;
using System.Diagnostics;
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
        new BalanceTable(reports, NameOf).Write(AnsiConsole.Console);
        AnsiConsole.WriteLine($"{reports.Length} battles with seed {settings.Seed} in {watch.Elapsed.TotalSeconds:0} s");
        return true;
    }
}
