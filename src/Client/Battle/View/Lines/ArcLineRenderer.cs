namespace RuneClash.Battle;

/// <summary>Draws an arc between two points on the ground. It grows from its start or shrinks towards its end.</summary>
public sealed class ArcLineRenderer : Component
{
    private const int Resolution = 100;

    public KeyCurve? heightCurve;
    public LineStrip? lr;

    private readonly Vec3[] arcArray = new Vec3[Resolution + 1];

    public void SetData(Vec3 start, Vec3 end, float maxHeight, float showTime)
    {
        float ground = GameConfig.Instance.GroundY;
        for (int i = 0; i <= Resolution; i++)
        {
            float share = (float)i / Resolution;
            arcArray[i] = Vec3.Lerp(start, end, share) with { Y = ground + (heightCurve?.At(share) ?? 0) * maxHeight };
        }
    }

    /// <returns>The tip of the visible part, and the next point of the arc. At the end of the arc both are the same.</returns>
    public (Vec3 Tip, Vec3 Next) RenderArc(bool isForward, float ratio)
    {
        int reached = (int)(Math.Clamp(ratio, 0, 1) * Resolution);
        int first = isForward ? 0 : reached;
        int last = isForward ? reached : Resolution;
        if (lr.IsAlive())
        {
            lr.Count = last - first + 1;
            lr.SetPoints(arcArray.AsSpan(first, last - first + 1));
        }
        return (arcArray[last], arcArray[Math.Min(last + 1, Resolution)]);
    }
}
