namespace RuneClash.Battle;

/// <summary>What a unit says, in a bubble that follows it.</summary>
public sealed class TutorialBubbleSpeech : Component
{
    public UIFollowTarget? _target;
    public UILabel? _label;

    public void SetData(Transform target, string key, float height)
    {
        _target.OrNone()?.Initialize(target, height);
        _label.Say(key);
    }
}
