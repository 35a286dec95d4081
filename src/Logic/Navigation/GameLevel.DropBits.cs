/*
 * Works out, for each square, a set of bits that says which teams can drop cards there and which
 * events can open it. OnInit calls InitBasicDragArea after Load, because the drag areas it reads
 * come from the map markers. Normal areas give their team's bit at once; those tied to an event
 * leave an event bit on the square and an entry in dynamicDragAreaInfoDic. The static helpers
 * change no state: they return the new bits, and the caller has to store them.
 */
using System;
using System.Collections.Generic;

namespace K.Logic;

// The squares on which cards can be dropped at the start of a battle, and those that open later.
public partial class GameLevel
{
    /// <summary>
    /// Bits that say which teams can drop cards on a square, and which events open it. In <see cref="Dragable"/>,
    /// <see cref="BasicDragable"/> and <see cref="InitBasicDragable"/>, only the bits of the teams have an effect. <c>InitBasic</c>,
    /// <c>Basic</c> and <c>Normal</c> have none anywhere.
    /// </summary>
    public enum enumDragableType
    {
        None = 0,
        InitBasic = 2,
        Basic = 4,
        Normal = 8,
        ActiveWhenRuneclash = 16,
        BlueTeam = 32,
        RedTeam = 64,
        NeutralTeam = 128,
        ActiveEnemyDragAreaWhenMyGaurdianDestroyed = 256,
        ActiveMyDragAreaWhenEnemyGuardianDestroyed = 512,
        /// <summary>
        /// The two guardian bits together, 256 + 512. GetBoolBitDragable needs both of them for
        /// this value, while GetBitDragableByMask gives a result other than 0 for either one.
        /// </summary>
        ActiveGudardianDestroyed = 768,
        ActiveWhenExtraTime = 1024,
    }

    /// <summary>
    /// A square that opens for card drops after an event. <see cref="team"/> is the team in whose half of the level it is defined.
    /// </summary>
    public class DynamicDragableInfoKey : IEquatable<DynamicDragableInfoKey>
    {
        /// <summary>
        /// All four fields take part in the hash code, so they must not change while the key is in
        /// a dictionary.
        /// </summary>
        public enumTeam team;
        public enumDragableType dragType;
        public int nodeX;
        public int nodeY;

        public bool Equals(DynamicDragableInfoKey? other) =>
            other != null && team == other.team && dragType == other.dragType && nodeX == other.nodeX && nodeY == other.nodeY;

        public override bool Equals(object? obj) => Equals(obj as DynamicDragableInfoKey);

        public override int GetHashCode() => (int)team ^ nodeX ^ (int)dragType ^ nodeY;
    }

    public sealed class DynamicDragableInfoValue
    {
        public string stringArg1 = "";
        public int unitEntityID;
    }

    public class UniqueNameKey : IEquatable<UniqueNameKey>
    {
        public enumTeam team;
        public string uniqueName = "";

        public UniqueNameKey() { }

        public UniqueNameKey(enumTeam team, string uniqueName)
        {
            this.team = team;
            this.uniqueName = uniqueName;
        }

        public bool Equals(UniqueNameKey? other) => other != null && team == other.team && uniqueName == other.uniqueName;

        public override bool Equals(object? obj) => Equals(obj as UniqueNameKey);

        /// <summary>
        /// The name must not be null here. As the team is part of the key, both teams can use the
        /// same name.
        /// </summary>
        public override int GetHashCode() => (int)team ^ uniqueName.GetHashCode();
    }

    private readonly DynamicDragableInfoKey dynamicDragAreaKeyBuffer = new();

    private const int AllTeamBits = (int)(enumDragableType.BlueTeam | enumDragableType.RedTeam | enumDragableType.NeutralTeam);

    public static int GetTeamBit(enumTeam team) =>
        team switch
        {
            enumTeam.Blue => (int)enumDragableType.BlueTeam,
            enumTeam.Red => (int)enumDragableType.RedTeam,
            enumTeam.Neutral => (int)enumDragableType.NeutralTeam,
            enumTeam.All => AllTeamBits,
            _ => 0,
        };

    /// <summary>
    /// Needs all bits of the team. For All, these are 32 + 64 + 128 = 224, so 96 (blue and red)
    /// gives false. A team without bits gives true.
    /// </summary>
    public static bool GetBoolTeamBitDragable(int bits, enumTeam team) => (bits & GetTeamBit(team)) == GetTeamBit(team);

    public static int AddTeamBitDragable(int bits, enumTeam team) => bits | GetTeamBit(team);

    /// <summary>
    /// Removes the bits only if all of them are set. For All, 96 therefore stays 96, whereas
    /// RemoveBitDragable with 224 gives 0.
    /// </summary>
    public static int RemoveTeamBitDragable(int bits, enumTeam team) =>
        GetBoolTeamBitDragable(bits, team) ? bits & ~GetTeamBit(team) : bits;

    public static bool GetBoolBitDragable(int bits, enumDragableType type) => (bits & (int)type) == (int)type;

    public static int GetBitDragableByMask(int bits, int mask) => bits & mask;

