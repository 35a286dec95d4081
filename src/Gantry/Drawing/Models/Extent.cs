namespace Gantry.Drawing;

/// <summary>An axis-aligned bounding box.</summary>
internal struct Extent(Vec3 min, Vec3 max)
{
    public Vec3 Min = min;
    public Vec3 Max = max;

    /// <summary>An empty box, to which points can be added.</summary>
    public static readonly Extent None = new(new Vec3(float.PositiveInfinity), new Vec3(float.NegativeInfinity));

    public readonly bool IsEmpty => Min.X > Max.X;

    public void Add(Vec3 point) => (Min, Max) = (Vec3.Min(Min, point), Vec3.Max(Max, point));

    /// <summary>Corner number 0 to 7.</summary>
    public readonly Vec3 Corner(int i) => new((i & 1) == 0 ? Min.X : Max.X, (i & 2) == 0 ? Min.Y : Max.Y, (i & 4) == 0 ? Min.Z : Max.Z);

    /// <summary>Transforms a point by a matrix that is given as three rows.</summary>
    public static Vec3 Place(Vec3 point, ReadOnlySpan<Vec4> rows)
    {
        Vec4 from = new(point, 1);
        return new Vec3(Vec4.Dot(rows[0], from), Vec4.Dot(rows[1], from), Vec4.Dot(rows[2], from));
    }

    /// <summary>The bounding box of each part of a model. It encloses the part at the levels of detail Full, Light and Fine.</summary>
    public static Extent[] OfParts(ModelMesh model)
    {
        if (model.Flat is { } flat)
            return [new Extent(new Vec3(flat.From.X, flat.Height, flat.From.Y), new Vec3(flat.To.X, flat.Height, flat.To.Y))];
        List<Extent> parts = [];
        foreach (MeshLevel? level in (ReadOnlySpan<MeshLevel?>)[model.Full, model.Light, model.Fine])
        foreach (SolidCorner corner in level?.Corners ?? [])
        {
            while (parts.Count <= corner.Part)
                parts.Add(None);
            Extent part = parts[corner.Part];
            part.Add(corner.Place);
            parts[corner.Part] = part;
        }
        return [.. parts];
    }
}
