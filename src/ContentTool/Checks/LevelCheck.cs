/*
 * Turns the JSON text of one level half into a list of findings. The static Run creates one
 * instance per file, and the private Run reads the text into the half field and passes it through
 * the checks, which all append to the same findings list. CheckField has to come first: the later
 * checks compute the index of a node as x + width * y and rely on the size and order that it has
 * confirmed. CheckTiles and CheckTowers look at single entries, CheckWays floods the walkable
 * tiles from the main tower, and CheckRoute compares way points in a field of two halves.
 */
using System.Globalization;
using System.Text.Json;
using Gantry;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Checks whether a battle on a level can be played. A level file contains one half of the board, and any two halves can be combined. So a
/// half is checked for what all halves must have in common, and together with a copy of itself as the other half. The other half is always
/// turned by 180 degrees.
/// </summary>
public sealed class LevelCheck
{
    /// <summary>
    /// System.Text.Json skips public fields unless IncludeFields is set, so members that are fields
    /// would silently keep their defaults without it.
    /// </summary>
    private static readonly JsonSerializerOptions Reading = new() { IncludeFields = true, AllowTrailingCommas = false };

    /// <summary>The columns in which units must be able to reach the middle line, in every half.</summary>
    private static readonly int[] LaneColumns = [3, 4, 5, 6, 15, 16, 17, 18];

    /// <summary>The width for which <see cref="LaneColumns"/> are valid.</summary>
    private const int CommonWidth = 22;

    /// <summary>In degrees, between straight ahead and the next way point.</summary>
    private const double MaxAngleToNextStage = 60.0;

    private readonly string file;
    private readonly Func<int, bool> isGuardian;
    private readonly List<Finding> findings = [];
    /// <summary>
    /// Set by the private Run before the first check, and not replaced afterwards. The helpers
    /// below read it without a null check.
    /// </summary>
    private PathNodeSaveData half = null!;

    private LevelCheck(string file, Func<int, bool> isGuardian)
    {
        this.file = file;
        this.isGuardian = isGuardian;
    }

    /// <param name="isGuardian">Whether an id is the card of a tower.</param>
    public static IReadOnlyList<Finding> Run(string file, string text, Func<int, bool> isGuardian)
    {
        LevelCheck check = new(file, isGuardian);
        check.Run(text);
        return check.findings;
    }

    /// <summary>
    /// Stops early in two cases: when the text can't be read, and when CheckField finds that nodes
    /// can't be looked up by index. The four checks after that don't depend on each other's
    /// results, so one level can get findings from all of them.
    /// </summary>
    private void Run(string text)
    {
        try
        {
            // The JSON text "null" is valid and gives a null object. An empty record takes its
            // place, so that CheckField can judge it like any other.
            half = JsonSerializer.Deserialize<PathNodeSaveData>(text, Reading) ?? new PathNodeSaveData();
        }
        catch (JsonException error)
        {
            findings.Add(new Finding(file, (int)(error.LineNumber ?? 0) + 1, "", error.Path ?? "", "has the wrong type"));
            return;
        }
        if (!CheckField())
            return;
        CheckTiles();
        CheckTowers();
        CheckWays();
        CheckRoute();
    }

    /// <summary>
    /// The line is 0 because the deserialized objects no longer know where they stood in the text.
    /// The place has to tell the reader where to look instead.
    /// </summary>
    private void Add(string place, object value, string message) =>
        findings.Add(new Finding(file, 0, place, Convert.ToString(value, CultureInfo.InvariantCulture) ?? "", message));

    private static string Tile(int x, int y) => string.Create(CultureInfo.InvariantCulture, $"tile ({x}, {y})");

    private bool IsInside(int x, int y) => x >= 0 && y >= 0 && x < half.width && y < half.depth;

    /// <summary>
    /// IsInside must be asked first: for width 22, the tile (-1, 1) would otherwise give index 21,
    /// which is the last tile of the row before.
    /// </summary>
    private bool IsOpen(int x, int y) => IsInside(x, y) && half.pathNodes![x + half.width * y].walkable;

