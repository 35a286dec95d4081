/*
 * Holds one script per blue card, which plays the card on a prepared stage and compares the
 * outcome with what the card promises. The caller provides the first stage; a script opens another
 * one where a second scene must not be disturbed by the first, and disposes it itself. Some
 * expected values come from the skill table or the unit's row and follow changes there, while
 * others, such as distances and shares of a blow, are fixed in the script.
 */
using K.Logic;
using Xunit;
using static RuneClash.ContentTool.Tests.Cards.CardStage;
using static RuneClash.ContentTool.Tests.Cards.HeraldPromises;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>Tests of what the texts of the blue cards promise, by card id. <see cref="CardTests"/> runs them.</summary>
internal static class BluePromises
{
    public static readonly Dictionary<int, Action<CardStage>> All = new()
    {
        [2201] = s =>
        {
            Unit skater = s.Play(2201, -6.5f, -2)[0];
            s.Hit(skater, s.Foe(z: 12), 10);
            // She starts at x = -6.5, so a small blow must send her across the middle to the other
            // side within 3 s.
            Assert.True(s.Until(() => skater.Position.x > 3, 3));
        },
        [2202] = s =>
        {
            Unit foe = s.Post(enumTeam.Red, 0, 4);
            Unit glazier = s.Play(2202, 0, -1)[0];
            Assert.True(s.Blows(foe, 30).Count > 15);
            Assert.True(glazier.DistanceTo(foe) > 3);

            using CardStage walk = new();
            Unit walker = walk.Foe(Squire, 0, 5);
            walk.Play(2202);
            Assert.True(walk.Until(() => walker.Has(enumAbility.MOVE_SPEED_CHANGE), 5));
            // The 2 is a number of decimal places, not a tolerance as `2f` would be.
            Assert.Equal(0.6f, walker.Status.WalkSpeed, 2);

            // A second one helps the first, although the enemy is slowed already.
            using CardStage pair = new();
            Unit tough = pair.Post(enumTeam.Red, 0, 4);
            pair.Play(2202);
            Assert.True(pair.Until(() => tough.Has(enumAbility.MOVE_SPEED_CHANGE), 5));
            Unit second = pair.Play(2202, 1)[0];
            Assert.True(pair.Until(() => second.TargetEntityId == tough.EntityId, 3));
        },
        [2203] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 8);
            Unit twin = s.Play(2203)[0];
            Assert.False(twin.CanBeTarget(true));
            // Each of the first four blows of 20 is split evenly: after the third, both have lost
            // 30, after the fourth, 40.
            for (int blow = 1; blow <= 4; blow++)
            {
                s.Hit(twin, foe, 20);
                Assert.Equal((10 * blow, 10 * blow), (twin.Lost(), foe.Lost()));
            }
            // The fifth blow is no longer shared: the twin goes from 40 to 60, the foe stays at
            // 40.
            s.Hit(twin, foe, 20);
            Assert.Equal((60, 40), (twin.Lost(), foe.Lost()));
            Unit other = s.Post(enumTeam.Red, 0, twin.Position.z + 1.5f);
            List<int> blows = s.Blows(other, 13);
            Assert.InRange(blows.Count(blow => blow == 2 * twin.UnitProp.ATK), 2, 3);
            Assert.Contains(twin.UnitProp.ATK, blows);
        },
        [2204] = s =>
        {
            Unit[] foes =
            [
                s.Post(enumTeam.Red, 0, 3),
                s.Post(enumTeam.Red, 0.6f, 4),
                s.Post(enumTeam.Red, -0.6f, 4),
                s.Post(enumTeam.Red, 0, 5),
            ];
            s.Play(2204);
            // The count must be exactly 3 in some frame. A hit that caught all four at once would
            // jump past it and fail.
            Assert.True(s.Until(() => foes.Count(foe => foe.Lost() > 0) == 3, 4));

            // With only spells in hand, all cards get cheaper. The type SPELL_SUMMON counts as a spell, too.
            using CardStage spells = new(blueHerald: 1201, heraldLevel: 1, blueCards: [2207, 2301, 2502, 2106, 2306, 2107, 2307]);
            // Makes sure that the hand really holds both types and nothing else; otherwise the
            // check of the costs would prove less than it seems to.
            Assert.Equal(
                [enumCardType.SPELL, enumCardType.SPELL_SUMMON],
                spells.BlueCards.handCardArray.Select(static card => card!.CardType).Distinct().Order()
            );
            int[] costs = Costs(spells);
            spells.Play(2204);
            Assert.Equal(costs.Select(cost => cost - 1), Costs(spells));
        },
        [2205] = s =>
        {
            // Makes room in the gauge, since a full one could not show a gain. The cast drops the
            // fraction, so less than one mana stays.
            s.Blue.ConsumeCost((int)s.Blue.CostGauge);
            Unit building = s.Play(2205)[0];
            // The table gives milliseconds. A value of 5000 would lead to 6 s, one second more
            // than the skill needs.
            float seconds = (Skill(22058).VALUE12 / 1000f) + 1;
            float mill = Gain(s, seconds);
            using CardStage plain = new();
            plain.Blue.ConsumeCost((int)plain.Blue.CostGauge);
            // as long as `Play` has waited above
            plain.Step(36);
            // Both stages gain the usual mana in the same time, so the difference is what the
            // building adds: about one.
            Assert.InRange(mill - Gain(plain, seconds), 0.9f, 1.1f);
            // Works only for units that came from `Play`, which notes the frame in which they were
            // played.
            s.StandsItsTime(building);
        },
        [2206] = s =>
        {
            Unit blessed = s.Put(enumTeam.Red, 210101, 0, 0);
            s.Step(3);
            Assert.True(blessed.Has(enumAbility.BARRIER));
            s.Play(2206, seconds: 0.3f);
            Assert.True(blessed.Has(enumAbility.CONFUSE));
            Assert.False(blessed.Has(enumAbility.BARRIER));
            // The wait starts 0.3 s after the spell was played, so the full duration leaves that
            // much to spare.
            Assert.True(s.Until(() => !blessed.Has(enumAbility.CONFUSE), Skill(22068).DURATION1 / 1000f));
        },
        [2207] = s => Assert.Equal(3, s.Play(2207, 6, 10, seconds: 3).Length),
        [2208] = s =>
        {
            Unit giant = s.Foe(Warden, 0, 5);
            Unit squire = s.Foe(Squire, 1, 4);
            int next = s.BlueCards.nextCardSlot!.cardData!.CardId;
            float usual = s.Blue.NextCardDelay;
            s.Play(2208);
            Assert.Equal(next, s.BlueCards.extraCard!.CardId);
            Assert.True(s.Blue.NextCardDelay < usual);
            Assert.True(s.Until(() => s.Units(enumTeam.Red, Hen).Any(), 3));
            // The squire stands nearer but must stay as he is; the giant behind him is the one to
            // be changed.
            Assert.Contains(squire, s.Units(enumTeam.Red, Squire));
            Assert.DoesNotContain(giant, s.Units(enumTeam.Red, Warden));
            Assert.True(s.Until(() => s.Units(enumTeam.Red, Warden).Any(), 6));

            // The copied card stays while a Clerk is on the board, even one who is turned into a hen. It is lost when the last Clerk falls.
            Unit clerk = s.Units(enumTeam.Blue, 220801).Single();
            Unit other = s.Friend(220801, 0, -15);
            s.Main.UnitManager_.TransformUnitToUnitByOtherUnit(giant, clerk, Hen, 9);
            other.OnDie();
            Assert.NotNull(s.BlueCards.extraCard);
            // Blue's only hen is the changed clerk, so `Single` finds him under his new id.
            s.Units(enumTeam.Blue, Hen).Single().OnDie();
            Assert.Null(s.BlueCards.extraCard);

            using CardStage fan = new();
            Unit[] foes =
            [
                fan.Post(enumTeam.Red, 0, 4),
                fan.Post(enumTeam.Red, 0, 5),
                fan.Post(enumTeam.Red, -1.6f, 4.5f),
                fan.Post(enumTeam.Red, 1.6f, 4.5f),
            ];
            fan.Play(2208);
            Assert.True(fan.Until(() => foes.All(foe => foe.Lost() > 0), 8));
        },
    };

    /// <summary>
    /// Reads the costs into an array at once, so a result taken before a card is played keeps the
    /// old values. Each slot of the hand must be filled, because an empty one would throw.
    /// </summary>
    private static int[] Costs(CardStage s) => [.. s.BlueCards.handCardArray.Select(card => card!.ActuallyCost)];

    /// <summary>
    /// Moves the stage forward while it measures. To compare two stages, both must have run equally
    /// long before the call.
    /// </summary>
    private static float Gain(CardStage stage, float seconds)
    {
        float before = stage.Blue.CostGauge;
        stage.Step((int)(seconds * 30));
        return stage.Blue.CostGauge - before;
    }
}
