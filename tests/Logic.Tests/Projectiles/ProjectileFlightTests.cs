/*
 * Fires projectiles on a small stage and checks their way, their hits and their end. `Signal`
 * builds the description of a shot, which a test may change before `Fire` launches it. `Step`
 * moves the stage on, while `Fly` runs the flight to its end and returns the events as text. Steps
 * last 1/30 of a second and events count them from 0, so event 10 happens in the eleventh step.
 * Positions are compared as text with one decimal, which hides small rounding errors.
 */
using System;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Projectiles;

public class ProjectileFlightTests
{
    /// <summary>
    /// A life of 1 is 30 steps and a hit interval of 0.1 is three. Tests that need another speed
    /// pass it, and other values are changed on the returned object, which is new for each call.
    /// </summary>
    private static SignalProjectile Signal(enumProjectileType type, enumProjectileHitType hitType, float speed = 12f) =>
        new()
        {
            projectileType = type,
            hitType = hitType,
            moveSpeed = speed,
            maxLifeTime = 1f,
            hitIntervalTime = 0.1f,
            mapDepth = 11,
            mapWidth = 22,
            fireNodeName = "FIRE_OFFSET_0",
        };

    // The last column lists the hits as "step:unit", and then the end of the projectile as "step:over". These numbers explain the steps.
    // Projectiles that fly straight at speed 12 move 0.4 in each step after the first. Most projectiles start at (0, 1, -4). "near" stands
    // at z = 0.2 and "far" at z = 3, both with a radius of 0.5. Projectiles that hit during their flight do so every three or four steps.
    // They damage all enemies whose edge is within 1 of the place where the projectile was one step before. With `PenetrationOnce` they
    // damage each enemy only once.
    [Theory]
    [InlineData(enumProjectileType.FollowTarget, enumProjectileHitType.DestroyHitTarget, 12f, "(0.0, 1.0, -2.0)", "10:near 10:over")]
    [InlineData(enumProjectileType.FollowTarget, enumProjectileHitType.DestroyHitAny, 12f, "(0.0, 1.0, -2.0)", "10:near 10:over")]
    [InlineData(enumProjectileType.FolllowPath, enumProjectileHitType.Penetration, 12f, "(-1.4, 1.0, -5.4)", "30:over")]
    [InlineData(enumProjectileType.Stay, enumProjectileHitType.Penetration, 12f, "(0.0, 0.0, -4.0)", "30:over")]
    [InlineData(
        enumProjectileType.FollowTargetParabola,
        enumProjectileHitType.DestroyHitTarget,
        12f,
        "(0.0, 1.7, -3.3)",
        "29:near 29:over"
    )]
    [InlineData(enumProjectileType.ToMeLinear, enumProjectileHitType.DestroyHitTarget, 24f, "(0.0, 9.4, -15.0)", "24:shooter 24:over")]
    [InlineData(enumProjectileType.ToMeParabola, enumProjectileHitType.DestroyHitTarget, 12f, "(0.0, 11.7, -15.7)", "29:shooter 29:over")]
    [InlineData(enumProjectileType.Dir, enumProjectileHitType.DestroyHitTarget, 12f, "(0.0, 1.0, -2.0)", "29:near 29:over")]
    [InlineData(enumProjectileType.Dir, enumProjectileHitType.DestroyHitAny, 12f, "(0.0, 1.0, -2.0)", "10:near 10:over")]
    [InlineData(
        enumProjectileType.Dir,
        enumProjectileHitType.Penetration,
        12f,
        "(0.0, 1.0, -2.0)",
        "10:near 14:near 17:far 20:far 29:over"
    )]
    [InlineData(enumProjectileType.Dir, enumProjectileHitType.PenetrationOnce, 12f, "(0.0, 1.0, -2.0)", "10:near 17:far 29:over")]
    [InlineData(
        enumProjectileType.ToMapPosLinear,
        enumProjectileHitType.PenetrationOnce,
        12f,
        "(0.2, 0.6, -2.1)",
        "10:near 17:far 30:over"
    )]
    [InlineData(enumProjectileType.ToMapPosParabola, enumProjectileHitType.DestroyHitTarget, 12f, "(0.1, 1.2, -2.9)", "21:near 21:over")]
    [InlineData(
        enumProjectileType.TargetAngleLinear,
        enumProjectileHitType.PenetrationOnce,
        12f,
        "(0.0, 1.0, -2.0)",
        "10:near 17:far 30:over"
    )]
    [InlineData(enumProjectileType.TargetAngleParabola, enumProjectileHitType.DestroyHitTarget, 12f, "(0.0, 1.7, -3.7)", "29:near 29:over")]
    [InlineData(enumProjectileType.MeAngleLinear, enumProjectileHitType.PenetrationOnce, 12f, "(0.0, 1.0, -2.0)", "10:near 17:far 30:over")]
    [InlineData(enumProjectileType.MeAngleParabola, enumProjectileHitType.DestroyHitTarget, 12f, "(0.0, 1.7, -3.7)", "29:near 29:over")]
    [InlineData(enumProjectileType.TargetHitDirectly, enumProjectileHitType.DestroyHitTarget, 12f, "(0.0, 0.0, 0.2)", "0:near 0:over")]
    public void Each_type_of_projectile_flies_its_way_and_hits_its_targets(
        enumProjectileType type,
        enumProjectileHitType hitType,
        float speed,
        string afterFiveSteps,
        string events
    )
    {
        using ProjectileStage stage = Launch(out Projectile shot);
        // The first step does not move the shot, so six steps make five moves. At speed 12 that is
        // 5 * 0.4 = 2, which takes a straight shot from z = -4 to z = -2.
        stage.Step(6);
        Assert.Equal(afterFiveSteps, shot.Position.ToString());

        using ProjectileStage whole = Launch(out _);
        // The first stage has already been stepped, so a second one with the same shot supplies
        // the events of the whole flight.
        Assert.Equal(events, whole.Fly());

        ProjectileStage Launch(out Projectile launched)
        {
            ProjectileStage field = new();
            // The shooter is joined to path 1 before the shot is fired, so that a `FolllowPath`
            // projectile finds its path at launch.
            field.Main.GameLevel_.pathGroupConnector.Connect(field.Shooter.EntityId, 1);
            launched = field.Fire(Signal(type, hitType, speed), field.Near);
            return field;
        }
    }

