using Gantry;

namespace Trellis;

/// <summary>Lets its object arrive whenever it is activated, and leave when told: popups grow, sheets slide, both out of nothing. It ends as it was authored.</summary>
public class Entrance : Component
{
    private const float LeaveTime = 0.14f;
    private const float LeaveSize = 0.94f;

    /// <summary>Size at first.</summary>
    public float scale = 1;

    /// <summary>Units away from its place at first.</summary>
    public Vec2 slide;

    public bool fades = true;
    public float duration = 0.22f;

    /// <summary>Seconds until it sets out, so that several come one after the other.</summary>
    public float delay;

    public TweenEase ease = TweenEase.BackOut;

    private Vec3 restScale;
    private Vec3 restPlace;
    private float restAlpha;
    private bool isLeaving;

    /// <summary>Shrinks a little, fades, and is deactivated.</summary>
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
        (fade.from, fade.to, fade.delay) = (0, restAlpha, delay);
        fade.ResetToBeginning();
    }

    /// <summary>Gone or called back, it is again what it was.</summary>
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
        (tween.from, tween.to, tween.ease, tween.delay) = (from, to, ease, delay);
        tween.ResetToBeginning();
    }
}
