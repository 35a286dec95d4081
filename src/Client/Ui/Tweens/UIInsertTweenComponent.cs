namespace RuneClash.Ui;

/// <summary>
/// Animates a new entry of a list: the entries after it make room, and the new one slides in from below, or from the left in vertical
/// lists. Touches are blocked meanwhile.
/// </summary>
public class UIInsertTweenComponent : Component
{
    public ScrollMovement movement;
    public WrapList? wrapContent;

    /// <summary>Duration of the animation in seconds.</summary>
    public float duration = 0.5f;

    private readonly List<(Transform Row, Vec3 Place)> moving = [];
    private SceneObject? copy;
    private Transform? arriving;
    private bool isUpdate;

    /// <param name="startIndex">Index of the new entry among the rows.</param>
    public void onPlay(int startIndex)
    {
        List<Transform> rows = [.. wrapContent.OrNone()?.children ?? []];
        if (startIndex < 0 || startIndex >= rows.Count || duration <= 0)
            return;
        Finish();
        isUpdate = true;
        UICamera.eventsOff = true;
        int step = wrapContent!.itemSize;
        Vec3 along = movement == ScrollMovement.Horizontal ? new(-step, 0, 0) : new(0, step, 0);
        Vec3 aside = movement == ScrollMovement.Horizontal ? new(0, -step, 0) : new(-step, 0, 0);
        foreach (Transform row in rows.Skip(startIndex))
        {
            moving.Add((row, row.LocalPosition));
            Lead(row.Obj, row.LocalPosition + along, row.LocalPosition);
        }

        arriving = rows[startIndex];
        copy = Engine.Copy(arriving.Obj, arriving.Parent);
        arriving.Obj.SetActive(false);
        copy.SetActive(true);
        Lead(copy, arriving.LocalPosition + aside, arriving.LocalPosition).onFinished.Add(Finish, once: true);
    }

    protected override void HookDisabled() => Finish();

    protected override void HookDestroyed() => Finish();

    /// <summary>Ends the animation, or interrupts it, and puts everything in its final place.</summary>
    private void Finish()
    {
        if (!isUpdate)
            return;
        isUpdate = false;
        UICamera.eventsOff = false;
        foreach ((Transform row, Vec3 place) in moving)
        {
            if (!row.IsAlive())
                continue;
            if (row.Obj.Get<PositionTween>() is { } tween)
                tween.Enabled = false;
            row.LocalPosition = place;
        }
        moving.Clear();
        if (arriving.IsAlive())
            arriving.Obj.SetActive(true);
        Engine.Destroy(copy);
        if (wrapContent.IsAlive())
            wrapContent.WrapContent();
    }

    private PositionTween Lead(SceneObject obj, Vec3 from, Vec3 to)
    {
        PositionTween tween = PositionTween.Begin(obj, duration, to);
        tween.from = from;
        tween.to = to;
        tween.ease = TweenEase.Out;
        tween.ResetToBeginning();
        return tween;
    }
}
