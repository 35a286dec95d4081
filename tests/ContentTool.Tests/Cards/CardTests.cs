using System.IO;
using System.Text.Json.Nodes;
using K;
using K.Logic;
using RuneClash.ContentTool.Arena;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Views;
using Xunit;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>Tests what cards and Heralds do in battle, and what their windows show.</summary>
public sealed class CardTests
{
    private const int HighestLevel = 10;

    private static readonly Dictionary<int, Action<CardStage>> Promises = new[]
    {
        HeraldPromises.All,
        WhitePromises.All,
        BluePromises.All,
        BlackPromises.All,
        RedPromises.All,
        GreenPromises.All,
    }
        .SelectMany(all => all)
        .ToDictionary();

    public static IEnumerable<object[]> Cards => Promises.Keys.Select(card => new object[] { card, NameOf(card) });

    private static string NameOf(int card) =>
        RealContent
            .Read("strings/en/cards.csv")
            .Split('\n')
            .First(line => line.StartsWith($"CARD_NAME_{card},", StringComparison.Ordinal))
            .Split(',')[1];

    [Theory]
    [MemberData(nameof(Cards))]
    public void A_card_does_what_its_text_says(int card, string name)
    {
        _ = RealContent.Host;
        using CardStage stage = new(Contender.HeraldIds().Contains(card) ? card : 1101);
        Promises[card](stage);
        Assert.NotEmpty(name);
    }

    [Fact]
    public void Each_playable_card_has_a_test()
    {
        _ = RealContent.Host;
        int[] playable = Contender.HeraldIds().SelectMany(Contender.LegalCards).Select(card => card.CARD_ID).Distinct().Order().ToArray();
        int[] all = [.. Contender.HeraldIds(), .. playable];
        int[] untold = [.. all.Except(Promises.Keys)];
        Assert.True(
            untold.Length == 0,
            $"Write into the …Promises.cs of its colour what the text of card {string.Join(", ", untold)} promises."
        );
        Assert.Empty(Promises.Keys.Except(all));
    }

    /// <summary>A Crooked Signpost calls an enemy as soon as it can be hit, which interrupts whatever the enemy does.</summary>
    [Fact]
    public void A_unit_uses_its_skill_on_arrival_even_if_an_enemy_calls_it_at_once()
    {
        _ = RealContent.Host;
        CardProperty[] creatures = [.. Promises.Keys.Select(card => DB.Instance.FindCardProperty(card)!).Where(IsCreature)];
        Assert.NotEmpty(creatures);
        foreach (CardProperty card in creatures)
        {
            using CardStage stage = new();
            HashSet<int> used = [];
            stage.Main.Trigger_.UnitEvent_.onSkillHitted += (_, skill, _) => used.Add(skill.SKILL_ID);
            stage.Foe(CardStage.Signpost, 0, 3);
            stage.Step(60);
            int skill = stage.Play(card.CARD_ID, xMana: 1)[0].UnitProp.SKILL_ONCREATE;
            Assert.True(skill == 0 || used.Contains(skill), $"{NameOf(card.CARD_ID)} doesn't use skill {skill}.");
        }

        static bool IsCreature(CardProperty card) => card.CARD_TYPE == enumCardType.CREATURE;
    }

    [Fact]
    public void A_Fuse_Imp_that_is_stunned_when_it_arrives_runs_at_its_enemy_afterwards()
    {
        using CardStage stage = new();
        Unit foe = stage.Foe(z: 6);
        Unit imp = stage.Play(2401, seconds: 0.1f)[0];
        Assert.True(stage.Until(() => imp.CanBeHit_));
        imp.ApplyRetainBuffAbility(0, DB.Instance.FindAbilityProperty(100202)!, new AbilityParameter { duration = 400 }, foe);
        stage.Step(6);
        Assert.True(imp.Fsm.IsState(enumUnitState.Stun));
        stage.Step(15);
        Assert.True(imp.Fsm.IsState(enumUnitState.MoveToTarget) && imp.Has(enumAbility.TOSUBJECT_MOVE));
    }

    [Fact]
    public void A_unit_turns_from_its_lane_to_the_building_that_it_attacks()
    {
        using CardStage stage = new();
        // Only one path is searched in each frame. So the squire still waits for his path along the lane when he sees the building.
        for (int x = -1; x <= 1; x++)
            stage.Foe(CardStage.Hen, x, 8);
        Unit squire = stage.Foe(CardStage.Squire, -3, 2.5f);
        Unit mill = stage.Play(2205, 0, -1, seconds: 0.1f)[0];
        Assert.True(stage.Until(squire.IsUsingSkill, 6));
        Assert.Equal(mill.EntityId, squire.TargetEntityId);
    }

