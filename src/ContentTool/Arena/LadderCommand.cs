/*
 * Measures by many battles whether each AI difficulty beats the one below it, and how simulated
 * people fare against each. Fight has two separate ways: with two judge trees it runs
 * CompareJudges and stops, otherwise it fills a table row by row through Play. Both play battles
 * in parallel, store each result under its index, and swap roles within pairs of battles so that
 * neither contestant gains from a side or deck. Only the steps between difficulties decide the
 * result of the command; the rows of the people are for information.
 */
using System.ComponentModel;
using System.Globalization;
using System.Threading;
using System.Threading.Tasks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description(
    "Lets each difficulty play against the one below it, and three simulated people against all of them: one who plays any "
        + "card anywhere, a child, and one with four good rules. All cards have the same level."
)]
public sealed class LadderCommand : ArenaCommand<LadderCommand.Settings>
{
    /// <summary>
    /// Must stay ordered from weakest to strongest, because Fight expects each entry to beat the
    /// one before it.
    /// </summary>
    private static readonly enumDifficulty[] Rungs =
    [
        enumDifficulty.BEGINNER,
        enumDifficulty.EASY,
        enumDifficulty.NORMAL,
        enumDifficulty.HARD,
    ];

    public sealed class Settings : ArenaSettings
    {
        [CommandOption("--matches <NUMBER>"), Description("Battles for each step of the ladder."), DefaultValue(200), AtLeastOne]
        public int Matches { get; init; }

        [CommandOption("--person"), Description("Only the battles of the simulated people.")]
        public bool OnlyPerson { get; init; }

        [
            CommandOption("--judge <TREE>"),
            Description("Give it twice: only these two judge trees play against each other, with random decks.")
        ]
        public string[] Judges { get; init; } = [];

        /// <summary>
        /// Compared with the weaker side of each step. With HARD no step is left, since nothing
        /// stands above it, and just the rows of the people remain.
        /// </summary>
        [CommandOption("--against <DIFFICULTY>"), Description("Only the battles against this difficulty.")]
        public enumDifficulty? Against { get; init; }

        [CommandOption("--level <NUMBER>"), Description("The level of all cards."), DefaultValue(1)]
        public int Level { get; init; }

        /// <summary>
        /// Two judges or none: a single one has no opponent.
        /// </summary>
        public override ValidationResult Validate() =>
            Judges.Length is 0 or 2 ? base.Validate() : ValidationResult.Error("Give --judge twice, once for each of the two trees.");
    }

    /// <summary>
    /// Returns false if the level is rejected or if a difficulty fails to beat the one below it.
    /// </summary>
    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        if (!IsLevel(settings.Level))
            return false;
        int[] heralds = Contender.HeraldIds();
        // Matches exactly two names that aren't null. From here on, --person and --against have no
        // effect.
        if (settings.Judges is [{ } one, { } another])
        {
            CompareJudges(settings, heralds, one, another);
            return true;
        }
        Table table = new Table().Border(TableBorder.Simple).AddColumns("Who", "against", "wins", "draws");
        bool ordered = true;
        void Row(string name, Func<int, int, Contender> who, enumDifficulty other, bool mustWin)
        {
            if (settings.Against is { } only && only != other)
                return;
            (double wins, double draws) = Play(settings, heralds, who, other);
            // A draw is half a win, and exactly half of the points isn't enough. With 0.45 wins
            // and 0.12 draws the sum is 0.51, which passes. Once false, the result stays false.
            ordered &= !mustWin || wins + (draws / 2) > 0.5;
            table.AddRow(name, Name(other), Percent(wins), Percent(draws));
        }

