namespace RuneClash.Lobby;

/// <summary>Tells the player that he was removed from his team. Used if he couldn't be told at once, for example during a battle.</summary>
public sealed class Notice_LostTeam : NoticeBase
{
    private LostTeam? team;

    public void SetData(LostTeam lost) => team = lost;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_LostTeam;

    public override void Begin()
    {
        if (team == null)
            SetComplete(true);
        else
            team.Tell(() => SetComplete(true));
    }
}
