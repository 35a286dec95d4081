using System;
using System.Collections.Generic;

namespace K.Logic;

// Calculates on which squares each team can drop cards now.
public partial class SpawnArea
{
    private const byte CellOpened = 1;
    private const byte CellForbidden = 2;
    private static readonly enumTeam[] MapTeams = [enumTeam.Blue, enumTeam.Red, enumTeam.Neutral];

    /// <summary>
    /// What the circles (<see cref="SpawnAreaData"/>) of each team do to the squares: <see cref="CellOpened"/> or <see
    /// cref="CellForbidden"/> inside a circle, 0 outside of all.
    /// </summary>
    private readonly Dictionary<enumTeam, byte[][]> dicChangeDraggableInGameByTeam = new();

    /// <summary>
    /// The values with which the squares of each team were last calculated. Ground is the sum of
    /// <see cref="NodeContainor.WalkableChanges"/> and <see cref="openings"/>. Circles is the range of squares that contains all circles of
    /// the team.
    /// </summary>
    private readonly Dictionary<enumTeam, (int Ground, Box Circles)> lastCalculations = new();

    /// <summary>Counts how often events, such as the fall of a tower, have opened more squares.</summary>
    private int openings;

    private void ResetCircleMaps()
    {
        lastCalculations.Clear();
        dicChangeDraggableInGameByTeam.Clear();
        if (gameMain_?.NodeContainor_ is not { mapNode: not null } grid)
            return;
        foreach (enumTeam team in MapTeams)
        {
            byte[][] map = new byte[grid.width][];
            for (int x = 0; x < map.Length; x++)
                map[x] = new byte[grid.depth];
            dicChangeDraggableInGameByTeam[team] = map;
        }
    }

    public void RefreshArea(enumTeam team, bool force)
    {
        if (gameMain_.IsReplay || gameMain_.IsObserve)
            return;
        if (!force && gameMain_.Platform_ == GameMain.Platform.Client && gameMain_.IsMultiUser && team != gameMain_.UserManager_.MyTeam)
            return;
        if (gameMain_.GameLevel_ is not { } level)
            return;
        RefreshDragableMapInGame(team);
        RefreshArea(team, ref level.Dragable, ref level.BasicDragable, level.InitBasicDragable, dragableAreaList, forbidAreaList);
    }

    /// <summary>
    /// Calls <see cref="RefreshArea(enumTeam, bool)"/> for all teams, but only once per frame. While the battle catches up
    /// (<see cref="GameSimulator.DoingSkipAhead"/>), every call does so.
    /// </summary>
    public void RefreshAreaAll(bool force)
    {
        GameSimulator simulator = gameMain_.Simulator_;
        if (!simulator.DoingSkipAhead && refreshAreaLastFrame == simulator.CurrentFrameCount)
            return;
        RefreshAllTeams(force);
    }

    private void RefreshAllTeams(bool force)
    {
        refreshAreaLastFrame = gameMain_.Simulator_.CurrentFrameCount;
        RefreshArea(enumTeam.Blue, force);
        RefreshArea(enumTeam.Red, force);
        RefreshArea(enumTeam.Neutral, true);
        blueAreas.Changed = false;
        redAreas.Changed = false;
    }

    private void RefreshDragableMapInGame(enumTeam team)
    {
        FillSummonRange(team, dragableAreaList);
        FillForbidRange(team, forbidAreaList);
        if (!dicChangeDraggableInGameByTeam.TryGetValue(team, out byte[][]? map))
            return;
        for (int x = 0; x < map.Length; x++)
            Array.Clear(map[x]);
        for (int i = 0; i < dragableAreaList.Count; i++)
            MarkCircle(map, dragableAreaList[i], CellOpened);
        for (int i = 0; i < forbidAreaList.Count; i++)
            MarkCircle(map, forbidAreaList[i], CellForbidden);
    }

