/*
 * Lets AI players of equal difficulty fight each other and prints their habits, with a column for
 * each difficulty and a row for each measure. Each difficulty has one Habits object, which
 * collects the counts of all its battles and computes the shares when the table is built.
 */
using System.ComponentModel;
using System.Globalization;
using System.Threading;
using System.Threading.Tasks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Shows how the AI players of each difficulty behave.")]
public sealed class HabitsCommand : ArenaCommand<HabitsCommand.Settings>
{
    public sealed class Settings : ArenaSettings
    {
        [CommandOption("--matches <NUMBER>"), Description("Battles for each difficulty."), DefaultValue(30), AtLeastOne]
        public int Matches { get; init; }
    }

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        enumDifficulty[] difficulties = [enumDifficulty.BEGINNER, enumDifficulty.EASY, enumDifficulty.NORMAL, enumDifficulty.HARD];
        int[] heralds = Contender.HeraldIds();
        Habits[] habits = new Habits[difficulties.Length];
        // Runs in parallel over the difficulties, not over the battles, because the counters in
        // Habits have no lock. Each object must stay with one thread at a time.
        Parallel.For(
            0,
            difficulties.Length,
            i =>
            {
                habits[i] = new Habits();
                for (int match = 0; match < settings.Matches; match++)
                {
                    Contender Side(int number) => Contender.FromTraining(heralds[number % heralds.Length], difficulties[i]);
                    // The distance between the two Heralds grows by one after each full round.
                    // With 10 Heralds, match 0 is 0 against 1, match 9 is 9 against 0, and match
                    // 10 is 0 against 2. Pairings and seeds don't depend on the difficulty, so the
                    // columns are comparable.
                    habits[i].Watch(Side(match), Side(match + 1 + (match / heralds.Length)), (settings.Seed * 1000) + match);
                }
            }
        );

        Table table = new Table()
            .Border(TableBorder.Simple)
            .AddColumns(["", .. difficulties.Select(difficulty => difficulty.ToString().ToLowerInvariant())]);
        // Adds one cell per difficulty, in the order of the array, which is also the order of the
        // column headings.
        void Row(string name, Func<Habits, string> of) => table.AddRow([name, .. habits.Select(of)]);
        static string Percent(double share) => share.ToString("0 %", CultureInfo.InvariantCulture);
        Row("cards a side", of => of.CardsPerSide.ToString("0", CultureInfo.InvariantCulture));
        Row("first move", of => string.Create(CultureInfo.InvariantCulture, $"{of.FirstAct.Mean:0.0} ± {of.FirstAct.Deviation:0.0} s"));
        Row("time with full mana", of => Percent(of.FullPurse));
        Row("creatures into their own left lane while both side towers stand", of => Percent(of.LeftLane));
        Row("Heralds played without creatures near them", of => Percent(of.LonelyHeralds));
        Row("creatures dropped on an enemy's head", of => Percent(of.DroppedOnHeads));
        Row("Heralds dead within 10 s", of => Percent(of.HeraldsDeadEarly));
        AnsiConsole.Write(table);
        return true;
    }
}
