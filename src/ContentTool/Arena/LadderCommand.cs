using System.ComponentModel;
using System.Globalization;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using K.Logic;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Lets each difficulty play against the one below it, with the decks that players meet.")]
public sealed class LadderCommand : ArenaCommand<LadderCommand.Settings>
{
    private static readonly enumDifficulty[] Rungs = [enumDifficulty.BEGINNER, enumDifficulty.EASY, enumDifficulty.NORMAL, enumDifficulty.HARD];

    public sealed class Settings : ArenaSettings
    {
        [CommandOption("--matches <NUMBER>"), Description("Battles for each step of the ladder."), DefaultValue(200)]
        public int Matches { get; init; }
    }

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        int[] heralds = Contender.HeraldIds();
        Table table = new Table().Border(TableBorder.Simple).AddColumns("Difficulty", "against", "wins", "draws");
        bool ordered = true;
        for (int rung = 1; rung < Rungs.Length; rung++)
        {
            MatchReport[] reports = Play(settings, heralds, Rungs[rung], Rungs[rung - 1]);
            double wins = reports.Count(report => report.Winner != enumTeam.Unknown && (report.Winner == enumTeam.Blue ? report.Blue : report.Red).Difficulty == Rungs[rung]) / (double)reports.Length;
            double draws = reports.Count(report => report.Winner == enumTeam.Unknown) / (double)reports.Length;
            ordered &= wins + (draws / 2) > 0.5;
            table.AddRow(Name(rung), Name(rung - 1), Percent(wins), Percent(draws));
        }
        AnsiConsole.Write(table);
        return ordered;
    }

    private static string Name(int rung) => Rungs[rung].ToString().ToLowerInvariant();

    private static string Percent(double share) => share.ToString("0.0 %", CultureInfo.InvariantCulture);

    private static MatchReport[] Play(Settings settings, int[] heralds, enumDifficulty upper, enumDifficulty lower)
    {
        MatchReport[] reports = new MatchReport[settings.Matches];
        Parallel.For(0, reports.Length, i =>
        {
            // Both sides go through all Heralds, and each side of the field through both difficulties.
            Contender a = Contender.FromTraining(heralds[i / 2 % heralds.Length], upper);
            Contender b = Contender.FromTraining(heralds[i / 2 / heralds.Length % heralds.Length], lower);
            reports[i] = BalanceRun.Play(i % 2 == 0 ? a : b, i % 2 == 0 ? b : a, settings.Seed * 1000 + i);
        });
        return reports;
    }
}
