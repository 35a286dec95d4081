using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Where the player himself stands this season. The number on the picture is his place, for the first of all.</summary>
public sealed class GUIRankInfo_MyInfo : RankPlate
{
    public UILabel? Label_RankName;

    /// <summary>With how many points he will begin the next season.</summary>
    public UILabel? Label_ResetPoint;

    public GUIToolTipComponent? Obj_ToolTipBtn;

    private int ownRank;
    private int battles;
    private int face;

    /// <param name="curRank">0 = not on the ladder.</param>
    public void Refresh(int curRank, int totalRanker, int tierId, int rankId, int point, int seasonPlayCount, int playerIcon)
    {
        (ownRank, battles, face) = (rankId, seasonPlayCount, playerIcon);
        Obj_ToolTipBtn.OrNone()?.Initialize("", StringTable.Get("TXT_RANKING_INFO"));
        UpdateOnlyGradeInfo(curRank, totalRanker);
        ShowPoints(tierId, point);
        TierRankProperty? rank = DB.Instance.FindTierRankProperty(rankId);
        Label_RankName.Say(rank?.RANK_NAME ?? "");
        // nobody gains by the change of a season, so it is worth a word only to whom it takes something
        Label_ResetPoint.Show(rank is { SEASON_RESET_POINT: > 0 } && point > rank.SEASON_RESET_POINT);
        Label_ResetPoint.Say("TXT_RANK_SCORE_RESET", StringTable.GetNumber("N0", rank?.SEASON_RESET_POINT ?? 0));
    }

    public void UpdateOnlyGradeInfo(int curRank, int totalRank)
    {
        Label_RankNumber.Show(ShowRank(curRank, ownRank, face));
        Label_RankNumber.Write(StringTable.GetNumber("N0", curRank));
        PlayerIconUtil.SetLabelColorByPreset(Label_RankNumber, Config.RANKING_PRESET);
        string words = TextOfPlace(
            curRank,
            totalRank,
            battles,
            DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER,
            MainSystem.configByServer?.ranking_display_percentage ?? 0
        );
        Label_Grade.Show(words != "");
        Label_Grade.Write(words);
    }
}
