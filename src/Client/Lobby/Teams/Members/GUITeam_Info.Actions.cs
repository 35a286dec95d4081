using K.ChatPackets;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

// Joining and leaving the team, and what the player's grade allows him to do.
public sealed partial class GUITeam_Info
{
    private const string JoinNotice = "TEAM_MSG_CHAT_NOTICE_JOIN";

    /// <summary>Codes in the log for a player who could not join.</summary>
    private const int LogRankTooLow = 2;
    private const int LogTeamFull = 4;

    private static Config? Config => MainSystem.configByServer;

    /// <summary>
    /// Joins the shown team or asks to join it, if that is possible. First requests its current data, because the shown data may be hours
    /// old.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_Join() =>
        GUITeam.WhenAlone(() => Server.Ask<TeamInfoResponse>(new TeamInfoRequest(Shown.tag), JoinIfPossible, Server.Stay));

    private void JoinIfPossible(TeamInfoResponse reply)
    {
        if (reply.team is not { } team || CurrentData is not { } page)
        {
            MainSystem.ShowCenterToast(StringTable.Get("TXT_EXCEPTION_TEAM_INFO"));
            return;
        }
        (page.Data, page.m_JoinReq) = (team, reply.joinreq);
        RefreshUI();
        if (User.TopRank < team.rankLimit)
            Refuse("TEAM_MSG_JOIN_FAIL_RANK", team, LogRankTooLow);
        else if (team.members.Count >= TeamHelper.MAX_TEAM_MEMBER_COUNT)
            Refuse("TEAM_MSG_JOIN_FAIL_MEMBER", team, LogTeamFull);
        else if (team.isPublic || page.Token != "")
            Join(team, page.Token);
        else
            AskToJoin(team);
    }

    private static void Join(Team team, string token)
    {
        MainSystem.LogManager.selectTeamData = team;
        Server.Ask<TeamJoinResponse>(
            new TeamJoinRequest(team.id, token),
            reply =>
            {
                if (reply._error != 0)
                {
                    TellCoolDown(reply.deportType, reply.deportTimestamp);
                    return;
                }
                MainSystem.LogManager.SendLog_JoinTeam(1, reply.JoinTeamResult, team.id, team.seasonTeamPoint);
                TalkSystem.Instance.TeamJoin(MainSystem.userId, team.id, TeamChatManager.NoticeOf(JoinNotice, User.nick));
                CloseAll();
                GUITeam.Open();
            },
            Server.Stay
        );
    }

    /// <summary>Leaves the team. A master has to hand it over first. If he is the only member, he can dissolve it.</summary>
    [TrellisEventHandler]
    public void OnClick_ExitOrWithdraw() =>
        Server.Ask<TeamInfoResponse>(
            new TeamInfoRequest(Shown.tag),
            _ =>
            {
                if (User.PlayerTeam is not { } team)
                    return;
                RefreshUIByUserData();
                if (TeamHelper.GetMyGrade() != enumTeamGrade.Master)
                    Question(
                        "TEAM_POPUP_LEAVE_TITLE",
                        StringTable.GetFormat(
                            "TEAM_POPUP_LEAVE_DESC",
                            team.name,
                            TimeUtil.GetOneTimeString(Config?.team_join_cooldown_time ?? 0)
                        ),
                        () => Leave(team)
                    );
                else if (team.members.Count > 1)
                    MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_BREAK_FAIL"));
                else
                    Question("TEAM_POPUP_BREAK_TITLE", StringTable.GetFormat("TEAM_POPUP_BREAK_DESC", team.name), BreakUp);
            },
            Server.Stay
        );

    /// <summary>Removes a member from the team, and his requests from the chat.</summary>
    public void OnDiscardMember(TeamMember member) =>
        Question(
            "TEAM_POPUP_EXPULSION_TITLE",
            StringTable.GetFormat("TEAM_POPUP_EXPULSION_DESC", member.nick),
            () => Server.Ask<TeamKickResponse>(new TeamKickRequest(Shown.tag, member.uid), reply => OnDiscarded(member, reply), Server.Stay)
        );

