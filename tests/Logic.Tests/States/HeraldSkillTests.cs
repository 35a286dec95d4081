/*
 * Checks when the game accepts or refuses a player's request for a Herald or for its skill, and
 * what a refusal leaves behind. Both skill tests put a Herald on the field and set it as `HrUnit`
 * of the blue user before they ask for the skill. The summon test plays the card action instead.
 */
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.States;

public class HeraldSkillTests
{
    [Fact]
    public void A_skill_asked_for_too_early_does_not_make_the_Herald_fight_the_ground()
    {
        using TestBattle battle = new();
        Unit herald = battle.Put(enumTeam.Blue, AimingHerald.UnitId, 0.5f, -2f);
        battle.Blue.HrUnit = herald;
        battle.Step(3);
        // Three frames are far less than the first cooldown of 10 s.
        battle.Blue.SetHrSkillReserve(true, new GamePacket { float1 = 3f, float2 = 1f });
        Assert.False(herald.SkillCtrl.Reserved_HrSkill);
        battle.Step(20);
        Assert.Equal((false, true), (herald.HasTarget(), herald.IsMovingState));
    }

    [Fact]
    public void A_second_Herald_waits_until_the_first_has_fallen()
    {
        using TestBattle battle = new();
        battle.Blue.AddRoyaltyByGameEvent(enumGameEvent.EnemySubGuardianDeatroyed);
        int royalty = battle.Blue.Royalty;
        Assert.True(Summon());
        // No frame has passed yet, so the first request must count at once, not only when its
        // Herald has appeared.
        Assert.False(Summon());
        battle.Step(2);
        Assert.False(Summon());
        Assert.Equal(royalty - battle.Blue.HrSummonRoyaltyCost, battle.Blue.Royalty);
        battle.Blue.HrUnit!.OnDie();
        Assert.True(Summon());

        bool Summon() => CardPlay.Run(battle.Main, GameUserAction.CreateHrUnit(0.5f, -5f, TestBattle.BlueId, 1, enumTeam.Blue));
    }

    [Fact]
    public void A_skill_that_finds_nobody_is_refused_even_when_the_Herald_strikes_a_blow_in_that_frame()
    {
        using TestBattle battle = new();
        Unit herald = battle.Put(enumTeam.Blue, AimingHerald.SeekerId, 0.5f, -2f);
        battle.Blue.HrUnit = herald;
        // Gives the Herald something to strike, but no Herald, which is what its skill looks for.
        battle.Put(enumTeam.Red, AbilityRows.Post, 0.5f, -0.5f);
        Assert.True(battle.StepUntil(() => herald.Fsm.NewState is UnitState_UseSkill, 60));
        List<bool> answers = [];
        battle.Blue.OnHrSkillReserveListner = (reserved, _) => answers.Add(reserved);
        battle.Blue.SetHrSkillReserve(true, new GamePacket());
        Assert.Equal([false], answers);
        Assert.False(herald.SkillCtrl.Reserved_HrSkill);
    }
}
