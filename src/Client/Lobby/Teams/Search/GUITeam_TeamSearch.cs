using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>
/// Part of the team window for players without a team. Suggests teams, searches for them, and opens the window that creates one.
/// </summary>
public sealed class GUITeam_TeamSearch : Component
{
    /// <summary>
    /// Which teams the server finds. <see cref="DefaultCountry"/>: teams of all countries. The requested country only changes their order.
    /// <see cref="SelectCountry"/>: only those of the requested country. <see cref="CountryRank"/>: of these, only those that require at
    /// least the requested rank.
    /// </summary>
    private enum enumTeamSearchOption
    {
        DefaultCountry = 0,
        SelectCountry = 1,
        CountryRank = 2,
    }

    private const int RowsSeen = 5;

    public InputField? m_Input;

    /// <summary>List of countries.</summary>
    public FoldOut? m_Region;

    /// <summary>List of minimum ranks that a team can require.</summary>
    public FoldOut? m_Tier;

    public UIReuseScrollView? m_ScrollView;
    public UILabel? Label_NoResult;

    /// <summary>Covers the rows that are visible without scrolling. A lesson of the tutorial highlights it.</summary>
    public UIWidget? m_Filled;

    private CountryProperty[] countries = [];
    private TeamRankLimitProperty[] limits = [];
    private Team[] found = [];
    private Team[] shown = [];

    /// <summary>Fills the list with all countries, and selects the one with the code.</summary>
    internal static CountryProperty[] FillCountries(FoldOut? list, string code)
    {
        CountryProperty[] rows =
        [
            .. DB_OutGame.Instance.CountryTable.Values.OrderBy(
                static row => StringTable.Get(row.COUNTRY_NAME),
                StringComparer.CurrentCulture
            ),
        ];
        Fill(list, rows.Select(static row => row.COUNTRY_NAME), Array.FindIndex(rows, row => row.COUNTRY_CODE == code));
        return rows;
    }

    /// <summary>Fills the list with all minimum ranks that a team can require, and selects <paramref name="value"/>.</summary>
    internal static TeamRankLimitProperty[] FillLimits(FoldOut? list, int value)
    {
        TeamRankLimitProperty[] rows =
        [
            .. DB_OutGame.Instance.TeamRankLimitTable.Values.Where(static row =>
                row.VALUE == 0 || DB.Instance.FindTierRankProperty(row.VALUE) != null
            ),
        ];
        Fill(list, rows.Select(static row => row.NAME), Array.FindIndex(rows, row => row.VALUE == value));
        return rows;
    }

    public void Begin()
    {
        countries = FillCountries(m_Region, TeamHelper.GetMyCountyCode());
        limits = FillLimits(m_Tier, 0);
        if (m_Input.IsAlive())
            m_Input.value = "";
        Label_NoResult.Show(false);
        m_ScrollView.Show(false);
        Search(
            new TeamSearchRequest("", (int)enumTeamSearchOption.DefaultCountry, TeamHelper.GetMyCountyCode(), 0, (int)StringTable.Language_)
        );
    }

    [TrellisEventHandler]
    public void OnSearch()
    {
        int rank = Chosen(limits, m_Tier)?.VALUE ?? 0;
        string country = Chosen(countries, m_Region)?.COUNTRY_CODE ?? "";
        string text = m_Input?.value.Trim() ?? "";
        enumTeamSearchOption option = rank > 0 ? enumTeamSearchOption.CountryRank : enumTeamSearchOption.SelectCountry;
        GUITeam.WhenAlone(() => Search(new TeamSearchRequest(text, (int)option, country, rank, (int)StringTable.Language_)));
    }

    /// <summary>
    /// Shows only those of the found teams that require at least the chosen rank. The country is used in the next search only.
    /// </summary>
    [TrellisEventHandler]
    public void OnSelectTier() => Filter();

    [TrellisEventHandler]
    public void OnClick_Create()
    {
        TierRankProperty? least = DB.Instance.FindTierRankProperty(DB.Instance.ConfigData.TEAM_CREATE_RANK_LIMIT);
        if (least != null && MainSystem.userData.TopRank < least.INDEX)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TEAM_MSG_CREATE_FAIL_RANK_LIMIT", StringTable.Get(least.RANK_NAME)));
        else
            GUITeam.WhenAlone(static () => GUITeam_PopupCreate.Open(null));
    }

    [TrellisEventHandler]
    public void OnClick_MyRequestList() => GUITeam.WhenAlone(static () => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamRequestList>());

    internal static T? Chosen<T>(T[] rows, FoldOut? list)
        where T : class => list is { value: var at } && at < rows.Length ? rows[at] : null;

    private static void Fill(FoldOut? list, IEnumerable<string> keys, int chosen)
    {
        if (!list.IsAlive())
            return;
        list.choices = [.. keys.Select(StringTable.Get)];
        list.Set(int.Max(chosen, 0), false);
    }

    internal void Show(Team[]? teams)
    {
        found = [.. (teams ?? []).Where(static team => team != null && !TeamHelper.IsMyTeam(team.tag))];
        Filter();
        if (shown.Length > 0)
            Lessons.CheckTutorialStart(enumTutorialCheckPoint.EnterUI_Team);
    }

    private void Search(TeamSearchRequest request) => Server.Ask<TeamSearchResponse>(request, reply => Show(reply.teams), Server.Stay);

