namespace RuneClash.Ui;

/// <summary>Clips of older layouts call for the bars here; they come by themselves now.</summary>
public class LetterBoxAniEvent : Component
{
    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void ShowLetterBox(float duration) { }

    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void HideLetterBox(float duration) { }
}
