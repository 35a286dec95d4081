/*
 * Opens a small menu at the place of the click for one chat line, which Begin stores and both
 * buttons then use. A report passes two checks and a confirmation before Report records it on the
 * client and sends it to the chat server. Lines are recognized by author and time stamp.
 */
using System.Globalization;
using K.ChatPackets;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_ChatPopupMenu : PopupShell
{
    public GUIWindow_ChatPopupMenu()
        : base("ui/Team/GUITeam_ChatPopupMenu") => m_IsUseBlur = false;
}

/// <summary>Menu for a chat line of another member. Opens his profile or reports the line.</summary>
public sealed class GUITeam_ChatPopupMenu : OwnTeamMenu
{
    public UILabel? Label_Name;

    private TEAMCHAT line = new();

    private static string ReportedKey =>
        string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.TEAM_CHAT_REPORT_USER_ID_LIST_KEY, MainSystem.userId);

    /// <summary>
    /// Depends on the author of the current line, so it is meaningful only after Begin has set it.
    /// </summary>
    private string LinesKey =>
        string.Format(CultureInfo.InvariantCulture, GameConfigForGantry.TEAM_CHAT_REPORT_USER_ID_KEY, MainSystem.userId, line.uId);

    public static void Open(TEAMCHAT line)
    {
        // Read at the click, before the window is requested, so that later pointer movement
        // doesn't shift the menu.
        Vec3 place = Touch.MouseToTrellisPosition();
        MainSystem.GUIMgr.ShowUI<GUIWindow_ChatPopupMenu>(window => window.GetUI<GUITeam_ChatPopupMenu>()?.Begin(line, place));
    }

    [TrellisEventHandler]
    public void OnClickProfile()
    {
        CloseWindow(false);
        SceneLobby.ShowUserInfoUI(line.uId, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
    }

    /// <summary>A line can be reported only once. After a report the player has to wait before the next one.</summary>
    [TrellisEventHandler]
    public void OnClickReportChat()
    {
        CloseWindow(true);
        // Time left until the next report. If the last was at 1000 and the duration is 60, then 20
        // is left at 1040. At 1060 the result is 0, which is still refused, and 1061 passes.
        long wait = TeamChatManager.LastReportTimestamp + TeamChatManager.M_REPORT_TIME_DURATION - KServerTime.GetTime();
        if (GameConfigForGantry.GetLongList(LinesKey).Contains(line.TimeStamp))
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_REPORT_ALREADY_REPORTED_ERROR"));
        else if (wait >= 0)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_REPORT_COOLTIME_ERROR", TimeUtil.GetOneTimeString(wait)));
        else
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.GetFormat("TEAM_POPUP_REPORT_DESC", Label_Name?.text ?? ""),
                Report,
                null,
                StringTable.Get("TEAM_POPUP_REPORT_TITLE")
            );
    }

    private void Begin(TEAMCHAT line, Vec3 place)
    {
        this.line = line;
        // Prefers the current nick, and falls back to the name in the line if the author is no
        // longer in the team.
        Label_Name.Write(MainSystem.userData.GetTeamMember(line.uId)?.nick ?? line.Name);
        PutAt(place);
    }

    private void Report()
    {
        MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_REPORT_COMPLETE"));
        // The waiting time starts at the confirmation, not when the menu opens. It and both lists
        // are updated without waiting for an answer from the server.
        TeamChatManager.LastReportTimestamp = KServerTime.GetTime();
        GameConfigForGantry.AddLongList(ReportedKey, line.uId);
        GameConfigForGantry.AddLongList(LinesKey, line.TimeStamp);
        NetworkClientForChat.Send(chat => chat.Send_TeamChatReport(line.uId, line.TimeStamp));
    }
}
