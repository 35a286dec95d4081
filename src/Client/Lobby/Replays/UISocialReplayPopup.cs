/*
 * Open shows the window and passes the header to SetReplayData, which fills a single replay row
 * and names the battle's owner.
 */
using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_UISocialReplayPopup() : PopupShell("ui/Team/GUITeam_ReplayInfo_Popup");

/// <summary>Shows a replay that a member has shared with the team.</summary>
public sealed class UISocialReplayPopup : GUIWindowBase
{
    public UILabel? shareInfoLbl;
    public ReplayListScrollItemRoot? replayListroot;

    public static void Open(ReplayHeader header) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_UISocialReplayPopup>(window => window.GetUI<UISocialReplayPopup>()?.SetReplayData(header));

    public void SetReplayData(ReplayHeader header)
    {
        // Id 0 puts the player of this game on the left, or the battle's first player if he took
        // no part.
        replayListroot.OrNone()?.OnInit()?.SetReplayData(header, false, 0, null);
        shareInfoLbl.Say("TXT_REPLAY_SHARE_NAME", header.GetPlayer(header.owner)?.nick ?? "");
    }
}
