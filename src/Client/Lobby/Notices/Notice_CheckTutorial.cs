namespace RuneClash.Lobby;

/// <summary>A lesson that waited until the player has seen what he got. The rest of the news comes after it.</summary>
public sealed class Notice_CheckTutorial : NoticeBase
{
    public override enumNoticePriority GetPriority() => enumNoticePriority.Tutorial_MainUI_BeforeToast;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Tutorial_MainUI_BeforeToast;

    public override void Begin()
    {
        Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_MainUI_BeforeToast);
        SetComplete(true);
    }
}