    private void OnDiscarded(TeamMember member, TeamKickResponse reply)
    {
        if (TellError(reply._error))
        {
            User.News.TellTeamMembers();
            return;
        }
        TalkSystem.Instance.TeamQuit(member.uid, Shown.id);
        TeamChatManager chat = TeamChatManager.Instance;
        chat.SendNotice("TXT_TEAM_KICED", User.nick, member.nick);
        if (chat.GetMemberFriendlyMatchRequest(member.uid))
            chat.SendFriendlyMatch_TeamCancel(member.uid);
        if (chat.GetMemberCardExchangeRequest(member.uid))
            chat.SendCardExchangeCancel(member.uid);
        MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_EXPULSION_SUCCESS", member.nick));
        MainSystem.LogManager.SendLog_KickTeam(member.uid);
        RefreshUIByUserData();
    }

    /// <summary>Changes a member's grade. A team has only one master, so a master who gives this grade to a member loses it.</summary>
    public void OnChangeMemberGrade(TeamMember member, enumTeamGrade grade)
    {
        MainSystem.LogManager.SetPrevMemeberGrade(member.uid);
        MainSystem.LogManager.selectMemeberUsn = member.uid;
        Server.Ask<TeamPromoteResponse>(
            new TeamPromoteRequest(Shown.tag, member.uid, TeamHelper.ConvertTeamGrade(grade)),
            reply =>
            {
                if (TellError(reply._error))
                {
                    User.News.TellTeamMembers();
                    return;
                }
                TeamChatManager.Instance.SendNotice("TEAM_MSG_CHAT_NOTICE_CHANGE_GRADE", member.nick, TeamHelper.GetGradeStringKey(grade));
                MainSystem.LogManager.SendLog_ChangeMemberGrade();
                RefreshUIByUserData();
            },
            Server.Stay
        );
    }

    [TrellisEventHandler]
    public void OnClick_EditNotice()
    {
        if (!Input_Notice.IsAlive())
            return;
        ShowNotice(true);
        Input_Notice.value = Shown.notice;
        Input_Notice.isSelected = true;
        UICamera.ExpectDoubleClick();
    }

    [TrellisEventHandler]
    public void OnSubmitModifyMessage()
    {
        string notice = Input_Notice?.value ?? "";
        ShowNotice(false);
        Team team = Shown;
        string former = team.notice;
        if (notice == former)
            return;
        // already use the new text, because the player may edit it again before the server has answered
        team.notice = notice;
        Label_Notice.Write(notice);
        // Send it without the waiting indicator, which would block the click with which a player can leave the field.
        MainSystem.HttpClient?.send<TeamNoticeResponse>(
            new TeamNoticeRequest(team.tag, notice),
            reply =>
            {
                if (TellError(reply._error))
                    team.notice = former;
                else
                    TeamChatManager.Instance.SendTeamMessageChange();
                RefreshUIByUserData();
                return true;
            },
            _ =>
            {
                team.notice = former;
                RefreshUI();
                if (this.IsAlive())
                    MainSystem.ShowCenterToast(StringTable.Get("ERR_CONNECT_FAIL"));
            },
            showIndicator: false
        );
    }

    [TrellisEventHandler]
    public void OnModifyInfo() => GUITeam_PopupCreate.Open(Shown);

    [TrellisEventHandler]
    public void OnClickInvitePopup() => GUITeam_InviteTypeSelect.Open(Shown);

    [TrellisEventHandler]
    public void OnClick_RequestListPopup() =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamJoinRequestList>(window =>
            window.GetUI<GUITeam_JoinRequestList>()?.Counted = ShowRequestCount
        );

    internal static bool TellError(int error)
    {
        if (error != 0)
            MainSystem.ShowCenterToast(StringTable.Get($"ERR_{error}"));
        return error != 0;
    }

    private static void Question(string title, string text, Action yes) =>
        MainSystem.GUIMgr.ShowPopupOkCancel(text, yes, null, StringTable.Get(title));

    private static void Refuse(string key, Team team, int result)
    {
        MainSystem.ShowCenterToast(StringTable.Get(key));
        MainSystem.LogManager.SendLog_JoinTeam(team.isPublic ? 1 : 0, result, team.id, team.seasonTeamPoint);
    }