    [Fact]
    public void A_unit_walks_round_a_gap_that_is_too_narrow_for_it()
    {
        using CardStage stage = new();
        Unit tower = stage.Tower(enumTeam.Blue, 1);
        Unit mill = stage.Play(2205, tower.Position.x - 2, tower.Position.z)[0];
        Unit squire = stage.Friend(CardStage.Squire, mill.Position.x + 0.65f, mill.Position.z - 0.9f);
        Unit foe = stage.Post(enumTeam.Red, squire.Position.x, squire.Position.z + 4.5f);
        Assert.True(stage.Until(squire.IsUsingSkill));
        Assert.Equal(foe.EntityId, squire.TargetEntityId);

        // the gap between a building and the edge of the board
        stage.Play(2205, -10.5f, -3.5f);
        Unit atTheEdge = stage.Friend(CardStage.Squire, -10.8f, -5);
        stage.Post(enumTeam.Red, -10.8f, -0.5f);
        Assert.True(stage.Until(atTheEdge.IsUsingSkill));

        // the gap between a building and a pond
        using CardStage ponds = new(1201);
        ponds.Play(2205, -3.5f, -6.5f);
        Unit onTheShore = ponds.Friend(CardStage.Squire, -3.2f, -7.9f);
        ponds.Post(enumTeam.Red, -3.2f, -3.5f);
        Assert.True(ponds.Until(onTheShore.IsUsingSkill));
    }

    [Fact]
    public void A_costume_changes_nothing_in_battle()
    {
        _ = RealContent.Host;
        CardProperty[] costumes = DB
            .Instance.CardTable.Values.Where(card => card.CARD_TYPE == enumCardType.HERALD && card.CARD_BASE_ID != card.CARD_ID)
            .ToArray();
        Assert.NotEmpty(costumes);
        foreach (CardProperty costume in costumes)
        foreach (int level in new[] { 1, HighestLevel })
            Assert.Equal(Body(costume.CARD_BASE_ID, level), Body(costume.CARD_ID, level));

        static (int, int, float, int, int, int) Body(int card, int level)
        {
            UnitProperty unit = DB.Instance.FindUnitProperty(DB.Instance.FindUpGradeHRProperty(card, level)!.UNIT_ID)!;
            return (unit.MAX_HP, unit.ATK, unit.MOVESPEED, unit.SKILL_ID1, unit.SKILL_ID2, unit.HR_SKILL_ID + unit.INSTANT_HR_SKILL_ID);
        }
    }

    [Fact]
    public void The_values_in_the_window_of_a_card_are_those_of_its_units()
    {
        using CardStage stage = new();
        // Heralds have ids below 2000, and their rows are in another table. Card 2501 takes X mana and has no row for 0 mana.
        foreach (int card in Promises.Keys.Where(card => card > 2000 && card != 2501))
        {
            foreach (int level in new[] { 1, HighestLevel })
            {
                UnitProperty unit = DB.Instance.FindUnitProperty(
                    DB.Instance.FindCardProperty(card)!.GetUpgradePropertyArrayWithLevel(level)![0]!.UNIT_ID
                )!;
                Dictionary<string, float> facts = DB
                    .Instance.FindSlotLayoutProperty(card)!
                    .SlotInfoList.ToDictionary(fact => fact!.TITLE_STRING, fact => fact!.GetValueLevel(level - 1));
                if (unit.UNIT_TYPE != enumUnitType.SPELL)
                    Assert.Equal(unit.MAX_HP, facts["TXT_FACT_HP"]);
                // each hit of cards 2208 and 2502 does only a share of ATK, and 2401 explodes instead
                if (unit.ATK > 0 && card is not (2208 or 2401 or 2502))
                    Assert.Equal(unit.ATK, facts["TXT_FACT_ATTACK"]);
                // a line with a SLOT_LAYOUT_ID may have no value, because it opens the values of another unit
                Assert.All(
                    DB.Instance.FindSlotLayoutProperty(card)!.SlotInfoList.Where(static fact => fact!.SLOT_LAYOUT_ID == 0),
                    fact => Assert.NotEqual(0, fact!.GetValueLevel(level - 1))
                );
            }
        }
        // The Fuse Imp explodes once, so its window shows no cool time.
        Assert.DoesNotContain(DB.Instance.FindSlotLayoutProperty(2401)!.SlotInfoList, static fact => fact!.TITLE_STRING == "TXT_FACT_COOL");
        // A spell of the highest level does the damage that its window shows.
        Unit foe = stage.Post(enumTeam.Red, 0, 0);
        stage.Play(2406, 0, 0, seconds: 2, level: HighestLevel);
        Assert.Equal(DB.Instance.FindSlotLayoutProperty(2406)!.SlotInfoList[0]!.GetValueLevel(HighestLevel - 1), foe.Lost());
    }