    /// <summary>Returns false if the field has a fault that makes all further checks useless.</summary>
    private bool CheckField()
    {
        if (half.width < 1 || half.depth < 1)
        {
            Add("width, depth", $"{half.width}, {half.depth}", "a level needs columns and rows");
            return false;
        }
        // This fault and the next one don't end the check, because nodes can still be found by
        // index with an odd width or another nodeSize.
        if (half.width % 2 != 0)
            Add("width", half.width, "must be even: an odd half does not mirror onto itself");
        if (half.nodeSize != 1)
            Add("nodeSize", half.nodeSize, "must be 1");

        int count = half.pathNodes?.Length ?? 0;
        // Multiplied as long, because an int would overflow: 65536 x 65536 would become 0 and
        // match an empty list of nodes.
        long wanted = (long)half.width * half.depth;
        if (count != wanted)
        {
            Add("pathNodes", count, $"a field of {half.width} x {half.depth} has {wanted} nodes");
            return false;
        }
        for (int i = 0; i < count; i++)
        {
            PathNode node = half.pathNodes![i];
            // The index alone is not enough. With a width of 22, a node (22, 0) at index 22 fits
            // the formula, but the node there must be (0, 1); IsInside catches that.
            if (node.x + half.width * node.y != i || !IsInside(node.x, node.y))
            {
                Add(
                    $"pathNodes[{i}]",
                    $"{node.x}, {node.y}",
                    $"must be the node {i % half.width}, {i / half.width}, because nodes are listed row by row"
                );
                // Ends at the first wrong node, since one missing or extra node shifts all that
                // follow and would repeat the same finding.
                return false;
            }
        }
        return true;
    }

    private void CheckTiles()
    {
        // Collected from all tiles before the loop, so that a drag rule can name a tower that
        // stands on a later tile.
        HashSet<string> names = half.tilePreference.SelectMany(t => t.preference_UnitSpawn).Select(s => s.uniqueName).ToHashSet();
        foreach (PathNodeTile tile in half.tilePreference)
        {
            string place = Tile(tile.x, tile.y);
            if (!IsInside(tile.x, tile.y))
            {
                Add(place, $"{tile.x}, {tile.y}", $"lies outside the field of {half.width} x {half.depth}; the game ignores it");
                continue;
            }
            foreach (PathNodePreference_Drag drag in tile.preference_Drag)
            {
                if (!Enum.IsDefined(drag.dragType))
                    Add(place, (int)drag.dragType, "is no dragType; there are 1 to 5");
                else if (
                    drag.dragType
                        is enumPathNodeDragType.OpenToEnemy_MyGuardianDestroyed
                            or enumPathNodeDragType.OpenToMe_EnemyGuardianDestroyed
                    && !names.Contains(drag.stringArg1)
                )
                    Add(
                        place,
                        drag.stringArg1,
                        "no unit of the level has this uniqueName, so the ground never opens" + Nearest.Hint(drag.stringArg1, names)
                    );
            }
            foreach (PathNodePreference_UnitSpawn spawn in tile.preference_UnitSpawn.Where(spawn => !isGuardian(spawn.objID)))
                Add(place, spawn.objID, "is not the card of a tower");
        }
    }

