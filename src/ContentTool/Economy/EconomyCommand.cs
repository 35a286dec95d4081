/*
 * Plays four kinds of player through 28 simulated days and prints their progress as a table, then
 * prints a second table that averages the first seven evenings of a group of new players.
 * `Execute` loads the texts and reward tables once and shares them among the players, while each
 * `SimulatedPlayer` keeps its own account and random numbers. Days must be played in ascending
 * order, because a player's state carries over from one to the next. Only the four long
 * simulations decide the exit code; the newcomers' table is purely informative.
 */
using System.ComponentModel;
using System.Globalization;
using System.Threading;
using RuneClash.ContentTool.Tables;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Economy;

[Description(
    "Simulates a month of players who fight 2, 10 and 30 battles a day, and of one who plays seldom. Shows what each has won, "
        + "bought and reached at the end of every week."
)]
public sealed class EconomyCommand : Command<EconomyCommand.Settings>
{
    public static readonly PlayStyle Diligent = new("10 a day", Evenings: [0, 1, 2, 3, 4, 5, 6], Battles: 10, WinRate: 0.53);
    /// <summary>
    /// Evenings are compared with the day modulo 7, so this player first fights on day 2 and
    /// reaches 8 battles a week, 32 in the whole simulation.
    /// </summary>
    public static readonly PlayStyle Idle = new("idle", Evenings: [2, 5], Battles: 4, WinRate: 0.47);

    private static readonly PlayStyle Hasty = new("2 a day", Evenings: [0, 1, 2, 3, 4, 5, 6], Battles: 2, WinRate: 0.5);
    private static readonly PlayStyle Keen = new("30 a day", Evenings: [0, 1, 2, 3, 4, 5, 6], Battles: 30, WinRate: 0.5);

    /// <summary>A new player who plays for a while each evening.</summary>
    public static readonly PlayStyle Newcomer = new("3 an evening", Evenings: [0, 1, 2, 3, 4, 5, 6], Battles: 3, WinRate: 0.55);

    private const int Weeks = 4;
    private const int Runs = 20;

    public sealed class Settings : CommandSettings
    {
        [CommandOption("--seed <NUMBER>"), Description("The start of all random numbers."), DefaultValue(1)]
        public int Seed { get; init; }
    }

    public override int Execute(CommandContext context, Settings settings, CancellationToken cancellation)
    {
        StringTexts texts = new(GameHost.Start().Folder.ReadText("string/en/cards.csv") ?? "");
        RewardTables tables = new();
        Table table = new Table()
            .Border(TableBorder.Simple)
            .AddColumns(
                "Player",
                "after",
                "battles",
                "points",
                "rank",
                "boxes",
                "gold won",
                "kept",
                "gems won",
                "kept",
                "bought",
                "cards",
                "upgrades",
                "level",
                "pass steps",
                "next"
            );
        // Counted from 0, column 10 is "bought", the longest text made of several words. The index
        // must change if a column is added before it.
        table.Columns[10].NoWrap();
        bool isGood = true;
        foreach (PlayStyle style in (PlayStyle[])[Hasty, Diligent, Keen, Idle])
        {
            SimulatedPlayer player = new(tables, style, settings.Seed);
            // `raised` outlives the single day: it holds the upgrade total at the end of the
            // previous week, and 0 during the first.
            for (int day = 0, raised = 0; day < Weeks * 7; day++)
            {
                int battles = player.Battles;
                player.PlayDay(day);
                // True just once per player, on the first day with battles, which gives one early
                // row before the weekly ones.
                if (battles == 0 && player.Battles > 0)
                    AddRow("an evening");
                // Days 6, 13, 20 and 27 pass this test and become weeks 1 to 4, for example 27 / 7
                // + 1 = 4.
                if (day % 7 != 6)
                    continue;
                AddRow($"week {day / 7 + 1}");
                // `Lost` is a running total, so a single loss fails this week and all later ones.
                // The comparison must come before `raised` is updated.
                isGood &= player.Raised > raised && player.Lost == 0;
                raised = player.Raised;
            }
            // Reads the player's state at the moment of the call. The cells must keep the order of
            // the column headings.
            void AddRow(string when) =>
                table.AddRow(
                    style.Name,
                    when,
                    Text(player.Battles),
                    Text(player.Points),
                    Text(player.TopRank),
                    Text(player.Boxes),
                    Text(player.GoldEarned),
                    Text(player.Gold),
                    Text(player.GemsEarned),
                    Text(player.Gems),
                    $"{(player.HasPass ? "pass, " : "")}{player.CostumesBought} costumes, {player.BoxesBought} boxes",
                    Text(player.Cards),
                    Text(player.Raised),
                    player.DeckLevel.ToString("0.0", CultureInfo.InvariantCulture),
                    Text(player.PassStep),
                    player.Next
                );
        }
        AnsiConsole.Write(table);
        AnsiConsole.Write(FirstWeek(tables, settings.Seed, texts));
        if (!isGood)
            AnsiConsole.WriteLine("A player upgraded no card in a whole week, or won more than an account can hold.");
        return isGood ? 0 : 1;
    }

    /// <summary>The first seven evenings of new players: averages, and how many of the players get nothing new.</summary>
    private static Table FirstWeek(RewardTables tables, int seed, StringTexts texts)
    {
        Table table = new Table()
            .Border(TableBorder.Simple)
            .Title($"{Newcomer.Name}, {Runs} players")
            .AddColumns("evening", "points", "new to play", "upgrades", "neither", "nothing new", "for example");
        // Each player gets the next seed, 1 to 20 by default, so their luck differs but a run can
        // be repeated.
        SimulatedPlayer[] players = [.. Enumerable.Range(seed, Runs).Select(own => new SimulatedPlayer(tables, Newcomer, own))];
        for (int day = 0; day < 7; day++)
        {
            // Copied before anyone plays, since `Raised` only grows and the evening's upgrades are
            // the difference.
            int[] raised = [.. players.Select(static player => player.Raised)];
            foreach (SimulatedPlayer player in players)
                player.PlayDay(day);
            // `News` covers just this evening, because playing a day clears it first. "neither"
            // counts players with no news and no upgrade, so it can't exceed "nothing new". The
            // examples come from the first player alone.
            table.AddRow(
                Text(day + 1),
                Text((int)players.Average(static player => player.Points)),
                players.Average(static player => player.News.Count).ToString("0.0", CultureInfo.InvariantCulture),
                players.Select((player, i) => player.Raised - raised[i]).Average().ToString("0.0", CultureInfo.InvariantCulture),
                Text(players.Where((player, i) => player.News.Count == 0 && player.Raised == raised[i]).Count()),
                Text(players.Count(static player => player.News.Count == 0)),
                string.Join(", ", players[0].News.Select(texts.Get))
            );
        }
        return table;
    }

    private static string Text(int number) => number.ToString("N0", CultureInfo.InvariantCulture);
}
