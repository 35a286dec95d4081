using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>What the team window shows: the team search, or the player's team. Nothing uses `None`.</summary>
public enum GUITeamWindowList
{
    Team_Search = 0,
    Team_Main = 1,
    None = 2,
}

public sealed class GUIWindow_Team : GUIWindow
{
    public GUIWindow_Team() => m_PrefabPath = "ui/Team/GUITeam";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_team");
}

/// <summary>The team window. Shows the player's own team, or the team search while he has none.</summary>
public sealed class GUITeam : GUIWindowBase, IMatchingScreen
{
    public GUITeam_Main? Team_Main;
    public GUITeam_TeamSearch? Team_Search;

    private static UserData User => MainSystem.userData;

    public GUITeamWindowList CurrentWindowStatus { get; private set; }

    /// <summary>Open page of the player's team. null while the window shows the team search.</summary>
    public UITeamMainStatus? Page => CurrentWindowStatus == GUITeamWindowList.Team_Main ? Team_Main.OrNone()?.Status : null;

    /// <summary>The open window. null while it is closed, or while another full window covers it.</summary>
    public static GUITeam? Shown =>
        MainSystem.wasCreated && MainSystem.GUIMgr.GetUI<GUIWindow_Team>() is { } window && window.IsVisible()
            ? window.GetUI<GUITeam>()
            : null;

    /// <summary>Opens the window. First asks the server for the player's team, because he may have joined or lost one meanwhile.</summary>
    /// <param name="givenUp">
    /// Runs if the request fails and the player doesn't repeat it. After a battle this action has to open another window, because none is
    /// open then.
    /// </param>
    public static void Open(UITeamMainStatus page = UITeamMainStatus.Chat, Action? givenUp = null) =>
        Server.Ask<TeamListResponse>(
            new TeamListRequest(),
            _ => MainSystem.GUIMgr.ShowUI<GUIWindow_Team>(window => window.GetUI<GUITeam>()?.Arrive(page)),
            givenUp ?? Server.Stay
        );

    /// <summary>Runs an action that is only for players without a team. First asks the server whether the player still has none.</summary>
    /// <param name="then">Runs if he has none. Otherwise a message names his team, and the window shows it.</param>
    public static void WhenAlone(Action then) =>
        Server.Ask<TeamListResponse>(
            new TeamListRequest(),
            _ =>
            {
                if (User.PlayerTeam is not { } team)
                {
                    then();
                    return;
                }
                MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_JOIN_ACCPET_ERROR", team.name));
                Shown?.InitRefresh(UITeamMainStatus.Chat);
            },
            Server.Stay
        );

    /// <summary>Hides the top bar, because the window that covered this one may have shown it.</summary>
    public override void onVisible()
    {
        base.onVisible();
        MainUI.OnHideTopbar();
        if (CurrentWindowStatus != GUITeamWindowList.Team_Main)
            return;
        // the player may have lost his team while another window covered this one, and may have joined another team since then
        if (User.PlayerTeam == null || Page == UITeamMainStatus.Off)
            InitRefresh(UITeamMainStatus.Chat);
        else
            Team_Main.OrNone()?.OnVisible();
    }

    /// <summary>
    /// Stops the search for an opponent when another full window opens. The lobby does the same, but it isn't always open below this
    /// window.
    /// </summary>
    public override void onInvisible()
    {
        base.onInvisible();
        if (TeamHelper.isMatching && User.gameRoom.gameId == -1)
            MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
    }

    public override void onClose()
    {
        Team_Main.OrNone()?.End();
        User.ObserverLastCheckTime_Team = KServerTime.GetTime();
        // either a battle begins or the player leaves, so the search for an opponent is over
        TeamHelper.isMatching = false;
        base.onClose();
    }