    /// <summary>
    /// With the angle 0 the end lies 3 ahead, which is `defaultDistance`. With 90, `MeAngleLinear`
    /// ends 3 towards negative x, while `TargetAngleLinear` ends 3 towards positive x and 6 ahead.
    /// </summary>
    [Theory]
    [InlineData(enumProjectileType.MeAngleLinear, 0f, 0f, 3f)]
    [InlineData(enumProjectileType.MeAngleLinear, 90f, -3f, 0f)]
    [InlineData(enumProjectileType.TargetAngleLinear, 90f, 3f, 6f)]
    public void A_projectile_with_an_angle_needs_no_target(enumProjectileType type, float angle, float x, float z)
    {
        using ProjectileStage stage = new();
        SignalProjectile signal = Signal(type, enumProjectileHitType.Penetration);
        signal.angle = angle;
        // `Near` is passed to `Fire` all the same, but it stands 4.2 ahead of the start. An end at
        // 3 therefore shows that the target is ignored.
        signal.nonTarget = true;
        signal.defaultDistance = 3f;
        Projectile shot = stage.Fire(signal, stage.Near);
        // The end point is fixed at launch, so no step is needed. Adding to `StartPos` keeps the
        // expected value independent of where the shot leaves the shooter.
        Assert.Equal((shot.StartPos + new Vector3(x, 0f, z)).ToString(), shot.Mover!.destPosition.ToString());
    }

    [Fact]
    public void A_shot_follows_a_target_that_walks_off_its_line()
    {
        using ProjectileStage stage = new();
        Projectile shot = stage.Fire(Signal(enumProjectileType.FollowTarget, enumProjectileHitType.DestroyHitTarget), stage.Near);
        stage.Step(5);
        // The target now stands at the side of the starting point, at the same z.
        stage.Near.SetRVOSimulationResultPos(new Vector3(3f, 0f, -4f));
        stage.Step();
        // The shot does not turn from where it is. Its place is the distance flown so far, 5 * 0.4
        // = 2, measured from the start along the line to the target's present place. So it leaves
        // z = -2.4 and appears at x = 2, z = -4.
        Assert.Equal("(2.0, 1.0, -4.0)", shot.Position.ToString());
    }

