namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>How finely shapes are cut: one text gives the battle's full and light meshes and the fine one for portraits.</summary>
internal readonly record struct Detail(float Share)
{
    public static readonly Detail Full = new(1), Light = new(0.62f), Fine = new(1.7f);

    public bool IsLight => Share < 0.65f;

    public int Sides(int wanted, int least) => Share == 1 ? wanted : Math.Max(least, (int)MathF.Round(wanted * Share));

    /// <summary>For what must stay round, such as the base.</summary>
    public int RoundSides(int wanted) => Share < 1 ? 14 : Share > 1 ? 32 : wanted;
}
