/*
 * Provides navigation tests with a real match whose grid comes from text. The constructor starts
 * the match, turns the characters into path nodes and then derives the crowd's obstacles from
 * them. Tests put units on it with `Place` and ask for paths directly with `FindPath`, or work on
 * `Match` and `Grid` themselves.
 */
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Logic.Tests.Navigation;

/// <summary>
/// A match on a bare field that is drawn with characters. The last line is the row with the lowest z. # is a blocked square.
/// </summary>
internal sealed class Field
{
    public GameMain Match { get; } = new();

    public NodeContainor Grid => Match.NodeContainor_;

    /// <summary>
    /// The first row sets the width. A shorter row makes the constructor throw, and what a longer
    /// one has beyond that width is ignored.
    /// </summary>
    public Field(params string[] rows)
    {
        Match.InitializeGameMain(GameMain.Platform.Client, enumPlayMode.Simulation, 1, null, null, 0, GAME_TYPE.pvp);
        int width = rows[0].Length;
        int depth = rows.Length;
        // A node's number equals its place in the array. The halving is an integer division, so
        // with a width of 7 the squares' middles run from -2.5 to 3.5, and with 20 from -9.5 to
        // 9.5.
        PathNode[] nodes = (
            from y in Enumerable.Range(0, depth)
            from x in Enumerable.Range(0, width)
            select new PathNode(x + width * y, x, y, x - width / 2 + 0.5f, 0f, y - depth / 2 + 0.5f, rows[depth - 1 - y][x] != '#', null)
        ).ToArray();
        Grid.Init(depth, width, 1, nodes);
        // This must come after `Grid.Init`, because the obstacles are made from the match's grid.
        RvoObstacleHelper.SetupObstacle(Match);
    }

    public static Field Open(int width, int depth) => new(Enumerable.Repeat(new string('.', width), depth).ToArray());

    /// <summary>The middle of a square.</summary>
    public Vector3 At(int x, int y) => Grid.GetPathNode(x, y)!.position;

    /// <summary>
    /// The unit has no `MoveAgent` yet. Tests that need it in the crowd must add one.
    /// </summary>
    public Unit Place(enumTeam team, Vector3 pos, enumUnitMoveType moveType = enumUnitMoveType.LAND, float mass = 1f, float size = 0.3f)
    {
        UnitProperty row = new()
        {
            UNIT_TYPE = enumUnitType.CREATURE,
            MAX_HP = 100,
            RADIUS = size,
            OVERLAP_RADIUS = size,
            MASS = mass,
            MOVESPEED = 1f,
            MOVETYPE = moveType,
        };
        Unit unit = new();
        unit.Init(
            Match,
            new UnitCreateParam
            {
                team = team,
                pos = pos,
                unitProp = row,
                level = 1,
            },
            Match.NextEntityId,
            isDummy: false,
            isPreview: true
        );
        return unit;
    }

    /// <summary>
    /// The path starts at `from`, wherever the unit stands. The unit supplies its movement type.
    /// </summary>
    public List<Vector3> FindPath(Unit unit, Vector3 from, Vector3 to)
    {
        List<Vector3> path = new();
        Grid.FindPath(unit, unit.UnitProp.MOVETYPE, from, to, path);
        return path;
    }
}