    private void CheckTowers()
    {
        // Only the owner's towers are counted, as one half provides the towers of one player.
        List<(string Place, PathNodePreference_UnitSpawn Spawn)> own = (
            from tile in half.tilePreference
            from spawn in tile.preference_UnitSpawn
            where spawn.teamSub == enumTeamSub.Owner
            select (Place: Tile(tile.x, tile.y), Spawn: spawn)
        ).ToList();
        List<(string Place, PathNodePreference_UnitSpawn Spawn)> main = own.Where(tower => tower.Spawn.defeatWhenDestroy).ToList();
        if (main.Count != 1)
            Add(
                "preference_UnitSpawn",
                main.Count,
                "there must be one tower with defeatWhenDestroy; without it the battle is a draw in its first frame"
            );
        foreach (
            (string Place, PathNodePreference_UnitSpawn Spawn) tower in own.Where(tower =>
                !tower.Spawn.isUserHP && (tower.Spawn.defeatWhenDestroy || tower.Spawn.LostScoreWhenDestroy)
            )
        )
            Add(tower.Place, tower.Spawn.uniqueName, "a tower needs isUserHP, else its hit points do not count");

        // A tower with both flags counts as the main tower only, so it can't stand in for a side
        // tower.
        List<(string Place, PathNodePreference_UnitSpawn Spawn)> side = own.Where(tower =>
                !tower.Spawn.defeatWhenDestroy && tower.Spawn.LostScoreWhenDestroy
            )
            .ToList();
        if (side.Count == 0)
            Add("preference_UnitSpawn", 0, "there is no side tower with LostScoreWhenDestroy, so nobody can score");
        // The first tower of a group is not reported, only those after it: three side towers with
        // the same groupID give two findings.
        foreach (
            (string Place, PathNodePreference_UnitSpawn Spawn) twin in side.GroupBy(tower => tower.Spawn.groupID)
                .Where(group => group.Count() > 1)
                .SelectMany(group => group.Skip(1))
        )
            Add(
                twin.Place,
                twin.Spawn.groupID,
                "another side tower has this groupID; a group scores only when all its towers are destroyed"
            );

        // A pathGroupID of 0 or less means that the tower follows no path group, so only positive
        // ids are looked up.
        HashSet<int> paths = half.tilePreference.SelectMany(tile => tile.preference_PathGroup).Select(point => point.groupID).ToHashSet();
        foreach (
            (string Place, PathNodePreference_UnitSpawn Spawn) tower in own.Where(tower =>
                tower.Spawn.pathGroupID > 0 && !paths.Contains(tower.Spawn.pathGroupID)
            )
        )
            Add(tower.Place, tower.Spawn.pathGroupID, "no tile has a point of this path group");
    }

    /// <summary>
    /// Checks that a unit can walk from the main tower to the middle line in all <see cref="LaneColumns"/>, and to every way point.
    /// </summary>
    private void CheckWays()
    {
        PathNodeTile? main = half.tilePreference.FirstOrDefault(tile =>
            IsInside(tile.x, tile.y) && tile.preference_UnitSpawn.Any(spawn => spawn.defeatWhenDestroy)
        );
        // Needs no finding of its own: either CheckTowers has reported that the main tower is
        // missing, or CheckTiles that its tile lies outside the field.
        if (main == null)
            return;
        bool[] reached = Reach(main.x, main.y);
        // The last row of this half borders on the other half. With a depth of 16 it is row 15,
        // and the same row of the turned copy becomes row 16.
        int middle = half.depth - 1;
        if (!Enumerable.Range(0, half.width).Any(x => reached[x + half.width * middle]))
        {
            Add(Tile(main.x, main.y), "main tower", "no way leads from here to the middle line, so the halves are cut off from each other");
            return;
        }
        // The lanes are symmetric, so they still meet after the turn: column 3 faces 21 - 3 = 18,
        // and column 6 faces 15. That holds only for this width, so other widths skip the test.
        if (half.width == CommonWidth)
        {
            foreach (int x in LaneColumns.Where(x => !reached[x + half.width * middle]))
                Add(
                    Tile(x, middle),
                    "closed",
                    "columns 3 to 6 and 15 to 18 must be open up to the middle line, so that every other half fits"
                );
        }
        foreach (
            PathNodeTile tile in half.tilePreference.Where(tile =>
                IsInside(tile.x, tile.y) && tile.preference_WayPoint.Count > 0 && !reached[tile.x + half.width * tile.y]
            )
        )
            Add(Tile(tile.x, tile.y), "way point", "no walker gets here");
    }

