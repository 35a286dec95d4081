/*
 * Checks how the effect controller of one unit starts, limits and ends effects. The constructor
 * opens a paused stage and shows a unit, and the tests then send signals to its controller by
 * hand. After some engine steps they read the playing effects through Shown.
 */
using Gantry;
using K.Logic;
using RuneClash.Battle;
using Xunit;

namespace RuneClash.Tests.View;

public sealed class EffectTests : ScreenTest
{
    private readonly UnitActor view;
    private readonly EffectController effects;

    public EffectTests()
    {
        UnitStage.Open().IsPaused = true;
        Unit unit = UnitStage.Add("acorn-squire", enumTeam.Blue, 2, 3);
        unit.ShowActor(true);
        view = unit.GetActor()!;
        effects = view.EffectCtrl;
    }

    private static FX[] Shown => [.. Engine.FindAll<FX>().Where(fx => fx.IsPlaying)];

    [Fact]
    public void An_effect_ends_with_its_time_or_its_action()
    {
        // The last argument is a limit in seconds. The white hit ends by itself before the 15
        // steps (half a second) are over, long before its limit of 3.
        effects.OnSignal(Signal("attack", "fx/hit-white"), 1, true, 3);
        effects.OnSignal(Signal("run", "fx/aura-red"), 1, true, 3);
        effects.OnSignal(Signal("run", "fx/burn-red"), 1, true, 3);
        Assert.Equal(3, Shown.Length);
        Steps(15);
        Assert.Equal(["aura-red", "burn-red"], Shown.Select(fx => fx.Obj.Name).Order());
        // the end of a signal must stop only its own effect
        effects.OnSignal(Signal("run", "fx/burn-red"), 1, false, 3);
        Assert.Equal("aura-red", Assert.Single(Shown).Obj.Name);
        effects.Stop("run");
        Assert.Empty(Shown);
    }

    /// <summary>The pooled object must not keep the time limit of the last effect.</summary>
    [Fact]
    public void A_time_limit_counts_for_one_use_of_an_effect()
    {
        effects.OnSignal(Signal("run", "fx/aura-red"), 1, true, 1);
        Steps(32);
        Assert.Empty(Shown);
        // A limit of 0 means no limit. A limit of 1 left over from the first use would end the
        // effect within these 60 steps.
        effects.OnSignal(Signal("run", "fx/aura-red"), 1, true, 0);
        Steps(60);
        Assert.Single(Shown);
    }

    [Fact]
    public void Only_marked_effects_outlive_their_unit()
    {
        SignalEffect left = Signal("die", "fx/death-white");
        left.effectLeftWhenDie = true;
        left.followType = enumFollowType.NodeTransform;
        effects.OnSignal(left, 1, true, 3);
        effects.OnSignal(Signal("die", "fx/aura-red"), 1, true, 3);
        // Read before the unit goes, because the marked effect must stay here although it followed
        // a node until then.
        Vec3 place = Shown[0].Transform.Position;
        view.DestoryUnit();
        FX stays = Assert.Single(Shown);
        Assert.Equal(("death-white", place), (stays.Obj.Name, stays.Transform.Position));
        // The effect left behind still ends without its unit, well before 90 steps, its limit of 3
        // seconds.
        Steps(40);
        Assert.Empty(Shown);
    }

    [Fact]
    public void A_missing_effect_is_only_logged()
    {
        effects.OnSignal(Signal("attack", "fx/hit-pink"), 1, true, 3);
        Assert.Contains(Complaints, line => line.Contains("fx/hit-pink"));
        Assert.Empty(Shown);
    }

    private static SignalEffect Signal(string action, string path) => new() { aniName = action, prefabPathName = path };
}
