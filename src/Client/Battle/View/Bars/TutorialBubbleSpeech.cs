/*
 * SetData fills the bubble, shows it and starts a countdown, and HookLate counts down each frame
 * and then returns the object to the pool.
 */
namespace RuneClash.Battle;

/// <summary>A speech bubble that follows a unit for three seconds.</summary>
public sealed class TutorialBubbleSpeech : Component
{
    private const float Seconds = 3;

    public SceneObject? _root;
    public UIFollowTarget? _target;
    public UILabel? _label;

    private float timeLeft;

    public void SetData(Transform? target, string key, float height)
    {
        if (key == "" || !target.IsAlive())
            return;
        timeLeft = Seconds;
        _root.Show(true);
        _label.Say(key);
        _target.OrNone()?.Initialize(target, height);
    }

    protected override void HookLate()
    {
        // A bubble whose time has run out stops here, so it isn't returned twice.
        if (timeLeft <= 0)
            return;
        timeLeft -= Clock.Delta;
        if (timeLeft <= 0)
            GameObjectPool.Return(Obj);
    }
}
