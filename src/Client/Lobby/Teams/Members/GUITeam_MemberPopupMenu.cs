using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_TeamMemberPopup : PopupShell
{
    public GUIWindow_TeamMemberPopup()
        : base("ui/Team/GUITeam_MemberPopup") => m_IsUseBlur = false;
}

/// <summary>
/// Menu for a team member, opened where the player has clicked. Has a button that opens the member's profile. The master also has buttons
/// that change the member's grade and remove him.
/// </summary>
public sealed class GUITeam_MemberPopupMenu : OwnTeamMenu
{
    /// <summary>Height of one menu entry.</summary>
    public int M_BTN_HEIGHT = 86;

    /// <summary>Height of the menu without its entries.</summary>
    public int M_BTN_OFFSET = 100;

    public UILabel? Label_Name;
    public SceneObject? Btn_GradeChange;
    public SceneObject? Btn_Withdraw;
    public Grid? Grid;

    private GUITeam_Info? parent;
    private TeamMember member = new();
    private bool isPopup;

    /// <param name="isMaster">Whether the player can manage the members. Only the master can, and only in the team window.</param>
    public static void Open(GUITeam_Info parent, TeamMember member, bool isMaster, bool isPopup)
    {
        Vec3 place = Touch.MouseToTrellisPosition();
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMemberPopup>(window =>
            window.GetUI<GUITeam_MemberPopupMenu>()?.Begin(parent, member, isMaster && member.uid != MainSystem.userId, isPopup, place)
        );
    }

    /// <summary>Opens the profile. If the team is shown in a popup, the profile leads back to it.</summary>
    [TrellisEventHandler]
    public void OnClick_Profile()
    {
        CloseWindow(false);
        if (isPopup)
            SceneLobby.ShowUserInfoUI(
                member.uid,
                OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
                GUITeam_Info.CheckReshowDelegate,
                GUITeam_Info.GetStackDataCount
            );
        else
            SceneLobby.ShowUserInfoUI(member.uid, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
    }

    [TrellisEventHandler]
    public void OnClick_GradeChange()
    {
        CloseWindow(false);
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamGradeChange>(window => window.GetUI<GUITeam_ChangeGrade>()?.Begin(parent!, member));
    }

    [TrellisEventHandler]
    public void OnClick_WithDraw()
    {
        CloseWindow(false);
        parent.OrNone()?.OnDiscardMember(member);
    }

    private void Begin(GUITeam_Info parent, TeamMember member, bool isMaster, bool isPopup, Vec3 place)
    {
        (this.parent, this.member, this.isPopup) = (parent, member, isPopup);
        Label_Name.Write(member.nick);
        Btn_GradeChange.Show(isMaster);
        Btn_Withdraw.Show(isMaster);
        int entries = isMaster ? 3 : 1;
        Spr_BG.OrNone()?.height = M_BTN_OFFSET + (entries * M_BTN_HEIGHT);
        UiRect.AnchorAll(Transform);
        Grid.OrNone()?.Reposition();
        PutAt(place);
    }
}

public sealed class GUIWindow_TeamGradeChange() : PopupShell("ui/Team/GUITeam_GradeChange2");

/// <summary>Changes the grade of a member. The present grade is marked. The player has to confirm the change.</summary>
public sealed class GUITeam_ChangeGrade : OwnTeamWindow
{
    public UILabel? Label_Name;

    /// <summary>One mark for each grade, indexed by grade. Only that of the present grade is shown.</summary>
    public SceneObject?[] m_Marks = [];

    private GUITeam_Info? parent;
    private TeamMember member = new();

    public void Begin(GUITeam_Info parent, TeamMember member)
    {
        (this.parent, this.member) = (parent, member);
        Label_Name.Write(member.nick);
        for (int i = 0; i < m_Marks.Length; i++)
            m_Marks[i].Show((int)member.Grade == i);
    }

    [TrellisEventHandler]
    public void OnClick(int grade)
    {
        enumTeamGrade chosen = (enumTeamGrade)grade;
        if (chosen == member.Grade)
            return;
        MainSystem.GUIMgr.ShowPopupOkCancel(
            StringTable.GetFormat(
                chosen == enumTeamGrade.Master ? "TEAM_POPUP_HAND_OVER_DESC" : "TEAM_POPUP_GRADE_CHANGE_DESC",
                member.nick,
                TeamHelper.GetGradeString(chosen)
            ),
            () =>
            {
                CloseWindow(true);
                parent.OrNone()?.OnChangeMemberGrade(member, chosen);
            },
            cancel: null,
            StringTable.Get("TEAM_POPUP_GRADE_CHANGE_TITLE")
        );
    }
}
