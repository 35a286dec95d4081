/*
 * Provokes oddities in small scenes and checks which kinds the judge reports. The constructor
 * opens a new stage for each test, because xUnit creates an instance per test. Most tests put
 * units on the board, let Run advance the battle and interfere after each frame, and then ask
 * KindsOf for the verdict on one unit, based on the stage's tracks. The others judge a track made
 * by hand, read what the stage itself has reported, or watch whole scenes.
 */
using K.Logic;
using RuneClash.ContentTool.Arena.Behaviour;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>Each test provokes one kind of oddity in a small scene.</summary>
public sealed class BehaviourTests : IDisposable
{
    private readonly SceneStage stage;

    public BehaviourTests()
    {
        _ = RealContent.Host;
        stage = new SceneStage(new SceneSetup());
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Units_that_cannot_get_away_are_idle_or_stuck()
    {
        Unit alone = stage.Put(stage.Own, Crowd.Squire, -8f, -6f);
        Unit fighter = stage.Put(stage.Own, Crowd.Squire, 3f, -6f);
        stage.PutStanding(stage.Enemy, Crowd.Hen, 3f, -2f, hp: 9000);
        K.Vector3 first = alone.Position;
        K.Vector3 second = fighter.Position;
        Run(
            seconds: 5,
            _ =>
            {
                // Both are put back after each frame, so neither gets anywhere. They differ in
                // their surroundings: the fighter has an enemy 4 ahead of it (z = -2 against -6),
                // the other has none near. The same interference therefore leads to two verdicts.
                alone.RequestSetPosition(first, checkWalkable: false);
                fighter.RequestSetPosition(second, checkWalkable: false);
            }
        );
        Assert.Equal([OddityKind.Stuck], KindsOf(alone));
        Assert.Equal([OddityKind.Idle], KindsOf(fighter));
    }

    /// <summary>A player understands why a unit waits behind allies only if it can't walk round them.</summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(0, 90, true)]
    [InlineData(-90, 90, false)]
    public void A_unit_that_waits_is_idle_unless_allies_box_it_in(int firstAngle, int lastAngle, bool isIdle)
    {
        stage.PutStanding(stage.Enemy, Crowd.Hen, 0f, -2f, hp: 9000);
        List<Unit> units = [stage.Put(stage.Own, Crowd.Squire, 0f, -6f)];
        // Steps of 45 degrees give one ally for 0 to 0, three for 0 to 90 and five for -90 to 90.
        // SinCos returns the sine first, so angle 0 lies straight ahead, towards the enemy: x = 0,
        // z = -6 + 0.65 = -5.35. At 90 degrees the ally stands beside the unit, at x = 0.65. Only
        // the last case closes both sides.
        for (int angle = firstAngle; angle <= lastAngle; angle += 45)
        {
            (float x, float z) = MathF.SinCos(float.DegreesToRadians(angle));
            units.Add(stage.PutStanding(stage.Own, Crowd.Squire, 0.65f * x, -6f + (0.65f * z), hp: 9000));
        }
        K.Vector3[] places = [.. units.Select(static unit => unit.Position)];
        Run(
            seconds: 5,
            _ =>
            {
                // The allies are put back too, not just the waiting unit at index 0. Otherwise the
                // ring could lose its shape and open a way out.
                for (int i = 0; i < units.Count; i++)
                    units[i].RequestSetPosition(places[i], checkWalkable: false);
            }
        );
        Assert.Equal(isIdle ? [OddityKind.Idle] : [], KindsOf(units[0]));
    }

    [Fact]
    public void A_unit_that_follows_enemies_here_and_there_is_pacing_and_turning()
    {
        Unit unit = stage.Put(stage.Own, Crowd.Squire, 0f, -6f);
        Unit enemy = stage.PutStanding(stage.Enemy, Crowd.Hen, 4f, -6f, hp: 9000);
        // The enemy jumps across the unit after every 30 frames: frames 0 to 29 put it at x = 4,
        // frames 30 to 59 at x = -4, and so on.
        Run(seconds: 8, frame => enemy.RequestSetPosition(new K.Vector3(frame / 30 % 2 == 0 ? 4f : -4f, 0f, -6f), checkWalkable: false));
        Assert.Contains(OddityKind.Pacing, KindsOf(unit));
        Assert.Contains(OddityKind.Turning, KindsOf(unit));
    }

    [Fact]
    public void A_unit_that_returns_to_earlier_targets_is_undecided()
    {
        Unit unit = stage.Put(stage.Own, Crowd.Squire, 0f, -6f);
        Unit left = stage.PutStanding(stage.Enemy, Crowd.Hen, -4f, -6f, hp: 9000);
        Unit right = stage.PutStanding(stage.Enemy, Crowd.Hen, 4f, -6f, hp: 9000);
        Run(
            seconds: 3,
            frame =>
            {
                // Both enemies shift together, in turns of 10 frames. With 1 they stand at x = -3
                // and 5, so the left one is nearer to the unit's first place at x = 0. With -1
                // they stand at -5 and 3, and the right one is nearer.
                float nearer = frame / 10 % 2 == 0 ? 1f : -1f;
                left.RequestSetPosition(new K.Vector3(-4f + nearer, 0f, -6f), checkWalkable: false);
                right.RequestSetPosition(new K.Vector3(4f + nearer, 0f, -6f), checkWalkable: false);
            }
        );
        Assert.Contains(OddityKind.Undecided, KindsOf(unit));
    }

    [Fact]
    public void A_unit_that_keeps_an_ally_as_its_target_is_reported()
    {
        Unit unit = stage.Put(stage.Own, Crowd.Squire, 0f, -6f);
        Unit ally = stage.PutStanding(stage.Own, Crowd.Hen, 0f, -2f, hp: 9000);
        // Set again after each frame, so that another choice made by the rules during a frame does
        // not last.
        Run(seconds: 2, _ => unit.SetTarget(ally, 0));
        Assert.Contains(OddityKind.WrongTarget, KindsOf(unit));
    }

    [Fact]
    public void A_unit_whose_path_ends_elsewhere_walks_astray()
    {
        Unit unit = stage.Put(stage.Own, Crowd.Squire, 0f, -6f);
        stage.Put(stage.Enemy, Crowd.Mill, 0f, -1.5f);
        Run(
            seconds: 2,
            _ =>
            {
                // Only the last point of the path moves, to x = 8, while the enemy Mill stays at x
                // = 0. The pattern skips frames without a path or with an empty one, where the
                // index ^1 would fail.
                if (unit.moveAgent!.pathfinder!.path is { Count: > 0 } path)
                    path[^1] = new K.Vector3(8f, 0f, -6f);
            }
        );
        Assert.Contains(OddityKind.Astray, KindsOf(unit));
    }

    [Fact]
    public void A_unit_in_a_building_is_reported()
    {
        Unit unit = stage.Put(stage.Own, Crowd.Squire, 0f, -6f);
        Unit mill = stage.Put(stage.Own, Crowd.Mill, 0f, -4f);
        Run(seconds: 2, _ => unit.RequestSetPosition(mill.Position, checkWalkable: false));
        Assert.Contains(OddityKind.InBuilding, KindsOf(unit));
    }

    [Fact]
    public void A_unit_beside_the_board_and_one_with_too_many_hit_points_are_reported()
    {
        Unit outside = stage.Put(stage.Own, Crowd.Squire, 0f, -6f);
        Unit healthy = stage.Put(stage.Own, Crowd.Squire, 5f, -6f);
        outside.SetRVOSimulationResultPos(new K.Vector3(12f, 0f, -6f));
        // 300 hit points against a limit of 200.
        healthy.Status.SetHP(300, 200);
        Assert.Equal([OddityKind.OffBoard], Now(outside));
        Assert.Equal([OddityKind.TooManyHitPoints], Now(healthy));

        // the rules would correct both in the next frame
        static IEnumerable<OddityKind> Now(Unit unit)
        {
            // One moment is enough for a track here, because both faults show in a single state
            // and need no history.
            UnitTrack track = new(unit, FirstFrame: 0);
            track.Moments.Add(Moment.Of(unit));
            return BehaviourJudge.Judge([track]).Select(static oddity => oddity.Kind);
        }
    }

    [Fact]
    public void A_unit_that_never_reaches_its_enemy_is_reported()
    {
        Unit unit = stage.Put(stage.Own, Crowd.Squire, 0f, -6f);
        Unit enemy = stage.PutStanding(stage.Enemy, Crowd.Hen, 0f, 8f, hp: 9000);
        // The enemy is 14 away (z = 8 against -6), too far to be attacked within 30 frames. This
        // verdict comes from the stage's own reports and not from KindsOf, and Single also demands
        // that there is no second one.
        stage.RunUntilAttack(unit, [enemy], mostFrames: 30);
        Assert.Equal(OddityKind.NeverAttacks, Assert.Single(stage.Reported).Kind);
    }

    [Fact]
    public void A_unit_that_behaves_differently_as_Red_is_reported()
    {
        Scene scene = MirrorScenes.Of(2503).First();
        // The undisturbed scene must be clean. Otherwise the oddity found below would not prove
        // that the interference caused it.
        Assert.Empty(scene.Watch());
        List<Oddity> oddities = scene.Watch(static stage =>
        {
            // Blue's side stays as it was. Only Red's movable units are forced to x = 3, so the
            // two sides no longer mirror each other.
            if (stage.Own != enumTeam.Red)
                return;
            foreach (Unit unit in stage.Alive(enumTeam.Red).Where(static unit => unit.canMoveUnit))
                unit.RequestSetPosition(unit.Position with { x = 3f }, checkWalkable: false);
        });
        Assert.Equal(OddityKind.Unmirrored, Assert.Single(oddities).Kind);
    }

    /// <summary>A small part of the scenes. After a change of rules or cards run the command <c>behaviour</c>, which plays all.</summary>
    [Theory]
    [InlineData(SceneKind.Fights, "/two/blue/x1/level1")]
    [InlineData(SceneKind.Heralds, "/healer/red/skill90/level1")]
    [InlineData(SceneKind.Spells, "+2507/ally/frame150")]
    [InlineData(SceneKind.Walls, "/gap1/start0.3")]
    [InlineData(SceneKind.Towers, "/right/from0.5")]
    [InlineData(SceneKind.Mirror, "")]
    public void Cards_behave_well(SceneKind kind, string ending)
    {
        Scene[] scenes = [.. SceneList.Of(kind, seed: 1).Where(scene => scene.Name.EndsWith(ending, StringComparison.Ordinal))];
        // If scenes are renamed and an ending matches none, the loop below would check nothing and
        // the test would pass.
        Assert.NotEmpty(scenes);
        OddityList list = new();
        foreach (Scene scene in scenes)
            list.Add(scene, scene.Watch());
        Assert.Empty(list.Lines());
    }

    /// <param name="afterFrame">Interferes with the units after each frame.</param>
    private void Run(int seconds, Action<int> afterFrame)
    {
        for (int frame = 0; frame < seconds * GameConfig.FramesPerSecond; frame++)
        {
            // The battle steps first and the interference follows, so the rules meet the changed
            // state only in the next frame. The callback counts frames from 0.
            stage.Run(1);
            afterFrame(frame);
        }
    }

    /// <summary>
    /// The judge gets all tracks, and only its findings about this unit are kept. A test that
    /// compares the result with Equal therefore also excludes further oddities of the unit, while
    /// Contains allows them.
    /// </summary>
    private OddityKind[] KindsOf(Unit unit) =>
        [.. BehaviourJudge.Judge(stage.Tracks).Where(oddity => oddity.Unit == unit).Select(static oddity => oddity.Kind)];
}
