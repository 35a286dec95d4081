namespace RuneClash.ContentTool.Figurines.Shapes;

/// <summary>A ball, or an ellipsoid if its three radii differ.</summary>
internal static class Ball
{
    public static Solid Make(Vec3 radius, int sides, int rows = 0)
    {
        if (rows == 0)
            rows = sides <= 4 ? 2 : Math.Max(3, sides / 2 + 1);
        Solid solid = new();
        int[]? below = null;
        for (int i = 0; i <= rows; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.PI * i / rows);
            bool pole = i == 0 || i == rows;
            int[] ring = solid.Ring(pole ? 0 : sin * radius.X, pole ? 0 : sin * radius.Z, -cos * radius.Y, sides);
            if (below != null)
                solid.Band(below, ring);
            below = ring;
        }
        return solid;
    }

    /// <summary>
    /// Makes an eye, a cheek or another mark on the surface of a figure. The half of the ball that looks ahead is enough.
    /// </summary>
    public static Solid MakeMark(Vec3 radius, Detail detail)
    {
        (int sides, int rows) = detail switch
        {
            { IsLight: true } => (5, 2),
            { IsFine: true } when radius.X > 0.042f => (14, 8),
            { IsFine: true } => (7, 4),
            _ => (6, 4),
        };
        Solid solid = Make(radius, sides, rows);
        solid.TurnOutwards();
        solid.Faces.RemoveAll(f => solid.Points[f.A].Z + solid.Points[f.B].Z + solid.Points[f.C].Z < 0);
        return solid;
    }

    /// <summary>Small balls need few sides.</summary>
    public static int SidesFor(Vec3 radius) =>
        Math.Max(radius.X, Math.Max(radius.Y, radius.Z)) switch
        {
            < 0.07f => 5,
            < 0.16f => 7,
            < 0.32f => 9,
            _ => 11,
        };
}
