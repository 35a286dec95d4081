using System.ComponentModel;
using System.Globalization;
using System.Threading;
using System.Threading.Tasks;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Plays one card after the other by a rule of thumb and shows which win too easily that way.")]
public sealed class RulesCommand : ArenaCommand<RulesCommand.Settings>
{
    private const double Highest = 0.6;

    public sealed class Settings : ArenaSettings
    {
        [
            CommandOption("--matches <NUMBER>"),
            Description("Battles for each card and rule. 100 give figures to within 5 %, 1,000 to within 2 %."),
            DefaultValue(100)
        ]
        public int Matches { get; init; }

        [CommandOption("--card <ID>"), Description("Only this card; may be given several times.")]
        public int[] Cards { get; init; } = [];
    }

    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        int[] heralds = Contender.HeraldIds();
        int[] cards = heralds
            .SelectMany(Contender.LegalCards)
            .Select(card => card.CARD_ID)
            .Concat(heralds)
            .Distinct()
            .Order()
            .Where(card => settings.Cards.Length == 0 || settings.Cards.Contains(card))
            .ToArray();
        if (settings.Cards.Except(cards).ToArray() is { Length: > 0 } unknown)
        {
            AnsiConsole.WriteLine($"No deck can hold a card {string.Join(", ", unknown)}.");
            return false;
        }
        Table table = new Table()
            .Border(TableBorder.Simple)
            .AddColumns("Card", "AI player alone", "at the middle line", "in the back row", "on the largest crowd");
        bool isFair = true;
        foreach (int card in cards)
        {
            List<string> cells = [$"{card} {NameOf(card)}", Percent(WinRate(settings, heralds, card, null))];
            foreach (RulePlace place in Enum.GetValues<RulePlace>())
            {
                if (place == RulePlace.Crowd != IsPlayedOnEnemies(card))
                {
                    cells.Add("");
                    continue;
                }
                double rate = WinRate(settings, heralds, card, place);
                isFair &= rate <= Highest;
                cells.Add(rate <= Highest ? Percent(rate) : Percent(rate) + " !");
            }
            table.AddRow(cells.Select(Markup.Escape).ToArray());
        }
        AnsiConsole.Write(table);
        return isFair;
    }

    private static bool IsPlayedOnEnemies(int card) =>
        DB.Instance.FindCardProperty(card)!.CARD_TYPE is enumCardType.SPELL or enumCardType.SPELL_SUMMON;

    private static string Percent(double share) => share.ToString("0.0 %", CultureInfo.InvariantCulture);

    /// <summary>Always the same decks and battles, whoever plays the card, and each pair of decks on both sides.</summary>
    private static double WinRate(Settings settings, int[] heralds, int card, RulePlace? place)
    {
        double[] points = new double[settings.Matches];
        Parallel.For(
            0,
            points.Length,
            i =>
            {
                System.Random random = new((settings.Seed * 100_000) + (card * 7919) + (i / 2));
                bool isHerald = heralds.Contains(card);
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
                points[i] =
                    report.Winner == side ? 1
                    : report.Winner == enumTeam.Unknown ? 0.5
                    : 0;
            }
        );
        return points.Average();
    }
}