    [Theory]
    [InlineData(0.3f)]
    [InlineData(1f)]
    [InlineData(1.5f)]
    [InlineData(3f)]
    public void A_shot_in_an_arc_hits_a_flying_unit_whatever_its_flight_time(float lifeTime)
    {
        using ProjectileStage stage = new();
        Unit bird = stage.Put(enumTeam.Red, AbilityRows.Bird, 0f, 2f);
        stage.Step();
        SignalProjectile signal = Signal(enumProjectileType.FollowTargetParabola, enumProjectileHitType.DestroyHitTarget);
        signal.maxLifeTime = lifeTime;
        Projectile shot = stage.Fire(signal, bird);
        // There are 30 steps in a second, so 15 per second of life is about half the flight: 4
        // steps for 0.3 and 45 for 3.
        stage.Step((int)(lifeTime * 15f));
        // Halfway, the shot must have left the start at z = -4 and not yet have reached the bird
        // at z = 2. This excludes a shot that waits or jumps to its target.
        Assert.InRange(shot.Position.z, -3.5f, 1.9f);
        Assert.InRange(shot.Position.y, 1f, 10f);
        stage.Fly();
        Assert.Equal(990, bird.Status.Hp);
    }

    [Fact]
    public void A_shot_that_reflects_turns_back_before_its_target()
    {
        using ProjectileStage stage = new();
        // `DestroyHitTarget` would end the shot at a hit, whereas `Penetration` lets it fly on.
        SignalProjectile signal = Signal(enumProjectileType.FollowTarget, enumProjectileHitType.Penetration);
        signal.isReflect = true;
        signal.reflectRadius = 1f;
        Projectile shot = stage.Fire(signal, stage.Near);
        stage.Step(4);
        float before = shot.Dir.z;
        // The result of the wait is not used. If the shot has not turned after 20 steps, the
        // assertion on `Dir.z` below fails.
        stage.StepUntil(() => shot.Dir.z < 0f, 20);
        Assert.True(before > 0f);
        Assert.True(shot.Dir.z < 0f);
        // With a reflect radius of 1 the shot turns before it gets to the target, so it must still
        // be on the shooter's side of it.
        Assert.True(shot.Position.z < stage.Near.Position.z);
    }

    /// <summary>
    /// The count gives the jumps after the first hit, so 1 means two hits. With 3 jumps the chain
    /// goes back and forth between `near` and `far`, unless targets already hit are skipped. Then
    /// it ends after three hits, because no new target is left.
    /// </summary>
    [Theory]
    [InlineData(0, 0, false, "near")]
    [InlineData(1, 0, false, "near far")]
    [InlineData(3, 0, false, "near far near far")]
    [InlineData(3, 0, true, "near far side")]
    [InlineData(3, 1, true, "near far side")]
    public void A_chain_projectile_jumps_to_as_many_targets_as_its_signal_says(int count, int rangeType, bool skipsHitTargets, string hits)
    {
        using ProjectileStage stage = new();
        SignalProjectile signal = Signal(enumProjectileType.FollowTarget, enumProjectileHitType.DestroyHitTarget);
        signal.isChainMultiCheck = true;
        signal.chainMultiCount = count;
        signal.chainMultiRange = 9;
        signal.chainMultiRangeType = (enumChainProjectileRangeType)rangeType;
        // Despite its name, true keeps the chain away from units it has already hit.
        signal.chainMultiSameTarget = skipsHitTargets;
        SkillProperty skill = AbilityRows.Skill(920010, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);
        // Both this range and `chainMultiRange` are 9, so either way of measuring reaches the
        // three targets, and the rows with range type 0 and 1 agree.
        skill.RANGE = 9f;
        stage.Fire(signal, stage.Near, skill);
        // without the last event, which is the end of the projectile
        string[] events = stage.Fly().Split(' ')[..^1];
        // The steps are cut off, because this test is about the order of the targets and not about
        // the time of the hits.
        Assert.Equal(hits, string.Join(" ", events.Select(hit => hit.Split(':')[1])));
    }

    [Fact]
    public void The_range_of_a_chain_is_measured_from_the_shooter_or_from_the_last_target()
    {
        // `far` stands at z = 3, which is 2.8 from `near` but 7 from the place where the shot
        // starts. The ranges of 4 and 4.5 therefore allow the jump when it is measured from the
        // last target, and not when it is measured from the shooter.
        Assert.Equal("10:near 10:over", Chain(enumChainProjectileRangeType.Self));
        // The beginning fixes the first hit and leaves the second digit of the next step open.
        Assert.StartsWith("10:near 1", Chain(enumChainProjectileRangeType.Target));
        Assert.Contains(":far", Chain(enumChainProjectileRangeType.Target));

        static string Chain(enumChainProjectileRangeType rangeType)
        {
            using ProjectileStage stage = new();
            SignalProjectile signal = Signal(enumProjectileType.FollowTarget, enumProjectileHitType.DestroyHitTarget);
            signal.isChainMultiCheck = true;
            signal.chainMultiCount = 1;
            signal.chainMultiRangeType = rangeType;
            SkillProperty skill = AbilityRows.Skill(920011, enumAbility.FIXED_DAMAGE, 0, 10, 0, 0, 0);
            skill.RANGE = 4.5f;
            signal.chainMultiRange = 4;
            stage.Fire(signal, stage.Near, skill);
            return stage.Fly();
        }
    }