    /// <summary>
    /// Breadth-first search from a tile that must lie inside the field. The start counts as reached
    /// even if it is not walkable itself, so a tower may stand on closed ground. Tiles are marked
    /// when they are queued, so none is queued twice and the search ends.
    /// </summary>
    private bool[] Reach(int x, int y)
    {
        bool[] reached = new bool[half.width * half.depth];
        Queue<(int X, int Y)> open = new([(x, y)]);
        reached[x + half.width * y] = true;
        while (open.TryDequeue(out (int X, int Y) at))
        {
            // the tile itself and its eight neighbours
            for (int i = 0; i < 9; i++)
            {
                (int X, int Y) next = (at.X + i % 3 - 1, at.Y + i / 3 - 1);
                // Diagonal steps are allowed even between two closed tiles. The middle step, i =
                // 4, is the tile itself and is skipped here because it is already marked.
                if (!IsOpen(next.X, next.Y) || reached[next.X + half.width * next.Y])
                    continue;
                reached[next.X + half.width * next.Y] = true;
                open.Enqueue(next);
            }
        }
        return reached;
    }

    /// <summary>
    /// Checks the route of a unit through this half, and then through its copy on the other side. The way points of the second half must
    /// have higher stages (<c>sortIndex</c>) than those of the first, and the next stage must lie ahead.
    /// </summary>
    private void CheckRoute()
    {
        // The opponent's way points in this half stand for the owner's way points in the other half. So their positions are turned by 180
        // degrees.
        List<(string Place, bool Own, int Stage, int X, int Y)> route = (
            from tile in half.tilePreference
            from way in tile.preference_WayPoint
            let own = way.teamSub == enumTeamSub.Owner
            select (
                Place: Tile(tile.x, tile.y),
                Own: own,
                Stage: way.sortIndex,
                X: own ? tile.x : half.width - 1 - tile.x,
                Y: own ? tile.y : 2 * half.depth - 1 - tile.y
            )
        ).ToList();
        // Also covers a level without way points, and guarantees that Max below has at least one
        // element.
        if (!route.Any(way => way.Own) || route.All(way => way.Own))
        {
            Add("preference_WayPoint", route.Count, "the owner and his opponent each need way points here, else their walkers stand still");
            return;
        }

        int lastOwn = route.Where(way => way.Own).Max(way => way.Stage);
        foreach ((string Place, bool Own, int Stage, int X, int Y) way in route.Where(way => !way.Own && way.Stage <= lastOwn))
            Add(way.Place, way.Stage, $"sortIndex must rise across both halves; the owner's way points go up to {lastOwn}");
        // Positions now belong to one field of double depth. In a half of 22 x 16, an opponent's
        // way point at (4, 5) counts as (17, 26).
        foreach ((string Place, bool Own, int Stage, int X, int Y) way in route)
        {
            List<(string Place, bool Own, int Stage, int X, int Y)> later = route.Where(next => next.Stage > way.Stage).ToList();
            if (later.Count == 0)
                continue;
            // Stages may have gaps: after stage 2, the next one can be 5. Way points of the last
            // stage have no successor and are skipped above.
            int nextStage = later.Min(next => next.Stage);
            // Atan2 gets x before y, so 0 degrees points along rising y, towards the opponent, and
            // Abs treats left and right alike. A step of 3 columns and 2 rows gives about 56
            // degrees and passes; 2 columns and 1 row give about 63 and fail. Anything behind is
            // above 90.
            double AngleTo(int x, int y) => Math.Abs(Math.Atan2(x - way.X, y - way.Y)) * 180.0 / Math.PI;
            if (!later.Any(next => next.Stage == nextStage && AngleTo(next.X, next.Y) <= MaxAngleToNextStage))
                Add(way.Place, way.Stage, "no way point of the next stage lies within 60 degrees ahead, so walkers stay here");
        }
    }
}
