using System.Collections;

namespace RuneClash.Ui;

/// <summary>
/// Invites the player to touch something: moves and scales its target again and again. <see cref="OnTouch"/> reports a click meanwhile.
/// </summary>
public class TouchAction : Component, IOnClick
{
    public Transform? targetObject;

    /// <summary>Position and scale of the target during one round. null = unchanged.</summary>
    public KeyCurve? posX;
    public KeyCurve? posY;
    public KeyCurve? scaleX;
    public KeyCurve? scaleY;

    /// <summary>Duration of a round in seconds.</summary>
    public float produceTime = 1;

    private bool isPlaying;
    private float tickTime;
    private Vec3 originPos;
    private Vec3 originScale = Vec3.One;

    public event Action? OnTouch;

    public void Show(bool active) => targetObject.OrNone()?.Obj.SetActive(active);

    public void Play() => isPlaying = true;

    /// <summary>Stops, and restores the original position and scale of the target.</summary>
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
