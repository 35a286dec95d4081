using System;
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;
using K.Logic.Skill;
using static RuneClash.Logic.Tests.ConditionRows;

namespace RuneClash.Logic.Tests;

/// <summary>
/// Tests when a skill with conditions can be used. Each kind of condition is checked before and after it is fulfilled, except for the one
/// that is fulfilled from the beginning.
/// </summary>
public class SkillConditionTests
{
    /// <summary>
    /// For each kind of condition: a skill that has it, and what must happen so that it is fulfilled. `Z` is where the unit with the skill
    /// starts. In the conditions, shares are ten-thousandths, times are milliseconds, and distances are squares of the board.
    /// `MAPPOS_WIDTH` counts the squares from the left edge of the board, and `MAPPOS_DEPTH` from the player's own end.
    /// </summary>
    private static readonly List<ConditionCase> Cases =
    [
        new(
            Conditions.ManaDoubleTime,
            Add(Row(Conditions.ManaDoubleTime, Operator.Equal, 0)),
            s => s.IdleUntil(enumGameTimeEvent.ManaDoubleTime),
            Z: 0f
        ),
        new(Conditions.ExtraTime, Add(Row(Conditions.ExtraTime, Operator.Equal, 0)), s => s.IdleUntil(enumGameTimeEvent.ExtraTime), Z: 0f),
        new(
            Conditions.Area_Self,
            Add(Row(Conditions.Area_Self, Operator.Equal, 0)),
            s => s.Self.RequestSetPosition(new Vector3(0f, 0f, -5f), false)
        ),
        new(
            Conditions.Area_Enemy,
            Add(Row(Conditions.Area_Enemy, Operator.Equal, 0)),
            s => s.Self.RequestSetPosition(new Vector3(0f, 0f, 5f), false),
            Z: -5f
        ),
        new(Conditions.HP, Add(Row(Conditions.HP, Operator.LessAndEqual, 5000)), s => s.Hit(s.Self, 500)),
        new(
            Conditions.Distance,
            Add(Row(Conditions.Distance, Operator.Less, 2, unitId: AbilityRows.Bird, faction: enumApplyFaction.ENEMY)),
            s => s.Put(enumTeam.Red, AbilityRows.Bird, 1f, 5f)
        ),
        new(
            Conditions.Kill,
            Add(Row(Conditions.Kill, Operator.Equal, 2, type: enumTargetUnitType.CREATURE)),
            s =>
            {
                s.Hit(s.Put(enumTeam.Red, AbilityRows.Walker, 4f, 5f), 5000, s.Self);
                Assert.False(s.CanUse);
                s.Hit(s.Put(enumTeam.Red, AbilityRows.Walker, 4f, 5f), 5000, s.Self);
            }
        ),
        new(
            Conditions.Summon,
            Add(Row(Conditions.Summon, Operator.GreaterAndEqual, 1, type: enumTargetUnitType.BUILDING, faction: enumApplyFaction.ALLY)),
            s =>
            {
                s.Put(enumTeam.Red, AbilityRows.Post, 4f, 5f);
                s.Step();
                Assert.False(s.CanUse);
                s.Put(enumTeam.Blue, AbilityRows.Post, 4f, 5f);
            }
        ),
        new(
            Conditions.Die,
            Add(Row(Conditions.Die, Operator.GreaterAndEqual, 1, unitId: AbilityRows.Bird, faction: enumApplyFaction.ALLY)),
            s => s.Hit(s.Put(enumTeam.Blue, AbilityRows.Bird, 4f, 5f), 5000)
        ),
        new(
            Conditions.Die_Child,
            Add(Row(Conditions.Die_Child, Operator.GreaterAndEqual, 1)),
            s =>
            {
                s.Hit(s.Put(enumTeam.Blue, AbilityRows.Bird, 4f, 5f), 5000);
                Assert.False(s.CanUse);
                s.Hit(s.Put(enumTeam.Blue, AbilityRows.Bird, 4f, 5f, s.Self), 5000);
            }
        ),
        new(Conditions.StayMove, Add(Row(Conditions.StayMove, Operator.GreaterAndEqual, 500)), s => s.Step(20)),
        new(
            Conditions.UseCard,
            Add(Row(Conditions.UseCard, Operator.Equal, (int)enumCardType.SPELL, faction: enumApplyFaction.ALLY)),
            s =>
            {
                CardProperty spell = DB.Instance.FindCardProperty(2006)!;
                s.Main.UnitManager_.OnEvent_UseCard(spell, enumTeam.Red);
                s.Step();
                Assert.False(s.CanUse);
                s.Main.UnitManager_.OnEvent_UseCard(spell, enumTeam.Blue);
            }
        ),
        new(Conditions.STAY_ALIVE, Add(Row(Conditions.STAY_ALIVE, Operator.Greater, 500)), s => s.Step(20)),
        new(Conditions.ENTER_FIELD, Add(Row(Conditions.ENTER_FIELD, Operator.Equal, 0)), _ => { }, HoldsAtOnce: true),
        new(
            Conditions.UNIT_ALIVE_COUNT,
            Add(Row(Conditions.UNIT_ALIVE_COUNT, Operator.GreaterAndEqual, 2, unitId: AbilityRows.Bird)),
            s =>
            {
                s.Put(enumTeam.Blue, AbilityRows.Bird, 4f, 5f);
                s.Step();
                Assert.False(s.CanUse);
                s.Put(enumTeam.Red, AbilityRows.Bird, 4f, 5f);
            }
        ),
        new(
            Conditions.SKILL_COUNT,
            Add(Row(Conditions.SKILL_COUNT, Operator.Equal, AbilityRows.FeastSkill, 2)),
            s =>
            {
                UnitSkill feast = s.Self.SkillCtrl.AddSkill(AbilityRows.FeastSkill, UnitSkill.Category.Etc)!;
                s.Self.UseSkill(feast.SkillIndex);
                s.Step();
                Assert.False(s.CanUse);
                s.Self.UseSkill(feast.SkillIndex);
            }
        ),
        new(
            Conditions.ATTACKED,
            Add(Row(Conditions.ATTACKED, Operator.GreaterAndEqual, 100, faction: enumApplyFaction.ENEMY)),
            s =>
            {
                Unit enemy = s.Put(enumTeam.Red, AbilityRows.Walker, 4f, 5f);
                s.Cast(enemy, s.Self, enumAbility.ATTACK_DAMAGE, 0, 5000);
                s.Step();
                Assert.False(s.CanUse);
                s.Cast(enemy, s.Self, enumAbility.ATTACK_DAMAGE, 0, 10000);
            }
        ),
        new(Conditions.ATTACKED_TIME, Add(Row(Conditions.ATTACKED_TIME, Operator.GreaterAndEqual, 3000)), s => s.Step(95)),
        new(
            Conditions.Distance_Parent,
            Add(Row(Conditions.Distance_Parent, Operator.Less, 3)),
            s => s.Self.RequestSetPosition(s.Caster.Position, false)
        ),
        new(
            Conditions.MAPPOS_WIDTH,
            Add(Row(Conditions.MAPPOS_WIDTH, Operator.Greater, 15)),
            s => s.Self.RequestSetPosition(new Vector3(8f, 0f, 5f), false)
        ),
        new(
            Conditions.MAPPOS_DEPTH,
            Add(Row(Conditions.MAPPOS_DEPTH, Operator.Greater, 30)),
            s => s.Self.RequestSetPosition(new Vector3(0f, 0f, 12f), false)
        ),
        new(
            Conditions.My_Skill_Done,
            // The operator compares the ids of both the skill and the ability, so both ids must be greater than the ones here.
            Add(Row(Conditions.My_Skill_Done, Operator.Greater, 1, AbilityRows.IdOf(enumAbility.FRENZY) - 1, unitId: Self)),
            s =>
            {
                s.Cast(s.Self, s.Self, enumAbility.FRENZY, 300, 1);
                s.Step(5);
                Assert.False(s.CanUse);
                s.Step(5);
            }
        ),
        new(
            Conditions.ActivatingAbility,
            Add(Row(Conditions.ActivatingAbility, Operator.GreaterAndEqual, 1, AbilityRows.IdOf(enumAbility.FRENZY))),
            s => s.Cast(s.Self, s.Self, enumAbility.FRENZY, 900, 1)
        ),
    ];

