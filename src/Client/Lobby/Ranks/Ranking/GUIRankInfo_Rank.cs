using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>
/// Lists the best players, the best teams, or the players who have won most with a Herald. <see cref="RankInfoType"/> decides which players
/// take part.
/// </summary>
public sealed class GUIRankInfo_Rank : Component
{
    public UIReuseScrollView? ScrollView_Rank;
    public UIReuseScrollView? ScrollView_Team;
    public SceneObject? Obj_EmptyData;
    public UILabel? Label_EmptyData;
    public Toggle? Toggle_World;
    public Toggle? Toggle_Local;
    public Toggle? Switch_Personal;
    public Toggle? Switch_Team;
    public Toggle? Switch_Herald;

    private readonly List<RankInfo> worldPlayers = [];
    private readonly List<RankInfo> localPlayers = [];
    private readonly List<RankerTeam> teams = [];
    private RankInfoType scope;
    private RankListType kind;
    private GUIRankInfo? window;

    /// <summary>The list on the screen. While the player waits for another one, the list that he has seen last.</summary>
    private (RankListType Kind, RankInfoType Scope, int Herald) shown;

    /// <summary>The Herald whose players the server has sent last.</summary>
    private int herald;

    /// <summary><see cref="OwnTeam"/> when the server last sent <see cref="teams"/>.</summary>
    private (string? Tag, string? Name, int? Sticker, int? Members) ownTeam;

    public RankInfoType InfoType
    {
        get => scope;
        set
        {
            scope = value;
            Toggle_World.OrNone()?.Set(value == RankInfoType.World, false);
            Toggle_Local.OrNone()?.Set(value == RankInfoType.Local, false);
        }
    }

    public RankListType ListType
    {
        get => kind;
        set
        {
            SetKind(value);
            window.OrNone()?.SetLeftDisplay(value);
        }
    }

    /// <summary>What the list shows of the player's team. Empty if he has none.</summary>
    private static (string? Tag, string? Name, int? Sticker, int? Members) OwnTeam =>
        MainSystem.userData.PlayerTeam is { } team ? (team.tag, team.name, team.sticker, team.members?.Count) : default;

    private List<RankInfo> Players => scope == RankInfoType.Local ? localPlayers : worldPlayers;

    /// <summary>
    /// Fills the list and gives each player his place. Players with equal points share a place, and the next place counts all of them: 1,
    /// 2, 2, 4.
    /// </summary>
    public static void OnConvertArrayToListByRankerList(List<RankInfo> list, RankInfo?[]? rankers) =>
        Grade(list, rankers, static ranker => ranker.point, static ranker => ranker.grade, static (ranker, grade) => ranker.grade = grade);

    public static void OnConvertArrayToListByRankerListByHrList(List<RankInfo> list, RankInfo?[]? rankers) =>
        Grade(list, rankers, static ranker => ranker.win, static ranker => ranker.grade, static (ranker, grade) => ranker.grade = grade);

    public static void OnConvertArrayToListByRankerListTeam(List<RankerTeam> list, RankerTeam?[]? teams) =>
        Grade(list, teams, static team => team.point, static team => team.grade, static (team, grade) => team.grade = grade);

    /// <param name="isFirst">True when the window opens. The world ranking has arrived by then. False when a new season has begun.</param>
    public void Begin(GUIRankInfo parent, bool isFirst)
    {
        window = parent;
        Obj.SetActive(true);

        InfoType = RankInfoType.World;
        ListType = RankListType.Personal;
        // Load the ranking of the new season in the background, so that the player doesn't have to wait for it.
        if (!isFirst)
            Server.Refresh<RankerListResponse>(new RankerListRequest(), OnRecvWorldRank);
    }

    [TrellisEventHandler]
    public void OnClick_All(bool force)
    {
        if (scope != RankInfoType.World || force)
            LookAt(RankInfoType.World);
    }