    [Fact]
    public void A_shot_bursts_once_where_it_ends()
    {
        using ProjectileStage stage = new();
        SignalProjectile signal = Signal(enumProjectileType.FollowTarget, enumProjectileHitType.DestroyHitTarget);
        signal.destroySkillID = ProjectileRows.BurstSkill;
        stage.Fire(signal, stage.Near);
        // The first hit comes from the shot and the second from the burst skill, both in the step
        // in which the flight ends. A burst that ran twice would add a third.
        Assert.Equal("10:near 10:near 10:over", stage.Fly());
    }

    [Theory]
    [InlineData("no target")]
    [InlineData("target dies")]
    [InlineData("shooter dies")]
    [InlineData("no speed")]
    [InlineData("no time")]
    [InlineData("no skill")]
    public void Every_flight_ends_even_if_something_is_missing(string what)
    {
        using ProjectileStage stage = new();
        Unit? target = what == "no target" ? null : stage.Near;
        // The range leaves out the first and the last value of the enum. Each type between them is
        // combined with each way of hitting, and all these shots fly on one stage at the same
        // time.
        foreach (enumProjectileType type in Enum.GetValues<enumProjectileType>()[1..^1])
        {
            foreach (enumProjectileHitType hitType in Enum.GetValues<enumProjectileHitType>())
            {
                SignalProjectile signal = Signal(type, hitType, what == "no speed" ? 0f : 12f);
                signal.isReflect = hitType == enumProjectileHitType.Penetration;
                signal.maxLifeTime = what == "no time" ? -1f : 1f;
                signal.chainMultiCount = 2;
                signal.destroySkillID = 123456789;
                SkillProperty? skill = what == "no skill" ? null : ProjectileRows.Arrow;
                stage.Main.ProjectileManager_.CreateProjectile<ChainProjectile>(stage.Shooter, target, Vector3.zero, signal, skill, null);
            }
        }
        // A few steps pass first, so that the death meets shots that are already in flight.
        stage.Step(3);
        Unit? dying = what switch
        {
            "shooter dies" => stage.Shooter,
            "target dies" => stage.Near,
            _ => null,
        };
        dying?.OnDie();
        // 200 steps are more than six times the normal life of 30, so a shot that still flies then
        // has no working end.
        stage.StepUntil(() => stage.Flying.Count == 0, 200);
        // The shots are turned into their types, so a failure names the types that did not end.
        Assert.Empty(stage.Flying.ConvertAll(shot => shot.Mover!.projectileType));
    }

    [Fact]
    public void A_projectile_that_is_used_again_flies_like_a_new_one()
    {
        using ProjectileStage stage = new();
        SignalProjectile plain = Signal(enumProjectileType.FollowTarget, enumProjectileHitType.DestroyHitTarget);
        // Speed, way of hitting, reflection and `isTarget` all differ from `plain`. Any of them
        // left over in a used projectile could change the last flight.
        SignalProjectile odd = Signal(enumProjectileType.FollowTarget, enumProjectileHitType.PenetrationOnce, 30f);
        odd.isReflect = true;
        odd.isTarget = false;
        // Every third shot is plain, so used projectiles have carried both kinds of signal before
        // the measured one.
        for (int i = 0; i < 600; i++)
        {
            stage.Fire(i % 3 == 0 ? plain : odd, stage.Far);
            stage.Step();
        }
        // The flights must be over first, so that their projectiles are free to be used again.
        stage.StepUntil(() => stage.Flying.Count == 0, 100);
        // This counter grows with each allocation on the thread and does not fall when memory is
        // collected. Fewer than about 100 bytes for a shot therefore means that no new projectile
        // was built.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Projectile shot = stage.Fire(plain, stage.Near);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100);
        Assert.Equal("(0.0, 1.0, -4.0)", shot.Position.ToString());
        stage.Step(10);
        // Ten steps make nine moves: -4 + 9 * 0.4 = -0.4. The eleventh step brings the hit and the
        // end, as event 10 does for a new shot of this type.
        Assert.Equal("(0.0, 1.0, -0.4)", shot.Position.ToString());
        stage.Step();
        Assert.Empty(stage.Flying);
    }
}
