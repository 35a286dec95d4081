namespace RuneClash.Ui;

/// <summary>
/// Moves its object from place to place past authored points. The curve is its own: each point draws it a little, but later ones
/// more than a true curve of that name would let them. Layouts were made by eye for it, so the sums stay.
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

    /// <param name="duration">0 = there at once, and nobody is told.</param>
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
            // This one counts twice.
            if (i == 1)
                place = Vec3.Lerp(place, Part(i, share), share);
        }
        return place;
    }

    /// <summary>On the straight line between two neighbours.</summary>
    private Vec3 Part(int index, float share) =>
        Vec3.Lerp(index == 0 ? from : points[index - 1], index == points.Count ? to : points[index], share);
}
