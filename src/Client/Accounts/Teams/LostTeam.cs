using K.Utils;

namespace RuneClash.Accounts;

/// <summary>Message that the player was removed from his team.</summary>
public sealed record LostTeam(long Player, string Name, long Time)
{
    /// <param name="read">Runs when the player has closed the message.</param>
    public void Tell(Action? read)
    {
        long pause = Time + (MainSystem.configByServer?.team_rejoin_cooldown_time ?? 0) - KServerTime.GetTime();
        MainSystem.ShowPopupOk(
            pause > 0
                ? StringTable.GetFormat("TEAM_POPUP_EXPULSION_INFO_DESC", Name, TimeUtil.GetOneTimeString(pause))
                : StringTable.GetFormat("TEAM_POPUP_EXPULSION_FREE_DESC", Name),
            read,
            StringTable.Get("TEAM_BTN_EXPULSION")
        );
    }
}
