using System;
using System.ComponentModel;
using System.Diagnostics;
using System.Linq;
using System.Threading;
using K.Logic;
using RuneClash.ContentTool.Host;
using RuneClash.ContentTool.Tables;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Plays thousands of battles on all cores and shows which Heralds and cards are too strong or too weak.")]
public sealed class BalanceCommand : Command<BalanceCommand.Settings>
{
    public sealed class Settings : CommandSettings
    {
        [CommandOption("--seed <NUMBER>"), Description("Repeats a run exactly."), DefaultValue(1)]
        public int Seed { get; init; }

        [CommandOption("--matches <NUMBER>"), Description("Battles for each pair of Heralds, on each side. 80 make 2,000 in all, 400 make 10,000 (figures to within 2 %)."), DefaultValue(80)]
        public int Matches { get; init; }

        [CommandOption("--content <FOLDER>"), Description("Where the texts lie; by default content/ of this checkout.")]
        public string? Content { get; init; }
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        PlainHost host = GameHost.Start(settings.Content);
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
        StringTexts names = new(host.Folder.ReadText("string/en/cards.csv") ?? "");
        new BalanceTable(reports, id => names.Get(DB.Instance.FindCardProperty(id)?.CARD_NAME_ID ?? "")).Write(AnsiConsole.Console);
        AnsiConsole.WriteLine($"{reports.Length} battles with seed {settings.Seed} in {watch.Elapsed.TotalSeconds:0} s");
        string[] errors = host.Log.Errors.Distinct().Take(20).ToArray();
        foreach (string error in errors)
            AnsiConsole.WriteLine("error: " + error);
        return errors.Length == 0 ? 0 : 1;
    }
}
