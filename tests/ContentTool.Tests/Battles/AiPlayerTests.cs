using K.Logic;
using K.NetworkPackets;
using RuneClash.ContentTool.Arena;
using RuneClash.ContentTool.Tests.Cards;

namespace RuneClash.ContentTool.Tests.Battles;

public sealed class AiPlayerTests
{
    private const int ThimbleWatch = 2101;
    private const int LongDebt = 2308;
    private const int FurnaceRegent = 2408;
    private const int WeathercockBrisk = 210401;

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

    /// <summary>Otherwise it only watches while a flying figure strikes its tower, because no other card in its hand can reach it.</summary>
    [Theory]
    [InlineData(2106)]
    [InlineData(2107)]
    [InlineData(2206)]
    [InlineData(2306)]
    [InlineData(2307)]
    [InlineData(2406)]
    [InlineData(2506)]
    public void An_AI_player_with_full_mana_plays_a_spell_even_for_a_single_figure(int spell)
    {
        using CardStage stage = new(1101, 1, [.. Enumerable.Repeat(spell, 7)]);
        stage.Post(enumTeam.Blue, 5f, -8f);
        stage.Foe(WeathercockBrisk, 5f, -6f).Status.SetHP(90000, 90000);
        // A Herald would be a second figure.
        stage.Blue.ConsumeRoyaltyPoint(stage.Blue.Royalty);
        Assert.True(stage.Until(() => stage.Blue.CostIsFull, 30f));
        int played = 0;
        stage.Main.Trigger_.CardEvent_.onUsedCard += (_, _) => played++;
        stage.Main.InitializeUserAI();
        stage.Main.AttachUserAI_BT_WithTeam(enumTeam.Blue, enumDifficulty.HARD, "judge_hard");

        Assert.True(stage.Until(() => played > 0, 15f));
    }

    /// <summary>The Long Debt lowers the limit of its owner's mana to 8, and Furnace Regents cost 9.</summary>
    [Fact]
    public void An_AI_player_saves_no_mana_for_a_card_above_its_limit()
    {
        using CardStage stage = new(1401, 1, FurnaceRegent, FurnaceRegent, FurnaceRegent, ThimbleWatch);
        stage.Play(LongDebt, 0f, -12f)[0].Status.SetHP(90000, 90000);
        // A Herald would be a second card that it can play.
        stage.Blue.ConsumeRoyaltyPoint(stage.Blue.Royalty);
        Assert.True(stage.Until(() => stage.Blue is { CostIsFull: true, CostGaugeMax: 8 }, 40f));
        int played = 0;
        stage.Main.Trigger_.CardEvent_.onUsedCard += (_, _) => played++;
        stage.Main.InitializeUserAI();
        stage.Main.AttachUserAI_BT_WithTeam(enumTeam.Blue, enumDifficulty.HARD, "judge_hard");

        Assert.True(stage.Until(() => played > 0, 15f));
    }
}
