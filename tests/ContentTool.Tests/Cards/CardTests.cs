using System;
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;
using RuneClash.ContentTool.Arena;
using Xunit;
using static RuneClash.ContentTool.Tests.Cards.CardStage;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>Each card does what its text says.</summary>
public sealed class CardTests
{
    private static readonly Dictionary<int, Action<CardStage>> Promises = new()
    {
        [2101] = s =>
        {
            Unit foe = s.Foe(z: 12);
            Unit[] guards = s.Play(2101);
            Assert.Equal(2, guards.Length);
            s.Hit(guards[0], foe, 50);
            Assert.Equal(0, guards[0].Lost());
            s.Hit(guards[0], foe, 50);
            Assert.Equal(50, guards[0].Lost());
        },
        [2102] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 3), other = s.Friend(Hen, 0, 2);
            Unit warden = s.Play(2102)[0];
            Assert.True(s.Until(() => foe.Has(enumAbility.TAUNT_NEW) && foe.TargetEntityId == warden.EntityId));
            Assert.NotNull(other);
        },
        [2103] = s =>
        {
            Unit friend = s.Friend(Squire, 1, -2);
            s.Hit(friend, s.Foe(z: 12), 300);
            s.Play(2103, 0, -4);
            Assert.True(s.Until(() => friend.Lost() < 240));
        },
        [2104] = s =>
        {
            Unit near = s.Foe(z: 3), far = s.Foe(z: 5);
            Assert.Equal(enumUnitMoveType.FLY, s.Play(2104)[0].UnitProp.MOVETYPE);
            Assert.True(s.Until(() => near.Lost() > 0 && far.Lost() > 0, 4));
        },
        [2105] = s =>
        {
            Unit friend = s.Friend(Hen, -2.5f, 0), foe = s.Foe(z: 12);
            s.Play(2105);
            Assert.True(s.Until(() => friend.Has(enumAbility.DOT_BARRIER)));
            s.Step(60);
            s.Hit(friend, foe, 20);
            Assert.Equal(0, friend.Lost());
        },
        [2106] = s =>
        {
            Unit friend = s.Friend(Squire), foe = s.Foe(z: 12);
            s.Hit(friend, foe, 400);
            int before = friend.Status.MaxHp;
            s.Play(2106, 0, -1.5f, seconds: 0.3f);
            Assert.Equal(before + Skill(21068).VALUE22, friend.Status.MaxHp);
            Assert.InRange(friend.Lost(), 1, 399);
            int lost = friend.Lost();
            s.Hit(friend, foe, 100);
            Assert.Equal(lost, friend.Lost());
        },
        [2107] = s =>
        {
            Unit[] foes = [s.Foe(Squire, -6.5f, -8), s.Foe(Squire, 6.5f, -8)];
            Unit free = s.Foe(Squire, 0, 8);
            int bell = Skill(310222).VALUE11;
            // The towers are busy shooting, whenever the card comes.
            for (int wait = 0; wait < 30; wait += 5)
            {
                int[] rung = [0, 0];
                s.Step(30 + wait);
                s.Play(2107, seconds: 0);
                for (int frame = 0; frame < 90; frame++)
                {
                    int[] before = [.. foes.Select(foe => foe.Status.Hp)];
                    s.Step();
                    for (int i = 0; i < foes.Length; i++)
                        rung[i] += before[i] - foes[i].Status.Hp >= bell ? 1 : 0;
                }
                Assert.Equal([1, 1], rung);
                foreach (Unit foe in foes)
                    foe.Status.SetHp(foe.Status.MaxHp);
            }
            Assert.Equal(0, free.Lost());
        },
        [2108] = s =>
        {
            Unit a = s.Foe(Squire, 0, 2.5f), b = s.Foe(Squire, 1, 2.5f), friend = s.Friend(Squire, -2, -1);
            s.Hit(friend, a, 200);
            s.Play(2108);
            Assert.True(s.Until(() => a.Has(enumAbility.STUN) && b.Has(enumAbility.STUN)));
            Assert.True(s.Until(() => friend.Lost() < 190));
        },
        [2201] = s =>
        {
            Unit skater = s.Play(2201, -6.5f, -2)[0];
            s.Hit(skater, s.Foe(z: 12), 10);
            Assert.True(s.Until(() => skater.Position.x > 3, 3));
        },
        [2202] = s =>
        {
            Unit first = s.Foe(Squire, 0, 4), second = s.Foe(Squire, 1, 4.5f);
            s.Play(2202);
            Assert.True(s.Until(() => first.Has(enumAbility.MOVE_SPEED_CHANGE) && second.Has(enumAbility.MOVE_SPEED_CHANGE), 5));
            Assert.True(first.Status.WalkSpeed < 0.7f);
        },
        [2203] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 8);
            Unit twin = s.Play(2203)[0];
            Assert.False(twin.CanBeTarget(true));
            s.Hit(twin, foe, 100);
            Assert.Equal((50, 50), (twin.Lost(), foe.Lost()));
        },
        [2204] = s =>
        {
            Unit[] foes = [s.Foe(z: 3), s.Foe(Hen, 0.6f, 4), s.Foe(Hen, -0.6f, 4)];
            s.Play(2204);
            Assert.True(s.Until(() => foes.All(foe => foe.Lost() > 0), 4));
        },
        [2205] = s =>
        {
            s.Blue.ConsumeCost((int)s.Blue.CostGauge);
            s.Play(2205);
            float seconds = (Skill(22058).VALUE12 / 1000f) + 1;
            float mill = Gain(s, seconds);
            using CardStage plain = new();
            plain.Blue.ConsumeCost((int)plain.Blue.CostGauge);
            plain.Step(36);
            Assert.InRange(mill - Gain(plain, seconds), 0.9f, 1.1f);
        },
        [2206] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 0);
            s.Play(2206, seconds: 0.3f);
            Assert.True(foe.Has(enumAbility.CONFUSE));
            Assert.True(s.Until(() => !foe.Has(enumAbility.CONFUSE), Skill(22068).DURATION1 / 1000f));
        },
        [2207] = s => Assert.Equal(3, s.Play(2207, 6, 10, seconds: 3).Length),
        [2208] = s =>
        {
            Unit giant = s.Foe(210201, 0, 5);
            s.Play(2208);
            Assert.NotNull(s.BlueCards.extraCard);
            Assert.True(s.Until(() => s.Units(enumTeam.Red, Hen).Any(), 8));
            Assert.True(s.Until(() => s.Units(enumTeam.Red, 210201).Any(), 6));
            Assert.NotNull(giant);
        },
        [2301] = s => Assert.Equal(5, s.Play(2301, 0, 4, seconds: 3).Length),
        [2302] = s =>
        {
            Unit a = s.Friend(Hen, 1, 0), b = s.Friend(Hen, -1, 0);
            Unit deacon = s.Play(2302, seconds: 2)[0];
            Assert.True(a.IsDead && b.IsDead);
            Assert.Equal(deacon.UnitProp.MAX_HP + Skill(23024).VALUE12, deacon.Status.MaxHp);
            Assert.True(deacon.Has(enumAbility.FRENZY));
        },
        [2303] = s =>
        {
            Unit monk = s.Play(2303)[0];
            s.Hit(monk, s.Foe(z: 12), 5000);
            Assert.True(s.Until(() => !monk.IsDead && monk.Status.Hp >= (monk.Status.MaxHp * Skill(23038).VALUE13 / 10000) - 1, 5));
        },
        [2304] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 2), widow = s.Play(2304)[0];
            s.Hit(widow, foe, 200);
            Assert.True(s.Until(() => widow.Lost() < 200, 4));
        },
        [2305] = s =>
        {
            Unit cellar = s.Play(2305, 0, -6)[0];
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, 14301).Any(), 5));
            int rats = s.Units(enumTeam.Blue, 14301).Count();
            s.Hit(cellar, s.Foe(z: 12), 5000);
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, 14301).Count() == rats + 2, 2));
        },
        [2306] = s =>
        {
            Unit giant = s.Foe(210201, 0, 0);
            s.Play(2306, seconds: 0.3f);
            float share = Skill(23068).VALUE12 / 10000f;
            Assert.InRange(giant.Lost(), (giant.Status.MaxHp * share) - 1, giant.Status.MaxHp * (share + 0.08f));
            Assert.True(giant.Has(enumAbility.DOT_DAMAGE));
        },
        [2307] = s =>
        {
            Unit friend = s.Friend(Hen, 0, 0);
            s.Play(2307, seconds: 0.3f);
            s.Hit(friend, s.Foe(z: 12), 5000);
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, 14307).Any(), 2));
        },
        [2308] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 4);
            s.Play(2308);
            Assert.InRange(s.Blue.CostGauge, 0f, 1f);
            Assert.Equal(8, s.Blue.CostGaugeMax);
            Assert.True(s.Until(() => foe.Has(enumAbility.CONTROL), 8));
        },
        [2401] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 5), imp = s.Play(2401)[0];
            Assert.True(s.Until(() => imp.IsDead, 6));
            s.Step(2);
            Assert.Equal(imp.UnitProp.ATK, foe.Lost());
        },
        [2402] = s =>
        {
            Unit friend = s.Friend(Squire, 1, -1);
            s.Play(2402, seconds: 2.5f);
            Assert.True(friend.Has(enumAbility.ATTACK_SPEED_CHANGE));
        },
        [2403] = s =>
        {
            Unit foe = s.Foe(Hen, 0, 2);
            Unit tower = s.Main.UnitManager_.UnitList.First(unit => unit.IsTower() && unit.Team == enumTeam.Red && unit.Position.x > 3);
            s.Play(2403, 6.5f, 4);
            Assert.True(s.Until(() => tower.Lost() > 0, 15));
            Assert.Equal(3 * DB.Instance.FindUnitProperty(240301)!.ATK, tower.Lost());
            Assert.Equal(0, foe.Lost());
        },
        [2404] = s =>
        {
            Unit far = s.Foe(Hen, 0, 7), near = s.Foe(Hen, 3, 3);
            Unit lancer = s.Play(2404)[0];
            Assert.True(s.Until(() => lancer.DistanceTo(far) < 2.5f, 4));
            Assert.NotNull(near);
        },
        [2405] = s =>
        {
            Unit tower = s.Main.UnitManager_.UnitList.First(unit => unit.UnitId == 310101 && unit.Team == enumTeam.Red);
            s.Play(2405, 0, -6);
            Assert.True(s.Until(() => tower.Lost() > 0, 8));
            Assert.Equal(Skill(24055).VALUE11, tower.Lost());
        },
        [2406] = s =>
        {
            Unit a = s.Foe(Squire, 0, 0), b = s.Foe(Squire, 1, 1);
            s.Play(2406, seconds: 0.1f);
            Assert.True(s.Until(() => a.Lost() >= Skill(24068).VALUE11 && b.Lost() >= Skill(24068).VALUE11, 3));
        },
        [2407] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 4);
            s.Play(2407);
            Assert.True(s.Until(() => foe.Lost() > 0, 4));
            Assert.Equal(3, s.Play(2417, 0, -6).Length);
        },
        [2408] = s =>
        {
            Unit foe = s.Foe(210201, 0, 2.5f), regent = s.Play(2408)[0];
            Assert.Contains(s.BlueCards.handCardArray, card => card?.CardId == 2401);
            s.Hit(regent, foe, 700);
            Assert.True(s.Until(() => regent.Has(enumAbility.FRENZY), 4));
            Assert.True(foe.Lost() > 0);
        },
        [2501] = s =>
        {
            Assert.Single(s.Play(2501, -4, -4, 1));
            Assert.Equal(14, s.Play(2501, 4, -6, 10, 3).Length);
        },
        [2502] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 12);
            Vector3 place = new(0, 0, 9);
            CardProperty card = DB.Instance.FindCardProperty(2101)!;
            s.Play(2502, 0, 9, seconds: 2.5f);
            Vector3 asked = place;
            Assert.True(s.Main.SpawnArea_.FigureOutCanDrop(s.Blue, card, DB.Instance.FindUnitProperty(210101), ref asked));
            Assert.True((asked - place).magnitude < 3);
            Assert.True(s.Until(() => foe.Lost() > 0, 6));
        },
        [2503] = s =>
        {
            s.Play(2503, 0, -12);
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, Squire).Any(), 12));
        },
        [2504] = s =>
        {
            Unit foe = s.Foe(Hen, 0, 6.5f), angler = s.Play(2504)[0];
            Assert.True(s.Until(() => angler.DistanceTo(foe) < 2.5f, 4));
        },
        [2505] = s =>
        {
            Unit foe = s.Foe(Squire, 6, 5), post = s.Play(2505, 0.5f, 0.5f)[0];
            float before = foe.DistanceTo(post);
            s.Step(120);
            Assert.True(foe.DistanceTo(post) < before - 2);
        },
        [2506] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 0);
            s.Play(2506, seconds: 0.3f);
            Vector3 place = foe.Position;
            s.Step((Skill(25068).DURATION1 * 30 / 1000) - 20);
            Assert.Equal(place, foe.Position);
            s.Step(60);
            Assert.NotEqual(place, foe.Position);
        },
        [2507] = s =>
        {
            Unit drover = s.Play(2507, 0, -4)[0];
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, 14507).Count() == 3, 3));
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, 14507).All(goose => goose.Position.z > -6), 12));
            s.Hit(drover, s.Foe(z: 12), 5000);
            Assert.True(s.Until(() => !s.Units(enumTeam.Blue, 14507).Any(), 3));
        },
        [2508] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 6), hedge = s.Play(2508, 0, -4)[0];
            s.Hit(hedge, foe, 100);
            Assert.True(s.Until(() => foe.Lost() > 0, 5));
            Assert.True(hedge.Has(enumAbility.DOT_HEAL) && hedge.Has(enumAbility.BLOCK_PATH_NODE));
        },
    };

    private static SkillProperty Skill(int id) => DB.Instance.FindSkillProperty(id)!;

    private static float Gain(CardStage stage, float seconds)
    {
        float before = stage.Blue.CostGauge;
        stage.Step((int)(seconds * 30));
        return stage.Blue.CostGauge - before;
    }

    public static TheoryData<int> Cards => new(Promises.Keys);

    [Theory]
    [MemberData(nameof(Cards))]
    public void A_card_keeps_its_promise(int card)
    {
        using CardStage stage = new();
        Promises[card](stage);
    }

    [Fact]
    public void No_card_is_left_out()
    {
        int[] playable = Contender.HeraldIds().SelectMany(Contender.LegalCards).Select(card => card.CARD_ID).Distinct().Order().ToArray();
        Assert.Equal(playable, Promises.Keys.Order());
        Assert.Equal(40, playable.Length);
    }
}