    private void Filter()
    {
        int least = Chosen(limits, m_Tier)?.VALUE ?? 0;
        shown = [.. found.Where(team => team.rankLimit >= least)];
        string text = m_Input?.value.Trim() ?? "";
        Label_NoResult.Show(shown.Length == 0);
        if (text == "")
            Label_NoResult.Say("TXT_TEAM_SEARCH_NO_RESULT2");
        else
            Label_NoResult.Say("TXT_TEAM_SEARCH_NO_RESULT", text);
        m_ScrollView.Show(shown.Length > 0);
        if (m_Filled.IsAlive() && m_ScrollView.IsAlive())
            m_Filled.height = int.Clamp(shown.Length, 1, RowsSeen) * (int)m_ScrollView.CellHeight;
        m_ScrollView
            .OrNone()
            ?.Init(
                shown.Length,
                (item, index) =>
                {
                    if (index < shown.Length)
                        item.GetContent<GUITeam_SearchTeamSlot>()?.SetInfo(shown[index]);
                }
            );
    }
}

/// <summary>A team in the search results, or one that the player has asked to join.</summary>
public sealed class GUITeam_SearchTeamSlot : cUIScrollListBase
{
    public UILabel? Label_Name;
    public UILabel? Label_Tag;
    public UILabel? Label_Count;
    public UILabel? Label_RankLimit;
    public UILabel? Label_Country;
    public UISprite? Spr_Sticker;
    public UISprite? Spr_RankLimit;
    public SceneObject? Obj_Public;
    public SceneObject? Obj_Private;
    public SceneObject? Obj_RequestCancel;
    public SceneObject? Obj_Look;

    private string tag = "";
    private Action? takeBack;

    public void SetInfo(Team team)
    {
        takeBack = null;
        Show(team.name, team.tag, team.sticker, team.memberCount, team.rankLimit, team.country, team.isPublic);
    }

    /// <param name="takeBack">Takes back the player's request to join.</param>
    public void SetInfo(TeamJoin asked, Action takeBack)
    {
        this.takeBack = takeBack;
        Show(asked.name, asked.tag, asked.sticker, asked.memcnt, asked.rankLimit, asked.country, asked.isPublic);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (tag != "")
            GUITeam_Info.Open(tag);
    }

    [TrellisEventHandler]
    public void OnClick_RequestCancel() => takeBack?.Invoke();

    private void Show(string name, string tag, int sticker, int members, int rankLimit, string country, bool isPublic)
    {
        this.tag = tag;
        Label_Name.Write(name);
        Label_Tag.Write($"#{tag}");
        Label_Count.Write($"{members}/{TeamHelper.MAX_TEAM_MEMBER_COUNT}");
        TeamRankLimitProperty? limit = DB_OutGame.Instance.FindTeamRankLimitPropertyByValue(rankLimit);
        Label_RankLimit.Write(limit == null ? "" : StringTable.Get(limit.NAME));
        Pictures.Show(Spr_RankLimit, limit?.ATLAS, limit?.RESOURCE_NAME);
        Label_Country.Write(country);
        GUITeam_StickerSlot.ShowSticker(Spr_Sticker, sticker);
        Obj_Public.Show(isPublic && takeBack == null);
        Obj_Private.Show(!isPublic && takeBack == null);
        Obj_Look.Show(takeBack == null);
        Obj_RequestCancel.Show(takeBack != null);
    }
}

public sealed class GUIWindow_TeamRequestList() : PopupShell("ui/Team/GUITeam_RequestList");

/// <summary>Teams that the player has asked to join, and that have not answered yet.</summary>
public sealed class GUITeam_RequestList : GUIWindowBase
{
    public UIReuseScrollView? m_ScrollView;
    public UILabel? Label_Count;
    public SceneObject? Obj_Empty;

    private TeamJoin[] asked = [];

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        Fill([]);
        // the number is unknown before the server has answered
        Obj_Empty.Show(false);
        Label_Count.Write("");
        Server.Ask<TeamJoinMyRequestListResponse>(new TeamJoinMyRequestListRequest(), reply => Fill(reply.list), Server.Stay);
    }

    protected override void Follow(bool isOn)
    {
        if (isOn)
            MainSystem.userData.News.TeamEntered += Leave;
        else
            MainSystem.userData.News.TeamEntered -= Leave;
    }

    /// <summary>Closes the window, because the player has a team now and needs no requests any more.</summary>
    private void Leave() => CloseWindow(false);

    private void Fill(TeamJoin[]? list)
    {
        asked = list ?? [];
        Label_Count.Say("TEAM_JOIN_REQUEST_COUNT", asked.Length, DB.Instance.ConfigData.TEAM_JOIN_REQUEST_MAX);
        Obj_Empty.Show(asked.Length == 0);
        m_ScrollView
            .OrNone()
            ?.Init(
                asked.Length,
                (item, index) =>
                {
                    if (index >= asked.Length)
                        return;
                    TeamJoin team = asked[index];
                    item.GetContent<GUITeam_SearchTeamSlot>()?.SetInfo(team, () => TakeBack(team));
                }
            );
    }

    /// <summary>Takes back a request. First asks the server whether a team has accepted the player meanwhile.</summary>
    private void TakeBack(TeamJoin team) =>
        GUITeam.WhenAlone(() =>
            MainSystem.GUIMgr.ShowPopupOkCancel(
                StringTable.GetFormat("TEAM_POPUP_REQUEST_CANCEL_DESC", team.name),
                () => SendCancel(team),
                null,
                StringTable.Get("TEAM_BTN_JOIN_REQUEST_CANCEL")
            )
        );

    private void SendCancel(TeamJoin team) =>
        Server.Ask<TeamJoinRequestCancelResponse>(new TeamJoinRequestCancelRequest(team.id), reply => Fill(reply.list), Server.Stay);
}