    private static void AskToJoin(Team team) =>
        Server.Ask<TeamJoinMyRequestListResponse>(
            new TeamJoinMyRequestListRequest(),
            asked =>
            {
                if (asked.list?.Length >= DB.Instance.ConfigData.TEAM_JOIN_REQUEST_MAX)
                {
                    MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_FAIL_REQUEST_MAX"));
                    return;
                }
                MainSystem.LogManager.selectTeamData = team;
                Server.Ask<TeamJoinRequestResponse>(
                    new TeamJoinRequestRequest(team.id),
                    reply =>
                    {
                        if (reply._error != 0)
                        {
                            TellCoolDown(reply.deportType, reply.deportTimestamp);
                            return;
                        }
                        MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_JOIN_SUCCESS_REQUEST", reply.teamName));
                        MainSystem.LogManager.SendLog_JoinTeam(0, reply.JoinTeamResult, team.id, team.seasonTeamPoint);
                        CloseAll();
                    },
                    Server.Stay
                );
            },
            Server.Stay
        );

    /// <summary>Tells a player who has left a team, or was removed from it, how long he has to wait before he can join another.</summary>
    private static void TellCoolDown(enumTeamJoinRejectReason reason, long since)
    {
        bool wasKicked = reason == enumTeamJoinRejectReason.Kicked;
        long left = since + (wasKicked ? Config?.team_rejoin_cooldown_time : Config?.team_join_cooldown_time) ?? 0;
        MainSystem.ShowCenterToast(
            StringTable.GetFormat(
                wasKicked ? "ERR_1291" : "TEAM_MSG_JOIN_COOLTIME_ERROR",
                TimeUtil.GetOneTimeString(long.Max(0, left - KServerTime.GetTime()))
            )
        );
    }

    /// <summary>Closes the popup, and forgets all teams that were opened in it.</summary>
    internal static void CloseAll()
    {
        if (Popup is not { } popup)
            return;
        popup.ClearPreviousData();
        if (popup.Obj.Active)
            popup.CloseWindow(false);
    }

    /// <summary>
    /// Ends the editing of the notice. A click elsewhere saves the new text, and Escape discards it. It is also discarded if the page
    /// closes without a click, for example because the player was removed from the team. After the Enter key, the field itself calls
    /// <see cref="OnSubmitModifyMessage"/>.
    /// </summary>
    private void OnNoticeLeft(KeyboardSession.Status why)
    {
        // hiding the field ends the editing too, and calls this method again
        if (Input_Notice is not { Obj.OwnActive: true })
            return;
        if (why == KeyboardSession.Status.LostFocus && Obj.Active)
            OnSubmitModifyMessage();
        else if (why != KeyboardSession.Status.Done)
            ShowNotice(false);
    }

    /// <summary>
    /// Switches between the notice and the field in which it is edited. Hides the edit button meanwhile, because a click on it would end
    /// the editing and start it again.
    /// </summary>
    private void ShowNotice(bool isWritten)
    {
        Input_Notice.Show(isWritten);
        Label_Notice.Show(!isWritten);
        Btn_EditNotice.Show(!isWritten && !isSimple && IsOwn && TeamHelper.GetMyGrade() is enumTeamGrade.Master or enumTeamGrade.SubMaster);
    }

    private static void Leave(Team team)
    {
        TeamChatManager chat = TeamChatManager.Instance;
        chat.IsTeamExitProcess = true;
        bool hasCardRequest = chat.GetMemberCardExchangeRequest(MainSystem.userId);
        string notice = TeamChatManager.NoticeOf("TEAM_MSG_CHAT_NOTICE_LEAVE", User.nick);
        Server.Ask<TeamQuitResponse>(
            new TeamQuitRequest(team.tag),
            _ =>
            {
                chat.IsTeamExitProcess = false;
                // only now, because the server may refuse that he leaves
                if (hasCardRequest)
                    chat.SendCardExchangeCancel(MainSystem.userId);
                TalkSystem.Instance.SendChatMsgToTeamAll(CmdNo.TEAM_CHAT, notice);
                TalkSystem.Instance.TeamQuit(MainSystem.userId, team.id);
                MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_LEAVE_SUCCESS", team.name));
                CloseAll();
            },
            () => chat.IsTeamExitProcess = false
        );
    }

    /// <summary>Dissolves the team. Checks the members again, because a player may have joined while the question was open.</summary>
    private static void BreakUp()
    {
        if (User.PlayerTeam is { members.Count: > 1 })
            MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_BREAK_FAIL"));
        else
            Server.Ask<TeamDestroyResponse>(
                new TeamDestroyRequest(),
                static _ =>
                {
                    MainSystem.ShowCenterToast(StringTable.Get("TEAM_MSG_BREAK_SUCCESS"));
                    CloseAll();
                },
                Server.Stay
            );
    }
}
