/*
 * Measures how often a deck with a given card wins, to find cards that are too strong when played
 * without thought. Fight picks the cards, then asks WinRate for one rate with the AI player alone
 * as a comparison and one for each place that suits the card. WinRate plays the battles in
 * parallel through BalanceRun and averages their points. Only the rates of the rules decide the
 * result; the AI player's rate is just shown.
 */
using System.ComponentModel;
using System.Globalization;
using System.Threading;
using System.Threading.Tasks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Plays one card after the other by simple rules and shows which ones win too easily in this way.")]
public sealed class RulesCommand : ArenaCommand<RulesCommand.Settings>
{
    /// <summary>
    /// A share, not a percentage. A rate of exactly 0.6 still passes.
    /// </summary>
    private const double Highest = 0.6;

    public sealed class Settings : ArenaSettings
    {
        [
            CommandOption("--matches <NUMBER>"),
            Description("Battles for each card and rule. With 100 the results are exact to 5 %, with 1,000 to 2 %."),
            DefaultValue(100),
            AtLeastOne
        ]
        public int Matches { get; init; }

        [CommandOption("--card <ID>"), Description("Only this card; may be given several times.")]
        public int[] Cards { get; init; } = [];
    }

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        int[] heralds = Contender.HeraldIds();
        // Distinct is needed because a card that is legal for several Heralds turns up once for
        // each of them.
        IEnumerable<int> allCards = heralds.SelectMany(Contender.LegalCards).Select(card => card.CARD_ID).Concat(heralds).Distinct();
        int[] cards = [.. allCards.Order().Where(card => settings.Cards.Length == 0 || settings.Cards.Contains(card))];
        // Without --card nothing is requested, so nothing can be unknown here.
        if (settings.Cards.Except(cards).ToArray() is { Length: > 0 } unknown)
        {
            AnsiConsole.WriteLine($"No deck can contain these cards: {string.Join(", ", unknown)}.");
            return false;
        }
        Table table = new Table()
            .Border(TableBorder.Simple)
            .AddColumns("Card", "AI player alone", "at the middle line", "in the back row", "on the largest crowd");
        bool isFair = true;
        foreach (int card in cards)
        {
            List<string> cells = [$"{card} {NameOf(card)}", Percent(WinRate(settings, heralds, card, null))];
            // The values come in numeric order while the headings above are fixed text, so the
            // order of RulePlace must match the columns.
            foreach (RulePlace place in Enum.GetValues<RulePlace>())
            {
                // spells are played on a crowd of enemies, all other cards at the other two places
                bool isOnEnemies = place == RulePlace.Crowd;
                if (isOnEnemies != IsPlayedOnEnemies(card))
                {
                    // The empty cell keeps later rates under their own heading.
                    cells.Add("");
                    continue;
                }
                double rate = WinRate(settings, heralds, card, place);
                // One rate above the limit makes the result false for good, but the loop goes on
                // so that the table is complete.
                isFair &= rate <= Highest;
                cells.Add(rate <= Highest ? Percent(rate) : Percent(rate) + " !");
            }
            // Spectre.Console reads square brackets in a cell as markup, so names must be escaped.
            table.AddRow(cells.Select(Markup.Escape).ToArray());
        }
        AnsiConsole.Write(table);
        return isFair;
    }

    private static bool IsPlayedOnEnemies(int card) =>
        DB.Instance.FindCardProperty(card)!.CARD_TYPE is enumCardType.SPELL or enumCardType.SPELL_SUMMON;

    /// <summary>
    /// The % in the format multiplies by 100: 0.605 becomes "60.5 %".
    /// </summary>
    private static string Percent(double share) => share.ToString("0.0 %", CultureInfo.InvariantCulture);

    /// <summary>
    /// The share of battles that are won by the deck with the card. A draw counts as half a win. The decks and seeds don't depend on how
    /// the card is played, and each pair of decks plays on both sides.
    /// </summary>
    /// <param name="place">Where the card is played as soon as possible. null = the AI player decides when and where.</param>
    private static double WinRate(Settings settings, int[] heralds, int card, RulePlace? place)
    {
        double[] points = new double[settings.Matches];
        Parallel.For(
            0,
            points.Length,
            i =>
            {
                // Battles 0 and 1 both get i / 2 = 0, hence equal decks and seed with sides
                // swapped. A generator for each battle keeps results independent of thread order.
                System.Random random = new((settings.Seed * 100_000) + (card * 7919) + (i / 2));
                bool isHerald = heralds.Contains(card);
                // Never empty, because Fight only passes on Heralds and cards that are legal for
                // one.
                int[] able = isHerald
                    ? [card]
                    : heralds.Where(herald => Contender.LegalCards(herald).Any(legal => legal.CARD_ID == card)).ToArray();
                Contender ruled = Contender.Random(able[random.Next(able.Length)], random, with: isHerald ? 0 : card);
                Contender other = Contender.Random(heralds[random.Next(heralds.Length)], random);
                if (place is { } where)
                    ruled = ruled with { Hand = (match, team) => new CardRule(match, team, card, where) };
                int seed = random.Next();
                enumTeam side = i % 2 == 0 ? enumTeam.Blue : enumTeam.Red;
                MatchReport report = side == enumTeam.Blue ? BalanceRun.Play(ruled, other, seed) : BalanceRun.Play(other, ruled, seed);
                // Each battle writes only its own element, so no lock is needed.
                points[i] = report.PointsOf(side);
            }
        );
        return points.Average();
    }
}
