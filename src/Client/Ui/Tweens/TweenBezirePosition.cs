namespace RuneClash.Ui;

/// <summary>
/// Moves its object along a curve from `from` to `to`, which bends towards each of the `points`. Despite the name it is not exactly a
/// Bézier curve.
/// </summary>
public class TweenBezirePosition : Tweener
{
    public Vec3 from;
    public Vec3 to;
    public List<Vec3> points = [];
    public bool worldSpace;

    private UiRect? rect;

    public Vec3 value
    {
        get => worldSpace ? Transform.Position : Transform.LocalPosition;
        set
        {
            if (worldSpace)
                Transform.Position = value;
            else if (rect is { hasAnchors: true })
                rect.MoveBy(value - Transform.LocalPosition);
            else
                Transform.LocalPosition = value;
        }
    }

    public Vec3 position
    {
        get => value;
        set => this.value = value;
    }

    /// <param name="duration">In seconds. 0 = the object is there at once, and the handlers don't run.</param>
    public static TweenBezirePosition Begin(SceneObject obj, float duration, Vec3 position, bool worldSpace = false)
    {
        TweenBezirePosition tween = Begin<TweenBezirePosition>(obj, duration);
        tween.worldSpace = worldSpace;
        (tween.from, tween.to) = (tween.value, position);
        if (duration > 0)
            return tween;
        tween.Sample(1, true);
        tween.Enabled = false;
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value;

    public override void SetEndToCurrentValue() => to = value;

    public void SetCurrentValueToStart() => value = from;

    public void SetCurrentValueToEnd() => value = to;

    protected override void HookCreated() => rect = Obj.Get<UiRect>();

    protected override void OnUpdate(float easedFactor, bool isFinished) => value = At(easedFactor);

    private Vec3 At(float share)
    {
        Vec3 place = Part(0, share);
        for (int i = 1; i <= points.Count; i++)
        {
            place = Vec3.Lerp(place, Part(i, share), share);
            // Doing this step twice pulls the curve closer to the line that follows the first point.
            if (i == 1)
                place = Vec3.Lerp(place, Part(i, share), share);
        }
        return place;
    }

    /// <summary>A point on the straight line between two neighbouring points.</summary>
    private Vec3 Part(int index, float share) =>
        Vec3.Lerp(index == 0 ? from : points[index - 1], index == points.Count ? to : points[index], share);
}