    /// <summary>The window of a card must show what each level improves.</summary>
    [Fact]
    public void Each_level_of_a_card_raises_one_of_its_values()
    {
        _ = RealContent.Host;
        foreach (int card in Promises.Keys)
        {
            for (int level = 1; level < HighestLevel; level++)
            {
                Assert.True(
                    DB.Instance.FindSlotLayoutProperty(card)!
                        .SlotInfoList.Exists(fact =>
                            Math.Round(fact!.GetValueLevel(level), fact.ROUND_DIGITS)
                            > Math.Round(fact.GetValueLevel(level - 1), fact.ROUND_DIGITS)
                        ),
                    $"{card} is the same at level {level} and {level + 1}"
                );
            }
        }
    }

    [Theory]
    [InlineData(2107)]
    [InlineData(2206)]
    [InlineData(2306)]
    [InlineData(2506)]
    public void A_spell_has_more_effect_at_the_highest_level(int spell)
    {
        Assert.True(Effect(HighestLevel) > Effect(1) * 1.2f);

        // the damage to a unit with many hit points, or the number of frames for which it wanders about or stands still
        float Effect(int level)
        {
            using CardStage stage = new();
            // spell 2107 starts at the player's towers, so the unit stands in front of one of them
            Unit foe = stage.Foe(CardStage.Warden, -6.5f, spell == 2107 ? -8 : 4);
            foe.Status.SetHP(9000, 9000);
            stage.Play(spell, -6.5f, 4, seconds: 0.3f, level: level);
            int frames = 0;
            while (foe.Has(enumAbility.CONFUSE) || foe.Has(enumAbility.STATE_IDLE))
            {
                stage.Step();
                frames++;
            }
            stage.Step(150);
            return frames > 0 ? frames : foe.Lost();
        }
    }

    /// <summary>Three allies fight side by side in front of a tower. The unit behind them must walk round them.</summary>
    [Theory]
    [InlineData(0.8f)]
    [InlineData(1f)]
    [InlineData(1.2f)]
    public void Units_do_not_wait_behind_allies_who_fight(float distance)
    {
        using CardStage stage = new();
        stage.Tower(enumTeam.Red, 1).Status.SetHP(90000, 90000);
        for (int place = -1; place <= 1; place++)
            stage.Friend(CardStage.Squire, 6.5f + place * distance, 9.6f).Status.SetHP(9000, 9000);
        stage.Step(45);
        Unit last = stage.Friend(CardStage.Squire, 6.5f, 8.5f);
        last.Status.SetHP(9000, 9000);
        Assert.True(stage.Until(last.IsUsingSkill, 5.5f));
    }

    /// <summary>Units that fight or stand still can be thrown or carried far away.</summary>
    [Fact]
    public void Units_do_not_walk_to_where_their_target_was()
    {
        using CardStage stage = new();
        Unit squire = stage.Friend(CardStage.Squire, 0f, -6f);
        Unit target = stage.Foe(220501, 0f, -1.5f);
        stage.Step(20);
        Assert.Equal(target.EntityId, squire.TargetEntityId);
        target.RequestSetPosition(new Vector3(-6f, 0f, 9f), checkWalkable: false);
        stage.Step(10);
        Assert.False(squire.HasTarget());
    }

    /// <summary>The Doorstep Warden taunts everybody near, but the Rivet Ram attacks only buildings.</summary>
    [Fact]
    public void A_unit_comes_to_a_taunting_one_that_it_cannot_attack_but_soon_walks_on()
    {
        using CardStage stage = new();
        Unit first = stage.Foe(240301, -0.5f, 3f);
        Unit second = stage.Foe(240301, 0.5f, 3f);
        first.Status.SetHP(9000, 9000);
        second.Status.SetHP(9000, 9000);
        Unit warden = stage.Play(2102, 0f, 0f)[0];
        Assert.Equal((warden.EntityId, warden.EntityId), (first.TargetEntityId, second.TargetEntityId));
        // He holds the one that he shoves.
        Assert.True(stage.Until(() => Math.Max(first.DistanceTo(warden), second.DistanceTo(warden)) > 4f, 25f));
        Assert.True(Math.Min(first.DistanceTo(warden), second.DistanceTo(warden)) < 2.5f);
    }

