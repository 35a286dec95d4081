/*
 * Draws a player's row in two modes and runs the list of join requests. SetInfo makes it a team
 * member's row, whose click opens the member menu; SetJoinInfo makes it an applicant's row with
 * accept and reject. Both share ShowPlayer for the common part. The request list asks the server
 * when it is shown, and Fill replaces the applicants and gives each row a callback to Answer. The
 * reply to an answer carries the list that is drawn next, so rows are not removed locally.
 */
using K.ChatPackets;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Row of a team member, or of a player who asks to join.</summary>
public sealed class GUITeam_MemberSlot : cUIScrollListBase
{
    public SceneObject? Switch_IsConnect;
    public SceneObject? Obj_IsMine;
    public SceneObject? Obj_Badge;
    public UILabel? Label_Name;
    public UILabel? Label_Grade;
    public UILabel? Label_LoginInfo;
    public UILabel? Label_Score;
    public UILabel? Label_Contribute;
    public UISprite? Spr_Tier;
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_HrIcon;
    public UISprite? Spr_MasteryIcon;
    public UISprite? Spr_Grade;
    public UIFxComponent? FxComp_Tier;

    /// <summary>
    /// null marks an applicant's row, and OnClick relies on that. Rows can be reused, so SetInfo
    /// and SetJoinInfo each set both this and the answer callback.
    /// </summary>
    private GUITeam_Info? view;
    private TeamMember member = new();
    private bool isSimple;
    private bool isPopup;
    private Action<bool>? answer;

    private static UserData User => MainSystem.userData;

    public void SetInfo(GUITeam_Info view, TeamMember member, bool isSimple, bool isPopup)
    {
        (this.view, this.member, this.isSimple, this.isPopup, answer) = (view, member, isSimple, isPopup, null);
        bool isTeamMate = User.GetIsMyTeamMember(member.uid);
        bool isMine = member.uid == MainSystem.userId;
        ShowPlayer(
            member.uid,
            member.nick,
            member.seasonRank,
            member.iconId,
            (member.lastHrId, member.lastHrSkinId, member.lastHrMasteryPoint),
            member.point
        );
        Switch_IsConnect.Show(isTeamMate && member.IsConnect);
        Label_Grade.Write(TeamHelper.GetGradeString(member.Grade));
        Pictures.Show(
            Spr_Grade,
            "Ui_Common",
            member.Grade switch
            {
                enumTeamGrade.Master => "rank_01",
                enumTeamGrade.SubMaster => "rank_02",
                _ => "rank_03",
            }
        );
        // Age gets a function instead of a text. LastSeen reads the member field when it is
        // called, while isTeamMate stays as it was when the row was set.
        Label_LoginInfo.Age(() => !isTeamMate ? "" : LastSeen());
        Label_Contribute.Write(member.GetContributePointByCurrentSeason().ToCommaString());
        // Marks a team mate whom the player has not clicked yet. It stays hidden on his own row,
        // in the simple view and for members of other teams.
        Obj_Badge.Show(isTeamMate && !isMine && !isSimple && !User.GetCacheTeamMemberSeen(member.uid));
    }

    /// <param name="answer">Accepts the player if its argument is true, otherwise rejects him.</param>
    public void SetJoinInfo(TeamJoinUser applicant, Action<bool> answer)
    {
        (view, this.answer) = (null, answer);
        // Only the uid is filled in, because a click on an applicant's row needs nothing else to
        // open the profile.
        member = new TeamMember { uid = applicant.uid };
        ShowPlayer(
            applicant.uid,
            applicant.nick,
            applicant.seasonRank,
            applicant.iconId,
            (applicant.lastHrId, applicant.lastHrSkinId, applicant.lastHrMasteryPoint),
            applicant.seasonPoint
        );
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (view == null)
        {
            SceneLobby.ShowUserInfoUI(member.uid, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
            return;
        }
        // Stored in the user data, not in the row, so that the badge stays away when SetInfo draws
        // this member again.
        User.SetCacheTeamMemberSeen(member.uid, true);
        Obj_Badge.Show(false);
        GUITeam_MemberPopupMenu.Open(view, member, !isSimple && TeamHelper.GetMyGrade() == enumTeamGrade.Master, isPopup);
    }

    [TrellisEventHandler]
    public void OnClick_JoinRequestAccept() => answer?.Invoke(true);

    [TrellisEventHandler]
    public void OnClick_JoinRequestDiscard() => answer?.Invoke(false);

    private void ShowPlayer(long uid, string nick, int rank, int icon, (int Id, int Skin, int Mastery) herald, int points)
    {
        Label_Name.Write(nick);
        Obj_IsMine.Show(uid == MainSystem.userId);
        Pictures.ShowRank(Spr_Tier, rank);
        RankEffectManager.Show(FxComp_Tier, null, rank, Obj.Above<UIReuseScrollView>()?.panel);
        Pictures.ShowFace(Spr_PlayerIcon, icon);
        PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, rank);
        // A skin id of 0 or less means that none is given: Id 12 with Skin 0 is drawn with the
        // default skin of Herald 12, while Skin 5 is used as it is.
        Pictures.ShowHerald(Spr_HrIcon, herald.Id, herald.Skin > 0 ? herald.Skin : DB.Instance.GetDefaultHrSkinId(herald.Id));
        Pictures.ShowMastery(Spr_MasteryIcon, herald.Mastery);
        Label_Score.Write(points.ToCommaString());
    }

