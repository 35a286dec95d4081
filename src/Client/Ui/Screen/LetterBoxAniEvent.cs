namespace RuneClash.Ui;

/// <summary>Clips can call these methods as events. Both do nothing.</summary>
public class LetterBoxAniEvent : Component
{
    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void ShowLetterBox(float duration) { }

    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void HideLetterBox(float duration) { }
}
