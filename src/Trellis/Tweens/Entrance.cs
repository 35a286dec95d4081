using Gantry;

namespace Trellis;

/// <summary>
/// Animates its object when it is activated, and when <see cref="Leave"/> is called. An object can appear by growing, sliding and fading
/// in. At the end it has the scale, position and alpha from its layout.
/// </summary>
public class Entrance : Component
{
    private const float LeaveTime = 0.14f;
    private const float LeaveSize = 0.94f;

    /// <summary>Scale at the start, relative to that of the layout.</summary>
    public float scale = 1;

    /// <summary>Offset of the first position from the position in the layout, in layout units.</summary>
    public Vec2 slide;

    public bool fades = true;
    public float duration = 0.22f;

    /// <summary>Seconds before the animation begins, so that several objects can appear one after the other.</summary>
    public float delay;

    public TweenEase ease = TweenEase.BackOut;

    private Vec3 restScale;
    private Vec3 restPlace;
    private float restAlpha;
    private bool isLeaving;

    /// <summary>Shrinks the object a little, fades it out, and deactivates it.</summary>
    [TrellisEventHandler]
    public void Leave()
    {
        if (!IsLive || isLeaving)
            return;
        isLeaving = true;
        ScaleTween.Begin(Obj, LeaveTime, restScale * LeaveSize).ease = TweenEase.In;
        AlphaTween fade = AlphaTween.Begin(Obj, LeaveTime, 0);
        fade.ease = TweenEase.In;
        fade.onFinished.Add(Hide, once: true);
    }

    protected override void HookCreated()
    {
        (restScale, restPlace) = (Transform.LocalScale, Transform.LocalPosition);
        restAlpha = Obj.Get<UiRect>()?.alpha ?? 1;
    }

    protected override void HookEnabled()
    {
        if (scale != 1)
            Start(ScaleTween.Begin(Obj, duration, restScale), restScale * scale, restScale);
        if (slide != Vec2.Zero)
            Start(PositionTween.Begin(Obj, duration, restPlace), restPlace + new Vec3(slide, 0), restPlace);
        if (!fades || Obj.Get<UiRect>() == null)
            return;
        AlphaTween fade = AlphaTween.Begin(Obj, duration / 2, restAlpha);
        fade.from = 0;
        fade.to = restAlpha;
        fade.delay = delay;
        fade.ResetToBeginning();
    }

    /// <summary>Restores scale and alpha after <see cref="Leave"/>, also if it was interrupted.</summary>
    protected override void HookDisabled()
    {
        if (!isLeaving)
            return;
        isLeaving = false;
        Obj.Get<ScaleTween>()!.Enabled = false;
        AlphaTween fade = Obj.Get<AlphaTween>()!;
        fade.Enabled = false;
        fade.onFinished.Remove(Hide);
        fade.ResetToBeginning();
        Transform.LocalScale = restScale;
        if (Obj.Get<UiRect>() is { } rect)
            rect.alpha = restAlpha;
    }

    private void Hide() => Obj.SetActive(false);

    private void Start(ValueTween<Vec3> tween, Vec3 from, Vec3 to)
    {
        tween.from = from;
        tween.to = to;
        tween.ease = ease;
        tween.delay = delay;
        tween.ResetToBeginning();
    }
}
