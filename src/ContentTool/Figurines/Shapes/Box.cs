namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>
/// A box with bevelled edges and its origin in the middle of the bottom. Twelve narrow faces along the edges and eight triangles at the
/// corners join its six sides. Very narrow bevels are left out, so that there are only the six sides.
/// </summary>
internal static class Box
{
    public static Solid Make(Vec3 size, Vec2 taper, float edge)
    {
        Solid solid = new();
        edge = Math.Min(edge, Math.Min(size.X, Math.Min(size.Y, size.Z)) * 0.3f);

        Vec3 Taper(Vec3 p)
        {
            float up = p.Y / size.Y;
            return new Vec3(p.X * (1 + (taper.X - 1) * up), p.Y, p.Z * (1 + (taper.Y - 1) * up));
        }

        // A corner of a side that looks along this axis, moved inwards along the two other axes. x, y and z are 0 at the lower end of the
        // box and 1 at the upper end.
        int Corner(int axis, int x, int y, int z) =>
            solid.Add(
                Taper(
                    new Vec3(
                        (size.X / 2 - (axis == 0 ? 0 : edge)) * (x * 2 - 1),
                        size.Y / 2 + (size.Y / 2 - (axis == 1 ? 0 : edge)) * (y * 2 - 1),
                        (size.Z / 2 - (axis == 2 ? 0 : edge)) * (z * 2 - 1)
                    )
                )
            );

        if (edge < 0.02f)
        {
            edge = 0;
            // The corner x, y, z has the index x + 2 * y + 4 * z.
            int[] c = new int[8];
            for (int i = 0; i < 8; i++)
                c[i] = Corner(0, i & 1, i >> 1 & 1, i >> 2);
            solid.Quad(c[0], c[1], c[3], c[2]);
            solid.Quad(c[5], c[4], c[6], c[7]);
            solid.Quad(c[4], c[0], c[2], c[6]);
            solid.Quad(c[1], c[5], c[7], c[3]);
            solid.Quad(c[2], c[3], c[7], c[6]);
            solid.Quad(c[4], c[5], c[1], c[0]);
            return solid;
        }

        // The points that `Corner` has added, by its arguments.
        int[,,,] v = new int[3, 2, 2, 2];
        for (int axis = 0; axis < 3; axis++)
        for (int i = 0; i < 8; i++)
            v[axis, i & 1, i >> 1 & 1, i >> 2] = Corner(axis, i & 1, i >> 1 & 1, i >> 2);

        Vec3 middle = new(0, size.Y / 2, 0);
        // Adds a face. Reverses the order of its corners if the face would look inwards.
        void Side(bool isEdge, params int[] c)
        {
            List<Vec3> p = solid.Points;
            Vec3 centre = Vec3.Zero;
            foreach (int i in c)
                centre += p[i];
            if (Vec3.Dot(Vec3.Cross(p[c[1]] - p[c[0]], p[c[2]] - p[c[0]]), centre / c.Length - middle) > 0)
                Array.Reverse(c);
            if (c.Length == 4)
                solid.Quad(c[0], c[1], c[2], c[3], isEdge);
            else
                solid.Triangle(c[0], c[1], c[2], isEdge);
        }

        for (int i = 0; i < 2; i++)
        {
            // the sides
            Side(false, v[0, i, 0, 0], v[0, i, 1, 0], v[0, i, 1, 1], v[0, i, 0, 1]);
            Side(false, v[1, 0, i, 0], v[1, 1, i, 0], v[1, 1, i, 1], v[1, 0, i, 1]);
            Side(false, v[2, 0, 0, i], v[2, 1, 0, i], v[2, 1, 1, i], v[2, 0, 1, i]);
            for (int j = 0; j < 2; j++)
            {
                // the narrow faces, each between two sides
                Side(true, v[0, i, j, 0], v[0, i, j, 1], v[1, i, j, 1], v[1, i, j, 0]);
                Side(true, v[0, i, 0, j], v[0, i, 1, j], v[2, i, 1, j], v[2, i, 0, j]);
                Side(true, v[1, 0, i, j], v[1, 1, i, j], v[2, 1, i, j], v[2, 0, i, j]);
                for (int k = 0; k < 2; k++)
                    // the triangles, each between three sides
                    Side(true, v[0, i, j, k], v[1, i, j, k], v[2, i, j, k]);
            }
        }
        return solid;
    }
}
