namespace RuneClash.Lobby;

/// <summary>Tickets that wait in the mailbox, one after the other.</summary>
public sealed class Notice_PopupSelectTicket : NoticeBase
{
    private long opened;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_SelectTicket;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_SelectTicket;

    public override void Begin()
    {
        // one that could not be used would be offered without end
        if (MainSystem.userData.GetFirstSelectTicket() is not { } ticket || ticket.sn == opened)
        {
            SetComplete(true);
            return;
        }
        opened = ticket.sn;
        SceneLobby.CheckSelectTicket(Begin);
    }
}