    [TrellisEventHandler]
    public void OnClick_Local()
    {
        if (scope != RankInfoType.Local)
            LookAt(RankInfoType.Local);
    }

    [TrellisEventHandler]
    public void OnClick_Personal() => List(RankListType.Personal);

    [TrellisEventHandler]
    public void OnClick_Team() => List(RankListType.Team);

    [TrellisEventHandler]
    public void OnClick_Herald() => List(RankListType.Herald);

    public void SendPacket_HRRank(int hrId)
    {
        RankInfoType asked = scope;
        Server.Ask<RankerHrListResponse>(
            new RankerHrListRequest((int)asked, 0, hrId),
            reply =>
            {
                foreach (RankInfo ranker in (reply.rankers ?? []).OfType<RankInfo>())
                    ranker.hrId = hrId;
                herald = hrId;
                OnConvertArrayToListByRankerListByHrList(asked == RankInfoType.Local ? localPlayers : worldPlayers, reply.rankers ?? []);
                ShowIf(RankListType.Herald, asked);
            },
            () => GoBack(RankListType.Herald, asked)
        );
    }

    public void OnRecvWorldRank(RankerListResponse reply)
    {
        window.OrNone()?.OnRecvWorldRank(reply);
        OnConvertArrayToListByRankerList(worldPlayers, reply.rankers ?? []);
        ShowIf(RankListType.Personal, RankInfoType.World);
    }

    public void SendPacket()
    {
        switch (kind, scope)
        {
            case (RankListType.Team, var asked):
                Server.Ask<RankerTeamListResponse>(
                    new RankerTeamListRequest((int)asked),
                    reply => OnRecvTeams(reply, asked),
                    () => GoBack(RankListType.Team, asked)
                );
                break;
            case (RankListType.Herald, _):
                window.OrNone()?.SetLeftDisplay(RankListType.Herald);
                break;
            case (_, RankInfoType.Local):
                Server.Ask<RankerListResponse>(
                    new RankerListRequest(isZone: 1),
                    reply =>
                    {
                        window.OrNone()?.MyInfo.OrNone()?.UpdateOnlyGradeInfo(reply.currentRanking, reply.totalRanking);
                        OnConvertArrayToListByRankerList(localPlayers, reply.rankers ?? []);
                        ShowIf(RankListType.Personal, RankInfoType.Local);
                    },
                    () => GoBack(RankListType.Personal, RankInfoType.Local)
                );
                break;
            default:
                Server.Ask<RankerListResponse>(
                    new RankerListRequest(),
                    OnRecvWorldRank,
                    () => GoBack(RankListType.Personal, RankInfoType.World)
                );
                break;
        }
    }

    /// <summary>
    /// Updates what the list shows of the player. He can change his name, his picture, his deck and his team in the windows that open from
    /// here.
    /// </summary>
    public void UpdateOwn()
    {
        UserData user = MainSystem.userData;
        int index = Players.FindIndex(static ranker => ranker.uid == MainSystem.userId);
        if (index >= 0)
        {
            RankInfo own = Players[index];
            (own.nick, own.iconId, own.teamName) = (user.nick, user.PlayerIconId, user.PlayerTeamName);
            if (kind == RankListType.Personal && HrMasteryManager.GetCurHr() is { } herald)
                (own.hrId, own.hrSkinId, own.hrMasteryPoint) = (herald.cardBaseId, herald.skinId, herald.masteryPoint);
            if (ScrollView_Rank.OrNone()?.GetItem(index) is { } row)
                ChangeScroll(row, index);
        }
        RankInfoType asked = scope;
        if (kind == RankListType.Team && ownTeam != OwnTeam)
            Server.Refresh<RankerTeamListResponse>(new RankerTeamListRequest((int)asked), reply => OnRecvTeams(reply, asked));
    }

