using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_RankSeasonPopup() : PopupShell("ui/popup/Popup_LastSeasonRanking");

/// <summary>Lists the best players or the best teams of the last season.</summary>
public sealed class GUIRankLastSeasonPopup : GUIWindowBase
{
    public UIReuseScrollView? ScrollView_World;
    public UIReuseScrollView? ScrollView_Team;
    public Toggle? Toggle_World;
    public Toggle? Toggle_Local;
    public SceneObject? Obj_EmptyData;

    private readonly List<RankInfo> players = [];
    private readonly List<RankerTeam> teams = [];
    private bool isTeams;

    /// <summary>Whether the list on the screen contains teams. While the player waits for the other list, it still shows the old one.</summary>
    private bool showsTeams;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        OnWorldRank();
    }

    [TrellisEventHandler]
    public void OnWorldRank()
    {
        Turn(false);
        Server.Ask<RankerListResponse>(
            new RankerListRequest(isPrev: 1),
            reply =>
            {
                GUIRankInfo_Rank.OnConvertArrayToListByRankerList(players, reply.rankers ?? []);
                ShowIf(isTeams: false);
            },
            GoBack
        );
    }

    [TrellisEventHandler]
    public void OnLocalRank()
    {
        Turn(true);
        Server.Ask<RankerTeamListResponse>(
            new RankerTeamListRequest(isPrev: 1),
            reply =>
            {
                GUIRankInfo_Rank.OnConvertArrayToListByRankerListTeam(teams, reply.rankerTeams ?? []);
                ShowIf(isTeams: true);
            },
            GoBack
        );
    }

    private void Turn(bool toTeams)
    {
        isTeams = toTeams;
        Toggle_World.OrNone()?.Set(!toTeams, false);
        Toggle_Local.OrNone()?.Set(toTeams, false);
    }

    /// <summary>Shows the list that has arrived, unless the player has switched to the other one meanwhile.</summary>
    private void ShowIf(bool isTeams)
    {
        if (this.isTeams == isTeams)
            BeginScroll();
    }

    /// <summary>Returns to the last list when the player has given up the request for the other one.</summary>
    private void GoBack()
    {
        Turn(showsTeams);
        BeginScroll();
    }

    private void BeginScroll()
    {
        showsTeams = isTeams;
        ScrollView_World.Show(!isTeams);
        ScrollView_Team.Show(isTeams);
        Obj_EmptyData.Show((isTeams ? teams.Count : players.Count) == 0);
        if (isTeams)
            ScrollView_Team.OrNone()?.Init(teams.Count, (item, index) => item.GetContent<GUIRankTeamSlot>()?.SetInfo(teams[index]));
        else
            ScrollView_World
                .OrNone()
                ?.Init(
                    players.Count,
                    (item, index) =>
                        item.GetContent<GUIRankUserRankSlot>()?.SetInfo(players[index], RankListType.Personal, ScrollView_World!.panel)
                );
    }
}