    /// <summary>
    /// Shows the page. The chat is only the default, so it doesn't replace a page of the player's team that is already open.
    /// </summary>
    private void Arrive(UITeamMainStatus page)
    {
        if (page != UITeamMainStatus.Chat || User.PlayerTeam == null || Page is null or UITeamMainStatus.Off)
            InitRefresh(page);
    }

    public void InitRefresh(UITeamMainStatus page)
    {
        bool hasTeam = User.PlayerTeam != null;
        CurrentWindowStatus = hasTeam ? GUITeamWindowList.Team_Main : GUITeamWindowList.Team_Search;
        Team_Main.OrNone()?.End();
        Team_Main.Show(hasTeam);
        Team_Search.Show(!hasTeam);
        if (hasTeam)
            Team_Main.OrNone()?.Begin(page);
        else
            Team_Search.OrNone()?.Begin();
        // a player who returns here from a replay may have lost his team meanwhile, so tell him here
        User.TakeLostTeam()?.Tell(null);
    }

    public override bool onBack()
    {
        if (TeamHelper.isMatching)
            GUITeam_FriendlyMatch.OnPopup_CancelFriendlyMatch();
        else if (CurrentWindowStatus == GUITeamWindowList.Team_Main && Team_Main is { Status: not UITeamMainStatus.Chat })
            Team_Main.OnClickMenu(UITeamMainStatus.Chat);
        else
            CloseWindow(true);
        return false;
    }

    void IMatchingScreen.OnSetBattleButton(GAME_TYPE gameType, bool isMatching) { }

    void IMatchingScreen.SetProduceStart() { }

    void IMatchingScreen.SetBattleEntryWaitTime(int sec) { }

    void IMatchingScreen.SetMatchingCancelBtnToGray() => Team_Main.OrNone()?.m_FriendlyMatch.OrNone()?.SetMatchingCancelBtnToGray(true);

    /// <summary>
    /// Ends the display of the search for an opponent, whatever page is open. Also removes the player's match request from the chat,
    /// because others could still accept it.
    /// </summary>
    void IMatchingScreen.AllUnsetMatchingUI()
    {
        if (!TeamHelper.isMatching)
            return;
        TeamHelper.isMatching = false;
        if (TeamChatManager.Instance.GetMemberFriendlyMatchRequest(MainSystem.userId))
            TeamChatManager.Instance.SendFriendlyMatch_TeamCancel(MainSystem.userId);
        RefreshMatches();
    }

    /// <summary>Call this when the player begins or stops waiting for an opponent.</summary>
    public void RefreshMatches()
    {
        Team_Main.OrNone()?.m_FriendlyMatch.OrNone()?.RefreshUI();
        // the chat also has buttons that accept invitations
        if (Page == UITeamMainStatus.Chat)
            Team_Main!.m_Chat.OrNone()?.BeginChat(GUIScrollViewScrollType.Stay);
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
        {
            User.News.TeamLeft += OnTeamLeft;
            User.News.TeamMembers += AskForMembers;
        }
        else
        {
            User.News.TeamLeft -= OnTeamLeft;
            User.News.TeamMembers -= AskForMembers;
        }
    }

    /// <summary>
    /// Runs when the player has left his team or was removed from it. If another window covers this one, only closes the page of the team.
    /// <see cref="onVisible"/> then shows what is right at that time.
    /// </summary>
    private void OnTeamLeft()
    {
        if (TeamHelper.isMatching)
            MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
        if (Obj.Active)
            InitRefresh(UITeamMainStatus.Chat);
        else
            Team_Main.OrNone()?.End();
    }

    private void AskForMembers()
    {
        if (User.PlayerTeam is not { } team)
            return;
        Server.Refresh<TeamInfoResponse>(
            new TeamInfoRequest(team.tag),
            _ =>
            {
                if (CurrentWindowStatus == GUITeamWindowList.Team_Main)
                    Team_Main.OrNone()?.OnMembersChanged();
                else
                    InitRefresh(UITeamMainStatus.Chat);
            }
        );
    }
}