    private void MarkCircle(byte[][] map, SpawnAreaData circle, byte mark)
    {
        NodeContainor grid = gameMain_.NodeContainor_;
        Box box = BoxOf(circle);
        for (int x = box.Left; x <= box.Right; x++)
        {
            for (int y = box.Bottom; y <= box.Top; y++)
            {
                if (grid.GetPathNode(x, y) is { } node && Covers(circle, node.position))
                    map[x][y] = mark;
            }
        }
    }

    /// <summary>
    /// Calculates where a team can drop cards. <paramref name="basicDragableMap"/> gets the walkable squares of the team's own ground.
    /// <paramref name="dragableMap"/> also gets those in the team's open circles, but none in its forbidden circles.
    /// </summary>
    public virtual void RefreshArea(
        enumTeam team,
        ref int[][]? dragableMap,
        ref int[][]? basicDragableMap,
        int[][]? InitDragableMap,
        List<SpawnAreaData> dragableAreaList,
        List<SpawnAreaData> forbidAreaList
    )
    {
        if (dragableMap == null || basicDragableMap == null || InitDragableMap == null)
            return;

        // The bits of these events are copied, but have no effect. Only the bits of the teams decide where cards can be dropped.
        const int eventBits = (int)(
            GameLevel.enumDragableType.ActiveWhenRuneclash | GameLevel.enumDragableType.ActiveEnemyDragAreaWhenMyGaurdianDestroyed
        );
        int initialMask = GameLevel.GetTeamBit(team) | eventBits;
        byte[][]? circles = dicChangeDraggableInGameByTeam.GetValueOrDefault(team);
        NodeContainor grid = gameMain_.NodeContainor_;
        int bit = GameLevel.GetTeamBit(team);
        PathNode[][] nodes = grid.mapNode!;
        Box cells = TakeStaleCells(team, dragableAreaList, forbidAreaList);
        for (int x = cells.Left; x <= cells.Right; x++)
        {
            int[] drops = dragableMap[x];
            int[] basics = basicDragableMap[x];
            int[] inits = InitDragableMap[x];
            PathNode[] column = nodes[x];
            byte[]? marks = circles?[x];
            for (int y = cells.Bottom; y <= cells.Top; y++)
            {
                bool walkable = column[y].walkable;
                int basic = basics[y] | (inits[y] & initialMask);
                if (!walkable && (basic & bit) == bit)
                    basic &= ~bit;
                basics[y] = basic;
                byte circle = marks == null ? (byte)0 : marks[y];
                bool isOwnGround = (basic & bit) == bit;
                bool isOpen = walkable && (isOwnGround ? circle != CellForbidden : circle == CellOpened);
                if (isOpen)
                    drops[y] |= bit;
                else if ((drops[y] & bit) == bit)
                    drops[y] &= ~bit;
            }
        }
    }

    /// <summary>
    /// Returns the squares that have to be calculated again. These are only those around the old and the new circles, unless squares have
    /// become walkable or blocked or an event has opened some. This saves time, because the areas are refreshed twice per second while a
    /// Herald is on the board.
    /// </summary>
    private Box TakeStaleCells(enumTeam team, List<SpawnAreaData> dragableAreaList, List<SpawnAreaData> forbidAreaList)
    {
        Box circles = Box.None;
        for (int i = 0; i < dragableAreaList.Count; i++)
            circles = circles.With(BoxOf(dragableAreaList[i]));
        for (int i = 0; i < forbidAreaList.Count; i++)
            circles = circles.With(BoxOf(forbidAreaList[i]));
        NodeContainor grid = gameMain_.NodeContainor_;
        int ground = grid.WalkableChanges + openings;
        bool isKnown = lastCalculations.TryGetValue(team, out (int Ground, Box Circles) before) && before.Ground == ground;
        lastCalculations[team] = (ground, circles);
        return isKnown ? before.Circles.With(circles) : new Box(0, grid.width - 1, 0, grid.depth - 1);
    }

