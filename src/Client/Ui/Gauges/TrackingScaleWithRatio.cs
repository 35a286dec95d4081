namespace RuneClash.Ui;

/// <summary>Stretches an object along one axis to show a share from 0 to 1.</summary>
public class TrackingScaleWithRatio : Component
{
    public enum TrackingPosDirection
    {
        Horizontal,
        Vertical,
    }

    public TrackingPosDirection direction = TrackingPosDirection.Vertical;

    /// <summary>Whether the object is largest at 0.</summary>
    public bool fillRevert;

    public Vec3 minScale;
    public Vec3 maxScale = Vec3.One;
    public SceneObject? ratioScaleTarget;
    public float moveTime = 0.2f;

    private Vec3 prevScale;
    private Vec3 destScale;
    private float moveTick;
    private bool bInit;

    public void OnInit()
    {
        UpdateRatio(0, true);
        bInit = true;
    }

    /// <summary>
    /// Changes the size to show this share, at once or within <see cref="moveTime"/> seconds. Without <paramref name="immadiatly"/>, calls
    /// have no effect before <see cref="OnInit"/> and while the size is changing.
    /// </summary>
    public void UpdateRatio(float ratio, bool immadiatly)
    {
        if (!immadiatly && moveTick < moveTime)
            return;
        if (ratioScaleTarget.IsAlive())
        {
            moveTick = 0;
            Transform scaled = ratioScaleTarget.Transform;
            prevScale = destScale = scaled.LocalScale;
            Vec3 size = fillRevert
                ? Vec3.Lerp(maxScale, minScale, float.Clamp(ratio, 0, 1))
                : Vec3.Lerp(minScale, maxScale, float.Clamp(ratio, 0, 1));
            if (direction == TrackingPosDirection.Horizontal)
                destScale.X = size.X;
            else
                destScale.Y = size.Y;
            if (immadiatly)
                scaled.LocalScale = destScale;
        }
        if (immadiatly)
            moveTick = moveTime;
    }

    protected override void HookLate()
    {
        if (!bInit || moveTick >= moveTime || !ratioScaleTarget.IsAlive())
            return;
        moveTick += Clock.Delta;
        ratioScaleTarget.Transform.LocalScale = Vec3.Lerp(prevScale, destScale, MathF.Min(moveTick / moveTime, 1));
    }
}
