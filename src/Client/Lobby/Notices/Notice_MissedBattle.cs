using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>
/// Tells how a battle ended while the player was disconnected or the game was closed. If it has a result, offers to open the list of
/// replays.
/// </summary>
public sealed class Notice_MissedBattle : NoticeBase
{
    private ReplayHeader? battle;

    /// <param name="missed">null = the battle was broken off and has no result.</param>
    public void SetData(ReplayHeader? missed) => battle = missed;

    public override enumNoticePriority GetPriority() => enumNoticePriority.Popup_MissedBattle;

    public override void Begin()
    {
        if (battle == null)
        {
            MainSystem.ShowPopupOk(StringTable.Get("MISSED_BATTLE_BROKEN"), () => SetComplete(true), StringTable.Get("TXT_NOTICE"));
            return;
        }
        long me = MainSystem.userId;
        string key = battle.GetWinPlayer() switch
        {
            null => "MISSED_BATTLE_DRAWN",
            { uid: long winner } when winner == me => "MISSED_BATTLE_WON",
            _ => "MISSED_BATTLE_LOST",
        };
        PlayerList.Player? other = Array.Find(battle.players ?? [], player => player.uid != me);
        MainSystem.GUIMgr.ShowPopupOkCancel(
            StringTable.GetFormat(key, other?.nick ?? ""),
            Watch,
            () => SetComplete(true),
            StringTable.Get("TXT_NOTICE"),
            StringTable.Get("BTN_WATCH"),
            StringTable.Get("BTN_OK")
        );
    }

    private void Watch()
    {
        SetComplete(true);
        SceneLobby.ShowReplayUI();
    }
}
