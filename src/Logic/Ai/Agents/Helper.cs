using System.Collections.Generic;

namespace K.Logic.AI_ML;

/// <summary>
/// Calculates cell indices for agents. The index of a cell is x * depth + z. It is not <see cref="PathNode.ID"/>, which is x + z * width.
/// </summary>
public static class Helper
{
    public static int GetPositionIndex(int x, int z, int zCount) => z + x * zCount;

    public static int GetPositionIndex(Vector3 position, NodeContainor nodes)
    {
        nodes.ConvertToNodeXY_ClampMapSize(position, out int x, out int z);
        return GetPositionIndex(x, z, nodes.depth);
    }

    public static int GetPositionIndex(Unit unit) => GetPositionIndex(unit.Position, unit.GameMain_.NodeContainor_);

    public static (int X, int Z) GetNodeXY(NodeContainor nodes, int index) => (index / nodes.depth, index % nodes.depth);

    public static (float X, float Z) GetPositionXY(NodeContainor nodes, int index)
    {
        (int x, int z) = GetNodeXY(nodes, index);
        nodes.ConvertToPosition(x, z, out float worldX, out float worldZ);
        return (worldX, worldZ);
    }

    public static bool GetAvailableIndex(int xNode, int zNode, int zCount, List<int> list) =>
        list.Contains(GetPositionIndex(xNode, zNode, zCount));

    public static void GetSpwanAreas(List<int> list, GameMain gameMain, enumTeam team) =>
        Collect(list, gameMain, gameMain.GameLevel_.Dragable, team);

    public static void GetBasicSpwanAreas(List<int> list, GameMain gameMain, enumTeam team) =>
        Collect(list, gameMain, gameMain.GameLevel_.BasicDragable, team);

    public static void GetSpwanAreasForSpell(List<int> list, GameMain gameMain)
    {
        int count = gameMain.NodeContainor_.width * gameMain.NodeContainor_.depth;
        for (int i = 0; i < count; i++)
            list.Add(i);
    }

    private static void Collect(List<int> list, GameMain gameMain, int[][]? table, enumTeam team)
    {
        if (table == null || table.Length == 0)
            return;
        int depth = gameMain.NodeContainor_.depth;
        int rowLength = table[0].Length;
        for (int x = 0; x < table.Length; x++)
        {
            for (int z = 0; z < rowLength; z++)
            {
                if (GameLevel.GetBoolTeamBitDragable(table[x][z], team))
                    list.Add(x * depth + z);
            }
        }
    }

    /// <summary>
    /// Adds the cells whose neighbours within this range are all allowed. Does nothing if <paramref name="result"/> already has entries.
    /// Beyond the end of a column the index belongs to a cell of the adjacent column, so that cell is tested instead.
    /// </summary>
    public static void GetAvailableIndexs_Range(List<int> result, HashSet<int> allowed, List<int> cells, int range, int depth)
    {
        if (result.Count > 0)
            return;
        foreach (int cell in cells)
        {
            int x = cell / depth;
            int z = cell % depth;
            bool free = true;
            for (int dx = -range; dx <= range && free; dx++)
            {
                for (int dz = -range; dz <= range && free; dz++)
                    free = (dx == 0 && dz == 0) || allowed.Contains((z + dz) + (x + dx) * depth);
            }
            if (free)
                result.Add(cell);
        }
    }
}
