namespace RuneClash.Lobby;

/// <summary>A lesson that waited until the player has seen what he got. The rest of the news comes after it.</summary>
public sealed class Notice_CheckTutorial : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Tutorial_MainUI_BeforeToast;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Tutorial_MainUI_BeforeToast;

    public override void Begin()
    {
        // elsewhere it would point at what isn't there; the lobby posts it anew when he is back
        if (MainSystem.GUIMgr.GetLastWindowWithoutPopupTutorial() is GUIWindow_MainUI)
            Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_MainUI_BeforeToast);
        SetComplete(true);
    }
}