    private static readonly int NoConditions = Add(new SkillConditionProperty { CHECK_FREQUENCY = Frequence.Once });

    private static readonly int EitherHpOrTime = Add(
        Row(Conditions.HP, Operator.Less, 1000, frequency: Frequence.Once),
        Row(Conditions.STAY_ALIVE, Operator.Greater, 300, frequency: Frequence.Once)
    );

    /// <summary>Both conditions must hold. `CONDITION2` is empty, because the game must skip empty conditions.</summary>
    private static readonly int HpAndTime = Add(
        new SkillConditionProperty
        {
            CONDITION1 = Conditions.HP,
            OPERATOR1 = Operator.Less,
            PARAM11 = 6000,
            CONDITION3 = Conditions.STAY_ALIVE,
            OPERATOR3 = Operator.Greater,
            PARAM31 = 300,
            CHECK_FREQUENCY = Frequence.AlwaysCheck,
        }
    );

    private static readonly Dictionary<Frequence, int> HpByFrequency = Enum.GetValues<Frequence>()
        .ToDictionary(frequency => frequency, frequency => Add(Row(Conditions.HP, Operator.LessAndEqual, 5000, frequency: frequency)));

    public static TheoryData<Conditions> Kinds => [.. Cases.Select(c => c.Kind)];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_skill_can_be_used_when_its_condition_is_fulfilled(Conditions kind)
    {
        ConditionCase test = Cases.Single(c => c.Kind == kind);
        using ConditionStage stage = new(test.UnitId, test.Z);
        Assert.Equal(test.HoldsAtOnce, stage.CanUse);
        test.Act(stage);
        stage.Step();
        Assert.True(stage.CanUse);
    }

