using K;
using K.Logic;
using Xunit;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>Compares the values in a card's window with those on the field, at the first level and at the last.</summary>
public sealed class CardValueTests
{
    private const int Imp = 2401;
    private const int Ram = 2403;
    private const int Sprouts = 2501;
    private const int Drover = 2507;
    private const int Wish = 2307;

    /// <summary>
    /// Tolerance for the range of an attack: half the width of a unit, and the distance that a unit can still move during its attack.
    /// </summary>
    private const float Body = 0.42f;

    // Sprouts takes X mana, but the test plays all cards without any. Wish has a test of its own.
    public static IEnumerable<object[]> Cards => AtBothLevels(static card => card > 2000 && card is not (Sprouts or Wish));

    public static IEnumerable<object[]> Heralds => AtBothLevels(static card => card < 2000);

    private static IEnumerable<object[]> AtBothLevels(Func<int, bool> isMeant) =>
        from card in CardTests.Cards.Select(static card => (int)card[0])
        where isMeant(card)
        from level in (int[])[1, 10]
        select new object[] { card, level };

    [Theory]
    [MemberData(nameof(Cards))]
    public void The_units_of_a_card_have_the_values_in_its_window(int card, int level)
    {
        Dictionary<string, float> said = Said(card, level);
        using CardStage stage = new();
        Unit[] units = stage.Play(card, 0, -8, level: level);
        if (said.ContainsKey("HP"))
        {
            Assert.Equal(said.GetValueOrDefault("COUNT", 1), units.Length);
            Assert.All(units, unit => Assert.Equal(said["HP"], unit.Status.MaxHp));
        }
        if (said.TryGetValue("SPEED", out float speed))
            Assert.Equal(speed, FastestStep(stage, units[0]), 0.01f);
        if (said.ContainsKey("ATTACK"))
            Fights(card, level, said);
        if (said.TryGetValue("LIFETIME", out float life) && life < 60)
            stage.StandsItsTime(units[0]);
        float[] amounts =
        [
            .. said.Where(static fact => fact.Key is "HEAL" or "REGROW" or "GLAZE" or "MORE_HP" or "DAMAGE")
                .Select(static fact => fact.Value),
        ];
        if (amounts.Length > 0)
        {
            HashSet<float> changes = Changes(card, level);
            // buildings lose hit points all the time, so an amount can differ by one
            Assert.All(amounts, amount => Assert.Contains(changes, change => Math.Abs(change - amount) <= 1));
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void The_unit_that_appears_by_a_Wish_has_the_values_in_the_window_of_the_card(int level)
    {
        Dictionary<string, float> said = Said(Wish, level);
        using CardStage stage = new();
        Unit friend = stage.Friend();
        Unit foe = stage.Foe();
        stage.Play(Wish, seconds: 0.3f, level: level);
        stage.Hit(friend, foe, 5000);
        Assert.True(stage.Until(() => NewUnit() != null, 2));
        Assert.Equal(said["HP"], NewUnit()!.Status.MaxHp);
        Assert.Contains((int)said["ATTACK"], stage.Blows(foe, 4));

        Unit? NewUnit() =>
            stage.Units(enumTeam.Blue).FirstOrDefault(unit => unit != friend && unit.UnitProp.UNIT_TYPE == enumUnitType.CREATURE);
    }

    /// <summary>Heralds have a test of their own, because they are summoned and use their skill by commands.</summary>
    [Theory]
    [MemberData(nameof(Heralds))]
    public void A_Herald_has_the_values_in_his_window(int herald, int level)
    {
        Dictionary<string, float> said = Said(herald, level);
        using CardStage stage = new(herald, level);
        Unit unit = stage.Herald(0, -10);
        Assert.Equal((said["HP"], said["SPEED"]), (unit.Status.MaxHp, MathF.Round(FastestStep(stage, unit), 2)));
        Unit foe = stage.Post(enumTeam.Red, 0, -5);
        Strikes(stage, unit, foe, said);
        if (said.TryGetValue("DAMAGE", out float damage))
        {
            stage.HeraldSkill(foe.Position.x, foe.Position.z);
            Assert.Contains((int)damage, stage.Blows(foe, 4));
        }
        if (said.TryGetValue("HEAL", out float heal))
        {
            stage.Hit(foe, unit, 200000);
            stage.Hit(unit, foe, 600);
            int hurt = unit.Status.Hp;
            Assert.True(stage.Until(() => unit.Status.Hp > hurt));
            Assert.Equal(heal, unit.Status.Hp - hurt);
        }
    }

    private static Dictionary<string, float> Said(int card, int level)
    {
        _ = RealContent.Host;
        return DB
            .Instance.FindSlotLayoutProperty(card)!
            .SlotInfoList.ToDictionary(fact => fact!.TITLE_STRING["TXT_FACT_".Length..], fact => fact!.GetValueLevel(level - 1));
    }

    private static float FastestStep(CardStage stage, Unit unit)
    {
        float fastest = 0;
        for (int i = 0; i < 40; i++)
        {
            Vector3 before = unit.Position;
            stage.Step();
            fastest = Math.Max(fastest, (unit.Position - before).magnitude * 30);
        }
        return fastest;
    }

    /// <summary>Lets one unit of the card fight, and compares its attack with the values in the window.</summary>
    private static void Fights(int card, int level, Dictionary<string, float> said)
    {
        using CardStage stage = new();
        // the imp dies in its attack
        if (card == Imp)
        {
            Unit struck = stage.Foe(CardStage.Squire, 0, 5);
            Unit imp = stage.Play(Imp, level: level)[0];
            struck.Status.SetHP(9000, 9000);
            Assert.True(stage.Until(() => imp.IsDead));
            stage.Step(2);
            Assert.Equal(said["ATTACK"], struck.Lost());
            return;
        }
        // the mortar, whose window shows no time between attacks, shoots at the enemy's main tower
        if (!said.ContainsKey("COOL"))
        {
            stage.Play(card, 0, -8, level: level);
            Unit tower = stage.Main.UnitManager_.UnitList.First(static unit => unit.UnitId == 310101 && unit.Team == enumTeam.Red);
            Assert.Contains((int)said["ATTACK"], stage.Blows(tower, 12));
            return;
        }
        // The ram fights only buildings and towers, so it is sent to a side tower. Buildings can't walk, so their enemy stands closer.
        Unit[] units = card == Ram ? stage.Play(card, 6.5f, 4, level: level) : stage.Play(card, 0, -8, level: level);
        Unit foe = card == Ram ? stage.Tower(enumTeam.Red, 1) : stage.Post(enumTeam.Red, 0, units[0].UnitProp.MOVESPEED > 0 ? -2 : -5.6f);
        foreach (Unit other in units[1..])
            stage.Hit(other, foe, 100000);
        Strikes(stage, units[0], foe, said);
    }

    /// <summary>Checks the damage and the time between two attacks. Also checks the range, unless the enemy is a tower.</summary>
    private static void Strikes(CardStage stage, Unit unit, Unit foe, Dictionary<string, float> said)
    {
        List<(int Frame, int Lost)> blows = [];
        float reach = 0;
        for (int frame = 0; frame < 900 && blows.Count < 5 && !foe.IsDead; frame++)
        {
            int before = foe.Status.Hp;
            stage.Step();
            if (foe.Status.Hp >= before)
                continue;
            reach = unit.DistanceTo(foe);
            blows.Add((frame, before - foe.Status.Hp));
        }
        Assert.Contains((int)said["ATTACK"], blows.Select(static blow => blow.Lost));
        Assert.Contains(
            blows.SelectMany(one => blows.Select(next => (next.Frame - one.Frame) / 30f)),
            pause => Math.Abs(pause - said["COOL"]) < 0.06f
        );
        if (!foe.IsTower())
            Assert.InRange(reach, said["RANGE"] > 2 ? said["RANGE"] - 2.5f : 0, said["RANGE"] + Body);
    }

    /// <summary>
    /// All amounts by which hit points, their maximum and barriers change around the card, before and after the enemy in front of it is
    /// killed.
    /// </summary>
    private static HashSet<float> Changes(int card, int level)
    {
        using CardStage stage = new();
        Unit friend = stage.Friend(CardStage.Squire, 1, -8.5f);
        // the Goose Drover heals only between fights, so his enemies stand far away
        Unit foe = stage.Post(enumTeam.Red, 0, card == Drover ? 18 : -6);
        Unit behind = stage.Post(enumTeam.Red, 0, card == Drover ? 19 : -13);
        friend.Status.SetHP(4000, 9000);
        stage.Play(card, 0, -8, level: level, seconds: 0.1f);
        HashSet<float> changes = [friend.Status.MaxHp - 9000];
        Dictionary<int, (int Hp, int MaxHp, int Barrier)> before = [];
        for (int frame = 0; frame < 1200; frame++)
        {
            // hurt the player's units, so that they can be healed: once before the enemy is killed, and once after
            if (frame is 60 or 660)
                foreach (Unit hurt in stage.Units(enumTeam.Blue).ToArray())
                    stage.Hit(hurt, behind, Math.Min(130, hurt.Status.Hp - 5));
            if (frame == 600)
                stage.Hit(foe, friend, 200000);
            foreach (Unit unit in (Unit[])[.. stage.Units(enumTeam.Blue), foe, behind])
            {
                (int hp, int maxHp, int barrier) = before.GetValueOrDefault(unit.EntityId, (unit.Status.Hp, unit.Status.MaxHp, 0));
                changes.UnionWith([
                    Math.Abs(unit.Status.Hp - hp),
                    unit.Status.MaxHp - maxHp,
                    unit.Status.MaxBarrier,
                    unit.Status.Barrier - barrier,
                ]);
                before[unit.EntityId] = (unit.Status.Hp, unit.Status.MaxHp, unit.Status.Barrier);
            }
            stage.Step();
        }
        return changes;
    }
}
