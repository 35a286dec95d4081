/*
 * Maps each card id to a scenario that gets a `CardStage`, places units on it, plays the card and
 * asserts what happens to them. The scenarios share no state through this class, and some open
 * further stages with `using`, so that units of one part can't disturb the next. The order of
 * steps matters: damage and debuffs that a card should undo come before `Play`, and a value is
 * noted before the step that should change it.
 */
using K.Logic;
using Xunit;
using static RuneClash.ContentTool.Tests.Cards.CardStage;
using static RuneClash.ContentTool.Tests.Cards.HeraldPromises;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>Tests of what the texts of the white cards promise, by card id. <see cref="CardTests"/> runs them.</summary>
internal static class WhitePromises
{
    public static readonly Dictionary<int, Action<CardStage>> All = new()
    {
        [2101] = s =>
        {
            Unit foe = s.Foe(z: 12);
            Unit[] guards = s.Play(2101);
            Assert.Equal(2, guards.Length);
            foreach (Unit guard in guards)
            {
                // The first hit of 50 must be absorbed whole, and the second must count in full.
                // Both guards are tried, so one protection shared by the pair would not pass.
                s.Hit(guard, foe, 50);
                Assert.Equal(0, guard.Lost());
                s.Hit(guard, foe, 50);
                Assert.Equal(50, guard.Lost());
            }
        },
        [2102] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 3);
            Unit other = s.Friend(Hen, 0, 2);
            s.Step(30);
            Assert.Equal(other.EntityId, foe.TargetEntityId);
            // The warden appears at z 1, but the hen at z 2 is nearer to the enemy at z 3.
            // Distance alone would therefore not turn the enemy away from the hen.
            Unit warden = s.Play(2102, 0, 1)[0];
            Assert.True(s.Until(() => foe.TargetEntityId == warden.EntityId, 1));
            Assert.True(s.Until(() => foe.Has(enumAbility.TAUNT_NEW)));
        },
        [2103] = s =>
        {
            Unit weak = s.Friend(Squire, 1, -2);
            Unit strong = s.Friend(Squire, -1, -2);
            strong.Status.SetHP(3000, 3000);
            Unit foe = s.Post(enumTeam.Red, 0, 1);
            s.Hit(weak, foe, 300);
            s.Hit(strong, foe, 300);
            s.Play(2103, 0, -4);
            Assert.True(s.Until(() => weak.Lost() == 0));
            // Both friends lost 300, so the size of the loss can't decide who is healed. The
            // strong one must still lack all 300 at the moment when the weak one is full.
            Assert.Equal(300, strong.Lost());

            // Two of them don't nurse each other while they are well.
            using CardStage pair = new();
            Unit hurt = pair.Friend(Warden, 0, -2);
            pair.Hit(hurt, pair.Post(enumTeam.Red, 0, 3), 300);
            pair.Play(2103, -1, -4);
            pair.Play(2103, 1, -4);
            Assert.True(pair.Until(() => hurt.Lost() == 0));

            using CardStage peace = new();
            Unit[] aunts = [peace.Play(2103, 0, -10)[0], peace.Play(2103, 1, -10)[0]];
            peace.Step(600);
            Assert.All(aunts, aunt => Assert.True(aunt.Position.z > -8));
        },
        [2104] = s =>
        {
            Unit[] line = [s.Post(enumTeam.Red, 0, 3), s.Post(enumTeam.Red, 1, 2.9f)];
            Assert.Equal(enumUnitMoveType.FLY, s.Play(2104)[0].UnitProp.MOVETYPE);
            Assert.True(s.Until(() => line.All(foe => foe.Lost() > 0), 4));
            // The unit's gust flies to its target and back. On the way back it also hits an enemy behind the unit, whatever the size of the
            // target.
            foreach (int target in new[] { Hen, Warden, 310201 })
            {
                using CardStage field = new();
                Unit nearest = field.Foe(target, 0, 3);
                Unit back = field.Post(enumTeam.Red, 0, -3.4f);
                field.Play(2104);
                Assert.True(field.Until(() => nearest.Lost() > 0 && back.Lost() > 0, 4), $"{nearest.Lost()} {back.Lost()} of {target}");
            }
        },
        [2105] = s =>
        {
            Unit friend = s.Friend(Hen, -2.5f, 0);
            Unit outside = s.Friend(Hen, -5, 0);
            Unit foe = s.Foe(z: 12);
            Unit booth = s.Play(2105)[0];
            Assert.True(s.Until(() => friend.Has(enumAbility.DOT_BARRIER)));
            s.Step(60);
            s.Hit(friend, foe, 20);
            s.Hit(outside, foe, 20);
            Assert.Equal((0, 20), (friend.Lost(), outside.Lost()));
            s.StandsItsTime(booth);
        },
        [2106] = s =>
        {
            Unit friend = s.Friend(Squire);
            Unit foe = s.Foe(z: 12);
            s.Hit(friend, foe, 400);
            int before = friend.Status.MaxHp;
            friend.BuffCtrl.AddBuff(0, DB.Instance.FindAbilityProperty(102601)!, 60f, BuffState.LifeType.Time).SetValue1(-0.5f);
            s.Play(2106, 0, -1.5f, seconds: 0.3f);
            // The slowing buff was given 60 seconds, so if it is gone after 0.3 seconds, the card
            // has ended it.
            Assert.False(friend.Has(enumAbility.MOVE_SPEED_CHANGE));
            Assert.Equal(before + Skill(21068).VALUE22, friend.Status.MaxHp);
            Assert.InRange(friend.Lost(), 1, 399);
            int lost = friend.Lost();
            s.Hit(friend, foe, 100);
            // A hit right after the card costs nothing. After 30 more frames the same hit costs
            // its full 100, so the protection must be short.
            Assert.Equal(lost, friend.Lost());
            s.Step(30);
            s.Hit(friend, foe, 100);
            Assert.Equal(lost + 100, friend.Lost());
            Assert.True(s.Until(() => friend.Status.MaxHp == before, 8));
        },
        [2107] = s =>
        {
            Unit[] foes = [s.Foe(Squire, -6.5f, -8), s.Foe(Squire, 6.5f, -8)];
            Unit free = s.Foe(Squire, 0, 8);
            // VALUE11 is a share in ten-thousandths of the tower's attack: with 5000, a tower of
            // 80 would give 40. The cast drops any fraction.
            int bell = (int)(s.Tower(enumTeam.Blue, 1).UnitProp.ATK * (Skill(310222).VALUE11 / 10000f));
            foreach (Unit foe in foes)
                foe.Status.SetHP(9000, 9000);
            // The card makes each tower roll a bell. This must work at any moment between two shots of the tower, so play the card at
            // different moments.
            for (int wait = 0; wait < 30; wait += 5)
            {
                int[] rung = [0, 0];
                float[] thrown = [0, 0];
                s.Step(30 + wait);
                // With `seconds: 0` the counting below begins right after the card is played, so a
                // bell that comes early is not missed.
                s.Play(2107, seconds: 0);
                for (int frame = 0; frame < 90; frame++)
                {
                    int[] before = [.. foes.Select(foe => foe.Status.Hp)];
                    float[] places = [.. foes.Select(foe => foe.Position.z)];
                    s.Step();
                    for (int i = 0; i < foes.Length; i++)
                    {
                        // Counts frames in which this enemy loses at least the damage of a bell.
                        // Smaller losses don't count, and `>=` still recognises the bell if
                        // another hit lands in the same frame.
                        rung[i] += before[i] - foes[i].Status.Hp >= bell ? 1 : 0;
                        // Only moves towards greater z are added, so walking the other way takes
                        // nothing off the distance thrown.
                        thrown[i] += Math.Max(0, foes[i].Position.z - places[i]);
                    }
                }
                Assert.Equal([1, 1], rung);
                Assert.All(thrown, way => Assert.True(way > 1));
                // Full health again, so that the losses of six rounds don't add up until an enemy
                // falls.
                foreach (Unit foe in foes)
                    foe.Status.SetHp(foe.Status.MaxHp);
            }
            Assert.Equal(0, free.Lost());

            foreach (Unit tower in (ReadOnlySpan<Unit>)[s.Tower(enumTeam.Blue, -1), s.Tower(enumTeam.Blue, 1)])
                tower.Status.AddDamage(9000);
            Unit atTheGate = s.Post(enumTeam.Red, -0.5f, -13);
            s.Step(30);
            s.Play(2107, seconds: 0);
            Assert.Contains(s.Blows(atTheGate, 3), blow => blow >= bell);
        },
        [2108] = s =>
        {
            Unit a = s.Post(enumTeam.Red, 0, 2.5f);
            Unit b = s.Post(enumTeam.Red, 1, 2.5f);
            Unit friend = s.Friend(Squire, -2, -1);
            s.Hit(friend, a, 200);
            Unit carillon = s.Play(2108)[0];
            Assert.True(s.Until(() => a.Has(enumAbility.STUN) && b.Has(enumAbility.STUN)));
            Assert.True(s.Until(() => friend.Lost() < 190));
            Unit inTheWay = s.Post(enumTeam.Red, 0, -8);
            Assert.Contains(Skill(21082).VALUE11, s.Blows(inTheWay, Skill(21082).COOLTIME + 3));

            // The glaze of a Glazing Booth becomes thicker near her, even if the booth has the highest level and she has the lowest.
            using CardStage glazed = new();
            Unit ally = glazed.Friend(Hen, -1.5f, -1);
            glazed.Play(2105, level: 10);
            Assert.True(glazed.Until(() => ally.Has(enumAbility.DOT_BARRIER)));
            // Noted before the carillon arrives, because the barrier's maximum must rise above
            // what the booth alone gives.
            int usual = ally.Status.MaxBarrier;
            glazed.Play(2108, 1, -1);
            Assert.True(glazed.Until(() => ally.Status.MaxBarrier > usual, 3));
        },
    };
}
