/*
 * Checks how cards move through a player's hand. `OnUseCard` empties a place and sends the slot to
 * the end of the queue `shuffledCard_UniqueIds`; after a delay the next card fills the place and
 * the front of the queue becomes the next card. Abilities change this cycle by turning the hand
 * into one card, changing costs or adding a copied extra card. Slot ids tell the cards apart, so
 * the tests compare them through `Slots` and step long enough for the refill.
 */
using System.Collections.Generic;
using System.Linq;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Battle;

public class HandTests
{
    [Fact]
    public void The_opening_hand_comes_at_once_and_a_used_card_goes_behind_the_others()
    {
        using TestBattle battle = new();
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        battle.Step(60);
        Assert.Equal([0, 1, 2, 3], Slots(hand));
        Assert.Equal(4, hand.nextCardSlot!.cardData!.slotUniqueId);

        hand.OnUseCard(1);
        battle.Step(30);
        Assert.Equal([0, -1, 2, 3], Slots(hand));
        battle.Step(15);

        // Slot 4 fills the gap between 30 and 45 steps after the use. Slot 5 moves up as the next
        // card, and the used slot 1 stands behind 6.
        Assert.Equal([0, 4, 2, 3], Slots(hand));
        Assert.Equal(5, hand.nextCardSlot.cardData!.slotUniqueId);
        Assert.Equal([6, 1], hand.shuffledCard_UniqueIds);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(5)]
    public void A_small_deck_never_gives_the_same_card_twice(int cards)
    {
        using HeadlessMatch match = new(new HeadlessMatchSetup { Players = BattlePlayers.Both(cards) });
        GameCardDataManager hand = match.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        for (int play = 0; play < 12; play++)
        {
            // 150 frames leave time to refill the place. A deck smaller than the hand leaves
            // places empty, which are filtered out below, and `play % held.Count` moves through
            // the rest.
            match.Run(untilFrame: match.Frame + 150);
            List<int> held = Slots(hand).Where(slot => slot >= 0).ToList();
            Assert.Equal(System.Math.Min(cards, 4), held.Count);
            // `Distinct` keeps the order, so the two lists are equal only without a duplicate.
            Assert.Equal(held.Distinct(), held);
            hand.OnUseCard(held[play % held.Count]);
        }
    }

    [Fact]
    public void Turning_the_hand_into_one_card_puts_the_old_cards_back_into_the_cycle()
    {
        using TestBattle battle = new();
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        battle.Step(60);
        hand.OnUseCard(3);
        battle.Step();

        hand.AddCardIDtoHandCard(2006, 0, 1);

        // The new cards have the slots of the cards that they replace, plus 300. The last place was empty, so the first slot in the queue
        // counts there. This is 5, because the card of slot 4 is the next card and has left the queue.
        Assert.Equal([300, 301, 302, 305], Slots(hand));
        // Slot 5 was read for the last place but stays in the queue. The used slot 3 was already
        // waiting, and the replaced slots 0, 1 and 2 line up behind it.
        Assert.Equal([5, 6, 3, 0, 1, 2], hand.shuffledCard_UniqueIds);
        Assert.Equal(2006, battle.Blue.Deck.GetCardWithUniqueId(305)!.CardId);
    }

    [Fact]
    public void A_hand_that_is_turned_into_one_card_for_the_second_time_has_four_different_slots()
    {
        using TestBattle battle = new();
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        battle.Step(60);
        hand.AddCardIDtoHandCard(2006, 0, 1);
        foreach (int slot in (int[])[301, 302, 303, 4])
        {
            hand.OnUseCard(slot);
            battle.Step(120);
        }
        // Place 0 still holds 300 from the first change, while slot 0 has come back into the
        // second place. Simply adding 300 again would give slot 300 twice, so the second change
        // must find another number.
        Assert.Equal([300, 0, 5, 6], Slots(hand));

        hand.AddCardIDtoHandCard(2006, 0, 1);

        Assert.Equal(4, Slots(hand).Distinct().Count());
        Assert.All(Slots(hand), slot => Assert.Equal(2006, battle.Blue.Deck.GetCardWithUniqueId(slot)!.CardId));
    }

    [Fact]
    public void An_ability_can_change_the_cost_of_a_card_until_it_is_played()
    {
        using TestBattle battle = new();
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        battle.Step(60);
        UnitCardData card = hand.handCardArray[0]!;
        int cost = card.ActuallyCost;

        hand.SetHandCardCost(enumCardType.UNKNOWN, 3);
        Assert.Equal(cost + 3, card.ActuallyCost);
        // The cost stops at 0 and does not become negative.
        hand.SetHandCardCost(enumCardType.UNKNOWN, -20);
        Assert.Equal(0, card.ActuallyCost);

        float mana = battle.Blue.CostGauge;
        Assert.True(
            CardPlay.Run(battle.Main, GameUserAction.CreateUnit(0, -3, card.slotUniqueId, TestBattle.BlueId, 0, 1, enumTeam.Blue, false))
        );
        Assert.Equal(mana, battle.Blue.CostGauge);
        // The changed cost does not outlive the play: the card in the deck has its old cost again.
        Assert.Equal(cost, battle.Blue.Deck.GetCardWithUniqueId(card.slotUniqueId)!.ActuallyCost);
    }

    [Fact]
    public void A_copied_card_is_played_as_the_player_saw_it_even_if_another_has_replaced_it()
    {
        using TestBattle battle = new();
        GameCardDataManager hand = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!;
        List<int> played = [];
        battle.Main.Trigger_.CardEvent_.onUsedCard += (_, card) => played.Add(card.CardId);
        battle.Step(300);
        hand.CopyCardIDtoExtraCard(2002, 0, 1);
        PlayCopy();
        battle.Step(5);
        hand.CopyCardIDtoExtraCard(2001, 0, 1);
        battle.Step();
        PlayCopy();
        // The mana for the second card stays reserved until that card is played.
        int cost = hand.extraCard!.ActuallyCost;
        // After these steps, the first copy was queued 18 frames ago and the second 12, so one has
        // been played and the other is still waiting. Eight steps later the second has run too.
        battle.Step(12);
        Assert.Equal((1, cost), (played.Count, battle.Blue.PacketCostGauge));
        battle.Step(8);

        Assert.Equal([2002, 2001], played);
        Assert.Null(hand.extraCard);
        Assert.Equal(0, battle.Blue.PacketCostGauge);

        void PlayCopy()
        {
            UnitCardData card = hand.extraCard!;
            battle.Blue.PromiseCost(card.slotUniqueId, card.ActuallyCost);
            GamePacket command = GameUserAction.CreateExtraUnit(0, -3, card.slotUniqueId, TestBattle.BlueId, 0, 1, enumTeam.Blue, false);
            command.eventTimeMs = GameUserAction.GetEventFrameForAI(battle.Main);
            battle.Main.InputQueue_.Push(command);
        }
    }

    /// <summary>The slot of each card in the hand; -1 for an empty place.</summary>
    private static int[] Slots(GameCardDataManager hand) => [.. hand.handCardArray.Select(card => card?.slotUniqueId ?? -1)];
}
