using K;
using K.Logic;
using Xunit;
using static RuneClash.ContentTool.Tests.Cards.CardStage;
using static RuneClash.ContentTool.Tests.Cards.HeraldPromises;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>
/// Tests of what the texts of the green cards promise, by card id. <see cref="CardTests"/> runs them. Positions are x and z. `Until` and
/// `Blows` take seconds, `Step` takes frames.
/// </summary>
internal static class GreenPromises
{
    public static readonly Dictionary<int, Action<CardStage>> All = new()
    {
        // Sprout Muster: 1 mana brings one sprout, 10 mana bring fourteen.
        [2501] = s =>
        {
            Assert.Single(s.Play(2501, -4, -4, xMana: 1));
            Assert.Equal(14, s.Play(2501, 4, -6, xMana: 10, seconds: 3).Length);
        },
        // Mole Surveyor: he hits several enemies at once. For some seconds a unit card can be dropped around him, even on the enemy's half.
        [2502] = s =>
        {
            Unit[] foes = [s.Post(enumTeam.Red, 0, 12), s.Post(enumTeam.Red, -1.1f, 12), s.Post(enumTeam.Red, 1.1f, 12)];
            Vector3 place = new(0, 0, 9);
            s.Play(2502, 0, 9, seconds: 2.5f);
            Assert.True(CanDrop(s, place));
            Assert.True(s.Until(() => foes.All(foe => foe.Lost() > 0), 6));
            s.Step(180);
            Assert.False(CanDrop(s, place));
        },
        // Acorn Squire: turns into an Oak Squire (`Squire`) after 10 seconds.
        [2503] = s =>
        {
            Unit squire = s.Play(2503, 0, -12, seconds: 8)[0];
            Assert.False(squire.IsDead || s.Units(enumTeam.Blue, Squire).Any());
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, Squire).Any(), 4));
        },
        // Vine Angler: he pulls enemies to himself, one after the other.
        [2504] = s =>
        {
            Unit foe = s.Post(enumTeam.Red, 0, 7);
            Unit angler = s.Play(2504)[0];
            Assert.True(s.Until(() => angler.DistanceTo(foe) < 2.5f, 2));
            Assert.True(angler.Position.z < 2);
            Unit next = s.Post(enumTeam.Red, 2, 6);
            s.Step(180);
            s.Hit(foe, angler, 90000);
            Assert.True(s.Until(() => angler.DistanceTo(next) < 2.5f, 3));
        },
        // Crooked Signpost: enemies near it walk to it.
        [2505] = s =>
        {
            Unit foe = s.Foe(Squire, 6, 5);
            Unit post = s.Play(2505, 0.5f, 0.5f)[0];
            float before = foe.DistanceTo(post);
            s.Step(120);
            Assert.True(foe.DistanceTo(post) < before - 2);

            // Nobody comes to its ruins. The last call before its fall lasts 1.2 s.
            s.Hit(post, foe, 5000);
            s.Step(40);
            Assert.False(foe.Has(enumAbility.MOVE_TO_THIS_UNIT_POS));
        },
        // Hold Still: for some seconds, enemies in the area neither move nor attack.
        [2506] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 0);
            Unit friend = s.Post(enumTeam.Blue, 0, -1.5f);
            foe.Status.SetHP(9000, 9000);
            s.Step(40);
            s.Play(2506, seconds: 0.3f);
            Vector3 place = foe.Position;
            int before = friend.Lost();
            // The stun by card 2406 is shorter, and must not end the effect of card 2506.
            s.Play(2406, 0, 0, seconds: 2.5f);
            // Wait until shortly before the effect of card 2506 ends. Both calls of `Play` took 84 of its frames, and 21 are left to spare.
            s.Step((Skill(25068).DURATION1 * 30 / 1000) - 105);
            Assert.Equal((place, before), (foe.Position, friend.Lost()));
            Assert.NotEmpty(s.Blows(friend, 4));
        },
        // Goose Drover: three geese (14507) come to him from the main tower. He heals them, and they leave when he falls.
        [2507] = s =>
        {
            Unit drover = s.Play(2507, 0, -14)[0];
            Unit foe = s.Foe(z: 18);
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, 14507).Count() == 3, 3));
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, 14507).All(goose => goose.DistanceTo(drover) < 5), 12));
            Unit[] geese = [.. s.Units(enumTeam.Blue, 14507)];
            foreach (Unit goose in geese)
                s.Hit(goose, foe, 100);
            Assert.True(s.Until(() => geese.Any(goose => goose.Lost() < 100), 8));
            s.Hit(drover, foe, 5000);
            Assert.True(s.Until(() => !s.Units(enumTeam.Blue, 14507).Any(), 3));
        },
        // Hedge Parliament: it blocks the way, attacks enemies near it, heals itself and grows twice. Enemies that hit it are damaged in
        // return.
        [2508] = s =>
        {
            Unit foe = s.Post(enumTeam.Red, 0, 6);
            Unit hedge = s.Play(2508, 0, -4)[0];
            int health = hedge.Status.MaxHp;
            s.Hit(hedge, foe, 100);
            // Within some seconds, the foe takes about the same damage: 100. The attack power of the hedge is 100, too.
            Assert.InRange(s.Blows(foe, 5).Sum(), hedge.UnitProp.ATK / 2, hedge.UnitProp.ATK);
            Assert.Empty(s.Blows(foe, 5));
            Assert.True(hedge.Has(enumAbility.DOT_HEAL));
            Assert.Equal(health, hedge.Status.MaxHp);
            for (int i = 0; i < 180; i++)
            {
                s.Step(1);
                Assert.True(hedge.Has(enumAbility.GIVE_DOT_REFLECT_DAMAGE));
            }
            Assert.Equal(health + Skill(25082).VALUE12, hedge.Status.MaxHp);
            s.Step(450);
            Assert.Equal(health + Skill(25083).VALUE12, hedge.Status.MaxHp);
            s.Hit(hedge, foe, 100);
            Assert.NotEmpty(s.Blows(foe, 3));
            // Two hedges that attack each other both stay protected.
            using CardStage border = new();
            Unit ours = border.Play(2508, 0, -1.2f)[0];
            Unit theirs = border.Foe(ours.UnitId, 0, 1.2f);
            Assert.True(border.Until(() => theirs.Has(enumAbility.GIVE_DOT_REFLECT_DAMAGE)));
            bool IsUnprotected() => !ours.Has(enumAbility.GIVE_DOT_REFLECT_DAMAGE) || !theirs.Has(enumAbility.GIVE_DOT_REFLECT_DAMAGE);
            Assert.False(border.Until(IsUnprotected, 3));
            // An enemy farther away must not keep the hedge from attacking the one in front of it.
            s.Post(enumTeam.Red, 0, 1);
            s.Step(30);
            Assert.NotEmpty(s.Blows(s.Post(enumTeam.Red, 0, -2), 3));
            // An enemy must not walk through the hedge, even if he sees his destination behind it.
            Unit walker = s.Foe(x: 2.5f, z: -3.7f);
            walker.Status.SetHP(9000, 9000);
            walker.MoveTargetPos = new(-3, 0, -4);
            float nearest = walker.DistanceTo(hedge);
            for (int i = 0; i < 450; i++)
            {
                s.Step();
                nearest = MathF.Min(nearest, walker.DistanceTo(hedge));
            }
            Assert.True(walker.Position.x < -2);
            Assert.Equal(hedge.OverlapRadius + walker.OverlapRadius, nearest, 0.1f);
        },
    };

    private static bool CanDrop(CardStage s, Vector3 place)
    {
        Vector3 asked = place;
        CardProperty guards = DB.Instance.FindCardProperty(2101)!;
        bool canDrop = s.Main.SpawnArea_.FigureOutCanDrop(s.Blue, guards, DB.Instance.FindUnitProperty(210101), ref asked);
        return canDrop && (asked - place).magnitude < 3;
    }
}
