using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The player's own place in this season. If he is among the best, a picture with his place replaces that of his rank.</summary>
public sealed class GUIRankInfo_MyInfo : RankPlate
{
    public UILabel? Label_RankName;

    /// <summary>The points with which the player will begin the next season.</summary>
    public UILabel? Label_ResetPoint;

    public GUIToolTipComponent? Obj_ToolTipBtn;

    private int ownRank;
    private int battles;
    private int face;

    /// <param name="curRank">0 = not in the ranking, -1 = not known yet.</param>
    public void Refresh(int curRank, int totalRanker, int tierId, int rankId, int point, int seasonPlayCount, int playerIcon)
    {
        (ownRank, battles, face) = (rankId, seasonPlayCount, playerIcon);
        Obj_ToolTipBtn.OrNone()?.Initialize("", StringTable.Get("TXT_RANKING_INFO"));
        UpdateOnlyGradeInfo(curRank, totalRanker);
        ShowPoints(tierId, point);
        TierRankProperty? rank = DB.Instance.FindTierRankProperty(rankId);
        Label_RankName.Say(rank?.RANK_NAME ?? "");
        // only shown to players who lose points when the season ends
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
