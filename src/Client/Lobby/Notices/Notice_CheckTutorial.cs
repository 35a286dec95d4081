namespace RuneClash.Lobby;

/// <summary>
/// Starts a lesson of the tutorial that had to wait until the player has seen his rewards. The remaining notices come after it.
/// </summary>
public sealed class Notice_CheckTutorial : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Tutorial_MainUI_BeforeToast;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Tutorial_MainUI_BeforeToast;

    public override void Begin()
    {
        // in another window the lesson would point at things that are not there; the lobby adds this notice again when the player is back
        if (MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial() is GUIWindow_MainUI)
            Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_MainUI_BeforeToast);
        SetComplete(true);
    }
}
