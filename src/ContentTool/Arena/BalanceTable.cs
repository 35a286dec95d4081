/*
 * Turns the reports of many battles into three console tables: figures about all battles, win
 * rates of the Heralds, and win rates and use of the cards. Each table groups the reports into
 * tallies, which give rates from 0 to 1. Checked values go through Mark, which also counts those
 * out of range in a field shared by the tables. Write therefore reads that count only after the
 * last table.
 */
using System.Globalization;
using Spectre.Console;

namespace RuneClash.ContentTool.Arena;

/// <summary>Prints the statistics of many battles, and marks values outside their wanted range.</summary>
public sealed class BalanceTable(MatchReport[] matches, Func<int, string> nameOf)
{
    // Wanted win rate of a Herald or a card.
    private const double Lowest = 0.45;
    /// <summary>
    /// The limits are inclusive and lie evenly around 0.5.
    /// </summary>
    private const double Highest = 0.55;

    // Wanted win rate of one Herald against another.
    private const double LowestPair = 0.38;
    private const double HighestPair = 0.62;

    // How often a player should at least play each card of his deck in a battle, on average.
    private const double FewestPlays = 1;

    /// <summary>Wins in a group of battles. A draw counts as half a win.</summary>
    private sealed class Tally
    {
        private double wins;

        /// <summary>
        /// Counts sides, not battles: a battle added for both sides counts twice.
        /// </summary>
        public int Games { get; private set; }

        /// <summary>
        /// Without games the rate is 0.5, which avoids a division by zero and lies within all
        /// wanted ranges, so nothing is marked. A win, a draw and a defeat give 1.5 / 3 = 0.5.
        /// </summary>
        public double Rate => Games == 0 ? 0.5 : wins / Games;

        public void Add(MatchReport match, enumTeam side)
        {
            Games++;
            wins += match.PointsOf(side);
        }
    }

    /// <summary>
    /// Number of values marked so far. It is not reset, so a second call of Write on the same
    /// object would add to it.
    /// </summary>
    private int outside;

    /// <summary>Prints the tables. Returns false if a value is marked.</summary>
    public bool Write(IAnsiConsole console)
    {
        WriteMatches(console);
        WriteHeralds(console);
        WriteCards(console);
        return outside == 0;
    }

    /// <summary>
    /// The format multiplies by 100 itself, so 0.475 becomes "47.5 %".
    /// </summary>
    private static string Percent(double share) => share.ToString("0.0 %", CultureInfo.InvariantCulture);

    /// <summary>
    /// Call this once for each value shown, because it also counts. Callers test the exact value,
    /// not the rounded text: a rate of 0.5504 shows as 55.0 % and is still marked. The text is
    /// escaped because the cell is parsed as markup.
    /// </summary>
    private string Mark(string text, bool good)
    {
        if (!good)
            outside++;
        return good ? Markup.Escape(text) : $"[red]{Markup.Escape(text)} ![/]";
    }

    private static Table NewTable(params string[] columns)
    {
        Table table = new Table().Border(TableBorder.Simple).AddColumns(columns);
        foreach (TableColumn column in table.Columns.Skip(1))
            column.RightAligned();
        return table;
    }

    /// <summary>
    /// Needs at least one battle, because it picks lengths by index and divides by the number of
    /// battles.
    /// </summary>
    private void WriteMatches(IAnsiConsole console)
    {
        float[] lengths = matches.Select(match => match.Seconds).Order().ToArray();
        // With an even number of battles this is the upper of the two middle lengths, e.g. index 5
        // of 10.
        float median = lengths[lengths.Length / 2];
        // Without the cast this would be a division of whole numbers.
        double Share(Func<MatchReport, bool> test) => matches.Count(test) / (double)matches.Length;
        Table table = NewTable("Figure", "Measured", "Wanted");
        void Row(string name, double share, double from, double to) =>
            table.AddRow(name, Mark(Percent(share), share >= from && share <= to), $"{from * 100:0}–{to * 100:0} %");

        table.AddRow("match length, median", Mark($"{median:0} s", median is >= 200 and <= 230), "200–230 s");
        // Shown without Mark, so this row has no influence on the result of Write. With 300
        // battles it takes index 30, which has 30 lengths before it.
        table.AddRow("a tenth is shorter than", $"{lengths[lengths.Length / 10]:0} s", "130 s");
        Row("ended by the main tower", Share(match => match.End == MatchEnd.MainTower), 0.35, 0.45);
        Row("decided by score", Share(match => match.End == MatchEnd.Score), 0.35, 0.45);
        Row("decided in extra time", Share(match => match.End == MatchEnd.ExtraTime), 0.08, 0.15);
        Row("draw", Share(match => match.End == MatchEnd.Draw), 0, 0.05);
        Row("comeback", Share(match => match.Comeback), 0.20, 0.30);
        // Battles of a Herald against himself count here, unlike in the table of Heralds, since
        // they also show whether one side has an advantage.
        Tally blue = new();
        foreach (MatchReport match in matches)
            blue.Add(match, enumTeam.Blue);
        Row("won by the blue side", blue.Rate, 0.47, 0.53);
        console.Write(table);
    }