    [Fact]
    public void A_tower_goes_on_shooting_at_enemies_while_an_ally_under_control_taunts_it()
    {
        using CardStage stage = new();
        Unit tower = stage.Tower(enumTeam.Blue, 1);
        Unit warden = stage.Friend(CardStage.Warden, 6.5f, -10f);
        warden.Status.SetHP(9000, 9000);
        Apply(enumAbility.CONTROL, new AbilityParameter { duration = 60000 });
        Apply(enumAbility.TAUNT, new AbilityParameter { value1 = 35 });
        Unit foe = stage.Post(enumTeam.Red, 6.5f, -8f);
        Assert.True(stage.Until(() => foe.Lost() > 0, 3f));

        void Apply(enumAbility kind, AbilityParameter values)
        {
            AbilityProperty row = DB.Instance.FindAbilityPropertyWithType(kind)!;
            warden.OnApplyAbility(0, row.RANGE_TYPE, warden, row, values, warden, -1, Vector3.zero, true, null);
        }
    }

    /// <summary>An action that repeats plays its signals each time, except those before its `repeatStartFrame`.</summary>
    [Fact]
    public void The_sound_of_a_spell_is_played_only_once()
    {
        Product[] spells =
        [
            .. new ViewTemplates()
                .Products(ContentFolder.FindRepositoryFolder("content"))
                .Where(static product => product.Target.StartsWith("logics/unit/spell-", StringComparison.Ordinal)),
        ];
        Assert.NotEmpty(spells);
        foreach (Product spell in spells)
        {
            using MemoryStream file = new();
            spell.Make(file);
            JsonNode signals = JsonNode.Parse(file.ToArray())!;
            JsonNode sound = Assert.Single(signals["signalList_sound"]!.AsArray())!;
            JsonNode action = signals["actionList"]!
                .AsArray()
                .Single(action => (string?)action!["actionName"] == (string?)sound["aniName"])!;
            bool repeats = (int?)action["repeatMode"] == (int)ActionBase.RepeatMode.Loop;
            Assert.True(!repeats || (int?)sound["frame"] < (int?)action["repeatStartFrame"], spell.Target);
        }
    }

    /// <summary>The Ladle Lancer attacks the farthest enemy, and comes nearer to him on the way. Then the other one is the farthest.</summary>
    [Theory]
    [InlineData(9.6f)]
    // From here he arrives in a frame in which he looks for targets.
    [InlineData(9.53f)]
    public void A_unit_does_not_turn_to_and_fro_between_two_distant_enemies(float distance)
    {
        using CardStage stage = new();
        Unit lancer = stage.Friend(240401, 0f, -1f);
        stage.Post(enumTeam.Red, distance, -1f);
        stage.Post(enumTeam.Red, -distance, -1f);
        Assert.True(stage.Until(lancer.IsUsingSkill, 2f));
    }

    /// <summary>Both Signposts call all enemies near them once a second.</summary>
    [Fact]
    public void An_enemy_between_two_Signposts_walks_to_one_of_them()
    {
        using CardStage stage = new();
        Unit foe = stage.Foe(CardStage.Warden, 0.3f, 2f);
        stage.Play(2505, 8f, seconds: 0.6f);
        stage.Play(2505, -8f, seconds: 6f);
        Assert.True(foe.Position.x > 2.5f, $"{foe.Position}");
    }

    /// <summary>A player who doesn't react for a minute must not lose a tower to a creature for up to three mana.</summary>
    [Fact]
    public void A_cheap_card_alone_does_not_destroy_a_side_tower()
    {
        _ = RealContent.Host;
        CardProperty[] cheap =
        [
            .. Promises
                .Keys.Select(card => DB.Instance.FindCardProperty(card)!)
                .Where(card => card is { CARD_TYPE: enumCardType.CREATURE, COST: > 0 and <= 3 }),
        ];
        Assert.NotEmpty(cheap);
        foreach (CardProperty card in cheap)
        foreach (float depth in (float[])[-0.5f, -16])
        {
            using CardStage stage = new();
            Unit tower = stage.Tower(enumTeam.Red, 1);
            int health = tower.Status.Hp;
            stage.Play(card.CARD_ID, 6.5f, depth);
            stage.Step(60 * 30);
            Assert.True(
                tower.Status.Hp > health * 0.45f,
                $"{NameOf(card.CARD_ID)} takes {health - tower.Status.Hp} of {health} from {depth}."
            );
        }
    }
}
