/*
 * Checks the text that a battle history writes and how a unit's life is split into walking and
 * fighting time. `FakeHistory` fixes the clock and keeps the text in memory, so the file name and
 * header can be compared exactly and no file is needed.
 */
using System;
using K.Logic;
using K.Logic.Ballance;
using K.Utils;

namespace RuneClash.Logic.Tests.Battle;

public class HistoryTests
{
    [Fact]
    public void A_battle_history_is_written_once_and_then_cleared()
    {
        using TestBattle battle = new();
        FakeHistory history = new();
        history.Initialize(battle.Main, "");
        // Without a history entry nothing is saved and the returned path is empty.
        Assert.Equal("", history.SaveBattleHistory_Internal("folder", "", false));

        history.Historys.Add(new BattleHistory { data_ = "abc" });
        // The keys are written sorted as 3, 5, 7. Key 5 has no JSON, so its line says `Not Add
        // Dic`; the line before the units counts 3 keys and 2 hashes.
        history.UnitJsonKeys.AddRange([7, 3, 5]);
        history.UnitJsonHashs[3] = "three";
        history.UnitJsonHashs[7] = "seven";
        Assert.Equal("folder/battleHistory_1_2_1_20300102-030405.txt", history.SaveBattleHistory_Internal("folder", "", false));

        Assert.StartsWith("* Systemtime=2030-01-02-03:04:05, \n* BattleHistoryCount = 1\n** Logic version = ", history.Text);
        Assert.Contains("** FramePerSec = 30\n** DeltaTimeMsPerOneFrame = 33.333332\n", history.Text);
        Assert.EndsWith(
            "** UnitJsonKey 3 : UnitJsonHash 2\n** Unit 3 = Json three\n** Unit 5 = Not Add Dic\n** Unit 7 = Json seven\ndata:abc, hash="
                + StringExtension.MakeMD5(",data:abc")
                + "\n",
            history.Text
        );
        Assert.Empty(history.Historys);
    }

    [Theory]
    [InlineData(0, 4000, 4000, 0)]
    [InlineData(3000, 9000, 2000, 6000)]
    public void The_time_before_the_first_skill_counts_as_walking_and_the_rest_as_fighting(
        int firstSkill,
        int death,
        int moving,
        int fighting
    )
    {
        // A skill time of 0 means that no skill was used, so the whole 4000 ms count as walking.
        // In the other row, 3000 - 1000 = 2000 is walking and 9000 - 3000 = 6000 is fighting.
        Statistics.UnitData data = new() { createdTimeMs = firstSkill == 0 ? 0 : 1000, notEtb_skillTimeMs = firstSkill };
        data.SetLifeTime(death);
        Assert.Equal((moving, fighting), (data.moveTime, data.combatTime));
    }

    private sealed class FakeHistory : BattleHistoryManager
    {
        public string Text { get; private set; } = "";

        protected override DateTime LocalTime() => new(2030, 1, 2, 3, 4, 5);

        protected override bool WriteFile(string path, string text)
        {
            Text = text;
            return true;
        }
    }
}
