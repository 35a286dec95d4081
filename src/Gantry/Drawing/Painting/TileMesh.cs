using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Groups of tiles of a picture, each group drawn by itself. Neighbours become one rectangle.</summary>
internal sealed class TileMesh(IGraphicsDevice device, int columns, int rows) : IDisposable
{
    private const int CornersOfTile = 8;
    private const int IndexesOfTile = 6;

    /// <summary>One tile may belong to two groups.</summary>
    private readonly float[] corners = new float[columns * rows * 2 * CornersOfTile];

    /// <summary>By their leftmost column, what the rows so far have begun: rectangle, column after its last, row after its last.</summary>
    private readonly (int Rectangle, int Right, int Top)[] begun = new (int, int, int)[columns];

    /// <summary>By turns, so that the chip need not be waited for.</summary>
    private readonly int[] meshes = new int[2];
    private int turn;
    private int count;

    /// <summary>Which rectangles belong together.</summary>
    public readonly record struct Group(int First, int Count);

    public void Clear() => count = 0;

    public Group Add<T>(T[] tiles, Predicate<T> isWanted)
    {
        int first = count;
        Array.Clear(begun);
        for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++)
        {
            int from = column;
            while (column < columns && isWanted(tiles[row * columns + column]))
                column++;
            if (column == from)
                continue;
            float top = (row + 1) * 2f / rows - 1;
            ref (int Rectangle, int Right, int Top) below = ref begun[from];
            // large areas are drawn much faster than many strips
            if (below.Right == column && below.Top == row)
            {
                below.Top++;
                corners[below.Rectangle * CornersOfTile + 5] = corners[below.Rectangle * CornersOfTile + 7] = top;
                continue;
            }
            below = (count, column, row + 1);
            float left = from * 2f / columns - 1;
            float right = column * 2f / columns - 1;
            float bottom = row * 2f / rows - 1;
            ((ReadOnlySpan<float>)[left, bottom, right, bottom, right, top, left, top]).CopyTo(corners.AsSpan(count * CornersOfTile));
            count++;
        }
        return new Group(first, count - first);
    }

    /// <summary>After the last group and before the first is drawn.</summary>
    public void Write()
    {
        if (count == 0)
            return;
        turn ^= 1;
        if (meshes[turn] == 0)
            meshes[turn] = MakeMesh();
        device.WriteMesh(meshes[turn], MemoryMarshal.AsBytes(corners.AsSpan(0, count * CornersOfTile)));
    }

    public void Draw(Group group)
    {
        if (group.Count > 0)
            device.Draw(meshes[turn], group.First * IndexesOfTile, group.Count * IndexesOfTile);
    }

    public void Dispose()
    {
        foreach (int mesh in meshes)
            if (mesh != 0)
                device.FreeMesh(mesh);
    }

    private int MakeMesh()
    {
        ushort[] indexes = new ushort[columns * rows * 2 * IndexesOfTile];
        for (int i = 0; i < columns * rows * 2; i++)
        {
            ushort first = (ushort)(i * 4);
            (
                (ReadOnlySpan<ushort>)[first, (ushort)(first + 1), (ushort)(first + 2), first, (ushort)(first + 2), (ushort)(first + 3)]
            ).CopyTo(indexes.AsSpan(i * IndexesOfTile));
        }
        return device.MakeMesh(CornerLayout.Screen, default, indexes, corners.Length * sizeof(float));
    }
}
