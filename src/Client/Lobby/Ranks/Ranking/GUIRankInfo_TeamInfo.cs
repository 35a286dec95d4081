/*
 * Shows the player's own team beside the team ranking, and fills the rows of that ranking. The
 * team's name, members and points come from the local user data, while its place comes only with
 * the server's reply. `GUIRankInfo.SetLeftDisplay` therefore calls `Refresh` as soon as the team
 * list is chosen, and `GUIRankInfo_Rank` calls `SetRanking` when the reply arrives, which draws
 * everything again. The rows don't ask the server: `GUIRankInfo_Rank` hands each one a team whose
 * `grade` it has already worked out.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Shows the place of the player's team in the ranking, or tells that he has no team.</summary>
public sealed class GUIRankInfo_TeamInfo : Component
{
    public SceneObject? Obj_Team;
    public SceneObject? Obj_Team_RankReject;
    public SceneObject? Obj_Team_Empty;
    public UILabel? Label_Team_RankReject;
    public UILabel? Label_TeamName;
    public UILabel? Label_MemberCount;
    public UILabel? Label_Score;
    public UILabel? Label_Ranking;
    public UISprite? Spr_Sticker;
    public GUIToolTipComponent? ToolTip_Team;

    private int place = -1;
    private int allPlaces = -1;
    /// <summary>
    /// Tells "no answer yet" from an answer without a place. It stays true after the first answer,
    /// so a later `Refresh` shows the last known place at once.
    /// </summary>
    private bool isTold;

    private static Config? Config => MainSystem.configByServer;

    public void SetRanking(int currentRanking, int totalRanking)
    {
        (place, allPlaces, isTold) = (currentRanking, totalRanking, true);
        Refresh();
    }

    public void Refresh()
    {
        ToolTip_Team.OrNone()?.Initialize("", StringTable.Get("RANK_UI_MY_TEAM_INFO_TOOLTIP"));
        Team? team = MainSystem.userData.PlayerTeam;
        Obj_Team.Show(team != null);
        ContentLockProperty? condition = DB_OutGame.Instance.FindContentLockPropertyByType(eContentLockType.Team);
        // Without a lock entry, teams count as open. Just one of the three objects is shown: the
        // team, the unlock condition, or the notice that he has no team.
        bool isOpen = condition == null || K.Utils.ContentLock.IsOpen(condition, -1, -1, -1);
        Obj_Team_RankReject.Show(team == null && !isOpen);
        Obj_Team_Empty.Show(team == null && isOpen);
        Label_Team_RankReject.Say("TXT_TEAM_UNLOCK", condition?.RANK_POINT ?? 0);
        if (team == null)
            return;
        StickerProperty? sticker = DB_OutGame.Instance.FindStickerProperty(team.sticker);
        Pictures.Show(Spr_Sticker, sticker?.ATLAS, sticker?.STICKER);
        Label_TeamName.Write(team.name);
        Label_MemberCount.Say("TEAM_MEMBER_CAPACITY", team.members?.Count ?? 0, TeamHelper.MAX_TEAM_MEMBER_COUNT);
        Label_Score.Write(StringTable.GetNumber("N0", team.seasonTeamPoint));
        Label_Ranking.Write(PlaceOf(team.seasonTeamPoint));
    }

    /// <summary>
    /// Returns the place of a team: a number for the best ones, and a percentage of all places for others. Returns a dash for teams further
    /// down or with too few points, and an empty text until the server has answered.
    /// </summary>
    private string PlaceOf(int points)
    {
        if (!isTold)
            return "";
        // The points must exceed the minimum; a team with exactly that many still gets the dash.
        if (points <= (Config?.rank_team_regist_point ?? 0) || place < 1)
            return "–";
        if (place <= DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER)
            return StringTable.GetFormat("RANK_UI_RANKING", StringTable.GetNumber("N0", place));
        float percent = allPlaces > 0 ? (float)place / allPlaces * 100 : float.MaxValue;
        // The cast drops the fraction before the comparison. Place 250 of 2000 is 12.5 percent,
        // which a limit of 12 still lets through, while 13.0 gives the dash.
        return (int)percent > (Config?.ranking_display_percentage ?? 0)
            ? "–"
            : StringTable.GetFormat("RANK_UI_MY_PECENTILE_RANKING", StringTable.GetNumber("0.0", percent));
    }
}

/// <summary>A team in the ranking.</summary>
public sealed class GUIRankTeamSlot : cUIScrollListBase
{
    public UILabel? Label_Rank;
    public UILabel? Label_TeamName;
    public UILabel? Label_MemberCount;
    public UILabel? Label_Score;

    /// <summary>Medal of the first three, in place of the number.</summary>
    public UISprite? Spr_RankerFrame;

    public UISprite? Spr_Sticker;
    public SceneObject? Obj_Mine;

    /// <summary>
    /// Empty until `SetInfo` has run, and `OnClick` does nothing until then.
    /// </summary>
    private string tag = "";

    public void SetInfo(RankerTeam data)
    {
        tag = data.tag;
        GUIRankUserRankSlot.ShowPlace(Label_Rank, Spr_RankerFrame, data.grade);
        StickerProperty? sticker = DB_OutGame.Instance.FindStickerProperty(data.sticker);
        Pictures.Show(Spr_Sticker, sticker?.ATLAS, sticker?.STICKER);
        Label_TeamName.Write(data.name);
        Label_MemberCount.Say("TEAM_MEMBER_CAPACITY", data.memberCount, TeamHelper.MAX_TEAM_MEMBER_COUNT);
        Label_Score.Write(StringTable.GetNumber("N0", data.point));
        // Teams are matched by tag; without a team of his own, the player sees no row marked.
        Obj_Mine.Show(MainSystem.userData.PlayerTeam is { } own && own.tag == data.tag);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (tag != "")
            SceneLobby.ShowTeamInfo(tag);
    }
}
