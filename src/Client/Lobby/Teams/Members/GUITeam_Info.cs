using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_TeamInfo() : PopupShell("ui/Team/GUITeam_Info2");

/// <summary>A team that <see cref="GUITeam_Info"/> shows, or will show again when the windows above it are closed.</summary>
public sealed class DuplicatedWindow_TeamInfo
{
    public Team Data = new();

    /// <summary>Whether the player has already asked to join.</summary>
    public bool m_JoinReq;

    /// <summary>Token of an invitation link. With it the player can join a private team too. Empty without a link.</summary>
    public string Token = "";

    /// <summary>Scroll position of the member list when another team was opened above this one. null = not saved.</summary>
    public float? Drawn;

    /// <summary>Runs when the player goes back from this team. It shows the window again from which the team was opened.</summary>
    public Action? CloseAct;

    /// <summary>
    /// Returns the number of profiles to which the player can go back from this team. If it is null or returns 0,
    /// <see cref="GUITeam_Info.Btn_Previous"/> is hidden.
    /// </summary>
    public Func<int>? PreviousDataCountFunc;
}

/// <summary>
/// Shows a team and its members. The player's own team is a page of the team window, with all that his grade allows. A popup shows any team
/// and lets the player join. Profiles that are opened from the popup lead back to it.
/// </summary>
public sealed partial class GUITeam_Info : GUIWindowBase
{
    public enum TeamMemberSortType
    {
        CONNECT_LASTEST = 0,
        CONNECT_OLD = 1,
        RANK_HIGH = 2,
        RANK_LOW = 3,
        CONTRIBUTION_HIGH = 4,
        CONTRIBUTION_LOW = 5,
        Max = 6,
    }

    public UILabel? Label_Title;
    public UILabel? Label_Tag;
    public UILabel? Label_SeasonPoint;
    public UILabel? Label_JoinType;
    public UILabel? Label_RankLimit;
    public UILabel? Label_Region;
    public UILabel? Label_MemberCount;
    public UILabel? Label_Notice;
    public UILabel? Label_Sort;
    public UILabel? Label_Exit;
    public UILabel? Label_Join;
    public UILabel? Label_RequestCount;
    public UISprite? Spr_Sticker;
    public UISprite? Spr_RankLimit;
    public UISprite? Spr_JoinType;

    /// <summary>Replaces <see cref="Label_Notice"/> while the notice is edited.</summary>
    public CustomInput? Input_Notice;

    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Btn_EditNotice;
    public SceneObject? Btn_Settings;
    public SceneObject? Btn_Requests;
    public SceneObject? Btn_Invite;
    public SceneObject? Btn_Join;
    public SceneObject? Btn_Exit;
    public SceneObject? Obj_Asked;
    public SceneObject? Notice_Requests;
    public SceneObject? Btn_Previous;

    private readonly List<DuplicatedWindow_TeamInfo> stack = [];
    private TeamMember[] members = [];
    private bool isSimple;
    private bool isPopup;

    /// <summary>Whether the next <see cref="RefreshUI"/> keeps the scroll position.</summary>
    private bool isShown;
    private bool wasOwn;
    private int requestCount;

    public DuplicatedWindow_TeamInfo? CurrentData => stack.Count == 0 ? null : stack[^1];

    /// <summary>Order of the members in the team window. It is static, so that the player's choice is kept until the game ends.</summary>
    private static TeamMemberSortType SortType { get; set; }

    private static UserData User => MainSystem.userData;

    /// <summary>
    /// The popup, also while it is closed, because it still has the teams that it will show again. null if it was not opened in this scene.
    /// </summary>
    private static GUITeam_Info? Popup =>
        MainSystem.wasCreated ? MainSystem.GUIMgr.GetUI<GUIWindow_TeamInfo>()?.Obj.Below<GUITeam_Info>(true) : null;

    private Team Shown => CurrentData?.Data ?? new();

    private bool IsOwn => TeamHelper.IsMyTeam(Shown.tag);

    /// <summary>Opens a popup with a team.</summary>
    public static void Open(string tag, Action? closeAct = null, Func<int>? previousDataCountFunc = null, string token = "") =>
        Server.Ask<TeamInfoResponse>(
            new TeamInfoRequest(tag),
            reply =>
            {
                if (reply.team is { } team)
                    MainSystem.GUIMgr.ShowUI<GUIWindow_TeamInfo>(window =>
                        window.GetUI<GUITeam_Info>()?.Initialize(team, reply.joinreq, true, closeAct, previousDataCountFunc, token)
                    );
                else
                    MainSystem.ShowCenterToast(StringTable.Get("TXT_EXCEPTION_TEAM_INFO"));
            },
            Server.Stay
        );

    /// <summary>Shows the popup again. A profile that was opened from it calls this when the player goes back.</summary>
    public static void CheckReshowDelegate()
    {
        if (Popup is { CurrentData: not null })
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamInfo>(static window => window.GetUI<GUITeam_Info>()?.RefreshUI());
    }

    public static int GetStackDataCount() => Popup?.stack.Count ?? 0;

