/*
 * Simulates many drafts, lets the two decks of each draft fight, and prints how often Heralds and
 * cards were offered, taken and victorious. Fight runs Play in parallel, once per draft, and each
 * run depends on its own seed. When all runs are done, Count adds the finished drafts to two
 * dictionaries on a single thread, and Write turns each dictionary into a table. Side 0 of a draft
 * is the blue team in its battle, and Play and Count both rely on this.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Threading;
using System.Threading.Tasks;
using K.NetworkPackets;
using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

[Description("Lets AI players draft decks and fight with them, and shows which cards are chosen or win too often.")]
public sealed class DraftsCommand : ArenaCommand<DraftsCommand.Settings>
{
    /// <summary>
    /// Both bounds are allowed values. For win rates they are plain shares. For popularity, where
    /// 0.5 is the fair share, they mean 0.8 to 1.2 times as often as by chance.
    /// </summary>
    private const double Lowest = 0.4;
    private const double Highest = 0.6;

    public sealed class Settings : ArenaSettings
    {
        [CommandOption("--count <NUMBER>"), Description("Drafts, each followed by its battle."), DefaultValue(1000), AtLeastOne]
        public int Count { get; init; }

        [CommandOption("--threads <NUMBER>"), Description("The number of CPU cores to use."), DefaultValue(3), AtLeastOne]
        public int Threads { get; init; }
    }

    /// <summary>Statistics of one card or Herald.</summary>
    private sealed class Tally
    {
        public int Offered { get; set; }
        public int Taken { get; set; }
        public int Battles { get; set; }

        /// <summary>A draw is half a win.</summary>
        public double Wins { get; set; }
    }

    /// <summary>A draft and the battle after it.</summary>
    /// <param name="Choices">
    /// The indexes of the sets that the players chose, by side and selection. A set is a card for the player's own deck and a card for the
    /// opponent's deck.
    /// </param>
    private sealed record Drafted(DraftDeal Deal, int[][] Choices, CardDeck[] Decks, MatchReport Battle);

    /// <summary>
    /// Returns true whatever the rates are: red marks inform the reader but don't make the command
    /// fail.
    /// </summary>
    protected override bool Fight(Settings settings, CancellationToken cancellation)
    {
        Stopwatch watch = Stopwatch.StartNew();
        Drafted[] drafts = new Drafted[settings.Count];
        // Each run writes just its own slot of the array, so no lock is needed. The seed comes
        // from the index and not from the thread, so the number of threads doesn't change which
        // drafts are played.
        Parallel.For(
            0,
            drafts.Length,
            new ParallelOptions { CancellationToken = cancellation, MaxDegreeOfParallelism = settings.Threads },
            i => drafts[i] = Play((settings.Seed * 1_000_003) + i)
        );

        // Plain dictionaries are enough here, because the parallel loop has ended before the first
        // Count.
        Dictionary<int, Tally> heralds = [];
        Dictionary<int, Tally> cards = [];
        foreach (Drafted draft in drafts)
        {
            for (int side = 0; side < 2; side++)
                Count(draft, side, heralds, cards);
        }
        double firstSideWins = drafts.Average(static draft => draft.Battle.PointsOf(enumTeam.Blue));
        // A player takes one Herald of those offered, and one set of those in each offer, so the
        // fair share is one divided by the size of the offer.
        Write("Herald", heralds, 1.0 / DraftDeal.HeraldsOffered);
        Write("Card", cards, 1.0 / DraftDeal.Sets);
        AnsiConsole.WriteLine(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{drafts.Length} drafts with seed {settings.Seed} in {watch.Elapsed.TotalSeconds:0} s, won by the first side: "
                    + $"{firstSideWins:0.0 %}"
            )
        );
        return true;
    }

    /// <summary>
    /// One generator serves the deal, the choices and the seed of the battle, in this order. An
    /// extra random call anywhere changes all that follows for the same seed.
    /// </summary>
    private static Drafted Play(int seed)
    {
        System.Random random = new(seed);
        // the rules of the draft mode set the level of all cards
        int level = DB.Instance.ModeConfigTable.Values.First(static row => row.MODE_ID == (int)GAME_TYPE.Arena_draft).RANK;
        DraftDeal deal = new(random, level);
        // Each side plays the first Herald offered to it. DeckOf reads the same index 0, so the
        // two places must change together.
        deal.DealCards(deal.Heralds[0][0], deal.Heralds[1][0]);
        int[][] choices = [new int[DraftDeal.Selections], new int[DraftDeal.Selections]];
        for (int selection = 0; selection < DraftDeal.Selections; selection++)
        {
            // Choose gets the side's own earlier cards. Take(selection) is needed because later
            // entries of the array are still 0 and would look like a choice of set 0. At selection
            // 2, for example, just entries 0 and 1 are real.
            for (int side = 0; side < 2; side++)
                choices[side][selection] = DraftDeal.Choose(
                    deal.OfferOf(side, selection),
                    [.. Taken(deal, choices, side).Take(selection).Select(static set => set.myCardId)],
                    random
                );
        }
        // Each chosen set feeds both decks. If side 0 takes a set with card 10 for itself and card
        // 20 for the opponent, 10 goes into deck 0 and 20 into deck 1. So this may run only after
        // both sides have made all their choices.
        CardDeck DeckOf(int side)
        {
            Card[] cards =
            [
                .. Taken(deal, choices, side).Select(set => new Card(set.myCardId, level)),
                .. Taken(deal, choices, 1 - side).Select(set => new Card(set.opponentCardId, level)),
            ];
            return AiDuel.NewDeck(deal.Heralds[side][0], cards, DB.Instance.FindTierRankProperty(level)!.HR_LEVEL);
        }

        CardDeck[] decks = [DeckOf(0), DeckOf(1)];
        Contender[] players = [.. decks.Select(static deck => new Contender(deck, enumDifficulty.HARD, "judge_hard"))];
        return new(deal, choices, decks, BalanceRun.Play(players[0], players[1], random.Next()));
    }

    /// <summary>
    /// Evaluated lazily: it reads the choices when it is enumerated, and an entry that isn't filled
    /// in yet counts as 0.
    /// </summary>
    private static IEnumerable<DraftSelectCardInfo> Taken(DraftDeal deal, int[][] choices, int side) =>
        choices[side].Select((choice, selection) => deal.OfferOf(side, selection)[choice]);

    /// <summary>
    /// Offers and choices count just the card for the player's own deck, but battles count the
    /// whole deck. A card that came from the opponent's choice therefore gets a battle without
    /// being offered or taken, and Battles can be greater than Taken.
    /// </summary>
    private static void Count(Drafted draft, int side, Dictionary<int, Tally> heralds, Dictionary<int, Tally> cards)
    {
        double won = draft.Battle.PointsOf(side == 0 ? enumTeam.Blue : enumTeam.Red);
        foreach (int herald in draft.Deal.Heralds[side])
            Of(heralds, herald).Offered++;
        for (int selection = 0; selection < DraftDeal.Selections; selection++)
        {
            foreach (DraftSelectCardInfo set in draft.Deal.OfferOf(side, selection))
                Of(cards, set.myCardId).Offered++;
            Of(cards, draft.Deal.OfferOf(side, selection)[draft.Choices[side][selection]].myCardId).Taken++;
        }
        Of(heralds, draft.Decks[side].hr!.cardBaseId).Taken++;
        // A card that is in the deck twice gets two battles and twice the points. The Herald is
        // appended because he has his tally in the other dictionary.
        IEnumerable<Tally> cardsOfDeck = draft.Decks[side].cards.Select(card => Of(cards, card.cardBaseId));
        foreach (Tally tally in cardsOfDeck.Append(Of(heralds, draft.Decks[side].hr!.cardBaseId)))
        {
            tally.Battles++;
            tally.Wins += won;
        }
    }

    /// <summary>
    /// Creates the tally at the first use of an id. An id that was offered but never fought with
    /// thus has 0 battles, which Write must handle.
    /// </summary>
    private static Tally Of(Dictionary<int, Tally> tallies, int id)
    {
        if (!tallies.TryGetValue(id, out Tally? tally))
            tallies.Add(id, tally = new());
        return tally;
    }

    /// <param name="fair">The share that would be taken if all choices were random.</param>
    private void Write(string kind, Dictionary<int, Tally> tallies, double fair)
    {
        Table table = new Table().Border(TableBorder.Simple).AddColumns(kind, "offered", "taken", "battles", "won");
        // Without battles the rate is 0.0 / 0, which is NaN. NaN sorts below all numbers, so these
        // rows come last.
        foreach ((int id, Tally tally) in tallies.OrderByDescending(static entry => entry.Value.Wins / entry.Value.Battles))
        {
            // The cast avoids integer division, and gives NaN instead of an exception if nothing
            // was offered. Example: with a fair share of 0.25, a card taken in 0.15 of its offers
            // has a popularity of 0.15 / 0.25 / 2 = 0.3 and is marked.
            double taken = (double)tally.Taken / tally.Offered;
            // 0.5 if it was taken exactly as often as by chance
            double popularity = taken / fair / 2;
            double won = tally.Wins / tally.Battles;
            table.AddRow(
                Markup.Escape($"{id} {NameOf(id)}"),
                Text(tally.Offered),
                Mark(taken, popularity),
                Text(tally.Battles),
                Mark(won, won)
            );
        }
        AnsiConsole.Write(table);
    }

    private static string Text(int count) => count.ToString(CultureInfo.InvariantCulture);

    /// <summary>Marks the share in red if <paramref name="measure"/> is too far from 0.5. "–" if it is NaN.</summary>
    private static string Mark(double share, double measure)
    {
        // the card was never offered, or no battle was fought with it
        if (double.IsNaN(share))
            return "–";
        string text = share.ToString("0.0 %", CultureInfo.InvariantCulture);
        // The test uses the unrounded measure, so 0.3999 is shown as 40.0 % and still marked.
        return measure is >= Lowest and <= Highest ? text : $"[red]{text} ![/]";
    }
}
