/*
 * Measures unit movement and path searches in a match without the rest of the game around it. The
 * tables are loaded once, then `Begin` builds a new match before each iteration and `End` disposes
 * of it, because walking changes the positions from which the next iteration would start. Both
 * benchmarks use the hundred units in `walkers`: one moves them through 600 frames, the other only
 * names them as the searchers on the grid.
 */
using BenchmarkDotNet.Attributes;
using K;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures walking alone. A frame in which a hundred units cross the map should take less than half a millisecond, and 200 path searches
/// from one end of the map to the other less than 15 ms together.
/// </summary>
[MemoryDiagnoser]
public class NavigationBenchmark
{
    private const int Walkers = 100;
    private const int Searches = 200;
    private const int Frames = 600;
    private const int FramesToMeet = 150;

    /// <summary>
    /// Kept between searches, so that the list itself adds nothing to the measured allocations
    /// while its capacity suffices.
    /// </summary>
    private readonly List<Vector3> path = new(100);
    private HeadlessMatch match = null!;
    private Unit[] walkers = null!;

    [GlobalSetup]
    public void LoadTables() => PlainHost.Start(ContentFolder.FindRepositoryFolder("content"));

    [IterationSetup]
    public void Begin()
    {
        // One player for each team, with the team's number as his uid. Together with the fixed
        // seed below, this gives each iteration the same start.
        PlayerList.Player[] players = new[] { enumTeam.Blue, enumTeam.Red }
            .Select(team => new PlayerList.Player
            {
                uid = (int)team,
                team = (int)team,
                rank = 1,
                deck = new CardDeck { mapColor = (int)enumCardColor.WHITE },
            })
            .ToArray();
        match = new HeadlessMatch(new HeadlessMatchSetup { Players = players, Seed = 1 });

        // Takes the first creature that can move on land, and clones it so that the changes below
        // don't alter the table.
        UnitProperty kind = DB
            .Instance.UnitTable.Values.First(unit => unit is { UNIT_TYPE: enumUnitType.CREATURE, CanMove: true, IsMoveLand: true })
            .Clone();
        kind.MOVESPEED = 1f;
        // The highest possible hit points and no skills keep fights from thinning out the walkers,
        // so that the number of moving units stays comparable.
        kind.MAX_HP = int.MaxValue;
        kind.SKILL_ID1 = kind.SKILL_ID2 = kind.SKILL_ID3 = kind.SKILL_ID4 = kind.SKILL_ONCREATE = kind.SKILL_ONDIE = 0;
        walkers = Enumerable
            .Range(0, Walkers)
            .Select(i =>
            {
                enumTeam team = i % 2 == 0 ? enumTeam.Blue : enumTeam.Red;
                int side = team == enumTeam.Blue ? -1 : 1;
                int column = i / 2 % 10;
                int row = i / 2 / 10;
                // Sets up two blocks of 10 columns and 5 rows that face each other across z = 0.
                // Even numbers are blue, odd ones red. For example, i = 37 is red with column 8
                // and row 1, and stands at x = 6.5, z = 5.5.
                Vector3 at = new(column * 2 - 9.5f, 0f, side * (4.5f + row));
                return match.Main.UnitManager_.CreateUnit_Internal(
                    new UnitCreateParam
                    {
                        team = team,
                        pos = at,
                        unitProp = kind,
                        level = 1,
                    }
                )!;
            })
            .ToArray();
        // The approach is part of the setup, so the measured frames begin with units that have
        // already walked for a while.
        match.Run(untilFrame: FramesToMeet);
    }

    [IterationCleanup]
    public void End() => match.Dispose();

    /// <summary>The walking part of a frame. The units ask for new paths so often that a path is searched in every frame.</summary>
    [Benchmark(OperationsPerInvoke = Frames)]
    public void WalkingFrame()
    {
        float deltaTime = GameConfig.Instance.DeltaTimePerOneFrame_HighFrame;
        for (int frame = 0; frame < Frames; frame++)
        {
            // All walkers apply their velocities before the simulator's step, because that one
            // step moves the whole crowd on. The destinations are updated only after it.
            for (int i = 0; i < walkers.Length; i++)
                walkers[i].ApplyVelocity();
            match.Main.RvoSimulator.doStep();
            for (int i = 0; i < walkers.Length; i++)
            {
                // Spreads the requests evenly: in each frame, ten of the hundred walkers have
                // their turn. In frame 3 these are 7, 17 and so on up to 97. A walker whose search
                // is still running is passed over.
                if ((frame + i) % 10 == 0 && !walkers[i].IsFindingPath())
                    walkers[i].RePathFinding();
                walkers[i].moveAgent!.OnUpdate_Destination();
                walkers[i].moveAgent!.OnUpdate(deltaTime);
            }
            match.Main.NodeContainor_.OnUpdate();
        }
    }

    [Benchmark]
    public void TwoHundredSearches()
    {
        NodeContainor grid = match.Main.NodeContainor_;
        for (int i = 0; i < Searches; i++)
        {
            // Without this, points of earlier searches could remain, and the check after the loop
            // would prove nothing.
            path.Clear();
            // Goes from the first row to the last and to the mirrored column. On a grid 20 wide,
            // search 3 leads from column 3 to column 16.
            grid.FindPath(
                walkers[i % Walkers],
                enumUnitMoveType.LAND,
                grid.GetPathNode(i % grid.width, 0)!.position,
                grid.GetPathNode(grid.width - 1 - i % grid.width, grid.depth - 1)!.position,
                path
            );
        }
        // A path with a point in each row has at least `depth` points. The check covers the last
        // search, and keeps a search that fails quickly from passing for a fast one.
        if (path.Count < grid.depth)
            throw new InvalidOperationException("The path does not cross the field.");
    }
}