    [Fact]
    public void Every_kind_of_condition_has_a_test() =>
        Assert.Equal([Conditions.None], Enum.GetValues<Conditions>().Except(Cases.Select(c => c.Kind)));

    [Fact]
    public void A_row_without_conditions_holds_and_two_rows_are_alternatives()
    {
        using ConditionStage free = new(NoConditions);
        Assert.True(free.CanUse);

        using ConditionStage either = new(EitherHpOrTime);
        Assert.False(either.CanUse);
        either.Step(12);
        Assert.True(either.CanUse);

        using ConditionStage both = new(HpAndTime);
        both.Step(12);
        Assert.False(both.CanUse);
        both.Hurt();
        Assert.True(both.CanUse);
    }

    /// <summary>
    /// The skill needs low hit points. The last four parameters say whether it can be used after the unit was hurt, after the skill's use,
    /// after the unit was healed, and after it was hurt again.
    /// </summary>
    [Theory]
    [InlineData(Frequence.OnceAndResetWhenFail, true, false, false, true)]
    [InlineData(Frequence.Once, true, false, false, false)]
    [InlineData(Frequence.AlwaysSuccess, true, true, true, true)]
    [InlineData(Frequence.AlwaysCheck, true, true, true, true)]
    [InlineData(Frequence.TickUpdateCheck, true, true, false, true)]
    public void The_frequency_of_a_condition_decides_whether_a_skill_can_be_used_again(
        Frequence frequency,
        bool atFirst,
        bool afterUse,
        bool healed,
        bool hurtAgain
    )
    {
        using ConditionStage s = new(HpByFrequency[frequency]);
        s.Hurt();
        Assert.Equal(atFirst, s.CanUse);

        s.Skill.OnEndSkill(s.Self, true);
        s.Step(2);
        Assert.Equal(afterUse, s.CanUse);

        s.Self.Heal(999);
        s.Step(2);
        Assert.Equal(healed, s.CanUse);

        s.Hurt();
        Assert.Equal(hurtAgain, s.CanUse);
    }

    private sealed record ConditionCase(Conditions Kind, int UnitId, Action<ConditionStage> Act, float Z = 5f, bool HoldsAtOnce = false);

    private sealed class ConditionStage : AbilityStage
    {
        public ConditionStage(int unitId, float z = 5f)
        {
            Self = Put(enumTeam.Blue, unitId, 0f, z, Caster);
            Step();
        }

        public Unit Self { get; }

        public UnitSkill Skill => Self.SkillCtrl.GetAt(0)!;

        public bool CanUse => Skill.CanUseSkill();

        /// <summary>
        /// Reduces the unit to less than half its hit points. Steps one more frame, because conditions are checked before the damage of a
        /// frame counts.
        /// </summary>
        public void Hurt()
        {
            Hit(Self, 600);
            Step();
        }

        /// <summary>Keeps the unit idle, where no tower reaches it, until the given event of the match.</summary>
        public void IdleUntil(enumGameTimeEvent time)
        {
            Cast(Self, Self, enumAbility.STATE_IDLE);
            Assert.True(StepUntil(() => Main.Rule_.isTimeEvent(time), 7000));
        }
    }
}
