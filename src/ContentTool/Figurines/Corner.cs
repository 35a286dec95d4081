namespace RuneClash.ContentTool.Figurines;

/// <summary>One corner of one triangle. Its place is relative to the joint of its part.</summary>
internal struct Corner
{
    public Vec3 Place;
    public Vec3 Normal;

    /// <summary>The mean normal of all faces that meet here. The outline grows in this direction.</summary>
    public Vec3 Outwards;

    public Vec3 Colour;

    /// <summary>How much light from the surroundings reaches the corner, from 0 to 1.</summary>
    public float Openness;
    public float Shine;
    public float Glow;
    public TeamPaint Team;
    public int Part;

    /// <summary>Painted on the surface, as eyes and cheeks are: without shadow, outline and ambient occlusion.</summary>
    public bool Mark;
}
