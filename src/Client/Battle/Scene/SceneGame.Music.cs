/*
 * Chooses the battle's music and colours its decorations. PreLoadBGM loads two clips by tier, and
 * Music picks one of them by asking the rules which time events are active. OnTimeEvent calls
 * RuneclashColorContainor at double mana and ExtraColorContainor at extra time, and each of these
 * handles its own list of decorations, while reset and init go through both lists.
 */
namespace RuneClash.Battle;

// Music and decorations, which depend on the players' rank and on the colours of their Heralds.
public sealed partial class SceneGame
{
    private SoundClip? extra_bgm;

    /// <summary>The music of the current phase, also for a player who joins late.</summary>
    protected override SoundClip? Music =>
        GameMain_.Rule_ is { } rule && (rule.isTimeEvent(enumGameTimeEvent.ManaDoubleTime) || rule.isTimeEvent(enumGameTimeEvent.ExtraTime))
            ? extra_bgm
            : bgm;

    public void PreLoadBGM()
    {
        int tier = GameMain_.UserManager_.GetGameTier();
        // A lesson's tier replaces the user's only if it is above 0: for a user of tier 5, TIER 2
        // gives 2, but TIER 0 leaves 5.
        if (GameMain_ is { IsTutorial: true, TutorialConfig.TIER: > 0 and var lesson })
            tier = lesson;
        // Without a row for the tier, both clips keep their earlier values.
        if (DB.Instance.FindTierProperty(tier) is not { } row)
            return;
        bgm = AudioClipCache.GetAudioClip(row.BGM, AudioClipCache.Type.Bgm);
        extra_bgm = AudioClipCache.GetAudioClip(row.BGM_EXTRA, AudioClipCache.Type.Bgm);
    }

    public void ResetColorContainor()
    {
        foreach (ColorObjectsContainor? decoration in runeclashColorObjectsContainor.Concat(extraTimeColorObjectsContainor))
            decoration?.ResetColorContainor();
        GameLevelManager.Instance?.PlaneComponent.OrNone()?.ResetColorObjectsContainor();
    }

    public void InitColorContainor(enumCardColor color, enumCardColor otherColor)
    {
        foreach (ColorObjectsContainor? decoration in runeclashColorObjectsContainor.Concat(extraTimeColorObjectsContainor))
            decoration?.InitColorContainor(color);
        GameLevelManager.Instance?.PlaneComponent.OrNone()?.InitColorObjectsContainor(color, otherColor, isReverseMap);
    }

    public void RuneclashColorContainor()
    {
        // Decorations and board take the bottom hand's colour, so they are left alone without it.
        // The top hand is told in either case.
        if (bottomCardMgr.OrNone() is { } bottom)
        {
            foreach (ColorObjectsContainor? decoration in runeclashColorObjectsContainor)
                decoration?.CheckColorContainor(bottom.HrColor);
            bottom.RuneclashTimeEvent();
            GameLevelManager.Instance?.PlaneComponent.OrNone()?.RuneclashTimeEvent(bottom.HrColor);
        }
        topCardMgr.OrNone()?.RuneclashTimeEvent();
    }

    public void ExtraColorContainor()
    {
        // A missing hand counts as COLORLESS here, so decorations and board still get the event.
        enumCardColor color = bottomCardMgr.OrNone()?.HrColor ?? enumCardColor.COLORLESS;
        enumCardColor otherColor = topCardMgr.OrNone()?.HrColor ?? enumCardColor.COLORLESS;
        bottomCardMgr.OrNone()?.ExtraTimeEvent();
        topCardMgr.OrNone()?.ExtraTimeEvent();
        foreach (ColorObjectsContainor? decoration in extraTimeColorObjectsContainor)
            decoration?.CheckColorContainor(color);
        GameLevelManager.Instance?.PlaneComponent.OrNone()?.ExtraTimeEvent(color, otherColor, isReverseMap);
    }
}
