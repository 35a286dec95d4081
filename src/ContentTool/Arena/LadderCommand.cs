using System.ComponentModel;
using System.Globalization;
using System.Threading;
using System.Threading.Tasks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Lets each difficulty play against the one below it, and a simple person against them all, with the decks that players meet.")]
public sealed class LadderCommand : ArenaCommand<LadderCommand.Settings>
{
    private static readonly enumDifficulty[] Rungs = [enumDifficulty.BEGINNER, enumDifficulty.EASY, enumDifficulty.NORMAL, enumDifficulty.HARD];

    public sealed class Settings : ArenaSettings
    {
        [CommandOption("--matches <NUMBER>"), Description("Battles for each step of the ladder."), DefaultValue(200)]
        public int Matches { get; init; }

        [CommandOption("--person"), Description("Only the battles of the simple person.")]
        public bool OnlyPerson { get; init; }
    }

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        int[] heralds = Contender.HeraldIds();
        Table table = new Table().Border(TableBorder.Simple).AddColumns("Difficulty", "against", "wins", "draws");
        bool ordered = true;
        for (int rung = settings.OnlyPerson ? Rungs.Length : 1; rung < Rungs.Length; rung++)
        {
            enumDifficulty upper = Rungs[rung];
            MatchReport[] reports = Play(settings, heralds, herald => Contender.FromTraining(herald, upper), Rungs[rung - 1]);
            double wins = Wins(reports, side => side.Difficulty == upper), draws = Draws(reports);
            ordered &= wins + (draws / 2) > 0.5;
            table.AddRow(Name(rung), Name(rung - 1), Percent(wins), Percent(draws));
        }
        foreach (enumDifficulty rung in Rungs)
        {
            MatchReport[] reports = Play(settings, heralds, herald => SimplePlayer.With(herald), rung);
            table.AddRow("a simple person", rung.ToString().ToLowerInvariant(), Percent(Wins(reports, side => side.Hand != null)), Percent(Draws(reports)));
        }
        AnsiConsole.Write(table);
        return ordered;
    }

    private static double Wins(MatchReport[] reports, Func<Contender, bool> of) =>
        reports.Count(report => report.Winner != enumTeam.Unknown && of(report.Winner == enumTeam.Blue ? report.Blue : report.Red)) / (double)reports.Length;

    private static double Draws(MatchReport[] reports) => reports.Count(report => report.Winner == enumTeam.Unknown) / (double)reports.Length;

    private static string Name(int rung) => Rungs[rung].ToString().ToLowerInvariant();

    private static string Percent(double share) => share.ToString("0.0 %", CultureInfo.InvariantCulture);

    private static MatchReport[] Play(Settings settings, int[] heralds, Func<int, Contender> upper, enumDifficulty lower)
    {
        MatchReport[] reports = new MatchReport[settings.Matches];
        Parallel.For(0, reports.Length, i =>
        {
            // Both sides go through all Heralds, and each side of the field through both difficulties.
            Contender a = upper(heralds[i / 2 % heralds.Length]);
            Contender b = Contender.FromTraining(heralds[i / 2 / heralds.Length % heralds.Length], lower);
            reports[i] = BalanceRun.Play(i % 2 == 0 ? a : b, i % 2 == 0 ? b : a, settings.Seed * 1000 + i);
        });
        return reports;
    }
}
