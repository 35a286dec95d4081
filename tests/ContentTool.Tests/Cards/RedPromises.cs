using K.Logic;
using Xunit;
using static RuneClash.ContentTool.Tests.Cards.CardStage;
using static RuneClash.ContentTool.Tests.Cards.HeraldPromises;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>
/// Tests of what the texts of the red cards promise, by card id. <see cref="CardTests"/> runs them. Positions are x and z. `Until` and
/// `Blows` take seconds, `Step` takes frames.
/// </summary>
internal static class RedPromises
{
    public static readonly Dictionary<int, Action<CardStage>> All = new()
    {
        // Fuse Imp: it runs at an enemy and explodes there. It also explodes if it is killed on the way.
        [2401] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 5);
            Unit imp = s.Play(2401)[0];
            Assert.True(s.Until(() => imp.IsDead, 6));
            s.Step(2);
            Assert.Equal(imp.UnitProp.ATK, foe.Lost());
            Unit shot = s.Play(2401, -8, 0)[0];
            Unit near = s.Post(enumTeam.Red, -8, shot.Position.z + 1);
            s.Hit(shot, foe, 5000);
            s.Step(2);
            Assert.Equal(imp.UnitProp.ATK, near.Lost());
        },
        // Kettle Drummer: allies near him attack faster. His own hits are not counted.
        [2402] = s =>
        {
            Unit foe = s.Post(enumTeam.Red, 1, 1);
            s.Friend(Squire, 1, -0.5f);
            s.Step(60);
            int alone = s.Blows(foe, 20).Count;
            Unit drummer = s.Play(2402, 1, -2, seconds: 2.5f)[0];
            int drummed = s.Blows(foe, 20).Count(blow => blow != drummer.UnitProp.ATK);
            Assert.True(drummed > alone * 1.2f, $"{alone} blows alone, {drummed} with the drum");
        },
        // Rivet Ram: it attacks only buildings and towers. After a run, its first hit is three times as strong.
        [2403] = s =>
        {
            Unit foe = s.Foe(Hen, 0, 2);
            Unit tower = s.Tower(enumTeam.Red, 1);
            Unit ram = s.Play(2403, 6.5f, 4)[0];
            Assert.Equal([3 * ram.UnitProp.ATK, ram.UnitProp.ATK], s.Blows(tower, 12).Take(2));
            Assert.Equal(0, foe.Lost());
        },
        // Ladle Lancer: he rides at the farthest enemy, and hurts and slows those in his way. After that enemy has fallen, he rides at the
        // next one. There are at least 7 seconds between two rides.
        [2404] = s =>
        {
            Unit far = s.Post(enumTeam.Red, 0, 7);
            Unit between = s.Post(enumTeam.Red, 0.8f, 4);
            Unit lancer = s.Play(2404, seconds: 0.1f)[0];
            Assert.True(s.Until(() => between.Has(enumAbility.MOVE_SPEED_CHANGE) && between.Lost() > 0, 4));
            Assert.True(s.Until(() => lancer.DistanceTo(far) < 2.5f, 4));
            Unit next = s.Post(enumTeam.Red, -5, 3);
            s.Step(210);
            s.Hit(far, lancer, 90000);
            Assert.True(s.Until(() => next.Has(enumAbility.MOVE_SPEED_CHANGE), 4));
        },
        // Slag Mortar: it hits the enemy's main tower every 5 seconds, and falls after its lifetime.
        [2405] = s =>
        {
            Unit tower = s.Main.UnitManager_.UnitList.First(unit => unit.UnitId == 310101 && unit.Team == enumTeam.Red);
            Unit mortar = s.Play(2405, 0, -6)[0];
            Assert.True(s.Until(() => tower.Lost() > 0, 8));
            Assert.Equal([mortar.UnitProp.ATK, mortar.UnitProp.ATK], s.Blows(tower, 11.9f));
            s.StandsItsTime(mortar);
        },
        // Hot Rivets: they hurt and stun all enemies in an area, except buildings and towers.
        [2406] = s =>
        {
            Unit a = s.Foe(Squire, 0, 0);
            Unit b = s.Foe(Squire, 1, 1);
            Unit outside = s.Foe(Squire, 5, 0);
            s.Play(2406, seconds: 0.1f);
            Assert.True(s.Until(() => a.Has(enumAbility.STUN) && b.Has(enumAbility.STUN), 3));
            Assert.Equal((Skill(24068).VALUE11, Skill(24068).VALUE11, 0), (a.Lost(), b.Lost(), outside.Lost()));
        },
        // Bellows Sister: she throws sparks far.
        [2407] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 4);
            s.Play(2407);
            Assert.True(s.Until(() => foe.Lost() > 0, 4));
            // Card 2417 is the stronger form of card 2407. `PaidCardTests` checks what it costs.
            Assert.Equal(3, s.Play(2417, 0, -6).Length);
        },
        // Furnace Regent: he turns all cards in the hand into Fuse Imps, leaves embers, and sends fire down the field. Below 60% of his hit
        // points he gets `FRENZY` for 8 seconds.
        [2408] = s =>
        {
            Unit foe = s.Post(enumTeam.Red, 0, 2.5f);
            Unit far = s.Post(enumTeam.Red, 0, 11);
            Unit regent = s.Play(2408)[0];
            Assert.All(s.BlueCards.handCardArray, card => Assert.Equal(2401, card!.CardId));
            s.Hit(regent, foe, regent.Status.MaxHp * 38 / 100);
            s.Step(30);
            Assert.False(regent.Has(enumAbility.FRENZY));
            List<int> blows = s.Blows(foe, 8);
            Assert.Contains(Skill(24082).VALUE11, blows);
            Assert.True(s.Until(() => far.Lost() > 0, 4));

            s.Hit(regent, foe, regent.Status.MaxHp * 4 / 100);
            Assert.True(s.Until(() => regent.Has(enumAbility.FRENZY), 4));
            Assert.True(s.Until(() => !regent.Has(enumAbility.FRENZY), 8.2f));
        },
    };
}
