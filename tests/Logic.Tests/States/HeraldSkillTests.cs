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
        battle.Blue.SetHrSkillReserve(true, new GamePacket { float1 = 3f, float2 = 1f });
        Assert.False(herald.SkillCtrl.Reserved_HrSkill);
        battle.Step(20);
        Assert.Equal((false, true), (herald.HasTarget(), herald.IsMovingState));
    }
}
