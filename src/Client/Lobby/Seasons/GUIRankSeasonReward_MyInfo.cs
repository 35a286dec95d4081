using K.Utils;

namespace RuneClash.Lobby;

/// <summary>The player's result in a season: his best points, his best rank, and his place in the ranking.</summary>
public sealed class GUIRankSeasonReward_MyInfo : RankPlate
{
    private const int LastPlace = 1000;
    private const int LastPercent = 50;

    /// <param name="curRank">The player's place in the ranking. 0 if he has none.</param>
    public void Refresh(int curRank, int totalRanker, int tierId, int rankId, int point, int seasonPlayCount, int playerIcon)
    {
        if (!ShowRank(curRank, rankId, playerIcon, DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER))
            PlayerIconUtil.SetLabelColor(Label_RankNumber, rankId);
        Label_RankNumber.Say("TXT_RANK_NAME", rankId);
        ShowPoints(tierId, point);
        string words = TextOfPlace(curRank, totalRanker, seasonPlayCount, LastPlace, LastPercent);
        Label_Grade.Write(words == "" ? StringTable.GetFormat(M_GRADE_STRING, "–") : words);
    }
}
