namespace RuneClash.Battle;

/// <summary>An arc that grows from the hand to the place where a card is about to be played, then shrinks towards that place.</summary>
public sealed class ReplayCardUseLine : Component
{
    public ArcLineRenderer? lineRender;
    public Transform? startRoot;
    public Transform? endRoot;
    public float maxHeight = 4;

    /// <summary>Seconds since the arc began to grow.</summary>
    private float tick;

    /// <summary>Seconds in which the arc grows. It shrinks in the same time.</summary>
    private float time;
    private KeyCurve? animationCurve;
    private Vec3 from;
    private Vec3 to;

    /// <summary>
    /// Returns the present start of the arc. The board below the card is another one when the camera or the size of the window changes,
    /// which is also possible while a replay is paused.
    /// </summary>
    public Func<Vec3>? FindStart { get; set; }

    public void Setup(float totalTime, KeyCurve? curve, Vec3 startPos, Vec3 endPos)
    {
        tick = 0;
        time = totalTime;
        animationCurve = curve;
        (from, to) = (startPos, endPos);
        MoveTo(startRoot, startPos);
        lineRender.OrNone()?.SetData(startPos, endPos, maxHeight, totalTime);
        MoveTo(endRoot, lineRender.OrNone()?.RenderArc(true, 0).Tip ?? startPos);
    }

    protected override void HookFrame()
    {
        if (tick >= 2 * time || !lineRender.IsAlive())
            return;
        if (FindStart?.Invoke() is { } now && now != from)
        {
            from = now;
            lineRender.SetData(from, to, maxHeight, time);
        }
        bool isGrowing = tick < time;
        tick += Clock.Delta;
        float ratio = float.Clamp((isGrowing ? tick : tick - time) / time, 0, 1);
        if (animationCurve is { Keys.Count: > 0 } curve)
            ratio = curve.At(ratio * curve.Length);
        (Vec3 tip, Vec3 next) = lineRender.RenderArc(isGrowing, ratio);
        Transform? end = isGrowing ? endRoot : startRoot;
        MoveTo(end, tip);
        if (isGrowing && next != tip && end.IsAlive())
            end.Forward = next - tip;
    }

    private static void MoveTo(Transform? end, Vec3 place)
    {
        if (end.IsAlive())
            end.Position = place;
    }
}