    public override void onCreate()
    {
        base.onCreate();
        Input_Notice.OrNone()?.SetOnEndEditDelegate(OnNoticeLeft);
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        if (_owner is not GUIWindow_TeamInfo)
            return;
        _owner.SetOverrideOnClickUI(_ => OnClick_ForceExit());
        isPopup = true;
    }

    public override void onClose()
    {
        isShown = false;
        base.onClose();
    }

    public void Initialize(
        Team team,
        bool joinReq,
        bool isSimple,
        Action? closeAct = null,
        Func<int>? previousDataCountFunc = null,
        string token = ""
    )
    {
        if (isShown)
            CurrentData?.Drawn = m_ScrollView.OrNone()?.Transform.LocalPosition.Y;
        stack.Add(
            new()
            {
                Data = team,
                m_JoinReq = joinReq,
                Token = token,
                CloseAct = closeAct,
                PreviousDataCountFunc = previousDataCountFunc,
            }
        );
        this.isSimple = isSimple;
        isShown = false;
        RefreshUI();
        if (!isSimple && TeamHelper.GetMyGrade() == enumTeamGrade.Master)
            CountRequests();
    }

    public void ClearPreviousData() => stack.Clear();

    /// <summary>Updates the player's own team after <see cref="UserData"/> has changed.</summary>
    public void RefreshUIByUserData()
    {
        if (User.PlayerTeam is { } team && CurrentData is { } page && page.Data.id == team.id)
            page.Data = team;
        RefreshUI();
    }

    /// <summary>Call this when members or join requests have changed.</summary>
    public void OnMembersChanged()
    {
        RefreshUIByUserData();
        if (TeamHelper.GetMyGrade() == enumTeamGrade.Master)
            CountRequests();
    }

    /// <summary>Updates the player's Herald in his own row. He may have selected another deck in a window above.</summary>
    public void UpdateOwnHerald()
    {
        if (User.GetTeamMember(MainSystem.userId) is not { } own || HrMasteryManager.GetCurHr() is not { } herald)
            return;
        (own.lastHrId, own.lastHrSkinId, own.lastHrMasteryPoint) = (herald.cardBaseId, herald.skinId, herald.masteryPoint);
        m_ScrollView.OrNone()?.Refresh();
    }

    public void RefreshUI()
    {
        if (CurrentData is not { } page)
            return;
        Team team = page.Data;
        wasOwn = IsOwn;
        enumTeamGrade grade = IsOwn ? TeamHelper.GetMyGrade() : enumTeamGrade.Max;
        Label_Title.Write(team.name);
        Label_Tag.Write($"#{team.tag}");
        Label_SeasonPoint.Write(team.seasonTeamPoint.ToCommaString());
        Label_JoinType.Say(team.isPublic ? "TEAM_MSG_JOIN_TYPE_FREE" : "TEAM_MSG_JOIN_TYPE_ACCEPT");
        Pictures.Show(Spr_JoinType, "Ui_Common", team.isPublic ? "icon_check" : "icon_lock");
        TeamRankLimitProperty? limit = DB_OutGame.Instance.FindTeamRankLimitPropertyByValue(team.rankLimit);
        Label_RankLimit.Write(limit == null ? "" : StringTable.Get(limit.NAME));
        Pictures.Show(Spr_RankLimit, limit?.ATLAS, limit?.RESOURCE_NAME);
        Label_Region.Write(
            DB_OutGame.Instance.FindCountryProperty(team.country) is { } country ? StringTable.Get(country.COUNTRY_NAME) : ""
        );
        Label_MemberCount.Say("TEAM_MEMBER_CAPACITY", team.members.Count, TeamHelper.MAX_TEAM_MEMBER_COUNT);
        Label_Notice.Write(RuneClash.Media.BanWordData.Instance.Filter(team.notice));
        // the team may change while the player edits the notice, so don't interrupt him
        if (Input_Notice is not { isSelected: true })
            ShowNotice(false);
        GUITeam_StickerSlot.ShowSticker(Spr_Sticker, team.sticker);
        ShowButtons(page, grade);
        ShowMembers(team);
    }

    [TrellisEventHandler]
    public void OnClick_Sort()
    {
        SortType = (TeamMemberSortType)(((int)SortType + 1) % (int)TeamMemberSortType.Max);
        isShown = false;
        RefreshUI();
    }

    [TrellisEventHandler]
    public void OnClick_Previous()
    {
        CloseWindow(true);
        if (CurrentData is not { } closed)
            return;
        stack.RemoveAt(stack.Count - 1);
        closed.CloseAct?.Invoke();
    }

    public override bool onBack()
    {
        OnClick_Previous();
        return false;
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
        {
            User.News.TeamEntered += RefreshUI;
            User.News.TeamLeft += OnTeamLeft;
            User.News.TeamMembers += AskForOwn;
        }
        else
        {
            User.News.TeamEntered -= RefreshUI;
            User.News.TeamLeft -= OnTeamLeft;
            User.News.TeamMembers -= AskForOwn;
        }
    }

