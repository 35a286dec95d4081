/*
 * Checks when mana is taken for a card and how much. Each test sends a command to a stage, changes
 * the situation before the command takes effect, and then compares the mana gauge with its value
 * just before.
 */
using K.Logic;
using RuneClash.ContentTool.Tests.Cards;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>A player pays for a card only when its command takes effect. Until then he may lose the card or some mana.</summary>
public sealed class PaidCardTests
{
    private const int ClerkOfMirrors = 2208;
    private const int BellowsSister = 2407;
    private const int ThreeBellowsSisters = 2417;

    [Fact]
    public void An_extra_card_is_paid_even_if_its_Clerk_falls()
    {
        using CardStage stage = new();
        Unit clerk = stage.Play(ClerkOfMirrors, 5f, -8f)[0];
        // The full gauge makes sure that the extra card can be paid, so a missing payment can't be
        // due to a lack of mana.
        Assert.True(stage.Until(() => stage.BlueCards.extraCard != null && stage.Blue.CostIsFull, 40f));
        UnitCardData card = stage.BlueCards.extraCard!;
        stage.Send(
            GameUserAction.CreateExtraUnit(-5, -8, card.slotUniqueId, stage.Blue.UserId, card.isCanXMana ? 1 : 0, 1, enumTeam.Blue, false)
        );
        // The command is already sent but has not taken effect, so the Clerk falls in between.
        clerk.Status.SetHp(0);
        clerk.OnDie();
        bool summoned = false;
        stage.Main.Trigger_.CardEvent_.onUsedCard += (_, _) => summoned = true;
        float mana = stage.Blue.CostGauge;

        Assert.True(stage.Until(() => summoned, 1f));
        Assert.Equal(mana - card.ActuallyCost, stage.Blue.CostGauge, 1);
    }

    [Theory]
    [InlineData(2.1f, 0, 0)]
    [InlineData(5.5f, 3, 5)]
    public void A_kicked_card_costs_what_the_kicker_costs(float purse, int sisters, int paid)
    {
        using CardStage stage = new(1401, 1, BellowsSister, 2401, 2402, 2403, 2404);
        Assert.Equal(5, DB.Instance.FindCardProperty(ThreeBellowsSisters)!.COST);
        UnitCardData card = stage.Blue.Deck.UnitCardList.First(other => other.CardId == BellowsSister).Clone();
        // Puts a known card in the first place of the hand, whatever was dealt.
        stage.BlueCards.handCardArray[0] = card;
        stage.Send(GameUserAction.CreateUnit(0.5f, -5, card.slotUniqueId, stage.Blue.UserId, 0, 1, enumTeam.Blue, true));
        stage.Step(14);
        // Leaves exactly the purse, shortly before the command takes effect: with 8 mana and a
        // purse of 5.5, 2.5 are taken.
        stage.Blue.ConsumeCost(stage.Blue.CostGauge - purse);

        stage.Step(2);
        // The range is open downwards because some mana may flow in during the two frames. A purse
        // of 5.5 pays 5 and so may show a difference of 4.9 to 5. A purse of 2.1 can't pay the
        // kicker, and nothing is taken.
        Assert.InRange(purse - stage.Blue.CostGauge, paid - 0.1f, paid);
        Assert.Equal(BellowsSister, stage.Blue.Deck.GetCardWithUniqueId(card.slotUniqueId)!.CardId);
        // Compares references: the very same card stays in the hand only if nothing was summoned.
        Assert.Equal(sisters == 0, stage.BlueCards.handCardArray[0] == card);
        stage.Step(45);
        Assert.Equal(sisters, stage.Units(enumTeam.Blue, 240701).Count());
    }
}
