/*
 * Checks how a battle is written to a file and compared with it, and how two battles are compared
 * directly. Start builds the same battle on each call, with fixed Heralds and seed 1, so a
 * difference can only come from Slow, which gives one unit a buff. xUnit creates an instance for
 * each test, so each has its own temporary file, which Dispose deletes.
 */
using System.IO;
using K.Logic;
using RuneClash.ContentTool.Arena;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

public sealed class BattleRecordTests : IDisposable
{
    private readonly string file = Path.GetTempFileName();

    [Fact]
    public void A_battle_is_compared_with_a_recorded_one_up_to_the_first_difference()
    {
        using (HeadlessMatch match = Start())
            Assert.True(BattleRecord.WriteOrCompare(match, file, null));
        using (HeadlessMatch match = Start())
            Assert.True(BattleRecord.WriteOrCompare(match, null, file));

        using (HeadlessMatch other = Start())
        {
            Slow(other);
            Assert.False(BattleRecord.WriteOrCompare(other, null, file));
            // Frame 1 shows that the comparison stops at the first frame that differs and does not
            // play on to the end.
            Assert.Equal(1, other.Frame);
        }
    }

    [Fact]
    public void The_first_difference_names_the_unit()
    {
        using HeadlessMatch one = Start();
        using HeadlessMatch other = Start();
        Unit changed = Slow(other);
        Assert.Equal(changed.UnitId, MatchComparer.FindFirstDifference(one, other)?.Unit);
    }

    public void Dispose() => File.Delete(file);

    private static Unit Slow(HeadlessMatch match)
    {
        // The index needs at least four units in the list before the first step.
        Unit unit = match.Main.UnitManager_.UnitList[3];
        unit.BuffCtrl.AddBuff(1, DB.Instance.FindAbilityProperty(102602)!, 20f, BuffState.LifeType.Time);
        return unit;
    }

    private static HeadlessMatch Start()
    {
        _ = RealContent.Host;
        return new HeadlessMatch(
            new HeadlessMatchSetup
            {
                Players =
                [
                    Contender.FromTraining(1101, enumDifficulty.NORMAL).ToPlayer(enumTeam.Blue),
                    Contender.FromTraining(1501, enumDifficulty.NORMAL).ToPlayer(enumTeam.Red),
                ],
                Seed = 1,
            }
        );
    }
}
