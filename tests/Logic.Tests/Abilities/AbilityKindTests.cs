/*
 * Joins the case lists of the class, gives their names to a theory and plays each case on a new
 * stage. A second test compares the kinds with the enum, so a new enum value fails until it has a
 * case.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>Casts each kind of ability at least once and checks what it has changed.</summary>
public partial class AbilityKindTests
{
    private static readonly List<AbilityCase> Cases = [.. HpCases, .. BuffCases, .. MoveCases, .. SummonCases, .. PlayerCases];

    /// <summary>
    /// Only names go to the test runner, since a lambda cannot be serialized.
    /// </summary>
    public static TheoryData<string> CaseNames => [.. Cases.Select(c => c.Name)];

    [Theory]
    [MemberData(nameof(CaseNames))]
    public void Each_ability_has_its_effect(string name)
    {
        // `Single` throws if two cases share a name.
        AbilityCase test = Cases.Single(c => c.Name == name);
        using AbilityStage stage = new(test.TargetUnitId);
        test.Play(stage);
    }

    [Fact]
    public void Every_kind_of_ability_has_a_test() => Assert.Empty(Enum.GetValues<enumAbility>().Except(Cases.Select(c => c.Kind)));

    private sealed record AbilityCase(enumAbility Kind, string What, Action<AbilityStage> Play, int TargetUnitId = AbilityRows.Walker)
    {
        public string Name => $"{Kind}: {What}";
    }
}
