/*
 * Draws each shape by writing points into a LineStrip on a scene object. GetLineRenderer gives a
 * parent one strip, which the sector, rectangle and line share, so a new shape on the same parent
 * replaces the last. DrawCircle instead takes a strip that the caller has already fetched. Points
 * are relative to the strip's object, because WorldSpace is off.
 */
namespace RuneClash.Battle;

/// <summary>Draws outlines on the board for debugging. Nothing calls it at present.</summary>
public static class TestLineRenderer
{
    private const float Width = 0.1f;
    private const float AboveGround = 0.1f;
    private const float Step = 0.1f;
    private const float Degrees = MathF.PI / 180;

    public static LineStrip GetLineRenderer(SceneObject parent, Color color)
    {
        // An existing strip comes back unchanged, so the colour only counts on the first call for
        // a parent.
        if (parent.Get<LineStrip>() is { } existing)
            return existing;
        LineStrip line = parent.Add<LineStrip>();
        line.StartWidth = line.EndWidth = Width;
        line.StartColor = line.EndColor = color;
        line.WorldSpace = line.CastsShadow = line.ReceivesShadow = false;
        return line;
    }

    public static void DrawCircle(float range, LineStrip line, Vec3 pivot)
    {
        // Tau / 0.1 is cut to 62, which gives 63 points from 0 to 6.2 radians.
        line.Count = (int)(MathF.Tau / Step) + 1;
        for (int i = 0; i < line.Count; i++)
            line[i] = new Vec3(MathF.Sin(i * Step) * range, 2 * AboveGround, MathF.Cos(i * Step) * range) + pivot;
        line.Obj.SetActive(true);
    }

    /// <param name="angle">The whole angle of the sector in degrees.</param>
    public static void DrawSector(SceneObject parent, float angle, float range, Vec3 pivot, Color color, float angleOffset)
    {
        // Leaves before the strip is touched, so an earlier shape stays as it was.
        if (range <= 0)
            return;
        LineStrip line = GetLineRenderer(parent, color);
        int count = (int)(angle * Degrees / Step);
        // The two extra points are the centre at both ends, which draw the straight sides. 90
        // degrees gives 15 arc points and 17 in all.
        line.Count = count + 2;
        Vec3 middle = pivot + new Vec3(0, AboveGround, 0);
        line[0] = line[count + 1] = middle;
        for (int i = 1; i <= count; i++)
        {
            (float sin, float cos) = MathF.SinCos(angleOffset * Degrees + (count * 0.5f - i + 1) * Step);
            line[i] = middle + new Vec3(sin, 0, cos) * range;
        }
        parent.SetActive(true);
    }

    public static void DrawRect(SceneObject parent, float width, float height, Vec3 pivot, Color color)
    {
        LineStrip line = GetLineRenderer(parent, color);
        // The first corner is repeated to close the outline. The pivot is the middle of the side
        // at Z = 0.
        line.Count = 5;
        ReadOnlySpan<Vec2> corners =
        [
            new(-width / 2, height),
            new(width / 2, height),
            new(width / 2, 0),
            new(-width / 2, 0),
            new(-width / 2, height),
        ];
        for (int i = 0; i < 5; i++)
            line[i] = new Vec3(corners[i].X, AboveGround, corners[i].Y) + pivot;
        parent.SetActive(true);
    }

    public static void DrawLine(SceneObject parent, Vec3 start, Vec3 end, Color color)
    {
        LineStrip line = GetLineRenderer(parent, color);
        line.Count = 2;
        line[0] = start;
        line[1] = end;
    }

    /// <summary>
    /// Only the strip goes, the object stays. The next drawing adds a new strip with its own
    /// colour.
    /// </summary>
    public static void RemoveTestLineRenderer(SceneObject obj) => Engine.DestroyNow(obj.Get<LineStrip>());
}
