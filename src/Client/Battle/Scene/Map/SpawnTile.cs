namespace RuneClash.Battle;

/// <summary>
/// Shows a tile on each square where the dragged card can't be played. The other squares are "open". A tile shows one of sixteen parts of
/// its texture, so that the covered area gets a border.
/// </summary>
public sealed class SpawnTile : Component
{
    private const float PieceSize = 0.25f;

    /// <summary>
    /// Number of the texture part for each combination of open neighbours. The index is a sum: 8 if z + 1 is open, 4 if z - 1 is open, 2
    /// for x - 1, and 1 for x + 1.
    /// </summary>
    private static readonly int[] Pieces = [9, 10, 8, 2, 4, 5, 11, 6, 14, 15, 13, 7, 3, 0, 1, 12];

    private int gridW;
    private int gridH;
    private SceneObject?[,] tiles = new SceneObject?[0, 0];
    private MeshView?[,] meshes = new MeshView?[0, 0];
    private bool[,] walkables = new bool[0, 0];
    private int[,] objIdx = new int[0, 0];
    private bool isStale;

    public void Init(int width, int depth, PathNode[][]? nodes, SceneObject? template)
    {
        gridW = width;
        gridH = depth;
        tiles = new SceneObject?[width, depth];
        meshes = new MeshView?[width, depth];
        walkables = new bool[width, depth];
        objIdx = new int[width, depth];
        Transform.LocalScale = Vec3.One;
        if (nodes == null)
            return;
        for (int x = 0; x < width; x++)
        {
            Transform column = Engine.New($"column_{x}", Transform).Transform;
            for (int z = 0; z < depth; z++)
            {
                objIdx[x, z] = -1;
                if (template == null)
                    continue;
                SceneObject tile = Engine.Copy(template, column);
                tile.Transform.Position = nodes[x][z].position.ToVector3_Gantry();
                tile.SetActive(false);
                tiles[x, z] = tile;
                meshes[x, z] = tile.Below<MeshView>(true);
            }
        }
        FillDefaultColor(true);
    }

    public bool Valid(int x, int z) => x >= 0 && x < gridW && z >= 0 && z < gridH;

    public void SetAttribute(int x, int z, bool isDropCell)
    {
        if (!Valid(x, z) || walkables[x, z] == isDropCell)
            return;
        walkables[x, z] = isDropCell;
        isStale = true;
    }

    public void FillDefaultColor(bool applyTexture)
    {
        Array.Clear(walkables);
        isStale = true;
        if (applyTexture)
            foreach (SceneObject? tile in tiles)
                tile.Show(false);
    }

    public void Apply()
    {
        if (!isStale)
            return;
        isStale = false;
        for (int x = 0; x < gridW; x++)
        {
            for (int z = 0; z < gridH; z++)
            {
                if (tiles[x, z].OrNone() is not { } tile)
                    continue;
                tile.SetActive(!walkables[x, z]);
                if (walkables[x, z])
                    continue;
                int piece = GetTileIndex(IsOpen(x, z + 1), IsOpen(x, z - 1), IsOpen(x - 1, z), IsOpen(x + 1, z));
                if (piece == objIdx[x, z])
                    continue;
                objIdx[x, z] = piece;
                ShowPiece(meshes[x, z], piece);
            }
        }
    }

    public static int GetTileIndex(bool top, bool bottom, bool left, bool right) =>
        Pieces[(top ? 8 : 0) + (bottom ? 4 : 0) + (left ? 2 : 0) + (right ? 1 : 0)];

    /// <summary>Squares outside the board count as open, so that the covered area also gets a border there.</summary>
    private bool IsOpen(int x, int z) => !Valid(x, z) || walkables[x, z];

    private static void ShowPiece(MeshView? view, int piece)
    {
        if (view?.OwnMesh?.QuadSpots is not { } spots)
            return;
        float left = PieceSize * (piece % 4);
        float bottom = PieceSize * (piece / 4);
        spots[0] = new Vec2(left, bottom);
        spots[1] = new Vec2(left + PieceSize, bottom + PieceSize);
        spots[2] = new Vec2(left + PieceSize, bottom);
        spots[3] = new Vec2(left, bottom + PieceSize);
    }
}