    protected override void HookEnabled()
    {
        base.HookEnabled();
        TcpUserInfoManager.Instance.onUpdateTcpUserInfo += Follow;
        // the states of members may have changed while the list was hidden
        m_ScrollView.OrNone()?.Refresh();
    }

    protected override void HookDisabled()
    {
        TcpUserInfoManager.Instance.onUpdateTcpUserInfo -= Follow;
        base.HookDisabled();
    }

    /// <summary>Closes the popup if it shows the team that the player has left. The team window shows the team search by itself.</summary>
    private void OnTeamLeft()
    {
        if (isPopup && wasOwn)
            OnClick_ForceExit();
    }

    /// <summary>Updates the player's own team in the popup. In the team window, <see cref="GUITeam"/> does that.</summary>
    private void AskForOwn()
    {
        if (isPopup && IsOwn)
            Server.Refresh<TeamInfoResponse>(new TeamInfoRequest(Shown.tag), _ => RefreshUIByUserData());
    }

    /// <summary>Closes the popup without showing the earlier teams and profiles again.</summary>
    private void OnClick_ForceExit()
    {
        ClearPreviousData();
        CloseWindow(true);
        OutGameUserInfoUI_Popup.CloseAll();
    }

    private void Follow(TcpUserInfo info)
    {
        if (Array.Exists(members, member => member.uid == info.uid) && IsOwn)
            m_ScrollView.OrNone()?.Refresh();
    }

    private void ShowButtons(DuplicatedWindow_TeamInfo page, enumTeamGrade grade)
    {
        bool isMaster = !isSimple && grade == enumTeamGrade.Master;
        bool canJoin = User.PlayerTeam == null;
        bool isOpen = page.Data.isPublic || page.Token != "";
        bool hasAsked = canJoin && page.m_JoinReq && !isOpen;
        Btn_Settings.Show(isMaster);
        Btn_Requests.Show(isMaster);
        Btn_Invite.Show(!isSimple);
        Btn_Join.Show(canJoin && !hasAsked);
        Label_Join.Say(isOpen ? "TEAM_BTN_JOIN" : "TEAM_BTN_ASK_TO_JOIN");
        Obj_Asked.Show(hasAsked);
        Btn_Exit.Show(!isSimple);
        Label_Exit.Say(grade == enumTeamGrade.Master ? "TEAM_BTN_BREAK" : "TEAM_BTN_LEAVE");
        Btn_Previous.Show(page.PreviousDataCountFunc?.Invoke() > 0);
        Notice_Requests.Show(isMaster && requestCount > 0);
    }

    private void ShowMembers(Team team)
    {
        Label_Sort.Say($"TEAM_SORT_MEMBER_{SortType}");
        members = [.. Sorted(team.members, isSimple ? TeamMemberSortType.CONNECT_LASTEST : SortType)];
        m_ScrollView
            .OrNone()
            ?.Init(
                members.Length,
                (item, index) =>
                {
                    if (index < members.Length)
                        item.GetContent<GUITeam_MemberSlot>()?.SetInfo(this, members[index], isSimple, isPopup);
                },
                scrollType: isShown ? GUIScrollViewScrollType.Stay : GUIScrollViewScrollType.Top
            );
        if (!isShown && CurrentData is { Drawn: { } drawn } back && m_ScrollView is { } list)
        {
            back.Drawn = null;
            list.MoveRelative(new(0, drawn - list.Transform.LocalPosition.Y, 0));
            list.RestrictToView(true);
        }
        isShown = true;
    }

    private static IEnumerable<TeamMember> Sorted(IEnumerable<TeamMember> members, TeamMemberSortType order) =>
        (
            order switch
            {
                TeamMemberSortType.CONNECT_LASTEST => members
                    .OrderByDescending(static member => member.IsConnect)
                    .ThenByDescending(static member => member.lastLoginTimestamp),
                TeamMemberSortType.CONNECT_OLD => members
                    .OrderBy(static member => member.IsConnect)
                    .ThenBy(static member => member.lastLoginTimestamp),
                TeamMemberSortType.RANK_HIGH => members.OrderByDescending(static member => member.point),
                TeamMemberSortType.RANK_LOW => members.OrderBy(static member => member.point),
                TeamMemberSortType.CONTRIBUTION_HIGH => members
                    .OrderByDescending(static member => member.contributionPoint)
                    .ThenByDescending(static member => member.lastLoginTimestamp),
                _ => members.OrderBy(static member => member.contributionPoint).ThenBy(static member => member.lastLoginTimestamp),
            }
        ).ThenBy(static member => member.nick, StringComparer.CurrentCulture);

    /// <summary>Updates the number of join requests in the background.</summary>
    private void CountRequests() => Server.Refresh<TeamJoinRequestListResponse>(new TeamJoinRequestListRequest(), ShowRequestCount);

    private void ShowRequestCount(TeamJoinRequestListResponse reply) => ShowRequestCount(reply.list?.Length ?? 0);

    private void ShowRequestCount(int count)
    {
        requestCount = count;
        Notice_Requests.Show(requestCount > 0);
        Label_RequestCount.Write(Numerals.Of(requestCount));
    }
}