    private void WriteHeralds(IAnsiConsole console)
    {
        // Looks only at the blue side, so each Herald must have played blue at least once.
        // Otherwise the lookup for red below would throw. BalanceRun plays each pair on both
        // sides.
        int[] heralds = matches.Select(match => match.Blue.HeraldId).Distinct().Order().ToArray();
        Dictionary<(int, int), Tally> pairs = [];
        Dictionary<int, Tally> all = heralds.ToDictionary(id => id, _ => new Tally());
        foreach (MatchReport match in matches)
        {
            int blue = match.Blue.HeraldId;
            int red = match.Red.HeraldId;
            // Such a battle would add one point in two games to the same Herald and only pull his
            // rate towards 0.5.
            if (blue == red)
                continue;
            all[blue].Add(match, enumTeam.Blue);
            all[red].Add(match, enumTeam.Red);
            // Both directions are stored, so a row reads as the wins of its Herald. Three wins and
            // a draw in four battles give 87.5 % here and 12.5 % in the mirrored cell, and both
            // get marked.
            Of(pairs, (blue, red)).Add(match, enumTeam.Blue);
            Of(pairs, (red, blue)).Add(match, enumTeam.Red);
        }
        Table table = NewTable(["Herald", "wins", .. heralds.Select(nameOf)]);
        string RateOfPair(int herald, int other)
        {
            if (other == herald)
                return "–";
            double rate = Of(pairs, (herald, other)).Rate;
            return Mark(Percent(rate), rate is >= LowestPair and <= HighestPair);
        }

        foreach (int herald in heralds)
        {
            double rate = all[herald].Rate;
            string total = Mark(Percent(rate), rate is >= Lowest and <= Highest);
            table.AddRow([nameOf(herald), total, .. heralds.Select(other => RateOfPair(herald, other))]);
        }
        console.Write(table);
    }

    private void WriteCards(IAnsiConsole console)
    {
        Dictionary<int, Tally> wins = [];
        Dictionary<int, int> plays = [];
        foreach (MatchReport match in matches)
        {
            foreach (
                (enumTeam side, Dictionary<int, int> played) in new[] { (enumTeam.Blue, match.BluePlays), (enumTeam.Red, match.RedPlays) }
            )
            {
                foreach ((int card, int count) in played)
                {
                    // The reports list all cards of a deck, even those played 0 times, so this
                    // measures decks that contain the card. If both sides have it, the battle
                    // counts twice and adds one point.
                    Of(wins, card).Add(match, side);
                    plays[card] = plays.GetValueOrDefault(card) + count;
                }
            }
        }
        Table table = NewTable("Card", "wins", "plays a match", "battles");
        foreach ((int card, Tally tally) in wins.OrderByDescending(entry => entry.Value.Rate))
        {
            // Games is at least 1, because a tally is only created when a battle is added to it.
            // 24 plays in 25 games give 0.96, which shows as 1.0 but is marked.
            double perMatch = plays[card] / (double)tally.Games;
            table.AddRow(
                $"{card} {Markup.Escape(nameOf(card))}",
                Mark(Percent(tally.Rate), tally.Rate is >= Lowest and <= Highest),
                Mark(perMatch.ToString("0.0", CultureInfo.InvariantCulture), perMatch >= FewestPlays),
                tally.Games.ToString(CultureInfo.InvariantCulture)
            );
        }
        console.Write(table);
        // Looks at the win rate alone, so a card marked only for too few plays still counts as
        // balanced.
        int balanced = wins.Values.Count(tally => tally.Rate is >= Lowest and <= Highest);
        console.WriteLine($"{balanced} of {wins.Count} cards within {Lowest * 100:0}–{Highest * 100:0} %");
    }

    /// <summary>
    /// Creates and stores an empty tally for a new key, so callers can add to the result directly.
    /// </summary>
    private static Tally Of<TKey>(Dictionary<TKey, Tally> tallies, TKey key)
        where TKey : notnull
    {
        if (!tallies.TryGetValue(key, out Tally? tally))
            tallies.Add(key, tally = new Tally());
        return tally;
    }
}
