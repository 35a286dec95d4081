namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>A triangle of a shape.</summary>
/// <param name="Edge">
/// Marks the narrow faces along edges. They get a paler colour, unless the shape has the colours of the figure's side.
/// </param>
internal readonly record struct Face(int A, int B, int C, bool Edge);

/// <summary>
/// The points and faces of one shape, without colours and normals. After <see cref="TurnOutwards"/>, the corners of a face run
/// counter-clockwise, seen from outside.
/// </summary>
internal sealed class Solid
{
    public readonly List<Vec3> Points = [];
    public readonly List<Face> Faces = [];

    public int Add(Vec3 point)
    {
        Points.Add(point);
        return Points.Count - 1;
    }

    public void Triangle(int a, int b, int c, bool edge = false)
    {
        if (a != b && b != c && a != c)
            Faces.Add(new Face(a, b, c, edge));
    }

    public void Quad(int a, int b, int c, int d, bool edge = false)
    {
        Triangle(a, b, c, edge);
        Triangle(a, c, d, edge);
    }

    /// <summary>Joins two rings of equal length with a band of quads.</summary>
    public void Band(int[] lower, int[] upper, bool edge = false)
    {
        for (int i = 0; i < lower.Length; i++)
        {
            int next = (i + 1) % lower.Length;
            Quad(lower[i], lower[next], upper[next], upper[i], edge);
        }
    }

    /// <summary>A ring of points round the y axis. If the radius is 0, it is one point, repeated.</summary>
    public int[] Ring(float radiusX, float radiusZ, float y, int sides)
    {
        int[] ring = new int[sides];
        if (radiusX < 0.001f)
        {
            System.Array.Fill(ring, Add(new Vec3(0, y, 0)));
            return ring;
        }
        for (int i = 0; i < sides; i++)
        {
            (float sin, float cos) = System.MathF.SinCos(System.MathF.Tau * (i + 0.5f) / sides);
            ring[i] = Add(new Vec3(radiusX * sin, y, radiusZ * cos));
        }
        return ring;
    }

    /// <summary>
    /// Turns the faces outwards if the shape was built with faces that look inwards. The coordinates are left-handed, so the volume is
    /// positive then.
    /// </summary>
    public void TurnOutwards()
    {
        Vec3 middle = Vec3.Zero;
        foreach (Vec3 p in Points)
            middle += p;
        middle /= System.Math.Max(1, Points.Count);
        double volume = 0;
        foreach (Face f in Faces)
            volume += Vec3.Dot(Points[f.A] - middle, Vec3.Cross(Points[f.B] - middle, Points[f.C] - middle));
        if (volume <= 0)
            return;
        for (int i = 0; i < Faces.Count; i++)
            Faces[i] = new Face(Faces[i].A, Faces[i].C, Faces[i].B, Faces[i].Edge);
    }
}
