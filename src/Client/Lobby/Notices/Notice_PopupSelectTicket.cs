namespace RuneClash.Lobby;

/// <summary>Opens the tickets in the mailbox that let the player choose a reward, one after the other.</summary>
public sealed class Notice_PopupSelectTicket : NoticeBase
{
    private long opened;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_SelectTicket;

    public override enumNoticeType GetNoticeType() => enumNoticeType.Popup_SelectTicket;

    public override void Begin()
    {
        // end if the same ticket comes again, because a ticket that can't be used would be offered forever
        if (MainSystem.userData.GetFirstSelectTicket() is not { } ticket || ticket.sn == opened)
        {
            SetComplete(true);
            return;
        }
        opened = ticket.sn;
        SceneLobby.CheckSelectTicket(Begin);
    }
}
