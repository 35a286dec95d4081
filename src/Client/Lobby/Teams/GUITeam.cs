using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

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

/// <summary>The room of the player's team, or, while he has none, where he finds one.</summary>
public sealed class GUITeam : GUIWindowBase, IMatchingScreen
{
    public GUITeam_Main? Team_Main;
    public GUITeam_TeamSearch? Team_Search;

    private static UserData User => MainSystem.userData;

    public GUITeamWindowList CurrentWindowStatus { get; private set; }

    /// <summary>Which page of his team the player sees; none = he looks for one.</summary>
    public UITeamMainStatus? Page => CurrentWindowStatus == GUITeamWindowList.Team_Main ? Team_Main.OrNone()?.Status : null;

    /// <summary>None while it is closed.</summary>
    public static GUITeam? Shown =>
        MainSystem.wasCreated && MainSystem.GUIMgr.GetUI<GUIWindow_Team>() is { } window && window.IsVisible()
            ? window.GetUI<GUITeam>()
            : null;

    /// <summary>Somebody may have let the player in, or shown him the door, since he last asked.</summary>
    /// <param name="givenUp">For who stands nowhere yet: where he goes when the server can't be asked.</param>
    public static void Open(UITeamMainStatus page = UITeamMainStatus.Chat, Action? givenUp = null) =>
        Server.Ask<TeamListResponse>(
            new TeamListRequest(),
            _ => MainSystem.GUIMgr.ShowUI<GUIWindow_Team>(window => window.GetUI<GUITeam>()?.Arrive(page)),
            givenUp ?? Server.Stay
        );

    /// <summary>Asks again before something that only a player without a team can do.</summary>
    /// <param name="then">Runs when he still has none. Else he is told, and led to his team.</param>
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

    /// <summary>From choosing a card, where gold stood in sight.</summary>
    public override void onVisible()
    {
        base.onVisible();
        MainUI.OnHideTopbar();
        if (CurrentWindowStatus != GUITeamWindowList.Team_Main)
            return;
        // he may have lost his team while he looked at something else
        if (User.PlayerTeam == null)
            InitRefresh(UITeamMainStatus.Chat);
        else
            Team_Main.OrNone()?.OnVisible();
    }

    /// <summary>Whoever goes elsewhere does not wait for an opponent any more, also where no lobby lies below that would see to it.</summary>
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
        // a battle has begun, or the player is away: either way nobody waits here any more
        TeamHelper.isMatching = false;
        base.onClose();
    }

    /// <summary>On a slow machine the window may stand already, and the player have turned to another page before this comes.</summary>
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
        // a battle that he watched from here leads back here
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

    /// <summary>Whatever page is shown: an offer behind which nobody waits would lead others to an empty table.</summary>
    void IMatchingScreen.AllUnsetMatchingUI()
    {
        if (!TeamHelper.isMatching)
            return;
        TeamHelper.isMatching = false;
        if (TeamChatManager.Instance.GetMemberFriendlyMatchRequest(MainSystem.userId))
            TeamChatManager.Instance.SendFriendlyMatch_TeamCancel(MainSystem.userId);
        RefreshMatches();
    }

    /// <summary>Somebody waits for a match, or has given up.</summary>
    public void RefreshMatches() => Team_Main.OrNone()?.m_FriendlyMatch.OrNone()?.RefreshUI();

    protected override void Follow(bool isOn)
    {
        if (isOn)
        {
            User.News.TeamLeft += Leave;
            User.News.TeamMembers += AskForMembers;
        }
        else
        {
            User.News.TeamLeft -= Leave;
            User.News.TeamMembers -= AskForMembers;
        }
    }

    /// <summary>He went, or was sent.</summary>
    private void Leave()
    {
        if (TeamHelper.isMatching)
            MainSystem.NetClientForMatch_.DisconnectToMatchServer(false);
        if (Obj.Active)
            InitRefresh(UITeamMainStatus.Chat);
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
