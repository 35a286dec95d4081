/*
 * Holds the cases about mana, cards and summoning ground, each a kind of ability, a description
 * and a lambda that plays on its own stage. A case casts from the blue caster on the red target,
 * so most effects show on the red player. It then runs the battle with `Step`, at 30 frames per
 * second, and compares the player's state with the expected one. Values that serve as the basis of
 * a comparison must be read before the cast.
 */
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

public partial class AbilityKindTests
{
    /// <summary>
    /// The kind and the description together form the name by which the theory looks a case up. The
    /// two cases for `CHANGE_HANDGAIN` therefore need different descriptions.
    /// </summary>
    private static AbilityCase[] PlayerCases =>
        [
            new(
                enumAbility.DOT_MANA_GAIN,
                "mana for the caster's player",
                s =>
                {
                    // Spending the whole gauge makes the start exactly 0, so the final amount is
                    // only what the next 30 frames add.
                    s.Blue.ConsumeCost(s.Blue.CostGauge);
                    // `ManaRegenTime` is the mana that the player gets in one second (30 frames) without the ability.
                    float gained = s.Blue.ManaRegenTime;
                    s.Cast(enumAbility.DOT_MANA_GAIN, duration: 0, value1: 2, value2: 500);
                    s.Step(30);
                    // 2 mana come from the ability, the rest is one second of normal regeneration.
                    // Two decimals are compared because the gauge is a float.
                    Assert.Equal(2f + gained, s.Blue.CostGauge, 2);
                }
            ),
            new(
                enumAbility.MANA_DRAIN,
                "takes all mana of the target's player",
                s =>
                {
                    s.Cast(enumAbility.MANA_DRAIN);
                    Assert.Equal(0f, s.Red.CostGauge);
                    // Blue must keep some mana, which shows that the drain does not hit the
                    // caster's own player.
                    Assert.NotEqual(0f, s.Blue.CostGauge);
                }
            ),
            new(
                enumAbility.MAX_MANA_REDUCE,
                "lowers the maximum mana while it lasts",
                s =>
                {
                    // The duration is in milliseconds: 1000 are 30 frames, so the 32 frames below
                    // end just after it. The maximum goes from 10 to 10 - 3 = 7 and back.
                    s.Cast(enumAbility.MAX_MANA_REDUCE, duration: 1000, value1: 3);
                    Assert.Equal(7f, s.Red.CostGaugeMax);
                    s.Step(32);
                    Assert.Equal(10f, s.Red.CostGaugeMax);
                }
            ),
            new(
                enumAbility.CHANGE_MANAGAIN,
                "changes the mana rate until the last unit has lost the buff",
                s =>
                {
                    float plain = s.Red.ManaRegenTime;
                    // A second red unit lets the same player be affected through two buffs with
                    // different ends.
                    Unit other = s.Put(enumTeam.Red, AbilityRows.Walker, 3f, 3f);
                    s.Cast(enumAbility.CHANGE_MANAGAIN, duration: 500, value1: 15000);
                    // Rates are in ten-thousandths, so 15000 means 1.5 times. This buff lasts 30
                    // frames, the one above only 15.
                    s.Cast(s.Caster, other, enumAbility.CHANGE_MANAGAIN, 1000, 15000);
                    Assert.Equal(plain * 1.5f, s.Red.ManaRegenTime, 4);
                    // After 20 frames the first buff is over and the second still runs. The rate
                    // must still be 1.5 times, and with both active it was not 1.5 * 1.5 = 2.25
                    // times either.
                    s.Step(20);
                    Assert.Equal(plain * 1.5f, s.Red.ManaRegenTime, 4);
                    // 35 frames in total are past both buffs, so the rate is the plain one again.
                    s.Step(15);
                    Assert.Equal(plain, s.Red.ManaRegenTime);
                }
            ),
            new(
                enumAbility.CHANGE_HANDGAIN,
                "the next card comes sooner",
                s =>
                {
                    float plain = s.Red.NextCardDelay;
                    // 6000 ten-thousandths shorten the delay to 0.6 of its value. 500 ms are 15
                    // frames, so the 17 frames below outlast the buff.
                    s.Cast(enumAbility.CHANGE_HANDGAIN, duration: 500, value1: 6000);
                    Assert.Equal(plain * 0.6f, s.Red.NextCardDelay, 4);
                    s.Step(17);
                    Assert.Equal(plain, s.Red.NextCardDelay);
                }
            ),
            new(
                enumAbility.CHANGE_HANDGAIN,
                "only for the given number of cards",
                s =>
                {
                    float plain = s.Red.NextCardDelay;
                    GameCardDataManager cards = s.Main.GetGameCardDataMgr(TestBattle.RedId)!;
                    // With duration 0 the limit is value2, the number of cards. The first
                    // `SetNextCard` uses up one of the two and the delay stays short, the second
                    // uses up the last and the delay is normal again.
                    s.Cast(enumAbility.CHANGE_HANDGAIN, duration: 0, value1: 6000, value2: 2);
                    cards.SetNextCard();
                    Assert.Equal(plain * 0.6f, s.Red.NextCardDelay, 4);
                    cards.SetNextCard();
                    Assert.Equal(plain, s.Red.NextCardDelay);
                }
            ),
            new(
                enumAbility.CHANGE_COST,
                "cards of one type cost more or less",
                s =>
                {
                    // Ten seconds pass before the hand is read. Each slot must hold a card by
                    // then, since a null card would throw when its cost is read.
                    s.Step(300);
                    UnitCardData[] hand = Hand(s);
                    // The costs are stored in an array before the cast. A lazy query would read
                    // them only in the assertion, after they have changed.
                    int[] before = [.. hand.Select(card => card.ActuallyCost)];
                    // value2 is the card type and value3 the change of the cost. A creature card
                    // of cost 4 would then cost 3, while a card of another type keeps its cost.
                    s.Cast(enumAbility.CHANGE_COST, duration: 0, value1: 1, (int)enumCardType.CREATURE, value3: -1);
                    Assert.Equal(
                        hand.Select((card, i) => before[i] - (card.CardProp!.CARD_TYPE == enumCardType.CREATURE ? 1 : 0)),
                        hand.Select(card => card.ActuallyCost)
                    );
                }
            ),
            new(
                enumAbility.LOOK_CARD,
                "has no effect on the battle, only on the view",
                s =>
                {
                    // The result counts the affected units, so the cast does reach the target, but
                    // it leaves no buff there.
                    Assert.Equal(1, s.Cast(enumAbility.LOOK_CARD));
                    Assert.Empty(s.Target.BuffCtrl.BuffTable);
                }
            ),
            new(
                enumAbility.COPY_CARD,
                "gives the player an extra card",
                s =>
                {
                    s.Step(300);
                    GameCardDataManager cards = s.Main.GetGameCardDataMgr(TestBattle.RedId)!;
                    // value1 selects where the card comes from. For `CardID`, value2 is the id of
                    // the card.
                    s.Cast(enumAbility.COPY_CARD, duration: 0, (int)UnitAbilityManager.CopyCardType.CardID, value2: 2004);
                    Assert.Equal(2004, cards.extraCard!.CardProp!.CARD_BASE_ID);
                    // The second cast puts a copy of the next card in the place of the extra card
                    // from the first cast.
                    s.Cast(enumAbility.COPY_CARD, duration: 0, (int)UnitAbilityManager.CopyCardType.NextCard);
                    Assert.Equal(cards.nextCardSlot!.cardData!.CardProp, cards.extraCard!.CardProp);
                }
            ),
            new(
                enumAbility.CHANGE_CARD,
                "the whole hand becomes one card",
                s =>
                {
                    s.Step(300);
                    s.Cast(enumAbility.CHANGE_CARD, duration: 0, value1: 2001);
                    // Comparing the whole sequence also checks that the hand still has four cards.
                    Assert.Equal([2001, 2001, 2001, 2001], Hand(s).Select(card => card.CardProp!.CARD_BASE_ID));
                }
            ),
            new(
                enumAbility.ADD_DRAGABLE_AREA,
                "opens ground for the given number of cards",
                s =>
                {
                    s.Cast(enumAbility.ADD_DRAGABLE_AREA, duration: 2000, value1: 1, value2: 3);
                    // Only the area with a count of 1 is looked for, so other summoning areas of
                    // the red team do not disturb the check. value1 becomes the count, value2 the
                    // radius, and 2000 ms become a time of 2 seconds.
                    SpawnArea.SpawnAreaData area = Assert.Single(s.Main.SpawnArea_.GetSummonRange(enumTeam.Red), a => a.count == 1);
                    Assert.Equal((3f, 2f), (area.radius, area.time));
                    Assert.True(s.Main.SpawnArea_.CheckCountDragableArea(enumTeam.Red, s.Target.Position));
                }
            ),
            new(
                enumAbility.FORBID_SUMMON_AREA,
                "closes ground for one team",
                s =>
                {
                    // The area is closed for blue, the caster's team, although the target is red.
                    // It is gone after 1000 ms, which the 32 frames below just exceed.
                    s.Cast(enumAbility.FORBID_SUMMON_AREA, duration: 1000, value1: 2, value2: 3);
                    Assert.Single(s.Main.SpawnArea_.GetForbidRange(enumTeam.Blue));
                    Assert.Empty(s.Main.SpawnArea_.GetForbidRange(enumTeam.Red));
                    s.Step(32);
                    Assert.Empty(s.Main.SpawnArea_.GetForbidRange(enumTeam.Blue));
                }
            ),
        ];

    private static UnitCardData[] Hand(AbilityStage s) =>
        [.. s.Main.GetGameCardDataMgr(TestBattle.RedId)!.handCardArray!.Select(card => card!)];
}
