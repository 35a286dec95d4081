using System.Runtime.InteropServices;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>Draws selected tiles of a picture. Neighbouring tiles are joined into rectangles.</summary>
internal sealed class TileMesh(IGraphicsDevice device, int columns, int rows) : IDisposable
{
    /// <summary>How many numbers a rectangle has in <see cref="corners"/>: x and y of its four corners.</summary>
    private const int CornersOfTile = 8;
    private const int IndexesOfTile = 6;

    /// <summary>
    /// Positions of the rectangles' corners. There is space for two rectangles per tile, because a tile can belong to two groups.
    /// </summary>
    private readonly float[] corners = new float[columns * rows * 2 * CornersOfTile];

    /// <summary>
    /// For each column the last rectangle that begins there: its index, the first column to the right of it and the first row above it.
    /// </summary>
    private readonly (int Rectangle, int Right, int Top)[] begun = new (int, int, int)[columns];

    /// <summary>Two meshes are used in turn, because the graphics chip may still read the last one.</summary>
    private readonly int[] meshes = new int[2];
    private int turn;
    private int count;

    /// <summary>The rectangles of one call of <c>Add</c>.</summary>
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
            // If the row below has a rectangle with the same columns, move the upper edge of that one up. One large area is drawn much
            // faster than many strips.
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
            ReadOnlySpan<float> rectangle = [left, bottom, right, bottom, right, top, left, top];
            rectangle.CopyTo(corners.AsSpan(count * CornersOfTile));
            count++;
        }
        return new Group(first, count - first);
    }

    /// <summary>
    /// Copies all groups to the graphics chip. Call it after the last <c>Add</c> and before the first <see cref="Draw"/>.
    /// </summary>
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
            ReadOnlySpan<ushort> triangles =
            [
                first,
                (ushort)(first + 1),
                (ushort)(first + 2),
                first,
                (ushort)(first + 2),
                (ushort)(first + 3),
            ];
            triangles.CopyTo(indexes.AsSpan(i * IndexesOfTile));
        }
        return device.MakeMesh(CornerLayout.Screen, default, indexes, corners.Length * sizeof(float));
    }
}