        // Starts at 1 because the lowest difficulty has none below it. With --person it starts at
        // the end, so the loop is skipped.
        for (int rung = settings.OnlyPerson ? Rungs.Length : 1; rung < Rungs.Length; rung++)
        {
            enumDifficulty upper = Rungs[rung];
            Row(Name(upper), (herald, _) => Contender.FromTraining(herald, upper, settings.Level), Rungs[rung - 1], mustWin: true);
        }
        // The number that Play hands over is that of the pair, not of the battle. Both battles of
        // a pair therefore give this player the same seed.
        foreach (enumDifficulty rung in Rungs)
            Row(
                "any card, every second",
                (herald, match) => AnyCard.With(herald, settings.Level, (settings.Seed * 1000) + match),
                rung,
                mustWin: false
            );
        foreach (enumDifficulty rung in Rungs)
            Row("a child", (herald, _) => SimplePlayer.With(herald, settings.Level), rung, mustWin: false);
        // Each contender gets a generator of its own, because System.Random must not be shared
        // between the threads in Play.
        foreach (enumDifficulty rung in Rungs)
            Row(
                "a person with four rules",
                (herald, match) => SimplePlayer.WithFourRules(herald, new System.Random((settings.Seed * 1000) + match), settings.Level),
                rung,
                mustWin: false
            );
        AnsiConsole.Write(table);
        return ordered;
    }

    private static void CompareJudges(Settings settings, int[] heralds, string one, string another)
    {
        MatchReport[] reports = new MatchReport[settings.Matches];
        Parallel.For(
            0,
            reports.Length,
            i =>
            {
                // A judge tree is the behaviour tree with which an AI player chooses the next card. Each pair of decks plays twice, so that
                // each judge tree plays each deck.
                System.Random random = new((settings.Seed * 1000) + (i / 2));
                // These calls must keep their order and number in both battles of a pair. Battles
                // 6 and 7 both start from Seed * 1000 + 3, and so get the same Heralds, decks and
                // battle seed.
                Contender blue = Contender.Random(heralds[random.Next(heralds.Length)], random, level: settings.Level);
                Contender red = Contender.Random(heralds[random.Next(heralds.Length)], random, level: settings.Level);
                // In even battles the first tree plays the blue deck, in odd ones the red deck. An
                // odd number of matches leaves the last pair incomplete.
                reports[i] = BalanceRun.Play(
                    blue with
                    {
                        JudgeFile = i % 2 == 0 ? one : another,
                    },
                    red with
                    {
                        JudgeFile = i % 2 == 0 ? another : one,
                    },
                    random.Next()
                );
            }
        );
        double Share(Func<MatchReport, bool> test) => reports.Count(test) / (double)reports.Length;
        // The colour of the winner doesn't tell which tree won, since the trees swap sides, so the
        // winner's JudgeFile is compared. What is neither won nor drawn was won by the other tree.
        string wins = Percent(
            Share(report =>
                report.Winner != enumTeam.Unknown && (report.Winner == enumTeam.Blue ? report.Blue : report.Red).JudgeFile == one
            )
        );
        AnsiConsole.WriteLine(
            $"{one} against {another}: {wins} won, {Percent(Share(report => report.Winner == enumTeam.Unknown))} drawn, "
                + $"{Percent(Share(report => report.End == MatchEnd.MainTower))} ended by the main tower"
        );
    }

    private static string Name(enumDifficulty rung) => rung.ToString().ToLowerInvariant();

    private static string Percent(double share) => share.ToString("0.0 %", CultureInfo.InvariantCulture);

    /// <summary>
    /// Returns shares from 0 to 1, seen from the contender that the function creates. Draws aren't
    /// part of the wins.
    /// </summary>
    private static (double Wins, double Draws) Play(Settings settings, int[] heralds, Func<int, int, Contender> who, enumDifficulty other)
    {
        double[] points = new double[settings.Matches];
        bool[] draws = new bool[settings.Matches];
        Parallel.For(
            0,
            points.Length,
            i =>
            {
                // The pairs of Heralds meet in turn. Each time they play two battles, the second one with the sides swapped.
                Contender a = who(heralds[i / 2 % heralds.Length], i / 2);
                // The first Herald changes with each pair, the second after a full round of the
                // first. With 10 Heralds, battles 0 and 1 are 0 against 0, battles 2 and 3 are 1
                // against 0, and battle 20 is 0 against 1. All 100 pairings take 200 battles.
                Contender b = Contender.FromTraining(heralds[i / 2 / heralds.Length % heralds.Length], other, settings.Level);
                bool isBlue = i % 2 == 0;
                // Unlike in CompareJudges, the two battles of a pair have different seeds.
                int seed = (settings.Seed * 1000) + i;
                MatchReport report = isBlue ? BalanceRun.Play(a, b, seed) : BalanceRun.Play(b, a, seed);
                points[i] = report.Winner == (isBlue ? enumTeam.Blue : enumTeam.Red) ? 1 : 0;
                draws[i] = report.Winner == enumTeam.Unknown;
            }
        );
        // Average throws on an empty array, so at least one match is required.
        return (points.Average(), draws.Count(draw => draw) / (double)draws.Length);
    }
}