    private Box BoxOf(SpawnAreaData circle)
    {
        NodeContainor grid = gameMain_.NodeContainor_;
        grid.CalcNodePositionAndOccupiedMinMax(circle.pos, circle.radius, out int x, out int y, out int reach);
        return new Box(
            Math.Max(x - reach, 0),
            Math.Min(x + reach, grid.width - 1),
            Math.Max(y - reach, 0),
            Math.Min(y + reach, grid.depth - 1)
        );
    }

    /// <summary>A range of columns and rows. All limits are inclusive.</summary>
    private readonly record struct Box(int Left, int Right, int Bottom, int Top)
    {
        public static readonly Box None = new(int.MaxValue, -1, int.MaxValue, -1);

        public Box With(Box other) =>
            new(Math.Min(Left, other.Left), Math.Max(Right, other.Right), Math.Min(Bottom, other.Bottom), Math.Max(Top, other.Top));
    }

    /// <summary>
    /// Opens the squares that wait for an event, such as the fall of a tower. If there are any, the areas are refreshed at once, even if
    /// that has already happened in this frame.
    /// </summary>
    /// <param name="refreshMask">The events that have happened, as bits of <see cref="GameLevel.enumDragableType"/>.</param>
    public virtual void RefreshInitDragableMapOnGameEventByDynamicDragInfo(int refreshMask)
    {
        if (gameMain_.GameLevel_?.InitBasicDragable is not { } initDragableMap)
            return;
        bool changed = false;
        foreach (enumTeam team in MapTeams)
            changed |= RefreshInitDragableMapOnGameEventByDynamicDragInfo(initDragableMap, team, refreshMask);
        if (changed)
        {
            openings++;
            RefreshAllTeams(true);
        }
    }

    public virtual bool RefreshInitDragableMapOnGameEventByDynamicDragInfo(int[][] initDragableMap, enumTeam team, int refreshMask)
    {
        GameRule rule = gameMain_.Rule_;
        enumTeam enemy = UtilExtension.EnemyTeam(team);
        bool doubleMana = rule.isRuneclash && rule.isTimeEvent(enumGameTimeEvent.ManaDoubleTime);
        bool extraTime = rule.isTimeEvent(enumGameTimeEvent.ExtraTime);
        bool changed = false;
        foreach (
            (GameLevel.DynamicDragableInfoKey key, GameLevel.DynamicDragableInfoValue cell) in gameMain_.GameLevel_.dynamicDragAreaInfoDic
        )
        {
            if ((refreshMask & (int)key.dragType) == 0)
                continue;
            // In the names of the last two events, "My" means `key.team` and "Enemy" the other team.
            bool opens = key.dragType switch
            {
                GameLevel.enumDragableType.ActiveWhenRuneclash => doubleMana && key.team == team,
                GameLevel.enumDragableType.ActiveWhenExtraTime => extraTime && key.team == team,
                GameLevel.enumDragableType.ActiveEnemyDragAreaWhenMyGaurdianDestroyed => key.team == enemy && IsGuardianGone(cell, enemy),
                GameLevel.enumDragableType.ActiveMyDragAreaWhenEnemyGuardianDestroyed => key.team == team && IsGuardianGone(cell, enemy),
                _ => false,
            };
            if (opens)
            {
                initDragableMap[key.nodeX][key.nodeY] = GameLevel.AddTeamBitDragable(initDragableMap[key.nodeX][key.nodeY], team);
                changed = true;
            }
        }
        return changed;
    }

    private bool IsGuardianGone(GameLevel.DynamicDragableInfoValue cell, enumTeam guardianTeam)
    {
        if (cell.unitEntityID == 0)
        {
            GameLevel.UniqueNameKey guardian = new(guardianTeam, cell.stringArg1);
            if (!gameMain_.GameLevel_.uniqueNameToEntityID.TryGetValue(guardian, out cell.unitEntityID))
                return false;
        }
        return gameMain_.UnitManager_.FindUnitbyEntityID(cell.unitEntityID) is not { IsDead: false };
    }
}
