using BenchmarkDotNet.Attributes;
using K;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Benchmarks;

/// <summary>
/// Measures one frame of a battle in which both sides fight. The game steps 30 such frames a second beside everything else, so a frame with
/// a hundred units should take less than a millisecond.
/// </summary>
[MemoryDiagnoser]
public class FightBenchmark
{
    private const int FramesToMeet = 300;
    private const int FramesOfFight = 900;

    private HeadlessMatch? match;

    [Params(50, 100)]
    public int Units { get; set; }

    [GlobalSetup]
    public void LoadTables()
    {
        PlainHost.Start(ContentFolder.FindRepositoryFolder("tests/Logic.Tests/Fixtures/sample"));

        // Nobody dies with so many hit points, so every frame measures the same fight.
        foreach (UnitProperty unit in DB.Instance.UnitTable.Values)
            unit.MAX_HP = 100_000_000;
    }

    [IterationSetup]
    public void BeginFight()
    {
        match = new HeadlessMatch(new HeadlessMatchSetup { Players = [Player(1, enumTeam.Blue), Player(2, enumTeam.Red)], Seed = 7 });
        List<UnitProperty> kinds = Fighters();
        for (int i = 0; i < Units; i++)
            Place(match.Main, kinds[i / 2 % kinds.Count], i % 2 == 0 ? enumTeam.Blue : enumTeam.Red, i / 2);
        match.Run(untilFrame: FramesToMeet);
    }

    [IterationCleanup]
    public void EndFight() => match?.Dispose();

    [Benchmark(OperationsPerInvoke = FramesOfFight)]
    public void Frame() => match!.Run(untilFrame: FramesToMeet + FramesOfFight);

    private static List<UnitProperty> Fighters()
    {
        List<UnitProperty> kinds = new();
        foreach (UnitProperty unit in DB.Instance.UnitTable.Values)
        {
            if (unit.CanMove && unit.UNIT_TYPE == enumUnitType.CREATURE)
                kinds.Add(unit);
        }

        return kinds;
    }

    private static void Place(GameMain battle, UnitProperty kind, enumTeam team, int place)
    {
        int side = team == enumTeam.Blue ? -1 : 1;
        int column = place % 10;
        int row = place / 10;
        Vector3 at = new(column * 2 - 9, 0f, side * (2 + row));
        battle.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = team,
                pos = at,
                unitProp = kind,
                ownerUserId = team == enumTeam.Blue ? 1 : 2,
                level = 1,
            }
        );
    }

    private static PlayerList.Player Player(long id, enumTeam team) =>
        HeadlessMatchSetup.Player(id, team, 1001, 2001, 2002, 2003, 2004, 2005, 2006, 2007);
}
