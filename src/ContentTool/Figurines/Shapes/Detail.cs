namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>How many faces shapes get. A recipe can give the full and the light mesh for battles, and the fine one for close-ups.</summary>
/// <param name="Share">Factor on the number of sides.</param>
internal readonly record struct Detail(float Share)
{
    public static readonly Detail Full = new(1);
    public static readonly Detail Light = new(0.62f);
    public static readonly Detail Fine = new(1.8f);

    public bool IsLight => Share < 0.65f;

    public bool IsFine => Share > 1;

    /// <param name="radius">
    /// The size of the shape. In the fine mesh, only large shapes get many more sides, because a figure can have hundreds of small shapes.
    /// </param>
    public int Sides(int wanted, int least, float radius)
    {
        if (Share == 1)
            return wanted;
        float factor = Share;
        if (IsFine && radius <= 0.25f)
            factor = radius > 0.075f ? 1.35f : 1.15f;
        return Math.Max(least, (int)MathF.Round(wanted * factor));
    }

    /// <summary>For shapes that must always look round, such as the base.</summary>
    public int RoundSides(int wanted) =>
        Share switch
        {
            < 1 => 14,
            > 1 => 48,
            _ => wanted,
        };
}