    private void OnRecvTeams(RankerTeamListResponse reply, RankInfoType asked)
    {
        ownTeam = OwnTeam;
        window.OrNone()?.TeamInfo.OrNone()?.SetRanking(reply.currentRanking, reply.totalRanking);
        OnConvertArrayToListByRankerListTeam(teams, reply.rankerTeams ?? []);
        ShowIf(RankListType.Team, asked);
    }

    private static void Grade<T>(List<T> list, T?[]? all, Func<T, int> keyOf, Func<T, int> gradeOf, Action<T, int> set)
    {
        if (all == null)
            return;
        list.Clear();
        foreach (T one in all.OfType<T>())
        {
            set(one, list.Count > 0 && keyOf(list[^1]) == keyOf(one) ? gradeOf(list[^1]) : list.Count + 1);
            list.Add(one);
        }
    }

    private void SetKind(RankListType type)
    {
        kind = type;
        Switch_Personal.OrNone()?.Set(type == RankListType.Personal, false);
        Switch_Team.OrNone()?.Set(type == RankListType.Team, false);
        Switch_Herald.OrNone()?.Set(type == RankListType.Herald, false);
    }

    private void LookAt(RankInfoType type)
    {
        HideRows();
        InfoType = type;
        SendPacket();
    }

    private void List(RankListType type)
    {
        if (kind == type)
            return;
        HideRows();
        ListType = type;
        if (type != RankListType.Herald)
            SendPacket();
    }

    /// <summary>Hides the old rows, because they don't belong to the new heading.</summary>
    private void HideRows()
    {
        ScrollView_Rank.Show(false);
        ScrollView_Team.Show(false);
        Obj_EmptyData.Show(false);
    }

    /// <summary>Shows the list that has arrived, unless the player has switched to another list meanwhile.</summary>
    private void ShowIf(RankListType type, RankInfoType asked)
    {
        if (kind == type && scope == asked)
            BeginScroll();
    }

    /// <summary>
    /// Returns to the last list when the player has given up the request for this one, unless he has switched to another list meanwhile.
    /// </summary>
    private void GoBack(RankListType type, RankInfoType asked)
    {
        if (kind != type || scope != asked)
            return;
        InfoType = shown.Scope;
        SetKind(shown.Kind);
        window.OrNone()?.ShowLeft(kind);
        if (kind == RankListType.Herald)
            window.OrNone()?.HeraldList.OrNone()?.Mark(shown.Herald);
        BeginScroll();
    }

    private void BeginScroll()
    {
        shown = (kind, scope, herald);
        bool isTeam = kind == RankListType.Team;
        int count = isTeam ? teams.Count : Players.Count;
        Fill(ScrollView_Rank, isTeam ? 0 : count, ChangeScroll);
        Fill(ScrollView_Team, isTeam ? count : 0, ChangeScrollTeam);
        Obj_EmptyData.Show(count == 0);
        if (isTeam)
            Label_EmptyData.Say("RANK_UI_RANK_TEAM_UNRANKED", MainSystem.configByServer?.rank_team_regist_point ?? 0);
        else
            Label_EmptyData.Say(
                kind == RankListType.Herald ? "RANK_UI_RANK_HERALD_UNRANKED" : "RANK_UI_RANK_SOLO_UNRANKED",
                MainSystem.configByServer?.ranking_regist_play_count ?? 0
            );

        static void Fill(UIReuseScrollView? view, int count, UIReuseScrollView.ChangeIndexDelegate fill)
        {
            view.Show(count > 0);
            view.OrNone()?.Init(count, fill, scrollType: GUIScrollViewScrollType.Top);
        }
    }

    private void ChangeScroll(UIListItem item, int index)
    {
        if (index < Players.Count)
            item.GetContent<GUIRankUserRankSlot>()?.SetInfo(Players[index], kind, ScrollView_Rank?.panel);
    }

    private void ChangeScrollTeam(UIListItem item, int index)
    {
        if (index < teams.Count)
            item.GetContent<GUIRankTeamSlot>()?.SetInfo(teams[index]);
    }
}
