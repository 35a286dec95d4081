namespace RuneClash.Ui;

/// <summary>Clips of older layouts call these methods, which do nothing any more.</summary>
public class LetterBoxAniEvent : Component
{
    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void ShowLetterBox(float duration) { }

    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void HideLetterBox(float duration) { }
}
