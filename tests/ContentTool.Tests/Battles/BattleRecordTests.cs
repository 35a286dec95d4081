using System.IO;
using K.Logic;
using RuneClash.ContentTool.Arena;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

public sealed class BattleRecordTests : IDisposable
{
    private readonly string file = Path.GetTempFileName();

    [Fact]
    public void A_run_is_told_from_a_recorded_one_and_from_itself()
    {
        using (HeadlessMatch match = Start())
            Assert.True(BattleRecord.WriteOrCompare(match, file, null));
        using (HeadlessMatch match = Start())
            Assert.True(BattleRecord.WriteOrCompare(match, null, file));

        using HeadlessMatch other = Start();
        other.Main.UnitManager_.UnitList[3].BuffCtrl.AddBuff(1, DB.Instance.FindAbilityProperty(102602)!, 20f, BuffState.LifeType.Time);
        Assert.False(BattleRecord.WriteOrCompare(other, null, file));
        Assert.Equal(1, other.Frame);
    }

    public void Dispose() => File.Delete(file);

    private static HeadlessMatch Start()
    {
        _ = RealContent.Host;
        return new HeadlessMatch(new HeadlessMatchSetup
        {
            Players = [Contender.FromTraining(1101, enumDifficulty.NORMAL).ToPlayer(enumTeam.Blue), Contender.FromTraining(1501, enumDifficulty.NORMAL).ToPlayer(enumTeam.Red)],
            Seed = 1,
        });
    }
}
