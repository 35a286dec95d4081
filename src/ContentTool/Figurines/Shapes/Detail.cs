namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>How finely shapes are cut: one text gives the battle's full and light meshes and the fine one for portraits.</summary>
internal readonly record struct Detail(float Share)
{
    public static readonly Detail Full = new(1);
    public static readonly Detail Light = new(0.62f);
    public static readonly Detail Fine = new(1.8f);

    public bool IsLight => Share < 0.65f;

    public bool IsFine => Share > 1;

    /// <param name="radius">Before one's eyes only large forms show their corners; small ones come by the hundred.</param>
    public int Sides(int wanted, int least, float radius) =>
        Share == 1
            ? wanted
            : Math.Max(
                least,
                (int)
                    MathF.Round(
                        wanted
                            * (
                                !IsFine || radius > 0.25f ? Share
                                : radius > 0.075f ? 1.35f
                                : 1.15f
                            )
                    )
            );

    /// <summary>For what must stay round, such as the base.</summary>
    public int RoundSides(int wanted) =>
        Share < 1 ? 14
        : Share > 1 ? 48
        : wanted;
}