    public static int AddBitDragable(int bits, int value) => bits | value;

    public static int RemoveBitDragable(int bits, int value) => bits & ~value;

    /// <summary>
    /// Fills and returns a shared key for look-ups in <see cref="dynamicDragAreaInfoDic"/>. The next call overwrites it. Not used at
    /// present.
    /// </summary>
    public DynamicDragableInfoKey MakeDynamicDragAreaInfoKey(enumTeam team, enumDragableType dragType, int x, int y)
    {
        // The buffer must not be added to the dictionary itself: the next call would change its
        // hash code, and the entry could no longer be found.
        dynamicDragAreaKeyBuffer.team = team;
        dynamicDragAreaKeyBuffer.dragType = dragType;
        dynamicDragAreaKeyBuffer.nodeX = x;
        dynamicDragAreaKeyBuffer.nodeY = y;
        return dynamicDragAreaKeyBuffer;
    }

    /// <summary>
    /// The fill overwrites whole columns, so it has to come before the areas add their bits. A
    /// walkable square in a normal blue area ends with 2 + 32 + 128 = 162.
    /// </summary>
    private void InitBasicDragArea(int[][] basicDragable)
    {
        NodeContainor grid = gameMain_.NodeContainor_;
        for (int x = 0; x < grid.width; x++)
            Array.Fill(basicDragable[x], (int)enumDragableType.InitBasic);
        SetBasicDragArea(basicDragable, blue_dragareaList, enumTeam.Blue);
        SetBasicDragArea(basicDragable, red_dragareaList, enumTeam.Red);
        for (int x = 0; x < grid.width; x++)
        {
            for (int y = 0; y < grid.depth; y++)
            {
                if (grid.IsWalkableNode(x, y))
                    basicDragable[x][y] = AddTeamBitDragable(basicDragable[x][y], enumTeam.Neutral);
            }
        }
    }

    private static int[][] MakeMap(NodeContainor grid)
    {
        int[][] map = new int[grid.width][];
        for (int x = 0; x < map.Length; x++)
            map[x] = new int[grid.depth];
        return map;
    }

    private void SetBasicDragArea(int[][] basicDragable, List<PathNodeDrag> dragareaList, enumTeam team)
    {
        NodeContainor grid = gameMain_.NodeContainor_;
        // The node size of the blue half counts for both sides. If it is missing or below 1, an
        // area covers one square.
        int size = Math.Max(blue_PathNodeLoadData?.nodeSize ?? 1, 1);
        for (int i = 0; i < dragareaList.Count; i++)
        {
            PathNodeDrag drag = dragareaList[i];
            // A plain cast would round towards zero and turn -8.5 into -8, the next square. Floor
            // gives -9, the lower edge of the right one. With a size of 2, the area then covers
            // the columns -9 and -8.
            int firstColumn = (int)MathF.Floor(drag.dragareaPoint.x);
            int firstRow = (int)MathF.Floor(drag.dragareaPoint.z);
            for (int row = firstRow; row < firstRow + size; row++)
            {
                for (int column = firstColumn; column < firstColumn + size; column++)
                {
                    grid.ConvertToNodeXY_ClampMapSize(
                        new Vector3(column + grid.NodeSizeHalf, 0f, row + grid.NodeSizeHalf),
                        out int x,
                        out int y
                    );
                    SetDragCell(basicDragable, drag, team, x, y);
                }
            }
        }
    }

    private void SetDragCell(int[][] basicDragable, PathNodeDrag drag, enumTeam team, int x, int y)
    {
        // Normal has no event and is handled below. Other types that are not listed give None as
        // well and leave the square as it is.
        enumDragableType opensOn = drag.dragType switch
        {
            enumPathNodeDragType.Runeclash => enumDragableType.ActiveWhenRuneclash,
            enumPathNodeDragType.OpenToEnemy_MyGuardianDestroyed => enumDragableType.ActiveEnemyDragAreaWhenMyGaurdianDestroyed,
            enumPathNodeDragType.OpenToMe_EnemyGuardianDestroyed => enumDragableType.ActiveMyDragAreaWhenEnemyGuardianDestroyed,
            enumPathNodeDragType.ExtraTime => enumDragableType.ActiveWhenExtraTime,
            _ => enumDragableType.None,
        };
        if (drag.dragType == enumPathNodeDragType.Normal)
        {
            basicDragable[x][y] = AddTeamBitDragable(basicDragable[x][y], team);
        }
        else if (opensOn != enumDragableType.None)
        {
            DynamicDragableInfoKey key = new()
            {
                team = team,
                dragType = opensOn,
                nodeX = x,
                nodeY = y,
            };
            // The first area with a key wins, and the stringArg1 of a repeated one is dropped. The
            // dictionary has to be empty when the map is built anew, as after Reset; otherwise
            // TryAdd fails and the fresh map lacks the event bit.
            if (dynamicDragAreaInfoDic.TryAdd(key, new DynamicDragableInfoValue { stringArg1 = drag.stringArg1 }))
                basicDragable[x][y] = AddBitDragable(basicDragable[x][y], (int)opensOn);
        }
    }
}
