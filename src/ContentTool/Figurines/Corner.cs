namespace RuneClash.ContentTool.Figurines;

/// <summary>One corner of one triangle, placed from its part's joint.</summary>
internal struct Corner
{
    public Vec3 Place;
    public Vec3 Normal;

    /// <summary>The mean normal of all faces that meet here, along which the outline grows.</summary>
    public Vec3 Outwards;

    public Vec3 Colour;
    public float Openness;
    public float Shine;
    public float Glow;
    public TeamPaint Team;
    public int Part;

    /// <summary>Drawn on, like a face: no shadow, no outline, no darkness.</summary>
    public bool Mark;
}
