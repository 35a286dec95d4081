namespace RuneClash.Ui;

/// <summary>Moves a mark to the end of a bar's filled part.</summary>
public class TrackingPosWithRatio : Component
{
    public enum TrackingPosDirection
    {
        Horizontal,
        Vertical,
    }

    public TrackingPosDirection direction = TrackingPosDirection.Vertical;

    /// <summary>Whether a horizontal bar fills from the right, or a vertical one from the top.</summary>
    public bool fillRevert;

    public SceneObject? ratioMoveTarget;
    public float moveTime = 0.2f;

    private Vec4 edges;
    private Vec3 prevPos;
    private Vec3 destPos;
    private float moveTick;
    private bool bInit;

    /// <param name="backgroundUISprite">The whole bar, which limits the positions of the mark. null = the mark stays at position 0.</param>
    public void OnInit(UISprite? backgroundUISprite)
    {
        edges = backgroundUISprite.OrNone()?.drawingDimensions ?? default;
        UpdateRatio(0, true);
        bInit = true;
    }

    /// <summary>
    /// Moves the mark to this share of the bar, at once or within <see cref="moveTime"/> seconds. While the mark is moving, calls without
    /// <paramref name="immadiatly"/> are ignored.
    /// </summary>
    public void UpdateRatio(float ratio, bool immadiatly)
    {
        if (!immadiatly && moveTick < moveTime)
            return;
        if (ratioMoveTarget.IsAlive())
        {
            moveTick = 0;
            Transform mark = ratioMoveTarget.Transform;
            prevPos = destPos = mark.LocalPosition;
            if (direction == TrackingPosDirection.Horizontal)
                destPos.X = Along(edges.X, edges.Z, ratio);
            else
                destPos.Y = Along(edges.Y, edges.W, ratio);
            if (immadiatly)
                mark.LocalPosition = destPos;
        }
        if (immadiatly)
            moveTick = moveTime;
    }

    protected override void HookLate()
    {
        if (!bInit || moveTick >= moveTime || !ratioMoveTarget.IsAlive())
            return;
        moveTick += Clock.Delta;
        ratioMoveTarget.Transform.LocalPosition = Vec3.Lerp(prevPos, destPos, MathF.Min(moveTick / moveTime, 1));
    }

    private float Along(float start, float end, float ratio)
    {
        if (fillRevert)
            (start, end) = (end, start);
        return float.Lerp(start, end, float.Clamp(ratio, 0, 1));
    }
}