    /// <summary>
    /// A connected member is in a game only if his live info is found and says so; without live
    /// info he counts as online. For others the time since the last login is measured against the
    /// server's clock, and a timestamp of 0 gives an empty text.
    /// </summary>
    private string LastSeen()
    {
        if (member.IsConnect)
            return StringTable.Get(
                TcpUserInfoManager.Instance.FindUserInfo(member.uid) is { IsFighting: true } ? "TXT_USER_STATE_INGAME" : "TXT_ONLINE"
            );
        return member.lastLoginTimestamp == 0 ? "" : TimeUtil.GetTimeString(KServerTime.GetTime(), member.lastLoginTimestamp);
    }
}

public sealed class GUIWindow_TeamJoinRequestList() : PopupShell("ui/Team/GUITeam_MemberRequestList");

/// <summary>Players who ask to join the player's team.</summary>
public sealed class GUITeam_JoinRequestList : OwnTeamWindow
{
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_EmptyList;

    private TeamJoinUser[] applicants = [];

    /// <summary>Called with the number of join requests whenever the list is filled.</summary>
    public Action<int>? Counted { get; set; }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        // Must come before Fill, which would otherwise report 0 requests to the handler of an
        // earlier opening. A new handler therefore has to be set after this has run.
        Counted = null;
        Fill([]);
        // before the server has answered, it is unknown whether there are requests
        Obj_EmptyList.Show(false);
        SendRequest();
    }

    public void SendRequest() =>
        Server.Ask<TeamJoinRequestListResponse>(new TeamJoinRequestListRequest(), reply => Fill(reply.list), Server.Stay);

    protected override void Follow(bool isOn)
    {
        base.Follow(isOn);
        if (isOn)
            MainSystem.userData.News.TeamMembers += LookAgain;
        else
            MainSystem.userData.News.TeamMembers -= LookAgain;
    }

    /// <summary>
    /// Unlike SendRequest, this keeps the scroll position, because the update comes without any
    /// action of the player in this list.
    /// </summary>
    private void LookAgain() =>
        Server.Refresh<TeamJoinRequestListResponse>(
            new TeamJoinRequestListRequest(),
            reply => Fill(reply.list, GUIScrollViewScrollType.Stay)
        );

    /// <summary>
    /// A null list counts as empty: Counted gets 0 and the note for an empty list appears.
    /// </summary>
    internal void Fill(TeamJoinUser[]? list, GUIScrollViewScrollType scroll = GUIScrollViewScrollType.Top)
    {
        applicants = list ?? [];
        Counted?.Invoke(applicants.Length);
        Obj_EmptyList.Show(applicants.Length == 0);
        m_ScrollView
            .OrNone()
            ?.Init(
                applicants.Length,
                (item, index) =>
                {
                    if (index >= applicants.Length)
                        return;
                    // Held in a local, so that the answer goes to the player whom the row was
                    // drawn for, even if the applicants are replaced before the click.
                    TeamJoinUser applicant = applicants[index];
                    item.GetContent<GUITeam_MemberSlot>()?.SetJoinInfo(applicant, accept => Answer(applicant, accept));
                },
                scrollType: scroll
            );
    }

    /// <summary>
    /// Accepts or rejects a player. The server returns an error if his request no longer exists, or if he has joined a team.
    /// </summary>
    private void Answer(TeamJoinUser applicant, bool accept)
    {
        MainSystem.LogManager.ApproveMemberUid = applicant.uid;
        Server.Ask<TeamJoinRequestAcceptResponse>(
            new TeamJoinRequestAcceptRequest(applicant.uid, accept),
            reply =>
            {
                if (reply._error != 0)
                    MainSystem.ShowPopupOk(StringTable.Get("ERR_1307"));
                else
                    MainSystem.ShowCenterToast(
                        StringTable.GetFormat(accept ? "TEAM_MSG_JOIN_REQUEST_ACCEPT" : "TEAM_MSG_JOIN_REQUEST_REJECT", applicant.nick)
                    );
                // The chat is told only about a player who has really joined: a rejection, an
                // error or a reply without a team sends no notice.
                if (reply._error == 0 && accept && reply.team is { } team)
                    TalkSystem.Instance.TeamJoin(
                        applicant.uid,
                        team.id,
                        TeamChatManager.NoticeOf("TEAM_MSG_CHAT_NOTICE_JOIN", applicant.nick)
                    );
                MainSystem.LogManager.SendLog_ApproveTeam(applicant.uid, reply.ApproveTeamResult);
                // Runs after an error too, so the rows then show what the server returned, from
                // the top.
                Fill(reply.list);
            },
            SendRequest
        );
    }
}
