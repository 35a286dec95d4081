/*
 * Checks the computer player that is driven by a behaviour tree: when it sends commands, how it
 * locks a card that is on its way, and how it judges the board. The first three tests attach an AI
 * through Attach and step the battle, reading the commands from the list it returns. The others
 * need no attached AI and call FieldAnalysis or the target node directly on a battle with a few
 * placed units.
 */
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;
using K.Logic.BT;
using K.NetworkPackets;
using Xunit;

namespace RuneClash.Logic.Tests.Ai;

public class AiPlayerTests
{
    /// <summary>
    /// Commands only land in the returned list. A test that wants one carried out has to push it
    /// into the battle's input queue itself.
    /// </summary>
    private static List<GamePacket> Attach(TestBattle battle, GameUser user, string judge = "judge")
    {
        List<GamePacket> sent = [];
        // This has to come first, because the manager used in the next lines is null until then.
        battle.Main.InitializeUserAI();
        battle.Main.UserAiMgr_!.RegistUserActionProcessor((_, command) => sent.Add(command));
        // Attaching must succeed even if no tree has the name in `judge`. The test with
        // "no-such-tree" depends on that.
        Assert.True(battle.Main.UserAiMgr_.AttachAI_WithBT(user, BT_Difficulty.Normal, judge));
        return sent;
    }

    [Fact]
    public void An_AI_player_first_acts_after_a_second_and_its_command_takes_effect_half_a_second_later()
    {
        using TestBattle battle = new();
        battle.Put(enumTeam.Red, 12001, 0, 3);
        List<GamePacket> sent = Attach(battle, battle.Blue);
        battle.Step(30);
        Assert.Empty(sent);
        // Read before the step that sends the command, so it is the frame count at which the AI
        // decides.
        int frame = battle.Main.Simulator_.CurrentFrameCount;
        battle.Step();
        GamePacket command = Assert.Single(sent);
        // The integer division drops fractions of a millisecond, hence the tolerance of 1. Frame
        // 31, for example, counts as 1033 ms, and the command must then be due between 1532 and
        // 1534 ms.
        Assert.InRange(command.eventTimeMs - frame * 1000 / 30, 499, 501);
    }

    [Fact]
    public void A_card_on_its_way_is_not_played_again_until_the_match_has_used_it()
    {
        using TestBattle battle = new();
        battle.Put(enumTeam.Red, 12001, 0, 3);
        List<GamePacket> sent = Attach(battle, battle.Blue);
        battle.Step(31);
        UserAi ai = battle.Blue.UserAI_!;
        // A summoned Herald has a fixed slot of his own. Other commands carry their slot in
        // `int1`.
        int slot = sent[0].Type_ == GamePacket.Type.HrSummon ? GameConfig.Instance.HrDeckIndex : sent[0].int1;
        Assert.False(ai.IsUnLockedCard(slot));
        battle.Main.InputQueue_.Push(sent[0]);
        // 20 frames are about 667 ms, which is longer than the half second until the command is
        // due.
        battle.Step(20);
        Assert.True(ai.IsUnLockedCard(slot));
    }

    [Fact]
    public void An_AI_player_without_its_behaviour_tree_does_nothing_and_the_battle_goes_on()
    {
        using TestBattle battle = new();
        List<GamePacket> sent = Attach(battle, battle.Red, "no-such-tree");
        battle.Step(300);
        Assert.Empty(sent);
        Assert.False(battle.Main.IsGameOver);
    }

    /// <summary>The board is divided into six fields. Fields 0 to 2 lie on Blue's half, 3 to 5 on Red's.</summary>
    [Theory]
    [InlineData(BT_FieldCheckCondition.MostNum, 5)]
    [InlineData(BT_FieldCheckCondition.LeastNum, 0)]
    [InlineData(BT_FieldCheckCondition.HpHighest, 3)]
    public void An_AI_player_chooses_the_field_that_fits_the_condition(BT_FieldCheckCondition condition, int field)
    {
        using TestBattle battle = new();
        // This unit alone fills field 3, and the two at x = 8 fill field 5. Fields 0, 1, 2 and 4
        // hold no enemy creature, so LeastNum is a tie that the lowest index wins.
        battle.Put(enumTeam.Red, 12007, -8, 3);
        battle.Put(enumTeam.Red, 12003, 8, 3);
        battle.Put(enumTeam.Red, 12003, 8, 5);
        battle.Step();
        FieldAnalysis.Result result = new();
        result.Analysis(
            battle.Main,
            new BT_ExportFieldCheckData
            {
                targetType = enumTargetUnitType.CREATURE,
                targetFaction = enumTargetFaction.ENEMY,
                condition = condition,
            },
            battle.Blue
        );
        Assert.Equal(field, result.SelectedFieldIndex);
    }

    [Theory]
    [InlineData(-3f, 0, true)]
    [InlineData(-3f, 5000, false)]
    [InlineData(3f, 0, false)]
    public void An_attacker_is_an_enemy_in_the_players_own_half_that_has_lived_long_enough(float z, int noticeMs, bool isSeen)
    {
        using TestBattle battle = new();
        Unit enemy = battle.Put(enumTeam.Red, 12003, 8, z);
        // The enemy has lived for only one frame when the analysis runs. That satisfies a notice
        // time of 0 but not one of 5000 ms.
        battle.Step();
        FieldAnalysis.Result result = new();
        result.Analysis(
            battle.Main,
            new BT_ExportFieldCheckData
            {
                targetType = enumTargetUnitType.CREATURE,
                targetFaction = enumTargetFaction.ENEMY,
                condition = BT_FieldCheckCondition.Attacker,
                noticeMs = noticeMs,
            },
            battle.Blue
        );
        Assert.Equal(isSeen ? enemy : null, result.ChosenUnit);
    }

    /// <summary>
    /// The only enemy stands straight ahead of the Herald. For both teams, the chosen place is then to one side of him and a little behind.
    /// </summary>
    [Theory]
    [InlineData(enumTeam.Blue)]
    [InlineData(enumTeam.Red)]
    public void The_safe_spot_lies_away_from_the_enemy(enumTeam team)
    {
        using TestBattle battle = new();
        GameUser user = team == enumTeam.Blue ? battle.Blue : battle.Red;
        float ahead = team.TeamMovingDirZ();
        Unit herald = battle.Put(team, 11001, 0, 0);
        // The towers would count as enemies too. The copy made by ToArray keeps the loop valid if
        // a death changes the unit list.
        foreach (Unit tower in battle.Main.UnitManager_.UnitList.Where(unit => unit.IsStructureType).ToArray())
            tower.OnDie();
        battle.Put(team.EnemyTeam(), 12001, 0, ahead * 2);
        BT_HrSkillFindTarget node = new(new BT_ExportHrSkillFindTargetData { condition = BT_HrSkillCondition.SafetyZone });
        node.Initialize(user);
        int sector = node.GetSafetyZoneIndex(herald, 6f);
        // Both teams expect the same number, so sectors are counted relative to the direction in
        // which the team moves. Only the z of the resulting direction changes its sign.
        Assert.Equal(2, sector);
        Assert.Equal(-0.25f * ahead, node.GetSafetyDirection(sector).z);
    }
}
