using System.Collections;

namespace RuneClash.Ui;

/// <summary>Asks for a touch: plays curves on its target again and again, and tells of a click while it does.</summary>
public class TouchAction : Component, IOnClick
{
    public Transform? targetObject;

    /// <summary>Over one round: place and size of the target.</summary>
    public KeyCurve? posX;
    public KeyCurve? posY;
    public KeyCurve? scaleX;
    public KeyCurve? scaleY;

    /// <summary>Seconds of a round.</summary>
    public float produceTime = 1;

    private bool isPlaying;
    private float tickTime;
    private Vec3 originPos;
    private Vec3 originScale = Vec3.One;

    public event Action? OnTouch;

    public void Show(bool active) => targetObject.OrNone()?.Obj.SetActive(active);

    public void Play() => isPlaying = true;

    /// <summary>The target stands as it did at first.</summary>
    public void Stop()
    {
        isPlaying = false;
        tickTime = 0;
        if (targetObject.IsAlive())
            (targetObject.LocalPosition, targetObject.LocalScale) = (originPos, originScale);
    }

    public void OnClick()
    {
        if (isPlaying)
            OnTouch?.Invoke();
    }

    protected override IEnumerator? HookFirstRun()
    {
        if (targetObject.IsAlive())
            (originPos, originScale) = (targetObject.LocalPosition, targetObject.LocalScale);
        return null;
    }

    protected override void HookFrame()
    {
        if (!isPlaying || !targetObject.IsAlive())
            return;
        tickTime += Clock.Delta;
        if (tickTime >= produceTime)
            tickTime = 0;
        float share = tickTime / produceTime;
        Vec3 place = targetObject.LocalPosition;
        Vec3 size = targetObject.LocalScale;
        targetObject.LocalPosition = new(posX?.At(share) ?? place.X, posY?.At(share) ?? place.Y, place.Z);
        targetObject.LocalScale = new(scaleX?.At(share) ?? size.X, scaleY?.At(share) ?? size.Y, size.Z);
    }
}
