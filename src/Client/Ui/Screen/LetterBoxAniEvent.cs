namespace RuneClash.Ui;

/// <summary>Not used. Both methods do nothing. `src/README.md` explains why unused names stay.</summary>
public class LetterBoxAniEvent : Component
{
    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void ShowLetterBox(float duration) { }

    [LegacyAnimationEventFuntions("seconds"), TrellisEventHandler]
    public void HideLetterBox(float duration) { }
}
