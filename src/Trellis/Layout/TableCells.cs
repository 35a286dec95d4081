using Gantry;

namespace Trellis;

/// <summary>Calculates the positions of items in a table whose rows and columns follow the size of their content.</summary>
public static class TableCells
{
    /// <param name="items">They take the cells in this order, row by row.</param>
    /// <param name="sizes">Bounds of each item, relative to its own origin.</param>
    /// <param name="columns">Below 1 = all in one row.</param>
    public static void Place(
        IReadOnlyList<Transform> items,
        ReadOnlySpan<Box> sizes,
        int columns,
        Table.Direction direction,
        UIWidget.Pivot pivot,
        UIWidget.Pivot alignInCell,
        Vec2 padding
    )
    {
        if (items.Count == 0)
            return;
        int perRow = columns > 0 ? columns : items.Count;
        // All boxes begin as the point (0, 0), so each column and row also contains the origins of its items.
        Box[] columnBoxes = new Box[perRow];
        Box[] rowBoxes = new Box[(items.Count + perRow - 1) / perRow];
        for (int i = 0; i < items.Count; i++)
        {
            columnBoxes[i % perRow] = columnBoxes[i % perRow].Around(sizes[i]);
            rowBoxes[i / perRow] = rowBoxes[i / perRow].Around(sizes[i]);
        }

        Vec2 align = UIWidget.OffsetOf(alignInCell);
        float width = 0;
        float height = rowBoxes[0].Size.Y + 2 * padding.Y;
        float x = 0;
        float y = 0;
        for (int i = 0; i < items.Count; i++)
        {
            Box cell = sizes[i];
            Box column = columnBoxes[i % perRow];
            Box row = rowBoxes[i / perRow];
            float spareX = column.Size.X - cell.Size.X;
            float spareY = row.Size.Y - cell.Size.Y;
            float left = x + padding.X + spareX * align.X - cell.Min.X;
            float up =
                direction == Table.Direction.Up
                    ? y + padding.Y + spareY * align.Y - cell.Min.Y
                    : -y - padding.Y - spareY * (1 - align.Y) - cell.Max.Y;
            items[i].LocalPosition = new(left, up, items[i].LocalPosition.Z);
            x += column.Size.X + 2 * padding.X;
            width = MathF.Max(width, x);
            if ((i + 1) % perRow == 0)
            {
                x = 0;
                y += row.Size.Y + 2 * padding.Y;
            }
            // A last row that is not full doesn't count here, unless it is the only row. See `Table.pivot`.
            height = MathF.Max(height, y);
        }

        Vec2 offset = UIWidget.OffsetOf(pivot);
        Vec3 shift = new(-width * offset.X, height * (1 - offset.Y), 0);
        if (shift != Vec3.Zero)
            foreach (Transform item in items)
                item.LocalPosition += shift;
    }
}
