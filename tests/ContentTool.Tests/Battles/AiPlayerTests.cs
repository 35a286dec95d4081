using K.Logic;
using K.NetworkPackets;
using RuneClash.ContentTool.Arena;

namespace RuneClash.ContentTool.Tests.Battles;

public sealed class AiPlayerTests
{
    /// <summary>
    /// Plays all pairs of Heralds several times, with decks that players could build. None of these battles may log an error.
    /// </summary>
    [Fact]
    public void A_hundred_battles_end_without_an_error()
    {
        // Other tests write to the same log, from their own threads.
        List<string> errors = [];
        int thread = Environment.CurrentManagedThreadId;
        RealContent.Host.Log.Written += line =>
        {
            if (line.Level == LogicLogLevel.ERROR && Environment.CurrentManagedThreadId == thread)
                errors.Add(line.Text);
        };
        System.Random random = new(7);
        int[] heralds = Contender.HeraldIds();
        for (int i = 0; i < 100; i++)
        {
            Contender blue = Contender.Random(heralds[i % heralds.Length], random);
            Contender red = Contender.Random(heralds[i / heralds.Length % heralds.Length], random);
            MatchReport report = BalanceRun.Play(blue, red, seed: i);
            Assert.True(
                report.BluePlays.Values.Sum() > 0 && report.RedPlays.Values.Sum() > 0,
                $"A player of battle {i} never played a card."
            );
        }
        Assert.Empty(errors);
    }

    [Fact]
    public void An_opponent_has_cards_as_high_as_the_player()
    {
        _ = RealContent.Host;
        AI_INFO_TRAINING row = AiDuel.RowOf(1101, enumDifficulty.HARD)!;
        CardDeck player = AiDuel.NewDeck(1201, [new Card(2101, 5), new Card(2102, 6), new Card(2103, 8)]);
        player.hr!.level = 4;
        CardDeck deck = AiDuel.DeckOf(row, player);
        Assert.All(deck.cards!, card => Assert.Equal(6, card.level));
        Assert.Equal(4, deck.hr!.level);
    }
}
